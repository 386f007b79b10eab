#pragma once
#include "ui/dialog/DialogReplaceText.h"
#include "ui/dialog/UIInputDialog.h"
#include "ui/dialog/UINormalDialog.h"
#include "ui/dialog/UITutorialDialog.h"
#include "ui/dialog/UITutorialInvalidTap.h"
#include "ui/dialog/UIWebViewDialogBase.h"

// Opens the dialogs that all screens use, in any scene. Whoever wants the answer gives handlers or waits for
// it:
//
//   UIDialogHolder::Open(ITEM_SELL, {.right = [this] { sell(); }});
//   if (co_await UIDialogHolder::Open({GUILD_JOIN, {guild.name}}) == UINormalDialog::Right) join(guild);
//
// A dialog that is closed by code or goes with its screen calls no handler; whoever waits gets nothing.
class UIDialogHolder : public UIBase {
 public:
  using Taps = UINormalDialog::Taps;
  using Tapped = Answer<UINormalDialog::ButtonIdx>;

  static Tapped Open(const DialogReplaceText& text, Taps taps = {});
  static Tapped OpenVariable(const DialogReplaceText& text, Taps taps = {});       // wider: for long texts
  static Tapped OpenVariableForce(const DialogReplaceText& text, Taps taps = {});  // it outlives the screen
  // One whose text changes while it is open, or that somebody closes.
  static Ref<UINormalDialog> OpenNormal(const DialogReplaceText& text, Taps taps = {});

  // By a row of DialogInputTable. The answer is the text, if the player accepts it.
  static Answer<std::string> OpenInput(int dialog_input_id, const std::string& text = {},
                                       bool isEmptiable = false, UIInputDialog::OnTapButton tap = {});

  // The answer is whether the player agreed. Only terms can be agreed to.
  using OnTap = UIWebViewDialogBase::OnTap;
  static Answer<bool> OpenWebView(const UIWebPage& page, OnTap tap = {});
  static Answer<bool> OpenKiyaku(const UIWebPage& page, OnTap tap = {});
  static Answer<bool> OpenWebViewFull(const UIWebPage& page, OnTap tap = {});
  static void CloseWebViewFull();  // as its close button would

  using DT_INFO = UITutorialDialog::DT_INFO;
  static Answer<bool> OpenTutorial(UITutorialDialog::Pages pages, std::function<void()> tap = {});

  // ---- that of this scene, made when it is needed; its object is the place of all dialogs
  static Ref<UIDialogHolder> Instance();

  bool IsBlur() const;  // of the screen behind
  // Nothing of the screen can be touched as long as somebody holds this, and the back key does nothing.
  // Dialogs are in reach.
  static Token lockScreen();
  // The same for tutorials, whose own window and hand stay in reach.
  void SetInvalidTap(bool on) { invalidTap_->SetInvalidTap(on); }
  Ref<UITutorialInvalidTap> GetInvalidTap() const { return invalidTap_; }

  void OnAwake() override;

 private:
  Ref<UITutorialInvalidTap> invalidTap_;
};
