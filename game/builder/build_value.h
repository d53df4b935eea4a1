#pragma once
#include <string>
#include <vector>

#include "game/builder/create_car.h"

namespace game {

// Refers to a field of the build, which is a float or an int.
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

// A limit is a number or an offset from another value. It has the number of the mechanic's warning.
struct BuildLimit {
  BuildLimit(float number) : number(number) {}
  BuildLimit(const float* of, float number = 0, int warning = 0) : of(of), number(number), warning(warning) {}
  float Now() const { return (of ? *of : 0) + number; }

  const float* of = nullptr;
  float number = 0;
  int warning = 0;
};

// A value is shown times the factor. Its unit is given as a text or as a localisation key.
struct BuildUnit {
  const float* factor = nullptr;
  const std::string* text = nullptr;
  const char* key = "";
  int decimals = -1;  // By default the stored precision is shown.
};

// A change costs `rate` per unit. If `step` is set, an improvement beyond the paid range costs n times `step`
// for the nth step above a new player's build.
struct BuildPrice {
  float rate = 0, step = 0;
  bool isLessBetter = false;
};

// One value of the project car's build. What the builder knows about it is one line of a table.
struct BuildValue {
  static const std::vector<BuildValue>& All();  // by Build::Number
  static const BuildValue& Of(int number) { return All().at(number); }

  const char* name;  // Its controls are named after it.
  CreateCar::Section section;
  BuildField field;
  std::vector<BuildLimit> least, most;
  float step;    // arrow step; 0 means a choice of three
  int decimals;  // stored precision
  const char* title;
  BuildUnit unit;
  BuildPrice price;
  float perStage = 0;   // The default grows by this with each career stage.
  int opensAt = 0;      // The career stage that unlocks it.
  float first = field;  // A new player's value.

  float Least() const;
  float Most() const;
  const BuildLimit* Limit(float& value) const;  // Clamps; returns the limit hit, if any.
  float Rounded(float value) const;
  float Default() const;  // It depends on the career stage.
  bool IsLocked() const;
  bool TakesDefault() const;  // False only for a locked launch limiter or drag.
  float BarStart() const;     // Returns the value at the left end of its slider.

  std::string Title() const;
  std::string Text(float value, bool isGrouped = true) const;
  std::string Difference(float from, float to) const;
};

}  // namespace game
