#include <gtest/gtest.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <functional>

#include "engine/program/program.h"
#include "platform/desktop.h"
#include "tests/support/world.h"

using namespace engine;

// A real window on a small display of its own, with the mouse and the keyboard of a person.
struct RealWindow : WorldTest {
  FILE* server = nullptr;
  void SetUp() override {
    for (auto* tool : {"Xvfb", "xdotool"})
      if (std::system(("command -v " + std::string(tool) + " >/dev/null").c_str()) != 0)
        GTEST_SKIP() << tool << " isn't installed";
    std::filesystem::create_directories(folder);
    // The server ends with its last window.
    server = popen(("exec Xvfb -displayfd 1 -terminate -nolisten tcp -screen 0 1024x600x24 -fbdir " +
                    folder.string() + " 2>/dev/null")
                       .c_str(),
                   "r");
    char number[16] = "";
    ASSERT_TRUE(server && std::fgets(number, sizeof number, server));
    setenv("DISPLAY", (":" + std::string(number, std::strcspn(number, "\n"))).c_str(), 1);
    setenv("SDL_VIDEODRIVER", "x11", 1);
    ASSERT_TRUE(Renderer::Open(Renderer::kWindow, 1280, 720, "MV2"));
  }
  void TearDown() override {
    Renderer::Close();
    if (server) pclose(server);
  }

  static void Do(const std::string& what) {
    ASSERT_EQ(std::system(("xdotool " + what + " >/dev/null").c_str()), 0) << what;
  }
  static void Frame() {
    Renderer::PumpEvents();
    Program::Frame(0.02f);
  }
  static bool Until(const std::function<bool()>& isSo) {
    auto start = std::chrono::steady_clock::now();
    while (!isSo() && std::chrono::steady_clock::now() - start < std::chrono::seconds(10)) Frame();
    return isSo();
  }

  // The colour that a person sees at that place of the display.
  uint32_t Seen(int x, int y) const {
    auto file = Files::Read(folder / "Xvfb_screen0").value_or("");  // an X window dump
    auto field = [&](int i) {
      auto* b = reinterpret_cast<const unsigned char*>(&file[size_t(i) * 4]);
      return size_t(b[0] << 24 | b[1] << 16 | b[2] << 8 | b[3]);
    };
    uint32_t pixel = 0;
    std::memcpy(&pixel, &file[field(0) + field(19) * 12 + field(12) * y + 4 * x], 4);
    return pixel & 0xffffff;
  }
};

TEST_F(RealWindow, IsUsedLikeAnyOtherOnTheDesktop) {
  Scene(R"(<camera name="Camera"/><canvas name="Canvas">
    <image name="Wall" color="white" at="-2000 -2000" size="6000 6000"/>
    <button name="Go" at="1000 500" size="200 100"/>
    <input name="Name" at="100 100" size="600 64"/></canvas>)");
  int clicks = 0;
  Find<Button>("Go").clicked.Add([&] { ++clicks; });
  auto& field = Find<InputField>("Name");
  auto size = Renderer::ScreenSize();
  EXPECT_LE(size.y, 520) << "there is room for the title bar";
  EXPECT_NEAR(float(size.x) / float(size.y), 16 / 9.f, 0.01f);
  for (int i = 0; i < 12; ++i) Frame();

  // A place of the canvas, in the window.
  auto at = [&](int x, int y) {
    size = Renderer::ScreenSize();
    Vec2 place = (Vec2(x, y) - Canvas::kSize * 0.5f) / Canvas::Around(Vec2(size)) + 0.5f;
    return "mousemove --window $(xdotool search --name MV2) " + std::to_string(int(place.x * float(size.x))) +
           " " + std::to_string(int(place.y * float(size.y)));
  };
  Do("windowfocus 1");  // nobody's
  for (int i = 0; i < 3; ++i) Frame();
  Do("search --name MV2 windowfocus " + at(1100, 550) + " click 1");
  EXPECT_TRUE(Until([&] { return clicks == 1; })) << "the click that activates the window counts";

  Do(at(300, 130) + " click 1");
  EXPECT_TRUE(Until([&] { return field.isFocused; }));
  Do("type Zoe");
  EXPECT_TRUE(Until([&] { return field.text == "Zoe"; })) << field.text;
  platform::Desktop::isAttended = true;
  platform::Desktop::Get().CopyToClipboard("Ñandú 7\n");
  Do("key ctrl+a ctrl+v");
  EXPECT_TRUE(Until([&] { return field.text == "Ñandú 7"; })) << field.text;
  Do("key shift+Insert KP_Enter");
  EXPECT_TRUE(Until([&] { return !field.isFocused; }));
  EXPECT_EQ(field.text, "Ñandú 7Ñandú 7");

  ASSERT_EQ(std::system("setxkbmap gr"), 0);
  constexpr auto* kKeyOfP = "key 33";
  Do(kKeyOfP);
  EXPECT_TRUE(Until([] { return Input::KeyDown("P"); }));

  uint32_t wall = Seen(512, 300);
  EXPECT_NE(wall, 0);
  // It grows while a frame is being drawn.
  Renderer::PumpEvents();
  Do("search --name MV2 windowmove 0 0 windowsize --sync 1000 590");
  Program::Frame(0.02f);
  EXPECT_EQ(Seen(990, 580), wall) << "the picture fills it at once";
  EXPECT_TRUE(Until([&] { return Renderer::ScreenSize() == glm::ivec2(1000, 590); }));
  Do(at(1100, 550) + " click 1");
  EXPECT_TRUE(Until([&] { return clicks == 2; }));
}
