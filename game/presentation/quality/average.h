#pragma once
#include <array>

namespace game {

// The mean of up to 50 samples; the first ones after a reset don't count.
class Average {
 public:
  Average(int skipAmount, int numberMinimumCount)
      : skipAmount(skipAmount), numberMinimumCount(numberMinimumCount) {}
  int skipAmount, numberMinimumCount;  // samples that are dropped, and that a mean needs
  int skipCount = 0, numbersCount = 0;
  int result = 0;
  std::array<float, 50> numbersArray{};

  void ResetAverage() { skipCount = numbersCount = 0; }
  void CaptureNumbers(float number);
  int CalculateAverage();  // whole, halves to the even side; 0 while there are too few
  bool HasEnough() const { return numbersCount >= numberMinimumCount; }
};

}  // namespace game
