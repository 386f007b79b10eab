#pragma once
#include "protocol/common/NewsRecords.h"
#include "protocol/common/OwnedRecords.h"
#include "protocol/common/PlayerRecords.h"
#include "protocol/common/RewardRecords.h"

namespace server {

// What the server gives and tells beside the master tables: content/server.json.
struct Content {
  struct Growth {
    std::uint8_t success_degree = 1;
    std::uint32_t weight = 1, percent = 100;  // how often it happens, and what the materials then bring
    RECORD(Growth, success_degree, weight, percent)
  };

  std::string url_store, url_review, url_support;
  std::vector<std::string> ng_words;  // that no name may have

  // A new player: the holding limits, and what is there from the start.
  bsNetResCommonStatus u_status;
  std::vector<bsNetResCommonReward> rewards;
  std::vector<bsNetResCommonUParty> u_party;
  std::vector<bsNetResCommonGiftBox> u_box;

  std::vector<std::uint16_t> avatar_equips;  // that a new avatar may choose from
  std::vector<Growth> growth;
  std::uint16_t comeback_days = 14;  // after so many, somebody has come back
  std::uint32_t dovin_max = 999'999'999;

  std::vector<bsNetResCommonNews> m_news;
  std::vector<bsNetResCommonBanner> m_banner;
  std::vector<bsNetResCommonHomeMessage> m_home_message;
  RECORD(Content, url_store, url_review, url_support, ng_words, u_status, rewards, u_party, u_box,
         avatar_equips, growth, comeback_days, dovin_max, m_news, m_banner, m_home_message)
};

}  // namespace server
