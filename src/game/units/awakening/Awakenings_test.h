#pragma once
#include "data/gdUserData.h"
#include "data/gdUserDataUnit.h"
#include "entities/gdSkillBlock.h"
#include "tests/tools/Playing.h"

// Taps through the show of all that the last reply has awakened, if anything.
inline void sitThroughAwakenings(Playing& game) {
  auto left = gdUserData::SkillBlock().AwakeList.size() + gdUserData::Unit().AwakeList.size();
  while (left-- > 0) {
    game.tap("ui_auto_gousei/btn_next");
    game.until([&] { return game.find("obi_under/prompt")->isActiveInTree(); });
    game.tap("obi_under/btn_next");
    game.until([&] { return !game.find("ui_auto_synthesis"); });
  }
}
