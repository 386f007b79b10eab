// The prize draws: a page for each, on two tabs, and the way from a draw's button to its result.
#include "app/bsServerTime.h"
#include "app/device/gsURLScheme.h"
#include "engine/base/Log.h"
#include "engine/touch/Toggle.h"
#include "game/Screens.h"
#include "game/draws/UIZinduAnimation.h"
#include "game/draws/UIZinduDialog.h"
#include "game/tutorial/gsTutorial.h"
#include "protocol/Zinda.h"
#include "tables/ids/eIdTutorial.h"
#include "tables/ids/eWebViewTable.h"
#include "ui/list/UIPager.h"
#include "ui/view/bsFadeManager.h"

namespace {

using DrawRules::Offer;
using DrawLesson = Table::eIdTutorial;
using OnOffer = std::function<void(const Offer&)>;

// ---- the rules

constexpr std::uint16_t TutorialZinduID = 1;
// The values are compared with tab_type of the draws and are the keys of zinduList, so they have
// to agree with the data: 1 and 2.
enum ZinduType : std::uint8_t { NormalDraws = 1, TicketDraws };

// The flag of the draw must allow this kind of purchase, and the player's count must be below the
// limit. A limit of 0 means no limit. With a limit of 3, the button is there at counts 0 to 2 and
// gone at 3.
bool IsDispButton(const gdZinda& data, std::uint8_t buy_type) {
  const bool isMulti = buy_type == gdUZinda::Multi;
  const std::uint32_t limit = isMulti ? data.max_buy_cnt_multi : data.max_buy_cnt;
  return (isMulti ? data.multi_flag : data.single_flag) &&
         (limit == 0 || gdUserData::Zinda().Counter(data.zinda_id, buy_type).buy_cnt < limit);
}

// Comparing the two truth values covers both cases: during the first tutorial only the tutorial's
// draw passes, and outside it that draw is the one kept out. A draw with neither button left is
// not listed either.
bool isListedDraw(const gdZinda& data) {
  return (data.zinda_id == TutorialZinduID) == gsTutorial::IsFirstTutorial() &&
         (IsDispButton(data, gdUZinda::Single) || IsDispButton(data, gdUZinda::Multi));
}

// A draw with a nonzero new_effective_dates has a second deadline beside its period from op_date
// to ed_date, and passing either one ends it. With zero, new_effective_ed_date is not looked at.
bool isDrawOver(const gdZinda& data) {
  return (data.new_effective_dates != 0 &&
          data.new_effective_ed_date < bsServerTime::get().GetDataTimeNow()) ||
         !cmnUtilities::IsHoldingPeriodDate(data.op_date, data.ed_date);
}

// ---- what is seen

struct UIZinduTopItem : UIBase {
  struct Button : UIBase {
    Add<UICommonButton> _btn{this, ""};
    Get<Label> _text{this, "label_00"};
    Get<SceneObject> _dia{this, "dia_mark"};
    Get<Sprite> _ticket{this, "ticket_mark"};
    Get<Label> _cost{this, "dia_value"};
    Get<SceneObject> _popS_TF{this, "btn_message"};
    Get<Label> _popS{this, "btn_message/label"};
    Get<SceneObject> _popL_TF{this, "btn_message_big"};
    Get<Label> _popL{this, "btn_message_big/label"};
    Get<SceneObject> _countTF{this, "next_count"};
    Get<Label> _count{this, "next_count/label_num"};

    // Packs the draw, the player's counter and the price step into one Offer, which the tap
    // callback captures by value and hands on to the view.
    void SetData(const gdZinda& data, std::uint8_t buy_type, const OnOffer& tap) {
      const gdZindaPriceStep* price = gdUserData::Zinda().Price(data.zinda_id, buy_type);
      const Offer offer{data, gdUserData::Zinda().Counter(data.zinda_id, buy_type),
                        price ? *price : gdZindaPriceStep()};
      // Without a price step the button is disabled, so the offer with the default step cannot be
      // bought. The caption then shows an error text, and the cost and the count stay blank or
      // hidden.
      _btn->setEnabled(price);
      _btn->SetCallback([tap, offer] { tap(offer); });
      _dia->setActive(DrawRules::CostsDia(data));
      _ticket->object()->setActive(!DrawRules::CostsDia(data));
      _ticket->setSpriteName(DrawRules::TicketIcon(data));
      _text->setText(
          !price ? "不具合発生"
                 : gdTable::GetString(offer.isMulti() ? Text::BUTTON_ZINDU_MULTI : Text::BUTTON_ZINDU_ONE));
      _cost->setText(price ? std::to_string(offer.cost()) : "");
      _countTF->setActive(price);
      // The number of the purchase that a tap would make, not of those already made: after 4
      // purchases it shows 5. ZinduStart() sends the same number.
      _count->setText(std::to_string(offer.user.buy_cnt + 1));

      const std::string& comment = offer.isMulti() ? offer.price.pop_comment_multi : offer.price.pop_comment;
      // A line break in the comment selects the large bubble, otherwise the small one is used. An
      // empty comment has no line break, so both are hidden. The text goes to the chosen bubble
      // alone, since the other one is inactive.
      const bool isLarge = comment.find('\n') != std::string::npos;
      _popS_TF->setActive(!comment.empty() && !isLarge);
      _popL_TF->setActive(isLarge);
      (isLarge ? _popL : _popS)->setText(comment);
    }
  };

  Get<Picture> _bannerTex{this, "event_banner"};
  Get<Label> _message{this, "event_message"};
  Add<UICommonButton> _btnDetail{this, "zindamenu_btn00"};
  Add<UICommonButton> _btnUnitList{this, "zindamenu_btn01"};
  Add<UICommonButton> _btnPickup{this, "zindamenu_btn02"};
  Get<SceneObject> _btnATF{this, "zindu_btn_a"};
  Get<SceneObject> _btnBTF{this, "zindu_btn_b"};
  Add<Button> _btnA1{this, "zindu_btn_a/zindu_btn01"};
  Add<Button> _btnB0{this, "zindu_btn_b/zindu_btn00"};
  Add<Button> _btnB1{this, "zindu_btn_b/zindu_btn01"};
  // The callbacks of OnAwake() and the timer read this when they run. A page that is filled again
  // with another draw therefore opens the pages of the new draw without new callbacks.
  gdZinda _data;

  void OnAwake() override {
    _btnDetail->SetCallback([this] { UIDialogHolder::OpenWebViewFull({_data.webview_url, _data.name}); });
    _btnUnitList->SetCallback([this] { UIDialogHolder::OpenWebViewFull({_data.weight_url, _data.name}); });
    _btnPickup->SetCallback([this] {
      gdOutGame::Instance()->Temp.ZindaId = _data.zinda_id;
      ViewHolder()->ChangeView(View::UIZinduPickupDetail);
    });
  }

  void SetData(const gdZinda& data, const OnOffer& tap) {
    _data = data;
    object()->setName(formatText("zindu_{0}", data.zinda_id));
    ShowPicture(_bannerTex, data.banner_id);
    const bool hasSingle = IsDispButton(data, gdUZinda::Single);
    // Layout B has room for two buttons, layout A for one. When the single purchase is not on
    // offer, A shows the multiple one without asking again, which relies on isListedDraw() having
    // let through only draws with at least one button.
    const bool hasBoth = hasSingle && IsDispButton(data, gdUZinda::Multi);
    _btnATF->setActive(!hasBoth);
    _btnBTF->setActive(hasBoth);
    if (hasBoth) {
      _btnB1->SetData(data, gdUZinda::Single, tap);
      _btnB0->SetData(data, gdUZinda::Multi, tap);
    } else {
      _btnA1->SetData(data, hasSingle ? gdUZinda::Single : gdUZinda::Multi, tap);
    }
    _message->setText(data.description);
    // Puts the remaining time in at once, so the description is not seen with its raw placeholder
    // until the next update.
    TimerUpdate();
  }

  // For a draw with its own deadline the description is a format string that takes the remaining
  // time. Other descriptions stay as SetData() wrote them.
  void TimerUpdate() {
    if (_data.new_effective_dates != 0)
      _message->setText(
          formatText(_data.description, cmnUtilities::DateToRestTimeHMS(_data.new_effective_ed_date)));
  }
  void OnUpdate() override { TimerUpdate(); }
};

struct UIZinduTop : UIBase {
  Add<UICommonButton> _btnLawText{this, "btn_transaction"};
  Add<UICommonButton> _btnLeft{this, "arrow_panel/btn_arrow_l"};
  Add<UICommonButton> _btnRight{this, "arrow_panel/btn_arrow_r"};
  Get<SceneObject> _pageGrid{this, "page_list/anchor_pagecount"};
  Add<UIPager> _pager{this, "zindu_list/scroll_view/zindulist_sort"};
  Get<SceneObject> tab{this, "anchor_btn_top/tab"};
  Get<Toggle> _btnNormal{tab, "btn_unit"};
  Get<Toggle> _btnTicket{tab, "btn_etc"};
  Add<UICommonButton> _tutorialControl01{tab, "btn_unit"};
  Add<UICommonButton> _tutorialControl02{tab, "btn_etc"};
  // Both keys exist from the start, which lets OnInit() recognise an unknown tab with contains()
  // before it uses operator[], which would add a new key.
  std::map<int, std::vector<gdZinda>> zinduList{{NormalDraws, {}}, {TicketDraws, {}}};
  // The page for the first ChangeList() alone, which resets it to 0.
  int _defaultPage = 0;
  // Has to be set before OnInit() fills the pages, because the buttons keep a copy of it.
  OnOffer onDraw;

  void OnAwake() override {
    gsTutorial::InvalidTapInFirstTutorial();
    SetPageGuide(Text::VIEWCOMMENT_ZinduTop);
    _btnLawText->SetCallback([] { UIDialogHolder::OpenWebViewFull(Table::eWebViewTable::SHOP_TRADE); });
    _pager->SetMarks({_pageGrid, _btnLeft, _btnRight});
  }

  // It opens on the draw that was chosen last.
  Task<> OnInit() {
    // If the request fails, the tabs are not connected and no page is made.
    if (!co_await netSeqZindaList::Ask()) co_return;
    int defaultTab = NormalDraws;
    for (const gdZinda& data : gdUserData::Zinda().Zinda) {
      if (!isListedDraw(data)) continue;
      if (!zinduList.contains(data.tab_type)) {
        Log::warning(formatText("the draw {0} stands on the unknown tab {1}", data.zinda_id, data.tab_type));
        continue;
      }
      if (data.zinda_id == gdOutGame::Instance()->Temp.ZindaId) {
        defaultTab = data.tab_type;
        // The size before push_back() is the index that this draw is about to get: with two draws
        // already on the tab, it becomes page 2, counted from 0.
        _defaultPage = static_cast<int>(zinduList[defaultTab].size());
      }
      zinduList[data.tab_type].push_back(data);
    }
    cmnUIUtility::CreatePrefab(Resource::ui_list_33, _pager->object());
    for (const auto& [toggle, type] : {std::pair(_btnNormal, NormalDraws), {_btnTicket, TicketDraws}}) {
      // Both toggles are switched off without a signal before anyone listens. The setValue(true)
      // after the loop is then a real change, and it is what calls ChangeList() for the first
      // time.
      toggle->setSilently(false);
      toggle->changed.subscribe(this, [this, type](bool on) {
        // The toggle that goes off reports a change too, and it must not fill the list with its
        // own draws.
        if (on) ChangeList(type);
      });
    }
    (defaultTab == NormalDraws ? _btnNormal : _btnTicket)->setValue(true);
  }

  void ChangeList(ZinduType type) {
    const auto& draws = zinduList[type];
    _pager->SetPages(static_cast<int>(draws.size()));
    for (int page = 0; const gdZinda& data : draws)
      _pager->PageObject(page++)->getOrAdd<UIZinduTopItem>()->SetData(data, onDraw);
    // The first call jumps to the page of the chosen draw, and later changes of tab start at page
    // 0.
    _pager->JumpTo(std::exchange(_defaultPage, 0));
  }
};
PART(UIZinduTop);

// ---- what happens

// Blurs the screen while a draw is under way, and keeps it out of reach.
class UILock : public UIModalBase {
 public:
  // The returned token owns the lock: dropping it, or letting it go out of scope, destroys the
  // object and with it the blur.
  static Token Hold() {
    const auto object = SceneObject::create("UILock", UIModalBackground::Place());
    object->add<UILock>();
    return Token([object] { object->destroy(); });
  }

 private:
  void OnCreate() override { Push(); }
  // Held as a member, so the screen can be touched again when the lock object is destroyed.
  const Token noTouch_ = UIDialogHolder::lockScreen();
};

class UIZinduTopView : public UIView {
  Ref<UIZinduTop> top_;

  // Takes the id of the draw from the link data, for OnInit() to find its tab and page. The link
  // data is cleared so that a later opening does not use it again.
  void OnAwake() override {
    auto& link = gsURLScheme::Instance()->TransInfo;
    gdOutGame::Instance()->Temp.ZindaId = static_cast<std::uint16_t>(link.GetOption1_ULong());
    link.ClearOptionInfo();
    gsTutorial::InvalidTapInFirstTutorial();
  }

  void OnStart() override {
    top_ = Show<UIZinduTop>(Resource::ui_zindu_top);
    // Set before OnInit() is started, since the pages take their copy of it there.
    top_->onDraw = [this](const Offer& offer) { runAlone(ZinduStart(offer)); };
    run(top_->OnInit());
    gsTutorial::CheckToPlayFirstTutorialInPass(DrawLesson::eT_1STZindu);
    gsTutorial::CheckToPlayFirstTutorialInPass(DrawLesson::eT_1STZinduReview);
  }

  bool IsChangeRefused() const override { return isBusy(); }

  // Runs one purchase from the tap to the change of view. The lock is a local token, so each early
  // co_return releases it as well.
  Task<> ZinduStart(Offer offer) {
    Token lock = UILock::Hold();
    // The lock goes first, so that the message does not open while the screen is still held.
    const auto refuse = [&](int dialog) {
      lock.drop();
      UIDialogHolder::Open(dialog);
    };
    if (isDrawOver(offer.zinda)) co_return refuse(Dialog::ZINDU_OVERTIME);
    if (gsTutorial::IsFirstTutorial())
      co_await until(
          [] { return !gsTutorial::IsPlay(); });  // the step of the reply follows that of the script
    else if (co_await UIZinduDialog::Open(offer) != UIZinduDialog::Buy)
      co_return;
    if (DrawRules::Balance(offer.zinda) < offer.cost())
      co_return refuse(DrawRules::CostsDia(offer.zinda) ? Dialog::DIA_SHORTAGE : Dialog::TICKET_SHORTAGE);
    // Asked a second time because the dialog can stay open past the end of the draw.
    if (isDrawOver(offer.zinda)) co_return refuse(Dialog::ZINDU_OVERTIME);

    gdOutGame::Instance()->Temp.ZindaId = offer.zinda.zinda_id;
    const ZindaResultRequestBody request{offer.zinda.zinda_id, offer.user.buy_type,
                                         static_cast<std::uint16_t>(offer.user.buy_cnt + 1), offer.user.step};
    if (!co_await netSeqZindaResult::Ask(request)) co_return;
    // The tutorial advances only after the server has answered with success.
    gsTutorial::UpdateFirstTutorialStep(DrawLesson::eT_1STZinduExecution);

    // The screen is covered before the page and the headers vanish, so the player does not see
    // them go.
    co_await bsFadeManager::Fade(false);
    top_->SetActive(false);
    const Token noHeader = Holder()->hideHeaders();
    const gdUserDataZinda& drawn = gdUserData::Zinda();
    // Captures the local lock by reference. This holds because the task waits for the animation,
    // which may call it early to free the screen. If it does not, the lock ends with the task.
    const std::function<void()> unlock = [&] { lock.drop(); };
    co_await UIZinduAnimation::StartAnim(drawn.Direction.value_or(gdZindaDirection()), drawn.UnitList,
                                         unlock);
    // The task is still running here, and IsChangeRefused() answers with isBusy().
    Holder()->ChangeViewSoon(View::UIZinduResult);
  }
};
PART(UIZinduTopView);

}  // namespace
