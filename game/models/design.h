#pragma once
#include <string>
#include <vector>

#include "game/models/shape.h"

// What content/Cars/bodies.txt and content/Cars/cars.txt say, in metres.
namespace game {

// Something on a body: cut into its skin, laid on it or added to it.
// Views: F front, R rear (|x|, height), S side (z, height), T top (z, |x|), P row and column of the cage.
struct Detail {
  enum Kind { kCut, kLine, kEye, kBox, kMirror, kTube, kPipe, kPlate } kind = kCut;
  char view = 0;
  int material = 0, frame = -1;
  float amount = 0;  // depth of a cut, width of a line, radius of what is round
  std::vector<Vec2> edge, opposite;
  Vec3 at{0}, size{0};  // a tube's two ends
  Bend bend;
  int crease = 0;
  bool onTop = false;  // height counts from the skin below
};

struct Design {
  std::string name;
  float wheelbase = 2.5f, width = 1.8f, height = 1.2f, sill = 0.14f;
  float riseFront = 0, riseRear = 0;  // of the underside towards the ends
  float flare = 0.02f, gap = 0.024f;  // of the wheel arches
  // Cross-section: how far the points in from the widest one, at what share of the side's height.
  float in0 = 0, in1 = 0, in3 = 0, in4 = 0, share1 = 0, share2 = 0, beltRise = 0;
  int shoulderCrease = 0, beltCrease = 0, roofCrease = 0, railCrease = 0, noseCrease = 0, tailCrease = 0;
  float nose[4] = {}, chin = 0, tail[4] = {}, tailChin = 0;
  struct Row {  // nose to tail
    float z, bow, width, shoulder, railX, railY, middleY, tuck = 0;
    int crease = 0;
  };
  std::vector<Row> rows;
  struct Nudge {  // a point of the cage out of its place
    float row, column;
    Vec3 by;
  };
  std::vector<Nudge> nudges;
  float glass[5] = {};   // rows where the panes end
  float screen[8] = {};  // an open car's: z, height, half width, bow at the bottom and at the top
  int seats = 2;
  Vec3 driver{0};  // his head in an open car
  engine::Color paint, secondPaint;
  float metallic = 0.3f;
  std::vector<Detail> details;

  float Belt() const { return rows[6].shoulder + beltRise; }
};

// How one of the 61 cars differs from the design of its body.
struct CarPlan {
  std::string body, nose, tail;
  float width = 1.8f, height = 1, mass = 1400;                                // over the mirrors, of the body
  float tyreWidth = 0.235f, tyreRatio = 1, wheelInches = 26, wheelRatio = 1;  // rear; front against rear
  int tier = 0;
  float frontShare = 0.5f;  // of its weight
  // Factors of the overhangs, the wheelbase and the cabin; what the tail rises by.
  float front = 1, base = 1, rear = 1, cabin = 1, pillar = 0, lift = 0;
};

const CarPlan& PlanOf(int car);
// The body of a car with the faces it wears.
Design DesignOf(const CarPlan& plan);
}  // namespace game
