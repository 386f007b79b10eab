/*
 * Asks in a dialog before quitting the engine or requesting the title scene; only the right button
 * has a handler, so another way out changes nothing.
 */
#include "ui/dialog/SelectGameEnd.h"

#include "app/scene/bsSceneManager.h"
#include "engine/run/Engine.h"
#include "tables/ids/eDialogDataTable.h"
#include "ui/dialog/UIDialogHolder.h"

using Table::eDialogDataTable;

void SelectGameEnd() {
  UIDialogHolder::Open(eDialogDataTable::SYSTEM_GAME_END, {.right = [] { Engine::get().quit(); }});
}

void SelectReturnTitle() {
  UIDialogHolder::Open(eDialogDataTable::OPTION_BACK_TO_TITLE,
                       {.right = [] { bsSceneManager::Instance()->Request(bsScene::TITLE); }});
}
