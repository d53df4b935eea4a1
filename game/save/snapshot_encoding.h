#pragma once
#include <optional>
#include <string>

#include "game/save/my_save_data.h"

namespace game {
// A saved game as bytes. Records are lists of names and values, numbers are little-endian; kinds are not
// written, a name stands for its kind.
struct SnapshotEncoding {
  static std::string Encode(const MySaveData& record);
  static std::optional<MySaveData> Decode(const std::string& bytes);  // nothing, unless all can be read
};
}  // namespace game
