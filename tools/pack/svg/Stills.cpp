// The backgrounds that content/stills.txt lists: the pictures of a place, laid over each other.
#include <map>
#include <pugixml.hpp>
#include <sstream>

#include "engine/scene/ComponentKind.h"
#include "tools/pack/Lines.h"
#include "tools/pack/PicturePath.h"
#include "tools/pack/svg/SvgDrawing.h"

namespace {

constexpr const char* stillsFile = "stills.txt";

Image drawStill(pack::Job& job, const pack::Line& line) {
  pugi::xml_document layers, place;
  layers.load_string(job.read("UI/battle/places/place.xml").c_str());
  place.load_string(job.read("UI/battle/places/" + line.cells[1] + ".xml").c_str());
  std::map<std::string, std::string> values;
  // The layout's own attributes are the defaults, and those of the place's first use element, read
  // second, replace them. The changes of the line come last and may only name a value that is
  // already there.
  for (const pugi::xml_node node : {layers.child("layout"), place.child("layout").child("use")})
    for (const pugi::xml_attribute value : node.attributes()) values[value.name()] = value.value();
  for (const std::string& change : split(line.cells[2], " ")) {
    const auto sides = split(change, "=");
    if (!change.empty() && !values.contains(sides.front()))
      throw pack::Mistake{stillsFile, line.number, "a place has no " + sides.front()};
    if (!change.empty()) values[sides.front()] = sides.back();
  }

  // The horizon lies behind the figures' shoulders, and the ground behind the window.
  std::ostringstream svg;
  // One unit is one pixel; x runs from -480 to 480 and y from -420 to 300.
  svg << R"(<svg xmlns="http://www.w3.org/2000/svg" width="960" height="720" viewBox="-480 -420 960 720">)";
  // Layers are painted in the order of the layout, each over those before it.
  for (int count = 0; const auto& layer : layers.select_nodes("//picture")) {
    const auto written = [&](const char* name) {
      std::string text = layer.node().attribute(name).value();
      for (const auto& [key, value] : values) text = replace(text, '{' + key + '}', value);
      return text;
    };
    // The texture has to be made by another job, which is why this one is added later.
    const auto png = job.made(written("texture") + ".png");
    Vec2 at, size;
    Color tint;
    if (!png || !parseValue(written("at"), at) || !parseValue(written("size"), size) ||
        !parseValue(written("color"), tint))
      throw pack::Mistake{stillsFile, line.number, "the layer " + written("name") + " can't be drawn"};
    // A layer's position is its centre with y upwards, while SVG wants the upper left corner with
    // y downwards: at 0, 100 with a size of 200, 80 the corner is -100, -140. The matrix
    // multiplies each channel by the tint, in sRGB because SVG filters work in linear light
    // otherwise. The count gives each filter an id of its own.
    svg << "<filter id='tint" << ++count << "' color-interpolation-filters='sRGB'><feColorMatrix values='"
        << tint.r << " 0 0 0 0 0 " << tint.g << " 0 0 0 0 0 " << tint.b << " 0 0 0 0 0 " << tint.a
        << " 0'/></filter><g filter='url(#tint" << count << ")'>"
        << pack::svgImage(*png, {at.x - size.x / 2, -at.y - size.y / 2}, size, true) << "</g>";
  }
  return pack::drawSvg(stillsFile, svg.str() + "</svg>");
}

}  // namespace

MAKER(stills) {
  for (const pack::Line& line : pack::linesOf(maker, stillsFile, 3)) {
    const std::string path = pack::picturePath(maker, line.cells[0]);
    // The place and its changes are the recipe. The job outlives this round of the loop and so
    // copies the line and the path.
    maker.addLater(path, line.cells[1] + line.cells[2],
                   [line, path](pack::Job& job) { job.put(path, drawStill(job, line).encode()); });
  }
}
