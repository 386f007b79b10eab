/*
 * Shows a vector of entries as icon buttons in a scrolling list. Show and Refresh store the
 * entries and tell the list how many there are, and the function given in OnAwake fills a button
 * from the entry at its index.
 */
#include "game/items/UIIconGrid.h"

#include "game/Screens.h"
#include "game/skillblocks/shape/UISkillBlockMesh.h"
#include "tables/ResourceId.h"
#include "ui/widgets/UIIconTemplete00Base.h"

namespace {

struct UIIconGridButton : UIIconTemplete00Base {
  Get<SceneObject> _hide{this, "unacq"};
  Get<SceneObject> _bg{this, "block_00"};
  Get<SceneObject> _type{this, "item_type"};
  Get<Label> _typeLabel{this, "item_type/item_type_label"};
  Ref<UISkillBlockMesh> mesh;

  void SetData(const UIIconGrid::Entry& entry, bool takesLongTaps) {
    // The button may have shown another entry before, and the early returns below count on a clean
    // start.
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
    // Made at the first block and then kept; later blocks only refill it.
    if (!mesh) mesh = UISkillBlockMesh::Create(_bg, 4);
    mesh->InitBlock_Small(*entry.block);
    mesh->FillSlot({78, 72});
    mesh->object()->setPosition({5, -9});  // clear of the star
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
  // The entries go in before the list is told, since its buttons read them by index.
  entries_ = std::move(entries);
  UpdateListData(std::ssize(entries_));
}
