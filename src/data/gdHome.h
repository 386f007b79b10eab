#pragma once
#include "entities/gdRecords.h"
#include "protocol/common/NewsRecords.h"

struct BaseIntervalResultProtocol;

struct gdHomeBanner : bsNetResCommonBanner {};
struct gdHomeMessage : bsNetResCommonHomeMessage {};
struct gdNews : bsNetResCommonNews {};

// What the home screen tells of.
struct gdUserDataHome {
  std::string BoxHash;
  std::uint16_t BoxCount = 0;
  bool IsBoxChangedFlag = true;  // the gift box has to be asked for again
  std::uint16_t GVGNoticeCount = 0, NewsCount = 0, AchievementCount = 0, RequestCount = 0;
  std::uint8_t GVGStatus = 0;  // BaseIntervalResultProtocol::GvGStatus
  DateTime NextGvGDate = DateTime::of(2000, 1, 1);
  gdRecords<gdHomeBanner, &gdHomeBanner::banner_id> Banner;
  gdRecords<gdHomeMessage, &gdHomeMessage::home_message_id> HomeMessage;

  void Update(const BaseIntervalResultProtocol& reply);
  void UpdateBox(const std::string& hash, std::uint16_t count);
};

struct gdUserDataNews {
  std::vector<gdNews> News;
  bool SetAlreadyRead(std::uint16_t news_id);  // false: there is no such item
  std::uint16_t CountNew() const;
};
