#include "engine/core/behaviour.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/services/mv2_privacy_policy.h"
#include "game/state/gms.h"

namespace game {
// Opens by a button what otherwise comes by itself.
class ServicesGallery : public engine::Behaviour {
 public:
  void OpenConsent() {
    GMS::openPrivacyPolicy = true;
    MV2PrivacyPolicy::ConstructConsentDialog();
  }
  void OpenRating() { InstantiatePanel::ratePanel.Show(); }
};
BEHAVIOUR(ServicesGallery, OpenConsent, OpenRating)
}  // namespace game
