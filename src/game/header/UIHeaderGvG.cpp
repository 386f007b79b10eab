/*
 * Binds the two guild battle buttons, gives both the same callback, which starts the battle's
 * preparation, and keeps them hidden. AppearEffect() plays tweens that OnAwake() has gathered, so
 * it must come later.
 */
#include "game/header/UIHeaderGvG.h"

#include "app/bsServerTime.h"
#include "data/gdHome.h"
#include "data/gdUserData.h"
#include "game/battle/core/prepare/BattlePrepare.h"
#include "ui/view/UIViewHolder.h"

UIHeaderGvG::UIHeaderGvG() {
  btnGvG_.bind(this, "btn_GvG");
  btnGvG_off_.bind(this, "btn_GvGtime");
  tm_.bind(this, "btn_GvG");
}

void UIHeaderGvG::OnAwake() {
  tm_->InitFromObject(btnGvG_->object());
  for (const auto& button : {btnGvG_, btnGvG_off_})
    button->SetCallback([] { ViewHolder()->run(btl::BattlePrepare::coGuildBtlStart(ViewHolder())); });
  SetActiveGvGButton(false);
}

TimeSpan UIHeaderGvG::NextTime() {
  return gdUserData::Home().NextGvGDate - bsServerTime::get().GetDataTimeNow();
}

// The argument is ignored: a call with true hides the buttons too.
void UIHeaderGvG::SetActiveGvGButton(bool) {
  for (const auto& button : {btnGvG_, btnGvG_off_}) button->SetActive(false);
}

void UIHeaderGvG::SetEnableGvGButton(bool enable) {
  for (const auto& button : {btnGvG_, btnGvG_off_}) button->setEnabled(enable);
}
