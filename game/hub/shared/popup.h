#pragma once
#include <vector>

#include "engine/core/object.h"
#include "game/state/popups.h"

namespace game {
// A panel that is made from its template when it is first asked for and ends with its scene; in between it is
// only switched on and off. It reads as a reference to its object.
class Popup : public engine::Ref<engine::Object> {
 public:
  enum Traits : unsigned {
    kNone = 0,
    kDims = 1,         // It lies on a dim that keeps touches from what is behind.
    kCovers = 2,       // It lies over the screen, whose own keys rest meanwhile.
    kHides = 4,        // Showing it hides the screen's own panels,
    kShows = 8,        // and hiding it brings them back.
    kCounts = 16,      // It keeps other popups waiting; see IsAPanelActive.
    kInfo = 32,        // It plays the info sound.
    kOnce = 64,        // A second Show does nothing, even after Hide.
    kFresh = 128,      // Each Show makes a new one.
    kOverPause = 256,  // In a race or test drive it lies over the pause menu.
    kAlone = 512,      // It has no parent and outlives the scene.
    kStopsTime = 1024,
    kJoins = 2048,  // Its object is made, shown and hidden elsewhere; see Join.
    kDimmed = kDims | kCovers,
    kPopup = kDimmed | kHides | kShows | kCounts
  };
  static constexpr const char* kParent = "MaskLastSibling";

  constexpr Popup(const char* path, unsigned traits, const char* parent = kParent)
      : path(path), traits(traits), parent(parent) {}
  constexpr Popup(const char* path, unsigned traits, const PopupIsOpen* isOpen, const char* parent = kParent)
      : path(path), traits(traits), isOpen(isOpen), parent(parent) {}
  constexpr Popup(const char* path, unsigned traits, bool* request)
      : path(path), traits(traits), request(request), parent(kParent) {}

  // It goes under `below`, or else under the object named `parent`. Returns false if it can't be shown.
  bool Show(engine::Ref<engine::Object> below = {});
  // For kJoins: it is open from now on until Hide, or until the object's end.
  void Join(engine::Object& made);
  void Hide();
  bool IsActive() const;

  // The object that popups go under, on the pause menu's canvas or on the screen's own.
  static engine::Ref<engine::Object> Place(bool isOverPause, const char* parent = kParent);
  static Popup* Frontmost(unsigned traits);  // Returns the open one with any of these traits, or null.
  static bool TakesKeys();                   // One lies over the screen, or the player is typing.
  // Puts the dim right under the frontmost popup that dims. While that one slides in, the dim has its
  // touches.
  static void Arrange();

  const char* const path;
  const unsigned traits;
  const PopupIsOpen* const isOpen = nullptr;
  bool* const request = nullptr;  // Hide answers it.
  const char* const parent;

 private:
  friend class PopupIsOpen;
  void Enter();
  bool Open(engine::Ref<engine::Object> below);
  // What was shown and not hidden, the frontmost last. What ended with its scene is no longer active.
  inline static std::vector<Popup*> shown;
};
}  // namespace game
