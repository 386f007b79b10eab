#pragma once
#include <optional>

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "tables/rows/DialogDataTable.h"
#include "ui/dialog/Answer.h"
#include "ui/dialog/UIModalBase.h"
#include "ui/widgets/UICommonButton.h"

// A text with one button, or with two, of which the right one means yes. The window grows with the text.
//
// The back key and a tap beside it stand for the only button or for the left one, or for none, as its row
// says. So does the cross in the corner, which a notice has only with CP_CENTER.
class UINormalDialog : public UIModalBase {
 public:
  UINormalDialog();

  enum ButtonIdx { Center, Left, Right, Background };  // the last: a tap beside it
  using OnTapButton = std::function<void(ButtonIdx)>;

  // Called in the frame of the tap. The dialog closes in any case.
  struct Taps {
    OnTapButton any;
    std::function<void()> center, left, right;
  };

  void Show(const Table::DialogDataTableRow& row, Taps taps);
  void SetText(const std::string& text);
  Answer<ButtonIdx> answer() const { return question_.answer(); }

  void OnAwake() override;

 protected:
  void OnBack() override;
  void OnBackground() override;

 private:
  void setButton(Ref<UICommonButton> button, bool shown, const std::string& label, int color);
  void tap(ButtonIdx button, ButtonIdx reported);
  void resize(float textHeight);

  Get<SceneObject> header_, text_;
  Get<Sprite> window_;
  Get<Label> title_, explain_;
  Add<UICommonButton> center_, left_, right_, close_;
  std::optional<ButtonIdx> wayOut_;
  Taps taps_;
  Question<ButtonIdx> question_;
  float leastHeight_ = 0, textHeight_ = 0;
};
