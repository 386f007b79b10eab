/*
 * Slides in the status window of ui_avatar_top and sets its guide line. Both of the avatar home's
 * ways in go through Enter: the first adds the tutorial check, the other puts the header's title
 * back.
 */
#include "game/avatars/status/UIAvatarTop.h"

#include "game/Screens.h"
#include "game/header/UIHeaderTitle.h"
#include "game/tutorial/gsTutorial.h"
#include "tables/ids/eIdTutorial.h"

UIAvatarTopPageGuide::UIAvatarTopPageGuide() { _text.bind(this, "page_guide_bg/Panel/Label"); }

UIAvatarTop::UIAvatarTop() {
  _status.bind(this, "");
  _main_window.bind(this, "main_window");
  _page_guide.bind(this, "page_guide");
}

void UIAvatarTop::Enter(const std::string& guide) {
  _main_window->ReverseIn();
  SetGuide(guide);
}

void UIAvatarTop::FadeIn() {
  Enter(gdTable::GetString(Text::VIEWCOMMENT_AvatarTop));
  gsTutorial::CheckToPlaySceneByTutorialInPass(Table::eIdTutorial::eT_SBAvatarTop);
}

void UIAvatarTop::ReverseIn() {
  Enter(gdTable::GetString(Text::VIEWCOMMENT_AvatarTop));
  // There may be no header; then the title is simply left out.
  if (const auto header = UIHeaderTitle::GetUIHeaderTitle(ViewHolder()))
    header->SetTitle(gdTable::GetString(Text::VIEWTITLE_Avatar));
}

PART(UIAvatarTop);
