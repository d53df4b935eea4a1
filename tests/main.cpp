#include <gtest/gtest.h>

#include <cstdlib>
#include <iostream>

// The game's static state survives a test and would change the next one, so every process runs a single test.
struct SingleTest : testing::EmptyTestEventListener {
  void OnTestProgramStart(const testing::UnitTest& all) override {
    if (all.test_to_run_count() < 2) return;
    std::cerr << "Only one test can run in a process, because static state survives it. For several, use "
                 "./check NAME or ctest -R NAME.\n";
    std::exit(2);
  }
};

int main(int count, char** arguments) {
  testing::InitGoogleTest(&count, arguments);
  testing::UnitTest::GetInstance()->listeners().Append(new SingleTest);
  return RUN_ALL_TESTS();
}
