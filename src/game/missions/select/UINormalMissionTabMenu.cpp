/*
 * Runs the panel beside the mission map, with one tab for areas and one for the stages of the
 * chosen area. Show fills the lists and picks the tab; a tab turned on by a tap slides the pages,
 * and rest settles them afterwards. A tapped area is handed out through onArea, while a tapped
 * stage is written to gdOutGame's Temp and opens the mission list. The lists are copies made at
 * Init, so rows look their node up in the tables again and hide if it is gone.
 */
#include "game/missions/select/UINormalMissionTabMenu.h"

#include "app/bsServerTime.h"
#include "data/gdOutGame.h"
#include "game/Screens.h"
#include "game/missions/tree/MissionTree.h"
#include "ui/list/UIListBase.h"

namespace {

constexpr int toAreas = 10;  // the group of tweens

// Empty while the end is far.
std::string remainingText(TimeSpan left) {
  // The parts are cut, not rounded: 1 day 23 hours reads as 1 day. Less than a second, or an end
  // already past, gives the dashes.
  if (left.dayPart() >= 100) return {};
  if (left.dayPart() >= 1) return formatText("{0}日", left.dayPart());
  if (left.hourPart() >= 1) return formatText("{0}時間", left.hourPart());
  return left.totalSeconds() >= 1 ? formatText("{0}分", left.minutePart()) : "--分";
}

// ---- the rows

struct UIMissionNodeRow : UIBase {
  // Left unbound here, because the prefabs differ; the derived rows bind them to their own paths
  // in their constructors.
  Get<Label> labelName;
  Get<SceneObject> spriteComplete, spriteClear, spriteNew;

  void show(auto node) {
    SetActive(node.Master() != nullptr);
    // Nothing below may be asked of a node without a table row, so the row is hidden and left as
    // it was.
    if (!node.Master()) return;
    labelName->setText(node.Master()->name);
    spriteComplete->setActive(node.IsComplete());
    // A complete node may also count as clear; the better mark replaces the other.
    spriteClear->setActive(node.IsClear() && !node.IsComplete());
    spriteNew->setActive(node.IsNew());
  }
};

struct UINormalMissionStageListAreaButton : UIMissionNodeRow {
  Get<Label> labelAto{this, "area/label_ato"};
  Get<Label> labelPeriod{this, "area/label_period"};
  gdOutGameMissionArea _area;

  UINormalMissionStageListAreaButton() {
    labelName.bind(this, "area/area_name");
    spriteComplete.bind(this, "area/status_complete");
    spriteClear.bind(this, "area/status_clear");
    spriteNew.bind(this, "area/status_new");
  }

  void InitListButton(gdOutGameMissionArea area) {
    // The area is kept as well as shown, because UpdateTimer needs it at every update.
    show(_area = area);
    UpdateTimer();
  }
  void OnUpdate() override { UpdateTimer(); }

  void UpdateTimer() {
    // An area without an end date, or one no longer in the tables, gives no end; the text is then
    // empty and the label in front of it is hidden too.
    const auto end = _area.Master() ? _area.Master()->disp_ed_date.time() : std::nullopt;
    labelPeriod->setText(end ? remainingText(*end - bsServerTime::get().GetDataTimeNow()) : "");
    labelAto->object()->setActive(!labelPeriod->text().empty());
  }
};

struct UINormalMissionAreaListButton : UINormalMissionStageListAreaButton {
  void SetCallback(UICommonButton::OnTap tap) {
    object()->find("area")->getOrAdd<UICommonButton>()->SetCallback(std::move(tap));
  }
};

struct UINormalMissionStageListButton : UIMissionNodeRow {
  Add<UICommonButton> buttonStageListButton{this, "stage"};

  UINormalMissionStageListButton() {
    labelName.bind(this, "stage/stage_name");
    spriteComplete.bind(this, "stage/status_complete");
    spriteClear.bind(this, "stage/status_clear");
    spriteNew.bind(this, "stage/status_new");
  }

  void InitListButton(gdOutGameMissionStage stage) {
    show(stage);
    buttonStageListButton->SetCallback([stage] { OnClickStageListButton(stage); });
  }

  static void OnClickStageListButton(gdOutGameMissionStage stage) {
    // Checked at the tap, since a stage may end while its row is on the screen.
    if (!stage.IsInSeason()) return void(UIDialogHolder::Open(Dialog::MISSION_JOIN_ERROR_DATE));
    gdOutGame::Instance()->Temp.stage = stage.id;
    // Drops the mission kept from another stage, so that the next view chooses one of this stage.
    gdOutGame::Instance()->Temp.mission = 0;
    ViewHolder()->ChangeView(View::UINormalMissionMissionSelectView);
  }
};

}  // namespace

// ---- the lists

struct UINormalMissionAreaList : UIListBase {
  std::vector<gdOutGameMissionArea> areaList;
  std::function<void(std::uint16_t area)> onTap;

  void Init() {
    // Must come before InitListData, because the row builder reads this vector by index.
    areaList = openNewestFirst(gdOutGameMissionArea::OfMode());
    InitListData(std::ssize(areaList));
  }

  void OnAwake() override {
    AddRow<UINormalMissionAreaListButton>(Resource::ui_list_17, "mission_area_list_{0:D3}",
                                          [this](auto& row, int index) {
                                            row.InitListButton(areaList[index]);
                                            // Takes the id by value: a later Init replaces
                                            // areaList, and an index or reference could then mean
                                            // another area.
                                            row.SetCallback([this, id = areaList[index].id] { onTap(id); });
                                          });
  }
};

// Its first row is the area's own.
struct UINormalMissionStageList : UIListBase {
  gdOutGameMissionArea area;
  std::vector<gdOutGameMissionStage> stageList;

  void Init(std::uint16_t areaID) {
    // Also makes this the chosen area in Temp, so filling the list is not without effect outside
    // it.
    area = {gdOutGame::Instance()->Temp.area = areaID};
    stageList = openNewestFirst(area.stages());
    // One more than the stages, for the header.
    InitListData(std::ssize(stageList) + 1);
  }

  void OnAwake() override {
    const auto header = gdOutGame::Instance()->IsNormalMission ? Resource::ui_list_20 : Resource::ui_list_23;
    AddRow<UINormalMissionStageListAreaButton>(header, "mission_stage_header",
                                               [this](auto& row, int) { row.InitListButton(area); });
    // Index 0 is the header, so stage row 1 shows stageList[0] and row names start at 001.
    AddRow<UINormalMissionStageListButton>(
        Resource::ui_list_18, "mission_stage_list_{0:D3}",
        [this](auto& row, int index) { row.InitListButton(stageList[index - 1]); });
    // The numbers follow the order of the AddRow calls above: 0 is the header, 1 a stage. Swapping
    // those calls would swap the prefabs.
    KindOf = [](int index) { return index == 0 ? 0 : 1; };
  }
};

// ---- the tabs

UINormalMissionTabMenu::UINormalMissionTabMenu() {
  tween.bind(this, "");
  buttonTabArea.bind(this, "tab/btn_area");
  buttonTabStage.bind(this, "tab/btn_stage");
  pageArea.bind(this, "area_list");
  noAreas.bind(this, "area_list/no_list");
  barArea.bind(this, "area_list/scrollbar_area");
  areaList.bind(this, "area_list/scrollview_area/area_tween_obj/Grid");
  pageStage.bind(this, "stage_list");
  barStage.bind(this, "stage_list/scrollbar_stage");
  stageList.bind(this, "stage_list/scrollview_stage/stage_tween_obj/Grid");
}

void UINormalMissionTabMenu::OnAwake() {
  tween->InitFromObject(object());
  areaList->onTap = [this](std::uint16_t area) { onArea(area); };
  for (const auto& toggle : {buttonTabArea, buttonTabStage})
    toggle->changed.subscribe(this, [this](bool on) {
      // Changing tabs turns one toggle off and the other on; answering only to the one turned on
      // gives a single slide.
      if (on) run(slide());
    });
}

void UINormalMissionTabMenu::Show(std::uint16_t areaID) {
  areaList->Init();
  noAreas->setActive(areaList->areaList.empty());
  if (areaID != 0) stageList->Init(areaID);
  // slide disables the toggles, so this also serves as the sign that one is running. The lists are
  // filled by now, and slide will settle the pages itself.
  if (!buttonTabArea->isEnabled()) return;  // it still slides

  buttonTabStage->object()->setActive(areaID != 0);
  const auto tab = areaID != 0 ? buttonTabStage : buttonTabArea;
  // With one toggle on, the panel is in use and the change may slide. With neither on, the tab is
  // set silently, so that the panel appears in place; for the areas the tween is put at its end,
  // as its start shows the stages.
  if (buttonTabArea->value() || buttonTabStage->value()) {
    tab->setValue(true);
  } else {  // the panel has just come
    tab->setSilently(true);
    if (areaID == 0) tween->ForceFinishValue(toAreas);
    rest();
  }
  onTab(areaID != 0);
}

Task<> UINormalMissionTabMenu::slide() {
  const bool isStageTab = buttonTabStage->value();
  for (const auto& toggle : {buttonTabArea, buttonTabStage}) toggle->setEnabled(false);
  // Both pages are in sight during the slide, so both must be active until rest hides the one that
  // was left.
  for (const auto& page : {pageArea, pageStage}) page->setActive(true);
  for (const auto& bar : {barArea, barStage}) bar->setActive(false);
  onTab(isStageTab);
  // One group of tweens serves both ways: forward leads to the areas, reverse back to the stages.
  tween->playOnce(toAreas, {}, isStageTab ? TweenDirection::Reverse : TweenDirection::Forward);
  co_await tween->end(toAreas);
  rest();
}

void UINormalMissionTabMenu::rest() {
  for (const auto& toggle : {buttonTabArea, buttonTabStage}) toggle->setEnabled(true);
  for (const auto& bar : {barArea, barStage}) bar->setActive(true);
  // Reads the toggles, so they must have their final values before rest is called.
  pageArea->setActive(buttonTabArea->value());
  pageStage->setActive(buttonTabStage->value());
}
