#pragma once
#include <optional>

#include "engine/layout/Grid.h"
#include "engine/layout/UIScrollViewEx.h"
#include "ui/UIBase.h"

// A list as long as one likes, with no more rows than can be seen. It stands with the toolkit's grid below a
// scroll view; the grid says how large a row is and how many stand side by side.
//
//   Add<UIListBase> list_{this, "list_scroll/scrollview/grid"};
//
//   list_->AddRow<UIUnitIcon>(eM_Resource::ui_icon_template_00, "unit_{0:D3}",
//                             [this](UIUnitIcon& icon, int index) { icon.Show(units_[index]); });
//   list_->InitListData(units_.size());
//
// A screen can also be the list: it derives from this one, and its constructor says where `grid` stands:
//
//   UIUnitList() { grid.bind(this, "list_scroll/scrollview/grid"); }
class UIListBase : public UIBase {
 public:
  using Inert = UIListBase;

  static constexpr int MaxListObjects = 6;  // lines that are there at least

  Get<Grid> grid{this, ""};
  Ref<UIScrollViewEx> scrollEx() const { return grid->object()->getInParents<UIScrollViewEx>(); }

  // What a row is made of, and what it shows. It is named after the number of its entry.
  template <class Row>
  void AddRow(std::uint32_t res_id, std::string name, std::function<void(Row& row, int index)> fill) {
    kinds_.push_back({res_id, std::move(name), [fill = std::move(fill)](SceneObject& object, int index) {
                        if constexpr (std::is_same_v<Row, SceneObject>)
                          fill(object, index);
                        else
                          fill(*object.getOrAdd<Row>(), index);
                      }});
  }
  std::function<int(int index)> KindOf;     // of several kinds of rows, by the order in which they were added
  std::function<float(int line)> HeightOf;  // where they differ; otherwise the grid's

  // ---- what it lists. All of this shows in the next frame.
  int ListMax = 0;                           // entries
  void InitListData(int count);              // from the top
  void UpdateListData(int count);            // where it is; every row is filled anew
  void ResetListData() { isStale_ = true; }  // every row anew, since what it shows has changed

  // How far it is scrolled down: for a view that wants to show it there again. What is too far is the end.
  float ScrollPosition() const { return goal_ ? *goal_ : scrolled(); }
  void SetScrollPosition(float position);

  void start() override;
  void update() override;

 private:
  struct Kind {
    std::uint32_t res_id;
    std::string name;
    std::function<void(SceneObject& object, int index)> fill;
  };
  struct Row {
    Ref<SceneObject> object;
    std::size_t kind;
    int index;  // of the entry that it shows; -1: none
  };

  int columns() const { return std::max(1, grid->maxPerLine); }
  int lines() const { return (ListMax + columns() - 1) / columns(); }
  float topOf(int line) const;  // below the top of the list
  int linesAbove(float place) const;
  float top() const;  // of the list, in the scroll view's space
  float scrolled() const;

  void rebuild();
  void measure();
  void showWindow();
  void show(int first, int end);
  Row& take(std::size_t kind);
  void fill(int index);

  std::vector<Kind> kinds_;
  std::vector<Row> rows_;
  std::vector<float> tops_;     // of the lines and of what would follow them; empty: all are equally high
  std::optional<float> goal_;   // where it is to be scrolled
  std::pair<int, int> window_;  // the entries that have rows: the first, and the one after the last
  bool isStale_ = false;
};
