#include "game/avatars/UIAvatarLeftSlot.h"

#include "data/gdUserData.h"

const Bindings& UIAvatarLeftSlot::GetInitialData() const {
  using Self = UIAvatarLeftSlot;
  static const Bindings all{
      Bind::add("", &Self::_render),
      Bind::get("texture", &Self::_texture),
      Bind::get("name", &Self::_name),
  };
  return all;
}

const gdAvatar* UIAvatarLeftSlot::GetActiveAvatar() const { return gdUserData::Avatar().GetAvatar(_slot_no); }

void UIAvatarLeftSlot::InitSlot(int slot_no) {
  _slot_no = slot_no;
  _render->SetTexture(_texture);
  _name->setText(GetActiveAvatar() ? GetActiveAvatar()->avatar_config.name : "");
}

Task<> UIAvatarLeftSlot::RoutineMakeTexture() {
  _render->SetDisplayMode(UIAvatarRender::NORMAL);
  _render->SetAvatarData(GetActiveAvatar());
  return _render->RoutineUpdateRender();
}
