#include "game/career/menu_template_panel.h"

#include "engine/core/clock.h"
#include "game/career/main_menu.h"
#include "game/career/map_event.h"
#include "game/career/rewards.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/game_sounds.h"
#include "game/presentation/render_texture_script.h"
#include "game/race/instantiate_cars.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/state/startup/loading_panel.h"

namespace game {
BEHAVIOUR(MenuTemplatePanel, GoRace, Close)
BEHAVIOUR(MenuDifficultyPanel)
BEHAVIOUR(ChallengerPanel)
BEHAVIOUR(TournamentDiscovered)

const MapEvent& MenuTemplatePanel::Event() const { return MapEvent::Named(*event); }

// ---------------------------------------------------------------- while it is shown

void MenuTemplatePanel::Enabled() {
  difficultySubscription = MainMenu::difficultyChanged.Add([this] { CheckRequirement(); });
  maintenanceSubscription = GMS::maintenanceChanged.Add([this] { CheckRequirement(); });
  Draw();
}

void MenuTemplatePanel::Refreshed() {
  auto& own = Event();
  int tier = GMS::currentStage;
  titleText->text = own.Title();
  mainText->text = own.Explanation();
  tierText->text = Tr(own.zone) + (own.zone == std::string("Tier") ? " " + std::to_string(tier) : "");
  GMS::raceForMedal = own.total && own.Challenger(tier) == *own.total;
  if (own.tokens) *own.tokens = Reward::kEventDone.amount;
  if (own.prize && prizeText) prizeText->text = own.prize->NamedText();
  Progress();
  if (distanceText) RefreshRaceInformation();
  CheckRequirement();
  MainMenu::inst->Rate();  // The map's own turn in this frame came before the opponent was chosen.
}

void MenuTemplatePanel::Disabled() {
  MainMenu::difficultyChanged.Remove(difficultySubscription);
  GMS::maintenanceChanged.Remove(maintenanceSubscription);
}

void MenuTemplatePanel::Frame() {
  if (!BlackScreen::isFinish) return;
  bool isShown = *Event().isChosen && !GMS::cameraCheck && !GMS::openRefill;
  GMS::TranslatePanel(object().rectangle, GMS::rightPanelPosition, GMS::zeroPosition, isShown, false,
                      GMS::normalPanelSpeed);
}

void MenuTemplatePanel::RefreshRaceInformation() {
  auto mode = Mode();
  winModeText->text = !mode            ? "<sprite=timer><sprite=distance>" + Tr("Random")
                      : mode->isByTime ? "<sprite=timer>" + Tr("Time")
                                       : "<sprite=distance>" + Tr("Distance");
  std::string length = !mode ? Tr("Random") : "";
  if (mode && GMS::kph)
    length = (mode->isQuarterMile ? "402 " : "804 ") + GMS::fullDistanceText;
  else if (mode)
    length = (mode->isQuarterMile ? "1/4 " : "1/2 ") + Tr("mile");
  distanceText->text = length;
}

// ---------------------------------------------------------------- what a car needs

MenuTemplatePanel::Requirement MenuTemplatePanel::PotentialBetween(float min, float max) {
  GMS::hpBracketMin = min, GMS::hpBracketMax = max;
  MainMenu::AccessBracketHp();
  auto number = [](float value) { return std::to_string(int(value)); };
  return {GMS::carHpBracketConfirmed, "Potential", "<sprite=potential>" + number(min) + " - " + number(max),
          GMS::potentialChecked};
}

void MenuTemplatePanel::GoRaceButtonState() {
  goButton->color = ColorsAndSprites::raceRequirementColors[!GMS::hasRaceRequirement];
  goButton->object().Get<engine::Text>()->icon = GMS::hasRaceRequirement ? "race" : "lock";
}

void MenuTemplatePanel::CheckRequirement() {
  auto required = Required();
  GMS::hasRaceRequirement = required.isMet;
  GoRaceButtonState();
  if (!requirementText) return;
  requirementImage->color = goButton->color;
  requirementText->icon = required.isMet ? "check" : "lock";
  std::string label = required.label.empty() ? "Cars" : required.label;
  requirementText->text =
      "<color=muted>" + Tr(label) + "</color>  " + (required.label.empty() ? Tr("Any") : required.value);
}

// ---------------------------------------------------------------- its buttons

void MenuTemplatePanel::GoRace() {
  auto required = Required();
  if (!*Event().isChosen || GMS::loading || !required.isKnown) return;
  if (required.isMet) return Start();
  GameSounds::CancelSound();
  InstantiateMainMenuPanel::InstantiateHpPanel();
}

void MenuTemplatePanel::EnterRace() {
  if (GMS::loading) return;
  Event().startsWithClick ? GameSounds::MenuButton() : GameSounds::EntrySound();
  auto mode = Mode();
  GMS::quarterMile = mode ? mode->isQuarterMile : GMS::RandomBool();
  GMS::raceByTime = mode ? mode->isByTime : GMS::RandomBool();
  CameraRace::isAnimationFinish = false;
  LoadingPanel::inst->StartLoadingRace();
}

void MenuTemplatePanel::Close() {
  GameSounds::MenuButton();
  *Event().isChosen = false;
}

// ---------------------------------------------------------------- parts of it

void MenuDifficultyPanel::DisplayDifficulty() {
  difficultyText->text = MainMenu::difficultyText;
  difficultyText->color = MainMenu::difficultyColor;
  difficultyImage->color = MainMenu::difficultyColor;
  difficultyImage->fillAmount = MainMenu::difficultyImageFillAmount;
}

void MenuDifficultyPanel::Enabled() {
  subscription = MainMenu::difficultyChanged.Add([this] { DisplayDifficulty(); });
  DisplayDifficulty();
}

void MenuDifficultyPanel::Disabled() { MainMenu::difficultyChanged.Remove(subscription); }

void ChallengerPanel::Frame() {
  auto* event = MapEvent::Chosen();
  if (!event || !event->total) return;
  float total = float(*event->total), next = float(event->Challenger(GMS::currentStage));
  completedChallengerImageFill->fillAmount = (next - 1) / total;
  currentChallengerImageFill->fillAmount = next / total;
  currentChallengerImageFill->color = MainMenu::inst->glowColor;
  currentChallengerText->text = GMS::CurrentChallengerText(int(next), *event->total);
  if (!carPicture) return;
  computerNameText->text = GMS::computerName;

  auto& car = InstantiateCars::inst->computerCar;
  if (car != pictured) {
    pictured = car;
    StopAll();
    Run(TakePicture());
  }
  float shown = carPicture->texture ? 1 : 0;
  carPicture->color.a = engine::MoveTowards(carPicture->color.a, shown, 4 * engine::Clock::deltaTime);
}

// The opponent's car needs a moment to settle on its wheels before it is rendered.
engine::Sequence ChallengerPanel::TakePicture() {
  carPicture->texture = nullptr;
  carPicture->color.a = 0;
  co_await GMS::smallSecondDelay;
  RenderTextureScript::TakeComputerShot();
  co_await GMS::frameDelay;
  co_await GMS::frameDelay;
  carPicture->texture = RenderTextureScript::computerRenderTexture;
}
}  // namespace game
