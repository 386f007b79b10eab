#include "game/battle/board/BBSLogData.h"

#include <algorithm>

namespace btl {

void BBSLogData::AddChatLog(ChatLog line) {
  const int number = line.chat_no;
  chatLogList[number] = std::move(line);
}

std::vector<BBSLogData::ChatLog> BBSLogData::GetLogData(int page) const {
  std::vector<ChatLog> lines;
  auto line = chatLogList.rbegin();
  std::ranges::advance(line, (page - 1) * pageSize, chatLogList.rend());
  for (; line != chatLogList.rend() && lines.size() < pageSize; ++line) lines.push_back(line->second);
  std::ranges::reverse(lines);
  return lines;
}

}  // namespace btl
