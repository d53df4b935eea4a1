#include "game/career/lost_event_panel.h"

#include "engine/core/world.h"
#include "game/career/main_menu.h"
#include "game/career/rewards.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/opponent/computer_design.h"
#include "game/presentation/game_sounds.h"
#include "game/presentation/instantiate_particles.h"
#include "game/race/instantiate_cars.h"
#include "game/race/results/results.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/store/mv2_ads.h"

namespace game {
BEHAVIOUR(LostEventPanel, WatchAd, GiveUp)
BEHAVIOUR(ForfeitTournamentPanel, ForfeitAccept, ForfeitCancel)

std::string LostEventPanel::PotText(int money, int xp) {
  auto color = GMS::ColorToHexForRichText;
  return color(ColorsAndSprites::rewardFontColor[0]) + "<sprite=money>" + GMS::CurrencyFormat(money) +
         "</color>" + color(ColorsAndSprites::xpColor) + " + " + std::to_string(xp) + " xp";
}

void LostEventPanel::EndTournament() {
  ++GMS::tournamentLoses;
  InstantiateCars::ResetComputerBody(InstantiateCars::resetTournamentComputer);
  ComputerDesign::ResetDesign(ComputerDesign::tournamentLastComputerDesign);
  GMS::tournamentCurrentChallenger[GMS::currentStage] = 1;
}

void LostEventPanel::LeaveTournament() {
  GMS::Earn(GMS::money, GMS::tournamentCurrentMoneyPot, "Tournament given up");
  GMS::xp += float(GMS::tournamentCurrentXpPot);
  EndTournament();
}

void LostEventPanel::EndChampionship() {
  ComputerDesign::ResetDesign(ComputerDesign::mvLastComputerDesign);
  GMS::mvCurrentChallenger[GMS::currentStage] = 1;
}

void LostEventPanel::LeaveChampionship() {
  GMS::openMVResults = GMS::bossChallenged[GMS::currentStage] = false;
  EndChampionship();
}

// ---------------------------------------------------------------- after a lost race

void LostEventPanel::Enabled() {
  SpeakerPanel::Enabled();
  potText->text = Tr("Pot") + " : " +
                  (isTournament ? PotText(GMS::tournamentCurrentMoneyPot, GMS::tournamentCurrentXpPot)
                                : PotText(GMS::mvCurrentMoneyPot, GMS::mvCurrentXpPot));
  adInUse = false;
  bool canTryAgain = MV2Ads::IsARewardedVideoAdReady();
  watchAdButton->SetActive(canTryAgain);
  cancelText->SetKey(canTryAgain ? "Quit" : "Okay");
}

std::string LostEventPanel::Words() {
  return Tr(std::string(isTournament ? "Tournament" : "Championship") + "ResultMainText" +
            (watchAdButton->activeSelf() ? "1" : "2"));
}

// The results wait for the ad, too: the pot may still be theirs to pay.
void LostEventPanel::WatchAd() {
  if (adInUse) return;
  GameSounds::AcceptSound();
  adInUse = MV2Ads::ShowRewardedAds(isTournament ? MV2Ads::kTournament : MV2Ads::kChampionship);
  if (!adInUse) GiveUp();
}

void LostEventPanel::AdEnded(bool seenToTheEnd) { seenToTheEnd ? Close() : GiveUp(); }

void LostEventPanel::GiveUp() {
  GameSounds::CancelSound();
  if (isTournament) {
    Results::inst->moneyGain += GMS::tournamentCurrentMoneyPot;
    Results::inst->xpGain += float(GMS::tournamentCurrentXpPot);
    EndTournament();
    InstantiateParticles::inst->InstantiateCurrencyParticles(potText->object());
  } else {
    EndChampionship();
  }
  Close();
}

void LostEventPanel::Close() {
  (isTournament ? InstantiatePanel::tournamentResultsPanel : InstantiatePanel::mvResultsPanel).Hide();
  if (Results::inst) Results::inst->Owe();
}

// ---------------------------------------------------------------- on the map

void ForfeitTournamentPanel::Open() { InstantiateMainMenuPanel::InstantiateTournamentForfeitPanel(); }

void ForfeitTournamentPanel::Enabled() {
  SpeakerPanel::Enabled();
  titleBand->Play();  // A popup plays only its first entrance by itself.
  potText->text = LostEventPanel::PotText(GMS::tournamentCurrentMoneyPot, GMS::tournamentCurrentXpPot);
  auto& pile =
      Rewards::bronzeImageList[size_t(std::min(GMS::tournamentPrize / 10000, Rewards::maxMoneySprite))];
  for (size_t i = 0; i < potImage.size(); ++i) potImage[i]->SetActive(int(i) < pile.count);
}

std::string ForfeitTournamentPanel::Words() { return Tr("ForfeitMainText"); }

void ForfeitTournamentPanel::ForfeitAccept() {
  GameSounds::AcceptSound();
  LostEventPanel::LeaveTournament();
  InstantiateParticles::inst->InstantiateCurrencyParticles(potText->object());
  GMS::SaveProgress();
  if (MainMenu::menuTournament) InstantiateCars::inst->SelectComputerAndDifficulty();
  Close();
}

void ForfeitTournamentPanel::ForfeitCancel() {
  GameSounds::CancelSound();
  Close();
}

void ForfeitTournamentPanel::Close() { InstantiateMainMenuPanel::DisableTournamentForfeitPanel(); }
}  // namespace game
