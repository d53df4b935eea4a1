#pragma once
#include <optional>
#include <string>

#include "game/save/my_save_data.h"

namespace game {
// A saved game as bytes. Records are lists of names and values, numbers are little-endian; types are not
// written, since a field's name determines its type.
struct SnapshotEncoding {
  static std::string Encode(const MySaveData& record);
  static std::optional<MySaveData> Decode(const std::string& bytes);  // Fails unless every field can be read.
};
}  // namespace game
