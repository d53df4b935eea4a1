#pragma once
#include <vector>

#include "engine/core/behaviour.h"

namespace engine {
class Particles;
}

namespace game {

// The flames that a car shows while its nitro burns. Only the first six are used.
class NitroFlames {
 public:
  NitroFlames() = default;
  explicit NitroFlames(const engine::Object& car);
  void ActivateOrDeactivateNitro(bool activate);
  void Hide();

 private:
  std::vector<engine::Ref<engine::Particles>> nitroList;

  static void PlayOrStopNitro(engine::Particles& flame, bool play);
};

// The player's nitro: a tank of seconds, a button, and the torque that burning it adds.
class CarNitro : public engine::Behaviour {
 public:
  inline static engine::Ref<CarNitro> inst;
  static constexpr float defaultPower = 15, defaultRatio = 1, defaultCapacity = 5;
  static constexpr float nitroDechargeRate = 1;  // per second at ratio 1

  // These belong to the current car.
  inline static float X = 5, nitroCapacity = 5;        // The charge left and the size of the tank, in s.
  inline static float nitroPower = 0, nitroRatio = 1;  // percent of torque; tunes power and burn rate alike
  inline static bool nitroOn = false;

  // Returns by how much a tank seems to grow or shrink at a burn rate.
  static float CapacityChange(float capacity, float ratio) { return capacity / ratio - capacity; }

  float nitroAcceleration = 0;  // percent of torque added now

  void NitroActivated();  // Switches the nitro on or off.
  void RefillNitroIfNeeded();
  static void TakeNitroFromCar();

  void Started() override;
  void Frame() override;
  void Disabled() override;

 protected:
  // The online car has a tank of its own, and shows its flames through the network.
  struct Tank {
    bool& isOn;
    float power, capacity;
  };
  virtual Tank OwnTank() const { return {nitroOn, nitroPower, nitroCapacity}; }
  virtual void ShowFlames(bool isOn) { flames.ActivateOrDeactivateNitro(isOn); }

 private:
  NitroFlames flames;
  bool onlyOnce = false;  // The empty tank has switched the nitro off.
  bool collectNitro = false;
  float nitroStartVolume = 0.25f;

  void Switch(bool isOn);
};

}  // namespace game
