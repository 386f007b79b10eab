// An SVG file anywhere in the content becomes the picture of its name, as large as its width and height say.
// In a folder called "sprites" it becomes a sprite.
#include <librsvg/rsvg.h>

#include <pugixml.hpp>
#include <sstream>

#include "engine/data/Cipher.h"
#include "engine/draw/Bitmap.h"
#include "tools/pack/PicturePath.h"
#include "tools/pack/SvgPath.h"
#include "tools/pack/svg/SvgDrawing.h"

namespace {

// Both sides are compared with this after rounding. At 4 bytes a pixel the largest sheet takes
// 4096 * 4096 * 4 bytes, which is 64 MiB. The message in drawSvg spells the number out, so the two
// have to change together.
constexpr double longestSide = 4096;

// The drawing library names no line.
void check(const std::string& file, const std::string& text) {
  const auto refuse = [&](std::ptrdiff_t offset, const std::string& what) {
    throw pack::Mistake{file, 1 + static_cast<int>(std::count(text.begin(), text.begin() + offset, '\n')),
                        what};
  };
  pugi::xml_document xml;
  if (const auto read = xml.load_buffer(text.data(), text.size()); !read)
    refuse(read.offset, read.description());
  for (const auto& path : xml.select_nodes("//path"))
    if (!pack::isSoundPath(path.node().attribute("d").value()))
      refuse(path.node().offset_debug(), "the path is broken");
}

}  // namespace

Image pack::drawSvg(const std::string& file, const std::string& text) {
  check(file, text);
  GError* error = nullptr;
  const std::unique_ptr<RsvgHandle, void (*)(gpointer)> svg(
      rsvg_handle_new_from_data(bytesOf(text).data(), text.size(), &error), g_object_unref);
  if (!svg) throw pack::Mistake{file, 0, error->message};

  RsvgRectangle area{};
  // This fails when width and height can't be turned into pixels, and then the viewBox gives the
  // size.
  if (!rsvg_handle_get_intrinsic_size_in_pixels(svg.get(), &area.width, &area.height))
    rsvg_handle_get_intrinsic_dimensions(svg.get(), nullptr, nullptr, nullptr, nullptr, nullptr, &area);
  // The corner of a viewBox is dropped, so the drawing fills the sheet from 0, 0. Rounding comes
  // before the check: a side of 0.6 becomes 1 and passes, one of 0.4 becomes 0 and is refused.
  area = {0, 0, std::round(area.width), std::round(area.height)};
  if (std::min(area.width, area.height) < 1 || std::max(area.width, area.height) > longestSide)
    throw pack::Mistake{file, 1, "it needs a viewBox, or a width and a height, of 1 to 4096"};

  Bitmap sheet(static_cast<int>(area.width), static_cast<int>(area.height));
  // The surface draws straight into the pixels of the sheet, so the sheet has to outlive it.
  cairo_surface_t* surface =
      cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(sheet.row(0)), CAIRO_FORMAT_ARGB32,
                                          sheet.width, sheet.height, sheet.width * 4);
  cairo_t* pen = cairo_create(surface);
  const bool isDrawn = rsvg_handle_render_document(svg.get(), pen, &area, &error);
  // Both are released before the result is looked at, so that the throw below leaks neither.
  cairo_destroy(pen);
  cairo_surface_destroy(surface);
  if (!isDrawn) throw pack::Mistake{file, 0, error->message};
  return sheet.image();
}

std::string pack::svgImage(ByteView png, Vec2 corner, Vec2 size, bool isStretched) {
  std::ostringstream element;
  // When stretched, the inserted text closes the quote of the height and leaves its own open,
  // which the quote before href then closes.
  element << "<image x='" << corner.x << "' y='" << corner.y << "' width='" << size.x << "' height='"
          << size.y << (isStretched ? "' preserveAspectRatio='none" : "") << "' href='data:image/png;base64,"
          << toBase64(png) << "'/>";
  return element.str();
}

MAKER(svg) {
  for (const std::string& file : maker.files("", ".svg")) {
    if (file.starts_with("puppets/")) continue;
    const std::string name = pack::stemOf(file);
    // The slash in front lets "sprites/a.svg" match at the top too, while "mysprites/a.svg"
    // doesn't.
    const bool isSprite = ("/" + file).find("/sprites/") != file.npos;
    const std::string path = isSprite ? "sprites/" + name + ".png" : pack::picturePath(maker, name);
    maker.add(file, path,
              [file, path](pack::Job& job) { job.put(path, pack::drawSvg(file, job.read(file)).encode()); });
  }
}
