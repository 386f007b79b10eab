#include "game/items/UIIconGrid.h"

#include "game/Screens.h"
#include "game/skillblocks/shape/UISkillBlockMesh.h"
#include "tables/ResourceId.h"
#include "ui/widgets/UIIconTemplete00Base.h"

namespace {

struct UIIconGridButton : UIIconTemplete00Base {
  Ref<SceneObject> _hide, _bg, _type;
  Ref<Label> _typeLabel;
  Ref<UISkillBlockMesh> mesh;

  const Bindings& GetInitialData() const override {
    using Self = UIIconGridButton;
    static const Bindings all{
        Bind::below("", UIIconTemplete00Base::GetInitialData()),
        Bind::get("unacq", &Self::_hide),
        Bind::get("block_00", &Self::_bg),
        Bind::get("item_type", &Self::_type),
        Bind::get("item_type/item_type_label", &Self::_typeLabel),
    };
    return all;
  }

  void SetData(const UIIconGrid::Entry& entry, bool takesLongTaps) {
    Clear();
    _btn->setEnabled(!entry.isHide);
    _btn->SetCallback(entry.tap);
    _btn->SetCallbackLongTap(takesLongTaps ? entry.tap : nullptr);
    _hide->setActive(entry.isHide);
    ShowPicture(_iconTex, entry.isHide ? Table::resourceId("icon_i#####", 20) : entry.icon);
    if (entry.isHide) return;

    if (entry.count) Count(static_cast<int>(*entry.count));
    if (entry.rarity) Rarity(*entry.rarity);
    _type->setActive(!entry.caption.empty());
    _typeLabel->setText(entry.caption);
    if (!entry.block) return;
    _bg->setActive(true);
    if (!mesh) mesh = UISkillBlockMesh::Create(_bg, 4);
    mesh->object()->setScale(1.4f);
    mesh->InitBlock_Small(*entry.block);
  }
};

}  // namespace

void UIIconGrid::OnAwake() {
  AddRow<UIIconGridButton>(Resource::ui_icon_template_00, "button_{0}", [this](auto& button, int index) {
    button.SetData(entries_[index], TakesLongTaps);
  });
}

void UIIconGrid::Show(std::vector<Entry> entries) {
  Refresh(std::move(entries));
  SetScrollPosition(0);
}

void UIIconGrid::Refresh(std::vector<Entry> entries) {
  entries_ = std::move(entries);
  UpdateListData(std::ssize(entries_));
  ResetListData();
}
