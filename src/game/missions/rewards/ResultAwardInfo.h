#pragma once
#include <cstdint>
#include <string>
#include <vector>

// A line of a list of rewards: a heading, or something that is given.
//
//   lines.push_back(ResultAwardInfo::rankTitle(EMissionClearRank::eRankS, hasIt));
//   lines.push_back(ResultAwardInfo::reward(row.type, row.value, row.num, hasIt));
struct ResultAwardInfo {
  enum AwardType { AType_Title, AType_Dovin, AType_Item };

  AwardType Type = AType_Title;
  std::uint32_t Num = 0;
  std::string Title;
  std::uint32_t Icon = 0;  // in M_Resource; 0 for none
  std::string Body;        // a heading's second text
  bool Already = false;    // the player has received it before
  std::uint8_t Category = 0;
  std::uint32_t Key = 0;  // its row; that of M_Item for the currencies

  static ResultAwardInfo reward(std::uint8_t category, std::uint32_t value, std::uint32_t num,
                                bool already = false);
  static ResultAwardInfo title(std::string text, bool already = false);
  static ResultAwardInfo rankTitle(int rank, bool already = false);  // from C to S
};

// A line of the page of rewards: one heading, or rewards side by side.
struct ResultAwardInfo2 {
  static constexpr std::size_t maxItem = 5;
  std::vector<ResultAwardInfo> items;
};
