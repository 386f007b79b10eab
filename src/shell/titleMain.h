#pragma once
#include "app/bs.h"
#include "app/bsApplication.h"
#include "net/RefreshMaster.h"
#include "net/bsNetworkManager.h"

// Where each game begins: nothing is left of an earlier one, and the newest tables are there. The back key asks whether
// to quit.
class titleMain : public Component {
 public:
  void start() override {
    bsNetworkManager::Instance()->Clear();
    LoadRefreshedTables();
    bs::App->ResetBackKey();
    back_ = bs::App->PushApplicationBack(bsApplication::SelectGameEnd);
  }
  void destroyed() override { back_.drop(); }

 private:
  Token back_;
};
