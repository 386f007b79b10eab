/*
 * Keeps the chat lines in a map sorted by number, so that pages can be counted back from the
 * newest whatever order they arrived in.
 */
#include "game/battle/board/BBSLogData.h"

#include <algorithm>

#include "tables/gdTable.h"
#include "tables/ids/eStringTable.h"

namespace btl {

void BBSLogData::AddChatLog(ChatLog line) {
  const int number = line.chat_no;
  chatLogList[number] = std::move(line);
}

void BBSLogData::DeleteChatLog(int chat_no) {
  const auto found = chatLogList.find(chat_no);
  if (found == chatLogList.end()) return;
  // The sender stays, while the date and the stamp are dropped with the text.
  found->second = {.chat_no = chat_no,
                   .avatarID = found->second.avatarID,
                   .text = gdTable::GetString(Table::eStringTable::GUILD_GuildChat_Delete),
                   .isErased = true};
}

std::vector<BBSLogData::ChatLog> BBSLogData::GetLogData(int page) const {
  std::vector<ChatLog> lines;
  auto line = chatLogList.rbegin();
  // The step stops at the end, so a page beyond the oldest line is empty. With 45 lines, page 3
  // skips 40 and returns the oldest five.
  std::ranges::advance(line, (page - 1) * pageSize, chatLogList.rend());
  for (; line != chatLogList.rend() && lines.size() < pageSize; ++line) lines.push_back(line->second);
  std::ranges::reverse(lines);
  return lines;
}

}  // namespace btl
