/*
 * Brings a player into guild battles and arena matches by running the game's own coroutines as
 * tasks, then lets frames pass until the battle plays. Since the server's turns follow its own
 * pace, the waiting is done at a low frame rate, which hurryUntil() sets and takes back.
 */
#include "tests/tools/Online.h"

#include <thread>

#include "app/scene/bsSceneManager.h"
#include "data/gdUserData.h"
#include "data/gdUserDataGuild.h"
#include "gvg/Setup.h"
#include "net/netSeq.h"
#include "protocol/GuildBattle.h"
#include "ui/view/UIViewHolder.h"

using namespace btl;

void Online::pairGuild() {
  const GuildBtlStartRequestBody request{gdUserData::Guild().GuildId(), gvg::engineVersion};
  if (!finish(netSeqGuildBtlStart::Ask(request))) fail("the server doesn't pair the guild");
}

void Online::askGuildBattle() { Tasks::get().run(BattlePrepare::coGuildBtlStart(UIBase::ViewHolder())); }

void Online::enterGuildBattle() {
  pairGuild();
  askGuildBattle();
  hurryUntil(isPlaying, 60);
}

// Returns at once while the task goes on; both share the match, so its status can be watched from
// outside. Without a success no battle is started.
std::shared_ptr<CMatchingInfo> Online::askMatch() {
  const auto match = std::make_shared<CMatchingInfo>(*gdUserData::Party().GetParty(1), 1);
  Tasks::get().run([match]() -> Task<> {
    co_await BattlePrepare::coPvPMatching(match);
    if (match->status == CMatchingInfo::eSuccess)
      co_await BattlePrepare::coPvPBtlStart(UIBase::ViewHolder(), match);
  });
  return match;
}

void Online::enterArena() {
  askMatch();
  hurryUntil(isPlaying, 60);
}

// The limit is counted in frames: 60 seconds at a rate of 3 are 180. The token restores the former
// rate even when the wait throws.
void Online::hurryUntil(const std::function<bool()>& condition, int seconds, std::source_location where) {
  const Token usual([before = Engine::get().options().frameRate] { Engine::get().setFrameRate(before); });
  until(
      [&] {
        Engine::get().setFrameRate(rate);  // every scene sets its own
        if (eachFrame) eachFrame();
        return condition();
      },
      seconds * rate, where);
}

bool Online::isLeaving() {
  return bsSceneManager::Instance()->Current == bsScene::BATTLE &&
         bsSceneManager::Instance()->Next == bsScene::HOME;
}

void Online::untilServerIsEmpty() {
  until([this] {
    std::this_thread::sleep_for(std::chrono::milliseconds(2));  // the links have a thread of their own
    return server().load() == GameServer::Load{};
  });
}
