#pragma once
#include <future>
#include <optional>
#include <stop_token>

#include "engine/storage/picture.h"
#include "engine/ui/widgets.h"
#include "game/wired.h"
#include "platform/photo_gallery.h"

namespace game {

// The desktop's picture picker. It shows thumbnails of the user's picture folder, which other threads decode.
// The number of cells is fixed: one that scrolls out of view is reused for a picture that scrolls in.
class GalleryPanel : public engine::Behaviour {
 public:
  void Choose(int cell);
  void Close() { Answer({}); }
  bool IsOpen() const { return panel->activeSelf(); }

  void Created() override;
  void Frame() override;
  void Destroyed() override;

 private:
  struct Cell {
    std::string file;            // The file that a press chooses.
    std::string shown, reading;  // The files of the current thumbnail and of the one being decoded.
    std::future<std::optional<engine::Picture>> thumbnail;
  };
  Wired<engine::Object> panel{this, "galleryPanel"};
  Wired<engine::ScrollView> list{this, "galleryList"};
  Wired<engine::Text> folderText{this, "galleryFolder"}, noteText{this, "galleryNote"};
  engine::WiredList<engine::Rectangle> buttons{this, "GalleryPicture"};
  engine::WiredList<engine::Image> images{this, "galleryThumbnail"};
  engine::WiredList<engine::Text> names{this, "galleryName"};

  platform::PhotoGallery::Picked picked;
  std::stop_source stop;
  std::future<std::vector<std::string>> search;
  std::vector<std::string> files;
  std::vector<Cell> cells;

  void Open(platform::PhotoGallery::Picked answer);
  void Answer(const std::vector<platform::PhotoGallery::Media>& results);
  void PlaceCells();
  void ReadThumbnails();
};

}  // namespace game
