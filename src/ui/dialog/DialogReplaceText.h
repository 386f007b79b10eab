#pragma once
#include <list>
#include <optional>
#include <vector>

#include "engine/base/Format.h"
#include "tables/rows/DialogDataTable.h"

// What a dialog says: a row of DialogDataTable, with what takes the places of {0}, {1} … in its text; or, for
// what comes from elsewhere, a text with one button.
//
//   GENERIC_OK    {GUILD_PLAYER_INVITE, {player.name}}    {"エラー", reason, "OK"}
//
// The row's own text may have markup; in what is put into it brackets are nothing but brackets.
struct DialogReplaceText {
  // No std::initializer_list: the compiler can't keep one over a co_await.
  struct Params {
    template <std::convertible_to<FormatArgument>... Values>
    Params(const Values&... values) {
      (add(values), ...);
    }
    Params(const Params&) = delete;
    std::vector<FormatArgument> all;

   private:
    template <class Value>
    void add(const Value& value) {
      if constexpr (std::convertible_to<const Value&, std::string_view>)
        all.emplace_back(texts_.emplace_back(withoutMarkup(value)));
      else
        all.emplace_back(value);
    }
    static std::string withoutMarkup(std::string_view text);
    std::list<std::string> texts_;
  };

  DialogReplaceText(int dataId, const Params& params = {});
  DialogReplaceText(std::string caption, std::string text, std::string button);

  std::optional<Table::DialogDataTableRow> row;  // nothing: there is none of this id
};
