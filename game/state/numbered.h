#pragma once
#include <array>

namespace game {
// An array whose index is a number of the game: a tier, a car, an item. An index out of range throws.
template <class T, int N>
struct Numbered : std::array<T, N> {
  constexpr T& operator[](int number) { return this->at(number); }
  constexpr const T& operator[](int number) const { return this->at(number); }
};
template <class T>
using PerTier = Numbered<T, 8>;  // tiers (stages) 1 to 7
using Owned = Numbered<bool, 100>;
}  // namespace game
