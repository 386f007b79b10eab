/*
 * Links a part of a screen to its surroundings: the holder of views, the view it stands in and the
 * guide line of its layout.
 */
#include "ui/UIBase.h"

#include "app/bs.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "engine/ui/Label.h"
#include "tables/gdTable.h"
#include "ui/view/UIView.h"
#include "ui/view/UIViewHolder.h"

Ref<UIViewHolder> UIBase::ViewHolder() {
  return World::get().find(std::string("/") + bs::exe)->get<UIViewHolder>();
}

// Climbs from its own object and takes the first view set on a UIBase, so the nearest one wins.
Ref<UIView> UIBase::View() const {
  for (auto at = object(); at; at = at->parent())
    for (auto& component : at->components())
      if (const auto* part = dynamic_cast<const UIBase*>(component.get()); part && part->view_)
        return part->view_;
  return {};
}

void UIBase::SetPageGuide(int text) {
  const auto line = object()->find("page_guide/page_guide_bg/Panel/Label");
  if (!line) return Log::error(nameOf(typeid(*this)) + " on \"" + object()->name() + "\" has no page guide");
  line->get<Label>()->setText(gdTable::GetString(text));
}
