// The news, of which the server remembers what the player has read.
#include "game/Screens.h"
#include "game/news/NewsList.h"
#include "protocol/News.h"

namespace {

class UINewsMain : public NewsList {
  void OnFetched() override {
    RefreshNewsList();
    UpdateBagge();
  }

  void OnClickDetailButton(const gdNews& item) override {
    if (!item.url.empty()) runAlone(show(item));
  }

  Task<> show(gdNews item) {
    // The request runs beside the page and isn't waited for, so the page opens at once. item is
    // the coroutine's own copy and stays valid meanwhile.
    if (item.is_new) run(read(item.news_id));
    co_await UIDialogHolder::OpenWebViewFull(item.url);
  }

  Task<> read(std::uint16_t news_id) {
    // After a failure the list and the badges stay as they were.
    if (!co_await netSeqNewsRead::Ask({news_id})) co_return;
    ResetListData();
    UpdateBagge();
  }

  void UpdateBagge() {
    // Switching off comes first, or it would undo what AddBadges has just put there.
    for (const int category : {eAll, eNotice, eEvent}) UpdateBaggeDisp(category, false);
    AddBadges();
  }
};
PART(UINewsMain);

class UINewsView : public UIView {
  void OnStart() override {
    UIView::OnStart();
    gsSound::PlaySE(SE::SE_UI_OPEN);
  }
};
PART(UINewsView);

}  // namespace
