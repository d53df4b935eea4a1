#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/math.h"

namespace engine {
// Touch is the only pointer: the mouse is touch 0, its wheel a two-finger pinch unless a list takes it.
// Positions are in canvas units, origin top left, 1280 x 720.
struct Touch {
  enum Phase { kBegan, kMoved, kStationary, kEnded, kCanceled };
  int finger = 0;
  Vec2 position{0}, delta{0};
  Phase phase = kBegan;
};

// A piece of text, or an editing key that went down or repeats.
struct Typed {
  std::string text, key;
  bool hasShift = false, hasCtrl = false;
};

struct Input {
  static const std::vector<Touch>& Touches();
  static bool KeyDown(
      const std::string& key);  // pressed this frame: "Escape" (the back key), "Space", "A" ...
  static bool AnyKeyDown();
  static bool AnyKey();                         // One is held.
  static void TakeKey(const std::string& key);  // Marks the key as handled, so nobody else sees it go down.
  static bool KeyUp(const std::string& key);
  static bool Key(const std::string& key);  // It is held; the middle mouse button is "Middle Mouse".
  static float Pinch();                     // change of the distance between two fingers this frame
  static std::optional<Vec2> Wheel();       // Returns the mouse position while its wheel turns.
  static Vec2 MouseMovement();              // In this frame, whether a button is held or not.
  static float TakePinch();                 // Consumes the pinch, so nobody else sees it.

  // The window, a tour or a test feeds the input.
  static void FeedTouch(int finger, Vec2 position, Touch::Phase phase);
  static void FeedKey(const std::string& key, bool down, bool isRepeat = false);
  static void FeedText(const std::string& utf8);
  static void FeedPinch(float change);
  static void FeedMouseMovement(Vec2 movement);
  static void FeedWheel(Vec2 position, float notches);  // away from the user is positive
  static void LetGo();                    // the window lost the focus: touches are cancelled, keys released
  static std::vector<Typed> TakeTyped();  // in this frame, in its order, for the field being edited
  static void Copy(const std::string& text);
  static std::optional<std::string> TakeCopied();  // The window puts it on the clipboard.
  static void BeginFrame();                        // Makes the fed events this frame's input.
};
}  // namespace engine
