#pragma once
#include <memory>
#include <optional>
#include <string>

namespace engine {
struct Picture;
class Texture;
}  // namespace engine

namespace game {
// Pictures of the player's own on a car: paint pattern 0, full livery 1, hood 2, side 3.
struct CustomImages {
  static std::optional<std::string> LoadImage(const std::string& path);  // the file's bytes
  static std::shared_ptr<engine::Texture> PathToTexture2D(const std::string& path, int sizeIndex);
  static engine::Picture ScaleTexture(const engine::Picture& source, int width, int height, bool repeat);

  static void CheckForPermission();  // to use the gallery; then the share or the pick that waits goes on
  static void PermissionGranted(const std::string& str);
  static void PermissionDenied(const std::string& str);
  static void PermissionDeniedAndDontAskAgain(const std::string& str);
};
}  // namespace game
