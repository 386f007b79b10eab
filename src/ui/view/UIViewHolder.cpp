#include "ui/view/UIViewHolder.h"

#include "app/bs.h"
#include "app/bsApplication.h"
#include "app/device/gsURLScheme.h"
#include "assets/sound/gsSound.h"
#include "engine/content/Parts.h"
#include "engine/task/Beside.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"
#include "tables/ids/eM_Resource.h"
#include "tables/ids/eViewSettingsTable.h"
#include "tables/rows/ViewResourceTable.h"
#include "tables/rows/ViewSettingsTable.h"
#include "ui/common/cmnUtilities.h"
#include "ui/view/bsFadeManager.h"
#include "ui/view/cmnUIManager.h"

namespace {

constexpr float quickly = 0.2f;  // seconds, in which a view that keeps the header comes and goes

const Table::ViewSettingsTableRow* settingsOf(int viewId) {
  return gdTable::Instance()->ViewSettings.Item(viewId);
}

// Its class in the tables' words: "UIShopTop" is the view with the part of that name.
std::string classOf(int viewId) {
  const std::string name = settingsOf(viewId) ? settingsOf(viewId)->name : "";
  return name.ends_with("View") ? name : name + "View";
}

bool canOpen(int viewId) {
  if (!settingsOf(viewId)) {
    Log::warning("Invalid ViewId. " + std::to_string(viewId));
    return false;
  }
  for (const auto& row : gdTable::Instance()->ViewResource)
    if (row.ViewId == viewId && !row.component.empty() && !Parts::get().has(row.component)) {
      Log::warning(settingsOf(viewId)->name + " needs " + row.component + ", which isn't there");
      return false;
    }
  return true;
}

// Dark until it is dropped, however the task that dropped it ended.
class Darkness {
 public:
  Darkness(Ref<UIFade> cover, float seconds) : cover_(cover), seconds_(seconds) {}
  Darkness(const Darkness&) = delete;
  ~Darkness() { cover_->Immediately(true); }

  Task<> fall() { return fade(false); }
  Task<> lift() { return fade(true); }

 private:
  // Ends with the frame that shows its end, so that the next one belongs to whatever follows.
  Task<> fade(bool isIn) {
    if (isIn == cover_->IsCovered()) cover_->Play(isIn, seconds_);
    while (!cover_->IsFinish()) co_await endOfFrame();
  }

  Ref<UIFade> cover_;
  float seconds_;
};

Ref<UIFade> systemCover() { return bsFadeManager::Instance() ? bsFadeManager::Instance()->Cover() : nullptr; }
Ref<UIFade> viewCover() {
  const auto cover = cmnUIManager::Cam2d()->find("view_cover/_fade");
  return cover ? cover->getOrAdd<UIFade>() : nullptr;
}

}  // namespace

// ---- asking

bool UIViewHolder::ChangeView(int viewId) {
  return (!current_ || current_->ViewId() != viewId) && canOpen(viewId) && accept({viewId, false});
}

bool UIViewHolder::BackView() {
  return history_.empty() ? ChangeView(home) : accept({history_.back()->ViewId(), true});
}

void UIViewHolder::ChangeViewSoon(int viewId) {
  if (!ChangeView(viewId) && isRefusing()) soon_ = {viewId, false};
}

void UIViewHolder::BackViewSoon() {
  if (!BackView() && isRefusing()) soon_ = {0, true};
}

bool UIViewHolder::isRefusing() const {
  return IsDisableChange() || (current_ && current_->IsChangeRefused());
}

bool UIViewHolder::accept(Wish wish) {
  if (isRefusing()) return false;
  soon_.reset();
  wish_ = wish;
  allowed_.reset();
  ++requests_;
  return true;
}

void UIViewHolder::ask(Wish wish) {
  // A view that lets the go-ahead fall stays, and what a link wanted to see in the next one is forgotten.
  const auto fallen = std::make_shared<const Token>([self = Ref(this), request = requests_] {
    const auto links = gsURLScheme::Instance();
    if (links && self && self->requests_ == request && !self->allowed_) links->TransInfo.ClearOptionInfo();
  });
  const auto go = [self = Ref(this), wish, request = requests_, fallen] {
    if (self && self->requests_ == request) self->allowed_ = wish;
  };
  if (current_)
    current_->OnChangeViewPreProcess(wish.view, wish.isBack, go);
  else
    go();
}

void UIViewHolder::update() {
  if (IsDisableChange()) return;
  if (soon_ && !isRefusing()) {
    const Wish soon = *std::exchange(soon_, {});
    soon.isBack ? BackView() : ChangeView(soon.view);
  }
  if (const auto wish = std::exchange(wish_, {})) ask(*wish);
  if (!allowed_) return;
  const Wish next = *std::exchange(allowed_, {});
  ++requests_;  // its go-ahead counts once
  if (next.isBack && history_.empty())
    BackView();  // what lay behind has been forgotten meanwhile
  else
    changing_ = run(change(next));
}

Token UIViewHolder::lock() {
  ++locks_;
  return Token([self = Ref(this)] {
    if (self) --self->locks_;
  });
}

void UIViewHolder::MoveBack() {
  const auto view = current_;
  if (!view || wish_) return;  // it already goes somewhere
  switch (view->BackButtonMode()) {
    case UIView::BackMode::HomeView:
      ChangeView(home);
      break;
    case UIView::BackMode::BackView:
      BackView();
      break;
    case UIView::BackMode::Original:
      if (view->seen_) view->OnBackButtonMethod();  // before that it lacks its layouts
      break;
  }
}

// ---- changing

Task<> UIViewHolder::change(Wish wish) {
  const Token locked = lock();
  const Ref<UIView> left = current_;
  if (left) restoreData_[left->ViewId()] = left->leave(wish.view);
  const bool isStacked = !wish.isBack && stack(left, wish.view);
  ViewHistoryCrearSkipOnce = false;
  if (wish.isBack) {
    current_ = history_.back();
    history_.pop_back();
  } else {
    current_ = create(wish.view);
  }
  current_->show(wish.isBack);

  const bool system = std::exchange(systemFade_, false);
  Darkness darkness(system ? systemCover() : viewCover(), system ? UIFade::usual : quickly);
  co_await darkness.fall();
  if (left) left->unload();
  if (left && !isStacked) left->object()->destroy();
  gsSound::RemoveAllVoiceCueSheet();
  cmnUtilities::CacheResourceClear();
  // The last view holds its pictures to the frame's end; by that of the next, this one has asked for what
  // both show.
  run([]() -> Task<> {
    co_await nextFrame();
    co_await endOfFrame();
    Resources::get().releaseUnused();
  });

  co_await current_->load();
  current_->begin(GetRestoreData(current_->ViewId()));
  co_await nextFrame();  // what it has shown starts
  co_await madeSoFar();  // and its pictures come
  co_await darkness.lift();
  current_->seen_ = true;
}

Ref<UIView> UIViewHolder::create(int viewId) {
  const std::string name = classOf(viewId);
  const auto place = SceneObject::create(name, object());
  place->setActive(false);
  auto view = Parts::get().has(name) ? Parts::get().attach(name, place).as<UIView>() : nullptr;
  if (!view) view = place->add<UIView>();
  view->viewId_ = viewId;
  return view;
}

// Puts what is left behind the next view, unless that one wants nothing there.
bool UIViewHolder::stack(Ref<UIView> left, int next) {
  const bool isKept = settingsOf(next)->erase_history != Table::eViewSettingsTableHistoryMode::ERASE_HISTORY;
  if (isKept || ViewHistoryCrearSkipOnce) {
    if (left) history_.push_back(left);
    return true;
  }
  while (!history_.empty()) PopViewHistory();
  return false;
}

void UIViewHolder::PopViewHistory() {
  if (history_.empty()) return;
  history_.back()->object()->destroy();
  history_.pop_back();
}

const RestoreData* UIViewHolder::GetRestoreData(int viewId) const {
  const auto found = restoreData_.find(viewId);
  return found == restoreData_.end() ? nullptr : found->second.get();
}

Task<> UIViewHolder::Fade(std::function<Task<>()> fading) {
  const Token locked = lock();
  Darkness darkness(viewCover(), quickly);
  co_await darkness.fall();
  co_await fading();
  co_await darkness.lift();
}

// ---- the scene

void UIViewHolder::wake() {
  cmnUtilities::IsCacheResource = true;
  if (bs::App) bs::App->evSceneChange.subscribe(this, [this](bsScene::ID) { sceneEnds(); });
}

void UIViewHolder::start() { changing_ = run(open()); }

Task<> UIViewHolder::open() {
  const Token locked = lock();
  systemCover()->Immediately(false);
  residents_ = create(Table::eViewSettingsTable::UIResident);
  residents_->show(false);
  co_await residents_->load();
  const int first = firstView();
  if (first == 0) {  // a download or a notice may still come before the scene is left
    Resident(Table::eM_Resource::ui_header_right)->setActive(false);
    Resident(Table::eM_Resource::ui_outgame_bg)->setActive(true);
    systemCover()->Play(true);
    co_return;
  }
  if (canOpen(first))
    co_await change({first, false});
  else if (first != home && canOpen(home))
    co_await change({home, false});
  else
    systemCover()->Immediately(true);
}

int UIViewHolder::firstView() const {
  const int asked = std::exchange(defaultView, home);
  if (const auto links = gsURLScheme::Instance()) links->HomeStarted(asked == home);
  if (TutorialView)
    if (const auto view = TutorialView(asked)) return *view;
  if (const auto links = gsURLScheme::Instance(); links && links->TransInfo.GetViewId() != 0) {
    const int view = links->TransInfo.GetViewId();
    links->TransInfo.ClearViewInfo();
    return view;
  }
  return asked;
}

// While all still stands: what the view does at its end may need it.
void UIViewHolder::sceneEnds() {
  changing_.cancel();
  ++locks_;
  if (current_) current_->finish();
}

Token UIViewHolder::hideHeaders() {
  using Layout = Table::eM_Resource;
  for (const auto id : {Layout::ui_header_page_title, Layout::ui_header_home, Layout::ui_header_right})
    Resident(id)->setActive(false);
  return Token([right = Resident(Layout::ui_header_right)] { right->setActive(true); });
}

void UIViewHolder::destroyed() {
  gsSound::RemoveAllVoiceCueSheet();
  cmnUtilities::IsCacheResource = false;
  cmnUtilities::CacheResourceClear();
}

PART(UIViewHolder);
