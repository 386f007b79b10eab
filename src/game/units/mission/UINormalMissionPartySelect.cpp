/*
 * Shows the parties for the chosen mission with the stamina each would cost, and starts the
 * battle. Turning a page or the multiplier leads to UpdateCost, which derives the texts and the
 * shortage flag from the panel in front. The start builds a request, checks it against local data,
 * then sends it and explains the refusals the server may still give. The view classes at the end
 * load the screen and carry the party and multiplier over a look at another view.
 */
#include "game/units/mission/UINormalMissionPartySelect.h"

#include "data/gdOutGame.h"
#include "data/gdRequest.h"
#include "data/gdUserDataUnit.h"
#include "game/Screens.h"
#include "game/download/gsDownload.h"
#include "game/missions/select/MissionMapPicture.h"
#include "game/missions/select/UINormalMissionStaminaDialog2.h"
#include "game/units/mission/HoldingLimits.h"
#include "game/units/mission/WayIntoBattle.h"
#include "game/units/party/UIUnitTopView.h"
#include "rules/Missions.h"
#include "tables/ids/eStatusCodeTable.h"
#include "ui/common/RedIf.h"

namespace {

gdOutGameMissionDifficult chosen() { return gdOutGameMissionDifficult::Chosen(); }
gdOutGameMissionStage chosenStage() { return chosen().Parent().Parent(); }

// A missing row counts as not held, so the start is refused instead of reading through null.
bool isHeld(const auto* row) {
  return row && cmnUtilities::IsHoldingPeriodDate(row->disp_op_date, row->disp_ed_date);
}

}  // namespace

// ---- what is seen

UINormalMissionPartySelect::UINormalMissionPartySelect(Kind kind) {
  _enterBtn.bind(this, "anchor_mission_start_btn/mission_start_btn");
  _spCard.bind(this, "anchor_spcard/spcard");
  _pager.bind(this, "anchor_partylist");
  _editBtn.bind(this, "anchor_partylist/party_list_btn");
  // The screens of other battles have just the four parts above; the map, the conditions and the
  // cost labels belong to normal missions.
  if (kind == OtherBattle) return;
  _bgTex.bind(this, "map_clip/mapcut_1");
  _conditionTF.bind(this, "conditions");
  _condition.bind(this, "conditions/conditions_text");
  _costBtn.bind(this, "anchor_partylist/cost_btn");
  _costMulti.bind(this, "anchor_partylist/cost_btn/label_01");
  _costBase.bind(this, "anchor_partylist/cost_win/label_basecost_point");
  _costUse.bind(this, "anchor_partylist/cost_win/label_usecost_point");
  _dropBonus.bind(this, "anchor_partylist/cost_win/label_dropbonus_point");
  _expBonus.bind(this, "anchor_partylist/cost_win/label_dropexp_point");
  _dovinnBonus.bind(this, "anchor_partylist/cost_win/label_dropdovinn_point");
}

void UINormalMissionPartySelect::OnAwake() {
  MissionMapPicture::ShowChosenArea(_bgTex);
  SetPageGuide(Text::VIEWCOMMENT_NormalMissionPartySelect);
  _conditionTF->setActive(_condition->SetData(chosen()));
  _enterBtn->SetCallback([this] { runAlone(MissionStart()); });
  _costBtn->SetCallback([this] {
    // The multiplier is already part of a request under way, so it must not change until that is
    // done.
    if (connectNow()) return;
    // Goes round 1, 2, 3 and back to 1: 3 % 3 + 1 is 1.
    _costMultiValue = _costMultiValue % 3 + 1;
    UpdateCost();
  });
  // Until this difficulty has been cleared the multiplier can't be changed, and the labels lose
  // their effect along with the button.
  if (!chosen().IsClear()) {
    _costBtn->setEnabled(false);
    for (const auto& label : _costBtn->object()->getAllInChildren<Label>())
      label->setEffect(TextEffect::None);
  }
  InitializeUnit();
}

void UINormalMissionPartySelect::InitializeUnit() {
  _editBtn->SetCallback([this] {
    // The party is handed over only once the change of view is accepted; a refused change leaves
    // MissionEditParty as it was.
    if (!ViewHolder()->ChangeView(View::UIUnitTopView)) return;
    UIUnitTopView::MissionEditParty = _pager->Party();
    ViewHolder()->ViewHistoryCrearSkipOnce = true;
  });
  _pager->OnLongTap = [this](int slot) { _pager->OpenStatus(slot, false); };
  // Runs for the party in front. A party whose avatar_no is 0 can be looked at but not started
  // with.
  _pager->OnPage = [this] {
    _spCard->SetData(_pager->Party().spcard_id);
    _enterBtn->setEnabled(_pager->Party().avatar_no != 0);
    UpdateCost();
  };
  // Comes last, so that OnPage and OnLongTap are in place when the pages are made.
  _pager->CreateList(Resource::ui_list_16, firstParty);
}

// The cost of one run without campaign: the panel's total for the party plus what the mission
// itself adds.
std::uint32_t UINormalMissionPartySelect::UseCostBase() const {
  return _pager->Panel().costTotal() + column(chosen().Master(), &Table::M_MissionRow::add_stamina);
}

// What is really due, with multiplier and campaign. The checks and the stamina dialog must use
// this and not the sum on the label.
int UINormalMissionPartySelect::UseCost() const {
  return static_cast<int>(rules::staminaCost(UseCostBase(), _costMultiValue, chosenStage().Campaign()));
}

// The sum is shown as it is before a campaign divides it; its colour goes by what is really due.
void UINormalMissionPartySelect::UpdateCost() {
  using Rates = rules::MissionRewordMagnification;
  // Remembered so that OnUpdate knows whether the red is still on the screen.
  showsShortage_ = !gdOutGame::StaminaCheck(UseCost());
  _costBase->setText(std::to_string(UseCostBase()));
  _costMulti->setText(std::to_string(_costMultiValue));
  _costUse->setText(redIf(showsShortage_, std::to_string(UseCostBase() * _costMultiValue)));
  _dropBonus->setText(Rates::drop_text[Rates::row(_costMultiValue)]);
  _expBonus->setText(Rates::exp_text[Rates::row(_costMultiValue)]);
  _dovinnBonus->setText(Rates::dovin_text[Rates::row(_costMultiValue)]);
}

void UINormalMissionPartySelect::OnUpdate() {
  // Stamina may come back while the screen is open. The labels are redrawn once when it suffices:
  // UpdateCost clears the flag, and the following frames stop at the first condition.
  if (showsShortage_ && gdOutGame::StaminaCheck(UseCost())) UpdateCost();
}

// ---- the start

std::vector<const gdUnit*> UINormalMissionPartySelect::GetIraiUnit() const {
  std::vector<const gdUnit*> away;
  for (const auto unit_id : gdParty(_pager->Party()).unit_id)
    if (gdUserData::Request().IsAway(unit_id)) away.push_back(gdUserData::Unit().GetUnit(unit_id));
  return away;
}

void UINormalMissionPartySelect::tellOfIraiUnits() const {
  std::string names;
  for (const gdUnit* unit : GetIraiUnit())
    if (const auto* row = unit->Master()) names += "\n" + row->name1 + " " + row->name2;
  UIDialogHolder::Open({Dialog::MISSION_JOIN_ERROR_IRAI, {names}});
}

// With a no the player has been told why.
bool UINormalMissionPartySelect::mayStart(const MissionStartRequestBody& request) const {
  // The difficulty, its stage and the stage's parent each have their own period, and all three
  // must be open.
  if (!isHeld(chosen().Master()) || !isHeld(chosenStage().Master()) ||
      !isHeld(chosenStage().Parent().Master())) {
    UIDialogHolder::Open(Dialog::MISSION_JOIN_ERROR_DATE);
    return false;
  }
  // The checks run in a fixed order and the first that fails ends them, so the player meets one
  // reason at a time.
  if (!GetIraiUnit().empty()) {
    tellOfIraiUnits();
    return false;
  }
  if (!chosenStage().FailedJoinCondition(_pager->Party()).empty()) return false;
  if (EquipOverDialog() || InChipOverDialog()) return false;
  // A request that IsPaid accepts needs no stamina, so it must be asked before the stamina check.
  if (WayIntoBattle::IsPaid(request) || gdOutGame::StaminaCheck(UseCost())) return true;
  UINormalMissionStaminaDialog2::Open(UseCost());
  return false;
}

Task<> UINormalMissionPartySelect::MissionStart() {
  if (ViewHolder()->IsDisableChange()) co_return;
  // Built before the checks, because mayStart needs it to know whether the battle is paid for.
  const auto request = WayIntoBattle::Request(getSelectedPartyID(), _costMultiValue);
  if (!mayStart(request)) co_return;

  using namespace eStatusCodeTable;
  // The local checks can be out of date by now, so the server's answer may still be one of the
  // same refusals.
  const int status = co_await WayIntoBattle::MissionStart(request);
  if (status == SC_StaminaShortage) {
    // Redraws the cost first, so that the labels behind the dialog go by the current stamina.
    UpdateCost();
    UINormalMissionStaminaDialog2::Open(UseCost());
  }
  if (status == SC_NotSatisfyAreaConditions) UIDialogHolder::Open(Dialog::MISSION_JOIN_ERROR_DATE);
  if (status == SC_NotSatisfyJoinConditions) UIDialogHolder::Open(Dialog::MISSION_JOIN_ERROR_PARTY);
  if (status == SC_ContainedRequestingUnit) tellOfIraiUnits();
}

PART(UINormalMissionPartySelect);

// ---- its views

namespace {

class UINormalMissionPartySelectView : public UIView {
  Ref<UINormalMissionPartySelect> select_;
  // What was chosen is still there after a look at somebody.
  std::uint8_t party_id_ = gdUserData::Party().ActivePartyId, times_ = 1;

  Task<> Load() override {
    gsDownload::Gather gather;
    gsDownload::UtilGatherAddUserDataParty(gather);
    co_await gsDownload::CheckAndDownload(gather);
    co_await UIView::Load();
  }

  void OnStart() override {
    // Without a chosen mission nothing can be shown. select_ stays null, which the methods below
    // have to allow for.
    if (!chosen().Master()) return Holder()->BackViewSoon();
    select_ = Loaded(Resource::ui_normal_mission_party_serect)->get<UINormalMissionPartySelect>();
    // Both values go in before the screen is made active, so the pager opens on the remembered
    // party and the first cost is worked out with the remembered multiplier.
    select_->firstParty = party_id_, select_->_costMultiValue = times_;
    select_->SetActive(true);
  }

  void OnViewChange(int) override {
    // Saves the choice on every change of view, and OnStart puts it back into the screen it loads
    // next.
    if (select_) party_id_ = select_->getSelectedPartyID(), times_ = select_->_costMultiValue;
  }

  // Holds the player here while the screen is connecting, so the answer to a start still finds it.
  bool IsChangeRefused() const override { return select_ && select_->connectNow(); }
};
PART(UINormalMissionPartySelectView);

// Event missions use the same screen and behaviour under a view name of their own.
class UIEventMissionPartySelectView : public UINormalMissionPartySelectView {};
PART(UIEventMissionPartySelectView);

}  // namespace
