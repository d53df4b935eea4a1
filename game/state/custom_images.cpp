#include "game/state/custom_images.h"

#include <algorithm>
#include <cerrno>
#include <cmath>
#include <cstring>
#include <filesystem>

#include "engine/core/log.h"
#include "engine/graphics/material.h"
#include "engine/storage/files.h"
#include "engine/storage/picture.h"
#include "engine/storage/preferences.h"
#include "game/bodyshop/body_shop.h"
#include "game/services/share_screenshot_panel.h"
#include "game/state/gms.h"
#include "game/state/splash.h"
#include "platform/permissions.h"

namespace game {
using engine::Files, engine::Log, engine::Picture, engine::Texture;

std::optional<std::string> CustomImages::LoadImage(const std::string& path) {
  if (auto folder = std::filesystem::path(path).parent_path(); !Splash::IsMobile && !Files::Exists(folder)) {
    Log::Warning("Directory does not exist: " + folder.string());
    return {};
  }
  if (!Files::Exists(path)) {
    Log::Info("File does not exist: " + path);
    return {};
  }
  auto bytes = Files::Read(path);
  std::string shown = path;
  std::ranges::replace(shown, '/', '\\');
  if (bytes) {
    Log::Info("Loaded Data from: " + shown);
  } else {
    Log::Warning("Failed To Load Data from: " + shown);
    Log::Warning(std::string("Error: ") + std::strerror(errno));
  }
  return bytes;
}

namespace {
constexpr struct {
  int width, height;
  bool repeat;
} kPictureSlots[] = {{1024, 1024, true}, {512, 1024, false}, {1024, 1024, false}, {1024, 256, false}};

// The paint's shader expects it: otherwise transparent pixels would bleed into the edges of a picture.
void Premultiply(Picture& picture) {
  for (size_t i = 0; i < picture.pixels.size(); i += 4) {
    auto* pixel = &picture.pixels[i];
    for (int c = 0; c < 3; ++c) pixel[c] = uint8_t((pixel[c] * pixel[3] + 127) / 255);
  }
}

bool HasPictureSlot(int sizeIndex) { return sizeIndex >= 0 && sizeIndex < int(std::size(kPictureSlots)); }
}  // namespace

std::shared_ptr<Texture> CustomImages::PathToTexture2D(const std::string& path, int sizeIndex) {
  auto bytes = LoadImage(path);
  if (!bytes) {
    Log::Info("Byte is empty, cannot convert to a Texture2D");
    return nullptr;
  }
  auto picture = Picture::Decode(*bytes, HasPictureSlot(sizeIndex) ? 1024 : Picture::kLargestSide);
  if (!picture) return nullptr;
  Log::Info("Byte from path has been converted into a Texture2D");
  return PictureToTexture(std::move(*picture), sizeIndex);
}

std::shared_ptr<Texture> CustomImages::PictureToTexture(Picture picture, int sizeIndex) {
  auto* slot = HasPictureSlot(sizeIndex) ? &kPictureSlots[sizeIndex] : nullptr;
  if (slot) {
    Premultiply(picture);
    picture = ScaleTexture(picture, slot->width, slot->height, slot->repeat);
  }
  auto texture = Texture::FromPixels(picture.width, picture.height, picture.pixels.data());
  texture->anisotropy = 3;
  texture->repeat = slot && slot->repeat;
  return texture;
}

Picture CustomImages::ScaleTexture(const Picture& source, int targetWidth, int targetHeight, bool repeat) {
  // The two source pixels around a position on one axis, and the weight of the second.
  struct Between {
    int first, second;
    float share;
  };
  auto along = [repeat](int length, int target) {
    std::vector<Between> places;
    for (int i = 0; i < target; ++i) {
      float place = (float(i) + 0.5f) / float(target) * float(length) - 0.5f;
      int first = int(std::floor(place));
      auto inside = [&](int at) { return repeat ? (at + length) % length : std::clamp(at, 0, length - 1); };
      places.push_back({inside(first), inside(first + 1), place - float(first)});
    }
    return places;
  };
  auto columns = along(source.width, targetWidth), rows = along(source.height, targetHeight);
  Picture scaled{targetWidth, targetHeight,
                 std::vector<unsigned char>(size_t(targetWidth) * targetHeight * 4)};
  auto* to = scaled.pixels.data();
  for (auto& y : rows)
    for (auto& x : columns)
      for (int channel = 0; channel < 4; ++channel) {
        auto at = [&](int column, int row) {
          return float(source.pixels[(size_t(row) * source.width + column) * 4 + channel]);
        };
        *to++ =
            (unsigned char)(engine::Lerp(engine::Lerp(at(x.first, y.first), at(x.second, y.first), x.share),
                                         engine::Lerp(at(x.first, y.second), at(x.second, y.second), x.share),
                                         y.share) +
                            0.5f);
      }
  return scaled;
}

void CustomImages::CheckForPermission() {
  const std::string permission = platform::Permissions::kStorage;
  platform::Permissions::Get().Ask(permission, [permission](platform::Permissions::Answer answer) {
    if (answer == platform::Permissions::kGranted)
      PermissionGranted(permission);
    else if (answer == platform::Permissions::kDeniedForGood)
      PermissionDeniedAndDontAskAgain(permission);
    else
      PermissionDenied(permission);
  });
}

void CustomImages::PermissionGranted(const std::string& str) {
  if (GMS::openShare)
    ShareScreenshotPanel::inst->SaveOrShareImage();
  else if (BodyShop::inst)
    BodyShop::inst->PickFromGalleryAllowed();
  Log::Info(str + " Permission granted");
}

void CustomImages::PermissionDenied(const std::string& str) { Log::Info(str + " Permission denied"); }

void CustomImages::PermissionDeniedAndDontAskAgain(const std::string& str) {
  GMS::permissionToWriteToStorageSetToDontAskAgain = true;
  engine::Preferences::SetInt("PermissionToWriteToStorageSetToDontAskAgain", 1);
  Log::Info(str + " Permission denied and don't ask again");
}
}  // namespace game
