#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "platform/service.h"

namespace platform {
// A question about the player's data: texts, switches and one button, from the top down.
struct ConsentDialog {
  struct Element {
    enum Kind { kText, kToggle, kButton } kind;
    std::string id, title, text;  // texts may hold <a href=ADDRESS> NAME </a>
    bool isOn = false, isInteractable = true;
  };
  std::string title;
  std::vector<Element> elements;
  bool canBeDismissed = false;
  std::function<void(const std::string& id, bool isOn)> toggled;
  std::function<void(const std::string& button)> completed;
};

// Finds out whether the player's region requires consent, and passes the answer on to the services.
class Consent : public Service<Consent> {
 public:
  enum Region { kUnknown, kInside, kOutside };  // Relative to the European Economic Area.
  enum Tracking { kNotDetermined, kAuthorized, kDenied, kRestricted };
  enum Data { kAds, kNotifications };

  // With a server, the desktop goes by the system's locale. Without one nothing is sent, and the region
  // is unknown.
  virtual void CheckRegion(std::function<void(Region)> answered);
  virtual void Grant(Data kind, bool isGranted) {}  // Allows or forbids a service to use player data.
  virtual void RequestTracking(std::function<void(Tracking)> answered) { answered(kNotDetermined); }
  virtual void Alert(const std::string& title, const std::string& message);  // The desktop only logs it.
  virtual Tracking TrackingStatus() const { return kNotDetermined; }

  // The dialog is drawn by whoever sets `draw`; it stays until it is dismissed or completed.
  inline static std::function<void(std::shared_ptr<ConsentDialog>)> draw;
  virtual void Show(std::shared_ptr<ConsentDialog> dialog);
  virtual void Dismiss();
  virtual void Complete(const std::string& button);
  std::shared_ptr<ConsentDialog> Showing() const { return showing; }

 private:
  std::shared_ptr<ConsentDialog> showing;
};
}  // namespace platform
