#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/state/gms.h"

namespace game {
// An event's line on the label of its zone. It shows the progress, or why the event is closed.
class ZoneEvent : public engine::Behaviour {
 public:
  engine::Setting<std::string> event{this, "event"};
  engine::Wired<engine::Text> titleText{this, "titleText"}, statusText{this, "statusText"},
      dayNumberText{this, "dayNumberText"};
  engine::Wired<engine::Image> icon{this, "icon"}, imageFill{this, "imageFill"};

  void Enter();
  void Refresh();
  void Refreshed() override { updateTimer = 0; }
  void Frame() override;

 private:
  float updateTimer = 0;  // Seconds until the next refresh.
};

// A place on the planet. From afar it is a marker, from close by a label with its events; in between one
// fades into the other.
class Zone : public engine::Behaviour {
 public:
  engine::Setting<int> tier{this, "tier"};    // It is 0 outside the tiers.
  engine::Setting<int> stage{this, "stage"};  // The tier that its events are raced at; 0 leaves it as it is.
  engine::Setting<std::string> letter{this, "letter"};
  engine::Setting<float> xDeg{this, "xDeg"}, yDeg{this, "yDeg"};  // The angles of the camera that faces it.
  engine::Wired<engine::CanvasGroup> label{this, "Label"}, marker{this, "Marker"};
  engine::Wired<engine::Object> events{this, "Events"}, lock{this, "Lock"};
  engine::WiredList<ZoneEvent> lines{this, "Events"};
  engine::Wired<engine::Text> titleText{this, "titleText"}, lockText{this, "lockText"},
      markerText{this, "markerText"}, placeText{this, "placeText"}, regionText{this, "regionText"};
  engine::Wired<engine::Image> markerDisc{this, "markerDisc"};

  static constexpr float kCloseUp = 2.5f;  // Arrows appear when the camera is nearer than this.
  static engine::Ref<Zone> OfTier(int tier);
  static const Zone* InFront();  // The one whose label is up, or null.
  bool IsOffered() const;        // Whether the stage limit lets it appear on the map.
  bool IsForSale() const;
  bool IsReached() const { return tier < 6 ? GMS::stage >= tier : !IsForSale(); }
  bool IsNewest() const { return tier > 0 && tier == GMS::stage; }  // the tier that the career has reached
  void SetOpen(bool value);  // An open zone shows its events instead of the lock.

  void Select();          // Called by its marker and its arrow.
  void Focus();           // Flies the camera there.
  void SetStage() const;  // The next event is raced at this zone's tier, for the medium bet.
  void PurchaseTier();

  void Created() override;
  void Started() override;
  void Refreshed() override;
  void Frame() override;
  void Destroyed() override { all.clear(); }

 private:
  inline static std::vector<engine::Ref<Zone>> all;
  void ExpectCars() const;
  float Facing() const;  // Returns 1 when it faces the camera, and 0 on the horizon.
  float LabelOpacity() const;
  void KeepLabelBelowTopBar();
  void Fade(float most);  // Changes each opacity by at most this much.
};

}  // namespace game
