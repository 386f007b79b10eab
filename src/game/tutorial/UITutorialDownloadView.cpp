// Between the first tutorial and home: the rest of the game is fetched.
#include "app/bs.h"
#include "app/bsApplication.h"
#include "app/device/gsAttribution.h"
#include "game/Screens.h"
#include "game/title/WayIn.h"
#include "game/tutorial/gsTutorial.h"
#include "protocol/Home.h"

namespace {

class UITutorialDownloadView : public UIView {
  void OnStart() override {
    // The empty handler makes the back button do nothing while this view lasts.
    Keep(bs::App->PushApplicationBack([] {}));
    Keep(Holder()->hideHeaders());
    run(AfterTutorial());
  }

  static Task<> AfterTutorial() {
    gsTutorial::DecideToFinishFirstTutorial();
    // The download starts only when no progress report is under way any more.
    co_await until([] { return !gsTutorial::IsTrans(); });
    co_await title::AssetBundleDownload(Table::eM_AssetbundleAttr::SECOND_DOWNLOAD);
    gsAttribution::Instance()->EventTutorial();
    // There is no way on without this answer: after each failure the player confirms the dialog
    // and it is asked again.
    while (!co_await netSeqBaseDate::Ask())
      co_await UIDialogHolder::OpenVariable(Dialog::SYSTEM_DOWNLOAD_RETRY);
    Holder()->SetSystemFade(true);
    Holder()->ChangeViewSoon(View::UIHomeView);
  }
};
PART(UITutorialDownloadView);

}  // namespace
