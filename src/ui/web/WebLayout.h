#pragma once
#include <map>
#include <set>
#include <string>
#include <variant>
#include <vector>

#include "engine/data/Result.h"
#include "engine/draw/Font.h"

// A page of the web as it was fetched, and what it uses, by whole addresses. What couldn't be had is empty.
struct WebFiles {
  static constexpr std::size_t longestText = 128 << 10;

  std::string address, html;
  std::map<std::string, std::string> sheets;
  std::map<std::string, TexturePtr> pictures;
};

// A page that has been laid out: what is drawn where. 0 0 is its top left corner and y points up, so all of
// it lies below zero.
//
//   auto page = WebLayout::of(files, {800, 600});
//   // Fetch page->lackingSheets and page->lackingPictures into `files`, and ask again.
struct WebLayout {
  // Refuses a page that is too long, too deep or too much work.
  static Result<WebLayout> of(const WebFiles& files, Vec2 window);

  struct Fill {
    float radius = 0;
  };
  struct Text {
    std::string text;
    FontPtr font;
    int size;
    float base;
    bool slanted;
  };
  struct Picture {
    TexturePtr texture;
    Rect part;
  };
  struct Mark {
    Rect area;
    Color color;
    std::variant<Fill, Text, Picture> what;
  };
  struct Link {
    std::string href, text;
    std::vector<Rect> areas;  // one for each line
  };

  float height = 0;
  Color ground;
  std::vector<Mark> marks;  // from the back to the front
  std::vector<Link> links;
  std::map<std::string, float> places;  // the tops of the elements that have an id
  std::set<std::string> frames;         // what its iframes name; they aren't shown
  std::set<std::string> lackingSheets, lackingPictures;
};
