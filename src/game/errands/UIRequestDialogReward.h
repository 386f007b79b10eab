#pragma once
#include "engine/ui/Label.h"
#include "game/missions/rewards/ResultAwardInfo.h"
#include "ui/dialog/UIModalBase.h"
#include "ui/list/UIListBase.h"
#include "ui/widgets/UICommonButton.h"

// What an errand pays: for both outcomes, or for the one that it has just had.
class UIRequestDialogReward : public UIModalBase {
 public:
  UIRequestDialogReward();

  enum eItemType { ITEM, GREAT_SUCCESS, SUCCESS };
  static void Open(eItemType item_type, std::uint16_t request_id);

  void OnAwake() override;

 private:
  void InitDetail(eItemType item_type, std::uint16_t request_id);
  void addSection(int heading, std::uint16_t reward_grp_id, int success_type);

  std::vector<ResultAwardInfo> _itemIds;
  Add<UICommonButton> _btn_close, _btn00;
  Add<UIListBase> _list;
  Get<Label> _cap;
  Get<SceneObject> boxNote_;
};
