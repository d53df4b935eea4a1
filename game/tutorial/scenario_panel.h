#pragma once
#include <string>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/hub/shared/animated_text.h"

namespace game {

// Someone explains something, page by page. The parts are those of the template UI/parts/Scenario.
class ScenarioPanel : public engine::Behaviour {
 public:
  engine::Setting<float> pageDelay{this, "pageDelay"};  // Seconds for which a new page stays empty.

  void Accept();  // Turns the page, or closes the dialog after the last one.
  void Skip();    // Ends the dialog as if every page had been read.

  void Enabled() override;
  void Refreshed() override;
  void Frame() override;

 protected:
  // Each speaker keeps the index of the page on show, and of the last one.
  ScenarioPanel(int& page, int& lastPage) : page(page), lastPage(lastPage) {}

  void Begin();  // Shows the first page.
  virtual std::string Speaker() = 0;
  virtual int Pages() = 0;
  virtual std::string Page(int page) = 0;  // Returns the text of that page.
  virtual void Finish() = 0;               // Called when the last page was read.

  // "I am NAME, your manager", in two texts around the name.
  static std::string Introduce(const std::string& before, const std::string& name, const std::string& after);

 private:
  engine::Wired<engine::Text> nameText{this, "nameText"}, scenarioText{this, "scenarioText"},
      scenarioTouchText{this, "scenarioTouchText"};
  engine::Wired<AnimatedText> animation{this, "scenarioText"};
  engine::Wired<engine::Object> skipButton{this, "ScenarioSkip"};
  engine::Wired<engine::Object> showRest{this, "ScenarioRest"};  // Takes the touches while letters appear.
  engine::Wired<engine::Rectangle> mainPanel{this, "ScenarioMainPanel", false};  // Slides in from the left.
  int &page, &lastPage;
  void Scenarios();  // Has the current page appear.
};

}  // namespace game
