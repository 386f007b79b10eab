#pragma once
#include "engine/ui/Picture.h"
#include "engine/ui/Sprite.h"
#include "tables/rows/M_SkillBlock.h"
#include "ui/UIBase.h"

struct gdSkillBlock;

// The ten chip slots of a skill block as a row of icons. It stands on a `UI/slot_chip`.
//
//   Add<UISkillBlockInchip> inchip_{this, "slot_chip"};
//
//   inchip_->Init(block);
class UISkillBlockInchip : public UIBase {
 public:
  using Inert = UISkillBlockInchip;
  UISkillBlockInchip();

  void Init(const gdSkillBlock& block);
  void Init(const Table::M_SkillBlockRow& block);  // as before any awakening, without chips

 private:
  Get<Picture, 10> chips_;
  Get<Sprite, 10> holes_, types_;
};
