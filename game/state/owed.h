#pragma once
#include <variant>
#include <vector>

namespace game {
// Changes that the player has earned but not yet been shown, such as a prize that waits for its popup.
// The running game gets them with Pay, but every saver already writes its fields with them. So wherever the
// game ends, the next start finds them exactly once.
class Owed {
 public:
  void Add(int& field, int amount);
  void Add(float& field, float amount);
  void Pay();
  bool Cancel();  // Returns false if nothing was owed.
  static void CancelAll() { changes.clear(); }

  // The value of a field once everything is paid.
  static int Settled(const int& field);
  static float Settled(const float& field);

 private:
  struct Change {
    const Owed* owner;
    std::variant<int*, float*> field;
    double amount;
  };
  inline static std::vector<Change> changes;

  template <class T>
  static T Sum(const T& field);
};
}  // namespace game
