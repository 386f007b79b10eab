#pragma once
#include <optional>
#include <vector>

#include "engine/base/Format.h"
#include "tables/DialogDataTable.h"

// What a dialog says: a row of DialogDataTable, with what takes the places of {0}, {1} … in its text; or, for
// what comes from elsewhere, a text with one button.
//
//   GENERIC_OK    {GUILD_PLAYER_INVITE, {player.name}}    {"エラー", reason, "OK"}
struct DialogReplaceText {
  // No std::initializer_list: the compiler can't keep one over a co_await.
  struct Params {
    template <std::convertible_to<FormatArgument>... Values>
    Params(const Values&... values) : all{FormatArgument(values)...} {}
    std::vector<FormatArgument> all;
  };

  DialogReplaceText(int dataId, const Params& params = {});
  DialogReplaceText(std::string caption, std::string text, std::string button);

  std::optional<Table::DialogDataTableRow> row;  // nothing: there is none of this id
};
