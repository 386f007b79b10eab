#pragma once
#include "data/gdParty.h"
#include "game/missions/select/UIMissionCondition.h"
#include "game/units/party/SPCardData.h"
#include "game/units/party/UIPartyPager.h"
#include "protocol/MissionStart.h"

// Where the player chooses the party for a mission, and starts it. A screen for another kind of battle
// derives from it, and wakes in a way of its own:
//
//   UIArenaEntryTop() : UINormalMissionPartySelect(OtherBattle) {}
//   void OnAwake() override {
//     InitializeUnit();  // on the active party's page
//     _spCard->SetUsed(false);
//     _enterBtn->SetCallback([this] { enter(getSelectedPartyID()); });
//   }
//   void UpdateCost() override {}
class UINormalMissionPartySelect : public UIBase {
 public:
  std::uint8_t getSelectedPartyID() const { return _pager->Party().party_id; }
  bool connectNow() const { return isBusy(); }  // a mission is being started

  std::uint8_t firstParty = gdUserData::Party().ActivePartyId;  // that is in front when it wakes
  std::uint8_t _costMultiValue = 1;

  UINormalMissionPartySelect() : UINormalMissionPartySelect(Mission) {}
  void OnAwake() override;
  void OnUpdate() override;

 protected:
  enum Kind { Mission, OtherBattle };  // the latter shows neither mission nor cost
  explicit UINormalMissionPartySelect(Kind kind);
  void InitializeUnit();
  virtual void UpdateCost();                       // on each page
  std::vector<const gdUnit*> GetIraiUnit() const;  // those of the party that are away on a request

  Add<UIPartyPager> _pager;
  Add<SPCardData> _spCard;
  Get<Picture> _bgTex;
  Add<UICommonButton> _enterBtn, _editBtn, _costBtn;
  Get<Label> _costMulti, _costBase, _costUse, _dropBonus, _expBonus, _dovinnBonus;
  Get<SceneObject> _conditionTF;
  Add<UIMissionCondition> _condition;

 private:
  std::uint32_t UseCostBase() const;
  int UseCost() const;
  void tellOfIraiUnits() const;
  bool mayStart(const MissionStartRequestBody& request) const;
  Task<> MissionStart();

  bool showsShortage_ = false;
};
