/*
 * Draws one skill block as a list button, with its small shape, its name and the reason why it
 * can't be placed. The constructor binds the parts, OnAwake creates the mesh, and only then can
 * SetData fill it. Warning chooses which reason is visible, while SetErrorColor fills in the icons
 * of the Qel reason for one avatar.
 */
#include "game/skillblocks/blocks/UISkillBlockList_Button.h"

#include "engine/base/Format.h"
#include "entities/gdAvatar.h"
#include "game/skillblocks/blocks/BlockFacts.h"

UISkillBlockList_Button::UISkillBlockList_Button() {
  _blockTF.bind(this, "block_00");
  _name.bind(this, "name");
  _deactive.bind(this, "deactive");
  _errorQel.bind(this, "deactive/qel");
  _errorWaku.bind(this, "deactive/over");
  _errorSize.bind(this, "deactive/size_over");
}

void UISkillBlockList_Button::OnAwake() {
  UIAuraViewListButtonBase::OnAwake();
  _mesh = UISkillBlockMesh::Create(_blockTF, 20);
  Warning(None);
}

void UISkillBlockList_Button::SetData(AuraItem data) {
  UIAuraViewListButtonBase::SetData(data);
  // The id must be that of a block the player owns, since the result is dereferenced at once.
  // SetErrorColor relies on the same.
  const gdSkillBlock& block = *BlockFacts::Owned(data);
  _mesh->InitBlock_Small(block);
  _mesh->FillSlot({108, 76});
  _name->setText(block.name);
}

// Shows one reason at a time; None hides all three and lifts the darkening.
void UISkillBlockList_Button::Warning(WarningMode mode) {
  IsBlack(mode != None);
  _errorQel->setActive(mode == Qel);
  _errorWaku->setActive(mode == Waku);
  _errorSize->setActive(mode == Size);
}

void UISkillBlockList_Button::SetErrorColor(const gdAvatar& avatar) {
  const QelStatus have = avatar.getAdjusted_Qel(), need = BlockFacts::Need(*BlockFacts::Owned(_data));
  std::vector<int> lacking;
  // The number advances for each kind, lacking or not, so it names the kind's place in QelKinds
  // counted from 1.
  for (int number = 1; const auto kind : BlockFacts::QelKinds) {
    if (have.*kind < need.*kind) lacking.push_back(number);
    ++number;
  }
  const auto icons = _errorQel->getAllInChildren<Sprite>();
  // With three icons and the kinds 1, 4, 5 and 6 lacking, the names end in 01, 04 and 00. Surplus
  // icons are hidden.
  for (std::size_t i = 0; i < icons.size(); ++i) {
    icons[i]->object()->setActive(i < lacking.size());
    // The last one only says that there are more.
    if (i < lacking.size())
      icons[i]->setSpriteName(formatText("aura_icon_qel_{0:D2}", i + 1 < icons.size() ? lacking[i] : 0));
  }
  // Laid out last, when it is settled which icons are visible.
  _errorQel->getInChildren<Grid>()->reposition();
}
