// The missions of the chosen stage: where one of them and its difficulty are chosen.
#include "data/gdOutGame.h"
#include "game/Screens.h"
#include "game/missions/rewards/RankLook.h"
#include "game/missions/select/MissionMapPicture.h"
#include "game/missions/select/UIMissionCondition.h"
#include "game/missions/select/UINormalMissionDetailDialog.h"
#include "ui/list/UIListBase.h"

namespace {

// This is a reference, so what is written through it changes the shared choice itself.
gdOutGameTemp& chosen() { return gdOutGame::Instance()->Temp; }

// ---- what is seen

struct UIMissionSelectButton : UIBase {
  Add<UICommonButton> _btn{this, ""};
  Add<UICommonButton> _detail{this, "btn01_s"};
  Add<UIMissionCondition> _condition{this, "conditions_text"};
  Get<SceneObject> _new{this, "status_new"};
  Get<SceneObject> _clear{this, "status_clear"};
  Get<SceneObject> _complete{this, "status_complete"};
  Get<SceneObject> _blackTF00{this, "black_out_1"};
  Get<SceneObject> _blackTF01{this, "black_out_2"};
  Get<SceneObject> _blackTF02{this, "mission_lock_label"};
  Get<SceneObject> _bgTF00{this, "background"};
  Get<SceneObject> _forcus0{this, "list_forcus"};
  Get<SceneObject> _forcus1{this, "focus_eff"};
  Get<Label> _name{this, "subwin/label_mission_name"};
  Get<Label> _btlCount{this, "subwin/num_00"};
  Get<Label> _bossLv{this, "subwin/num_01"};
  Get<SceneObject> _riskOn{this, "subwin/label_const_on"};
  Get<SceneObject> _riskOff{this, "subwin/label_const_off"};

  void SetData(gdOutGameMissionDifficult node, bool isForcus) {
    // A node without a table row hides the whole cell, and the rest of it is left as it was.
    SetActive(node.Master() != nullptr);
    if (!node.Master()) return;
    const auto& row = *node.Master();
    _name->setText(row.name);
    _btlCount->setText(std::to_string(row.wave));
    _bossLv->setText(
        std::to_string(node.difficult == EMissionDifficult::eNormal ? row.play_index : row.play_index_hard));
    _condition->SetData(node);
    _riskOff->setActive(node.Parent().Parent().Joins().empty());
    // Both labels come from one list, read two levels above the node, so exactly one of them is
    // on.
    _riskOn->setActive(!_riskOff->isActive());

    // Being clear belongs to this difficulty, being complete to the mission above it. Complete
    // takes the place of clear, so those two marks don't appear together, and a closed mission has
    // none of the three.
    const bool open = node.IsOpen(), complete = node.Parent().IsComplete();
    _new->setActive(open && node.IsNew());
    _clear->setActive(open && node.IsClear() && !complete);
    _complete->setActive(open && complete);
    _bgTF00->setActive(open);
    for (const auto& shade : {_blackTF00, _blackTF01, _blackTF02}) shade->setActive(!open);
    for (const auto& mark : {_forcus0, _forcus1}) mark->setActive(open && isForcus);
  }
};

struct UINormalMissionMissionSelect : UIListBase {
  Get<Picture> _bgTex{this, "map_clip/mapcut_1"};
  Add<UICommonButton> _enterBtn{this, "anchor_btn_bottom/btn_ok"};
  Add<UICommonButton> _normalBtn{this, "anchor_btn_top/diff_normal_btn"};
  Add<UICommonButton> _hardBtn{this, "anchor_btn_top/diff_hard_btn"};
  Get<Sprite> _rank{this, "rank_ic/rank"};
  Get<Sprite> _rank_waku{this, "rank_ic/waku"};
  Get<SceneObject> _clears{this, "rank_win"};
  Get<Label> _clearCnt{this, "rank_win/label_num"};
  Get<Label> _stageName{this, "stage_win/name"};
  Get<Label> _stageText{this, "stage_win/text"};
  std::vector<gdOutGameMissionSet> missionList;
  // What the enter button would start. chosen().mission can differ from it, as a tap on a cell
  // moves just this one and the button writes the other.
  gdOutGameMissionSet _forcus;

  UINormalMissionMissionSelect() { grid.bind(this, "nmission_list/scrollview/grid"); }

  void OnAwake() override {
    MissionMapPicture::ShowChosenArea(_bgTex);
    SetPageGuide(Text::VIEWCOMMENT_NormalMissionMissionSelect);
    const gdOutGameMissionStage stage{chosen().stage};
    if (stage.Master()) {
      _stageName->setText(stage.Master()->name);
      _stageText->setText(stage.Master()->description);
    }

    // The list has to be filled before InitListData, since the row callback takes its missions
    // from it by index.
    missionList = openNewestFirst(stage.missions());
    // The cells share one starting time, taken here, so their condition texts change together
    // whenever each cell was made.
    AddRow<UIMissionSelectButton>(
        Resource::ui_list_13, "button_{0:D3}", [this, since = Clock::get().gameTime()](auto& row, int index) {
          const auto node = missionList[index].at(chosen().difficult);
          row.SetData(node, node.id == _forcus.id);
          row._condition->Init([since] { return Clock::get().gameTime() - since; });
          // The mission is passed on without its difficulty; SetForcus looks that up anew, so a
          // change of difficulty keeps the same mission in focus.
          row._btn->SetCallback([this, node] { SetForcus(node.Parent()); });
          row._detail->SetCallback([node] { UINormalMissionDetailDialog::Open(node); });
        });
    InitListData(std::ssize(missionList));

    // The one that is shown names the difficulty of now.
    _normalBtn->SetCallback([this] { ChangeDifficult(EMissionDifficult::eHard); });
    _hardBtn->SetCallback([this] { ChangeDifficult(EMissionDifficult::eNormal); });
    _enterBtn->SetCallback([this] {
      // The choice is stored before the view changes, so it is there when the next view starts.
      chosen().mission = _forcus.id;
      ViewHolder()->ChangeView(gdOutGame::Instance()->IsNormalMission ? View::UINormalMissionPartySelectView
                                                                      : View::UIEventMissionPartySelectView);
    });

    // A mission chosen earlier is kept as long as it is open; otherwise the choice falls to
    // firstFocus.
    if (!gdOutGameMissionSet{chosen().mission}.IsOpen()) chosen().mission = firstFocus().id;
    _forcus = {chosen().mission};
    // _forcus must be set by now. ChangeDifficult hands it to SetForcus, which resets the list, so
    // that cells set up by InitListData before there was a focus get their mark.
    ChangeDifficult(chosen().difficult);
  }

  // What the decide button would start has to be seen, also when it is one of the oldest.
  void scrollToFocus() {
    const auto focus = std::ranges::find(missionList, _forcus.id, &gdOutGameMissionSet::id);
    if (focus == missionList.end()) return;
    // This is the lower edge of the cell in focus. The third cell, at a height of 100, ends at
    // 300; in a window of 250 the list goes to 50, which puts that cell at the bottom of the
    // window.
    const float bottom = static_cast<float>(focus - missionList.begin() + 1) * grid->cellHeight;
    SetScrollPosition(bottom - scrollEx()->window().height);
  }

  // Takes the first mission in the list that is open at the chosen difficulty. If there is none it
  // gives the first of all, for which SetForcus turns the enter button off, and for an empty list
  // a default one.
  gdOutGameMissionSet firstFocus() const {
    for (const auto mission : missionList)
      if (mission.at(chosen().difficult).IsOpen()) return mission;
    return missionList.empty() ? gdOutGameMissionSet{} : missionList.front();
  }

  void ChangeDifficult(std::uint8_t next) {
    // The difficulty is written first, because SetForcus and the row callback both read it from
    // here.
    chosen().difficult = next;
    _normalBtn->SetActive(next == EMissionDifficult::eNormal);
    _hardBtn->SetActive(next == EMissionDifficult::eHard);
    SetForcus(_forcus);
  }

  void SetForcus(gdOutGameMissionSet target) {
    // The focus is stored before the list is reset, as the cells compare their own mission with it
    // to show their marks.
    _forcus = target;
    ResetListData();
    const auto node = target.at(chosen().difficult);
    // The focus can rest on a mission that is closed at this difficulty, for example after a
    // switch to hard. It then can't be entered, and its clears and rank are hidden.
    const bool isCursor = node.IsOpen();
    _enterBtn->setEnabled(isCursor);
    _clears->setActive(isCursor);
    _clearCnt->setText(isCursor ? std::to_string(node.ClearCnt()) : "");

    // A closed mission counts as eRankN, which hides both sprites. Their names are set all the
    // same.
    const std::uint32_t best = isCursor ? node.MaxClearRank() : EMissionClearRank::eRankN;
    for (const auto& sprite : {_rank, _rank_waku})
      sprite->object()->setActive(best != EMissionClearRank::eRankN);
    _rank->setSpriteName(RankLook::of(best).letter);
    _rank_waku->setSpriteName(RankLook::of(best).frame);
  }
};
PART(UINormalMissionMissionSelect);

// ---- the way back: to the map that it came from, or to a new one after a battle

class UIMissionSelectViewBase : public UIView {
  virtual bool isEvent() const = 0;

  gdOutGameMissionSet marked_;  // when it was left, decided or not
  Ref<UINormalMissionMissionSelect> list() const {
    return Loaded(Resource::ui_normal_mission_misssion_serect)->get<UINormalMissionMissionSelect>();
  }

  void OnStart() override {
    UIView::OnStart();
    // The list has made its own choice by the time it gets here; a mission marked when the view
    // was left replaces it if that is still open. The scrolling comes last, when the focus is
    // settled.
    if (marked_.IsOpen()) list()->SetForcus(marked_);
    list()->scrollToFocus();
  }
  void OnViewChange(int) override { marked_ = list()->_forcus; }

  BackMode BackButtonMode() const override { return BackMode::Original; }
  void OnBackButtonMethod() override {
    const int map = isEvent() ? View::UIEventMissionView : View::UINormalMissionView;
    if (const auto last = Holder()->PeekViewHistory(); last && last->ViewId() == map)
      Holder()->BackView();
    else
      Holder()->ChangeView(map);
  }
};

class UINormalMissionMissionSelectView : public UIMissionSelectViewBase {
  // This view can also stand for an event mission, so it asks for the mode at each call, and the
  // back button then leads to the map of that mode.
  bool isEvent() const override { return !gdOutGame::Instance()->IsNormalMission; }
};
PART(UINormalMissionMissionSelectView);

class UIEventMissionMissionSelectView : public UIMissionSelectViewBase {
  bool isEvent() const override { return true; }
};
PART(UIEventMissionMissionSelectView);

}  // namespace
