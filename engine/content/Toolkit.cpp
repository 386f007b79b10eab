/*
 * Collects the kinds of components that the engine itself brings along, for whoever needs them all
 * in one list. It holds their addresses, not copies, so a kind is the same object here as in its
 * class.
 */
#include "engine/content/Kinds.h"
#include "engine/layout/Anchor.h"
#include "engine/layout/CenterOnChild.h"
#include "engine/layout/Grid.h"
#include "engine/layout/ScrollBar.h"
#include "engine/layout/ScrollHandle.h"
#include "engine/layout/UIScrollViewEx.h"
#include "engine/layout/WrapContent.h"
#include "engine/motion/Spring.h"
#include "engine/motion/TweenKinds.h"
#include "engine/puppet/Puppet.h"
#include "engine/touch/ButtonScale.h"
#include "engine/touch/DragObject.h"
#include "engine/touch/EventTrigger.h"
#include "engine/touch/PopupList.h"
#include "engine/touch/Slider.h"
#include "engine/touch/TextInput.h"
#include "engine/touch/Toggle.h"
#include "engine/touch/TouchArea.h"
#include "engine/touch/UIButtonEx.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Effect.h"
#include "engine/ui/Gui2d.h"
#include "engine/ui/Label.h"
#include "engine/ui/Mesh.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprite.h"

// The list is built at the first call and then kept until the program ends, so the reference may
// be held; C++ lets only one thread build it. A new component takes part once its header is
// included above and its kind is entered here; the groups are just for reading.
const Kinds& toolkit() {
  static const Kinds all{
      // seen
      &Panel::kind, &Label::kind, &Sprite::kind, &Picture::kind, &Mesh::kind, &Effect::kind, &Camera::kind,
      &Gui2d::kind, &Puppet::kind,
      // touched
      &TouchArea::kind, &UIButtonEx::kind, &ButtonTint::kind, &ButtonScale::kind, &EventTrigger::kind,
      &Toggle::kind, &Slider::kind, &PopupList::kind, &DragObject::kind, &TextInput::kind,
      // in order
      &Grid::kind, &UIScrollViewEx::kind, &ScrollHandle::kind, &ScrollBar::kind, &CenterOnChild::kind,
      &WrapContent::kind, &Anchor::kind,
      // moving
      &TweenPosition::kind, &TweenScale::kind, &TweenTurn::kind, &TweenAlpha::kind, &TweenColor::kind,
      &Spring::kind};
  return all;
}
