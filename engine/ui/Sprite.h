#pragma once
#include "engine/ui/Atlas.h"
#include "engine/ui/Widget.h"

enum class SpriteFill { Plain, Sliced, Tiled, Partly };
enum class FillFrom { Left, Right, Bottom, Top };
std::span<const std::string_view> namesOf(SpriteFill);
std::span<const std::string_view> namesOf(FillFrom);

// A picture of an atlas, found by its name. An empty or unknown name draws nothing.
class Sprite : public Widget {
 public:
  using Inert = Sprite;
  static const ComponentKind kind;

  const std::string& spriteName() const { return name_; }
  void setSpriteName(std::string name);
  const AtlasPtr& atlas() const { return atlas_; }
  void setAtlas(AtlasPtr atlas);  // nothing: the usual one
  void setAtlasName(const std::string& name);
  const AtlasSprite* shown() const { return sprite_; }
  void useOwnSize();  // that of the picture

  SpriteFill fill = SpriteFill::Plain;
  FillFrom fillFrom = FillFrom::Left;
  float fillAmount = 1;  // of a partly filled one
  bool mirrored = false;

  void draw(Canvas& canvas, const Affine& place, float alpha) override;
  const Texture* mainTexture() const override { return sprite_ ? sprite_->texture.get() : nullptr; }
  std::unique_ptr<Component> copy() const override { return std::make_unique<Sprite>(*this); }

 protected:
  void enabled() override;

 private:
  void find();
  void drawSliced(Canvas& canvas, const Affine& place, Color color) const;
  void drawTiled(Canvas& canvas, const Affine& place, Color color) const;
  void drawPartly(Canvas& canvas, const Affine& place, Color color) const;

  std::string name_;
  AtlasPtr atlas_;
  const AtlasSprite* sprite_ = nullptr;
};
