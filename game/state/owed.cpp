#include "game/state/owed.h"

namespace game {
void Owed::Add(int& field, int amount) { changes.push_back({this, &field, double(amount)}); }
void Owed::Add(float& field, float amount) { changes.push_back({this, &field, amount}); }

void Owed::Pay() {
  for (auto& change : changes)
    if (change.owner == this)
      std::visit([&]<class T>(T* field) { *field += T(change.amount); }, change.field);
  Cancel();
}

bool Owed::Cancel() {
  return std::erase_if(changes, [this](auto& change) { return change.owner == this; }) > 0;
}

template <class T>
T Owed::Sum(const T& field) {
  T sum = field;
  for (auto& change : changes)
    if (auto* of = std::get_if<T*>(&change.field); of && *of == &field) sum += T(change.amount);
  return sum;
}

int Owed::Settled(const int& field) { return Sum(field); }
float Owed::Settled(const float& field) { return Sum(field); }
}  // namespace game
