#pragma once
#include <cmath>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {
class Drivetrain;

// Live engineering read-outs of the driven car. A text is rewritten only when its rounded figure has
// changed, and closed sections are skipped.
class CarTestSpecifications : public engine::Behaviour {
 public:
  inline static bool resetAll = false;  // Set this to rewrite every read-out.

  CarTestSpecifications();
  void Refreshed() override;
  void Frame() override;

 private:
  struct Row;  // It describes what a line shows.
  static const std::vector<Row>& Rows();

  struct Line {
    Line(Behaviour* owner, const std::string& name)
        : text(owner, (name + "Text").c_str()), value(owner, (name + "Value").c_str()) {}
    engine::Wired<engine::Text> text, value;
    float last = NAN;  // The figure that was written last.
    bool isBlank = false;
  };
  std::vector<std::unique_ptr<Line>> lines;
  engine::Wired<engine::Image> rearWeightDistributionImageFill{this, "rearWeightDistributionImageFill"};
  int lastGear = -1;

  void Titles();
  void ResetOnlyOnces();
  static void Refresh(const Row& row, Line& line, const Drivetrain& car);
};

}  // namespace game
