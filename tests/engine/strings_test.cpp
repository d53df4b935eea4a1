#include "engine/core/strings.h"

#include <gtest/gtest.h>

#include "engine/core/utf8.h"

using namespace engine;

TEST(Strings, Base64KeepsEveryByte) {
  for (auto [bytes, text] :
       {std::pair{"", ""}, {"\xFF", "/w=="}, {"a\x80", "YYA="}, {"race", "cmFjZQ=="}, {"car", "Y2Fy"}}) {
    EXPECT_EQ(ToBase64(bytes), text);
    EXPECT_EQ(FromBase64(text), bytes);
  }
  for (auto* damaged : {"Y2F", "Y2?y", "Y==="}) EXPECT_EQ(FromBase64(damaged), "") << damaged;
}

TEST(Strings, InvalidUtf8IsLeftOut) {
  // An overlong '<', a surrogate, a stray continuation, a cut character and a code beyond Unicode.
  for (std::string bad : {"\xC0\xBC", "\xED\xA0\x80", "\x80", "\xE2\x80", "\xF4\x90\x80\x80"}) {
    EXPECT_EQ(utf8::Decode("é" + bad + "z"), (std::vector<uint32_t>{U'é', 'z'}));
    EXPECT_EQ(utf8::Decode("é" + bad), (std::vector<uint32_t>{U'é'}));
  }
}

TEST(Strings, CapitalsLeaveTheMicroSignAlone) {
  std::string capitals;
  for (uint32_t c : utf8::Decode("éœÿж 1µ")) capitals += utf8::Encode(utf8::ToUpper(c));
  EXPECT_EQ(capitals, "ÉŒŸЖ 1µ");
}
