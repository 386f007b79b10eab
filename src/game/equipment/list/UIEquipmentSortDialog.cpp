/*
 * Runs the modal that edits a list's sort key, direction and filter masks. Show creates the window
 * and hands it the caller's settings, then builds the pull-down and the switches and finally sets
 * them to match. Touches write straight into those settings, so they stay even if the window is
 * closed without OK; OK also passes on the callback that lets the caller list anew. The settings
 * must therefore outlive the window.
 */
#include "game/equipment/list/UIEquipmentSortDialog.h"

#include "engine/touch/PopupList.h"
#include "engine/touch/Toggle.h"
#include "game/Screens.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_Filter.h"
#include "ui/dialog/UIModalBase.h"
#include "ui/list/UIPager.h"

namespace {

class PieceSortWindow : public UIModalBase, UIEquipmentSortDialog {
 public:
  static void Show(SortValues& values, eSortType type, std::function<void()> onResult) {
    // Indexed by eSortType, so the order must match the enum; the last two types share a layout.
    constexpr std::uint32_t layouts[] = {Resource::ui_equipment_sort_00, Resource::ui_equipment_sort_04,
                                         Resource::ui_equipment_sort_03, Resource::ui_equipment_sort_01,
                                         Resource::ui_equipment_sort_02, Resource::ui_equipment_sort_02};
    const auto window = Create<PieceSortWindow>(layouts[type]);
    window->_values = &values;
    window->_cb = std::move(onResult);
    window->InitPull(type);
    window->SetSortType(type);
    // Last, as it reads the keys and switches that the two calls above fill in.
    window->ResetButton();
  }

  void OnAwake() override {
    _btn_close->SetCallback([this] { Close(); });
    _btn_dialog_r->SetCallback([this] {
      // Replaces a stored key that this dialog doesn't offer with the one it shows, so that list
      // and label agree.
      _values->_sort_mode = shownMode();
      Close(std::move(_cb));
    });
    _btn_dialog_l->SetCallback([this] {
      *_values = {};
      ResetButton();
    });
    _btn01_s_01->changed.subscribe(this, [this](bool on) { _values->_sort_base_mode = on ? AS : DES; });
    _btn_pull_00->changed.subscribe(this, [this](PopupList& keys) {
      // Positions differ from modes: at position 5, ACCE has DEF while WEAPON has ATK.
      if (keys.position() >= 0) _values->_sort_mode = _pullIndex[keys.position()];
    });
    if (_coc)
      _coc->SetMarks({object()->find("page"), object()->find("btn_step_arrow_l")->add<UICommonButton>(),
                      object()->find("btn_step_arrow_r")->add<UICommonButton>()});
  }

 private:
  using Mask = std::uint32_t SortValues::*;
  struct Switch {
    Ref<Toggle> toggle;
    Mask mask;
    std::uint32_t flag;
  };

  // Needs the texts to have consecutive ids in the order of eSortMode.
  static std::string nameOf(eSortMode mode) { return gdTable::GetString(Text::EQUIP_SORT_TIME + int{mode}); }

  void InitPull(eSortType type) {
    switch (type) {
      case WEAPON:
        _pullIndex = {TIME, FAV, RARE, LV, BP, ATK};
        break;
      case ACCE:
      case OTHERS:
        _pullIndex = {TIME, FAV, RARE, LV, BP, DEF};
        break;
      case AURA:
        _pullIndex = {TIME, FAV, RARE};
        break;
      case MAKE:
        _pullIndex = {TIME, RARE, BP, ATK, DEF};
        break;
      case ALL:
        _pullIndex = {TIME, FAV, RARE, LV, BP, ATK, DEF};
        break;
    }
    std::vector<std::string> names;
    for (const eSortMode mode : _pullIndex) names.push_back(nameOf(mode));
    // The first name is read before names is moved from in the next line.
    _btn_pull_00->setSilently(names.front());
    _btn_pull_00->setItems(std::move(names));
  }

  void SetSortType(eSortType type) {
    using Rows = Table::eM_FilterFilterType;
    addGroup("sort_00", &SortValues::_rare, Rows::eEquipRare, 1);
    addGroup("sort_01", &SortValues::_speccial, {SKILL, NONE});
    // The bits are listed in the order in which the switches are found in the group.
    if (type == ACCE) addGroup("sort_02", &SortValues::_qel, {ENHA, TARNS, EMIT, CONJ, MANI, SPEC, NON});
    if (type == WEAPON) addGroup("attributes", &SortValues::_attribute, Rows::eAttackAttribute, 0);
    if (type == MAKE || type == ALL) addGroup("protectors", &SortValues::_protect, Rows::eProtectorType, 1);
    // The weapon switches are looked for just when the layout has a pager.
    if (_coc) addGroup("weapons", &SortValues::_weapon, Rows::eWeaponType, 0);
  }

  // The switches of a group stand for these bits; any more are hidden.
  std::vector<Ref<Toggle>> addGroup(std::string_view name, Mask mask, const std::vector<unsigned>& bits) {
    auto toggles = object()->findInChildren(name)->getAllInChildren<Toggle>();
    for (; toggles.size() > bits.size(); toggles.pop_back()) toggles.back()->object()->setActive(false);
    for (std::size_t i = 0; i < toggles.size(); ++i) {
      // Must give the same bit as pieceFlag does when pieces are filtered, including the wrap at
      // 32.
      const std::uint32_t flag = 1u << bits[i] % 32;
      switches_.push_back({toggles[i], mask, flag});
      toggles[i]->changed.subscribe(this, [this, mask, flag](bool on) {
        _values->*mask = on ? _values->*mask | flag : _values->*mask & ~flag;
      });
    }
    return toggles;
  }

  // The same for the rows of M_Filter of one type, whose value `first` has bit 0.
  void addGroup(std::string_view name, Mask mask, int type, unsigned first) {
    auto rows = gdTable::Instance()->Filter.GetList();
    std::erase_if(rows, [&](auto* row) { return row->type != type; });
    std::ranges::stable_sort(rows, {}, &Table::M_FilterRow::sort_no);
    std::vector<unsigned> bits;
    // With a first of 1, a row for value 3 gets bit 2; with 0, the value itself is the bit.
    for (const auto* row : rows) bits.push_back(row->filter - first);
    // The toggles come back in row order and are no more than the rows, so the index stays in
    // range.
    for (std::size_t i = 0; const auto toggle : addGroup(name, mask, bits)) {
      const auto& row = *rows[i++];
      toggle->object()->find("Label")->get<Label>()->setText(row.disp_text);
      toggle->object()->find("type")->get<Sprite>()->setSpriteName(row.sprite);
    }
  }

  // The slots share their settings, so the key may be one that this dialog doesn't offer.
  eSortMode shownMode() const {
    return std::ranges::count(_pullIndex, _values->_sort_mode) ? _values->_sort_mode : TIME;
  }

  // Sets the controls silently, so that showing the settings doesn't fire the handlers that write
  // them. A key that isn't offered is shown as TIME but stays stored until OK.
  void ResetButton() {
    (_values->_sort_base_mode == DES ? _btn01_s_00 : _btn01_s_01)->setSilently(true);
    _btn_pull_00->setSilently(nameOf(shownMode()));
    for (const auto& [toggle, mask, flag] : switches_) toggle->setSilently(_values->*mask & flag);
  }

  Add<UICommonButton> _btn_close{this, "btn_close_anchor/btn_close"};
  Add<UICommonButton> _btn_dialog_l{this, "btn_dialog_l"};
  Add<UICommonButton> _btn_dialog_r{this, "btn_dialog_r"};
  Get<Toggle> _btn01_s_00{this, "btn01_s_00"};
  Get<Toggle> _btn01_s_01{this, "btn01_s_01"};
  Get<PopupList> _btn_pull_00{this, "btn_pull_00"};
  Add<UIPager> _coc{this, "scrollview/grid", ifThere};
  SortValues* _values = nullptr;
  std::function<void()> _cb;
  std::vector<eSortMode> _pullIndex;
  std::vector<Switch> switches_;
};

}  // namespace

void UIEquipmentSortDialog::Open(SortValues& values, eSortType type, std::function<void()> onResult) {
  PieceSortWindow::Show(values, type, std::move(onResult));
}
