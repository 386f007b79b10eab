#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/avatars/make/UIAvatarLumoskry.h"
#include "ui/list/UITabs.h"
#include "ui/widgets/UITweenManager.h"

struct NewAvatar;

// The six steps in which a new avatar gets its looks, its voice and its weapon.
//
//   make->OnChange = [this] { slot->ShowMaking(made_); };
//   co_await make->UpdateTop2Make(made_.avatar_qel_type_id);
//   make->UpdateTop2MakeAfter(made_);
class UIAvatarMake : public UIBase {
 public:
  UIAvatarMake();

  std::function<void()> OnChange;  // a choice has been written into the avatar
  std::function<void()> OnMakeAvatar;

  Task<> UpdateTop2Make(int qel_type);          // the divination
  void UpdateTop2MakeAfter(NewAvatar& avatar);  // step 1; the avatar has to stay until the steps have gone
  Task<> UpdateMake2Top();                      // ends when they have
  void SetSending(const std::string& name);     // empty: nothing is on its way, and one may confirm

  void OnAwake() override;

 private:
  static constexpr int stepCount = 6, faceButtons = 8;

  void wireChoices();
  void nameWeapons();
  void SetPage(int page);
  void choose(std::uint8_t NewAvatar::*field, int value);
  void UpdateInfo();
  void playVoice() const;

  NewAvatar* _avatar = nullptr;
  Add<UIAvatarLumoskry> _lumoskry;
  Add<UITweenManager> _tween;
  Get<SceneObject> _select_window;
  Get<Label> _label_step, _avatar_name;
  Add<UICommonButton> _buttonOK, _buttonLeft, _buttonRight, _buttonPage01, _buttonPage02, _buttonPlay;
  Get<Sprite, faceButtons> _faceIcons;
  Get<Label, faceButtons> _faceLabels;
  std::vector<Ref<SceneObject>> _forcus;  // a marker for each kind of choice
  UITabs _road_map, _face_pages;
};
