#pragma once
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/touch/Touchable.h"
#include "engine/ui/Label.h"

// Shows one of several texts. A tap opens the list of all over everything else; a choice or a touch elsewhere
// closes it.
class PopupList : public Touchable {
 public:
  using Inert = PopupList;
  static const ComponentKind kind;

  // The chosen text has changed, whoever did it. Handlers get the list that tells them.
  Event<PopupList&> changed;
  Event<> picked;  // the player has tapped an item, be it the chosen one; told before the change

  const std::vector<std::string>& items() const { return items_; }
  void setItems(std::vector<std::string> items);  // no change of the choice; the first stands for none

  const std::string& value() const { return value_; }
  int position() const;  // of the value among the items; -1: it is none of them
  void setValue(std::string value) { set(std::move(value), true); }
  void setPosition(int position);  // nothing happens when there is no such item
  void setSilently(std::string value) { set(std::move(value), false); }

  Link<Label> label{"Label"};  // shows the value; the items look like it
  int itemHeight = 44;
  Color backColor{0.1f, 0.1f, 0.15f, 0.95f}, chosenColor{0.3f, 0.4f, 0.6f, 1};

  void open();
  void close();
  bool isOpen() const { return static_cast<bool>(list_); }
  static bool closeAny();  // false when none is open

  void wake() override;
  void tapped(const Press&) override { open(); }
  std::unique_ptr<Component> copy() const override { return std::make_unique<PopupList>(*this); }

 protected:
  void disabled() override { close(); }

 private:
  void set(std::string value, bool tell);
  void show();
  void readItems(const std::string& texts);  // "one|two"
  Rect listArea();
  void addRow(const Rect& area, int position);

  std::vector<std::string> items_;
  std::string value_;
  Uncopied<Ref<SceneObject>> list_;
};
