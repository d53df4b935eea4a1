#pragma once

namespace game {
class Drivetrain;

// What the player drives, online or not; null while there is nothing.
Drivetrain* PlayersCar();
}  // namespace game
