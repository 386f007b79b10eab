// While the server is closed: its news, and the way back to the title.
#include "app/bs.h"
#include "app/bsApplication.h"
#include "app/scene/bsSceneManager.h"
#include "game/Screens.h"
#include "game/news/NewsList.h"
#include "ui/view/UIHeader.h"
#include "ui/view/bsFadeManager.h"
#include "ui/view/cmnUIManager.h"

namespace {

// Nothing is told to the server, and a tab keeps its badge until it is left.
class UIMaintenanceNewsMain : public NewsList {
  void OnFetched() override { AddBadges(); }
  void OnTabLeft(int category) override {
    UpdateBaggeDisp(eAll, false);
    UpdateBaggeDisp(category, false);
  }
  void OnClickDetailButton(const gdNews& item) override {
    gdUserData::News().SetAlreadyRead(item.news_id);
    ResetListData();
    if (!item.url.empty()) UIDialogHolder::OpenWebView({item.url, item.title});
  }
};

struct UIMaintenanceNewsHeaderTitle : UIHeader {
  Get<Label> title_{this, "andhor/title/title_page_title/label_title_pagetitle"};
  Add<UICommonButton> back_{this, "andhor/title/btn_back"};

  UIMaintenanceNewsHeaderTitle() : UIHeader(2, 3) {}
  void OnStart() override {
    title_->setText(gdTable::GetString(Text::VIEWTITLE_News));
    back_->SetCallback([this] { Close(); });
    Open();
  }
};

class maintenanceMain : public Component {
  void start() override { run(stay()); }

  Task<> stay() {
    const auto create = [](int layout) { return cmnUIUtility::CreatePrefab(layout, cmnUIManager::Cam2d()); };
    const auto header = create(Resource::ui_header_page_title);
    const auto title = header->add<UIMaintenanceNewsHeaderTitle>();
    const Token back = bs::App->PushApplicationBack([title] { title->Close(); });
    create(Resource::ui_outgame_bg);
    create(Resource::ui_maintenance_news)->add<UIMaintenanceNewsMain>();
    co_await bsFadeManager::Fade(true);

    co_await until([&] { return !header->isActive(); });  // its back button has sent it away
    co_await bsFadeManager::Fade(false);
    bsSceneManager::Instance()->Request(bsScene::TITLE);
  }
};
PART(maintenanceMain);

}  // namespace
