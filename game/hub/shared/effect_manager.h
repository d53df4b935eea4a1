#pragma once
#include <optional>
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
// How the position, scale, rotation and colour of one object change for a while; content/effects.xml lists
// them.
struct Effect {
  enum Kind { kPosition, kScale, kRotation, kKinds };
  struct Channel {
    bool isOn = false;
    bool current = true;  // It begins with what the object has now, not with `start`,
    bool reset = false;   // and goes back there at the end.
    engine::Vec3 start{0};
    engine::Vec3 from{0}, to{0};  // Added to the start. Without a curve `from` isn't used.
    std::optional<float> step;    // In their place: added in every frame.
    struct Axis {
      bool isOn = true;
      engine::Curve curve;  // From 0 to 1 over the run; it may be empty.
    } axes[3];
  };
  Channel channels[kKinds];
  struct {
    bool isOn = false, current = true, reset = false, alphaOnly = false;
    engine::Color from, to;
    engine::Curve curve;
  } color;
  float duration = 1, delay = 0;
  float randomDelay = 0;      // The delay is up to that much longer.
  std::optional<int> action;  // See EffectManager.
  float actionDelay = 0;

  // Copy everything but the start values: Load to the other effect, Save from it.
  void Load(Effect& effect) const { effect.Save(*this); }
  void Save(const Effect& effect);

  static Effect* Named(const std::string& name);  // Returns null if there is none.
  static void Define(const std::string& xml);     // Adds <effect> elements to those of the file.
};

// Plays effects on its object one after the other:
//   <text behaviour="SimpleEffectManager" effectsList="Pulse"/>
// While it is disabled it keeps its place in the sequence.
class SimpleEffectManager : public engine::Behaviour {
 public:
  engine::Setting<std::vector<std::string>> effectsList{this, "effectsList"};
  engine::Setting<bool> playOnStart{this, "playOnStart", true};  // Whenever it is enabled.
  engine::Setting<bool> loop{this, "loop"};
  engine::Setting<int> playOnStartEffect{this, "playOnStartEffect"};  // Where a loop begins again.
  engine::Setting<bool> resetOnDisable{this, "resetOnDisable", true};
  engine::Setting<bool> canResetBeforeFinish{this, "canResetBeforeFinish", true};
  engine::Setting<bool> resetBeforeAnyEffect{this, "resetBeforeAnyEffect", true};

  void Play(int effectNumber);
  bool IsPlaying() const { return startPlaying; }
  int Clamped(int effectNumber) const;  // To the list.

  void Created() override;
  void Enabled() override;
  void Frame() override;
  void Disabled() override;

 protected:
  enum Action { kCover, kForm, kUncover };
  virtual bool ShowsAtOnce() { return false; }
  virtual void Act(Action action, float progress) {}
  virtual void Restore();  // Puts back what the object had before its first effect.

 private:
  engine::Vec3 Get(int kind) const;
  void Set(int kind, engine::Vec3 value);
  engine::Color GetColor() const;
  void SetColor(engine::Color color, bool alphaOnly = false);
  void Complain(const std::string& what) const;
  const Effect* Entry(int effectNumber) const;
  void Begin(int effectNumber);
  void Apply(float progress);
  void End();

  const Effect* myEffect = nullptr;
  int currentEffectNumber = 0;
  float time = 0, waitTime = 0;  // Seconds that the effect has run, and that are left of its delay.
  bool startPlaying = false, effectSequenceHasStarted = false, hasActionBeenPlayed = false;
  engine::Vec3 start[Effect::kKinds], now[Effect::kKinds];
  engine::Color fromColor;
  // Only of what an effect has changed: the rest belongs to others, such as the position of a sliding panel.
  std::optional<engine::Vec3> before[Effect::kKinds];
  std::optional<engine::Color> colorBefore;
};

// The same for panels that form out of an image: it appears through a dissolve while the first child of the
// object fades in. Actions: 0 the image is on and the child hidden, 1 both form, 2 the image is off. In a
// tutorial and in a pause the panel is there at once.
class EffectManager : public SimpleEffectManager {
 public:
  void ForceDisable() { SimpleEffectManager::Disabled(); }  // Resets like disabling, but stays enabled.

  void Created() override;
  void Enabled() override;

 protected:
  bool ShowsAtOnce() override;
  void Act(Action action, float progress) override;
  void Restore() override;

 private:
  void ShowWithoutEffect();
  void Form(float amount);
  engine::Ref<engine::Graphic> myImage;
  engine::Ref<engine::Dissolve> dissolverScript;
  engine::Ref<engine::CanvasGroup> canvasGroup;
};

// Switches the manager of its object on and off with the object.
class AutomaticEffectOnEnable : public engine::Behaviour {
 public:
  void Enabled() override { Switch(true); }
  void Disabled() override { Switch(false); }

 private:
  void Switch(bool isOn);
};
}  // namespace game
