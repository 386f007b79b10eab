/*
 * Shows one avatar over several pages: its values, its qel, its skills, its special effects and
 * what it wears. UpdateInfo keeps a copy of the avatar and ChangeMemory picks the aura memory;
 * both end in show, which does nothing until the window can be seen. fillPages then gathers
 * everything into an AvatarPages, masks it if the owner is private and hands it to the pages.
 * Gathering is kept apart from showing, so the mask works in one place on plain data. Without an
 * avatar the same path yields dashes and empty places.
 */
#include "game/avatars/status/UIAvatarStatus.h"

#include "data/gdParty.h"
#include "data/gdUserDataGuild.h"
#include "engine/touch/Slider.h"
#include "game/Screens.h"
#include "game/avatars/UIAvatarUtility.h"
#include "game/equipment/detail/UIEquipmentDetailDialog.h"
#include "game/skillblocks/blocks/UISkillBlockPopup.h"
#include "tables/rows/M_AvatarQelType.h"

namespace {

// ---- what the pages say

struct WornPiece {
  int emptyIcon = 0;
  std::string name;
  bool isThere = false;
  // 0 hides the turn. 150 is shown as 1.50.
  int turn = 0;  // of a weapon, in hundredths
  std::uint32_t icon = 0;
  UICommonButton::OnTap tap;
};

// The places of the equipment page, three to a page.
struct WornPlace {
  // The numbers of these go into the name of the empty place's sprite, from sortbg_00 for Head to
  // sortbg_04 for Aura, so their order can't change without the sprites.
  enum Picture { Head, Body, Weapon, Accessory, Aura };
  UIAvatarUtility::eEquip set;
  int index;
  Picture picture;
};
// The gap in sixth place fills up the second page, so that the fashion set begins on the third. A
// place's position here is also its position in AvatarPages::pieces.
constexpr std::optional<WornPlace> wornPlaces[] = {
    {{UIAvatarUtility::MAIN, gdEquipIndex::eWeapon, WornPlace::Weapon}},
    {{UIAvatarUtility::MAIN, gdEquipIndex::eHead, WornPlace::Head}},
    {{UIAvatarUtility::MAIN, gdEquipIndex::eBody, WornPlace::Body}},
    {{UIAvatarUtility::MAIN, gdEquipIndex::eAccessory1, WornPlace::Accessory}},
    {{UIAvatarUtility::MAIN, gdEquipIndex::eAccessory2, WornPlace::Accessory}},
    {},
    {{UIAvatarUtility::FASHION, gdEquipIndex::eHead, WornPlace::Head}},
    {{UIAvatarUtility::FASHION, gdEquipIndex::eBody, WornPlace::Body}},
    {{UIAvatarUtility::FASHION, gdEquipIndex::eAccessory1, WornPlace::Aura}},
};

// As it begins, it is that of no avatar.
struct AvatarPages {
  UIStatus_Status::Values values = ValuesOf(nullptr);
  // While this is empty, the page shows insteadOfQel.
  std::optional<QelStatus> qel;
  std::string insteadOfQel = "-";
  std::vector<UIStatus_Skill::Skill> skills;
  std::vector<UIStatus_Special::SkillSet> specials;
  std::array<WornPiece, std::size(wornPlaces)> pieces;
};

// The chips in another player's block are found through that player's avatar.
UICommonButton::OnTap popupOfBlock(const gdSkillBlock& block, const gdAvatar& avatar) {
  // The block is copied into the tap but the avatar is only referred to, so it has to stay where
  // it is for as long as a button holds the tap. fillPages therefore passes the avatar kept in
  // _target and not a local copy.
  return [block, &avatar] { UISkillBlockPopup::Open(block, avatar.things()); };
}

std::vector<UIStatus_Skill::Skill> skillsOfAvatar(const gdAvatar& avatar, const gdAuraMemory* memory) {
  std::vector<UIStatus_Skill::Skill> skills;
  if (!memory) return skills;
  const gdBelongings& things = avatar.things();
  // Placed blocks that can't be found or aren't active are left out. One that the avatar can't use
  // stays in the list and is marked as locked.
  for (const gdSkillBlockPosition& placed : memory->contents)
    if (const gdSkillBlock* block = placed.skillblock(things); block && placed.isActiveBlock())
      skills.push_back({.name = block->name,
                        .ruby = block->name_kana,
                        .cost = std::to_string(block->NeedMop(things)),
                        .turn = static_cast<int>(block->Turn(things)),
                        .icon = block->Master()->icon,
                        .isLocked = !block->IsEnable(avatar),
                        .tap = popupOfBlock(*block, avatar)});
  return skills;
}

std::vector<UIStatus_Special::SkillSet> specialsOfAvatar(const gdAvatar& avatar, const gdAuraMemory* memory,
                                                         std::uint64_t player_id) {
  using SkillSet = UIStatus_Special::SkillSet;
  std::vector<SkillSet> specials;
  for (const gdAvatarSkillSet& set : avatar.getPassiveSkillList(memory)) {
    std::string line = set.description();
    // A description may run over several lines; here it becomes a single one, with nothing put in
    // place of the breaks.
    std::erase_if(line, [](char c) { return c == '\n' || c == '\r'; });
    if (set.isSkillBlock())
      specials.push_back({line, set.block->IsEnable(avatar) ? SkillSet::Skill : SkillSet::Locked,
                          popupOfBlock(*set.block, avatar)});
    else
      specials.push_back({line, SkillSet::Equip, [no = set.equip->equip_no, player_id] {
                            UIEquipmentDetailDialog::OpenEffectPage(no, player_id);
                          }});
  }
  return specials;
}

WornPiece wornAt(const WornPlace& place, const gdAvatar* avatar, std::uint64_t player_id) {
  const auto* set = UIAvatarUtility::GetEquipment(place.set, avatar);
  // GetEquipment has to return null when there is no avatar, because a set that comes back leads
  // straight to avatar->things().
  const gdEquipment* piece = set ? avatar->things().Equipment.GetEquipment((*set)[place.index]) : nullptr;
  const auto* master = piece ? piece->Master() : nullptr;
  // No avatar, no set, nothing worn and a piece without a master row all end here, as an empty
  // place with its own icon and no tap.
  if (!master) return {.emptyIcon = place.picture, .name = gdTable::GetString(Text::EMPTY)};
  return {.name = master->name,
          .isThere = true,
          .turn = master->type == Table::eM_EquipEquipType::eWeapon ? static_cast<int>(master->turn) : 0,
          .icon = column(piece->ResourseSet(), &Table::M_EquipResSetRow::icon),
          .tap = [no = piece->equip_no, player_id] { UIEquipmentDetailDialog::Open(no, player_id); }};
}

AvatarPages pagesOfAvatar(const gdAvatar* avatar, bool isMission, std::uint64_t player_id) {
  AvatarPages pages;
  // The pieces come before the check for an avatar, since empty places need their name and icon
  // too. The gap in wornPlaces keeps a default WornPiece, which SetData doesn't look at.
  for (std::size_t i = 0; i < pages.pieces.size(); ++i)
    if (wornPlaces[i]) pages.pieces[i] = wornAt(*wornPlaces[i], avatar, player_id);
  if (!avatar) return pages;
  // The memory may be null. skillsOfAvatar then returns an empty list, while the passive effects
  // are still asked for.
  const gdAuraMemory* memory = avatar->getAuraMemory(isMission);
  pages.values = ValuesOf(avatar);
  pages.qel = avatar->getAdjusted_Qel();
  pages.skills = skillsOfAvatar(*avatar, memory);
  pages.specials = specialsOfAvatar(*avatar, memory, player_id);
  return pages;
}

// All that privacy hides is hidden here.
void maskPrivate(AvatarPages& pages) {
  const std::string secret = "????";
  // HP and MOP stay readable. The values are given by position, so a new one in Values has to be
  // added here and in ValuesOf at the same place.
  pages.values = {pages.values.hp, pages.values.mop, "???",  secret, secret,
                  secret,          secret,           secret, secret, secret};
  // Without this the page would go on showing the real qel, as insteadOfQel counts only when there
  // is none.
  pages.qel.reset();
  pages.insteadOfQel = "??";
  // The name, ruby, turn and lock of a skill stay. The tap has to go along with the cost, as it
  // would open the block itself.
  for (auto& skill : pages.skills) skill.cost = secret, skill.icon = 0, skill.tap = {};
  for (auto& special : pages.specials) special.description = secret, special.tap = {};
  // An empty place keeps its name, so one can still tell it from a hidden piece. The picture and
  // turn of a piece stay as well.
  for (auto& piece : pages.pieces)
    if (piece.isThere) piece.name = secret, piece.tap = {};
}

// ---- what is seen

struct UIAvatarStatus_Equip : UIBase {
  Add<UICommonButton> _btn{this, ""};
  Get<Picture> _tex{this, "reward_icon/icon/ic"};
  Get<Sprite> _empty{this, "reward_icon/icon/empty"};
  Get<Label> _name{this, "label_01"};
  Get<Label> _turnText{this, "label_02"};
  Get<Label> _turnCount{this, "label_num"};

  void SetData(const std::optional<WornPlace>& place, const WornPiece& piece) {
    if (!place) return SetActive(false);
    // The heading lies two levels above the cell, and each cell with a place writes it. No group
    // of three mixes the two sets, so the cells of a page agree: main on the first two, fashion on
    // the third.
    const auto heading = object()->parent()->parent()->find("heading_00/label_00")->get<Label>();
    heading->setText(gdTable::GetString(place->set == UIAvatarUtility::MAIN ? Text::EQUIP_MODE_MAIN
                                                                            : Text::EQUIP_MODE_FASHION));
    _name->setText(piece.name);
    _empty->setSpriteName(formatText("sortbg_{0:D2}", piece.emptyIcon));
    _empty->object()->setActive(!piece.isThere);
    _turnText->object()->setActive(piece.turn != 0);
    _turnCount->setText(piece.turn != 0 ? formatText("{0:F2}", piece.turn / 100.f) : "");
    ShowPicture(_tex, piece.icon);
    _btn->SetCallback(piece.tap);
    if (!piece.tap) _btn->SetButtonSe(-1);
  }
};

}  // namespace

UIStatus_Status::Values ValuesOf(const gdAvatar* avatar) {
  if (!avatar) return {"-", "-", "-", "-", "-", "-", "-", "-", "-", "-"};
  constexpr auto pool = UIAvatarUtility::GetStringAvatarParam999999,
                 stat = UIAvatarUtility::GetStringAvatarParam9999;
  const BasicStatus is = avatar->getAdjusted();
  return {pool(is.HP),
          pool(is.MOP),
          pool(avatar->getAdjusted_charge_mop()),
          gdQelType::GetAvatarQelTypeName(avatar->avatar_qel_type_id),
          stat(is.Power),
          stat(is.Toughness),
          stat(is.Speed),
          stat(is.Technique),
          stat(is.Sense),
          stat(is.Mental)};
}

UIAvatarStatus::UIAvatarStatus() {
  _bg.bind(this, "bg");
  _btnLast.bind(this, "main_window/tab/btn_soubi");
  _last.bind(this, "main_window/tab_soubi");
  window_.bind(this, "main_window");
  _typeIcon.bind(this, "main_window/icon_type");
  _exp.bind(this, "main_window/exp");
  _name.bind(this, "main_window/bg/label_avater_name");
  _level.bind(this, "main_window/label_lv/label_num_00");
  _level_max.bind(this, "main_window/label_lv/label_num_01");
  _power.bind(this, "main_window/senryoku/label_num_01");
  _mission_icon.bind(this, "main_window/mission_icon");
  _guild_icon.bind(this, "main_window/guild_icon");
}

void UIAvatarStatus::UpdateInfo(const gdAvatar* target, bool isMission, const Owner& owner) {
  // A copy, so the caller's avatar may change or go afterwards. Such a change is seen only after
  // another call.
  _target = target ? std::optional(*target) : std::nullopt;
  owner_ = owner;
  ChangeMemory(isMission);
}

void UIAvatarStatus::ChangeMemory(bool isMission) {
  isMission_ = isMission;
  // Has to be set before show, which returns at once when nothing is stale.
  isStale_ = true;
  memoryChanged();
  show();
}

void UIAvatarStatus::show() {
  // While the window is hidden the flag stays set, so the work is put off and not lost: the next
  // call that finds the window active does it. Several changes in between cost one refill.
  if (!isStale_ || !window_ || !window_->isActiveInTree()) return;
  isStale_ = false;
  showHeader();
  UpdateIcon();
  Refill([this] { fillPages(); });
}

void UIAvatarStatus::showHeader() {
  constexpr const char* attributes[] = {"cmn_ic_class_g", "cmn_ic_class_c", "cmn_ic_class_p"};
  // Without an avatar this is -1, which like any number past the three names leaves the icon
  // without a sprite.
  const int attribute = _target ? _target->getAdjusted_AtkAttr() : -1;
  const auto* type = _target ? gdTable::Instance()->AvatarQelType.Item(_target->avatar_qel_type_id) : nullptr;
  _typeIcon->setSpriteName(attribute >= 0 && attribute < std::ssize(attributes) ? attributes[attribute] : "");
  _exp->setValue(_target ? _target->ExpPercentage(0) : 0);
  // The owner's name goes before the avatar's own, and the dash is left for when there is neither.
  _name->setText(!owner_.name.empty() ? owner_.name : _target ? _target->avatar_config.name : "-");
  _level->setText(_target ? std::to_string(_target->lv) : "-");
  _level_max->setText(type ? std::to_string(type->lv_max) : "-");
  const int power = _target ? _target->getAdjusted_battle_power(isMission_) : 0;
  _power->setText(_target ? UIAvatarUtility::GetStringAvatarParam99999(power) : "-");
}

void UIAvatarStatus::UpdateIcon() {
  // The parties are those of gdUserData. An avatar whose owner has a player_id other than 0 gets
  // neither icon, even if its avatar_no happens to equal one in a party.
  const auto isLed = [this](const auto& party) {
    return _target && owner_.player_id == 0 && party.avatar_no == _target->avatar_no;
  };
  _mission_icon->setActive(std::ranges::any_of(gdUserData::Party().PartyList, isLed));
  _guild_icon->setActive(isLed(gdUserData::Guild().PartyGvG));
}

void UIAvatarStatus::fillPages() {
  AvatarPages pages = pagesOfAvatar(_target ? &*_target : nullptr, isMission_, owner_.player_id);
  // Has to come before the first Show. Without an avatar there is nothing to hide, and the dashes
  // stay instead of turning into question marks.
  if (_target && owner_.isPrivate) maskPrivate(pages);
  _status->Show(pages.values);
  pages.qel ? _qel->Show(*pages.qel) : _qel->ShowInstead(pages.insteadOfQel);
  _skill->Show(std::move(pages.skills));
  _special->Show(std::move(pages.specials));
  // Nine places at three to a page make three pages. The cells read from the local pages by
  // reference, so they have to be filled before this method returns.
  _last->Show<UIAvatarStatus_Equip>(Resource::ui_list_28, "list_equip_{0:D2}", 3, std::ssize(wornPlaces),
                                    [&](auto& cell, int i) { cell.SetData(wornPlaces[i], pages.pieces[i]); });
}

PART(UIAvatarStatus);
