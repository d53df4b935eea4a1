#pragma once
#include <array>

namespace game {

// The mean of up to 50 samples; the first ones after a reset don't count.
class Average {
 public:
  Average(int skipAmount, int numberMinimumCount)
      : skipAmount(skipAmount), numberMinimumCount(numberMinimumCount) {}
  int skipAmount, numberMinimumCount;  // How many samples are dropped, and how many a mean needs.
  int skipCount = 0, numbersCount = 0;
  int result = 0;
  std::array<float, 50> numbersArray{};

  void ResetAverage() { skipCount = numbersCount = 0; }
  void CaptureNumbers(float number);
  int CalculateAverage();  // Rounds halves to even. Returns 0 while there are too few samples.
  bool HasEnough() const { return numbersCount >= numberMinimumCount; }
};

}  // namespace game
