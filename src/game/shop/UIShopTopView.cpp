// The shop's door: the ways to its three counters, whose offers are fetched each time.
#include "game/Screens.h"
#include "game/tutorial/gsTutorial.h"
#include "protocol/Shop.h"
#include "tables/ids/eIdTutorial.h"

namespace {

struct UIShopTop : UIBase {
  Add<UICommonButton> _btn_base02{this, "shop_top_butoon_base02/shop_button02"};
  Add<UICommonButton> _btn_base03{this, "shop_top_butoon_base03/shop_button03"};
  Add<UICommonButton> _btn_base04{this, "shop_top_butoon_base04/shop_button04"};
  Get<SceneObject> closed_{this, "shop_top_butoon_base04/shop_button04/closed"};

  void OnAwake() override { SetPageGuide(Text::VIEWCOMMENT_ShopTop); }
};
PART(UIShopTop);

// The buttons are wired before the offers are asked for, but enter turns taps away while the
// request runs, so no counter opens on old offers.
class UIShopTopView : public UIView {
  void OnStart() override {
    const auto top = Show<UIShopTop>(Resource::ui_shop_top);
    top->_btn_base02->SetCallback([this] { enter(View::UIShopDia); });
    top->_btn_base03->SetCallback([this] { enter(View::UIShopCoin); });
    top->_btn_base04->SetCallback([this] { enter(View::UIShopTicket); });
    gsTutorial::RegistLockButton(TLF_ChangeCard, top->_btn_base04);
    // Follows the same flag as the button's lock, and is read once per start.
    top->closed_->setActive(gsTutorial::IsLock(TLF_ChangeCard));
    // Runs at each start of the view, so coming back from a counter fetches the offers again. The
    // counters rely on this, as they just read what is stored.
    runAlone(SeqShopList());
    gsTutorial::CheckToPlaySceneByTutorialInPass(Table::eIdTutorial::eT_SBCardChange);
  }

  static Task<> SeqShopList() { co_await netSeqShopList::Ask(); }

  void enter(int view) {
    if (!isBusy()) Holder()->ChangeView(view);
  }
};
PART(UIShopTopView);

}  // namespace
