#include "game/skillblocks/blocks/UISkillBlockList_Button.h"

#include "engine/base/Format.h"
#include "entities/gdAvatar.h"
#include "game/skillblocks/blocks/BlockFacts.h"

const Bindings& UISkillBlockList_Button::GetInitialData() const {
  using Self = UISkillBlockList_Button;
  static const Bindings all{
      Bind::below("", UIAuraViewListButtonBase::GetInitialData()),
      Bind::get("block_00", &Self::_blockTF),
      Bind::get("name", &Self::_name),
      Bind::get("deactive", &Self::_deactive),
      Bind::get("deactive/qel", &Self::_errorQel),
      Bind::get("deactive/over", &Self::_errorWaku),
      Bind::get("deactive/size_over", &Self::_errorSize),
  };
  return all;
}

void UISkillBlockList_Button::OnAwake() {
  UIAuraViewListButtonBase::OnAwake();
  _mesh = UISkillBlockMesh::Create(_blockTF, 20);
  Warning(None);
}

void UISkillBlockList_Button::SetData(AuraItem data) {
  UIAuraViewListButtonBase::SetData(data);
  const gdSkillBlock& block = *BlockFacts::Owned(data);
  _mesh->InitBlock_Small(block);
  _name->setText(block.name);
}

void UISkillBlockList_Button::Warning(WarningMode mode) {
  IsBlack(mode != None);
  _errorQel->setActive(mode == Qel);
  _errorWaku->setActive(mode == Waku);
  _errorSize->setActive(mode == Size);
}

void UISkillBlockList_Button::SetErrorColor(const gdAvatar& avatar) {
  const QelStatus have = avatar.getAdjusted_Qel(), need = BlockFacts::Need(*BlockFacts::Owned(_data));
  std::vector<int> lacking;
  for (int number = 1; const auto kind : BlockFacts::QelKinds) {
    if (have.*kind < need.*kind) lacking.push_back(number);
    ++number;
  }
  const auto icons = _errorQel->getAllInChildren<Sprite>();
  for (std::size_t i = 0; i < icons.size(); ++i) {
    icons[i]->object()->setActive(i < lacking.size());
    // The last one only says that there are more.
    if (i < lacking.size())
      icons[i]->setSpriteName(formatText("aura_icon_qel_{0:D2}", i + 1 < icons.size() ? lacking[i] : 0));
  }
  _errorQel->getInChildren<Grid>()->reposition();
}
