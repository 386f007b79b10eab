#pragma once
#include <memory>
#include <vector>

#include "engine/touch/TouchArea.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Panel.h"
#include "ui/UIBase.h"

class UIModalBase;

// What lies between the screen and the modal in front: it darkens the screen, and keeps touches away from it.
// Each scene has one.
class UIModalBackground : public UIBase {
 public:
  UIModalBackground();

  static Ref<SceneObject> Place();  // below which modals stand
  static Ref<UIModalBackground> Instance();

  // Puts a modal in front of all that is there, until the token is dropped.
  Token Put(Ref<UIModalBase> modal, bool useBlur);
  Ref<UIModalBase> Front() const { return entries_.empty() ? nullptr : entries_.back()->modal; }

  // Blurs the screen behind the modals, as long as somebody holds it.
  Token Blur();
  bool IsBlur() const { return blurs_ > 0; }

  void OnAwake() override;

 private:
  struct Entry {
    Ref<UIModalBase> modal;
    int depth;  // of the cover behind it
    Token blur;
  };
  void remove(const std::shared_ptr<Entry>& entry);
  void darken(bool on);
  void tapped();
  bool takeBack();

  Get<Panel> cover_;
  Get<TouchArea> area_;
  Get<SceneObject> shade_;
  Get<Camera> blur_;
  std::vector<std::shared_ptr<Entry>> entries_;  // the one in front last
  int blurs_ = 0;
  double deafUntil_ = 0;  // real time
};
