/*
 * Turns raw guild data into the texts, sprites and times that screens show, without keeping any
 * state, and gives empty or default ones where an id can't be resolved.
 */
#include "game/guild/GuildFacts.h"

#include "app/bsServerTime.h"
#include "engine/ui/Sprite.h"
#include "tables/gdTable.h"
#include "tables/ids/ShortNames.h"
#include "tables/rows/M_GVGRole.h"

std::string GuildFacts::Capped(std::uint64_t value, std::uint64_t most) {
  return std::to_string(std::min(value, most));
}

void GuildFacts::ShowClass(Ref<Sprite> letter, Ref<Sprite> frame, int gvgClassID) {
  constexpr const char* rankFont[] = {"guild_rank_none",   "guild_rank_font_e", "guild_rank_font_d",
                                      "guild_rank_font_c", "guild_rank_font_b", "guild_rank_font_a"};
  const bool isKnown = 1 <= gvgClassID && gvgClassID <= std::ssize(rankFont);
  // Classes count from 1 and the array from 0: class 6 shows guild_rank_font_a, class 7 clears
  // both sprites.
  letter->setSpriteName(isKnown ? rankFont[gvgClassID - 1] : "");
  frame->setSpriteName(!isKnown ? "" : gvgClassID <= 3 ? "guild_rank_waku_01" : "guild_rank_waku_00");
}

const std::string& GuildFacts::PositionText(int position) {
  return gdTable::GetString(position == EGuildPosition::eForward ? Text::GUILD_VanGuard
                            : position == EGuildPosition::eRear  ? Text::GUILD_RearGuard
                                                                 : Text::GUILD_Status_None);
}

std::string GuildFacts::PostName(const gdGuildDetail& guild, std::uint64_t role_no) {
  constexpr int everybodys = 1;
  const gdGuildRole* post = guild.Roles.find(role_no);
  // A role that the guild doesn't have falls back to row 1.
  const auto* row = gdTable::Instance()->GVGRole.Item(post ? post->gvg_role_id : everybodys);
  return row ? std::string(row->name) : "";
}

TimeSpan GuildFacts::SinceLastLogin(const gdGuildPlayer& player) {
  // A login later than the server's clock counts as zero, not as a negative time.
  return std::max(TimeSpan(), bsServerTime::get().GetDataTimeNow() - player.last_login_date);
}
