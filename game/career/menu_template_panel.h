#pragma once
#include <optional>
#include <string>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/wired.h"

namespace game {
struct MapEvent;

// The panel of an event on the world map, with its explanation, requirement, difficulty and two buttons.
// It is shown while its event is chosen. Each kind of event derives from it and overrides what differs:
//
//   <use template="UI/MainMenu/EventPanel" name="LadderPanel" behaviour="LadderPanel" event="Ladder">
//     ... what only this event shows, between y 192 and 360 ...
//   </use>
class MenuTemplatePanel : public engine::Behaviour {
 public:
  engine::Setting<std::string> event{this, "event"};  // The name of a MapEvent.
  const MapEvent& Event() const;

  virtual void GoRace();  // Starts the race, or has the mechanic explain what the car lacks.
  void Close();           // Called by the back button and the back key.
  void CheckRequirement();

  struct Requirement {
    bool isMet = true;
    std::string label, value;  // Without a label, the line reads "Cars: Any".
    bool isKnown = true;       // GO does nothing until it is known.
  };
  static Requirement PotentialBetween(float min, float max);

  void Enabled() override;
  void Refreshed() override;
  void Frame() override;
  void Disabled() override;

 protected:
  virtual Requirement Required() { return {}; }

  struct RaceMode {
    bool isQuarterMile, isByTime;
  };
  virtual std::optional<RaceMode> Mode() { return {}; }  // Without a mode, one is drawn at random at GO.

  virtual void Draw() {}      // Draws whenever the panel opens what is left to chance.
  virtual void Progress() {}  // Computes and shows the prizes.
  virtual void Start() { EnterRace(); }
  void EnterRace();

  // These are optional: the single race has buttons in their place.
  Wired<engine::Text> prizeText{this, "prizeText", false};
  Wired<engine::Text> distanceText{this, "distanceText", false}, winModeText{this, "winModeText", false};

 private:
  Wired<engine::Text> titleText{this, "titleText"}, mainText{this, "mainText"}, tierText{this, "tierText"};
  Wired<engine::Image> goButton{this, "GoRaceButton"};
  Wired<engine::Text> requirementText{this, "requirementPlate", false};
  Wired<engine::Image> requirementImage{this, "requirementPlate", false};
  int difficultySubscription = 0, maintenanceSubscription = 0;

  void RefreshRaceInformation();
  void GoRaceButtonState();
};

// Marks the tournament's panel. It has no logic.
class TournamentDiscovered : public engine::Behaviour {};

// Shows how hard the chosen event is.
class MenuDifficultyPanel : public engine::Behaviour {
 public:
  engine::Wired<engine::Text> difficultyText{this, "difficultyText"};
  engine::Wired<engine::Image> difficultyImage{this, "difficultyImage"};
  void DisplayDifficulty();
  void Enabled() override;
  void Disabled() override;

 private:
  int subscription = 0;
};

// Shows which challenger comes next in the chosen event, and how many there are.
class ChallengerPanel : public engine::Behaviour {
 public:
  engine::Wired<engine::Image> completedChallengerImageFill{this, "completedChallengerImageFill"},
      currentChallengerImageFill{this, "currentChallengerImageFill"};
  engine::Wired<engine::Text> currentChallengerText{this, "currentChallengerText"},
      computerNameText{this, "computerNameText", false};  // Solo challenges have none.
  engine::Wired<engine::Image> carPicture{this, "carPicture", false};
  void Enabled() override { pictured = nullptr; }
  void Frame() override;

 private:
  engine::Ref<engine::Object> pictured;  // The car that the picture shows.
  engine::Sequence TakePicture();
};
}  // namespace game
