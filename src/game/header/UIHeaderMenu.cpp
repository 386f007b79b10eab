/*
 * Runs the menu that slides over the screen: its icons, its pages and its opening and closing.
 * Open() and Close() start the coroutines come() and go(), and taps on the icons or the background
 * are turned down while one is busy. come() takes the blur and the back button's handler, and go()
 * gives both up again.
 */
#include "game/header/UIHeaderMenu.h"

#include "app/bs.h"
#include "app/bsApplication.h"
#include "engine/scene/World.h"
#include "game/Screens.h"
#include "game/tutorial/gsTutorial.h"

UIHeaderMenu::UIHeaderMenu() {
  tm_.bind(this, "");
  btnBG_.bind(this, "menu_bk/bk_bg");
  btnMenu_.bind(this, "anchor/menu_all/menu_window/menu_waku/btn_menu_button");
  cocObject_.bind(this, "anchor/menu_all/menu_window/menu_waku/Scroll View/GameObject");
  sprPage1_.bind(this, "anchor/menu_all/menu_window/menu_waku/page_serect/page_1");
  sprPage2_.bind(this, "anchor/menu_all/menu_window/menu_waku/page_serect/page_2");
}

void UIHeaderMenu::OnAwake() {
  tm_->InitFromObject(object());
  tm_->SetDelay(OpenAnim, 0.1f);

  icons_ = Destinations(object(), Destinations::Menu, [this] {
    if (isBusy()) return false;
    Close();
    return true;
  });
  icons_.SetNoticeDepth(205);
  btnMenu_->SetCallback([this] {
    Close();
    ViewHolder()->ChangeView(View::UIHomeView);
  });
  btnBG_->click.subscribe(this, [this] {
    if (isBusy()) return;
    gsSound::PlaySE(SE::SE_CANCEL);
    Close();
  });
  cocObject_->chosen.subscribe(this, [this](Ref<SceneObject> page) {
    sprPage1_->setSpriteName(page->siblingIndex() == 0 ? "UI_menu_page_on" : "UI_menu_page_off");
    sprPage2_->setSpriteName(page->siblingIndex() == 1 ? "UI_menu_page_on" : "UI_menu_page_off");
  });
  object()->setLayerOfTree(World::get().layer("Gui2DDialog"));
}

void UIHeaderMenu::Open() { runAlone(come()); }

void UIHeaderMenu::Close() {
  // A menu that is already hidden has nothing to close, and its listeners are not told again.
  if (object()->isActive()) runAlone(go());
}

Task<> UIHeaderMenu::come() {
  // Its own background lets touches through until it begins to show.
  const Token noTouch = UIDialogHolder::lockScreen();
  onOpenOrClose(true);
  SetActive(true);
  icons_.Lock();
  run(watchEvents());
  icons_.ShowBadges();
  blur_ = UIModalBackground::Instance()->Blur();
  back_ = bs::App->PushApplicationBack([this] { Close(); });
  gsSound::PlaySE(SE::SE_UI_OPEN);
  tm_->playOnce(OpenAnim);
  co_await tm_->end(OpenAnim);
}

Task<> UIHeaderMenu::go() {
  onOpenOrClose(false);
  // The back button and the blur are released before the animation, not after it.
  back_.drop(), blur_.drop();
  tm_->playOnce(CloseAnim);
  co_await tm_->end(CloseAnim);
  SetActive(false);
  // Comes last, when the menu is already hidden.
  onExecute();
}

Task<> UIHeaderMenu::watchEvents() {
  constexpr double checkInterval = 10;
  // The wait stands in the loop's step, so the first check comes at once and the next after ten
  // seconds. While the tutorial locks events, the icon is left as it is.
  for (;; co_await realSeconds(checkInterval))
    if (!gsTutorial::IsLock(TLF_Event))
      icons_.To(View::UIEventMissionView)->setEnabled(Destinations::CheckEventInSession());
}

PART(UIHeaderMenu);
