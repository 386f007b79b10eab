/*
 * Turns PNG bytes into pixels and back with libpng's simplified interface, and carries a text of
 * notes along in the file. Both ways of reading begin with `open`, which checks the size and sets
 * the pixel format before memory for pixels is taken. `Image::decode` then unpacks at once, while
 * `LatePicture::read` keeps the bytes and unpacks them whenever `draw` is called.
 */
#include "engine/draw/Image.h"

#include <png.h>
#include <zlib.h>

#include <algorithm>
#include <optional>

#include "engine/base/Log.h"
#include "engine/draw/LatePicture.h"

namespace {

constexpr std::uint32_t longestSide = 16384;
// At four bytes a pixel this comes to 256 MiB. 16384 x 4096 just fits, so a picture can be refused
// with both sides in range.
constexpr std::uint64_t mostPixels = 1 << 26;

// libpng wants the structure zeroed and its version set before use. The destructor frees what a
// read given up halfway still holds, and a copy would free it twice.
struct Png : png_image {
  Png() : png_image{} { version = PNG_IMAGE_VERSION; }
  Png(const Png&) = delete;
  ~Png() { png_image_free(this); }
  Failure failure() const { return {"PNG: " + std::string(message)}; }
};

// Notes are a chunk of our own, which other programs skip: length, name, content and checksum.
constexpr std::string_view notesChunk = "noTe";
constexpr std::size_t signatureSize = 8, emptyChunkSize = 12;

std::string notesIn(ByteView file) {
  for (std::size_t at = signatureSize; at + emptyChunkSize <= file.size();) {
    const std::size_t length = png_get_uint_32(&file[at]);
    // The loop's condition keeps this difference from going below zero, whereas a sum with a
    // length from the file might wrap.
    if (length > file.size() - at - emptyChunkSize) break;
    if (textOf(file.subspan(at + 4, 4)) == notesChunk)
      return std::string(textOf(file.subspan(at + 8, length)));
    at += emptyChunkSize + length;
  }
  return {};
}

void addNotes(Bytes& file, const std::string& notes) {
  Bytes chunk(emptyChunkSize + notes.size());
  const auto length = static_cast<png_uint_32>(notes.size());
  png_save_uint_32(chunk.data(), length);
  std::ranges::copy(std::string(notesChunk) + notes, chunk.begin() + 4);
  // The checksum covers name and content but not the length. With five bytes of notes the chunk
  // has 17, and the checksum starts at 13.
  png_save_uint_32(&chunk[8 + length], static_cast<png_uint_32>(crc32(0, &chunk[4], 4 + length)));
  file.insert(file.end() - emptyChunkSize, chunk.begin(), chunk.end());  // before the one that ends the file
}

// The file's head, or why it can't be read.
std::optional<Failure> open(Png& png, ByteView bytes) {
  if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) return png.failure();
  if (png.width > longestSide || png.height > longestSide ||
      static_cast<std::uint64_t>(png.width) * png.height > mostPixels)
    return Failure{"PNG: too large, " + std::to_string(png.width) + " x " + std::to_string(png.height)};
  png.format = PNG_FORMAT_RGBA;
  png.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;
  return {};
}

}  // namespace

Result<Image> Image::decode(ByteView bytes) {
  Png png;
  if (const auto failure = open(png, bytes)) return *failure;
  Image image{static_cast<int>(png.width), static_cast<int>(png.height),
              std::vector<std::uint8_t>(PNG_IMAGE_SIZE(png))};
  if (!png_image_finish_read(&png, nullptr, image.pixels.data(), 0, nullptr)) return png.failure();
  image.notes = notesIn(bytes);
  return image;
}

Result<LatePicture> LatePicture::read(Bytes bytes) {
  Png head;
  if (const auto failure = open(head, bytes)) return *failure;
  LatePicture picture(static_cast<int>(head.width), static_cast<int>(head.height), {});
  // Must come before the move below, which takes `bytes` away.
  picture.notes = notesIn(bytes);
  picture.draw = [file = std::move(bytes)] {
    Png png;
    if (open(png, file)) return Bitmap();
    Bitmap pixels(static_cast<int>(png.width), static_cast<int>(png.height));
    if (png_image_finish_read(&png, nullptr, pixels.pixels.data(), 0, nullptr)) {
      pixels.multiply();
      return pixels;
    }
    Log::error(png.failure().text);
    // A fresh bitmap, since the failed read may have filled some rows.
    return Bitmap(pixels.width, pixels.height);
  };
  return picture;
}

LatePicture::LatePicture(Image image)
    : width(image.width), height(image.height), notes(std::exchange(image.notes, {})) {
  draw = [pixels = std::move(image)] { return Bitmap(pixels); };
}

Bytes Image::encode() const {
  Png png;
  png.width = static_cast<png_uint_32>(width);
  png.height = static_cast<png_uint_32>(height);
  png.format = PNG_FORMAT_RGBA;
  png.flags = PNG_IMAGE_FLAG_FAST;
  if (width <= 0 || height <= 0 || pixels.size() < PNG_IMAGE_SIZE(png)) return {};
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
  const auto room = std::make_unique_for_overwrite<std::uint8_t[]>(size);  // most of it stays untouched
  // `size` goes in as the room there is and comes back as the bytes written, which the copy below
  // relies on.
  if (!png_image_write_to_memory(&png, room.get(), &size, 0, pixels.data(), 0, nullptr)) return {};
  Bytes out(room.get(), room.get() + size);
  if (!notes.empty()) addNotes(out, notes);
  return out;
}
