#pragma once
#include "ui/widgets/UICommonButton.h"

// The two controls that only the avatar home adds to an avatar's window. Each keeps to the avatar that was in
// the middle at the tap, wherever the carousel glides afterwards.
//
//   _delete = top->object()->add<UIAvatarTopDelete>();
//   _delete->OnDeleted = [this](int avatar_no) { UpdateDeleteMaking(avatar_no); };

class UIAvatarTopNameChange : public UIBase {
 public:
  UIAvatarTopNameChange();

  std::function<void()> OnRenamed;
  void SetVisible(bool flag);

  void OnAwake() override;

 private:
  Task<> OnNameChange();

  Add<UICommonButton> _bg;
  Get<SceneObject> _name_sprite;
};

// After a question, and ten seconds in which the player can think again.
class UIAvatarTopDelete : public UIBase {
 public:
  UIAvatarTopDelete();

  std::function<void(int avatar_no)> OnDeleted;
  void SetVisible(bool flag) { _buttonDelete->SetActive(flag); }

  void OnAwake() override;

 private:
  Task<> OnAvatartDelete();

  Add<UICommonButton> _buttonDelete;
};
