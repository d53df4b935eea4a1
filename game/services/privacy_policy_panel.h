#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {
// Leads to the privacy pages of the maker and of the services.
class PrivacyPolicyPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<PrivacyPolicyPanel> inst;
  engine::Wired<engine::Text> warningText{this, "warningText"};
  engine::Wired<engine::Object> warningPanel{this, "warningPanel"};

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
  void Open(const std::string& address);
  engine::Sequence WarningConfirmed();
};
}  // namespace game
