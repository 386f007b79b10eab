// The arena's gate: the player's record there, and the choice of the party that goes in.
#include "data/gdOutGame.h"
#include "data/gdParty.h"
#include "data/gdPvP.h"
#include "game/Screens.h"
#include "game/battle/core/prepare/BattlePrepare.h"
#include "game/download/gsDownload.h"
#include "game/tutorial/gsTutorial.h"
#include "game/units/mission/UINormalMissionPartySelect.h"
#include "tables/ids/eIdTutorial.h"

namespace {

// ---- the rules

gdUPvP recordInOpenArena() {
  // Takes the first open arena, in the order of the list, in which the player has a record. It
  // returns a copy, so the caller has no null to deal with.
  for (const std::uint32_t pvp_id : gdOutGame::OpenArenas())
    if (const gdUPvP* record = gdUserData::PvP().UPvP.find(pvp_id)) return *record;
  // No open arena, or none the player has fought in, gives a fresh record.
  return {};
}

// ---- what is seen

class UIArenaEntryTop : public UINormalMissionPartySelect {
 public:
  UIArenaEntryTop() : UINormalMissionPartySelect(OtherBattle) {}

 private:
  Get<Label> _label_class_text{this, "anchor_partylist/battlestatus_win/label_class_text"};
  Get<Label> _label_result_point_1{this, "anchor_partylist/battlestatus_win/label_result_point_1"};
  Get<Label> _label_result_point_2{this, "anchor_partylist/battlestatus_win/label_result_point_2"};
  Get<Label> _label_bp_point_1{this, "anchor_partylist/bpcost_win/label_bp_point_1"};

  void OnAwake() override {
    const gdUPvP record = recordInOpenArena();
    _label_class_text->setText("---");
    _label_result_point_1->setText(std::to_string(record.battle()));
    _label_result_point_2->setText(std::to_string(record.win));
    _label_bp_point_1->setText("1");
    SetPageGuide(Text::VIEWCOMMENT_ArenaEntryTop);
    InitializeUnit();
    _spCard->SetUsed(false);
    _enterBtn->SetCallback([this] { runAlone(enter()); });
  }
  // Does nothing, so the cost on show stays the "1" that OnAwake writes.
  void UpdateCost() override {}

  // ---- what happens

  // The dialog that says why the party can't go in; 0 when it can.
  int obstacle() const {
    // The first obstacle found is the one told: a closed arena comes before a party problem, and
    // that before missing BP.
    if (gdOutGame::OpenArenas().empty()) return Dialog::ARENA_MATCHING_CANT;
    if (!GetIraiUnit().empty()) return Dialog::ARENA_MATCHING_CANT_UNIT;
    return gdOutGame::CheckBp() ? 0 : Dialog::ARENA_MATCHING_CANT_BP;
  }

  Task<> enter() {
    if (const int why = obstacle()) {
      co_await UIDialogHolder::Open(why);
      co_return;
    }
    // front() needs a list that isn't empty, which obstacle() has just made sure of. The id is
    // taken before the question, so the answer holds for the arena that was open when it was
    // asked.
    const std::uint32_t pvp_id = gdOutGame::OpenArenas().front();
    if (co_await UIDialogHolder::Open(Dialog::ARENA_MATCHING_CONFIRM) != UINormalDialog::Right) co_return;
    // The matching view takes no arguments. It reads this id and the active party when it starts,
    // so both must be set before the view changes.
    btl::BattlePrepare::pvp_id = pvp_id;
    gdUserData::Party().UpdateActiveParty(getSelectedPartyID());
    ViewHolder()->ChangeViewSoon(View::UIArenaMatchingView);
  }
};
PART(UIArenaEntryTop);

class UIArenaEntryView : public UIView {
  Task<> Load() override {
    // The pictures of the player's parties must be on the device before the view itself loads.
    gsDownload::Gather gather;
    gsDownload::UtilGatherAddUserDataParty(gather);
    co_await gsDownload::CheckAndDownload(gather);
    co_await UIView::Load();
  }

  void OnStart() override {
    Show<UIArenaEntryTop>(Resource::ui_arena_top);
    // The gate is shown even when no arena is open, but then a dialog lies over it whose button
    // leads home.
    if (!gdOutGame::OpenArenas().empty())
      gsTutorial::CheckToPlaySceneByTutorialInPass(Table::eIdTutorial::eT_SBArena);
    else
      UIDialogHolder::Open(Dialog::ARENA_MATCHING_CANT,
                           {.center = [] { Holder()->ChangeViewSoon(View::UIHomeView); }});
  }
};
PART(UIArenaEntryView);

}  // namespace
