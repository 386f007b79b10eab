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
  if (left.dayPart() >= 100) return {};
  if (left.dayPart() >= 1) return formatText("{0}日", left.dayPart());
  if (left.hourPart() >= 1) return formatText("{0}時間", left.hourPart());
  return left.totalSeconds() >= 1 ? formatText("{0}分", left.minutePart()) : "--分";
}

// ---- the rows

struct UIMissionNodeRow : UIBase {
  Ref<Label> labelName;
  Ref<SceneObject> spriteComplete, spriteClear, spriteNew;

  void show(auto node) {
    labelName->setText(node.Master()->name);
    spriteComplete->setActive(node.IsComplete());
    spriteClear->setActive(node.IsClear() && !node.IsComplete());
    spriteNew->setActive(node.IsNew());
  }
};

struct UINormalMissionStageListAreaButton : UIMissionNodeRow {
  Ref<Label> labelAto, labelPeriod;
  gdOutGameMissionArea _area;

  const Bindings& GetInitialData() const override {
    using Self = UINormalMissionStageListAreaButton;
    static const Bindings all{
        Bind::below("area"),
        Bind::get("area_name", &Self::labelName),
        Bind::get("status_complete", &Self::spriteComplete),
        Bind::get("status_clear", &Self::spriteClear),
        Bind::get("status_new", &Self::spriteNew),
        Bind::get("label_ato", &Self::labelAto),
        Bind::get("label_period", &Self::labelPeriod),
    };
    return all;
  }

  void InitListButton(gdOutGameMissionArea area) {
    show(_area = area);
    UpdateTimer();
  }
  void OnUpdate() override { UpdateTimer(); }

  void UpdateTimer() {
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
  Ref<UICommonButton> buttonStageListButton;

  const Bindings& GetInitialData() const override {
    using Self = UINormalMissionStageListButton;
    static const Bindings all{
        Bind::below("stage"),
        Bind::add("", &Self::buttonStageListButton),
        Bind::get("stage_name", &Self::labelName),
        Bind::get("status_complete", &Self::spriteComplete),
        Bind::get("status_clear", &Self::spriteClear),
        Bind::get("status_new", &Self::spriteNew),
    };
    return all;
  }

  void InitListButton(gdOutGameMissionStage stage) {
    show(stage);
    buttonStageListButton->SetCallback([stage] { OnClickStageListButton(stage); });
  }

  static void OnClickStageListButton(gdOutGameMissionStage stage) {
    if (!stage.IsInSeason()) return void(UIDialogHolder::Open(Dialog::MISSION_JOIN_ERROR_DATE));
    gdOutGame::Instance()->Temp.stage = stage.id;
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
    areaList = openNewestFirst(gdOutGameMissionArea::OfMode());
    InitListData(std::ssize(areaList));
  }

  void OnAwake() override {
    AddRow<UINormalMissionAreaListButton>(Resource::ui_list_17, "mission_area_list_{0:D3}",
                                          [this](auto& row, int index) {
                                            row.InitListButton(areaList[index]);
                                            row.SetCallback([this, id = areaList[index].id] { onTap(id); });
                                          });
  }
};

// Its first row is the area's own.
struct UINormalMissionStageList : UIListBase {
  gdOutGameMissionArea area;
  std::vector<gdOutGameMissionStage> stageList;

  void Init(std::uint16_t areaID) {
    area = {gdOutGame::Instance()->Temp.area = areaID};
    stageList = openNewestFirst(area.stages());
    InitListData(std::ssize(stageList) + 1);
  }

  void OnAwake() override {
    const auto header = gdOutGame::Instance()->IsNormalMission ? Resource::ui_list_20 : Resource::ui_list_23;
    AddRow<UINormalMissionStageListAreaButton>(header, "mission_stage_header",
                                               [this](auto& row, int) { row.InitListButton(area); });
    AddRow<UINormalMissionStageListButton>(
        Resource::ui_list_18, "mission_stage_list_{0:D3}",
        [this](auto& row, int index) { row.InitListButton(stageList[index - 1]); });
    KindOf = [](int index) { return index == 0 ? 0 : 1; };
  }
};

// ---- the tabs

const Bindings& UINormalMissionTabMenu::GetInitialData() const {
  using Self = UINormalMissionTabMenu;
  static const Bindings all{
      Bind::add("", &Self::tween),
      Bind::get("tab/btn_area", &Self::buttonTabArea),
      Bind::get("tab/btn_stage", &Self::buttonTabStage),
      Bind::get("area_list", &Self::pageArea),
      Bind::get("area_list/no_list", &Self::noAreas),
      Bind::get("area_list/scrollbar_area", &Self::barArea),
      Bind::add("area_list/scrollview_area/area_tween_obj/Grid", &Self::areaList),
      Bind::get("stage_list", &Self::pageStage),
      Bind::get("stage_list/scrollbar_stage", &Self::barStage),
      Bind::add("stage_list/scrollview_stage/stage_tween_obj/Grid", &Self::stageList),
  };
  return all;
}

void UINormalMissionTabMenu::OnAwake() {
  tween->InitFromObject(object());
  areaList->onTap = [this](std::uint16_t area) { onArea(area); };
  for (const auto& toggle : {buttonTabArea, buttonTabStage})
    toggle->changed.subscribe(this, [this](bool on) {
      if (on) run(slide());
    });
}

void UINormalMissionTabMenu::Show(std::uint16_t areaID) {
  areaList->Init();
  noAreas->setActive(areaList->areaList.empty());
  if (areaID != 0) stageList->Init(areaID);
  if (!buttonTabArea->isEnabled()) return;  // it still slides

  buttonTabStage->object()->setActive(areaID != 0);
  const auto tab = areaID != 0 ? buttonTabStage : buttonTabArea;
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
  for (const auto& page : {pageArea, pageStage}) page->setActive(true);
  for (const auto& bar : {barArea, barStage}) bar->setActive(false);
  onTab(isStageTab);
  tween->playOnce(toAreas, {}, isStageTab ? TweenDirection::Reverse : TweenDirection::Forward);
  co_await tween->end(toAreas);
  rest();
}

void UINormalMissionTabMenu::rest() {
  for (const auto& toggle : {buttonTabArea, buttonTabStage}) toggle->setEnabled(true);
  for (const auto& bar : {barArea, barStage}) bar->setActive(true);
  pageArea->setActive(buttonTabArea->value());
  pageStage->setActive(buttonTabStage->value());
}
