#pragma once
#include "engine/scene/Component.h"
#include "game/battle/board/BBSLogData.h"
#include "game/battle/board/LogData.h"
#include "game/battle/core/proxy/CBattleProxy.h"

namespace btl {

class BattleWindow;
class BBSSimpleChat;

// The battle's chat and log. It keeps what the proxy tells of them, from its own start to the battle's end,
// and shows it in balloons, the ticker and the board.
//
//   InGame::UI->board->Open();
class BBS : public Component {
 public:
  static inline bool& IsFixed = ClassWide::ofPlayer(true);  // the sub window showed phrases last, not stamps

  void Listen(CBattleProxy& proxy);
  const BBSLogData& Chat() const { return chat_; }
  const LogData& Log() const { return log_; }
  Event<> onChat, onChatLog;          // there are more lines; the server has answered a request for them
  Event<> onNewTurn, onEarlierTurns;  // of the log

  // A text, or the id of a phrase or stamp. It shows when the server has sent it back.
  static void Say(CBattleProxy::EChatKind kind, const std::string& say);
  void NoticeDeleteChat(int chat_no);  // on this device: no server knows of it

  // ---- its windows (BulletinBoard.cpp, BBSSubWindow.cpp)
  void Open();
  void OpenBBSSubWindow(bool isFixed = IsFixed);

 private:
  void receive(const CBattleProxy::CChatLog& said);

  BBSLogData chat_;
  LogData log_;
  std::string chatLastText;
  Ref<BBSSimpleChat> uiSimpleChat;
  Ref<BattleWindow> board_, subWindow_;
};

}  // namespace btl
