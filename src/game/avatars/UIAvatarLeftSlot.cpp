/*
 * Shows one avatar through a renderer, either the stored one with the slot's number or one still
 * being made. InitSlot picks the number and ends any making; RoutineMakeTexture then draws what is
 * stored. ShowMaking raises _is_making, which keeps a later RoutineMakeTexture from painting over
 * the new avatar.
 */
#include "game/avatars/UIAvatarLeftSlot.h"

#include "data/gdUserData.h"
#include "data/gdUserDataAvatar.h"
#include "game/avatars/make/NewAvatar.h"

UIAvatarLeftSlot::UIAvatarLeftSlot() {
  _render.bind(this, "");
  _texture.bind(this, "texture");
  _name.bind(this, "name", ifThere);
  _buttonNew.bind(this, "btn_new", ifThere);
}

void UIAvatarLeftSlot::OnAwake() {
  _render->SetTexture(_texture);
  _buttonNew->SetCallback([this] { OnButtonNew(); });
}

// Looked up anew each time, so it follows the stored data; null means the slot is empty.
const gdAvatar* UIAvatarLeftSlot::GetActiveAvatar() const { return gdUserData::Avatar().GetAvatar(_slot_no); }

void UIAvatarLeftSlot::InitSlot(int slot_no) {
  _slot_no = slot_no;
  _is_making = false;
  _name->setText(GetActiveAvatar() ? GetActiveAvatar()->avatar_config.name : "");
  if (_buttonNew) _buttonNew->SetActive(!GetActiveAvatar());
}

Task<> UIAvatarLeftSlot::RoutineMakeTexture() {
  if (_is_making) return {};
  _render->SetDisplayMode(UIAvatarRender::NORMAL);
  _render->SetAvatarData(GetActiveAvatar());
  return _render->RoutineUpdateRender();
}

void UIAvatarLeftSlot::UpdateSlot() {
  InitSlot(_slot_no);
  run(RoutineMakeTexture());
}

void UIAvatarLeftSlot::ShowMaking(const NewAvatar& avatar) {
  _is_making = true;
  _buttonNew->SetActive(false);
  const gdAvatar bare = avatar.bare();
  _render->SetAvatarData(&bare);
  // The order matters: MAKING sets both choices back to 0, so they must follow it, and they are
  // ignored unless the renderer already has an avatar.
  _render->SetDisplayMode(UIAvatarRender::MAKING);
  _render->SetEquipBodyID(avatar.outfit);
  _render->SetEquipWeaponID(avatar.weapon);
  run(_render->RoutineNewRender());
}
