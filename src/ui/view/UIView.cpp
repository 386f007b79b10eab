/*
 * Takes a view through its life: load fetches and clones the layouts listed for its id, begin sets
 * header, background and music and then runs OnStart and RestoreView, and leave tells the view,
 * collects its save data and calls finish. unload destroys the layouts. The clones are kept in
 * loadedStore by resource id, which Loaded, OnStart and finish read. The hooks of begin, leave and
 * finish run through call, so an exception is reported and the next step still follows.
 */
#include "ui/view/UIView.h"

#include <algorithm>

#include "assets/sound/gsSound.h"
#include "engine/content/Parts.h"
#include "engine/touch/TouchArea.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"
#include "tables/ids/eM_Resource.h"
#include "tables/rows/ViewResourceTable.h"
#include "tables/rows/ViewSettingsTable.h"
#include "ui/common/cmnUtilities.h"
#include "ui/dialog/UIModalBase.h"
#include "ui/view/UIHeader.h"
#include "ui/view/UIViewHolder.h"
#include "ui/view/cmnUIManager.h"

namespace {

using Table::eM_Resource;
using Table::eViewSettingsTableState;

// A hook that fails ends alone: the change of views goes on.
template <class Hook>
void call(const UIView& view, Hook hook) {
  try {
    hook();
  } catch (...) {
    reportException(nameOf(typeid(view)));
  }
}

std::vector<const Table::ViewResourceTableRow*> layoutsOf(int viewId) {
  std::vector<const Table::ViewResourceTableRow*> rows;
  // Rows come in table order, which is also the order of loading and cloning.
  for (const auto& row : gdTable::Instance()->ViewResource)
    if (row.ViewId == viewId) rows.push_back(&row);
  return rows;
}

int titleOf(int viewId) {
  const auto* row = gdTable::Instance()->ViewSettings.Item(viewId);
  return row ? row->title_id : 0;
}

Ref<UIHeader> header(std::uint32_t res_id) { return UIView::Holder()->Resident(res_id)->get<UIHeader>(); }

}  // namespace

void UIView::update() {
  if (seen_) OnUpdate();
}

void UIView::disabled() {
  // kept_ is empty already when its old content is destroyed.
  std::exchange(kept_, {});
  UIModalBase::ScreenHasGone();
}

void UIView::OnChangeViewPreProcess(int, bool, std::function<void()> changeViewProcess) {
  changeViewProcess();
}

// ---- its layouts

Ref<SceneObject> UIView::Loaded(std::uint32_t res_id) const {
  const auto found = loadedStore.find(res_id);
  return found == loadedStore.end() ? nullptr : found->second;
}

Task<> UIView::Load() {
  const auto rows = layoutsOf(viewId_);
  using Mode = Table::eViewSettingsTableLoadingMode;
  const auto* settings = gdTable::Instance()->ViewSettings.Item(viewId_);
  // A view without settings loads in parallel.
  const int mode = settings ? settings->loadingMode : Mode::PARALLEL;
  if (mode != Mode::SEQUENTIAL && mode != Mode::PARALLEL) co_return;

  std::vector<gdResource::Handler> loads;
  const auto finished = [&] {
    return std::ranges::all_of(loads, [](auto& load) { return load->IsFinish(); });
  };
  for (const auto* row : rows) {
    loads.push_back(cmnUtilities::LoadResource<const SceneObject>(row->resId, false));
    // Waits for all loads so far, so the next starts only after this one has ended; in parallel
    // they all start and are awaited once below.
    if (mode == Mode::SEQUENTIAL) co_await until(finished);
  }
  co_await until(finished);

  // All stand before the first of them wakes.
  for (std::size_t i = 0; i < rows.size(); ++i) {
    const Template layout = loads[i]->GetAsset<const SceneObject>();
    if (!layout) continue;
    const auto object = loadedStore[rows[i]->resId] = layout->clone(cmnUIManager::Cam2d(), false);
    // An unknown component leaves the clone as it is, still in loadedStore.
    if (!Parts::get().has(rows[i]->component)) continue;
    if (const auto part = Parts::get().attach(rows[i]->component, object).as<UIBase>()) part->SetView(this);
  }
  for (const auto* row : rows)
    if (row->defaultEnabled == eViewSettingsTableState::ENABLE) loadedStore[row->resId]->setActive(true);
}

void UIView::OnStart() {
  for (const auto* row : layoutsOf(viewId_)) Loaded(row->resId)->setActive(true);
}

void UIView::unload() {
  // The map is emptied first, so a part that asks Loaded while it is destroyed gets nothing.
  for (const auto& [id, object] : std::exchange(loadedStore, {})) object->destroyAtOnce();
  UIModalBase::ScreenHasGone();  // its parts may have opened more, as long as they were there
}

// ---- its way

void UIView::show(bool isBack) {
  fromBack_ = isBack;
  object()->setActive(true);
}

Task<> UIView::load() {
  try {
    co_await Load();
  } catch (...) {
    reportException(nameOf(typeid(*this)));
  }
}

void UIView::begin(const RestoreData* data) {
  const auto* settings = gdTable::Instance()->ViewSettings.Item(viewId_);
  InitTitleWindow();
  Holder()
      ->Resident(eM_Resource::ui_outgame_bg)
      ->setActive(settings->bg_visible == eViewSettingsTableState::ENABLE);
  // 0 leaves the music as it is.
  if (settings->bgm != 0) gsSound::PlayBGM(settings->bgm);
  // OnStart comes first, so RestoreView finds what it has set up.
  call(*this, [this] { OnStart(); });
  call(*this, [&] { RestoreView(data); });
}

std::unique_ptr<RestoreData> UIView::leave(int next) {
  std::unique_ptr<RestoreData> data;
  call(*this, [&] { OnViewChange(next); });
  // Asked before finish, while OnDestroy hasn't run yet; if it throws, data stays null and the
  // view still ends.
  call(*this, [&] { data = GetSaveData(); });
  finish();
  return data;
}

void UIView::finish() {
  // Stops OnUpdate before OnDestroy runs.
  seen_ = false;
  call(*this, [this] { OnDestroy(); });
  object()->setActive(false);
  for (const auto& [id, layout] : loadedStore)  // a finger may still be on one of its buttons
    for (const auto& area : layout->getAllInChildren<TouchArea>()) area->setEnabled(false);
}

// ---- the header

void UIView::InitTitleWindow() {
  const auto home = header(eM_Resource::ui_header_home), title = header(eM_Resource::ui_header_page_title);
  // Without both headers neither is touched.
  if (!home || !title) return;
  // Title id 0, also given for a view without settings, means the home header.
  if (const int id = titleOf(viewId_)) {
    home->Close();
    title->Open();
    title->SetTitle(gdTable::GetString(id));
  } else {
    home->Open();
    title->Close();
  }
}
