// How the guild's latest battle has ended: the gauges fall, then come the verdict and what it has brought.
#include "app/CCountUp.h"
#include "data/gdUserDataGuild.h"
#include "data/gdUserGeneral.h"
#include "engine/base/Clock.h"
#include "engine/touch/Slider.h"
#include "game/Screens.h"
#include "game/download/gsDownload.h"
#include "game/guild_battle/result/UIGvGResultMember.h"
#include "protocol/Guild.h"
#include "protocol/GuildBattle.h"
#include "protocol/StatusCode.h"
#include "ui/common/Skippable.h"
#include "ui/view/UICameraHolder.h"

namespace {

// ---- what is seen

// One of the two guilds.
struct UIGvGResultGuildInfo : UIBase {
  // The tween groups of the first command mark: Appear brings it in after the gauge has fallen,
  // Stay is its lasting state.
  enum Anim { Appear = 1, Stay = 2 };
  static constexpr float dispTime = 3;

  GvGResultGuildInfo DispData;
  // Set from outside while Effect() runs, which reads it before each frame's step.
  bool _effectFinish = false;
  Add<UITweenManager> tm_{this, ""};
  Get<Label> score_{this, "value"};
  Get<Slider> gage_{this, "guild_gage"};
  Get<Label> name_{this, "guild_name"};
  Get<Label> status_{this, "status_label"};
  Get<SceneObject> firstcmd_{this, "firstcommand"};
  Add<UICommonButton> btn_info_{this, "info/btn_info"};
  Get<Picture> face_{this, "info/btn_info/base/face_trim/face"};

  // Must come before Effect() or showEnd(), which work from the copy kept here. The gauge starts
  // full, and the face is that of the first member; a guild without members keeps the layout's
  // picture.
  void InitEffect(const GvGResultGuildInfo& guild) {
    DispData = guild;
    name_->setText(guild.Name);
    if (!guild.Member.empty()) UICameraHolder::Instance()->RequestIcon(face_, guild.Member.front().Icon);
    showLoss(0);
  }

  void SetAggregateMode() {
    score_->object()->setActive(false);
    status_->setText(gdTable::GetString(Text::GRESULT_AggregateScore));
  }

  // Counts the loss up over dispTime. With a war potential of 1000 and a damage of 400, the score
  // falls from 1000 to 600 in three seconds. FinishEffect() ends the count and leaves out the
  // mark's entrance, but a half second of waiting that has already begun runs to its end.
  Task<> Effect() {
    CCountUp damageCounter{.PeriodTime = dispTime, .Count = loss()};
    damageCounter.SetStartTime(0);
    for (; !_effectFinish && !damageCounter.IsFinish; co_await nextFrame())
      showLoss(damageCounter.GetCount());
    if (DispData.FirstCmd && !_effectFinish) {
      AppearEffect(Appear);
      co_await seconds(0.5);
    }
    showEnd();
  }
  void FinishEffect() { _effectFinish = true; }

  // Sets the final state without any count, so it serves both as the end of Effect() and for a
  // result that is shown at once.
  void showEnd() {
    showLoss(loss());
    if (DispData.FirstCmd) AppearEffect(Stay);
  }

 private:
  void AppearEffect(Anim group) {
    firstcmd_->setActive(true);
    tm_->InitFromObject(firstcmd_);
    tm_->playOnce(group);
  }
  // Damage can exceed the war potential. The cap keeps the unsigned subtraction in showLoss() from
  // wrapping: 1200 damage against 1000 counts as 1000 and leaves 0.
  std::uint64_t loss() const { return std::min(DispData.Damage, DispData.WarPotential); }
  void showLoss(std::uint64_t lost) {
    const std::uint64_t left = DispData.WarPotential - lost;
    score_->setText(std::to_string(left));
    // Nothing left means 0 without dividing, which also covers a guild whose war potential is 0.
    gage_->setValue(left ? static_cast<float>(left) / static_cast<float>(DispData.WarPotential) : 0);
  }
};

struct UIGvGResultMain : UIBase {
  using Info = GvGResultInfo;

  // A copy, because the presentation and the button callbacks read it long after the caller's
  // result is gone.
  Info DispData;
  Get<Label> title_guildname_{this, "page_guide_label"};
  Get<Sprite> result_font_{this, "result_title"};
  Get<Sprite> result_base_{this, "result_title/bg_pos"};
  Get<SceneObject> nocontest_{this, "result_title_nocontest"};
  Get<SceneObject> glory_{this, "glory"};
  Get<SceneObject> confetti_{this, "confetti"};
  Get<Label> status_label_{this, "status_label"};
  // The layout names the two sides the other way round.
  Add<UIGvGResultGuildInfo> ally_score_{this, "enemy_score"};
  Add<UIGvGResultGuildInfo> enemy_score_{this, "ally_score"};
  Get<SceneObject> vs_{this, "vs"};
  Get<SceneObject> waiting_{this, "waiting"};
  Get<SceneObject> reward_{this, "reward"};
  Get<Label> reward_status_{this, "reward/status_label"};
  Get<Label> gpoint_{this, "reward/point/value"};
  Get<Label> gcoin_{this, "reward/coin/value"};
  Get<Label> cticket_{this, "reward/ticket/value"};
  Add<UICommonButton> btn_history_{this, "battlelog_btn/btn_battlelog"};
  Add<UICommonButton> btn_record_{this, "score_btn/btn_score"};
  Add<UICommonButton> btn_guildhome_{this, "guildhome_btn/btn_guildhome"};

  // Only a normal result that is still unread is presented. In that case the buttons are set up at
  // the end of Present(); each other form is complete at once, buttons included.
  void Show(const Info& result, bool AlreadyRead) {
    DispData = result;
    title_guildname_->setText(result.Ally.Name);
    ally_score_->InitEffect(result.Ally);
    enemy_score_->InitEffect(result.Enemy);
    if (result.ResultMode == Info::RME_Normal && !AlreadyRead) {
      run(Present());
      return;
    }
    // What is neither an aggregate nor a preparation gets the finish form, and so does a normal
    // result that was already read.
    result.ResultMode == Info::RME_Aggregate     ? SetAggregateForm()
    : result.ResultMode == Info::RME_Preparation ? SetPreparationForm()
                                                 : SetFinishForm();
    SetButton();
  }

 private:
  // ---- the presentation
  Task<> Present() {
    // Lives in this coroutine, which awaits both waits that hold a reference to it, so it outlasts
    // them.
    bool isTapped = false;
    const auto tapped = [&] { isTapped = true; };

    // A skip sets the flag on both sides. During the first second, before the effects have
    // started, it still counts: they then go straight to their end.
    co_await skippable(GageEffect(), [this] { ally_score_->FinishEffect(), enemy_score_->FinishEffect(); });

    gsSound::PlaySE(SE::SE_RESULTS);
    SetResultPanel();
    // The confetti belongs to the presentation alone; SetFinishForm() shows a win again without
    // it.
    confetti_->setActive(DispData.GuildResult == Info::GRE_Win);
    co_await skippable(ResultWait(isTapped), tapped);

    // Without this reset, the tap that cut the verdict short would cut the reward count short as
    // well.
    isTapped = false;
    co_await skippable(RewardWait(isTapped), tapped);
    // The count may have been stopped halfway, so the full amounts are written once more.
    showRewards(DispData.GuildPoint, DispData.GuildCoin, DispData.CardTicket);
    SetButton();
  }

  Task<> GageEffect() {
    co_await seconds(1);
    // Both gauges fall at the same time, and the wait lasts for the slower one: a side with the
    // first command takes half a second longer.
    const Running ours = run(ally_score_->Effect()), theirs = run(enemy_score_->Effect());
    co_await until([&] { return ours.finished() && theirs.finished(); });
  }

  static Task<> ResultWait(const bool& isTapped) {
    const double end = Clock::get().realTime() + 1;
    co_await until([&] { return isTapped || Clock::get().realTime() >= end; });
  }

  // The three counts overlap: points run from 0 to 0.2 seconds, coins from 0.1 to 0.3, tickets
  // from 0.2 to 0.4. The loop goes on to 0.5, so the last has time to finish.
  Task<> RewardWait(const bool& isTapped) {
    const double start = Clock::get().realTime();
    CCountUp points{start, 0.2f, 0, DispData.GuildPoint}, coins{start + 0.1, 0.2f, 0, DispData.GuildCoin},
        tickets{start + 0.2, 0.2f, 0, DispData.CardTicket};
    for (; !isTapped && Clock::get().realTime() < start + 0.5; co_await nextFrame()) {
      gsSound::PlaySE(SE::SE_GAGE_COUNT_UP);
      showRewards(points.GetCount(true), coins.GetCount(true), tickets.GetCount(true));
    }
  }

  // ---- the forms
  void SetFinishForm() {
    ally_score_->showEnd();
    enemy_score_->showEnd();
    SetResultPanel();
    showRewards(DispData.GuildPoint, DispData.GuildCoin, DispData.CardTicket);
  }

  void SetAggregateForm() {
    ally_score_->SetAggregateMode();
    enemy_score_->SetAggregateMode();
    showStatus(Text::GRESULT_AggregateTitle, Text::GRESULT_AggregateBody);
  }

  // There is no battle to show, so both sides and the sign between them give way to the waiting
  // picture.
  void SetPreparationForm() {
    for (const auto& side : {ally_score_, enemy_score_}) side->SetActive(false);
    vs_->setActive(false);
    waiting_->setActive(true);
    showStatus(Text::GRESULT_PreparationTitle, Text::GRESULT_PreparationBody);
  }

  // On no contest the sprites of a defeat are set too, but they are not seen: the title is hidden
  // along with its base, which lies beneath it in the layout, and the no contest title takes its
  // place.
  void SetResultPanel() {
    const bool won = DispData.GuildResult == Info::GRE_Win,
               noContest = DispData.GuildResult == Info::GRE_NoContest;
    result_font_->setSpriteName(won ? "result_title_00" : "result_title_01");
    result_base_->setSpriteName(won ? "bg_result_00" : "bg_result_01");
    result_font_->object()->setActive(!noContest);
    nocontest_->setActive(noContest);
    glory_->setActive(won);
  }

  void showRewards(std::uint64_t points, std::uint64_t coins, std::uint64_t tickets) {
    gpoint_->setText(std::to_string(points));
    gcoin_->setText(std::to_string(coins));
    cticket_->setText(std::to_string(tickets));
  }

  // Uses the reward panel for a message: its amounts and titles are hidden, and its status label
  // carries the body text.
  void showStatus(int title, int body) {
    status_label_->setText(gdTable::GetString(title));
    reward_status_->setText(gdTable::GetString(body));
    for (const char* part : {"title_1", "title_2", "point", "coin", "ticket"})
      reward_->find(part)->setActive(false);
    reward_->find("watcher")->setActive(true);
  }

  void SetButton() {
    const auto leadsTo = [](Ref<UICommonButton> button, int view, bool isEnabled) {
      button->setEnabled(isEnabled);
      button->SetCallback([view] { ViewHolder()->ChangeView(view); });
    };
    // The log can be opened for any result but a preparation, the record only for a normal one.
    leadsTo(btn_history_, View::UIGvGResultBattleLogView, DispData.ResultMode != Info::RME_Preparation);
    leadsTo(btn_record_, View::UIGvGRecordView, DispData.ResultMode == Info::RME_Normal);
    leadsTo(btn_guildhome_, View::UIGuildHomeView, true);
    ally_score_->btn_info_->SetCallback([this] { OpenGuildMember(DispData.Ally); });
    enemy_score_->btn_info_->SetCallback([this] { OpenGuildMember(DispData.Enemy); });
    // An enemy played by the computer has no member list to open.
    enemy_score_->btn_info_->setEnabled(!DispData.CpuEnemy);
  }
};
PART(UIGvGResultMain);

// ---- what happens

// It lasts while the player goes to and fro between the result and the screens that it leads to.
struct ResultVisit {
  bool isSent = false;         // the result was fetched and shown
  bool isPreparation = false;  // the server has none
};

class UIGvGResultView : public UIView {
  static inline ResultVisit& visit = ClassWide::ofPlayer<ResultVisit>();

  // The screens that belong to a visit. Going to one of them or coming back from it keeps the
  // visit; a new screen reached from the result must be added here, or the result is fetched and
  // presented again on return.
  static bool CheckGvGResultGroup(int view) {
    return view == View::UIAvatarStatusView || view == View::UIGvGResultAvatarView ||
           view == View::UIGvGResultBattleLogView || view == View::UIGvGRecordView;
  }
  // The avatar details go as well, so the member window asks for them anew in the next visit.
  static void endVisit() {
    visit = {};
    gdUserData::Guild().ClearCachedAvatarDetail();
  }

  void OnStart() override {
    const Ref<UIView> before = Holder()->PeekViewHistory();
    // The history may be empty, hence the check for null. Anything but a return starts a new
    // visit.
    if (!IsFromTheBackButton() && !(before && CheckGvGResultGroup(before->ViewId()))) endVisit();
    // The result is still in the user data, so no request is needed within the same visit.
    if (visit.isSent) return StartDisplay();
    run(RequestBtlResult());
  }
  void OnViewChange(int nextViewId) override {
    if (!CheckGvGResultGroup(nextViewId)) endVisit();
  }
  BackMode BackButtonMode() const override { return BackMode::Original; }
  // Back leads to the guild's home, whatever screen came before.
  void OnBackButtonMethod() override { Holder()->ChangeView(View::UIGuildHomeView); }

  Task<> RequestBtlResult() {
    using namespace eStatusCodeTable;
    const gdUserDataGuild& guild = gdUserData::Guild();
    // If the player is not among the known members, the guild data are fetched first. The
    // reference above then shows the new data to the check of the guild's id below.
    if (!guild.IsGuildMember(gdUserData::General().PlayerId) && !co_await netSeqGuildHome::Ask())
      co_return Holder()->ChangeViewSoon(View::UIGuildHomeView);

    // This start value stands when there is no guild to ask about, so a player without one gets
    // the preparation form and not an error.
    int status = SC_NotFoundOwnGuild;
    if (guild.GuildId()) status = (co_await netSeqGuildBtl::Ask({guild.GuildId()})).StatusCode();
    visit.isPreparation = status == SC_NotFoundOwnGuild || status == SC_NotFoundBattleResult;
    // Only a real result needs downloads, and they are awaited before the display. A failure other
    // than the two above leads home.
    if (status == SC_OK)
      co_await OnDemandDownload();
    else if (!visit.isPreparation)
      co_return Holder()->ChangeViewSoon(View::UIGuildHomeView);
    StartDisplay();
    gsSound::PlaySE(SE::SE_UI_OPEN);
  }

  static Task<> OnDemandDownload() {
    gsDownload::Gather gather;
    gsDownload::UtilGatherAddUserDataGuild(gather);
    for (const gdGuildPlayer& player : gdUserData::Guild().BtlResult.MatchPlayers)
      gsDownload::UtilGatherAddGuildPlayer(gather, &player);
    return gsDownload::CheckAndDownload(gather);
  }

  void StartDisplay() {
    const GvGResultInfo dispData =
        visit.isPreparation ? GvGResultInfo()
                            : GvGResultInfo::Of(gdUserData::Guild(), gdUserData::General().PlayerId);
    // The exchange passes on whether the result was shown before and marks it as shown in one
    // step: the first display of a visit gets false and is presented, later ones get true.
    Show<UIGvGResultMain>(Resource::ui_gvg_result01)->Show(dispData, std::exchange(visit.isSent, true));
    if (dispData.NotHeld)
      UIDialogHolder::Open(Dialog::GVG_RESULT_NOCONTESTGAME,
                           {.center = [] { Holder()->ChangeViewSoon(View::UIGuildHomeView); }});
  }
};
PART(UIGvGResultView);

}  // namespace
