/*
 * Carries the guild's screens from loading to leaving, and reacts in one place to what the server
 * refuses. Load fills an empty store and downloads what the screen gathers; OnStart then starts
 * the screen or leads it home. isStarted_ decides whether dialogs may open, and leadsOn_ lets a
 * change of view pass without the question about unsaved input.
 */
#include "game/guild/UIGuildViewBase.h"

#include "data/gdUserGeneral.h"
#include "game/header/UIHeaderRight.h"
#include "protocol/Guild.h"
#include "tables/ids/eStatusCodeTable.h"
#include "ui/widgets/bsExclusiveOnClickMan.h"

Ref<UIGuildViewBase> UIGuildViewBase::Current() {
  return Holder() ? Holder()->Current().as<UIGuildViewBase>() : nullptr;
}

std::uint64_t UIGuildViewBase::ownId() { return gdUserData::General().PlayerId; }

bool UIGuildViewBase::IsManager() {
  return guild().IsGuildLeader(ownId()) || guild().IsGuildSubLeader(ownId());
}

// ---- its way

Task<> UIGuildViewBase::Load() {
  // The way to all others leads through the home, which fills the store. A link may pass it by.
  if (guild().Players.empty() && ViewId() != View::UIGuildHomeView)
    co_await Connect(netSeqGuildHome::Ask(), gsDownload::UtilGatherAddUserDataGuild);
  // Gathered after the request, since GatherShown may read what it stored. Connect's result isn't
  // looked at: after a no, loading goes on and OnStart decides by HasSomethingToShow.
  gsDownload::Gather gather;
  GatherShown(gather);
  co_await gsDownload::CheckAndDownload(gather);
  co_await UIView::Load();
}

void UIGuildViewBase::OnStart() {
  // Set before OnGuildStart, as OpenDialog gives nothing until isStarted_ is true.
  isStarted_ = IsClearCached = true;
  leadsOn_ = false;
  bsExclusiveOnClickMan::OnClickExclusiveTime = 0.1f;
  if (HasSomethingToShow())
    OnGuildStart();
  else
    LeadOn(View::UIGuildHomeView);
}

// A look at an avatar asks nothing either.
void UIGuildViewBase::OnChangeViewPreProcess(int nextView, bool, std::function<void()> changeViewProcess) {
  if (leadsOn_ || !HasUnsaved() || nextView == View::UIAvatarStatusView) return changeViewProcess();
  // The change of view is only handed to the dialog. Unless it is called from there, the player
  // stays with the input.
  UIDialogHolder::Open(Dialog::GUILD_INPUT_DATA_SAVE_CONFIRM, {.right = std::move(changeViewProcess)});
}

void UIGuildViewBase::OnDestroy() {
  isStarted_ = false;
  CloseDialog();
  SetHeaderRightActive(true);
  bsExclusiveOnClickMan::OnClickExclusiveTime = 0;
}

void UIGuildViewBase::SetHeaderRightActive(bool active) {
  UIHeaderRight::GetUIHeaderRight()->SetButtonActive(active);
}

void UIGuildViewBase::LeadsTo(Ref<UICommonButton> button, int view) {
  button->SetCallback([view] { Current()->leadsOn_ = Holder()->ChangeView(view); });
}

void UIGuildViewBase::LeadOn(int view) {
  // Needs a guild screen to be current. The flag is set before the change is requested, so
  // OnChangeViewPreProcess finds it.
  Current()->leadsOn_ = true;
  Holder()->ChangeViewSoon(view);
}

// ---- requests

Task<bool> UIGuildViewBase::conclude(int statusCode, Gathers shown) {
  if (statusCode != 200) {
    co_await netSeqErrorHandling(statusCode);
    co_return false;
  }
  gsDownload::Gather gather;
  if (shown) shown(gather);
  co_await gsDownload::CheckAndDownload(gather);
  co_return true;
}

Task<> UIGuildViewBase::netSeqErrorHandling(int statusCode) {
  using namespace eStatusCodeTable;
  switch (statusCode) {
    case SC_LimitedGuildOperation:
      co_await UIDialogHolder::OpenVariable(Dialog::GUILD_ERROR_CAN_NOT_OPERATE);
      break;
    case SC_NotFoundGuildPlayer:
    case SC_NotFoundRequest:
    case SC_NotFoundToInvite:
      // The reply may come when another screen is already shown, and then Current() is empty.
      if (Current()) Current()->OnRefusedAsGone();
      break;
    case SC_ClosedRanking:
      // Goes on to the home only if the dialog returns something other than zero.
      if (!co_await UIDialogHolder::OpenVariable(Dialog::GUILD_NO_RANKING_DATA)) break;
      [[fallthrough]];
    case SC_NotFoundOwnGuild:
    case SC_GuildMismatch:
    case SC_ForbiddenGuildOperation:
    case SC_NotFoundGuild:
      if (Current() && Current()->ViewId() != View::UIGuildHomeView) LeadOn(View::UIGuildHomeView);
  }
}

// ---- dialogs

Task<> UIGuildViewBase::LeaveWith(DialogReplaceText notice, int view) {
  if (co_await UIDialogHolder::Open(notice)) Holder()->ChangeViewSoon(view);
}

Task<bool> UIGuildViewBase::Confirm(DialogReplaceText question) {
  co_return co_await UIDialogHolder::Open(question) == UINormalDialog::Right;
}

Task<bool> UIGuildViewBase::mayLeave(int question) {
  // Without a guild there is nothing to leave, so the answer is yes and no dialog opens.
  co_return !guild().IsGuildAffiliation() || co_await Confirm({question, {guild().Name()}});
}

void UIGuildViewBase::OpenOwnDetailDialog() {
  if (const gdGuildPlayer* own = guild().GetPlayer(ownId())) OpenPlayerDetailDialog(&guild().Guild, *own);
}

// The field is emptied before destroy runs, so OpenDialog finds the place free.
void UIGuildViewBase::CloseDialog() { std::exchange(_dialogObject, {})->destroy(); }
