#pragma once
#include <string>
#include <vector>

#include "game/builder/create_car.h"

namespace game {

// A field of the build: a fraction or a whole number.
class BuildField {
 public:
  BuildField(float& field) : fraction(&field) {}
  BuildField(int& field) : whole(&field) {}
  operator float() const { return fraction ? *fraction : float(*whole); }
  void Set(float value) const { fraction ? * fraction = value : * whole = int(value); }
  template <class F>
  void Give(const F& to) const {
    fraction ? to(*fraction) : to(*whole);
  }

 private:
  float* fraction = nullptr;
  int* whole = nullptr;
};

// A limit: a number, or one counted from another value, and what the mechanic says there.
struct BuildLimit {
  BuildLimit(float number) : number(number) {}
  BuildLimit(const float* of, float number = 0, int warning = 0) : of(of), number(number), warning(warning) {}
  float Now() const { return (of ? *of : 0) + number; }

  const float* of = nullptr;
  float number = 0;
  int warning = 0;
};

// How a value is written: times the factor, with the unit, which is a text or the key of one.
struct BuildUnit {
  const float* factor = nullptr;
  const std::string* text = nullptr;
  const char* key = "";
  int decimals = -1;  // as many as the value is kept with
};

// What a change costs: the rate for each 1. Where steps have a price, an improvement over everything that was
// paid so far costs it for the first step above a new player's build, twice for the second, and so on.
struct BuildPrice {
  float rate = 0, step = 0;
  bool isLessBetter = false;
  const char* rangeKey = "";  // of what was paid
};

// One value of the project car's build. What the builder knows about it is one line of a table.
struct BuildValue {
  static const std::vector<BuildValue>& All();  // by Build::Number
  static const BuildValue& Of(int number) { return All().at(number); }

  const char* name;  // of its controls
  CreateCar::Section section;
  BuildField field;
  std::vector<BuildLimit> least, most;
  float step;    // arrow step; 0 means a choice of three
  int decimals;  // stored precision
  const char* title;
  BuildUnit unit;
  BuildPrice price;
  const char* key;      // in the preferences
  float perStage = 0;   // what the default grows by
  int opensAt = 0;      // the stage of the career
  float first = field;  // a new player's value

  float Least() const;
  float Most() const;
  const BuildLimit* Limit(float& value) const;  // Clamps; returns the limit hit, if any.
  float Rounded(float value) const;
  float Default() const;  // at this stage of the career
  bool IsLocked() const;
  bool TakesDefault() const;  // only the launch limiter and the drag refuse it, while they are locked
  float BarStart() const;     // the value at the left end of its slider

  std::string Title() const;
  std::string Text(float value, bool isGrouped = true) const;
  std::string Difference(float from, float to) const;
};

}  // namespace game
