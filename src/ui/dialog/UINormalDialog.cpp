/*
 * Fills a message window from a table row and turns the way the player leaves it into one answer.
 * Show sets the texts and buttons and works out which button a retreat stands for; SetText
 * measures the text and has resize fit the window to it. The buttons, the cross, the back key and
 * a tap beside the window all end in tap, which answers, closes and then calls back. OnAwake has
 * to run before Show, for it takes the least text height from the layout.
 */
#include "ui/dialog/UINormalDialog.h"

#include <algorithm>

#include "assets/sound/gsSound.h"
#include "tables/ids/Values.h"
#include "ui/common/cmnWidgetUtilities.h"

namespace {

using Row = Table::DialogDataTableRow;
using Mode = Table::eDialogDataTableButtonMode;
using CloseMode = Table::eDialogDataTableCloseButtonMode;

constexpr float highest = 460;  // of a text; a longer one gets smaller letters
constexpr float titleHeight = 64;
constexpr const char* colors[] = {"btn_green", "btn_yellow"};

// Never the right one of two: whoever turns away hasn't said yes.
std::optional<UINormalDialog::ButtonIdx> wayOutOf(const Row& row) {
  // CP_AUTO fits either mode, CP_CENTER only a single button and CP_LEFT only a pair. A mismatch,
  // such as BUTTON_2 with CP_CENTER, gives nothing, and then OnBack and OnBackground do nothing.
  const bool single = row.mode == Mode::BUTTON_1, named = row.close_mode == CloseMode::CP_AUTO;
  if (single && (named || row.close_mode == CloseMode::CP_CENTER)) return UINormalDialog::Center;
  if (row.mode == Mode::BUTTON_2 && (named || row.close_mode == CloseMode::CP_LEFT))
    return UINormalDialog::Left;
  return {};
}

void moveUp(SceneObject& object, float by) { object.setPosition(object.position() + Vec3{0, by}); }

}  // namespace

UINormalDialog::UINormalDialog() {
  window_.bind(this, "window");
  header_.bind(this, "cap_header");
  title_.bind(this, "cap_header/Label_title");
  text_.bind(this, "explain");
  explain_.bind(this, "explain/Label_explain");
  center_.bind(this, "btn_dialog_c");
  left_.bind(this, "btn_dialog_l");
  right_.bind(this, "btn_dialog_r");
  close_.bind(this, "btn_close_anchor/btn_close");
}

void UINormalDialog::OnAwake() {
  leastHeight_ = textHeight_ = explain_->height();
  center_->SetCallback([this] { tap(Center, Center); });
  left_->SetCallback([this] { tap(Left, Left); });
  right_->SetCallback([this] { tap(Right, Right); });
  close_->SetCallback([this] { OnBack(); });
}

void UINormalDialog::Show(const Row& row, Taps taps) {
  taps_ = std::move(taps);
  const bool hasTitle = row.display_caption == Table::eDialogDataTableCaptionState::ON;
  title_->setText(hasTitle ? row.caption : "");
  header_->setActive(hasTitle);
  // resize leaves text_ in place, so this shift of 64 / 2 = 32 outlasts the SetText below.
  if (!hasTitle) moveUp(*text_, titleHeight / 2);
  SetText(row.text);
  setButton(center_, row.mode == Mode::BUTTON_1, row.center_label, row.center_col);
  setButton(left_, row.mode == Mode::BUTTON_2, row.left_label, row.left_col);
  setButton(right_, row.mode == Mode::BUTTON_2, row.right_label, row.right_col);
  wayOut_ = wayOutOf(row);
  // On a notice it would look like a refusal, unless the row names it.
  close_->SetActive(wayOut_ == Left || (wayOut_ && row.close_mode == CloseMode::CP_CENTER));
}

void UINormalDialog::setButton(Ref<UICommonButton> button, bool shown, const std::string& label, int color) {
  button->SetActive(shown);
  cmnWidgetUtilities::SetLabelObject(button->object(), label);
  // Any other number leaves the button the sprite it has.
  if (color >= 0 && color < std::ssize(colors))
    button->button()->setSprite(ButtonState::Normal, colors[color]);
}

void UINormalDialog::SetText(const std::string& text) {
  explain_->setText(text);
  // The height is read while it follows the text, and only then may letters shrink: a text 600
  // high ends in 460 with smaller ones.
  explain_->setFit(TextFit::GrowHeight);
  const float height = explain_->height();
  explain_->setFit(TextFit::Shrink);
  resize(std::clamp(height, leastHeight_, highest));
}

// The text stays where it is; all else goes with the edge of the window that it is nearer to.
void UINormalDialog::resize(float textHeight) {
  const float more = textHeight - std::exchange(textHeight_, textHeight);
  explain_->setHeight(textHeight);
  window_->setHeight(window_->height() + more);
  for (const auto& child : object()->children())
    if (child.get() != text_ && child.get() != window_->object())
      moveUp(*child, std::copysign(more / 2, child->position().y));
}

// button picks the callback, reported is what the answer and any receive; they differ for a tap
// beside the window. Background must not come as button, as own has only three entries.
void UINormalDialog::tap(ButtonIdx button, ButtonIdx reported) {
  question_.answer(reported);
  Close();
  // Moved out before the calls, so that a callback can Show this dialog again with new taps.
  const Taps taps = std::move(taps_);
  const std::function<void()> own[] = {taps.center, taps.left, taps.right};
  if (taps.any) taps.any(reported);
  if (own[button]) own[button]();
}

void UINormalDialog::OnBack() {
  if (wayOut_) tap(*wayOut_, *wayOut_);
}

void UINormalDialog::OnBackground() {
  if (!wayOut_) return;
  gsSound::PlaySE(Table::eSoundSETable::SE_CANCEL);
  tap(*wayOut_, Background);
}
