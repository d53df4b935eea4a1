#pragma once
#include <string>
#include <vector>

#include "game/models/shape.h"

// The contents of content/Cars/bodies.txt and content/Cars/cars.txt, in metres.
namespace game {

// A detail of a body, which is cut into its skin, laid on it or added to it.
// Views: F front, R rear (|x|, height), S side (z, height), T top (z, |x|), P row and column of the cage.
struct Detail {
  enum Kind { kCut, kLine, kEye, kBox, kMirror, kTube, kPipe, kPlate } kind = kCut;
  char view = 0;
  int material = 0, frame = -1;
  float amount = 0;  // The depth of a cut, the width of a line or the radius of a round part.
  std::vector<Vec2> edge, opposite;
  Vec3 at{0}, size{0};  // For a tube, these are its two ends.
  Bend bend;
  int crease = 0;
  bool onTop = false;    // The height counts from the skin below it.
  bool isStack = false;  // The exhaust of a cylinder.
  bool isLip = false;    // A spoiler replaces it.
};

struct Design {
  std::string name;
  float wheelbase = 2.5f, width = 1.8f, height = 1.2f, sill = 0.14f;
  float riseFront = 0, riseRear = 0;  // How far the underside rises towards each end.
  float flare = 0.02f, gap = 0.024f;  // The flare of the wheel arches, and their gap to the tyres.
  // The cross-section: how far its points lie inside the widest one, and at what share of the side's height.
  float in0 = 0, in1 = 0, in3 = 0, in4 = 0, share1 = 0, share2 = 0, beltRise = 0;
  int shoulderCrease = 0, beltCrease = 0, roofCrease = 0, railCrease = 0, noseCrease = 0, tailCrease = 0;
  float nose[4] = {}, chin = 0, tail[4] = {}, tailChin = 0;
  struct Row {  // The rows run from nose to tail.
    float z, bow, width, shoulder, railX, railY, middleY, tuck = 0;
    int crease = 0;
  };
  std::vector<Row> rows;
  struct Nudge {  // Moves one point of the cage.
    float row, column;
    Vec3 by;
  };
  std::vector<Nudge> nudges;
  float glass[5] = {};   // The rows at which the panes end.
  float screen[8] = {};  // An open car's windscreen: z, height, half width and bow, below and above.
  int seats = 2;
  bool isRearEngined = false;
  float door = 0;  // z of the start number.
  Vec3 driver{0};  // The position of the driver's head in an open car.
  engine::Color paint, secondPaint;
  float metallic = 0.3f;
  std::vector<Detail> details;

  float Belt() const { return rows[6].shoulder + beltRise; }
};

// How one of the 61 cars differs from the design of its body.
struct CarPlan {
  std::string body, nose, tail;
  float width = 1.8f, height = 1, mass = 1400;  // The width includes the mirrors.
  // The rear size, and the front as a share of it.
  float tyreWidth = 0.235f, tyreRatio = 1, wheelInches = 26, wheelRatio = 1;
  int tier = 0;
  bool hasOwnSize = true;   // Its figures are its own, so the body follows them.
  float frontShare = 0.5f;  // The share of its weight on the front axle.
  // Scale factors for the overhangs, the wheelbase and the cabin, and how far the tail is raised.
  float front = 1, base = 1, rear = 1, cabin = 1, pillar = 0, lift = 0;
};

const CarPlan& PlanOf(int car);
// Returns the design of a car's body, with its front and rear.
Design DesignOf(const CarPlan& plan);
}  // namespace game
