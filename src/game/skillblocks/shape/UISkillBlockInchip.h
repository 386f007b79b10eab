#pragma once
#include "engine/ui/Picture.h"
#include "engine/ui/Sprite.h"
#include "tables/rows/M_SkillBlock.h"
#include "ui/UIBase.h"

struct gdSkillBlock;

// The ten chip slots of a skill block as a row of icons. It stands on a `UI/slot_chip`.
//
//   Bind::add("slot_chip", &Page::inchip_)
//
//   inchip_->Init(block);
class UISkillBlockInchip : public UIBase {
 public:
  using Inert = UISkillBlockInchip;

  void Init(const gdSkillBlock& block);
  void Init(const Table::M_SkillBlockRow& block);  // as before any awakening, without chips

  const Bindings& GetInitialData() const override;

 private:
  std::array<Ref<Picture>, 10> chips_;
  std::array<Ref<Sprite>, 10> holes_, types_;
};
