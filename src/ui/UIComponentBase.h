#pragma once
#include "engine/content/Bind.h"

// A part of a screen. Its members say where they stand below it, and are there when `OnAwake` is called:
//
//   class UINews : public UIBase {
//     Get<Label> title_{this, "title/label"};
//     Add<UICommonButton> ok_{this, "btn_ok"};
//
//     void OnAwake() override { ok_->SetCallback([this] { read(); }); }
//
// A part that is added to a hidden object wakes when that is first shown. One that others bind and may find
// missing declares `using Inert = UINews;`: its members then do nothing.
class UIComponentBase : public Bound {
 public:
  const Bindings& GetInitialData() const { return bindings(); }
  virtual void OnAwake() {}    // once, when all is bound
  virtual void OnStart() {}    // once, before its first frame
  virtual void OnUpdate() {}   // each frame
  virtual void OnDestroy() {}  // if it had woken

  void wake() override;
  void start() override { OnStart(); }
  void update() override { OnUpdate(); }
  void destroyed() override { OnDestroy(); }
};
