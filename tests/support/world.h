#pragma once
#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <string>

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/input/input.h"
#include "engine/scene/document.h"
#include "engine/scene/scenes.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "engine/ui/widgets.h"

// The real world without picture and sound, with preferences in memory and frames that the test asks for.
//   struct GarageTest : WorldTest {};
//   TEST_F(GarageTest, ...) { Scene(R"(<object name="A" behaviour="GarageStage"/>)"); Seconds(0.5f); ... }
struct WorldTest : testing::Test {
  const std::filesystem::path folder =
      testing::TempDir() + "mv2-world-" + std::to_string(getpid());  // of data

  WorldTest() {
    std::filesystem::remove_all(folder);  // A test that was killed may have left it.
    engine::Files::SetData(folder);
    engine::Preferences::Open("");
    engine::Random::Seed(1);
    engine::Scenes::isSteady = engine::Scenes::hasDevelopmentScenes = true;
  }
  ~WorldTest() override {
    engine::World::Quit();
    std::filesystem::remove_all(folder);
  }

  // Loads a scene with these elements.
  static void Scene(const std::string& elements, const std::string& name = "Test") {
    engine::Document::Define("scenes/" + name, "<scene>" + elements + "</scene>");
    engine::Scenes::Load(name);
  }
  static void Frame(float seconds = 1 / 60.f) {
    engine::Input::BeginFrame();
    engine::World::Step(seconds);
  }
  static void Frames(int count, float seconds = 1 / 60.f) {
    while (count-- > 0) Frame(seconds);
  }
  static void Seconds(float seconds) { Frames(int(std::lround(seconds * 60))); }

  static void Tap(engine::Vec2 at) {
    for (auto phase : {engine::Touch::kBegan, engine::Touch::kEnded}) {
      engine::Input::FeedTouch(0, at, phase);
      Frame();
    }
  }

  // The object of that name, active or not.
  static engine::Object& Find(const std::string& name) {
    for (auto* root : engine::World::Roots())
      if (auto found = engine::FindNear(*root, name)) return *found;
    throw std::runtime_error("no object is called " + name);
  }
  template <class T>
  static T& Find(const std::string& name) {
    return *Find(name).Get<T>();
  }
  static std::string Says(const std::string& name) { return Find<engine::Text>(name).text; }
  static bool IsShown(const std::string& name) { return Find(name).activeInHierarchy(); }
  static bool Logged(const std::string& part) {
    return std::ranges::any_of(engine::Log::Lines(),
                               [&](auto& line) { return line.find(part) != line.npos; });
  }
};
