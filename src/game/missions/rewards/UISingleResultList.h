#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/missions/rewards/ResultAwardInfo.h"
#include "ui/list/UIListBase.h"

class UICommonButton;

// The last page of a result: all that the mission has given.
class UISingleResultList : public UIListBase {
 public:
  UISingleResultList();
  void WakeUpSingleResultList(const std::string& mission, std::uint32_t rank, std::uint32_t dovin,
                              std::vector<ResultAwardInfo2> lines);
  bool IsFinish = false;  // the player wants to go on

  void OnAwake() override;

 private:
  Get<Sprite> rank_, waku_;
  Get<Label> dovin_, area_;
  Add<UICommonButton> btn_;
  std::vector<ResultAwardInfo2> lines_;
};
