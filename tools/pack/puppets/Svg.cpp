/*
 * Opens an SVG drawing, checks and recolours it, and renders the whole or a single group into a
 * bitmap with librsvg. The constructor refuses doubled ids, broken paths and links that lead
 * nowhere, then wraps the content in one group and puts a style made from the palette behind it.
 * `paint` counts on that group being the root's first child. It works on a copy of the document,
 * so one drawing can be painted many times with different groups and places.
 */
#include "tools/pack/puppets/Svg.h"

#include <librsvg/rsvg.h>

#include <algorithm>
#include <cstring>
#include <pugixml.hpp>
#include <sstream>

#include "engine/draw/Raster.h"
#include "tools/pack/SvgPath.h"

namespace pack::puppets {

namespace {

// Goes through the elements below a node, parents before their children. The visitor returns false
// to skip what is inside an element; the starting node itself isn't visited.
template <class Visitor>
void visit(pugi::xml_node node, Visitor&& goesOn) {
  for (pugi::xml_node child : node.children())
    if (child.type() == pugi::node_element && goesOn(child)) visit(child, goesOn);
}

bool isGroup(pugi::xml_node node) {
  return node.attribute("id") && (std::strcmp(node.name(), "g") == 0 || std::strcmp(node.name(), "use") == 0);
}

bool isDefs(pugi::xml_node node) { return std::strcmp(node.name(), "defs") == 0; }

// All else becomes a definition: it isn't drawn, but may still be used. The library's own way to draw one
// layer takes as long as all of them.
void keepOnly(pugi::xml_node all, const std::string& id) {
  pugi::xml_node kept =
      all.find_node([&](pugi::xml_node node) { return node.attribute("id").value() == id; });
  // Climbs from the group to the wrapper. The neighbours on each level are moved into definitions,
  // while the ancestors stay in place, so their transforms and styles still apply to the group.
  for (; kept && kept != all; kept = kept.parent()) {
    pugi::xml_node defs = kept.parent().prepend_child("defs");
    while (defs.next_sibling() != kept) defs.append_move(defs.next_sibling());
    while (kept.next_sibling()) defs.append_move(kept.next_sibling());
  }
}

// What rules like ".hair{fill:#ffcc66}" say.
void addUsualColors(Palette& palette, std::string style, const Line& where) {
  // Without white space one search pattern fits however the rules are laid out.
  std::erase_if(style, [](unsigned char c) { return std::isspace(c); });
  constexpr std::string_view fill = "{fill:#";
  for (std::size_t at = 0; (at = style.find(fill, at)) != style.npos; ++at) {
    // In ".hair{fill:#ffcc66}" `at` is 5, `name` is 1 and `color` is 11, where the # stands. The
    // digits run up to the next ; or }.
    const std::size_t name = style.find_last_of(".}", at) + 1, color = at + fill.size() - 1;
    const std::string digits = style.substr(color, style.find_first_of(";}", color) - color);
    if (digits.size() == 4 || digits.size() == 7)
      palette.try_emplace(style.substr(name, at - name), where.colorOf(digits));
  }
}

std::string styleOf(const Palette& given, Palette usual) {
  // A shade that the drawing names belongs to its own colour, and goes with that.
  for (const auto& [name, color] : given) {
    // Given a new hair colour, the drawing's own hair-dark would no longer fit, so it is dropped
    // here and mixed anew below, unless the palette gives that shade too.
    usual.erase(name + "-dark");
    usual.erase(name + "-light");
  }
  for (const auto& [name, color] : given) usual[name] = color;
  // The shades go into a copy, so the loop doesn't meet the ones it has just made and shade them
  // again. try_emplace keeps a shade that is there already.
  Palette all = usual;
  for (const auto& [name, color] : usual) {
    all.try_emplace(name + "-dark", mix(color, Color::bytes(0x30, 0x10, 0x60), 0.3f));
    all.try_emplace(name + "-light", mix(color, Color{}, 0.45f));
  }
  std::string style;
  for (const auto& [name, color] : all) {
    char code[8];
    std::snprintf(code, sizeof code, "#%02x%02x%02x", byteOf(color.r), byteOf(color.g), byteOf(color.b));
    // The class "hair" colours areas and gradient stops, and "hair-line" colours strokes.
    style +=
        "." + name + "{fill:" + code + ";stop-color:" + code + "}." + name + "-line{stroke:" + code + "}";
  }
  return style;
}

using Cairo = std::unique_ptr<cairo_t, void (*)(cairo_t*)>;

// The surface draws straight into the bitmap's pixels, so the bitmap has to outlive the context.
// The context holds its own reference to the surface, which is why ours is given up at once.
Cairo cairoOn(Bitmap& target) {
  cairo_surface_t* surface =
      cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(target.pixels.data()),
                                          CAIRO_FORMAT_ARGB32, target.width, target.height, target.width * 4);
  Cairo cairo(cairo_create(surface), cairo_destroy);
  cairo_surface_destroy(surface);
  return cairo;
}

}  // namespace

struct Svg::Inside {
  std::string file;
  pugi::xml_document document;
  Rect viewBox{0, 0, 256, 256};
};

Svg::Svg(const std::string& file, const std::string& text, const Palette& palette)
    : inside_(std::make_unique<Inside>()) {
  inside_->file = file;
  const auto lineAt = [&](std::ptrdiff_t offset) {
    return Line{file,
                1 + static_cast<int>(std::ranges::count(std::string_view(text).substr(0, offset), '\n'))};
  };
  if (const auto parsed = inside_->document.load_string(text.c_str()); !parsed)
    lineAt(parsed.offset).refuse(parsed.description());
  pugi::xml_node root = inside_->document.document_element();

  std::set<std::string> ids;
  Palette usual;
  visit(root, [&](pugi::xml_node node) {
    if (const auto id = node.attribute("id"); id && !ids.insert(id.value()).second)
      lineAt(node.offset_debug()).refuse("the id \"" + std::string(id.value()) + "\" stands twice");
    if (!isSoundPath(node.attribute("d").value())) lineAt(node.offset_debug()).refuse("the path is broken");
    if (std::strcmp(node.name(), "style") == 0)
      addUsualColors(usual, node.text().get(), lineAt(node.offset_debug()));
    // Layers that were saved as hidden must show when they are asked for.
    if (isGroup(node)) node.remove_attribute("display");
    return true;
  });
  // A second walk, since a link may point to an element further down, whose id the first walk
  // hadn't met yet.
  visit(root, [&](pugi::xml_node node) {
    for (const pugi::xml_attribute attribute : node.attributes()) {
      const std::string value = attribute.value();
      const bool isLink = std::string_view(attribute.name()).ends_with("href");
      if (!isLink && !value.starts_with("url(#")) continue;
      const std::size_t start = value.find('#') + 1;
      // "url(#a)" and "#a" both give the id a. A link must begin with its #, so one to another
      // file is refused.
      if (!ids.contains(value.substr(start, value.find(')') - start)) || (isLink && start != 1))
        lineAt(node.offset_debug()).refuse("the drawing has no \"" + value + "\"");
    }
    return true;
  });

  Rect& box = inside_->viewBox;
  if (std::istringstream numbers(root.attribute("viewBox").value()); root.attribute("viewBox"))
    if (!(numbers >> box.x >> box.y >> box.width >> box.height) || box.width <= 0 || box.height <= 0)
      lineAt(root.offset_debug()).refuse("the viewBox is broken");

  // All of it goes into one group, which `paint` places in a viewport of the target's size.
  for (const char* name : {"viewBox", "width", "height"}) root.remove_attribute(name);
  pugi::xml_node all = root.prepend_child("g");
  // Left empty here; `paint` fills it in on its copy, where it expects the attribute to exist.
  all.append_attribute("transform");
  while (all.next_sibling()) all.append_move(all.next_sibling());
  // Outside the wrapper, so `keepOnly` doesn't move it, and last, so its rules win over equally
  // specific ones of the drawing.
  root.append_child("style").text() = styleOf(palette, usual).c_str();
}

Svg::~Svg() = default;

std::vector<std::string> Svg::groups(const std::string& prefix) const {
  std::vector<std::string> names;
  visit(inside_->document.document_element(), [&](pugi::xml_node node) {
    const std::string id = node.attribute("id").value();
    // Definitions aren't searched, and neither is the inside of a group that was found. With the
    // prefix "hair-" the id "hair-long" gives "long".
    if (!isGroup(node) || !id.starts_with(prefix)) return !isDefs(node);
    names.push_back(id.substr(prefix.size()));
    return false;
  });
  return names;
}

Rect Svg::viewBox() const { return inside_->viewBox; }

// The library cuts whatever is see-through at the viewport, so the drawing is moved and not its pen.
void Svg::paint(Bitmap& target, const Affine& place, const std::string& group) const {
  std::ostringstream matrix, stream;
  // SVG wants the matrix column by column, so yx comes before xy.
  matrix << "matrix(" << place.xx << ' ' << place.yx << ' ' << place.xy << ' ' << place.yy << ' ' << place.dx
         << ' ' << place.dy << ')';
  pugi::xml_document copy;
  copy.reset(inside_->document);
  const pugi::xml_node all = copy.document_element().first_child();
  all.attribute("transform") = matrix.str().c_str();
  if (!group.empty()) keepOnly(all, group);
  copy.save(stream, "", pugi::format_raw);
  const std::string text = stream.str();

  GError* error = nullptr;
  const std::unique_ptr<RsvgHandle, void (*)(void*)> handle(
      rsvg_handle_new_from_data(bytesOf(text).data(), text.size(), &error), g_object_unref);
  const RsvgRectangle viewport{0, 0, double(target.width), double(target.height)};
  if (handle && rsvg_handle_render_document(handle.get(), cairoOn(target).get(), &viewport, &error)) return;
  // The mistake is built first, because clearing the error frees its message.
  const Mistake mistake{inside_->file, 0, error ? error->message : "it can't be drawn"};
  g_clear_error(&error);
  throw mistake;
}

void write(Bitmap& target, const std::string& text, Vec2 at, Color color) {
  const Cairo cairo = cairoOn(target);
  cairo_set_source_rgba(cairo.get(), color.r, color.g, color.b, color.a);
  cairo_set_font_size(cairo.get(), 13);
  cairo_move_to(cairo.get(), at.x, at.y);
  cairo_show_text(cairo.get(), text.c_str());
}

}  // namespace pack::puppets
