#pragma once
#include "game/hub/shared/speaker_panel.h"

namespace game {
// Tournaments and championships keep their pot for the last race. Whoever loses on the way may watch an ad
// and try that race again, or end the event; a tournament then pays what is in the pot.
class LostEventPanel : public SpeakerPanel {
 public:
  inline static engine::Ref<LostEventPanel> inst;
  engine::Setting<bool> isTournament{this, "isTournament"};

  void WatchAd();
  void AdEnded(bool seenToTheEnd);
  void GiveUp();

  static std::string PotText(int money, int xp);
  static void EndTournament();    // The next one begins with a new first opponent.
  static void LeaveTournament();  // Ends it and pays the pots won so far.
  static void LeaveChampionship();

  void Created() override { inst = this; }
  void Enabled() override;

 protected:
  std::string Words() override;

 private:
  bool adInUse = false;  // Further presses are ignored until the ad reports back.
  engine::Wired<engine::Text> potText{this, "potText"}, cancelText{this, "cancelButton"};
  engine::Wired<engine::Object> watchAdButton{this, "watchAdButton"};
  static void EndChampionship();
  void Close();
};

// Ends a tournament between two races, for its pot.
class ForfeitTournamentPanel : public SpeakerPanel {
 public:
  static void Open();
  void ForfeitAccept();
  void ForfeitCancel();
  void Enabled() override;

 protected:
  std::string Words() override;

 private:
  engine::Wired<engine::Text> potText{this, "potText"};
  engine::WiredList<engine::Object> potImage{this, "potImage"};  // The notes of a pile of money.
  engine::Wired<engine::Animator> titleBand{this, "titleBand"};
  static void Close();
};
}  // namespace game
