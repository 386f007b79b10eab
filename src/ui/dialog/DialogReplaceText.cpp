#include "ui/dialog/DialogReplaceText.h"

#include "engine/base/Log.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"

DialogReplaceText::DialogReplaceText(int dataId, const Params& params) {
  if (const auto* found = gdTable::Instance()->DialogData.Item(dataId))
    row = *found;
  else
    Log::warning("there is no dialog " + std::to_string(dataId));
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
