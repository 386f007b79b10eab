/*
 * Fills the home screen's row of banners with a dot for each, and moves it on every three seconds.
 * UpdateBannerList starts show, which loads the pictures, rebuilds both grids and starts the
 * timer. From then on the timer centres the next banner, and the end of each centring, by timer or
 * by finger, sets gridIdx_, the dots and the wait anew.
 */
#include "game/home/UIScrollBanner.h"

#include <algorithm>

#include "data/gdHome.h"
#include "game/Screens.h"
#include "protocol/News.h"
#include "ui/widgets/UITexButton.h"

namespace {

constexpr float AutoScrollWait = 3;
constexpr const char *strPosSel = "[42e842]●[-]", *strPosNml = "●";

void open(const gdHomeBanner& banner) {
  if (banner.news_id != 0 && banner.is_new) netSeqNewsRead({banner.news_id}, nullptr);
  UIDialogHolder::OpenWebViewFull(banner.url);
}

Ref<SceneObject> copyInto(Ref<Grid> grid, Ref<SceneObject> original, const char* name) {
  // The children so far give the number, so names begin at 00 only if the grid was cleared before.
  const int index = grid->object()->childCount();
  const auto copy = original->clone(grid->object(), true);
  copy->setName(formatText(name, index));
  return copy;
}

}  // namespace

UIScrollBanner::UIScrollBanner() {
  labelPos_.bind(this, "anchor/banner_position/Label_banner_position");
  gridPos_.bind(this, "anchor/banner_position/pos_grid");
  scrollView_.bind(this, "anchor/list_scroll/scrollview");
  grid_.bind(scrollView_, "uigrid");
  coc_.bind(scrollView_, "uigrid");
  wrap_.bind(scrollView_, "uigrid");
  btnOrg_.bind(scrollView_, "uigrid/btn_home_banner00");
}

void UIScrollBanner::OnAwake() {
  // Out of the grid, the template is neither cleared nor counted as a banner, and its old name is
  // free for the first copy.
  btnOrg_->setName("template");
  btnOrg_->setParent(object());
  timer_.onTimerEnd = [this](bsTimer&) { OnAutoScroll(); };
  coc_->finished.subscribe(this, [this] {
    StartAutoScroll();
    gridIdx_ = coc_->centered()->siblingIndex();
    UpdateBannerPos();
  });
}

void UIScrollBanner::UpdateBannerList() {
  // An older show still waiting for pictures would otherwise fill the grids as well.
  showing_.cancel();
  timer_.task.Stop();
  showing_ = run(show());
}

// Those that were there stay until all the new pictures have come.
Task<> UIScrollBanner::show() {
  // A copy, since a poll may replace the list while the pictures are loading.
  std::vector banners(gdUserData::Home().Banner.begin(), gdUserData::Home().Banner.end());
  std::ranges::stable_sort(banners, {}, &gdHomeBanner::sort_no);
  std::vector<TexturePtr> pictures;
  for (const gdHomeBanner& banner : banners)
    pictures.push_back(co_await cmnUtilities::CreateResourceAsync(banner.banner_res));

  cmnUIUtility::ClearGrid(grid_);
  cmnUIUtility::ClearGrid(gridPos_);
  // The timer was stopped by UpdateBannerList and stays so when there is nothing to scroll.
  if (banners.empty()) co_return;
  for (std::size_t i = 0; i < banners.size(); ++i) {
    const auto button = copyInto(grid_, btnOrg_, "btn_home_banner{0:D2}")->add<UITexButton>();
    button->bg->setTexture(pictures[i]);
    button->OnTap = [banner = banners[i]] { open(banner); };
    copyInto(gridPos_, labelPos_, "maker_{0:D2}");
  }
  // The places must be set before the middle banner's position is read below.
  grid_->reposition();
  gridPos_->reposition();
  wrap_->refill();

  // Four banners begin with 2, three with 1, a single one with 0.
  gridIdx_ = std::ssize(banners) / 2;
  const auto middle = grid_->object()->child(gridIdx_);
  scrollView_->moveBy(scrollView_->window().center() - middle->position().xy());
  coc_->centerOn(middle);
  UpdateBannerPos();
  StartAutoScroll();
}

void UIScrollBanner::StartAutoScroll() {
  timer_.task.Stop();
  timer_.Start(AutoScrollWait);
}

void UIScrollBanner::OnAutoScroll() {
  const auto banners = grid_->object();
  // Also keeps the remainder below from dividing by zero.
  if (banners->childCount() == 0) return;
  // Under the player's finger this turn is left out, but the timer goes on.
  if (!scrollView_->isDragging()) coc_->centerOn(banners->child((gridIdx_ + 1) % banners->childCount()));
  StartAutoScroll();
}

void UIScrollBanner::UpdateBannerPos() {
  for (int i = 0; const auto& dot : gridPos_->object()->children())
    dot->get<Label>()->setText(i++ == gridIdx_ ? strPosSel : strPosNml);
}
