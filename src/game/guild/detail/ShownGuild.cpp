/*
 * Hands the id of a guild to the view that is to show it, and fetches that guild's detail.
 * OpenDetail and OpenMembers leave the id in targetGuildID, which the next ShownGuild takes and
 * clears as it is made. Fetch must have returned true before the detail is dereferenced.
 */
#include "game/guild/detail/ShownGuild.h"

#include "game/guild/UIGuildViewBase.h"
#include "protocol/Guild.h"

void ShownGuild::OpenDetail(std::uint64_t guild_id) { open(View::UIGuildDetailView, guild_id); }
void ShownGuild::OpenMembers(std::uint64_t guild_id) { open(View::UIGuildMemberView, guild_id); }

void ShownGuild::open(int view, std::uint64_t guild_id) {
  // Set only if the view did change, so a refused change leaves no id behind for a later view.
  if (UIView::Holder()->ChangeView(view)) targetGuildID = guild_id;
}

std::uint64_t ShownGuild::Id() const { return id_ ? id_ : gdUserData::Guild().GuildId(); }

Task<bool> ShownGuild::Fetch() {
  const gdUserDataGuild& store = gdUserData::Guild();
  if (!store.GetCachedGuildDetail(Id())) co_await UIGuildViewBase::Connect(netSeqGuildDetail::Ask({Id()}));
  // Looked up again, since the request may have failed; null then means false.
  detail_ = store.GetCachedGuildDetail(Id());
  if (!detail_) co_return false;
  gsDownload::Gather gather;
  gsDownload::UtilGatherAddAvatarIcon(gather, &detail_->Guild);
  for (const gdGuildPlayer& member : detail_->Players) gsDownload::UtilGatherAddGuildPlayer(gather, &member);
  co_await gsDownload::CheckAndDownload(gather);
  co_return true;
}
