#include "ui/UIBase.h"

#include "app/bs.h"
#include "engine/scene/World.h"
#include "ui/view/UIView.h"
#include "ui/view/UIViewHolder.h"

Ref<UIViewHolder> UIBase::ViewHolder() {
  return World::get().find(std::string("/") + bs::exe)->get<UIViewHolder>();
}

Ref<UIView> UIBase::View() const {
  for (auto at = object(); at; at = at->parent())
    for (auto& component : at->components())
      if (const auto* part = dynamic_cast<const UIBase*>(component.get()); part && part->view_)
        return part->view_;
  return {};
}
