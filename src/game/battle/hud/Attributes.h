#pragma once
#include <string>

#include "game/battle/core/facade/CBattleAvatarInfo.h"

namespace btl {

// The sprites that stand for fist, scissors, palm and no attribute. Any other value has empty names.
struct AttributeSprites {
  const char* command = "";  // in a popup
  const char* mark = "";     // on a face
  const char* fill = "";     // on a gauge, over its ground
  const char* ground = "";

  static AttributeSprites of(CBattleAvatarInfo::EAttribute attribute) {
    static constexpr AttributeSprites all[] = {
        {"Btl_icn_command_001", "charatype_0", "characlass_00", "bg_characlass_00"},
        {"Btl_icn_command_002", "charatype_1", "characlass_01", "bg_characlass_01"},
        {"Btl_icn_command_003", "charatype_2", "characlass_02", "bg_characlass_02"},
        {"Btl_icn_command_000", "charatype_3", "characlass_03", "bg_characlass_03"}};
    const auto row = static_cast<std::size_t>(attribute);
    return row < std::size(all) ? all[row] : AttributeSprites{};
  }
};

}  // namespace btl
