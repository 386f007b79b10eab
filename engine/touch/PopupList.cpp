/*
 * Lets the player choose one of several texts. The object shows the chosen one in its label, and
 * open() builds a panel with a row for each item, laid out in the object's space and then moved to
 * the top of the scene. A click on a row closes the list and sets the value; a press elsewhere
 * just closes it. The open list is an object of its own that close() destroys, so nothing of it is
 * kept between two openings.
 */
#include "engine/touch/PopupList.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/scene/World.h"
#include "engine/touch/EventTrigger.h"
#include "engine/touch/TouchRouter.h"
#include "engine/touch/UIButtonEx.h"
#include "engine/ui/Mesh.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Screen.h"

const ComponentKind PopupList::kind = ComponentKind::of<PopupList>(
    "popup-list", nullptr,
    {property("items", &PopupList::readItems), property("value", &PopupList::setSilently),
     property("label", &PopupList::label), property("item-height", &PopupList::itemHeight),
     property("back-color", &PopupList::backColor), property("chosen-color", &PopupList::chosenColor)});

void PopupList::wake() {
  Touchable::wake();
  show();
}

// ---- the choice

void PopupList::readItems(const std::string& texts) { setItems(split(texts, "|")); }

void PopupList::setItems(std::vector<std::string> items) {
  items_ = std::move(items);
  // The first item is taken only when there is no value yet. A value that isn't among the new
  // items stays, and position() is then -1.
  if (value_.empty() && !items_.empty()) setSilently(items_.front());
}

int PopupList::position() const {
  // Of equal items the first one counts, so only that row is marked as chosen.
  const auto at = std::ranges::find(items_, value_);
  return at == items_.end() ? -1 : static_cast<int>(at - items_.begin());
}

void PopupList::setPosition(int position) {
  if (position >= 0 && position < static_cast<int>(items_.size()))
    setValue(items_[static_cast<std::size_t>(position)]);
}

void PopupList::set(std::string value, bool tell) {
  // Choosing the same value again tells nobody.
  if (value == value_) return;
  value_ = std::move(value);
  show();
  if (tell) changed(*this);
}

void PopupList::show() {
  if (const Ref<Label> shown = label.from(*this)) shown->setText(value_);
}

// ---- the open list

namespace {

constexpr char openListName[] = "popup list";

void addBox(Ref<SceneObject> parent, const Rect& area, Color color, int depth) {
  auto box = SceneObject::create("box", parent)->add<Mesh>();
  box->setDepth(depth);
  box->setShape({{{area.x, area.y}, {}, color},
                 {{area.right(), area.y}, {}, color},
                 {{area.right(), area.top()}, {}, color},
                 {{area.x, area.top()}, {}, color}},
                {0, 1, 2, 0, 2, 3});
}

}  // namespace

// Below the object, or above where the screen has no room for it. In the object's space.
Rect PopupList::listArea() {
  // The object needs a touch area, as its size gives the list its width and place.
  const Rect own = object()->get<TouchArea>()->area();
  const float height = static_cast<float>(itemHeight) * static_cast<float>(items_.size());
  const float bottom = pointIn(*object(), {0, 0}).y;
  const float top = pointIn(*object(), {0, Screen::get().height()}).y;
  if (own.y - height >= bottom) return {own.x, own.y - height, own.width, height};
  // Five items of 40 need 200. An object from 100 to 150 on a screen from 0 to 720 has no room
  // below, so the list starts at 150. Where it would pass the top it is pushed down over the
  // object, but never under the bottom.
  return {own.x, std::max(bottom, std::min(own.top(), top - height)), own.width, height};
}

void PopupList::open() {
  if (isOpen() || items_.empty() || !isActiveAndEnabled()) return;
  const Rect area = listArea();
  const int front = Painter::get().panels().back()->depth() + 1;
  list_ = SceneObject::create(openListName, object());
  list_->add<Panel>()->setDepth(front);

  auto outside = SceneObject::create("outside", list_);
  // Takes touches at any point, so that a press beside the rows closes the list.
  outside->add<TouchArea>()->shape = [](Vec2) { return true; };
  auto anywhere = outside->add<EventTrigger>();
  anywhere->press.subscribe(anywhere, [this] { close(); });

  addBox(list_, area, backColor, 0);
  for (std::size_t i = 0; i < items_.size(); ++i) {
    const auto height = static_cast<float>(itemHeight);
    // The first item stands on top: of three with a height of 40, it begins 80 above the list's
    // lower edge.
    const float below = static_cast<float>(items_.size() - i - 1) * height;
    addRow({area.x, area.y + below, area.width, height}, static_cast<int>(i));
  }
  // After the rows are made, so that they get the layer too.
  list_->setLayerOfTree(object()->layer());

  // Last, because the areas above are in the object's space. closeAny() also relies on it, as it
  // looks for the list at the top of the scene.
  list_->setParent({}, Keep::Placement);  // where no panel cuts it off
}

void PopupList::addRow(const Rect& area, int position) {
  if (position == this->position()) addBox(list_, area, chosenColor, 1);
  auto row = SceneObject::create("item", list_);
  auto place = row->add<TouchArea>();
  place->center = area.center();
  place->size = area.size();

  const Ref<Label> look = label.from(*this);
  // A copy of the object's own label makes the rows look like it.
  auto text =
      look ? look->object()->clone(row)->get<Label>() : SceneObject::create("Label", row)->add<Label>();
  text->setText(items_[static_cast<std::size_t>(position)]);
  text->setSize({area.width - 16, area.height});
  text->setDepth(2);
  text->object()->setScale(1);
  // The area depends on the text and the size, so both are set before it is centred.
  text->object()->setPosition(area.center() - text->localArea().center());

  auto button = row->add<UIButtonEx>();
  button->SoundSEID = -1;
  button->target = text.as<Widget>();
  button->click.subscribe(button, [this, position] {
    // The list is gone before anyone hears of the choice. picked() fires even for the present
    // value, where set() stays silent.
    close();
    picked();
    setPosition(position);
  });
}

void PopupList::close() {
  if (isOpen()) list_->destroy();
}

bool PopupList::closeAny() {
  const auto list = World::get().find(std::string("/") + openListName);
  if (!list) return false;
  list->destroy();
  return true;
}
