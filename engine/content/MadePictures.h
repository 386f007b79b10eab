#pragma once
#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Pattern.h"
#include "engine/content/Drawing.h"

// Pictures that nobody has drawn, made by rule from their name. The rules are a file:
//
//   <pictures gold="#ffcd60" …>                           colours by name
//     <picture name="icon_c#####" draw="face" size="128"/>
//                                                         a picture of its own; "#" is a digit, "*" anything
//     <sprite name="btn_*" draw="button" size="200 60" border="18"/>
//                                                         one of the interface, with its borders
//     <word is="off dis" color="grey"/>                   what a part of the name changes
//   </pictures>
//
// The first rule that fits counts. `draw` is one of the drawings. `symbol` is what it shows: a list to choose
// from by the name's number, or {name} for the symbol that the name holds. `text` may hold {n}, the number,
// and {last}, the name's last part. Without a colour the number chooses one.
class MadePictures {
 public:
  struct Sprite {
    Image image;
    Vec2 border;  // left and right, top and bottom
  };

  // All that the rules say of one name.
  struct Plan {
    std::string drawing;
    Look look;
    Vec2 size, border;
    std::string text() const;  // differs where the pictures do
  };

  // Without drawings only their sizes are right. With a folder each is drawn once, and found there later.
  MadePictures(const std::string& file, const std::string& text, Drawings drawings = {},
               std::filesystem::path kept = {});

  std::optional<Plan> planOfPicture(std::string_view name) const { return plan(pictures_, name); }
  std::optional<Plan> planOfSprite(std::string_view name) const { return plan(sprites_, name); }
  Image draw(const Plan& plan) const;

  std::optional<Image> picture(std::string_view name) const;
  std::optional<Sprite> sprite(std::string_view name) const;
  bool isCatchAll(std::string_view sprite) const;  // no rule fits it but that for "*"

 private:
  using Settings = std::map<std::string, std::string, std::less<>>;  // a rule's attributes

  std::optional<Plan> plan(const std::vector<Settings>& rules, std::string_view name) const;

  Drawings drawings_;
  std::filesystem::path kept_;
  Settings colors_;
  std::vector<Settings> pictures_, sprites_, words_;
};
