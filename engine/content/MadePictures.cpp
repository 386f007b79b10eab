/*
 * Makes pictures and sprites for names by rules that it reads from XML. The constructor sorts the
 * rules into lists and drops those that lack what later steps look up without asking. For a name,
 * plan takes the first rule that fits, lays the settings of matching words over it and works out
 * number, colour, symbol and text. draw turns such a plan into an image and can keep it on disk
 * under a hash of the plan's text, so an equal plan needn't be drawn again.
 */
#include "engine/content/MadePictures.h"

#include <algorithm>
#include <pugixml.hpp>

#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/Cipher.h"
#include "engine/scene/ComponentKind.h"

namespace {

bool isDigit(char c) { return c >= '0' && c <= '9'; }

// The longest number in the name, the last of several; what follows it are variants of the same thing.
int numberIn(std::string_view name) {
  std::string_view longest;
  for (std::size_t i = 0; i < name.size(); ++i) {
    std::size_t end = i;
    while (end < name.size() && isDigit(name[end])) ++end;
    // An equal length replaces the earlier number, so "btn_12_05" gives 5 and not 12.
    if (end > i && end - i >= longest.size()) longest = name.substr(i, end - i);
    // Goes on behind the digits; otherwise the tail of a number would be measured as a number of
    // its own.
    i = std::max(i, end);
  }
  // Seven digits fit into an int, so a longer run is cut to its first seven instead of
  // overflowing. A name without digits gives 0.
  return parseNumber<int>(longest.substr(0, 7)).value_or(0);
}

// Changes ASCII letters alone, so the bytes of other UTF-8 characters stay whole.
std::string upperCase(std::string text) {
  for (char& c : text)
    if (c >= 'a' && c <= 'z') c = static_cast<char>(c - 'a' + 'A');
  return text;
}

}  // namespace

MadePictures::MadePictures(const std::string& file, const std::string& text, Drawings drawings,
                           std::filesystem::path kept)
    : drawings_(drawings), kept_(std::move(kept)) {
  pugi::xml_document xml;
  const auto result = xml.load_buffer(text.data(), text.size());
  const auto report = [&](std::ptrdiff_t offset, const std::string& problem) {
    const auto line = 1 + std::count(text.begin(), text.begin() + offset, '\n');
    Log::error(file + ":" + printNumber(line) + ": " + problem);
  };
  // The reading goes on after a parse error with whatever pugixml has built up to there.
  if (!result) report(result.offset, result.description());
  const auto settings = [](pugi::xml_node node) {
    Settings all;
    for (auto attribute : node.attributes()) all[attribute.name()] = attribute.value();
    return all;
  };
  // The outermost element's attributes are colours by name, for plan to look up.
  colors_ = settings(xml.document_element());
  for (auto node : xml.document_element().children()) {
    const std::string_view tag = node.name();
    auto* list = tag == "picture"  ? &pictures_
                 : tag == "sprite" ? &sprites_
                 : tag == "word"   ? &words_
                                   : nullptr;
    Vec2 size;
    // One problem at most is logged per element, and an element with a problem isn't added. That
    // is why the other methods can use at("name") and at("is") without a test. Words need neither
    // a drawing nor a size, and drawing names go unchecked when there is no find.
    if (!list)
      report(node.offset_debug(), "there is no element <" + std::string(tag) + ">");
    else if (list != &words_ && drawings_.find && !drawings_.find(node.attribute("draw").value()))
      report(node.offset_debug(),
             "there is no drawing \"" + std::string(node.attribute("draw").value()) + "\"");
    else if (!node.attribute(list == &words_ ? "is" : "name"))
      report(node.offset_debug(), "it isn't said for which names this is");
    else if (list != &words_ &&
             (!parseValue(node.attribute("size").value(), size) || size.x < 1 || size.y < 1))
      report(node.offset_debug(), "a picture needs a size");
    else
      list->push_back(settings(node));
  }
}

std::optional<Image> MadePictures::picture(std::string_view name) const {
  const auto plan = planOfPicture(name);
  return plan ? std::optional(draw(*plan)) : std::nullopt;
}

std::optional<MadePictures::Sprite> MadePictures::sprite(std::string_view name) const {
  const auto plan = planOfSprite(name);
  return plan ? std::optional(Sprite{draw(*plan), plan->border}) : std::nullopt;
}

// True when no rule other than "*" fits the name, which includes a name that no rule fits at all.
bool MadePictures::isCatchAll(std::string_view sprite) const {
  return std::ranges::none_of(
      sprites_, [&](auto& rule) { return rule.at("name") != "*" && fits(sprite, rule.at("name")); });
}

std::optional<MadePictures::Plan> MadePictures::plan(const std::vector<Settings>& rules,
                                                     std::string_view name) const {
  // The first fit wins, so a narrow rule has to stand before a wider one.
  const auto rule = std::ranges::find_if(rules, [&](auto& one) { return fits(name, one.at("name")); });
  if (rule == rules.end()) return {};
  // A copy, since the words write over it.
  Settings settings = *rule;
  const auto parts = split(name, "_");
  const auto named = drawings_.isSymbol ? std::ranges::find_if(parts, drawings_.isSymbol) : parts.end();
  const std::string shown = named == parts.end() ? "star" : *named;
  // Goes by the order of the name's parts, so where two words give the same setting, the one for
  // the later part wins.
  for (const std::string& part : parts)
    for (const Settings& word : words_)
      if (std::ranges::count(split(word.at("is"), " "), part))
        for (auto& [key, value] : word) settings[key] = value;

  Look look;
  look.number = numberIn(name);
  // The colour by number is put in first, so that one from the settings can replace it.
  look.color = colorOf(look.number);
  if (const auto known = colors_.find(settings["color"]); known != colors_.end())
    settings["color"] = known->second;
  parseValue(settings["color"], look.color);
  parseValue(settings["turn"], look.turn);
  const auto symbols = split(replace(settings["symbol"], "{name}", shown), " ");
  // The number chooses among the symbols in turn: of three, number 7 takes the second, as 7 % 3 is
  // 1. The number is never negative, so the cast keeps its value, and the list must not be empty.
  look.symbol = symbols[static_cast<std::size_t>(look.number) % symbols.size()];
  look.text = replace(settings["text"], "{n}", printNumber(look.number));
  // Upper case comes last, so it covers the rule's own words as well as what was filled in. The
  // number has lost its leading zeros by then: "05" is shown as 5.
  look.text = upperCase(replace(look.text, "{last}", parts.back()));

  Plan made{settings["draw"], look};
  parseValue(settings["size"], made.size);
  parseValue(settings["border"], made.border);
  return made;
}

// Serves as the key of the kept image, so whatever a drawing can see of the plan has to be in it;
// otherwise two different pictures would share a file. The border doesn't change the image and is
// left out.
std::string MadePictures::Plan::text() const {
  return formatText("{0} {1}x{2} {3},{4},{5},{6} {7} {8} {9} {10}", drawing, size.x, size.y, look.color.r,
                    look.color.g, look.color.b, look.color.a, look.turn, look.number, look.symbol, look.text);
}

Image MadePictures::draw(const Plan& plan) const {
  const int width = static_cast<int>(plan.size.x), height = static_cast<int>(plan.size.y);
  // Without drawings the result is a zeroed image of the right size, four bytes to a pixel. It
  // returns before the disk is touched, so such blanks are never kept.
  if (!drawings_.find) return {width, height, Bytes(static_cast<std::size_t>(width * height) * 4)};

  const std::filesystem::path file = kept_ / (toHex(sha1(bytesOf(plan.text()))) + ".png");
  try {
    // An empty folder path turns keeping off. If the bytes can't be decoded, control falls through
    // to the drawing below.
    if (const auto bytes = kept_.empty() ? std::nullopt : readBytes(file))
      if (auto image = Image::decode(*bytes)) return std::move(*image);
  } catch (const std::filesystem::filesystem_error& error) {
    Log::debug(error.what());  // it is drawn again, as one that is damaged
  }

  Sketch sheet(width, height, plan.size.y);
  drawings_.find(plan.drawing)(sheet, plan.look);
  const Image image = sheet.image();
  try {
    if (!kept_.empty()) writeFile(file, image.encode());
  } catch (const std::filesystem::filesystem_error& error) {
    Log::debug(error.what());  // it is drawn again next time
  }
  return image;
}
