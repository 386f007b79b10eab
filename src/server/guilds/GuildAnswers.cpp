#include "protocol/Guild.h"
#include "server/Call.h"

namespace server {

// For a player without a guild. The device takes the reply only when none of its members is missing.
ANSWER(GuildHome) {
  body.mg_gvg_guild.emplace();
  body.mg_gvg_guild_player.emplace();
  body.mg_gvg_bbs_log.emplace();
  body.u_gvg_notice.emplace();
  body.mg_gvg_notice_guild.emplace();
  body.mg_gvg_guild_role.emplace();
  body.u_gvg_guild_request.emplace();
}

}  // namespace server
