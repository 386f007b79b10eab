/*
 * Cuts the turns of a battle into pages and each page into rows. ShowPage settles the page,
 * OnRefleshPage_AnyWhere flattens its turns into logList, and the functions set up in OnAwake read
 * that list by row number. Turns that are missing are asked for through RequestBattleLog, and the
 * page is drawn without them until they come.
 */
#include "game/battle/board/LogBoardBase.h"

#include <algorithm>

#include "engine/ui/Sprite.h"
#include "tables/ids/ShortNames.h"
#include "ui/widgets/bsExclusiveOnClickMan.h"

namespace btl {
namespace {

// By how many pages each button moves. The last two go as far as there are any.
constexpr int logPageSteps[] = {
    -1, 1, -LogBoardBase::BTN_SKIP_PAGE, LogBoardBase::BTN_SKIP_PAGE, -LogData::MAXLOG, LogData::MAXLOG};

// What one fighter did, or what happened to them. Each side keeps to its half, as on the stage.
struct LogBalloon : UIBase {
  static constexpr float gap = 6;
  Get<Label> text_value{this, "text_value"};
  Get<Sprite> bgSprite{this, "bg"};

  // Two lines take 2 * 28 + 20 = 76, of which the balloon fills 70 and the gap 6. The list uses
  // the same function for its rows, so both stay in step.
  static float ChatHeight(const std::string& text) {
    return static_cast<float>(std::ranges::count(text, '\n') + 1) * 28 + 20;
  }

  void InitLogData(const std::string& text, LogBoardBase::MessageType type) {
    constexpr struct {
      const char* sprite;
      float x;
    } looks[] = {{"btl_log_actionbg_00", -70},
                 {"btl_log_actionbg_01", 70},
                 {"btl_log_systembg_00", -70},
                 {"btl_log_systembg_01", 70}};
    text_value->setText(text);
    // A turn's heading has no entry in looks, which follows the order of MessageType and ends
    // before Turn.
    if (type == LogBoardBase::Turn) return;
    bgSprite->setSpriteName(looks[type].sprite);
    for (const Ref<Widget> widget : {Ref<Widget>(bgSprite), Ref<Widget>(text_value)}) {
      widget->setSize({widget->width(), ChatHeight(text) - gap});
      widget->object()->setPosition({looks[type].x, 0});
    }
  }
};

}  // namespace

LogBoardBase::LogBoardBase() {
  board_.bind(this, "");
  grid.bind(board_, "log_view/log_grid");
  labelPageNow.bind(board_, "page/value");
  labelPageMax.bind(board_, "page/max_value");
  btnPage.bind(board_, "page/btn_page_{0:D2}");
}

void LogBoardBase::OnAwake() {
  const auto fill = [this](LogBalloon& row, int index) {
    row.InitLogData(logList[index].Log, logList[index].Type);
  };
  AddRow<LogBalloon>(OnBattle ? Resource::battlelog_list_00 : Resource::outgame_battlelog_00,
                     "log_turn_{0:D3}", fill);
  AddRow<LogBalloon>(OnBattle ? Resource::battlelog_list_01 : Resource::outgame_battlelog_01,
                     "log_entry_{0:D3}", fill);
  // The numbers are those of the AddRow calls above, in their order.
  KindOf = [this](int index) { return logList[index].Type == Turn ? 0 : 1; };
  HeightOf = [this](int index) { return LogBalloon::ChatHeight(logList[index].Log); };

  for (std::size_t i = 0; i < btnPage.size(); ++i)
    btnPage[i]->SetCallback([this, i] {
      bsExclusiveOnClickMan::Reset();  // one can leaf quickly
      ShowPage(pageNow + logPageSteps[i]);
    });
  ShowPage(1);
}

// With 13 turns, page 2 gives 11 and min(10, 3) = 3. With none, page 1 gives 1 and 0.
std::pair<int, int> LogBoardBase::turnsOfPage() const {
  const int first = TURN_PER_PAGE * (pageNow - 1) + 1;
  return {first, std::min(TURN_PER_PAGE, Data().MaxTurn() - first + 1)};
}

void LogBoardBase::ShowPage(int page) {
  // The outer max wins when there are no pages, so pageNow never falls below 1. Steps of any size
  // may be passed in.
  pageNow = std::max(1, std::min(page, GetMaxPage()));
  OnRefleshPage_AnyWhere();
  SetScrollPosition(0);
  const auto [first, count] = turnsOfPage();
  // With no turns CheckLogData(1, 0) is false, so without the first test an empty log would be
  // asked for.
  if (GetMaxPage() > 0 && !Data().CheckLogData(first, count)) RequestBattleLog(first, count);
}

void LogBoardBase::OnRefleshPage() {
  // pageMax is still the number from the last drawing. Whoever reads page 2 of 2 when turn 21
  // comes gets a redraw, and pageMax becomes 3; from then on new turns change only the numbers and
  // leave the list in peace.
  if (pageNow < pageMax) return showPageNumbers();
  OnRefleshPage_AnyWhere();
  if (const auto [first, count] = turnsOfPage(); !Data().CheckLogData(first, count))
    RequestBattleLog(first, count);
}

void LogBoardBase::OnRefleshPage_AnyWhere() {
  logList.clear();
  const auto [first, count] = turnsOfPage();
  for (const auto* turn : Data().GetLogData(first, count)) {
    logList.push_back({std::to_string(turn->turn), Turn});
    for (const auto& entry : turn->p) {
      const bool isOwn = entry.team == MyTeamNo;
      const MessageType type =
          entry.type == 0 ? (isOwn ? TeamBlue : TeamRed) : (isOwn ? SystemBlue : SystemRed);
      // An entry without any known sentence gets no row. The list must be complete before
      // UpdateListData, as the rows look into it by index.
      if (std::string text = LogData::GetText(entry); !text.empty())
        logList.push_back({std::move(text), type});
    }
  }
  UpdateListData(static_cast<int>(logList.size()));
  showPageNumbers();
}

void LogBoardBase::showPageNumbers() {
  pageMax = std::max(1, GetMaxPage());
  labelPageNow->setText(std::to_string(pageNow));
  labelPageMax->setText(std::to_string(pageMax));
  for (std::size_t i = 0; i < btnPage.size(); ++i)
    btnPage[i]->setEnabled(logPageSteps[i] < 0 ? pageNow > 1 : pageNow < pageMax);
}

}  // namespace btl
