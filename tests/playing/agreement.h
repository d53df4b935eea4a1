#pragma once
#include <string>

namespace playing {
// Looks whether the game agrees with itself, and returns where it doesn't: what sounds at volume 0, and, now
// and then, what the screen shows although it would show something else if it were made anew, or if a setting
// had been changed before. `dice` decides on when, and on the setting.
std::string Disagreement(unsigned dice);
}  // namespace playing
