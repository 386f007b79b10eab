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

// Without an address for support the tap does nothing.
void onSupport() {
  if (!gdUserData::UrlSupport().empty()) Device::get().openAddress(gdUserData::UrlSupport());
}

// Does nothing if the table has no such page. The address from the table goes through EnvUrl
// before it is opened.
void onSocial() {
  if (const auto* page = gdTable::Instance()->WebView.Item(Table::eWebViewTable::MENU_SOCIAL))
    Device::get().openAddress(bsNetUtil::EnvUrl(page->url_android));
}

struct UIOptionMain : UIBase {
  // These four do something other than open a view or a page of the game, so they aren't in the
  // table of Destinations and get their taps here.
  Add<UICommonButton> btn_acount_{this, "scrollview/grid/takeover_btn"};
  Add<UICommonButton> btn_support_{this, "scrollview/grid/support_btn"};
  Add<UICommonButton> btn_social_{this, "scrollview/grid/social_btn"};
  Add<UICommonButton> btn_returntitle_{this, "scrollview/grid/title_btn"};

  void OnAwake() override {
    SetPageGuide(Text::VIEWCOMMENT_Option);
    // The object isn't kept, as the taps live on in the buttons. Neither locks nor badges are set
    // on this screen.
    Destinations(object(), Destinations::Options);
    btn_acount_->SetCallback(UIOptionAccount::Begin);
    btn_support_->SetCallback(onSupport);
    btn_social_->SetCallback(onSocial);
    btn_returntitle_->SetCallback(SelectReturnTitle);
  }
};
PART(UIOptionMain);

}  // namespace
