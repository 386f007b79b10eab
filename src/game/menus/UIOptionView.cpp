// The options: ways to other screens and to web pages, to the account's numbers and back to the title.
#include "app/device/Device.h"
#include "game/Screens.h"
#include "game/menus/Destinations.h"
#include "game/menus/UIOptionAccount.h"
#include "net/bsNetUtil.h"
#include "tables/ids/eWebViewTable.h"
#include "tables/rows/WebViewTable.h"
#include "ui/dialog/SelectGameEnd.h"

namespace {

void onSupport() {
  if (!gdUserData::UrlSupport().empty()) Device::get().openAddress(gdUserData::UrlSupport());
}

void onSocial() {
  if (const auto* page = gdTable::Instance()->WebView.Item(Table::eWebViewTable::MENU_SOCIAL))
    Device::get().openAddress(bsNetUtil::EnvUrl(page->url_android));
}

struct UIOptionMain : UIBase {
  Ref<UICommonButton> btn_acount_, btn_support_, btn_social_, btn_returntitle_;

  const Bindings& GetInitialData() const override {
    using Self = UIOptionMain;
    static const Bindings all{
        Bind::below("scrollview/grid"),
        Bind::add("takeover_btn", &Self::btn_acount_),
        Bind::add("support_btn", &Self::btn_support_),
        Bind::add("social_btn", &Self::btn_social_),
        Bind::add("title_btn", &Self::btn_returntitle_),
    };
    return all;
  }

  void OnAwake() override {
    SetPageGuide(Text::VIEWCOMMENT_Option);
    Destinations(object(), Destinations::Options);
    btn_acount_->SetCallback(UIOptionAccount::Begin);
    btn_support_->SetCallback(onSupport);
    btn_social_->SetCallback(onSocial);
    btn_returntitle_->SetCallback(SelectReturnTitle);
  }
};
PART(UIOptionMain);

}  // namespace
