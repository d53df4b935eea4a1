#pragma once
#include <string>
#include <vector>

#include "engine/core/behaviour.h"
#include "engine/core/curve.h"

namespace engine {
class CanvasGroup;
class Dissolve;
class Graphic;
}  // namespace engine

namespace game {
// How the place, size, turn and colour of one object change for a while; content/effects.xml lists them.
struct Effect {
  enum Kind { kPosition, kScale, kRotation, kKinds };
  struct Channel {
    bool isOn = false;
    bool current = true;  // begins with what the object has now, not with `start`
    bool reset = false;   // and goes back there at the end
    engine::Vec3 start{0};
    engine::Vec3 from{0}, to{0};  // added to it
    engine::Vec3 step{0};         // instead: added again and again, per 1/60 s
    engine::Curve curve;          // from 0 to 1 over the run; empty: even
  };
  Channel channels[kKinds];
  struct {
    bool isOn = false, current = true, reset = false, alphaOnly = false;
    engine::Color from, to;
    engine::Curve curve;
  } color;
  float duration = 1, delay = 0;
  float randomDelay = 0;  // up to that much more
  int action = -1;        // see EffectManager
  float actionDelay = 0;

  static const Effect* Named(const std::string& name);  // null when there is none
};

// Plays effects on its object one after the other: <text behaviour="SimpleEffectManager"
// effectsList="Pulse"/>
class SimpleEffectManager : public engine::Behaviour {
 public:
  engine::Setting<std::vector<std::string>> effectsList{this, "effectsList"};
  engine::Setting<bool> playOnStart{this, "playOnStart", true};  // whenever it is switched on
  engine::Setting<bool> loop{this, "loop"};
  engine::Setting<int> playOnStartEffect{this, "playOnStartEffect"};  // where a loop begins again
  engine::Setting<bool> resetOnDisable{this, "resetOnDisable", true};
  engine::Setting<bool> canResetBeforeFinish{this, "canResetBeforeFinish", true};
  engine::Setting<bool> resetBeforeAnyEffect{this, "resetBeforeAnyEffect", true};

  void Play(int effectNumber);
  bool IsPlaying() const { return startPlaying; }

  void Enabled() override;
  void Frame() override;
  void Disabled() override;

 protected:
  virtual bool ShowsAtOnce() { return false; }
  virtual void Act(int action, float progress) {}
  virtual void Restore();  // what the object was before its first effect
  bool hasPlayed = false;

 private:
  engine::Vec3 Get(int kind) const;
  void Set(int kind, engine::Vec3 value);
  engine::Color GetColor() const;
  void SetColor(engine::Color color, bool alphaOnly = false);
  void Begin(int effectNumber);
  void Apply(float progress);
  void End();

  const Effect* effect = nullptr;
  int currentEffectNumber = 0;
  float time = 0, waitTime = 0;
  bool startPlaying = false, isSeen = false;
  engine::Vec3 base[Effect::kKinds], before[Effect::kKinds];
  engine::Color baseColor, colorBefore;
};

// The same for panels that form out of an image: it dissolves while the first child of the object fades in.
// Actions: 0 the image covers the panel, 1 it dissolves, 2 it is gone. In a tutorial and in a pause the panel
// is there at once.
class EffectManager : public SimpleEffectManager {
 public:
  void Created() override;

 protected:
  bool ShowsAtOnce() override;
  void Act(int action, float progress) override;
  void Restore() override;

 private:
  void Show(float amount, bool image);
  engine::Ref<engine::Graphic> image;
  engine::Ref<engine::Dissolve> dissolver;
  engine::Ref<engine::CanvasGroup> canvasGroup;
};
}  // namespace game
