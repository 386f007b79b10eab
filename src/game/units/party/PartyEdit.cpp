/*
 * Keeps the party being edited apart from the stored one, compares the two, and fills it
 * automatically. Screens opened over the party top reach the edit through Behind, which looks it
 * up in the view history. UIPartyEditView stands between a change of view and its execution, and
 * asks first if changes would be lost.
 */
#include "game/units/party/PartyEdit.h"

#include "data/gdParty.h"
#include "data/gdRequest.h"
#include "data/gdUserDataAvatar.h"
#include "data/gdUserDataUnit.h"
#include "game/Screens.h"
#include "game/units/party/UIUnitTopView.h"

namespace {

// The one with the highest key, of equal ones the last; null when there are none.
template <class T, class Key>
const T* best(const std::vector<const T*>& all, Key key) {
  // max_element keeps the first of equal ones, so it walks from the back: keys 3, 7, 7 give the
  // second 7.
  const auto found =
      std::ranges::max_element(all.rbegin(), all.rend(), {}, [&](auto* one) { return key(*one); });
  return found == all.rend() ? nullptr : *found;
}

template <class T, auto Key, class Condition>
std::vector<const T*> those(const gdRecords<T, Key>& store, Condition condition) {
  std::vector<const T*> all;
  for (const T& one : store)
    if (condition(one)) all.push_back(&one);
  return all;
}

bool keepsTheEdit(int nextView, bool isBack) {
  constexpr int over[] = {View::UIUnitListView,     View::UIPartyAvatarSelectView,
                          View::UIAvatarStatusView, View::UIPartySpecialCardSelectView,
                          View::UIUnitStatusView,   View::UIUnitEnhanceView};
  // Going back to the party top returns to the one that owns the edit; going forward to it would
  // not.
  return nextView == View::UIUnitTopView ? isBack : std::ranges::count(over, nextView) > 0;
}

}  // namespace

PartyEdit* PartyEdit::Behind() {
  const auto holder = UIView::Holder();
  const auto top = holder ? holder->PeekBackStackHistory<UIUnitTopView>() : nullptr;
  return top ? top->edit() : nullptr;
}

bsNetResCommonUParty PartyEdit::Stored(int party_id) {
  const auto id = static_cast<std::uint8_t>(party_id);
  if (const gdParty* stored = gdUserData::Party().PartyList.find(id)) return *stored;
  return {.party_id = id};
}

bool PartyEdit::IsChangedParty() const {
  // Turned into gdParty so that the four units compare as one array.
  const gdParty now = party, stored = Stored(party.party_id);
  return now.avatar_no != stored.avatar_no || now.unit_id != stored.unit_id ||
         now.spcard_id != stored.spcard_id;
}

bool PartyEdit::IsComplete() const {
  return party.avatar_no && !std::ranges::count(gdParty(party).unit_id, 0);
}

void PartyEdit::AutoSet() {
  const auto* avatar = best(those(gdUserData::Avatar().Character, [](auto&) { return true; }),
                            [](const gdAvatar& one) { return one.getAdjusted_battle_power(true); });
  party.avatar_no = static_cast<std::uint8_t>(column(avatar, &gdAvatar::avatar_no));

  // The card now tried in the edit counts one more than Num gives: at 2 it ranks as 3 and beats
  // another card at 2. Cards that come to 0 are left out.
  const auto copies = [swap = Swap()](const gdSpCard& card) {
    return card.Num(swap) + (card.spcard_id == swap.tried);
  };
  party.spcard_id = column(best(those(gdUserData::SpCard().SpCards, copies), copies), &gdSpCard::spcard_id);

  auto idle = those(gdUserData::Unit().Character,
                    [](const gdUnit& one) { return !gdUserData::Request().IsAway(one.unit_id); });
  for (const auto slot : party.unit_id) {
    const gdUnit* unit = best(idle, [](const gdUnit& one) {
      // Rarity times level decides, then the later in_date. Rarity 4 at level 13 gives 4 * 1301 =
      // 5204 and beats rarity 5 at level 10 with 5005.
      return std::pair(column(one.Master(), &Table::M_UnitRow::rarity) * (100 * one.lv + 1), one.in_date);
    });
    party.*slot = column(unit, &gdUnit::unit_id);
    // Taken out, so that the next slot can't get the same unit.
    std::erase(idle, unit);
  }
}

void UIPartyEditView::OnChangeViewPreProcess(int nextView, bool isBack,
                                             std::function<void()> changeViewProcess) {
  if (!edit() || !edit()->IsChangedParty() || keepsTheEdit(nextView, isBack)) return changeViewProcess();
  // The change of view waits in the callback, and happens only if the player agrees to drop the
  // edit.
  UIDialogHolder::Open(Dialog::AURAMEMORY_EDIT_CHANGEVIEW, {.right = [this, changeViewProcess] {
                         // The party top may stay in the history, and must not bring the changes again.
                         if (edit()) edit()->party = PartyEdit::Stored(edit()->party.party_id);
                         changeViewProcess();
                       }});
}
