// Home: the harbour with its buildings, the companion who leads the party, and the day's login bonuses.
#include "app/bs.h"
#include "app/bsApplication.h"
#include "data/gdHome.h"
#include "data/gdOutGame.h"
#include "data/gdParty.h"
#include "data/gdUserDataGuild.h"
#include "data/gdUserGeneral.h"
#include "game/Screens.h"
#include "game/download/gsDownload.h"
#include "game/header/UIHeaderRight.h"
#include "game/home/UIGuide.h"
#include "game/home/UILoginBonus.h"
#include "game/home/UIScrollBanner.h"
#include "game/menus/Destinations.h"
#include "game/tutorial/gsTutorial.h"
#include "protocol/Account.h"
#include "tables/rows/M_LoginBonus.h"
#include "tables/rows/M_LoginBonusCB.h"
#include "tables/rows/M_LoginBonusCBReward.h"
#include "tables/rows/M_LoginBonusSP.h"
#include "tables/rows/M_LoginBonusSPReward.h"
#include "tables/rows/M_Unit.h"
#include "tables/rows/M_UnitResSet.h"
#include "ui/common/RewardCategory.h"
#include "ui/dialog/SelectGameEnd.h"

namespace {

// ---- the rules

const Table::M_UnitRow* leader() {
  // No active party or no leading unit gives nullptr. Callers must expect it: the status plate
  // hides itself and no picture is loaded.
  const gdUserDataParty& parties = gdUserData::Party();
  if (parties.ActivePartyId == 0 || parties.LeadingUnit() == 0) return nullptr;
  return gdTable::Instance()->Unit.Item(parties.LeadingUnit());
}

// A period's days are its rewards, in the order of their table.
BonusDispData periodOf(const gdUserGeneral::LoginInfo& login, std::string name, const auto& rewards,
                       auto periodId) {
  // The member pointer lets one function serve both reward tables, whose period columns have
  // different names. With bonus_id 3 just the rows of period 3 become days, and the login's count
  // tells how far the player has come in them.
  BonusDispData period{std::move(name), login.cnt};
  for (const auto& row : rewards)
    if (row.*periodId == login.bonus_id)
      period.DayList.push_back(
          {RewardCategory::GetIconResourceId(row.type, row.value), row.num, row.box_message});
  return period;
}

// Each kind of bonus is told of once after the server has granted it.
bool isNormalBonusDue() {
  // NormalLogin says that the bonus has been taken up for display. The gift box's number relies on
  // this check as well, so it must have no side effects.
  const auto& login = gdUserData::General().Login;
  return login.flag && login.bonus_id != 0 && !gdOutGame::Instance()->NormalLogin;
}

bool isAnyBonusDue() {
  // Each log has one taken flag for all its entries, so a single flagged login is enough to make
  // it due.
  const auto isDue = [](const auto& log, bool isTaken) {
    return !isTaken && std::ranges::any_of(log, &gdUserGeneral::LoginInfo::flag);
  };
  return isNormalBonusDue() || isDue(gdUserData::General().LoginSPLog, gdOutGame::Instance()->SpecialLogin) ||
         isDue(gdUserData::General().LoginCBLog, gdOutGame::Instance()->ComebackLogin);
}

std::optional<BonusDayData> takeNormalBonus() {
  if (!isNormalBonusDue()) return {};
  // Set before the row is looked up: if the table lacks it, the bonus counts as told all the same.
  // Otherwise it would stay due and welcome() would go round without end.
  gdOutGame::Instance()->NormalLogin = true;
  if (const auto* row = gdTable::Instance()->LoginBonus.Item(gdUserData::General().Login.bonus_id))
    return BonusDayData{RewardCategory::GetIconResourceId(RewardCategory::RC_Diamond, 0), row->num};
  Log::warning("対応する通常ログインボーナスはなし");
  return {};
}

std::vector<BonusDispData> takePeriodBonuses() {
  const gdTable& tables = *gdTable::Instance();
  const auto take = [](std::vector<gdUserGeneral::LoginInfo> log, bool& isTaken) {
    // An empty log leaves the flag alone, so that one which arrives later can still be shown. For
    // a log with entries the first call sets the flag and keeps them, the second finds it set and
    // returns nothing. The log is a copy; the player's data stays as it is.
    if (!log.empty() && std::exchange(isTaken, true)) log.clear();
    std::erase_if(log, [](auto& login) { return !login.flag; });
    return log;
  };
  std::vector<BonusDispData> due;
  for (const auto& login : take(gdUserData::General().LoginSPLog, gdOutGame::Instance()->SpecialLogin))
    if (const auto* row = tables.LoginBonusSP.Item(login.bonus_id))
      due.push_back(periodOf(login, row->name, tables.LoginBonusSPReward,
                             &Table::M_LoginBonusSPRewardRow::sp_loginbonus_id));
    else
      Log::warning("対応するスペシャルログインボーナスはなし");
  // These come after the special ones and share one title, as the text is not taken from their
  // row.
  for (const auto& login : take(gdUserData::General().LoginCBLog, gdOutGame::Instance()->ComebackLogin))
    if (tables.LoginBonusCB.Item(login.bonus_id))
      due.push_back(periodOf(login, gdTable::GetString(Text::LOGINBONUS_ComebackTitle),
                             tables.LoginBonusCBReward, &Table::M_LoginBonusCBRewardRow::cb_loginbonus_id));
    else
      Log::warning("対応するカムバックログインボーナスはなし");
  return due;
}

// ---- what is seen

struct UIHomeBG : UIBase {
  Get<SceneObject> eventShadow_{this, "Panel/area/bg_texture/bg_event_shadow"};
  Get<SceneObject> fire1_{this, "Panel/area/bg_texture/btn_arena/Background/fire (1)"};
  Get<SceneObject> fire2_{this, "Panel/area/bg_texture/btn_arena/Background/fire (2)"};
  Destinations buildings_;

  void OnAwake() override {
    buildings_ = Destinations(object(), Destinations::Harbour);
    buildings_.Lock();
    buildings_.SetNoticeDepth(4);
    buildings_.ShowBadges();
    UIHeaderRight::onPolled.subscribe(this, [this] { buildings_.ShowBadges(); });
    for (const auto& fire : {fire1_, fire2_}) fire->setActive(!gdOutGame::OpenArenas().empty());
    run(watchEvents());
  }

  Task<> watchEvents() {
    constexpr double checkInterval = 10;
    // The wait stands in the loop's last part, so the first check comes at once and the others 10
    // seconds apart. The shadow and the event's button change together.
    for (;; co_await realSeconds(checkInterval)) {
      eventShadow_->setActive(Destinations::CheckEventInSession());
      buildings_.To(View::UIEventMissionView)->SetActive(eventShadow_->isActive());
    }
  }
};
PART(UIHomeBG);

struct UIHomeCharaStatus : UIBase {
  Get<Label> labelNickname_{this, "anchor/chara_nickname"};
  Get<Sprite> statusIcon_{this, "anchor/status_icon"};
  Get<SceneObject> rarities_{this, "anchor/rarity"};

  void Show(const Table::M_UnitRow* unit) {
    constexpr const char* classes[] = {"cmn_ic_class_g", "cmn_ic_class_c", "cmn_ic_class_p"};
    SetActive(unit);
    if (!unit) return;
    labelNickname_->setText(unit->name1);
    // Child 0 is left as it is and counts as the first: a rarity of 3 shows children 1 and 2
    // beside it.
    for (int i = 1; i < rarities_->childCount(); ++i) rarities_->child(i)->setActive(i < unit->rarity);
    // A class beyond the three names hides the icon instead of reading past the array.
    statusIcon_->object()->setActive(unit->atk_attr < std::size(classes));
    if (unit->atk_attr < std::size(classes)) statusIcon_->setSpriteName(classes[unit->atk_attr]);
  }
};

struct UIHomeMain : UIBase {
  Add<UITweenManager> tm_{this, ""};
  Get<SceneObject> guildPlate_{this, "ui_home/left/guildname"};
  Get<Label> labelGuildName_{this, "ui_home/left/guildname/anchor/label_guild_name"};
  Get<Picture> texChara_{this, "ui_home/left/chara_clip/character"};
  Get<Picture> texShadow_{this, "ui_home/left/chara_clip/character_shadow"};
  Add<UIHomeCharaStatus> charaStatus_{this, "ui_home/left/character_status"};
  Add<UIScrollBanner> scrollBanner_{this, "ui_home/left/home_banner"};
  Add<UINoticeNormalButton> btnNews_{this, "ui_home/right/btn_news"};
  Add<UINoticeNormalButton> btnGift_{this, "ui_home/right/btn_gift_box"};
  Add<UIGuide> guide_{this, "ui_home/right/guide"};
  bool isGiftOnItsWay = false;  // its popup has been taken up, and its light hasn't arrived

  void OnAwake() override {
    constexpr int open = 0;
    tm_->InitFromObject(object());
    tm_->SetDelay(open, 0.1f);
    tm_->playOnce(open);

    btnNews_->SetNoticeDepth(53);
    btnNews_->SetCallback([] { ViewHolder()->ChangeView(View::UINewsView); });
    btnGift_->SetNoticeDepth(53);
    btnGift_->MaxNumber = 99;
    btnGift_->SetCallback([] { ViewHolder()->ChangeView(View::UIGiftBoxView); });
    UIHeaderRight::onPolled.subscribe(this, [this] { BaseIntervalCallback(); });
    // Fills the badges, ticker and banners from the data at hand, without waiting for the next
    // poll.
    BaseIntervalCallback();

    gdUserDataGuild& guild = gdUserData::Guild();
    guildPlate_->setActive(guild.GuildId() != 0);
    labelGuildName_->setText(guild.Name());
    guild.onNameChanged.subscribe(this, [this] { labelGuildName_->setText(gdUserData::Guild().Name()); });
    charaStatus_->Show(leader());
  }

  void BaseIntervalCallback() {
    btnNews_->SetNoticeExclamationMark(gdUserData::Home().NewsCount != 0);
    UpdateGiftBoxNum();
    guide_->UpdateGuideList();
    if (!gsTutorial::IsFirstTutorial()) scrollBanner_->UpdateBannerList();  // their pictures come after it
  }

  // The server counts today's gift before the player has seen it come.
  void UpdateGiftBoxNum() {
    // The condition counts as 0 or 1: with 5 gifts in the box and today's still to be shown, the
    // button says 4. isNormalBonusDue() covers the time until the popup is taken up,
    // isGiftOnItsWay the time from then until the light arrives.
    btnGift_->SetNoticeCount(gdUserData::Home().BoxCount - (isGiftOnItsWay || isNormalBonusDue()));
  }

  Task<> InitLeaderTexture_OnDemand() {
    // Sets the flag when the token ends, so leaving early without a leader or a picture row
    // releases the popups, too. welcome() waits for this flag and would otherwise never get on.
    Token releasesPopups([] { gdOutGame::Instance()->HomeOndemandAfter = true; });
    const auto* found = leader() ? gdTable::Instance()->UnitResSet.Item(leader()->unit_res_id) : nullptr;
    if (!found) co_return;
    const Table::M_UnitResSetRow look = *found;  // a reply may bring new tables meanwhile
    gsDownload::Gather gather;
    gsDownload::UtilGatherAddUserDataParty(gather);
    co_await gsDownload::CheckAndDownload(gather);
    // The popups need not wait for the picture as well, so they are released before it is loaded.
    releasesPopups.drop();

    const auto illust = co_await cmnUtilities::CreateResourceAsync(look.illust);
    for (const auto& picture : {texChara_, texShadow_}) {
      const auto figure = picture->object();
      picture->setTexture(illust);
      // Scale is given in thousandths and position in hundredths: 850 makes the figure 0.85 times
      // its size, 250 moves it by 2.5. Both build on the present values, so a second run on the
      // same objects would add up.
      figure->setScale(figure->scale() * (look.scale_home / 1000.f));
      figure->setPosition({figure->position().xy() + Vec2(look.pos_x_home, look.pos_y_home) * 0.01f, 0});
      figure->setActive(true);
    }
  }
};
PART(UIHomeMain);

// ---- what happens

class UIHomeView : public UIView {
  Ref<UIHomeMain> main_;
  bool NotifiedUnlock = false;  // all has been told

  void OnStart() override {
    constexpr int homeTutorial = 42;
    // Must come before the tasks below are started, as the leader's task sets the first flag and
    // welcome() reads it. A value left from an earlier visit would let the popups come before the
    // download.
    gdOutGame::Instance()->HomeOndemandAfter = NotifiedUnlock = false;
    Show<UIHomeBG>(Resource::ui_home_bg);
    main_ = Show<UIHomeMain>(Resource::ui_home);
    if (!gsTutorial::IsFirstTutorial())
      Keep(bs::App->PushApplicationBack([this] {
        // While there is still something to tell, the back key does nothing here, so the question
        // can't come up among the bonuses.
        if (NotifiedUnlock) SelectReturnTitle();
      }));
    run(main_->InitLeaderTexture_OnDemand());
    run(welcome());
    gsTutorial::CheckToPlayFirstTutorialInPass(homeTutorial, [] {
      // Asked again because the callback may come later, when the tutorial or the view's holder
      // can be gone.
      if (gsTutorial::IsFirstTutorial() && Holder()) Holder()->ChangeViewSoon(View::UITutorialDownloadView);
    });
  }

  Task<> welcome() {
    // What the server has granted is known from its reply, so the bonuses are looked at after it.
    co_await UIHeaderRight::WaitForFreshPoll();
    if (gsTutorial::IsFirstTutorial()) co_return;
    co_await until([] { return gdOutGame::Instance()->HomeOndemandAfter && CanShowLoginBonus(); });
    co_await LoginBonusEffect();
    // The card packs open with the first guild battle, of which only the record of deeds tells.
    if (!gsTutorial::IsLock(TLF_GuildHome) && gsTutorial::IsLock(TLF_ChangeCard))
      co_await netSeqPlayerPlay::Ask();
    gsTutorial::NoticeUnlockFunc();
    co_await until([] { return !gsTutorial::IsNotice(); });

    // A poll after midnight brings the next day's bonuses to a player who is here already.
    for (;;) {
      // The back key works during the wait alone. LoginBonusEffect() marks what it takes as told,
      // which makes the condition false again and lets the loop rest until a later reply brings
      // something new.
      NotifiedUnlock = true;
      co_await until([] { return isAnyBonusDue() && CanShowLoginBonus(); });
      NotifiedUnlock = false;
      co_await LoginBonusEffect();
    }
  }

  Task<> LoginBonusEffect() {
    // Nothing is awaited between taking the bonus and setting isGiftOnItsWay, so no poll can renew
    // the gift box's number in between and show the gift too early.
    const auto normal = takeNormalBonus();
    const auto periods = takePeriodBonuses();
    main_->isGiftOnItsWay = bool(normal);
    if (normal) co_await ShowLoginBonusNormal(*normal, GetGiftBoxPosition());
    // Cleared before the number is renewed, or the gift that has just arrived would still be left
    // out.
    main_->isGiftOnItsWay = false;
    main_->UpdateGiftBoxNum();
    for (const BonusDispData& period : periods) co_await ShowLoginBonus(period);
  }

  Vec2 GetGiftBoxPosition() const { return main_->btnGift_->object()->worldPosition().xy(); }
};
PART(UIHomeView);

}  // namespace
