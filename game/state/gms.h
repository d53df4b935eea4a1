#pragma once
#include <memory>
#include <string>

#include "engine/core/behaviour.h"
#include "game/state/career.h"
#include "game/state/custom_images.h"
#include "game/state/economy.h"
#include "game/state/helpers.h"
#include "game/state/offers.h"
#include "game/state/online.h"
#include "game/state/popups.h"
#include "game/state/saving.h"
#include "game/state/screens.h"
#include "game/state/session.h"
#include "game/state/settings.h"
#include "game/state/statistics.h"
#include "game/state/units.h"

namespace game {
// The state of the whole game: static fields and operations that everyone uses as GMS::money, in groups of
// one header each. The one object of this class is created with the first scene. It loads and saves the
// state.
class GMS : public engine::Behaviour,
            public Session,
            public Economy,
            public Career,
            public Statistics,
            public Popups,
            public Screens,
            public Offers,
            public Online,
            public Potential,
            public Settings,
            public Units,
            public Helpers,
            public Saving,
            public CustomImages {
 public:
  inline static engine::Ref<GMS> inst;

  engine::Setting<bool> disableDebug{this, "disableDebug"};
  engine::Setting<bool> enableFrameRate{this, "enableFrameRate"};
  engine::Setting<bool> useAdaptiveQualityInDevelopment{this, "useAdaptiveQualityInDevelopment"};
  engine::Setting<float> normalTargetFrameRate{this, "normalTargetFrameRate", 30.f};

  // Makes the texts anew that others are composed of, and has every panel write its own.
  static void RefreshTexts();

  static std::string ConvertToAlphanumeric(const std::string& text);  // Keeps letters, digits and '-'.

  // Callbacks of the game services.
  static void UserLoggedInSuccessfully(const std::string& name);
  static void UserLoginFailed();
  static void CheckUserGlobalRanking();
  static void OnLocalUserScoreLoaded(const std::string& board, int rank);  // Rank 0 means no score.

  int Order() const override { return -100; }
  void Created() override;
  void Frame() override;
  void Paused(bool paused) override;
  void Focused(bool focused) override;
  void Quitting() override;

 private:
  static void FreeItemsForFirstTimeAppLaunch();
  static void SetPlayerGroup();
  static void LoadedLevel(const std::string& name);  // Sets the scene flags.
  static void OnSceneLoaded(const std::string& name);
  static void SkipEntrance();
  static void SettlePrizes(bool isFirstScreen);
  static void TriggerOffers();
  static bool IsTyping();
  static void WatchTexts();
  void ChooseFrameRate();
  void NothingHappeningFrameRate();
  void TellStorageTrouble();
  void Leave();
  engine::Sequence ResumeCheck();

  bool isInUseTold = false, isDamageTold = false, isUnwritableTold = false;
};
}  // namespace game
