/*
 * Handlers that let the gallery's controls show a visible result: a slider's number, a highlighted
 * choice or a popup. Both selections go through Choose, which recolours the whole list, so no
 * earlier choice has to be remembered.
 */
#include <cstdio>

#include "engine/core/behaviour.h"
#include "engine/ui/style.h"
#include "engine/ui/widgets.h"

namespace engine {
// What the controls of the gallery scenes do.
class Gallery : public Behaviour {
 public:
  Wired<Text> driveValue{this, "GalleryDriveValue", false};
  WiredList<Image> tabs{this, "GalleryTab", false}, distances{this, "GalleryDistance", false};
  Wired<Object> popupLayer{this, "GalleryPopupLayer", false};
  Wired<Animator> popup{this, "GalleryLevelPopup", false};

  void FinalDrive(float ratio) {
    char text[16];
    // Two decimals, so 3.456 shows as 3.46; snprintf cuts off whatever exceeds 15 characters.
    std::snprintf(text, sizeof text, "%.2f", ratio);
    driveValue->text = text;
  }
  void SelectTab(int tab) { Choose(tabs, tab, false); }
  void SelectDistance(int distance) { Choose(distances, distance, true); }
  void OpenPopup() {
    popupLayer->SetActive(true);
    popup->Play();
  }
  void ClosePopup() { popupLayer->SetActive(false); }

 private:
  static void Choose(const std::vector<Ref<Image>>& all, int chosen, bool alsoText) {
    for (int i = 0; i < int(all.size()); ++i) {
      // An index outside the list leaves every entry muted.
      all[size_t(i)]->color = Style::ColorOf(i == chosen ? "accent" : "muted");
      // Needs a Text on the same object as the image, which only the distances are asked for.
      if (alsoText) all[size_t(i)]->object().Get<Text>()->color = all[size_t(i)]->color;
    }
  }
};
BEHAVIOUR(Gallery, FinalDrive, SelectTab, SelectDistance, OpenPopup, ClosePopup)
}  // namespace engine
