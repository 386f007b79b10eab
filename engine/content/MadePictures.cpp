#include "engine/content/MadePictures.h"

#include <algorithm>
#include <pugixml.hpp>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/content/Drawing.h"
#include "engine/content/Symbols.h"
#include "engine/scene/ComponentKind.h"

namespace {

bool isDigit(char c) { return c >= '0' && c <= '9'; }

// The longest number in the name, the last of several; what follows it are variants of the same thing.
int numberIn(std::string_view name) {
  std::string_view longest;
  for (std::size_t i = 0; i < name.size(); ++i) {
    std::size_t end = i;
    while (end < name.size() && isDigit(name[end])) ++end;
    if (end > i && end - i >= longest.size()) longest = name.substr(i, end - i);
    i = std::max(i, end);
  }
  return parseNumber<int>(longest.substr(0, 7)).value_or(0);
}

std::string upperCase(std::string text) {
  for (char& c : text)
    if (c >= 'a' && c <= 'z') c = static_cast<char>(c - 'a' + 'A');
  return text;
}

}  // namespace

bool fits(std::string_view name, std::string_view pattern) {
  if (pattern.empty()) return name.empty();
  if (pattern[0] == '*')
    return fits(name, pattern.substr(1)) || (!name.empty() && fits(name.substr(1), pattern));
  if (name.empty() || !(pattern[0] == '#' ? isDigit(name[0]) : name[0] == pattern[0])) return false;
  return fits(name.substr(1), pattern.substr(1));
}

MadePictures::MadePictures(const std::string& file, const std::string& text) {
  pugi::xml_document xml;
  const auto result = xml.load_buffer(text.data(), text.size());
  const auto report = [&](std::ptrdiff_t offset, const std::string& problem) {
    const auto line = 1 + std::count(text.begin(), text.begin() + offset, '\n');
    Log::error(file + ":" + printNumber(line) + ": " + problem);
  };
  if (!result) report(result.offset, result.description());
  const auto settings = [](pugi::xml_node node) {
    Settings all;
    for (auto attribute : node.attributes()) all[attribute.name()] = attribute.value();
    return all;
  };
  colors_ = settings(xml.document_element());
  for (auto node : xml.document_element().children()) {
    const std::string_view tag = node.name();
    auto* list = tag == "picture"  ? &pictures_
                 : tag == "sprite" ? &sprites_
                 : tag == "word"   ? &words_
                                   : nullptr;
    Vec2 size;
    if (!list)
      report(node.offset_debug(), "there is no element <" + std::string(tag) + ">");
    else if (list != &words_ && !findDrawing(node.attribute("draw").value()))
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
  auto made = make(pictures_, name);
  if (!made) return {};
  return std::move(made->image);
}

std::optional<MadePictures::Sprite> MadePictures::sprite(std::string_view name) const {
  return make(sprites_, name);
}

bool MadePictures::isCatchAll(std::string_view sprite) const {
  return std::ranges::none_of(
      sprites_, [&](auto& rule) { return rule.at("name") != "*" && fits(sprite, rule.at("name")); });
}

std::optional<MadePictures::Sprite> MadePictures::make(const std::vector<Settings>& rules,
                                                       std::string_view name) const {
  const auto rule = std::ranges::find_if(rules, [&](auto& one) { return fits(name, one.at("name")); });
  if (rule == rules.end()) return {};
  Settings settings = *rule;
  const auto parts = split(name, "_");
  const auto named = std::ranges::find_if(parts, isSymbol);
  const std::string shown = named == parts.end() ? "star" : *named;
  for (const std::string& part : parts)
    for (const Settings& word : words_)
      if (std::ranges::count(split(word.at("is"), " "), part))
        for (auto& [key, value] : word) settings[key] = value;

  Look look;
  int times = 1;
  parseValue(settings["times"], times);
  look.number = numberIn(name) * times;
  look.color = colorOf(look.number);
  if (const auto known = colors_.find(settings["color"]); known != colors_.end())
    settings["color"] = known->second;
  parseValue(settings["color"], look.color);
  parseValue(settings["turn"], look.turn);
  const auto symbols = split(replace(settings["symbol"], "{name}", shown), " ");
  look.symbol = symbols[static_cast<std::size_t>(look.number) % symbols.size()];
  look.text = replace(settings["text"], "{n}", printNumber(look.number));
  look.text = upperCase(replace(look.text, "{last}", parts.back()));

  Vec2 size;
  Sprite made;
  parseValue(settings["size"], size);
  parseValue(settings["border"], made.border);
  if (blank) {
    const int width = static_cast<int>(size.x), height = static_cast<int>(size.y);
    made.image = {width, height, std::vector<std::uint8_t>(static_cast<std::size_t>(width * height) * 4)};
    return made;
  }
  Sketch sheet(static_cast<int>(size.x), static_cast<int>(size.y), size.y);
  findDrawing(settings["draw"])(sheet, look);
  made.image = sheet.image();
  return made;
}
