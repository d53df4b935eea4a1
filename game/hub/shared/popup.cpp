#include "game/hub/shared/popup.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/scene/document.h"
#include "engine/scene/templates.h"
#include "engine/ui/widgets.h"
#include "game/hub/shared/black_screen.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"

namespace game {
using engine::Object, engine::Ref, engine::Templates;

PopupIsOpen::operator bool() const {
  return std::ranges::any_of(Popup::shown, [this](Popup* p) { return p->isOpen == this && p->IsActive(); });
}

bool Popup::IsActive() const {
  return *this && (*this)->activeSelf() && std::ranges::find(shown, this) != shown.end();
}

Popup* Popup::Frontmost(unsigned traits) {
  for (auto* popup : shown | std::views::reverse)
    if (popup->traits & traits && popup->IsActive()) return popup;
  return nullptr;
}

bool Popup::TakesKeys() { return engine::InputField::focused || Frontmost(kCovers); }

void Popup::Arrange() {
  auto* popup = Frontmost(kDims);
  if (auto black = BlackScreen::inst) black->LieUnder(popup ? popup->Get() : nullptr);
  if (!popup || !(*popup)->rectangle) return;
  constexpr float kNearlyThere = 64;  // canvas units
  auto group = (*popup)->Get<engine::CanvasGroup>();
  if (!group) group = (*popup)->Add<engine::CanvasGroup>();
  group->blocksRaycasts = glm::length((*popup)->rectangle->anchoredPosition) < kNearlyThere;
}

Ref<Object> Popup::Place(bool isOverPause, const char* parent) {
  auto place = Object::FindByName(isOverPause ? "CanvasPause" : parent);
  if (!place) place = Object::FindByName(kParent);
  if (!place) return place;
  if (auto canvas = place->GetInParents<engine::Canvas>()) canvas->enabled = true;
  return place;
}

void Popup::Enter() {
  std::erase(shown, this);
  shown.push_back(this);
}

bool Popup::Show(Ref<Object> below) {
  if (traits & kOnce && *this) return true;
  Enter();  // before it is made, because it may show another popup over itself on the way
  bool isShown = Open(std::move(below));
  if (!isShown) std::erase(shown, this);
  for (auto place = std::ranges::find(shown, this); place != shown.end(); ++place)
    if ((*place)->IsActive()) (**place)->SetAsLastSibling();
  Arrange();
  return isShown;
}

void Popup::Join(Object& made) {
  Ref::operator=(made);
  made.runsInPause = true;
  Enter();
  Arrange();
}

bool Popup::Open(Ref<Object> below) {
  if (traits & kInfo) GameSounds::InfoSound();
  if (traits & kFresh && *this) (*this)->DestroyNow();

  if (*this) {
    (*this)->SetActive(true);
  } else {
    if (!engine::Document::Exists(path)) {
      engine::Log::Warning("there is no popup " + std::string(path));
      return false;
    }
    if (!below && !(traits & kAlone)) below = Place(traits & kOverPause && (GMS::race || GMS::drive), parent);
    if (!below && !(traits & kAlone)) {
      engine::Log::Error(std::string(path) + ": this scene has no " + kParent);
      return false;
    }
    Ref::operator=(Templates::Create(path, below.Get()));
    if (!*this) return false;
    (*this)->runsInPause = traits & kCovers;
  }

  if (auto entrance = (*this)->GetInChildren<engine::Animator>()) entrance->Play();
  if (traits & kHides) GMS::cameraCheck = true;
  if (traits & kStopsTime) engine::Clock::timeScale = 0;
  return true;
}

void Popup::Hide() {
  if (request) *request = false;
  std::erase(shown, this);
  if (!*this) return;
  if (!(traits & kJoins)) (*this)->SetActive(false);
  if (traits & kFresh) (*this)->Destroy();
  Arrange();
  if (traits & kShows) GMS::cameraCheck = Frontmost(kHides);
}
}  // namespace game
