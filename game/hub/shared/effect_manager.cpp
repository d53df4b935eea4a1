#include "game/hub/shared/effect_manager.h"

#include <algorithm>
#include <map>
#include <pugixml.hpp>
#include <utility>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/graphics/renderables.h"
#include "engine/storage/files.h"
#include "engine/ui/style.h"
#include "engine/ui/widgets.h"
#include "game/hub/shared/my_ui_check_visibility.h"
#include "game/state/gms.h"

namespace game {
using engine::Color, engine::Curve, engine::Graphic, engine::Value, engine::Vec2, engine::Vec3;
BEHAVIOUR(SimpleEffectManager, Play)
BEHAVIOUR(EffectManager, Play, ForceDisable)
BEHAVIOUR(AutomaticEffectOnEnable)

namespace {
template <class T>
void Read(const pugi::xml_node& node, const char* name, T& field) {
  if (auto a = node.attribute(name)) field = Value(a.value()).As<T>();
}

template <class T>
void Read(const pugi::xml_node& node, const char* name, std::optional<T>& field) {
  if (node.attribute(name)) Read(node, name, field.emplace());
}

void Read(const pugi::xml_node& node, const char* name, Curve& curve) {
  std::vector<float> numbers;
  Read(node, name, numbers);
  std::vector<Vec2> points;
  for (size_t i = 0; i + 1 < numbers.size(); i += 2) points.push_back({numbers[i], numbers[i + 1]});
  if (!points.empty()) curve = Curve::Smooth(points);
}

template <class Channel>
void ReadCommon(const pugi::xml_node& node, Channel& channel, const char* ownStart) {
  channel.isOn = bool(node);
  channel.current = !node.attribute(ownStart);
  Read(node, "current", channel.current);
  Read(node, "reset", channel.reset);
}

Effect ReadEffect(const pugi::xml_node& node) {
  Effect effect;
  Read(node, "duration", effect.duration);
  Read(node, "delay", effect.delay);
  Read(node, "randomDelay", effect.randomDelay);
  Read(node, "action", effect.action);
  Read(node, "actionDelay", effect.actionDelay);
  constexpr const char *kNames[] = {"position", "scale", "rotation"},
                       *kCurves[] = {"curveX", "curveY", "curveZ"};
  for (int kind = 0; kind < Effect::kKinds; ++kind) {
    auto& channel = effect.channels[kind];
    auto child = node.child(kNames[kind]);
    ReadCommon(child, channel, "start");
    Read(child, "start", channel.start);
    Read(child, "from", channel.from);
    Read(child, "to", channel.to);
    Read(child, "step", channel.step);
    std::string axes = child.attribute("axes").as_string("xyz");
    for (int axis = 0; axis < 3; ++axis) {
      channel.axes[axis].isOn = axes.find("xyz"[axis]) != axes.npos;
      Read(child, "curve", channel.axes[axis].curve);
      Read(child, kCurves[axis], channel.axes[axis].curve);
    }
  }
  auto child = node.child("color");
  ReadCommon(child, effect.color, "from");
  Read(child, "curve", effect.color.curve);
  effect.color.from = engine::Style::ColorOf(child.attribute("from").value());
  effect.color.to = engine::Style::ColorOf(child.attribute("to").value());
  Read(child, "alphaOnly", effect.color.alphaOnly);
  return effect;
}

using EffectsByName = std::map<std::string, Effect>;
void ReadEffects(const pugi::xml_node& parent, EffectsByName& effects) {
  for (auto node : parent.children("effect")) effects[node.attribute("name").value()] = ReadEffect(node);
}

EffectsByName& AllEffects() {
  static auto all = [] {
    EffectsByName effects;
    pugi::xml_document file;
    file.load_file(engine::Files::Content("effects.xml").c_str());
    ReadEffects(file.document_element(), effects);
    return effects;
  }();
  return all;
}

float Along(const Curve& curve, float progress, float without) {
  return curve.keys.empty() ? without : curve.Evaluate(progress);
}

constexpr const char* kNoEffects = "There is 0 effect on the list";
}  // namespace

Effect* Effect::Named(const std::string& name) {
  auto found = AllEffects().find(name);
  return found == AllEffects().end() ? nullptr : &found->second;
}

void Effect::Define(const std::string& xml) {
  pugi::xml_document text;
  text.load_string(xml.c_str());
  ReadEffects(text, AllEffects());
}

void Effect::Save(const Effect& effect) {
  Effect copy = effect;
  for (int kind = 0; kind < kKinds; ++kind) copy.channels[kind].start = channels[kind].start;
  *this = std::move(copy);
}

// ---------------------------------------------------------------- the object

Vec3 SimpleEffectManager::Get(int kind) const {
  auto& o = object();
  if (kind == Effect::kScale) return o.localScale;
  if (kind == Effect::kRotation) return o.LocalEuler();
  return o.rectangle ? Vec3(o.rectangle->anchoredPosition, 0) : o.localPosition;
}

void SimpleEffectManager::Set(int kind, Vec3 value) {
  auto& o = object();
  if (kind == Effect::kScale)
    o.localScale = value;
  else if (kind == Effect::kRotation)
    o.SetLocalEuler(value);
  else if (o.rectangle)
    o.rectangle->anchoredPosition = Vec2(value);
  else
    o.localPosition = value;
}

Color SimpleEffectManager::GetColor() const {
  if (auto graphic = object().Get<Graphic>()) return graphic->color;
  if (auto mesh = object().Get<engine::MeshRenderer>()) return mesh->OwnMaterial().colors["_Color"];
  return {};
}

void SimpleEffectManager::SetColor(Color color, bool alphaOnly) {
  for (auto& graphic : object().GetAll<Graphic>())
    graphic->color = alphaOnly ? graphic->color.Alpha(color.a) : color;
  if (auto mesh = object().Get<engine::MeshRenderer>()) mesh->OwnMaterial().colors["_Color"] = color;
}

// ---------------------------------------------------------------- playing

void SimpleEffectManager::Complain(const std::string& what) const {
  engine::Log::Error(what + " on gameObject " + object().name);
}

int SimpleEffectManager::Clamped(int effectNumber) const {
  return std::max(std::min(effectNumber, int(effectsList->size()) - 1), 0);
}

const Effect* SimpleEffectManager::Entry(int effectNumber) const {
  auto* effect = Effect::Named((*effectsList)[size_t(effectNumber)]);
  if (!effect)
    engine::Log::Error("Effect is null on the list on index " + std::to_string(effectNumber) +
                       ", make sure to add an effect on the list index. GameObject name = " + object().name);
  return effect;
}

void SimpleEffectManager::Created() {
  if (effectsList->empty()) engine::Log::Warning(kNoEffects + (" on gameObject " + object().name));
  if (int(effectsList->size()) < playOnStartEffect)
    engine::Log::Warning("Start effect number is greater than the list of effect count on gameObject " +
                         object().name + " Clamping effect number to maximum of list count");
  playOnStartEffect = Clamped(playOnStartEffect);
}

void SimpleEffectManager::Play(int effectNumber) {
  playOnStartEffect = Clamped(playOnStartEffect);
  if (effectsList->empty()) return Complain(kNoEffects);
  if (startPlaying && !canResetBeforeFinish)
    return Complain("Trying to play effect but it is already playing and resetBeforeFinish is not toggled");
  if (ShowsAtOnce() || effectNumber != Clamped(effectNumber) || !Entry(effectNumber)) return;
  if (startPlaying && resetBeforeAnyEffect) Restore();
  startPlaying = true;
  effectSequenceHasStarted = false;
  Begin(effectNumber);
}

// Without such an effect the sequence stays where it is.
void SimpleEffectManager::Begin(int effectNumber) {
  auto* next = Entry(effectNumber);
  if (!next) return;
  myEffect = next;
  currentEffectNumber = effectNumber;
  time = 0;
  waitTime = next->delay + engine::Random::Range(0.f, next->randomDelay);
  hasActionBeenPlayed = false;
  for (int kind = 0; kind < Effect::kKinds; ++kind) {
    auto& channel = next->channels[kind];
    if (!channel.isOn) continue;
    now[kind] = start[kind] = channel.current ? Get(kind) : channel.start;
    if (!before[kind]) before[kind] = start[kind];
  }
  auto& color = next->color;
  if (!color.isOn) return;
  fromColor = color.current ? GetColor() : color.from;
  if (!colorBefore) colorBefore = fromColor;
  if (color.curve.keys.empty()) SetColor(color.from, color.alphaOnly);
}

void SimpleEffectManager::Frame() {
  if (!startPlaying) return;
  // An image waits until it is on screen.
  effectSequenceHasStarted = effectSequenceHasStarted || !object().rectangle ||
                             !object().Get<engine::Image>() ||
                             MyUICheckVisibility::IsVisibleFrom(object().rectangle);
  if (!effectSequenceHasStarted) return;
  waitTime -= engine::Clock::unscaledDeltaTime;
  if (waitTime > 0) return;
  time += engine::Clock::unscaledDeltaTime;
  float progress = time < myEffect->duration ? time / myEffect->duration : 1;
  if (auto action = myEffect->action; action && time >= myEffect->actionDelay) {
    bool isFirst = !std::exchange(hasActionBeenPlayed, true);
    if (*action > kUncover && isFirst) Complain("Action number is higher than the actual action listed");
    if (*action == kCover ? isFirst : *action == kForm || *action == kUncover) Act(Action(*action), progress);
  }
  Apply(progress);
  if (progress == 1) End();
}

void SimpleEffectManager::Apply(float progress) {
  for (int kind = 0; kind < Effect::kKinds; ++kind) {
    auto& channel = myEffect->channels[kind];
    if (!channel.isOn) continue;
    for (int i = 0; i < 3; ++i) {
      auto& [isOn, curve] = channel.axes[i];
      if (!isOn) continue;
      float from = curve.keys.empty() ? 0 : channel.from[i];
      if (channel.step)
        now[kind][i] += *channel.step * Along(curve, progress, 1);
      else
        now[kind][i] = start[kind][i] + engine::Lerp(from, channel.to[i], Along(curve, progress, progress));
    }
    if (kind == Effect::kRotation)
      object().SetRotation(engine::Euler(now[kind]));
    else
      Set(kind, now[kind]);
  }
  auto& color = myEffect->color;
  if (color.isOn)
    SetColor(Lerp(fromColor, color.to, Along(color.curve, progress, progress)), color.alphaOnly);
}

void SimpleEffectManager::End() {
  for (int kind = 0; kind < Effect::kKinds; ++kind)
    if (myEffect->channels[kind].reset) Set(kind, start[kind]);
  if (myEffect->color.reset) SetColor(fromColor, myEffect->color.alphaOnly);
  if (size_t(currentEffectNumber) + 1 < effectsList->size()) return Begin(currentEffectNumber + 1);
  effectSequenceHasStarted = false;
  startPlaying = loop;
  if (loop) Begin(Clamped(playOnStartEffect));
}

void SimpleEffectManager::Restore() {
  for (int kind = 0; kind < Effect::kKinds; ++kind)
    if (before[kind]) Set(kind, start[kind] = *before[kind]);
  if (colorBefore) SetColor(*colorBefore, myEffect->color.alphaOnly);
}

void SimpleEffectManager::Enabled() {
  // The first time, a manager that can't be restarted begins where its loop does.
  if (playOnStart) Play(myEffect || canResetBeforeFinish ? 0 : *playOnStartEffect);
}

void SimpleEffectManager::Disabled() {
  if (resetOnDisable && myEffect) Restore();
}

// ---------------------------------------------------------------- panels

void EffectManager::Created() {
  SimpleEffectManager::Created();
  myImage = object().Get<Graphic>();
  dissolverScript = object().Get<engine::Dissolve>();
  if (!object().Children().empty()) canvasGroup = object().Children()[0]->Get<engine::CanvasGroup>();
  if (myImage) myImage->enabled = false;
}

void EffectManager::Enabled() {
  if (GMS::pause) return ShowWithoutEffect();
  SimpleEffectManager::Enabled();
  // The effects wait until the panel is on screen, but some of its content comes into view before it.
  if (IsEnabled() && IsPlaying()) Form(0);
}

bool EffectManager::ShowsAtOnce() {
  if (GMS::aTutorialIsOn) ShowWithoutEffect();
  return GMS::aTutorialIsOn;
}

void EffectManager::ShowWithoutEffect() {
  SetEnabled(false);  // This comes first, as it may hide the panel.
  Act(kUncover, 1);
}

void EffectManager::Form(float amount) {
  if (dissolverScript) dissolverScript->factor = 1 - amount;
  if (canvasGroup) canvasGroup->alpha = amount;
}

void EffectManager::Act(Action action, float progress) {
  Form(action == kCover ? 0 : action == kForm ? progress : 1);
  if (myImage && action != kForm) myImage->enabled = action == kCover;
}

void EffectManager::Restore() {
  SimpleEffectManager::Restore();
  Form(0);
}

void AutomaticEffectOnEnable::Switch(bool isOn) {
  if (auto myEffectManager = object().Get<SimpleEffectManager>()) myEffectManager->SetEnabled(isOn);
}
}  // namespace game
