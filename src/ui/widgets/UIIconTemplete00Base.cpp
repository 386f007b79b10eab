/*
 * Binds the icon's parts and switches its marks, which are children found by name, so the names
 * here must match those in the layout.
 */
#include "ui/widgets/UIIconTemplete00Base.h"

#include "engine/ui/Label.h"

UIIconTemplete00Base::UIIconTemplete00Base() {
  _btn.bind(this, "");
  _iconTex.bind(this, "icon/ic");
}

void UIIconTemplete00Base::Clear() {
  // `block_00`, `item_type` and `unacq` have no setter in this class, but are hidden all the same.
  for (const char* one :
       {"block_00", "level", "num_poss", "item_type", "rare", "ic_lock", "ic_new", "ic_equipment",
        "ic_unit_party", "ic_unit_irai", "ic_awake", "ic_deactive", "unacq", "ic_active"})
    mark(one, false);
  object()->find("ic_equipment/num")->get<Label>()->setText("");  // it may be shown without one
}

void UIIconTemplete00Base::number(std::string_view child, std::string_view label, int value) {
  mark(child, true);
  object()->find(child)->find(label)->get<Label>()->setText(std::to_string(value));
}
