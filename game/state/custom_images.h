#pragma once
#include <memory>
#include <optional>
#include <string>

namespace engine {
struct Picture;
class Texture;
}  // namespace engine

namespace game {
// The player's own images on a car. The size indices are 0 paint pattern, 1 full livery, 2 hood and 3 side.
struct CustomImages {
  static std::optional<std::string> LoadImage(const std::string& path);  // the file's bytes
  static std::shared_ptr<engine::Texture> PathToTexture2D(const std::string& path, int sizeIndex);
  static std::shared_ptr<engine::Texture> PictureToTexture(engine::Picture picture, int sizeIndex);
  static engine::Picture ScaleTexture(const engine::Picture& source, int width, int height, bool repeat);

  static void CheckForPermission();  // Asks for storage access, then continues the waiting share or pick.
  static void PermissionGranted(const std::string& str);
  static void PermissionDenied(const std::string& str);
  static void PermissionDeniedAndDontAskAgain(const std::string& str);
};
}  // namespace game
