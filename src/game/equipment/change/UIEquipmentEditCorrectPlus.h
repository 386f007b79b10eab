#pragma once
#include "game/equipment/change/EditedSet.h"
#include "ui/widgets/UICommonButton.h"

class Label;
class Picture;
class PieceGrid;
class UIAvatarRender;
class UIEquipmentEditAvatarData;

// The panel on which one set is changed: its slots, the avatar in it, its values, and the pieces that fit the
// chosen slot. All of it is drawn from the edited set.
class UIEquipmentEditCorrectPlus : public UIBase {
 public:
  UIEquipmentEditCorrectPlus();
  void UpdateTop2Correct(const EditedSet& set);  // shows it
  void UpdateCorrect2Top();                      // hides it
  const EditedSet& edited() const { return edited_; }
  std::function<void()> OnDecide;

  void OnAwake() override;

 private:
  Ref<SceneObject> slotObject(int slot) const;
  void UpdateForcus(int slot);
  void UpdateIcon(int slot);
  void UpdateIconAndSlot();
  void UpdateDecide(std::uint64_t equip_no);
  Task<> choose(std::uint64_t equip_no);

  EditedSet edited_;
  int _equip_type = gdEquipIndex::eHead;  // the chosen slot

  Add<UIAvatarRender> _slot;
  Get<Picture> picture_;
  Add<UICommonButton> _btn_decide, _btn_auto;
  Get<Label> _label_acc01, acc01Name_, setName_;
  Add<PieceGrid> _ui_equipment_list;
  Add<UIEquipmentEditAvatarData> _ui_avatar_data;
};
