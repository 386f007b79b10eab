#pragma once
#include "engine/ui/Widget.h"
#include "ui/web/WebLayout.h"

// Draws a page of the web, from its top left corner on its object: as much as its panel's window shows.
class WebSheet : public Widget {
 public:
  const WebLayout& page() const { return page_; }
  void setPage(WebLayout page, float width);

  std::vector<Rect> lit;  // the link under a finger

  void draw(Canvas& canvas, const Affine& place, float alpha) override;

 private:
  void fill(Canvas& canvas, const Affine& place, const Rect& area, float radius, Color color) const;

  WebLayout page_;
  TexturePtr disc_;
};
