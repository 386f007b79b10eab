/*
 * Holds the texts, pictures and dates of news items, banners and home messages. Each kind is a
 * flat record with its own 16-bit id.
 */
#pragma once
#include "engine/base/DateTime.h"
#include "engine/data/Record.h"

struct bsNetResCommonNews {
  std::uint16_t news_id = 0;
  std::uint8_t category = 0;
  std::uint32_t icon = 0;
  std::uint8_t disp_type = 0;
  std::string title, summary;
  /* A picture can be given by this number or by banner_url below; both members exist in every
     record. */
  std::uint32_t banner_res = 0;
  std::string url;
  DateTime op_date;
  std::string banner_url;
  bool is_new = false;
  RECORD(bsNetResCommonNews, news_id, category, icon, disp_type, title, summary, banner_res, url, op_date,
         banner_url, is_new)
};

struct bsNetResCommonBanner {
  std::uint16_t banner_id = 0;
  std::uint32_t banner_res = 0;
  std::string url;
  /* Has the type and name of the key in bsNetResCommonNews, so a banner can refer to a news item;
     it starts at 0. */
  std::uint16_t news_id = 0;
  bool is_new = false;
  std::uint16_t sort_no = 0;
  RECORD(bsNetResCommonBanner, banner_id, banner_res, url, news_id, is_new, sort_no)
};

struct bsNetResCommonHomeMessage {
  /* The order of messages is a value in the record, not their place in a list. */
  std::uint16_t home_message_id = 0, priority = 0;
  std::string message;
  DateTime op_date, ed_date;
  RECORD(bsNetResCommonHomeMessage, home_message_id, priority, message, op_date, ed_date)
};
