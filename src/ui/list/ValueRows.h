#pragma once
#include <functional>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/ui/Label.h"
#include "ui/common/cmnUIUtility.h"

// The colours of a power-up: blue for a value that has become better, red for worse. Reversed, less is
// better.
inline void UpdateColor(Ref<Label> label, std::int64_t before, std::int64_t after, bool isReverse = false) {
  constexpr Color same{1, 1, 1, 1}, better{0.04f, 0.85f, 1, 1}, worse{0.93f, 0.25f, 0.25f, 1};
  label->setColor(after == before ? same : (after > before) != isReverse ? better : worse);
}

// What labels show of a record, as data: the path of each below the part, and the value.
//
//   static const ValueRows<gdUnit> rows{{"hp/value", &gdUnit::hp},
//                                       {"power/value", &gdUnit::btl_power, "{0:#,0}"},
//                                       {"name", [](const gdUnit& unit) { return nameOf(unit); }}};
//   rows.Show(object(), unit);
//   rows.Show(object(), after, before);  // numbers in green where they have grown, in red where they fell
//   rows.ShowPowerup(object(), after, before);  // the same with the colours of UpdateColor
template <class Record>
class ValueRows {
 public:
  class Row {
   public:
    template <class Get>
    Row(std::string path, Get get, std::string form = "{0}")
        : path_(std::move(path)),
          text_([get, form = std::move(form)](const Record& record) {
            return formatText(form, std::invoke(get, record));
          }),
          change_([get](const Record& after, const Record& before) {
            if constexpr (!Number<std::decay_t<std::invoke_result_t<Get, const Record&>>>) return 0;
            const auto now = std::invoke(get, after), then = std::invoke(get, before);
            return (now > then) - (now < then);
          }) {}

    Row reversed() && {  // less of it is better
      isReverse_ = true;
      return std::move(*this);
    }

   private:
    friend class ValueRows;
    std::string path_;
    std::function<std::string(const Record&)> text_;
    std::function<int(const Record&, const Record&)> change_;
    bool isReverse_ = false;
    mutable bool reported_ = false;
  };
  ValueRows(std::initializer_list<Row> rows) : rows_(rows) {}

  void Show(Ref<SceneObject> part, const Record& record) const {
    for (const Row& row : rows_) labelOf(row, part)->setText(row.text_(record));
  }
  void Show(Ref<SceneObject> part, const Record& after, const Record& before) const {
    Show(part, after);
    for (const Row& row : rows_)
      cmnUIUtility::SetStatusLabelCol(labelOf(row, part),
                                      row.change_(after, before) * (row.isReverse_ ? -1 : 1));
  }
  void ShowPowerup(Ref<SceneObject> part, const Record& after, const Record& before) const {
    Show(part, after);
    for (const Row& row : rows_)
      UpdateColor(labelOf(row, part), 0, row.change_(after, before), row.isReverse_);
  }

 private:
  static Ref<Label> labelOf(const Row& row, Ref<SceneObject> part) {
    const auto label = part->find(row.path_)->template get<Label>();
    if (!label && !std::exchange(row.reported_, true))
      Log::warning("\"" + part->name() + "\" lacks the label \"" + row.path_ + "\"");
    return label;
  }
  std::vector<Row> rows_;
};
