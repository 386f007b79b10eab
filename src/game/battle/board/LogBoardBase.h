#pragma once
#include "engine/ui/Label.h"
#include "game/battle/board/LogData.h"
#include "ui/list/UIListBase.h"
#include "ui/widgets/UICommonButton.h"

namespace btl {

// A guild battle's log, ten turns a page, on the layout UI/log_pages. Whoever derives from it has the turns,
// and fetches those that are missing:
//
//   const LogData& Data() const override { return log_; }
//   void RequestBattleLog(int topTurn, int getTurn) override {
//     …
//     log_.AddJSONs(texts);
//     OnRefleshPage_AnyWhere();
//   }
class LogBoardBase : public UIListBase {
 public:
  static constexpr int TURN_PER_PAGE = 10, BTN_SKIP_PAGE = 10;
  enum MessageType { TeamBlue, TeamRed, SystemBlue, SystemRed, Turn };

  LogBoardBase();

  int MyTeamNo = 0;      // the side that is blue
  bool OnBattle = true;  // which layouts the rows have; read when it wakes

  int Page() const { return pageNow; }
  void OnRefleshPage();           // a new turn has come
  void OnRefleshPage_AnyWhere();  // those that were asked for have

  void OnAwake() override;

 protected:
  Get<SceneObject> board_;  // where it all stands

  virtual const LogData& Data() const = 0;
  virtual void RequestBattleLog(int topTurn, int getTurn) = 0;
  virtual int GetMaxPage() const { return PagesOf(Data().MaxTurn()); }
  static int PagesOf(int turns) { return (turns + TURN_PER_PAGE - 1) / TURN_PER_PAGE; }

  void ShowPage(int page);  // from its top; the nearest that there is

 private:
  struct BattleLog {
    std::string Log;
    MessageType Type;
  };

  std::pair<int, int> turnsOfPage() const;  // the first, and how many
  void showPageNumbers();

  Get<Label> labelPageNow, labelPageMax;
  Add<UICommonButton, 6> btnPage;
  std::vector<BattleLog> logList;
  int pageNow = 1, pageMax = 1;
};

}  // namespace btl
