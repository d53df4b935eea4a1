#include "game/models/design.h"

#include <algorithm>
#include <cstring>
#include <sstream>

#include "engine/core/log.h"
#include "engine/storage/files.h"
#include "game/car/stock_car_specs.h"
#include "game/records/car_upgrades.h"

namespace game {
namespace {
// Reads the words of a line one by one. The files give lengths in centimetres.
class Words {
 public:
  explicit Words(const std::string& line) : in(line) {}
  std::string Next() {
    std::string word;
    in >> word;
    return word;
  }
  float Number(float missing = 0) {
    std::string word = Next();
    return word.empty() ? missing : std::strtof(word.c_str(), nullptr);
  }
  float Length(float missing = 0) { return Number(missing) * 0.01f; }
  Vec3 Lengths() {
    float x = Length(), y = Length();
    return {x, y, Length()};
  }
  Vec2 Pair(float unit = 0.01f) {
    std::string word = Next();
    size_t comma = word.find(',');
    if (comma == std::string::npos) return {0, 0};
    return Vec2(std::strtof(word.c_str(), nullptr), std::strtof(word.c_str() + comma + 1, nullptr)) * unit;
  }

 private:
  std::istringstream in;
};

// A smooth curve through some points.
std::vector<Vec2> Curved(const std::vector<Vec2>& points) {
  const int kSteps = 4;
  std::vector<Vec2> curve;
  int last = int(points.size()) - 1;
  for (int i = 0; i < last; ++i)
    for (int k = 0; k < kSteps; ++k) {
      Vec2 a = points[std::max(0, i - 1)], b = points[i], c = points[i + 1],
           d = points[std::min(last, i + 2)];
      float t = float(k) / kSteps;
      curve.push_back(b + 0.5f * t *
                              (c - a + t * (2.f * a - 5.f * b + 4.f * c - d + t * (3.f * (b - c) + d - a))));
    }
  if (last >= 0) curve.push_back(points[last]);
  return curve;
}

// F gloss/chrome 1.5 0,66 48,68|0,62 50,63: a cut between two edges; with one edge a line laid on the skin.
Detail Drawn(char view, std::string line) {
  std::replace(line.begin(), line.end(), '|', ' ');
  Words words(line);
  Detail d;
  d.view = view;
  std::string material = words.Next();
  bool curved = material[0] == '~';
  if (curved) material.erase(0, 1);
  if (size_t slash = material.find('/'); slash != std::string::npos) {
    d.frame = MaterialNumber(material.substr(slash + 1));
    material.resize(slash);
  }
  d.material = MaterialNumber(material);
  d.amount = 0.008f;
  float unit = view == 'P' ? 1 : 0.01f;
  for (std::string word = words.Next(); !word.empty(); word = words.Next()) {
    if (word.find(',') == std::string::npos)
      d.amount = std::strtof(word.c_str(), nullptr) * 0.01f;
    else
      d.edge.push_back(Words(word).Pair(unit));
  }
  if (curved) d.edge = Curved(d.edge);
  return d;
}

Detail Cut(char view, const char* material, float depth, std::vector<Vec2> edge, std::vector<Vec2> opposite) {
  Detail d;
  d.view = view;
  d.material = MaterialNumber(material);
  d.amount = depth;
  d.edge = std::move(edge);
  d.opposite = std::move(opposite);
  return d;
}

void ReadLine(Design& d, const std::string& kind, const std::string& line) {
  Words words(line);
  auto lengths = [&](auto&... into) { ((into = words.Length()), ...); };
  auto sharpness = [&](auto&... into) { ((into = int(words.Number())), ...); };
  if (kind == "size") {
    lengths(d.wheelbase, d.width, d.height, d.sill, d.riseFront, d.riseRear);
  } else if (kind == "arch") {
    lengths(d.flare, d.gap);
  } else if (kind == "side") {
    lengths(d.in0, d.in1, d.in3, d.in4, d.share1, d.share2, d.beltRise);
  } else if (kind == "crease") {
    sharpness(d.shoulderCrease, d.beltCrease, d.roofCrease, d.railCrease, d.noseCrease, d.tailCrease);
  } else if (kind == "nose") {
    lengths(d.nose[0], d.nose[1], d.nose[2], d.nose[3], d.chin);
  } else if (kind == "tail") {
    lengths(d.tail[0], d.tail[1], d.tail[2], d.tail[3], d.tailChin);
  } else if (kind == "row") {
    Design::Row r{};
    lengths(r.z, r.bow, r.width, r.shoulder, r.railX, r.railY, r.middleY, r.tuck);
    sharpness(r.crease);
    d.rows.push_back(r);
  } else if (kind == "move") {
    float row = words.Number(), column = words.Number();
    d.nudges.push_back({row, column, words.Lengths()});
  } else if (kind == "paint") {
    float c[7];
    for (float& x : c) x = words.Number();
    d.paint = {c[0] / 255, c[1] / 255, c[2] / 255};
    d.secondPaint = {c[3] / 255, c[4] / 255, c[5] / 255};
    d.metallic = c[6];
  } else if (kind == "seats") {
    d.seats = int(words.Number());
  } else if (kind == "door") {
    d.door = words.Length();
  } else if (kind == "rear-engine") {
    d.isRearEngined = true;
  } else if (kind == "driver") {
    d.driver = words.Lengths();
  } else if (kind == "glass") {
    for (float& x : d.glass) x = words.Number();
  } else if (kind == "screen") {
    for (float& x : d.screen) x = words.Length();
  } else if (kind == "skirt") {
    std::string material = words.Next();
    float lip = words.Length(), side = words.Length(), y = d.sill + d.riseFront, w = d.rows[0].width;
    float z = d.wheelbase * 0.5f;
    if (lip > 0) {
      d.details.push_back(Cut('S', material.c_str(), 0, {{z, y + 0.035f}, {z + 2, y + 0.035f}},
                              {{z, y - 0.02f}, {z + 2, y - 0.02f}}));
      d.details.push_back(Cut('F', material.c_str(), -lip, {{0, y + 0.035f}, {w + 0.03f, y + 0.035f}},
                              {{0, y - 0.02f}, {w + 0.03f, y - 0.02f}}));
    }
    if (side > 0) {
      y = d.sill;
      d.details.push_back(Cut('S', material.c_str(), -side, {{z, y + 0.055f}, {-z, y + 0.055f}},
                              {{z, y - 0.02f}, {-z, y - 0.02f}}));
    }
  } else if (kind == "plate") {
    Detail p;
    p.kind = Detail::kPlate;
    p.view = 'R';
    p.material = MaterialNumber("plate");
    p.at.y = words.Length() - 0.055f;
    d.details.push_back(p);
  } else if (kind == "handle") {
    float z = words.Length(), y = words.Length();
    Detail h = Cut('S', "gloss", 0.022f, {{z, y}, {z + 0.15f, y - 0.006f}}, {});
    h.kind = Detail::kLine;
    d.details.push_back(h);
  } else if (kind == "eye") {
    Detail e;
    e.kind = Detail::kEye;
    e.view = words.Next()[0];
    e.amount = words.Length();
    e.at = Vec3(words.Pair(), 0);
    std::string material = words.Next();
    e.material = MaterialNumber(material.empty() ? "lamp" : material);
    e.frame = MaterialNumber(material.empty() || material == "lamp" ? "chrome" : "gloss");
    d.details.push_back(e);
  } else if (kind == "mirror") {
    Detail m;
    m.kind = Detail::kMirror;
    m.material = MaterialNumber(words.Next());
    m.at.y = words.Length();
    m.at.z = words.Length();
    d.details.push_back(m);
  } else if (kind == "pipe") {
    Detail p;
    p.kind = Detail::kPipe;
    p.view = 'R';
    p.material = MaterialNumber("chrome");
    p.amount = words.Length();
    p.at.x = words.Length();
    p.at.y = words.Length();
    d.details.push_back(p);
  } else if (kind == "box" || kind == "boxT" || kind == "lip") {
    Detail b;
    b.kind = Detail::kBox;
    b.onTop = kind != "box";
    b.isLip = kind == "lip";
    b.material = MaterialNumber(words.Next());
    b.at = words.Lengths();
    b.size = words.Lengths();
    b.crease = int(words.Number());
    b.bend.narrowX = words.Number();
    b.bend.narrowZ = words.Number();
    b.bend.shiftZ = words.Length();
    d.details.push_back(b);
  } else if (kind == "tube" || kind == "stack") {
    Detail t;
    t.kind = Detail::kTube;
    t.isStack = kind == "stack";
    t.material = MaterialNumber(words.Next());
    t.amount = words.Length();
    t.at = words.Lengths();
    t.size = words.Lengths();
    d.details.push_back(t);
  } else if (kind.size() == 1 && std::strchr("FRSTP", kind[0])) {
    size_t bar = line.find('|');
    Detail one = Drawn(kind[0], line.substr(0, bar));
    if (bar == std::string::npos)
      one.kind = Detail::kLine;
    else
      one.opposite = Drawn(kind[0], (line.find('~') < bar ? "~gap " : "gap ") + line.substr(bar + 1)).edge;
    d.details.push_back(one);
  } else {
    engine::Log::ErrorOnce("bodies.txt, " + d.name + ": " + kind + line);
  }
}

bool IsFace(const Detail& d) { return d.view == 'F' || d.view == 'R'; }

std::vector<Design> ReadDesigns() {
  std::vector<Design> all;
  for (auto& line : engine::Files::Rows("Cars/bodies.txt")) {
    size_t space = std::min(line.find(' '), line.size());
    std::string kind = line.substr(0, space), rest = line.substr(space);
    if (kind == "body") {
      Words words(rest);
      std::string name = words.Next(), like = words.Next();
      Design d;
      for (auto& other : all)  // Another front or rear for the same body.
        if (other.name == like) d = other, std::erase_if(d.details, IsFace);
      d.name = name;
      all.push_back(d);
    } else if (!all.empty()) {
      ReadLine(all.back(), kind, rest);
    }
  }
  return all;
}

const Design& Named(const std::string& name) {
  static const std::vector<Design> all = ReadDesigns();
  for (auto& d : all)
    if (d.name == name) return d;
  throw std::runtime_error("no body is called " + name);
}

std::vector<CarPlan> ReadPlans() {
  std::vector<CarPlan> all;
  for (auto& row : engine::Files::Rows("Cars/cars.txt")) {
    Words words(row);
    int car = int(words.Number());
    CarPlan p;
    p.body = words.Next(), p.nose = words.Next(), p.tail = words.Next();
    for (float* x : {&p.front, &p.base, &p.rear, &p.cabin}) *x = words.Number(1);
    p.pillar = words.Length(), p.lift = words.Length();
    p.frontShare = words.Number(50) / 100;
    if (car > 0) {
      auto& record = CarUpgrades::Of(car);
      auto& stock = *StockCarSpecs::Of(car);
      p.tier = record.carTier;
      p.hasOwnSize = car <= StockCarSpecs::kLastWithOwnRow;
      p.width = record.defaultChassisWidth, p.height = stock.carHeight, p.mass = stock.carMass;
      p.tyreWidth = record.defaultTireWidth * 0.001f, p.tyreRatio = record.frontRearTireWidthRatio;
      p.wheelInches = record.defaultWheelDiameter, p.wheelRatio = record.frontRearWheelDiameterRatio;
    }
    all.push_back(p);
  }
  return all;
}

// The boot lid's gap goes on down the tail where it leaves the deck.
void JoinLid(Design& d) {
  auto gap = [&](char view) {
    return std::ranges::find_if(d.details, [&](const Detail& x) {
      return x.view == view && x.material == MaterialNumber("gap") &&
             (view == 'R' || x.edge[0].x < d.rows.back().z);
    });
  };
  auto deck = gap('T'), tail = gap('R');
  if (deck == d.details.end() || tail == d.details.end()) return;
  float corner = std::ranges::max(tail->edge, {}, [](Vec2 p) { return p.y; }).x;
  for (auto& p : tail->edge)
    if (p.x == corner) p.x = deck->edge[0].y;
}
}  // namespace

const CarPlan& PlanOf(int car) {
  static const std::vector<CarPlan> all = ReadPlans();
  return all.at(car);
}

Design DesignOf(const CarPlan& plan) {
  Design d = Named(plan.body);
  for (char view : {'F', 'R'}) {
    const Design& other = Named(view == 'F' ? plan.nose : plan.tail);
    if (other.name == d.name) continue;
    std::erase_if(d.details, [&](const Detail& x) { return x.view == view; });
    auto end = [&](const Design& x) { return view == 'F' ? x.rows.front() : x.rows.back(); };
    float across = end(d).width / end(other).width;
    auto higher = [&](float to, float from) { return (to - d.sill) / (from - other.sill); };
    // Lamps that rise with their own wings mustn't come onto a flatter bonnet.
    float up = view == 'F' ? std::min(higher(end(d).railY, end(other).railY),
                                      higher(d.rows[1].shoulder, other.rows[1].shoulder))
                           : higher(end(d).shoulder, end(other).shoulder);
    auto fit = [&](auto& p) { p.x *= across, p.y = d.sill + (p.y - other.sill) * up; };
    for (Detail detail : other.details) {
      if (detail.view != view) continue;
      for (auto& p : detail.edge) fit(p);
      for (auto& p : detail.opposite) fit(p);
      fit(detail.at);
      d.details.push_back(detail);
    }
    if (view == 'R') JoinLid(d);
  }
  return d;
}
}  // namespace game
