#include "game/career/requirement_script.h"

#include <algorithm>

namespace game {
namespace {
constexpr int kCarPaint[] = {6,  10, 12, 13, 16, 17, 24, 25, 27, 29, 30,
                             33, 35, 37, 39, 40, 43, 45, 47, 48, 50};
constexpr int kComplete[] = {9,  10, 13, 15, 16, 19, 23, 25, 28, 29, 30,
                             33, 34, 37, 38, 40, 43, 45, 47, 49, 50};
constexpr int kHood[] = {9, 10, 14, 15, 19, 20, 24, 25, 28, 29, 30, 34, 35, 37, 39, 40, 44, 45, 47, 49, 50};
constexpr int kSide[] = {7, 10, 11, 14, 18, 20, 22, 25, 26, 29, 30, 34, 35, 37, 38, 39, 44, 45, 47, 49, 50};
template <class List>
bool Has(const List& list, int item) {
  return std::ranges::binary_search(list, item);
}
}  // namespace

bool RequirementScript::CheckIfCarPaintNeedRequirement(int item) { return Has(kCarPaint, item); }
bool RequirementScript::CheckIfCompleteNeedRequirement(int item) { return Has(kComplete, item); }
bool RequirementScript::CheckIfHoodNeedRequirement(int item) { return Has(kHood, item); }
bool RequirementScript::CheckIfSideNeedRequirement(int item) { return Has(kSide, item); }

}  // namespace game
