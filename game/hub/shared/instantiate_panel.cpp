#include "game/hub/shared/instantiate_panel.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/scene/document.h"
#include "engine/scene/templates.h"
#include "engine/ui/widgets.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/notices.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"

namespace game {
using engine::Object, engine::Ref, engine::Templates;
BEHAVIOUR(InstantiatePanel)

struct InstantiateLobbyManager : engine::Behaviour {
  void Created() override { InstantiatePanel::InstantiateLobbyManager(); }
};
BEHAVIOUR(InstantiateLobbyManager)

namespace {
constexpr const char* kPauseCanvas = "CanvasPause";

bool IsDriving() { return GMS::race || GMS::drive; }

Ref<Object> Place(const char* name) {
  auto place = Object::FindByName(name);
  if (!place) place = Object::FindByName(Popup::kParent);
  if (!place) return place;
  if (auto canvas = place->GetInParents<engine::Canvas>()) canvas->enabled = true;
  return place;
}

// Returns the frontmost open popup that dims the screen.
Ref<Object> OnBlackScreen() {
  for (auto* one : BlackScreen::inst->object().Parent()->Children() | std::views::reverse)
    for (auto* popup : InstantiatePanel::All())
      if (*popup == one && popup->IsActive() && popup->traits & Popup::kDims) return one;
  return nullptr;
}
}  // namespace

bool Popup::Show(Ref<Object> below) {
  bool wasSet = flag && std::exchange(*flag, true);
  bool isShown = Open(std::move(below));
  if (flag && !isShown) *flag = wasSet;
  return isShown;
}

bool Popup::Open(Ref<Object> below) {
  if (traits & kOnce && *this) return true;
  if (traits & kInfo) GameSounds::InfoSound();
  if (traits & kFresh && *this) (*this)->DestroyNow();

  if (*this) {
    (*this)->SetActive(true);
  } else {
    if (!engine::Document::Exists(path)) {
      engine::Log::Warning("there is no popup " + std::string(path));
      return false;
    }
    if (!below && !(traits & kAlone))
      below = Place(traits & kOverPause && IsDriving() ? kPauseCanvas : parent);
    if (!below && !(traits & kAlone)) {
      engine::Log::Error(std::string(path) + ": this scene has no " + kParent);
      return false;
    }
    Ref::operator=(Templates::Create(path, below.Get()));
    if (!*this) return false;
    (*this)->runsInPause = traits & kDims;
  }

  if (auto black = BlackScreen::inst; black && traits & kDims) {
    black->BlackScreenEnabled();
    black->object().SetParent((*this)->Parent());
  }
  (*this)->SetAsLastSibling();
  if (auto entrance = (*this)->GetInChildren<engine::Animator>()) entrance->Play();
  if (traits & kHides) GMS::cameraCheck = true;
  if (traits & kStopsTime) engine::Clock::timeScale = 0;
  return true;
}

// The popup below it, if any, keeps the dim and the hidden interface.
void Popup::Hide() {
  if (flag) *flag = false;
  if (!*this) return;
  (*this)->SetActive(false);
  if (traits & kFresh) (*this)->Destroy();

  if (auto black = BlackScreen::inst; black && traits & kClears) {
    if (auto next = OnBlackScreen())
      black->StayBehind(*next);
    else
      black->BlackScreenDisabled();
  }
  if (traits & kShows)
    GMS::cameraCheck = std::ranges::any_of(InstantiatePanel::All(),
                                           [](Popup* p) { return p->traits & kHides && p->IsActive(); });
}

const std::vector<Popup*>& InstantiatePanel::All() {
#define MV_ADDRESS(Name, popup, ...) &popup,
#define MV_MAP_ADDRESS(Name, popup, ...) &InstantiateMainMenuPanel::popup,
  static const std::vector<Popup*> all{MV_POPUPS(MV_ADDRESS) MV_MAP_POPUPS(MV_MAP_ADDRESS) &
                                       informationPanel};
  return all;
}

bool InstantiatePanel::IsAPanelActive() {
  return std::ranges::any_of(All(), [](Popup* p) { return p->traits & kCounts && p->IsActive(); });
}

bool InstantiateMainMenuPanel::IsAPanelActive() {
  return tournamentForfeitPanel.IsActive() || newChallengerPanel.IsActive() || hpPanel.IsActive();
}

// In a race or test drive the box goes on the pause canvas, so that it can cover the share panel.
static void ShowMessage(const std::string& message, int buttons, const std::string& secondButton,
                        int action) {
  auto& popup = InstantiatePanel::informationPanel;
  auto place = Place(IsDriving() || GMS::pause ? kPauseCanvas : Popup::kParent);
  popup.Show(place);
  if (!popup) return;
  popup->SetParent(place.Get());
  InformationPanel::inst->ShowInformation(message, buttons, secondButton, action);
}

void InstantiatePanel::InstantiateInformationPanel(const std::string& message, int numberOfButtons) {
  ShowMessage(message, numberOfButtons, "", 0);
}

void InstantiatePanel::InstantiateInformationPanel(const std::string& message,
                                                   const std::string& secondButtonText,
                                                   int cancelButtonActionNumber) {
  ShowMessage(message, 2, secondButtonText, cancelButtonActionNumber);
}

void InstantiatePanel::Started() {
  if (!GMS::race) return;
  if (!GMS::isMultiPlayer) return InstantiateCluster();
  InstantiateMultiplayerWaitPanel();
  InstantiateResultsMultiplayerPanel(Object::FindByName("CanvasResults"));
  InstantiateMultiplayerCluster();
}
}  // namespace game
