#pragma once
#include "entities/gdAvatar.h"
#include "game/avatars/UIAvatarItemList.h"
#include "protocol/Avatar.h"

// The avatar that is being made: what the quiz has found, and what the player has chosen. It stays as it is
// until the server has accepted it or the player gives it up.
//
//   NewAvatar made{.avatar_no = 2};
//   made.hair = 3;
//   co_await netSeqAvatarCreate::Ask(made.request());
struct NewAvatar {
  std::uint8_t avatar_no = 1, avatar_qel_type_id = 1;
  std::uint8_t voice = 0, body = 0, face = 0, hair = 0, hair_color = 0, eyes_color = 0;
  std::uint8_t outfit = 0, weapon = 0;  // places in UIAvatarItemList
  std::vector<AvatarCreateRequestBody::Quiz> quiz_list;

  // Without outfit and weapon, which the player doesn't own yet.
  gdAvatar bare() const {
    gdAvatar avatar;
    avatar.avatar_config = {"", voice, body, face, hair, hair_color, eyes_color};
    return avatar;
  }

  AvatarCreateRequestBody request() const {
    return {.avatar_no = avatar_no,
            .avatar_qel_type_id = avatar_qel_type_id,
            .voice = voice,
            .body = body,
            .face = face,
            .hair = hair,
            .hair_color = hair_color,
            .eyes_color = eyes_color,
            .equip_id1 = UIAvatarItemList::GetWeaponId(weapon),
            .equip_id3 = UIAvatarItemList::GetBodyId(outfit),
            .quiz_list = quiz_list};
  }
};
