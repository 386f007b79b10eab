#pragma once
#include "engine/scene/Component.h"

namespace btl {

// The battle's chat, its ticker, and the log of a guild battle with its board. None keeps or shows anything
// yet.
class BBS : public Component {
 public:
  using Date = const std::string&;
  void Open() {}
  void AddMemberChat(Date, const std::string& /*text*/, std::int64_t /*sender*/, int /*chat_no*/) {}
  void AddMemberFixedChat(Date, std::uint16_t /*phrase*/, std::int64_t /*sender*/, int /*chat_no*/) {}
  void AddMemberStamp(Date, std::uint32_t /*stamp*/, std::int64_t /*sender*/, int /*chat_no*/) {}
  void AddSelfChat_Recv(Date, const std::string& /*text*/, int /*chat_no*/) {}
  void AddSelfFixedChat_Recv(Date, std::uint16_t /*phrase*/, int /*chat_no*/) {}
  void AddSelfStamp_Recv(Date, std::uint32_t /*stamp*/, int /*chat_no*/) {}
  void UpdateChatData() {}
  void OpenBBSSubWindow() {}  // on the page that was used last
};

class Tweet : public Component {
 public:
  void OnTweet() {}
};

class LogData : public Component {
 public:
  void AddJSON(const std::string&) {}
  void AddJSONs(const std::vector<std::string>&) {}
};

class LogBoardBase : public Component {
 public:
  void OnRefleshPage() {}
  void OnRefleshPage_AnyWhere() {}
};

}  // namespace btl
