#include "game/hub/shared/effect_manager.h"

#include <map>
#include <pugixml.hpp>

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
BEHAVIOUR(EffectManager, Play)

namespace {
template <class T>
void Read(const pugi::xml_node& node, const char* name, T& field) {
  if (auto a = node.attribute(name)) field = Value(a.value()).As<T>();
}

template <class Channel>
void ReadCommon(const pugi::xml_node& node, Channel& channel) {
  channel.isOn = bool(node);
  Read(node, "current", channel.current);
  Read(node, "reset", channel.reset);
  std::vector<float> curve;
  Read(node, "curve", curve);
  std::vector<Vec2> points;
  for (size_t i = 0; i + 1 < curve.size(); i += 2) points.push_back({curve[i], curve[i + 1]});
  channel.curve = Curve::Smooth(points);
}

Effect ReadEffect(const pugi::xml_node& node) {
  Effect effect;
  Read(node, "duration", effect.duration);
  Read(node, "delay", effect.delay);
  Read(node, "randomDelay", effect.randomDelay);
  Read(node, "action", effect.action);
  Read(node, "actionDelay", effect.actionDelay);
  constexpr const char* kNames[] = {"position", "scale", "rotation"};
  for (int kind = 0; kind < Effect::kKinds; ++kind) {
    auto& channel = effect.channels[kind];
    auto child = node.child(kNames[kind]);
    ReadCommon(child, channel);
    if (child.attribute("start")) channel.current = false;
    Read(child, "start", channel.start);
    Read(child, "from", channel.from);
    Read(child, "to", channel.to);
    Read(child, "step", channel.step);
  }
  auto child = node.child("color");
  ReadCommon(child, effect.color);
  if (child.attribute("from")) effect.color.current = false;
  effect.color.from = engine::Style::ColorOf(child.attribute("from").value());
  effect.color.to = engine::Style::ColorOf(child.attribute("to").value());
  Read(child, "alphaOnly", effect.color.alphaOnly);
  return effect;
}

float Along(const Curve& curve, float progress) {
  return curve.keys.empty() ? progress : curve.Evaluate(progress);
}
}  // namespace

const Effect* Effect::Named(const std::string& name) {
  static const auto all = [] {
    std::map<std::string, Effect> effects;
    pugi::xml_document file;
    file.load_file(engine::Files::Content("effects.xml").c_str());
    for (auto node : file.document_element().children("effect"))
      effects[node.attribute("name").value()] = ReadEffect(node);
    return effects;
  }();
  auto found = all.find(name);
  return found == all.end() ? nullptr : &found->second;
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

void SimpleEffectManager::Play(int effectNumber) {
  auto refuse = [this](const std::string& why) { engine::Log::Error(object().name + ": " + why); };
  if (startPlaying && !canResetBeforeFinish) return refuse("an effect is still playing");
  if (ShowsAtOnce()) return;
  if (effectNumber < 0 || size_t(effectNumber) >= effectsList->size())
    return refuse("it has no effect " + std::to_string(effectNumber));
  if (startPlaying && resetBeforeAnyEffect) Restore();
  if (!hasPlayed) {
    for (int kind = 0; kind < Effect::kKinds; ++kind) before[kind] = Get(kind);
    colorBefore = GetColor();
    hasPlayed = true;
  }
  isSeen = false;
  Begin(effectNumber);
}

void SimpleEffectManager::Begin(int effectNumber) {
  currentEffectNumber = effectNumber;
  auto& name = (*effectsList)[size_t(effectNumber)];
  effect = Effect::Named(name);
  startPlaying = effect;
  if (!effect) return engine::Log::Error(object().name + ": no effect is called " + name);
  time = -effect->delay - engine::Random::Range(0.f, effect->randomDelay);
  for (int kind = 0; kind < Effect::kKinds; ++kind)
    base[kind] = effect->channels[kind].current ? Get(kind) : effect->channels[kind].start;
  baseColor = GetColor();
  if (time < 0 || !effect->color.current) Apply(0);
}

void SimpleEffectManager::Frame() {
  if (!startPlaying) return;
  // What isn't to be seen yet waits for it.
  isSeen = isSeen || !object().rectangle || !object().Get<engine::Image>() ||
           MyUICheckVisibility::IsVisibleFrom(object().rectangle);
  if (!isSeen) return;
  time += engine::Clock::deltaTime;
  if (time < 0) return;
  float progress = effect->duration > 0 ? std::min(time / effect->duration, 1.f) : 1;
  if (effect->action >= 0 && time >= effect->actionDelay) Act(effect->action, progress);
  Apply(progress);
  if (progress == 1) End();
}

void SimpleEffectManager::Apply(float progress) {
  for (int kind = 0; kind < Effect::kKinds; ++kind) {
    auto& channel = effect->channels[kind];
    if (!channel.isOn) continue;
    float share = Along(channel.curve, progress);
    if (channel.step != Vec3(0))
      Set(kind, Get(kind) + channel.step * (share * engine::Clock::deltaTime * 60));
    else
      Set(kind, base[kind] + engine::Lerp(channel.from, channel.to, share));
  }
  auto& color = effect->color;
  if (color.isOn)
    SetColor(Lerp(color.current ? baseColor : color.from, color.to, Along(color.curve, progress)),
             color.alphaOnly);
}

void SimpleEffectManager::End() {
  for (int kind = 0; kind < Effect::kKinds; ++kind)
    if (effect->channels[kind].reset) Set(kind, base[kind]);
  if (effect->color.reset) SetColor(baseColor);
  if (size_t(currentEffectNumber) + 1 < effectsList->size()) return Begin(currentEffectNumber + 1);
  startPlaying = isSeen = false;
  if (loop) Begin(std::clamp(*playOnStartEffect, 0, int(effectsList->size()) - 1));
}

void SimpleEffectManager::Restore() {
  for (int kind = 0; kind < Effect::kKinds; ++kind) Set(kind, before[kind]);
  SetColor(colorBefore);
}

void SimpleEffectManager::Enabled() {
  if (playOnStart) Play(0);
}

void SimpleEffectManager::Disabled() {
  if (resetOnDisable && hasPlayed) Restore();
  startPlaying = false;
}

// ---------------------------------------------------------------- panels

void EffectManager::Created() {
  image = object().Get<Graphic>();
  dissolver = object().Get<engine::Dissolve>();
  if (!object().Children().empty()) canvasGroup = object().Children()[0]->Get<engine::CanvasGroup>();
  if (image) image->enabled = false;
}

void EffectManager::Show(float amount, bool withImage) {
  if (dissolver) dissolver->factor = 1 - amount;
  if (canvasGroup) canvasGroup->alpha = amount;
  if (image) image->enabled = withImage;
}

bool EffectManager::ShowsAtOnce() {
  if (!GMS::aTutorialIsOn && !GMS::pause) return false;
  Show(1, false);
  return true;
}

void EffectManager::Act(int action, float progress) {
  if (action == 0)
    Show(0, true);
  else
    Show(action == 1 ? progress : 1, action == 1);
}

void EffectManager::Restore() {
  SimpleEffectManager::Restore();
  Show(0, false);
}
}  // namespace game
