/*
 * Makes the row that a dialog shows, either from the table by its id or from given texts. Values
 * lose their markup when Params is built, and are then put into the row's text. An unknown id logs
 * a warning and leaves row empty, so whoever uses it must check.
 */
#include "ui/dialog/DialogReplaceText.h"

#include "engine/base/Log.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"

// The wide brackets look the same and are no marks.
std::string DialogReplaceText::Params::withoutMarkup(std::string_view text) {
  std::string plain;
  for (const char letter : text)
    if (letter == '[')
      plain += "［";
    else if (letter == ']')
      plain += "］";
    else
      plain += letter;
  return plain;
}

DialogReplaceText::DialogReplaceText(int dataId, const Params& params) {
  if (const auto* found = gdTable::Instance()->DialogData.Item(dataId))
    row = *found;
  else
    Log::warning("there is no dialog " + std::to_string(dataId));
  // Changes the copy, not the table. Without values the text is not formatted, so its braces stay
  // as written.
  if (row && !params.all.empty()) row->text = formatText(row->text, params.all);
}

DialogReplaceText::DialogReplaceText(std::string caption, std::string text, std::string button) {
  using namespace Table;
  row = DialogDataTableRow{.display_caption = eDialogDataTableCaptionState::ON,
                           .mode = eDialogDataTableButtonMode::BUTTON_1,
                           .center_col = eDialogDataTableButtonColor::YELLOW,
                           .close_mode = eDialogDataTableCloseButtonMode::CP_AUTO,
                           .text = std::move(text),
                           .caption = std::move(caption),
                           .center_label = std::move(button)};
}
