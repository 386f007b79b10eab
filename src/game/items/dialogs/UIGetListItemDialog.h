#pragma once
#include "ui/widgets/UICommonButton.h"
#include "ui/widgets/UITweenManager.h"

class Label;
class Picture;

// Tells of something that the player got, on the layout UI/get_list_item_dialog. It is no modal: whoever
// shows the layout adds it, fills it and gives `icon_sp` its picture.
class UIGetListItemDialog : public UIBase {
 public:
  UIGetListItemDialog();

  Get<Picture> icon_sp;
  int id = -1;  // the opener's

  void Init(int itsId, const std::string& text, const std::string& caption, const std::string& label);
  void SetText(const std::string& text, const std::string& caption, const std::string& label);
  void SetCallback(std::function<void()> tap) { onTapButton = std::move(tap); }
  void Close(bool submit);  // its object goes at the end

  void OnAwake() override;
  void OnStart() override { tm->playOnce(InOut); }

 private:
  enum Anim { InOut, Submit };
  void OnTap();

  Add<UITweenManager> tm;
  Add<UICommonButton> btnCenter;
  Get<Label> mainLabel, dialogLabel, capLabel;
  std::function<void()> onTapButton;
  bool isClosing_ = false;
};
