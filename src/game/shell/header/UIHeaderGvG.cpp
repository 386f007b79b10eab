/*
 * Binds the guild battle's two buttons to their objects by name, gives both the same callback and
 * hides them as the header wakes.
 */
#include "game/shell/header/UIHeaderGvG.h"

#include "game/battle/core/prepare/BattlePrepare.h"
#include "ui/view/UIViewHolder.h"

const Bindings& UIHeaderGvG::GetInitialData() const {
  static const Bindings all{Bind::add("btn_GvG", &UIHeaderGvG::btnGvG_),
                            Bind::add("btn_GvGtime", &UIHeaderGvG::btnGvG_off_)};
  return all;
}

void UIHeaderGvG::OnAwake() {
  for (const auto& button : {btnGvG_, btnGvG_off_}) button->SetCallback(OnTapGvG);
  SetActiveGvGButton(false);
}

// Runs as a task of the process, so it does not end with the header.
void UIHeaderGvG::OnTapGvG() { Tasks::get().run(btl::BattlePrepare::coGuildBtlStart(ViewHolder())); }
