#pragma once
#include "data/gdUserDataGuild.h"
#include "game/Screens.h"
#include "game/download/gsDownload.h"

// What all screens of the guild are written on:
//
//   class UIGuildRankingView : public UIGuildViewBase {
//     bool HasSomethingToShow() const override { return guild().IsGuildAffiliation(); }
//     void OnGuildStart() override { run(fetch()); }
//     Task<> fetch() {
//       if (co_await Connect(netSeqGuildRanking::Ask({guild().GuildId(), 1}), gatherIcons)) refill();
//     }
class UIGuildViewBase : public UIView {
 public:
  static Ref<UIGuildViewBase> Current();  // nothing while another screen is shown

  static gdUserDataGuild& guild() { return gdUserData::Guild(); }
  static std::uint64_t ownId();
  static bool IsManager();  // the player is leader or sub-leader

  // ---- requests
  using Gathers = std::function<void(gsDownload::Gather&)>;
  // Whether the server has said yes; by then all that `shown` gathers from the store is on the device.
  // Otherwise the guild's screens have reacted to its no.
  template <class Reply>
  static Task<bool> Connect(Task<Replied<Reply>> request, Gathers shown = {}) {
    const Replied<Reply> reply = co_await std::move(request);
    co_return co_await conclude(reply.StatusCode(), std::move(shown));
  }
  static Task<> netSeqErrorHandling(int statusCode);

  // ---- the one dialog of the guild over the screen
  static bool CanDialogOpen() { return Current() && Current()->isStarted_; }
  // Nothing while the screen isn't started, or another one is open.
  template <class Modal>
  static Ref<Modal> OpenDialog(std::uint32_t res_id) {
    if (!CanDialogOpen() || Current()->_dialogObject) return {};
    const auto dialog = UIModalBase::Create<Modal>(res_id);
    if (dialog) Current()->_dialogObject = dialog->object();
    return dialog;
  }
  static void OpenPlayerDetailDialog(const gdGuild* itsGuild, const gdGuildPlayer& player);
  static void OpenOwnDetailDialog();
  static void OpenGuildMenuDialog(std::function<void()> guildBattleCallBack);
  static void OpenUnitArrangementDialog();
  virtual void CloseDialog();  // at once, so that the next one can open

  static void SetHeaderRightActive(bool active);
  static void LeadsTo(Ref<UICommonButton> button, int view);
  static void LeadOn(int view);  // neither asks about what isn't saved

  // Off: the guild's home keeps the details that were looked at when it is left.
  bool IsClearCached = true;

  Task<> Load() override;
  void OnStart() final;
  void OnDestroy() override;
  void OnChangeViewPreProcess(int nextView, bool isBack, std::function<void()> changeViewProcess) override;

 protected:
  // In this order, each time it is shown. With nothing to show it leads to the guild's home.
  virtual bool HasSomethingToShow() const { return true; }
  virtual void GatherShown(gsDownload::Gather&) const {}  // what is downloaded before it starts
  virtual void OnGuildStart() = 0;
  virtual bool HasUnsaved() const { return false; }  // whoever leaves is asked whether to drop it
  // The server has answered that a member, a request to join or an invitation is there no more.
  virtual void OnRefusedAsGone() {}

  // Tells the player why there is nothing to do here, and goes on to that view.
  static Task<> LeaveWith(DialogReplaceText notice, int view = View::UIGuildHomeView);
  static Task<bool> Confirm(DialogReplaceText question);
  // Who joins or founds a guild leaves their own, if they have one.
  static Task<bool> mayLeave(int question);

 private:
  static Task<bool> conclude(int statusCode, Gathers shown);

  Ref<SceneObject> _dialogObject;
  bool isStarted_ = false, leadsOn_ = false;
};
