#include "game/career/tier_event_panels.h"

#include "engine/core/log.h"
#include "game/career/lost_event_panel.h"
#include "game/career/map_event.h"
#include "game/career/scenario_versus.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(LadderPanel, GoRace, Close)
BEHAVIOUR(TournamentPanel, GoRace, Close, Forfeit)
BEHAVIOUR(TierCupPanel, GoRace, Close)
BEHAVIOUR(MVPanel, GoRace, Close)

namespace {
std::string Money(int amount) { return "<sprite=money>" + GMS::CurrencyFormat(amount); }
float TierFactor() { return GMS::BaseUpgradeCost(GMS::currentStage, 1); }
int Rounded(float value) { return int(engine::RoundHalfEven(value)); }
bool IsQuarterMile() { return GMS::currentStage < 6; }
MenuTemplatePanel::Requirement PotentialOfTier() {
  int tier = GMS::currentStage;
  return MenuTemplatePanel::PotentialBetween(GMS::MinPotentialOnTier(tier), GMS::MaxPotentialOnTier(tier));
}
}  // namespace

// ---------------------------------------------------------------- ladder

MenuTemplatePanel::Requirement LadderPanel::Required() { return PotentialOfTier(); }

void LadderPanel::Progress() {
  int currentChallenger = Event().Challenger(GMS::currentStage);
  float incrementMultiplicator = TierFactor();
  GMS::ladderBet = Rounded(incrementMultiplicator * float(moneyIncrement) * float(currentChallenger) +
                           float(GMS::betMedium));
  engine::Log::Info("ladder currentChallenger " + std::to_string(currentChallenger));
  engine::Log::Info("ladder incrementMultiplicator " + GMS::DecimalText(incrementMultiplicator, 2));
  prizeText->text = Money(GMS::ladderBet);
}

// ---------------------------------------------------------------- tournament

MenuTemplatePanel::Requirement TournamentPanel::Required() { return PotentialOfTier(); }

std::optional<MenuTemplatePanel::RaceMode> TournamentPanel::Mode() { return RaceMode{IsQuarterMile(), true}; }

void TournamentPanel::Progress() {
  int beaten = Event().Challenger(GMS::currentStage) - 1, bet = GMS::betMedium;
  GMS::tournamentBet = bet;
  GMS::tournamentPrize = bet + beaten * (bet / 2);
  GMS::tournamentCurrentMoneyPot = GMS::tournamentCurrentXpPot = 0;
  for (int i = 0; i < beaten; ++i) {
    GMS::tournamentCurrentMoneyPot += bet + i * (bet / 2);
    GMS::tournamentCurrentXpPot += int(GMS::xpGain + GMS::xpGain / 10 * float(i));
  }
  prizeText->text = Money(GMS::tournamentPrize);
  currentMoneyPot->text = Money(GMS::tournamentCurrentMoneyPot);
  forfeitButton->SetActive(beaten > 0);
}

void TournamentPanel::Forfeit() {
  GameSounds::MenuButton();
  ForfeitTournamentPanel::Open();
}

// ---------------------------------------------------------------- tier cup

MenuTemplatePanel::Requirement TierCupPanel::Required() {
  int tier = GMS::currentStage;
  return {GMS::carTier == tier, "Tier", std::to_string(tier)};
}

void TierCupPanel::Progress() {
  GMS::tierBet = Rounded(TierFactor() * float(int(GMS::gameDifficultySetting * 5000)));
  prizeText->text = Money(GMS::tierBet);
}

// ---------------------------------------------------------------- championship

MenuTemplatePanel::Requirement MVPanel::Required() {
  float most = GMS::MaxPotentialOnTier(GMS::currentStage);
  return PotentialBetween(most - 15, most);
}

std::optional<MenuTemplatePanel::RaceMode> MVPanel::Mode() { return RaceMode{IsQuarterMile(), false}; }

void MVPanel::Progress() {
  int next = Event().Challenger(GMS::currentStage), bet = GMS::betMedium;
  bossImage->sprite = ColorsAndSprites::bossSprites[GMS::currentStage - 1];
  bossImage->color = ColorsAndSprites::stageColors[GMS::currentStage];
  GMS::mvBet = bet;
  GMS::mvChampionshipPrize = next * bet;
  GMS::mvCurrentMoneyPot = GMS::mvCurrentXpPot = 0;
  for (int i = 0; i < next - 1; ++i) {
    GMS::mvCurrentMoneyPot += bet * (i + 1);
    GMS::mvCurrentXpPot += int(GMS::xpGain + GMS::xpGain / 5 * float(i));
  }
  prizeText->text = Money(GMS::mvChampionshipPrize);
  currentMoneyPot->text = Money(GMS::mvCurrentMoneyPot);
}

void MVPanel::Start() {
  int tier = GMS::currentStage;
  if (Event().Challenger(tier) < GMS::mvTotalChallengers) return EnterRace();
  GMS::bossChallenged[tier] = true;
  if (!ScenarioVersus::BossChallenged()) EnterRace();
}
}  // namespace game
