#pragma once
#include <cstdint>

// The cues of a category share a volume. The packer gives each cue its category.
enum SoundCategory : std::uint8_t {
  CATEGORY_SYSTEM_SE,
  CATEGORY_BATTLE_SE,
  CATEGORY_BGM,
  CATEGORY_VOICE,
  CATEGORY_EFFECT,
  CATEGORY_SPECIAL,
  CATEGORY_JINGLE,
};
