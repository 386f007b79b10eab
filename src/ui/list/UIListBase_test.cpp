#include "ui/list/UIListBase.h"

#include "engine/touch/TouchArea.h"
#include "tables/StringTable.h"
#include "ui/TestScenes.h"
#include "ui/UIViewHolder.h"

namespace {

using testing::ElementsAre;

enum Templates { screen = 1, row, title };

// What its rows show, by the names of their objects.
struct Shelf : UIBase {
  Ref<UIListBase> list;
  int rows = 0, fills = 0;
  std::string word = "entry ";

  const Bindings& GetInitialData() const override {
    static const Bindings all{Bind::add("scroll/grid", &Shelf::list)};
    return all;
  }
};

}  // namespace
