#include "app/bs.h"
#include "app/bsApplication.h"
#include "engine/content/Parts.h"
#include "net/RefreshMaster.h"
#include "net/bsNetworkManager.h"
#include "ui/dialog/SelectGameEnd.h"

// Where each game begins: nothing is left of an earlier one, and the newest tables are there. The back key
// asks whether to quit.
class titleMain : public Component {
 public:
  void start() override {
    bsNetworkManager::Instance()->Clear();
    LoadRefreshedTables();
    bs::App->ResetBackKey();
    back_ = bs::App->PushApplicationBack(SelectGameEnd);
  }
  void destroyed() override { back_.drop(); }

 private:
  Token back_;
};

PART(titleMain);
