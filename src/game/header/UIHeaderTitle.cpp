/*
 * Shows the page's title and leads back by button or key. Once open, the header registers the
 * key's way back and takes it off again on closing, or when destroyed while open, so the two calls
 * must stay paired. The key doesn't pass through back() and its checks.
 */
#include "game/header/UIHeaderTitle.h"

#include "app/bs.h"
#include "app/bsApplication.h"
#include "engine/content/Parts.h"
#include "game/tutorial/gsTutorial.h"
#include "tables/ids/eM_Resource.h"
#include "ui/view/UIViewHolder.h"

UIHeaderTitle::UIHeaderTitle() : UIHeader(2, 3) {
  labelTitle_.bind(this, "andhor/title/title_page_title/label_title_pagetitle");
  btnBack_.bind(this, "andhor/title/btn_back");
}

Ref<UIHeaderTitle> UIHeaderTitle::GetUIHeaderTitle(Ref<UIViewHolder> holder) {
  return holder ? holder->Resident(Table::eM_Resource::ui_header_page_title)->get<UIHeaderTitle>() : nullptr;
}

void UIHeaderTitle::OnStart() {
  btnBack_->SetCallback([this] { back(); });
}

// Taps that follow each other quickly lead back once. In the first tutorial the way is not the player's
// choice.
void UIHeaderTitle::back() {
  const int now = Clock::get().frameCount();
  if (gsTutorial::IsFirstTutorial() || now < nextBack_) return;
  // A tap at frame 100 blocks those up to frame 114.
  nextBack_ = now + 15;
  ViewHolder()->MoveBack();
}

void UIHeaderTitle::opened() {
  bs::App->PushViewMoveBack([] {
    if (const auto holder = ViewHolder()) holder->MoveBack();
  });
}

void UIHeaderTitle::closing() {
  // The application can be gone already when the header is destroyed.
  if (bs::App) bs::App->PopViewMoveBack();
}

PART(UIHeaderTitle);
