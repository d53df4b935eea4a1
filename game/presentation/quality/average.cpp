#include "game/presentation/quality/average.h"

#include <numeric>

#include "engine/core/log.h"
#include "engine/core/math.h"

namespace game {

void Average::CaptureNumbers(float number) {
  if (skipCount < skipAmount) {
    ++skipCount;
  } else if (numbersCount < int(numbersArray.size())) {
    engine::Log::Info("Add " + std::to_string(number) + " at position " + std::to_string(numbersCount));
    numbersArray[size_t(numbersCount++)] = number;
  }
}

int Average::CalculateAverage() {
  if (!HasEnough()) return 0;
  float sum = std::accumulate(numbersArray.begin(), numbersArray.begin() + numbersCount, 0.f);
  result = int(engine::RoundHalfEven(sum / float(numbersCount)));
  engine::Log::Info("total rounded fps = " + std::to_string(result));
  return result;
}

}  // namespace game
