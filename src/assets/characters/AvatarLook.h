#pragma once
#include <array>
#include <cstdint>
#include <string>

struct gdAvatar;
struct gdGuildPlayer;
struct bsNetResCommonAvatarIcon;

// What an avatar looks like and wears: all that is needed to draw it, on any screen and in battle.
//
//   const AvatarDress dress = AvatarDress::of(avatar);
//   puppet->setModel(load(dress.templates[0]));
//   for (int slot = 0; slot < AvatarDress::Max; ++slot) puppet->setTexture(slot, load(dress.textures[slot]));
struct AvatarLook {
  std::uint8_t body_type = 0, face = 0, eyes_color = 0, hair = 0, hair_color = 0;
  std::uint16_t weapon = 0, head = 0, body = 0, aura = 0;  // ids of M_Equip; 0: none

  AvatarLook() = default;
  // As they are seen: what is worn for its looks covers the rest.
  AvatarLook(const gdAvatar& avatar);
  AvatarLook(const gdGuildPlayer& member);
  AvatarLook(const bsNetResCommonAvatarIcon& icon);

  AvatarLook forIcon() const;  // without what an icon doesn't show
  std::string text() const;    // equal for equal looks
  friend bool operator==(const AvatarLook&, const AvatarLook&) = default;
};

// The resources of a look. What the tables lack is 0, and a line in the log.
struct AvatarDress {
  enum Slot { Weapon, Aura, Body, Face, Hair, Head, Max };

  std::array<std::uint32_t, 3> templates{};   // rests, blows and steps
  std::array<std::uint32_t, Max> textures{};  // 0: the slot stays empty
  bool isFemale = false;                      // by its outfit

  static AvatarDress of(const AvatarLook& look);
};
