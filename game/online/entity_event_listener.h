#pragma once
#include <functional>
#include <utility>

#include "game/online/network.h"

namespace game {

// The behaviour of an entity. It receives the entity's callbacks and events.
template <>
class EntityEventListener<void> : public NetEventListener {
 public:
  NetEntity entity;

  virtual void Attached() {}
  virtual void SimulateController() {}  // Runs every frame on the device that has control.
  virtual void ControlGained() {}
  virtual void ExecuteCommand(const LobbyCommand& command) {}  // Runs on the owner, once for each command.

 private:
  friend class Network;
  virtual void Replicate(bool isNewPeer) {}
  virtual void Update(NetMessage& update) {}
  virtual void RunCallbacks() {}
};

// An entity with a state, which its owner writes and the other device copies.
template <class State>
class EntityEventListener : public EntityEventListener<void> {
 public:
  const Pooled<State> state = Meta<State>::Instance().Create();

  // The callback runs on both devices whenever the property has changed.
  void AddCallback(std::string_view property, std::function<void()> callback) {
    callbacks.emplace_back(Meta<State>::Instance().IndexOf(property), std::move(callback));
  }

 private:
  Replica<State> replica;
  State reported;  // The values for which the callbacks have run.
  std::vector<std::pair<size_t, std::function<void()>>> callbacks;

  void Replicate(bool isNewPeer) override {
    if (isNewPeer) replica = {};
    replica.Send(*state, true, entity.id);
  }
  void Update(NetMessage& update) override { update.Update(*state); }
  void RunCallbacks() override {
    ChangeMarks changed = TakeChanges(reported, *state);
    for (auto& [property, callback] : callbacks)
      if (changed[property]) callback();
  }
};

}  // namespace game
