#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {
// Tells what becomes of the player's data, and leads to the privacy pages of the maker and of the services.
class PrivacyPolicyPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<PrivacyPolicyPanel> inst;
  engine::Wired<engine::Text> warningText{this, "warningText"};
  engine::Wired<engine::Object> warningPanel{this, "warningPanel"};

  void Show();
  void WithdrawConsent();
  void BrenvoltPrivacyPolicy();
  void PushServicePrivacyPolicy();
  void Network1PrivacyPolicy();
  void EngineAdsPrivacyPolicy();
  void EngineAnalyticsPrivacyPolicy();
  void InternetConnection();
  void ClosePrivacyPolicy();
  void Warning();

  void Created() override { inst = this; }

 private:
  engine::Wired<engine::Animator> anim{this, "PrivacyPolicyPanel"};
  engine::Wired<engine::Text> mainText{this, "privacyMainText"};
  engine::WiredList<engine::Object> pageButtons{this, "privacyPage"};
  engine::Wired<engine::Object> withdrawButton{this, "WithdrawConsent"};
  int warning = 0;  // The id of the running sequence.

  void Open(const std::string& address);
  void Hide();
  engine::Sequence WarningConfirmed();
};
}  // namespace game
