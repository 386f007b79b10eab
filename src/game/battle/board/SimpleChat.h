#pragma once
#include <array>

#include "engine/scene/Component.h"
#include "game/battle/board/BBSLogData.h"

namespace btl {

class SimpleChat;

// Shows a phrase or a stamp in a balloon over whoever has sent it. There is one for each of the ten places in
// front, and one for the rest of each team.
class BBSSimpleChat : public Component {
 public:
  void SetChatData(const BBSLogData::ChatLog& line);  // nothing for one that is too old

 private:
  std::array<Ref<SimpleChat>, 12> chatCpList;  // each is made when it is first needed
};

}  // namespace btl
