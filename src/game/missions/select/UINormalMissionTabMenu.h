#pragma once
#include "engine/touch/Toggle.h"
#include "ui/UIBase.h"
#include "ui/widgets/UITweenManager.h"

struct UINormalMissionAreaList;
struct UINormalMissionStageList;

// The panel over the map: the open areas on one tab, the stages of one of them on the other.
class UINormalMissionTabMenu : public UIBase {
 public:
  UINormalMissionTabMenu();

  std::function<void(std::uint16_t area)> onArea;  // its row was tapped
  std::function<void(bool isStageTab)> onTab;

  void Show(std::uint16_t areaID);  // its stages; for 0 there is only the tab of the areas

  void OnAwake() override;

 private:
  Task<> slide();
  void rest();

  Add<UITweenManager> tween;
  Get<Toggle> buttonTabArea, buttonTabStage;
  Get<SceneObject> pageArea, noAreas, pageStage, barArea, barStage;
  Add<UINormalMissionAreaList> areaList;
  Add<UINormalMissionStageList> stageList;
};
