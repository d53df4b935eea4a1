#pragma once
#include <string>

namespace engine {
// Plays the game as a person would, frame by frame as fast as the machine can. Files of tests/tours; one
// command a line, # starts a comment:
//
//   pref KEY int|float|text VALUE      a stored preference, while the game is not running
//   env NAME VALUE                     an environment variable until the next quit; $DATA is the data folder
//   seed NUMBER                        another random sequence (tours repeat exactly)
//   start [SCENE]                      at the first scene, or straight in SCENE
//   press|down|up NAME                 a finger in the middle of a control that can be touched
//   hold NAME SECONDS, drag NAME DX DY, tap X Y, type NAME "TEXT", key Escape
//   swipe X Y DX DY                    a drag that begins at that place
//   pinch CHANGE                       of the distance between two fingers
//   wheel X Y NOTCHES                  the mouse wheel at that place; below 0 it scrolls down
//   wait SECONDS, until SECONDS CONDITION, expect CONDITION
//   pace NUMBER                        no faster than that many times as in life: for play with others
//   shot FILE                          a screenshot, as PNG
//   quit                               as a player leaves; a later start finds the same data
//   kill                               ends the game like a crash: nothing more is saved
//   minimize                           the window is minimised and restored
//
// Conditions: scene NAME, shown NAME, hidden NAME, ready NAME (to be touched), text NAME = "TEXT",
// text NAME ~ "REGEX", pref KEY = VALUE (also != < >), log ~ "REGEX",
// file FOLDER/REGEX "TEXT" (a file of such a name contains the text).
// A control that still slides into its place is waited for, as a person would; one that stays hidden, off or
// covered fails the tour.
struct Tour {
  std::string file, data, shots = "shots";
  int width = 1280, height = 720;
  bool strict = false;  // what the game logs as an error fails the tour
  bool picture = true;  // tests of the tours themselves do without
  int Run();            // 0 when every line held; otherwise it has said which one didn't, and why
};
}  // namespace engine
