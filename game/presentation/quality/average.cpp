#include "game/presentation/quality/average.h"

#include <numeric>

#include "engine/core/math.h"

namespace game {

void Average::CaptureNumbers(float number) {
  if (skipCount < skipAmount)
    ++skipCount;
  else if (numbersCount < int(numbers.size()))
    numbers[numbersCount++] = number;
}

int Average::CalculateAverage() {
  if (!HasEnough()) return 0;
  float sum = std::accumulate(numbers.begin(), numbers.begin() + numbersCount, 0.f);
  return result = int(engine::RoundHalfEven(sum / float(numbersCount)));
}

}  // namespace game
