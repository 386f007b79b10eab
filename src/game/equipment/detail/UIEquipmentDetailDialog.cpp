/*
 * Shows a piece of equipment in a window with pages for status, qel values and effect. Each entry
 * point finds a piece or makes one at a given level, has Show fill the window, and then turns on
 * what that use needs: the favourite toggle, the decide button, the level switch or the effect
 * page. Show returns nothing for a piece that it can't describe, so callers test the window before
 * they add to it. The close and decide buttons both end in leave, which also saves a changed
 * favourite.
 */
#include "game/equipment/detail/UIEquipmentDetailDialog.h"

#include "data/gdUserDataGuild.h"
#include "engine/touch/Toggle.h"
#include "game/Screens.h"
#include "game/equipment/detail/PieceValues.h"
#include "game/equipment/detail/UIEquipmentDetailItem.h"
#include "protocol/Equip.h"
#include "ui/dialog/UIModalBase.h"
#include "ui/list/UITabs.h"

namespace {

Task<> RoutineEquipFavorite(std::uint64_t equip_no, bool isFavorite, std::function<void()> saved) {
  // The callback runs only if the request succeeded, and an empty one is skipped.
  if (co_await netSeqEquipFavorite::Ask({equip_no, isFavorite}) && saved) saved();
}

class PieceDetailWindow : public UIModalBase {
 public:
  // Without its buttons. Nothing for a piece that is missing or has no row.
  static Ref<PieceDetailWindow> Show(const gdEquipment* piece) {
    if (!piece || !piece->Master()) return {};
    const auto window = Create<PieceDetailWindow>(Resource::ui_equipment_detail_dialog);
    window->object()->setName("ui_equipment_detail_dialog");
    window->SetValue(*piece);
    return window;
  }
  static Ref<PieceDetailWindow> ShowKind(std::uint16_t equip_id, int lv) {
    // This piece lives only until the function returns. That is enough, because the window copies
    // its values into labels and keeps just the id.
    const gdEquipment piece = gdEquipment::AtLevel(equip_id, lv);
    return Show(&piece);
  }
  static Ref<PieceDetailWindow> ShowOwn(std::uint64_t equip_no, std::function<void()> cb_fav) {
    const gdEquipment* piece = gdUserData::Equipment().GetEquipment(equip_no);
    const auto window = Show(piece);
    if (!window) return {};
    window->_equip_no = equip_no;
    window->_cb_fav = std::move(cb_fav);
    window->_tgl_fav->object()->setActive(true);
    window->_tgl_fav->setValue(piece->is_favorite);
    return window;
  }
  static Ref<PieceDetailWindow> ShowWorn(std::uint64_t equip_no, std::uint64_t player_id) {
    // A player_id of 0 means the player's own piece, which can be made a favourite. Another
    // player's is looked up in the cached details and shown by kind and level; if it isn't found
    // there, no window opens.
    if (player_id == 0) return ShowOwn(equip_no, {});
    const auto detail = gdUserData::Guild().GetCachedAvatarDetail(player_id);
    const gdEquipment* piece = detail ? detail->GetEquipment(equip_no) : nullptr;
    return piece ? ShowKind(piece->equip_id, piece->lv) : nullptr;
  }

  // Counts from 0 in the order given to tabs_ in OnAwake, so 2 is the effect page.
  void OnEffect() { tabs_.Select(2); }
  void OfferToDecide(std::function<void()> cb_close) {
    _btn00->SetActive(true);
    _btn00->SetCallback([this, cb_close = std::move(cb_close)] { leave(cb_close); });
  }
  void OfferLevels() {
    _btn01_b->SetActive(true);
    // Sets values, caption and _isChangeLv together, so that the first tap on the button goes to
    // the highest level.
    ShowLevel(false);
  }

  void OnAwake() override {
    _btn_close->SetCallback([this] { OnBack(); });
    _btn01_b->SetCallback([this] { ShowLevel(!_isChangeLv); });
    tabs_.Set({{_btn_status, _tab_status}, {_btn_qelkeitou, _tab_qel}, {_btn_effects, _tab_effect}});
  }

 private:
  // Needs a piece with a row, as Master() is used without a test. It overwrites all pages and is
  // run again at each switch of level.
  void SetValue(const gdEquipment& piece) {
    const auto show = [&](Ref<SceneObject> page, std::string_view path, std::string text) {
      page->find(path)->get<Label>()->setText(std::move(text));
    };
    _equip_id = piece.equip_id;
    _item->SetValueCode(piece.equip_id, piece.lv);
    show(_tab_status, "hp/value", std::to_string(piece.inc_hp));
    show(_tab_status, "mop/value", std::to_string(piece.inc_mop));
    PieceValues::ShowSix(_tab_status->find("values"), PieceValues::Basic, piece);
    PieceValues::ShowSix(_tab_qel->find("values"), PieceValues::Qel, piece);
    show(_tab_effect, "values/value_1", piece.Master()->skill_description);
    _tab_effect->find("none")->setActive(std::string(piece.Master()->skill_description).empty());
  }

  void ShowLevel(bool isHighest) {
    SetValue(
        gdEquipment::AtLevel(_equip_id, isHighest ? gdTable::Instance()->Equip.Item(_equip_id)->lv_max : 1));
    _label_00->setText(gdTable::GetString(isHighest ? Text::EQUIP_LABEL_LVMAX : Text::EQUIP_LABEL_LV1));
    _isChangeLv = isHighest;
  }

  void OnBack() override { leave({}); }

  void leave(std::function<void()> then) {
    // A second tap while the window closes would otherwise run the callback and the save again.
    if (IsClosing()) return;
    Close(std::move(then));
    // Only ShowOwn sets _equip_no, so for other windows it is 0 and there is no favourite to save.
    const gdEquipment* piece = gdUserData::Equipment().GetEquipment(_equip_no);
    // Compared with the stored value on leaving, so a toggle tapped twice sends nothing. The task
    // is given to Tasks because the window is closing.
    if (piece && piece->is_favorite != _tgl_fav->value())
      Tasks::get().run(RoutineEquipFavorite(_equip_no, _tgl_fav->value(), std::move(_cb_fav)));
  }

  Add<UICommonButton> _btn_close{this, "btn_close_anchor/btn_close"};
  Add<UICommonButton> _btn00{this, "btn00"};
  Get<Toggle> _tgl_fav{this, "btn_fav"};
  Add<UICommonButton> _btn01_b{this, "btn01_b"};
  Get<Label> _label_00{this, "btn01_b/text"};
  Add<UICommonButton> _btn_status{this, "tab/btn_status"};
  Add<UICommonButton> _btn_qelkeitou{this, "tab/btn_qelkeitou"};
  Add<UICommonButton> _btn_effects{this, "tab/btn_effects"};
  Get<SceneObject> _tab_status{this, "tab_status"};
  Get<SceneObject> _tab_qel{this, "tab_qel"};
  Get<SceneObject> _tab_effect{this, "tab_effect"};
  Add<UIEquipmentDetailItem> _item{this, "item"};
  UITabs tabs_;
  std::uint64_t _equip_no = 0;  // only of the player's own
  std::uint16_t _equip_id = 0;
  bool _isChangeLv = false;
  std::function<void()> _cb_fav;
};

}  // namespace

void UIEquipmentDetailDialog::Open(std::uint64_t equip_no, std::uint64_t player_id, Mode mode,
                                   std::function<void()> cb_close) {
  const auto window = PieceDetailWindow::ShowWorn(equip_no, player_id);
  // In View mode, or if no window opened, cb_close is dropped without being called.
  if (window && mode == Mode::Make) window->OfferToDecide(std::move(cb_close));
}

void UIEquipmentDetailDialog::OpenEffectPage(std::uint64_t equip_no, std::uint64_t player_id) {
  if (const auto window = PieceDetailWindow::ShowWorn(equip_no, player_id)) window->OnEffect();
}

void UIEquipmentDetailDialog::Open(std::uint64_t equip_no, std::function<void()> cb_fav) {
  PieceDetailWindow::ShowOwn(equip_no, std::move(cb_fav));
}

void UIEquipmentDetailDialog::OpenId(std::uint16_t equip_id) { PieceDetailWindow::ShowKind(equip_id, 1); }

void UIEquipmentDetailDialog::OpenCode(std::uint16_t equip_id) {
  // Opens as OpenId does, at level 1, and adds the switch between that and lv_max.
  if (const auto window = PieceDetailWindow::ShowKind(equip_id, 1)) window->OfferLevels();
}
