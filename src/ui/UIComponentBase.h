#pragma once
#include "engine/content/Bind.h"

// A part of a screen. It lists what it needs of the objects below it, and has it when `OnAwake` is called:
//
//   class UINews : public UIBase {
//    public:
//     const Bindings& GetInitialData() const override {
//       static const Bindings all{Bind::get("title/label", &UINews::title_), Bind::add("btn_ok",
//       &UINews::ok_)}; return all;
//     }
//     void OnAwake() override { ok_->SetCallback([this] { read(); }); }
//
// A part that is added to a hidden object wakes when that is first shown. One that others bind and may find
// missing declares `using Inert = UINews;`: its members then do nothing.
class UIComponentBase : public Component, public Bound {
 public:
  virtual const Bindings& GetInitialData() const;  // none
  virtual void OnAwake() {}                        // once, when all is bound
  virtual void OnStart() {}                        // once, before its first frame
  virtual void OnUpdate() {}                       // each frame
  virtual void OnDestroy() {}                      // if it had woken

  const Bindings& bindings() const final { return GetInitialData(); }
  void wake() override;
  void start() override { OnStart(); }
  void update() override { OnUpdate(); }
  void destroyed() override { OnDestroy(); }
};
