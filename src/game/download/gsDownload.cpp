#include "game/download/gsDownload.h"

#include "assets/bundles/Download.h"
#include "assets/bundles/bsAssetBundle.h"
#include "game/Screens.h"
#include "tables/rows/M_Assetbundle.h"
#include "ui/dialog/UIGageFoot.h"

namespace {

// The gauge of a download that a screen waits for. The player can do nothing with it.
struct UIOndemandDLDialog : UIModalBase {
  Get<SceneObject> ok_btn_{this, "anchor_next_btn/next_btn"};
  Get<Label> title_{this, "cap_header/Label_title"};
  Get<Label> status_{this, "label_00"};
  Add<UIGageFoot> foot_{this, "bg_fooot"};

  void OnAwake() override {
    title_->setText(gdTable::GetString(Text::OPTION_DL_DownloadingTitle));
    status_->setText(gdTable::GetString(Text::OPTION_DL_Downloading));
    ok_btn_->setActive(false);
  }
  void OnBack() override {}

  void SetCount(int now, int max) {
    foot_->Show(gdTable::GetString(Text::OPTION_DL_DownloadProgress), now, max);
  }
};

// The download goes on when the dialog goes with its screen.
Task<bool> behindGauge(Download download) {
  constexpr double opening = 0.2, shortest = 1;  // seconds: a gauge that only flashes up would startle
  const auto gauge = UIModalBase::Create<UIOndemandDLDialog>(Resource::option_dl_dialog_02);
  const auto show = [gauge](int now, int max) {
    if (gauge) gauge->SetCount(now, max);
  };
  Token shown([gauge] {
    if (gauge) gauge->Close();
  });
  show(0, download.count());
  co_await seconds(opening);
  auto longEnough = seconds(shortest);
  const bool hasArrived = co_await download.run(show);
  co_await longEnough;
  shown.drop();
  co_await until([&] { return !gauge; });
  co_return hasArrived;
}

// Also when the dialog can't be opened, a frame passes before the next try.
Task<> tell(int dialog) {
  co_await UIDialogHolder::OpenVariable(dialog);
  co_await nextFrame();
}

bsAssetBundle::Names onDemand() {
  bsAssetBundle::Names names;
  for (const auto& row : gdTable::Instance()->Assetbundle)
    if (row.attr == 0 && !std::ranges::count(names, row.url)) names.push_back(row.url);
  return names;
}

}  // namespace

Task<> gsDownload::CheckAndDownload(Gather gather, std::function<void()> callback) {
  const auto missing = [&] { return Download::of(gather.resource_ids); };
  if (!missing().empty()) {
    const Token turn = co_await Instance()->turns_.take();
    for (Download download = missing(); !download.empty(); download = missing()) {
      while (!download.hasRoom()) co_await tell(Dialog::SYSTEM_DOWNLOAD_STOREGE_EMPTY);
      if (co_await behindGauge(download)) break;
      co_await tell(Dialog::SYSTEM_DOWNLOAD_RETRY);
    }
  }
  if (callback) callback();
}

int gsDownload::GetRemoveOndemandDLFiles() {
  return bsAssetBundle::Instance()->GetRemoveAssetBundleFileNum(onDemand());
}
int gsDownload::RemoveOndemandDLFiles() { return bsAssetBundle::Instance()->RemoveAssetBundle(onDemand()); }
