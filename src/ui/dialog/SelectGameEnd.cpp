#include "app/bsApplication.h"
#include "app/bsSceneManager.h"
#include "engine/run/Engine.h"
#include "tables/ids/eDialogDataTable.h"
#include "ui/dialog/UIDialogHolder.h"

using Table::eDialogDataTable;

void bsApplication::SelectGameEnd() {
  UIDialogHolder::Open(eDialogDataTable::SYSTEM_GAME_END, {.right = [] { Engine::get().quit(); }});
}

void bsApplication::SelectReturnTitle() {
  UIDialogHolder::Open(eDialogDataTable::OPTION_BACK_TO_TITLE,
                       {.right = [] { bsSceneManager::Instance()->Request(bsScene::TITLE); }});
}
