// What follows the battle of a mission: its result goes to the server, and is presented stage by stage.
#include "app/bs.h"
#include "app/bsApplication.h"
#include "data/gdOutGame.h"
#include "data/gdUserDataAvatar.h"
#include "engine/base/Random.h"
#include "game/Screens.h"
#include "game/header/UIHeaderRight.h"
#include "game/missions/result/ResultPanels.h"
#include "game/missions/result/SingleResultData.h"
#include "game/missions/result/UISingleResultRankDirection.h"
#include "game/missions/rewards/UISingleResultDialog.h"
#include "game/missions/rewards/UISingleResultList.h"
#include "game/missions/tree/MissionTree.h"
#include "game/missions/tree/gdOutGameNewMission.h"
#include "game/story/gsAdv.h"
#include "game/tutorial/gsTutorial.h"
#include "game/units/awakening/UIAutoSynthesisController.h"
#include "protocol/Mission.h"
#include "tables/ids/eIdTutorial.h"
#include "tables/ids/eSoundBGMTable.h"
#include "tables/ids/eStatusCodeTable.h"
#include "ui/common/Skippable.h"
#include "ui/dialog/WithMarkup.h"

namespace {

using Jingle = Table::eSoundBGMTable;
using Voice = Table::eID_UnitVoice;
using std::ranges::any_of;

constexpr float timeScoreCountUp = 3, timeShowScore = 3, timeExpCountUp = 1.5f;  // seconds

// ---- what is heard

Token playJingle(int id) {
  // The jingle lasts as long as the token: dropping it, or leaving the scope that holds it, stops
  // the sound.
  return Token([handle = gsSound::PlayJingle(id)] { gsSound::StopJingle(handle, 0); });
}

// The voices for cleared missions follow each other from S downwards: S is ClassS + 0, and A is
// ClassS + 1.
int voiceOfRank(std::uint32_t rank) {
  return rank == EMissionClearRank::eRankD ? Voice::MissionFail
                                           : Voice::ClassS + (EMissionClearRank::eRankS - rank);
}

void playAvatarVoice(const SingleResultData& data, int cue) {
  if (const gdAvatar* avatar = gdUserData::Avatar().GetAvatar(data.Avatar.Id))
    gsSound::PlayAvatarVoice(avatar->avatar_config.voice_set, cue);
}

// Chance chooses a companion; the next ones stand in for one who has no such words.
void PlayPartyVoice(const SingleResultData& data, int cue) {
  // A party of nothing but zeros means that no companion fought, so the avatar speaks instead.
  if (data.party == decltype(data.party){}) return playAvatarVoice(data, cue);
  // Starting at a random slot and wrapping round tries each slot once: with four slots and a start
  // of 2, the order is 2, 3, 0, 1. Empty slots are passed over, and if nobody has the words it
  // stays silent.
  const std::size_t slots = data.party.size(), first = Random::get().below(slots);
  for (std::size_t i = 0; i < slots; ++i) {
    const std::uint16_t unit_id = data.party[(first + i) % slots];
    if (unit_id && gsSound::PlayUnitVoice(unit_id, cue, false)) return;
  }
}

// ---- what is seen

struct UISingleResultBG : UIBase {
  Get<SceneObject> bg_{this, "Texture"};

  void SetBg(std::uint32_t res_id) {
    const auto place = cmnUIUtility::CreatePrefab(res_id, bg_);
    // The new prefab is put on this object's layer, so that it is drawn together with the rest of
    // the background.
    place->setLayerOfTree(object()->layer());
    place->getInChildren<Panel>()->setDepth(-2);  // behind the veil
  }
};
PART(UISingleResultBG);

struct UISingleResultMain : UIBase {
  Add<UICommonButton> btn_next_{this, "btn_next/btn00_m"};
  Get<Label> areaname_{this, "area_title/area_value"};
  Get<SceneObject> advice_{this, "advice"};
  Get<Label, 4> profits_{this, "profits/value_{0:D2}"};
  Add<UISingleResultRankDirection> rd_{this, "rank_direction"};
  Add<UISingleResultPlayerInfo> playerInfo_{this, "player_info"};
  Add<UISingleResultAvatarInfo> avatarInfo_{this, "avatar_info"};
  Add<UITweenManager> rankUp_{this, "rank_up"};
  Get<Label> newRank_{this, "rank_up/banner/text"};
  std::array<Ref<UISingleResultCharaInfo>, 4> charaInfos_;
  bool IsFinish = false;

  // Of those that are shown.
  std::vector<Ref<UISingleResultLV>> ofAvatar, ofUnits;
  // Entry i here and in ofUnits belongs to entry i of the data's Character list; StatusUp and
  // Inspiration depend on that.
  std::vector<Ref<UISingleResultIntimacy>> closeness;

  void OnAwake() override {
    addNumbered(*object(), "chara_info_{0:D2}", charaInfos_);
    gsTutorial::InvalidTapInFirstTutorial();
    btn_next_->SetCallback([this] { IsFinish = true; });
    // Hidden until nextButton() shows it, so the page can't be left in the middle of the
    // presentation.
    btn_next_->object()->setActive(false);
  }

  void InitData(const SingleResultData& data) {
    areaname_->setText(data.AreaName);
    advice_->setActive(data.AssessedRank == EMissionClearRank::eRankD);
    // The order is that of the labels: player, avatar, companions, closeness. Avatar and
    // companions gain the same experience, hence the repeated value.
    const std::uint32_t gains[] = {data.Got.player_exp, data.Got.unit_exp, data.Got.unit_exp,
                                   data.Got.friendly};
    for (std::size_t i = 0; i < profits_.size(); ++i) profits_[i]->setText(std::to_string(gains[i]));
    playerInfo_->Show(data.Player);
    playerInfo_->pl_name_->setText(data.Player.Name);
    // A score of 0, or the dash after a defeat, stands here until CountUpScore() writes the real
    // one.
    playerInfo_->pl_score_->setText(scoreText(data.AssessedRank, 0));
    avatarInfo_->Show(data.Avatar);
    // The avatar's own gauge must come first; CountUpExp recognises it by that position and gives
    // the others the skill blocks' gain.
    ofAvatar = {avatarInfo_->avLv_};
    for (const auto& line : showFirst(avatarInfo_->inchips_, data.Skill)) ofAvatar.push_back(line);
    for (const auto& panel : showFirst(charaInfos_, data.Character)) {
      ofUnits.push_back(panel->charaLv_);
      closeness.push_back(panel->charaIntimacy_);
    }
  }

  // Shows one panel for each record, hides the rest and returns those in use. There must not be
  // more records than panels, or the span would reach past the array; the data keep to this with
  // at most three skill blocks and four companions.
  template <class Panel, std::size_t N>
  static std::span<Ref<Panel>> showFirst(std::array<Ref<Panel>, N>& panels,
                                         const std::vector<srUnitInfoBase>& infos) {
    for (std::size_t i = 0; i < N; ++i)
      i < infos.size() ? panels[i]->Show(infos[i]) : panels[i]->SetActive(false);
    return std::span(panels).first(infos.size());
  }

  // A generic callable is needed because the closeness gauges are of another type than the level
  // gauges.
  void eachGauge(auto act) const {
    act(playerInfo_);
    std::ranges::for_each(ofAvatar, act);
    std::ranges::for_each(ofUnits, act);
    std::ranges::for_each(closeness, act);
  }

  // Starts all gauges together and ends when the last one stops. The gains have to be those from
  // which the bars were computed, or a gauge would run out of bars or stop short.
  Task<> CountUpExp(rules::MissionGains got) {
    playerInfo_->StartCountUp(got.player_exp, timeExpCountUp);
    for (const auto& gauge : ofAvatar)
      gauge->StartCountUp(gauge == ofAvatar[0] ? got.unit_exp : got.skillblock_exp, timeExpCountUp);
    for (const auto& gauge : ofUnits) gauge->StartCountUp(got.unit_exp, timeExpCountUp);
    for (const auto& gauge : closeness) gauge->StartCountUp(got.friendly, timeExpCountUp);
    co_await until([this] {
      bool isCounting = false;
      eachGauge([&](auto& gauge) { isCounting |= gauge->IsCountUp(); });
      return !isCounting;
    });
  }

  void SetFinalForm() {
    // Each gauge jumps to its end, so the level and closeness checks that follow a skipped count
    // see the final values.
    eachGauge([](auto& gauge) { gauge->SetFinalForm(); });
  }

  Task<> CelebrateRank() {
    // The gauge has already finished counting, so Lv() is the new rank.
    newRank_->setText(std::to_string(playerInfo_->Lv()));
    // The banner is switched on before its tweens are collected and played, and is hidden again
    // once they end.
    rankUp_->object()->setActive(true);
    rankUp_->InitFromObject(rankUp_->object());
    rankUp_->playOnce(0);
    co_await rankUp_->end(0);
    rankUp_->object()->setActive(false);
  }
};
PART(UISingleResultMain);

// ---- what happens

class UISingleResultView : public UIView {
  CCalcSingleResultScore resultInfo;
  SingleResultData dispData;
  Ref<UISingleResultMain> main;

  void OnAwake() override {
    const auto& battle = btl::BattlePrepare::I().singleBattleResult;
    resultInfo = CCalcSingleResultScore(battle);
    // Copied here, before the request is sent, because the reply will change the levels and
    // closeness from which the counts start.
    dispData = SingleResultData(battle, resultInfo);
  }

  void OnStart() override {
    Keep(bs::App->PushApplicationBack([] {}));  // leaving early would keep a paid battle for resuming
    // Kept tokens last as long as the view, so polling resumes when it goes.
    Keep(pausePolls());
    Keep(Holder()->hideHeaders());
    Show<UISingleResultBG>(Resource::ui_single_result_bg)->SetBg(resultInfo.GetBgResourceId());
    // Coming here with the back button, or without a mission, leads to the map at once; no result
    // is sent.
    if (IsFromTheBackButton() || resultInfo.request.mission_id == 0) return leaveFor(mapView());
    run(SeqMissionResult());
  }

  static Token pausePolls() {
    const auto right = UIHeaderRight::GetUIHeaderRight();
    right->SetIntervaStop(true);
    return Token([right] { right->SetIntervaStop(false); });
  }

  Task<> SeqMissionResult() {
    // Nothing is presented until the server has answered, as the rewards come from its reply.
    const auto reply = co_await netSeqMissionResult::Ask(resultInfo.request);
    // After a failed request the suspended battle's data are kept. SC_CheatedMission is the
    // exception: the data are cleared below, no result is shown, and the mission counts as not
    // cleared.
    if (!reply && reply.StatusCode() != eStatusCodeTable::SC_CheatedMission) co_return leaveFor(mapView());
    gdUserData::ClearSuspendData();
    if (reply && isWorthShowing()) {
      // Has to stay between the reply and the presentation: earlier there are no rewards to read,
      // and later the pages would miss them.
      dispData.addRewards();
      co_await present();
    }
    // A defeat in the first tutorial's battle leads to a short lesson before the view is left.
    if (gsTutorial::IsFirstTutorial() && !resultInfo.MissionClear) co_await beginAnew();
    leaveFor(nextView(reply && resultInfo.MissionClear));
  }

  // In the first tutorial the screen takes no taps, unless the step for it follows.
  bool isWorthShowing() const {
    // Outside the first tutorial one won wave is enough, so a defeat after some progress still has
    // its page.
    if (!gsTutorial::IsFirstTutorial()) return !resultInfo.wonWaves.empty();
    return resultInfo.MissionClear && gsTutorial::CheckStartUpFirstTutorial(Table::eIdTutorial::eT_1STResult);
  }

  // The stages run strictly one after the other, and later ones build on earlier ones: StatusUp
  // reads the finished gauges, and Inspiration uses the panels that InitData put in order.
  Task<> present() {
    main = Show<UISingleResultMain>(Resource::ui_single_result01);
    gsSound::PlaySE(SE::SE_RESULTS);
    main->InitData(dispData);
    co_await CountUpScore();
    co_await RewardRank();
    co_await GotExp();
    // Skipping doesn't leave the gauges halfway: they are set to their final values before the
    // next stage looks at them.
    co_await skippable(main->CountUpExp(dispData.Got), [this] { main->SetFinalForm(); });
    co_await StatusUp();
    co_await Inspiration();
    co_await nextButton();
    // The first line is a heading that is there without any awards, so the page opens only from
    // the second line on.
    if (dispData.AllAwardList.size() > 1) co_await rewardPage();
    co_await UIAutoSynthesisController::Play({.FadeOutAfter = [this] {
      for (const auto id : {Resource::ui_single_result02, Resource::ui_single_result_bg})
        Loaded(id)->setActive(false);
    }});
  }

  Task<> CountUpScore() {
    // The blur lasts until this function ends, so the page becomes sharp again after the stamp has
    // moved to its place.
    const Token blur = UIModalBackground::Instance()->Blur();
    const auto direction = main->rd_;
    direction->Show(dispData);
    co_await skippable(direction->Count(timeScoreCountUp), [direction] { direction->FinalForm(); });
    // Spoken after the count, so that the voice doesn't give the rank away.
    PlayPartyVoice(dispData, voiceOfRank(dispData.AssessedRank));
    Token jingle = playJingle(Jingle::JG006_RESULT);
    co_await direction->Celebrate(timeShowScore);
    // Dropped here rather than at the end of the scope, so the jingle is over before the stamp
    // moves.
    jingle.drop();
    co_await direction->Move();
    main->playerInfo_->pl_score_->setText(scoreText(dispData.AssessedRank, dispData.AssessedScore));
  }

  Task<> RewardRank() {
    co_await realSeconds(1);
    if (dispData.ScoreRankAwardList.empty()) co_return;
    const auto dialog = UISingleResultDialog::Open(dispData.ScoreRankAwardList);
    // The reference turns empty when the dialog has gone, and that is the sign that it was closed.
    co_await until([dialog] { return !dialog; });
    gsSound::PlaySE(SE::SE_ITEM_GET);
  }

  static Task<> GotExp() {
    co_await realSeconds(0.5);
    const auto isTold = std::make_shared<bool>();  // the tutorial may outlast the view
    gsTutorial::CheckToPlayFirstTutorialInPass(Table::eIdTutorial::eT_1STResult,
                                               [isTold] { *isTold = true; });
    // The count waits for the callback, so a tutorial text is finished before the gauges move.
    co_await until([isTold] { return *isTold; });
  }

  Task<> StatusUp() {
    const auto wasUp = [](const auto& gauge) { return gauge->LvWasUp(); };
    const bool rankUp = wasUp(main->playerInfo_), avatarUp = any_of(main->ofAvatar, wasUp);
    // Declared outside the branch, so the jingle plays on through the voices and the rank-up
    // notice.
    Token jingle;
    if (rankUp || avatarUp || any_of(main->ofUnits, wasUp) ||
        any_of(main->closeness, [](const auto& gauge) { return gauge->WasMax(); })) {
      jingle = playJingle(Jingle::JG001_LEVEL_RANK_UP);
      // Player, avatar with skill blocks, and companions follow at intervals of 0.3 seconds. The
      // calls go to every gauge in the lists, not just to those that rose.
      main->playerInfo_->StartLvUp();
      co_await realSeconds(0.3);
      for (const auto& gauge : main->ofAvatar) gauge->StartLvUp();
      co_await realSeconds(0.3);
      for (const auto& gauge : main->ofUnits) gauge->StartLvUp();
      for (const auto& gauge : main->closeness) gauge->StartIntimacyMax();
    }

    // One voice at most: the player's new rank goes before a level of the avatar or its skill
    // blocks. Otherwise the first companion who rose and has the words speaks; the index links the
    // gauge with its record.
    if (rankUp || avatarUp)
      playAvatarVoice(dispData, rankUp ? Voice::RankUp : Voice::LevelUp);
    else
      for (std::size_t i = 0; i < main->ofUnits.size(); ++i)
        if (wasUp(main->ofUnits[i]) &&
            gsSound::PlayUnitVoice(dispData.Character[i].Id, Voice::LevelUp, false))
          break;
    co_await realSeconds(1);

    if (rankUp) {
      co_await main->CelebrateRank();
      // The banner has finished by now, and the text with the raised values is awaited before the
      // scene goes on.
      co_await UIDialogHolder::OpenVariable(rankUpNotice());
    }
    co_await realSeconds(0.5);
  }

  DialogReplaceText rankUpNotice() const {
    // Turns the array of five lines into five separate replacements for the dialog. Lines without
    // a change are empty strings and leave no gap, because each line break belongs to the line
    // after it.
    return std::apply(
        [](const auto&... line) {
          return DialogReplaceText(Dialog::SINGLE_RESULT_RANKUP1, {WithMarkup{line}...});
        },
        rankUpLines(dispData.Player.Rank.Level, main->playerInfo_->Lv()));
  }

  Task<> Inspiration() {
    const auto& units = dispData.Character;
    std::vector<std::size_t> inspired;
    // Indices are stored rather than records, since the same number finds both the record and its
    // closeness gauge.
    for (std::size_t i = 0; i < units.size(); ++i)
      if (units[i].HiramekiType != srUnitInfoBase::HTE_Non) inspired.push_back(i);
    if (inspired.empty()) co_return;

    // The three gears take 0.4, 0.6 and 1 second, two seconds in all. Successes and failures go
    // through them alike, so the outcome shows only at the end.
    static constexpr double secondsOfGear[] = {0.4, 0.6, 1};
    for (int gear = 0; gear < 3; ++gear) {
      for (const std::size_t i : inspired) main->closeness[i]->SetHirameki(gear);
      co_await realSeconds(secondsOfGear[gear]);
    }
    // Each gauge is reset here, and those that succeeded reveal the icon of the learnt block.
    for (const std::size_t i : inspired) main->closeness[i]->EndHirameki(units[i]);
    if (any_of(units, &srUnitInfoBase::SystemBlock))
      gsTutorial::CheckToPlaySceneByTutorialInPass_SystemBlock();
  }

  Task<> nextButton() {
    main->btn_next_->object()->setActive(true);
    // The button's callback sets the flag; it can't be set earlier by a tap, as the button was
    // hidden.
    co_await until([this] { return main->IsFinish; });
    main->btn_next_->object()->setActive(false);
  }

  Task<> rewardPage() {
    // The first page is hidden, not closed; its background stays for the list.
    main->SetActive(false);
    const auto list = Show<UISingleResultList>(Resource::ui_single_result02);
    list->WakeUpSingleResultList(dispData.AreaName, dispData.AssessedRank, dispData.Got.dovin,
                                 dispData.AllAwardList);
    co_await until([list] { return list->IsFinish; });
  }

  static Task<> beginAnew() {
    gsAdv lesson;
    lesson.Initialize("bbq/tu1st_battle_again.bbq");
    co_await lesson.Play();
  }

  // ---- where it leads

  static int mapView() {
    return gdOutGame::Instance()->IsNormalMission ? View::UINormalMissionView : View::UIEventMissionView;
  }

  // The checks go from the strongest to the weakest: a forced way home in the tutorial, then the
  // map after a first clear that opened a new stage or area, then the map if the stage or its
  // parent is closed. Otherwise the player returns to the stage's mission list.
  int nextView(bool isClear) const {
    using New = gdOutGameNewMission;
    if (gsTutorial::ForcedTransitionResult2Home()) return View::UIHomeView;
    const std::uint16_t mission = resultInfo.request.mission_id;
    const gdOutGameMissionStage stage{resultInfo.request.mission_stage_id};
    const bool isFirstClear = isClear && !New::CheckClearedMission(mission);
    if (isFirstClear && (New::CheckNewStage(mission, stage.id) || New::CheckNewArea(mission, stage.id)))
      return mapView();
    if (!stage.IsOpen() || !stage.Parent().IsOpen()) return mapView();

    gdOutGame& outGame = *gdOutGame::Instance();
    // The list view takes no arguments here; the stage and the mission to show are handed over
    // through Temp.
    outGame.Temp.stage = stage.id;
    outGame.Temp.mission = isFirstClear ? 0 : mission;  // without one the list shows the newest
    return outGame.IsNormalMission ? View::UINormalMissionMissionSelectView
                                   : View::UIEventMissionMissionSelectView;
  }

  static void leaveFor(int usualView) {
    // The tutorial may replace the usual destination with its own; without a wish of its own the
    // usual view stays.
    const int view = gsTutorial::Resume(usualView).value_or(usualView);
    if (view == 0) return;  // the first tutorial's battle is fought again
    Holder()->SetSystemFade(true);
    Holder()->ChangeViewSoon(view);
  }
};
PART(UISingleResultView);

}  // namespace
