// The log of the guild's latest battle, fetched page by page.
#include "data/gdUserDataGuild.h"
#include "game/Screens.h"
#include "game/battle/board/LogBoardBase.h"
#include "protocol/GuildBattle.h"

namespace {

struct UIGvGResultBattleLogMain : btl::LogBoardBase {
  Add<UICommonButton> btnClose_{this, "close_btn/btn_close"};
  Get<Label> btnCloseLabel_{this, "close_btn/btn_close/text"};
  btl::LogData log;
  int maxTurn = 0;
  std::function<void(int page)> onMissing;

  UIGvGResultBattleLogMain() {
    OnBattle = false;
    board_.bind(this, "tab_log");
  }

  void OnAwake() override {
    LogBoardBase::OnAwake();
    btnCloseLabel_->setText(gdTable::GetString(Text::GRESULT_Return));
    btnClose_->SetCallback([] { ViewHolder()->ChangeView(View::UIGvGResultView); });
  }

  const btl::LogData& Data() const override { return log; }
  int GetMaxPage() const override { return PagesOf(maxTurn); }
  void RequestBattleLog(int topTurn, int) override { onMissing(PagesOf(topTurn)); }

  // The store also has the turns of earlier visits, which may have been to another battle.
  void Take(const GuildBtlLogResultProtocol::BODY& page) {
    MyTeamNo = page.team0_guild_id == gdUserData::Guild().GuildId() ? 0 : 1;
    maxTurn = page.total_turn;
    std::vector<std::string> texts;
    if (page.mg_gvg_btl_log)
      for (const auto& turn : *page.mg_gvg_btl_log) texts.push_back(turn.log);
    log.AddJSONs(texts);
    OnRefleshPage_AnyWhere();
  }
};
PART(UIGvGResultBattleLogMain);

class UIGvGResultBattleLogView : public UIView {
  Ref<UIGvGResultBattleLogMain> board;

  // The board stays hidden until it has its first page, and knows which side is ours.
  void OnStart() override {
    board = Loaded(Resource::ui_gvg_result_bbs)->get<UIGvGResultBattleLogMain>();
    board->onMissing = [this](int page) { runAlone(RequestBattleLog(page)); };
    board->onMissing(1);
  }

  Task<> RequestBattleLog(int page) {
    const std::uint64_t guild = gdUserData::Guild().GuildId();
    if (guild == 0) co_return Holder()->BackViewSoon();
    const auto reply = co_await netSeqGuildBtlLog::Ask({guild, static_cast<std::uint16_t>(page)});
    if (!reply) co_return Holder()->BackViewSoon();
    board->Take(reply->body);
    if (!board->object()->isActive()) gsSound::PlaySE(SE::SE_UI_OPEN);
    board->SetActive(true);
  }
};
PART(UIGvGResultBattleLogView);

}  // namespace
