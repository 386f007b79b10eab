#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/DateTime.h"

namespace btl {

// What has been said in a battle, as far as it is known here.
//
//   if (!chat.CheckPageLog(2)) proxy->getChatLog(chat.GetLowerChatNo());
//   show(chat.GetLogData(2));
class BBSLogData {
 public:
  static constexpr int pageSize = 20;

  struct ChatLog {
    int chat_no = 0;
    std::optional<DateTime> now;  // nothing when it couldn't be read
    std::int64_t avatarID = 0;    // 0: the system
    std::string text;
    std::uint32_t stampID = 0;  // in M_Resource; the text is then its caption
    bool isErased = false;
  };

  void AddChatLog(ChatLog line);                    // in place of one with the same number
  void DeleteChatLog(int chat_no);                  // a notice that it was erased takes its place
  std::vector<ChatLog> GetLogData(int page) const;  // page 1 has the newest; each reads from old to new
  bool CheckPageLog(int page) const { return std::ssize(chatLogList) >= page * pageSize; }  // it is full

  // The highest and the lowest number; 0 while nothing has been said.
  int GetChatNum() const { return chatLogList.empty() ? 0 : chatLogList.rbegin()->first; }
  int GetLowerChatNo() const { return chatLogList.empty() ? 0 : chatLogList.begin()->first; }

 private:
  std::map<int, ChatLog> chatLogList;
};

}  // namespace btl
