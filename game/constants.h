#pragma once

namespace game {
// The catalogue's cars are numbered from 1. Car 0 is the project car.
inline constexpr int kCatalogueCars = 60;
inline constexpr int kCarsPerTier = 5;
inline constexpr int kCatalogueItems = 60;  // Of each kind in the body shop, numbered from 1.

inline constexpr float kQuarterMile = 402.336f, kHalfMile = 2 * kQuarterMile;  // m
}  // namespace game
