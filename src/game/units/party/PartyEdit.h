#pragma once
#include "data/gdSpCard.h"
#include "rules/Limits.h"
#include "ui/view/UIView.h"

// The party that the player is changing. The party top owns it, and the screens over that one change it:
//
//   class UIUnitListView : public UIPartyEditView {  // asks before unsaved changes are left behind
//     void choose(std::uint16_t unit_id) {
//       if (PartyEdit* edit = PartyEdit::Behind()) edit->unit(edit->FocusSlotIdx) = unit_id;
//       Holder()->BackView();
struct PartyEdit {
  static constexpr int PartySlotNum = rules::mostParties, WholeParty = -1;

  bsNetResCommonUParty party;
  int FocusSlotIdx = WholeParty;  // the slot, 0 to 3, that the unit list fills

  // That of the party top in the history; null when there is none, or it edits nothing. Don't keep it.
  static PartyEdit* Behind();
  // As the server has it, without what the player no longer owns; empty but for its id when there is none.
  static bsNetResCommonUParty Stored(int party_id);

  std::uint16_t& unit(int slot) { return party.*party.unit_id[slot]; }
  gdSpCard::Swap Swap() const { return {Stored(party.party_id).spcard_id, party.spcard_id}; }
  bool IsChangedParty() const;
  bool IsComplete() const;  // with an avatar and four units: only then can it be saved

  void AutoSet();  // the strongest of each kind, and the card of which there are most
};

// A screen that can be opened while a party is edited. A way from it that would lose changes is asked about.
class UIPartyEditView : public UIView {
 public:
  void OnChangeViewPreProcess(int nextView, bool isBack, std::function<void()> changeViewProcess) override;

 protected:
  virtual PartyEdit* edit() { return PartyEdit::Behind(); }
};
