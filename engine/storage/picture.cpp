#include "engine/storage/picture.h"

#include <algorithm>
#include <csetjmp>
#include <cstdint>
#include <cstdio>
#include <cstring>
#include <string_view>
// These come second: libjpeg's headers need <cstdio>.
#include <jerror.h>
#include <jpeglib.h>
#include <png.h>
#include <stb_image_write.h>

namespace engine {
namespace {
// The size is checked before anything is unpacked: a small file can claim to be a huge picture.
bool MakeRoom(Picture& picture, size_t width, size_t height) {
  constexpr size_t kMostPixels = 64u << 20;
  if (width * height > kMostPixels) return false;
  picture = {int(width), int(height), std::vector<unsigned char>(width * height * 4)};
  return true;
}

bool ReadPng(const std::string& bytes, unsigned largestSide, Picture& picture) {
  png_image png{.version = PNG_IMAGE_VERSION};
  if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) return false;
  png.format = PNG_FORMAT_RGBA;
  png.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;
  bool isRead = std::max(png.width, png.height) <= largestSide && MakeRoom(picture, png.width, png.height) &&
                png_image_finish_read(&png, nullptr, picture.pixels.data(), 0, nullptr);
  png_image_free(&png);
  return isRead;
}

// The orientation of an EXIF segment, 1 to 8; 0 when it has none.
int OrientationIn(std::string_view exif) {
  constexpr size_t kOrientationTag = 0x112, kEntrySize = 12;
  if (!exif.starts_with(std::string_view("Exif\0\0", 6))) return 0;
  exif.remove_prefix(6);
  auto number = [exif](size_t at, size_t size) {
    size_t value = 0;
    for (size_t i = 0; i < size && at + size <= exif.size(); ++i)
      value = value << 8 | uint8_t(exif[at + (exif[0] == 'M' ? i : size - 1 - i)]);
    return value;
  };
  size_t directory = number(4, 4);
  for (size_t i = 0; i < number(directory, 2); ++i)
    if (size_t entry = directory + 2 + i * kEntrySize; number(entry, 2) == kOrientationTag)
      return number(entry + 8, 2) <= 8 ? int(number(entry + 8, 2)) : 0;
  return 0;
}

Picture Upright(Picture stored, int orientation) {
  if (orientation < 2) return stored;
  bool swaps = orientation > 4;
  bool flipsX = orientation == 2 || orientation == 3 || orientation >= 7;
  bool flipsY = orientation == 3 || orientation == 4 || orientation == 6 || orientation == 7;
  Picture upright{swaps ? stored.height : stored.width, swaps ? stored.width : stored.height, stored.pixels};
  auto* to = upright.pixels.data();
  for (int row = 0; row < upright.height; ++row)
    for (int column = 0; column < upright.width; ++column, to += 4) {
      int x = swaps ? row : column, y = swaps ? column : row;
      if (flipsX) x = stored.width - 1 - x;
      if (flipsY) y = stored.height - 1 - y;
      std::memcpy(to, &stored.pixels[(size_t(y) * stored.width + x) * 4], 4);
    }
  return upright;
}

// libjpeg reports errors by jumping out of Read, so all that must be freed lives here.
struct JpegReader {
  jpeg_decompress_struct jpeg{};
  jpeg_error_mgr errors{};
  jpeg_progress_mgr progress{};
  std::jmp_buf failed;
  int orientation = 0;

  ~JpegReader() { jpeg_destroy_decompress(&jpeg); }

  bool Read(const std::string& bytes, unsigned largestSide, unsigned neededSide, Picture& picture) {
    jpeg.err = jpeg_std_error(&errors);
    jpeg.client_data = &failed;
    errors.error_exit = [](j_common_ptr j) { std::longjmp(*static_cast<std::jmp_buf*>(j->client_data), 1); };
    errors.emit_message = [](j_common_ptr j, int) {  // Of all warnings, only a truncated file is an error.
      if (j->err->msg_code == JWRN_JPEG_EOF) j->err->error_exit(j);
    };
    if (setjmp(failed)) return false;
    jpeg_create_decompress(&jpeg);
    jpeg.mem->max_memory_to_use = 512 << 20;  // A progressive file is held in memory at its full size.
    jpeg.progress = &progress;
    progress.progress_monitor = [](j_common_ptr j) {  // A small file can repeat its scans for hours.
      constexpr int kMostScans = 100;
      if (reinterpret_cast<j_decompress_ptr>(j)->input_scan_number > kMostScans) j->err->error_exit(j);
    };
    jpeg_mem_src(&jpeg, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
    jpeg_save_markers(&jpeg, JPEG_APP0 + 1, 0xFFFF);
    jpeg_read_header(&jpeg, TRUE);
    if (std::max(jpeg.image_width, jpeg.image_height) > largestSide) return false;
    for (auto* marker = jpeg.marker_list; marker && !orientation; marker = marker->next)
      orientation = OrientationIn({reinterpret_cast<const char*>(marker->data), marker->data_length});

    unsigned shorter = std::min(jpeg.image_width, jpeg.image_height);
    while (jpeg.scale_denom < 8 && shorter / (jpeg.scale_denom * 2) >= neededSide) jpeg.scale_denom *= 2;
    jpeg.out_color_space = JCS_EXT_RGBA;
    jpeg_calc_output_dimensions(&jpeg);
    if (!MakeRoom(picture, jpeg.output_width, jpeg.output_height)) return false;
    jpeg_start_decompress(&jpeg);
    while (jpeg.output_scanline < jpeg.output_height) {
      JSAMPROW row = &picture.pixels[size_t(jpeg.output_scanline) * jpeg.output_width * 4];
      jpeg_read_scanlines(&jpeg, &row, 1);
    }
    return true;
  }
};
}  // namespace

std::optional<Picture> Picture::Decode(const std::string& bytes, int neededSide, int largestSide) {
  Picture picture;
  if (bytes.starts_with("\x89PNG"))
    return ReadPng(bytes, largestSide, picture) ? std::optional(std::move(picture)) : std::nullopt;
  JpegReader reader;
  if (!reader.Read(bytes, largestSide, neededSide, picture)) return {};
  return Upright(std::move(picture), reader.orientation);
}

namespace {
void Add(void* to, void* data, int size) {
  static_cast<std::string*>(to)->append(static_cast<char*>(data), size_t(size));
}
bool IsWhole(const Picture& p) {
  return p.width > 0 && p.height > 0 && p.pixels.size() == size_t(p.width) * p.height * 4;
}
}  // namespace

std::string Picture::EncodePng() const {
  stbi_write_force_png_filter = 1;  // Trying all five filters is slower and gives larger files.
  std::string file;
  if (IsWhole(*this)) stbi_write_png_to_func(Add, &file, width, height, 4, pixels.data(), width * 4);
  return file;
}

std::string Picture::EncodeJpeg(int quality) const {
  std::string file;
  if (IsWhole(*this)) stbi_write_jpg_to_func(Add, &file, width, height, 4, pixels.data(), quality);
  return file;
}
}  // namespace engine
