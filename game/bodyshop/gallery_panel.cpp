#include "game/bodyshop/gallery_panel.h"

#include <filesystem>

#include "engine/scene/scenes.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(GalleryPanel, Choose, Close)

using engine::Picture, platform::PhotoGallery;

namespace {
constexpr size_t kGalleryColumns = 6;

// Tours wait for the threads, so that they repeat exactly.
template <class T>
bool HasArrived(const std::future<T>& work) {
  return work.valid() &&
         (engine::Scenes::isSteady || work.wait_for(std::chrono::seconds(0)) == std::future_status::ready);
}

std::optional<Picture> Thumbnail(const std::string& file) {
  constexpr int kSide = 256;
  auto bytes = GMS::LoadImage(file);
  auto picture = bytes ? Picture::Decode(*bytes, kSide) : std::nullopt;
  if (!picture) return {};
  int longer = std::max(picture->width, picture->height);
  return GMS::ScaleTexture(*picture, std::max(1, picture->width * kSide / longer),
                           std::max(1, picture->height * kSide / longer), false);
}
}  // namespace

void GalleryPanel::Created() {
  cells.resize(buttons.size());
  PhotoGallery::showPicker = [this](PhotoGallery::Picked answer) { Open(std::move(answer)); };
}

void GalleryPanel::Destroyed() {
  PhotoGallery::showPicker = nullptr;
  stop.request_stop();
  // The end of a future waits for its thread, which a large picture keeps busy for seconds.
  static std::vector<std::future<std::optional<Picture>>> unneeded;
  std::erase_if(unneeded, HasArrived<std::optional<Picture>>);
  for (auto& cell : cells)
    if (cell.thumbnail.valid()) unneeded.push_back(std::move(cell.thumbnail));
}

void GalleryPanel::Open(PhotoGallery::Picked answer) {
  picked = std::move(answer);
  folderText->text = PhotoGallery::Folder();
  stop = {};
  search = std::async(std::launch::async, PhotoGallery::PicturesIn, folderText->text, stop.get_token());
  files.clear();
  for (auto& cell : cells) cell.shown.clear();  // A file may have been edited since the last time.
  list->content->anchoredPosition = {0, 0};
  panel->SetActive(true);
}

void GalleryPanel::Choose(int cell) { Answer({{PhotoGallery::Media::kImage, cells[size_t(cell)].file}}); }

void GalleryPanel::Answer(const std::vector<PhotoGallery::Media>& results) {
  GameSounds::MenuButton();
  stop.request_stop();
  panel->SetActive(false);
  picked("", results);
}

void GalleryPanel::Frame() {
  if (!IsOpen()) return;
  if (HasArrived(search)) files = search.get();
  noteText->text = search.valid() ? Tr("SearchingPictures") : files.empty() ? Tr("NoPictures") : "";
  PlaceCells();
  ReadThumbnails();
}

void GalleryPanel::PlaceCells() {
  const engine::Vec2 step = buttons[0]->Size() + 8.f;
  list->content->sizeDelta.y = step.y * float((files.size() + kGalleryColumns - 1) / kGalleryColumns);
  size_t first = size_t(list->Hidden().w / step.y) * kGalleryColumns;
  for (size_t n = first; n < first + cells.size(); ++n) {
    size_t i = n % cells.size();
    std::string file = n < files.size() ? files[n] : "";
    GMS::SetActiveSafe(buttons[i]->object(), !file.empty());
    buttons[i]->anchoredPosition = step * engine::Vec2(n % kGalleryColumns, -float(n / kGalleryColumns));
    names[i]->text = std::filesystem::path(file).filename();
    buttons[i]->object().name = names[i]->text;
    images[i]->enabled = file == cells[i].shown;
    cells[i].file = std::move(file);
  }
}

void GalleryPanel::ReadThumbnails() {
  constexpr int kThreads = 2;
  auto busy = std::ranges::count_if(cells, [](const Cell& cell) { return cell.thumbnail.valid(); });
  for (size_t i = 0; i < cells.size(); ++i) {
    Cell& cell = cells[i];
    if (HasArrived(cell.thumbnail)) {
      auto picture = cell.thumbnail.get();
      images[i]->texture =
          picture ? engine::Texture::FromPixels(picture->width, picture->height, picture->pixels.data())
                  : nullptr;
      images[i]->sprite = picture ? "" : "warning";
      images[i]->object().localScale = engine::Vec3(picture ? 1.f : 0.4f);
      cell.shown = cell.reading;
    } else if (!cell.thumbnail.valid() && !cell.file.empty() && cell.file != cell.shown && busy < kThreads) {
      cell.reading = cell.file;
      cell.thumbnail = std::async(std::launch::async, Thumbnail, cell.file);
      ++busy;
    }
  }
}

}  // namespace game
