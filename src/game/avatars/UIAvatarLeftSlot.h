#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "game/avatars/UIAvatarRender.h"

// One avatar of a carousel, from head to foot.
//
//   slot->InitSlot(avatar_no);
//   co_await slot->RoutineMakeTexture();
class UIAvatarLeftSlot : public UIBase {
 public:
  void InitSlot(int slot_no);
  Task<> RoutineMakeTexture();  // ends when it can be seen
  const gdAvatar* GetActiveAvatar() const;

  const Bindings& GetInitialData() const override;

 private:
  int _slot_no = 0;
  Ref<UIAvatarRender> _render;
  Ref<Picture> _texture;
  Ref<Label> _name;
};
