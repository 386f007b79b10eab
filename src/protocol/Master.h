#pragma once
#include <map>

#include "protocol/Endpoint.h"
#include "protocol/Reply.h"
#include "tables/rows/M_LoginBonusCB.h"
#include "tables/rows/M_LoginBonusCBReward.h"
#include "tables/rows/M_LoginBonusSP.h"
#include "tables/rows/M_LoginBonusSPReward.h"

struct MasterRequestBody : NoFields {};
struct MasterResultProtocol : BaseResultProtocol {
  struct DeleteTbl {
    std::string table_name;
    std::uint32_t pk_value = 0;
    RECORD(DeleteTbl, table_name, pk_value)
  };
  struct DownloadFileInfo {
    std::uint8_t platform_id = 0;
    std::string name, hash;
    std::uint32_t size = 0, enc_size = 0;
    std::string enc_key;
    RECORD(DownloadFileInfo, platform_id, name, hash, size, enc_size, enc_key)
  };
  // A time in which logging in is rewarded, with its rewards.
  struct LoginbonusSP : Table::M_LoginBonusSP::Param {
    std::vector<Table::M_LoginBonusSPReward::Param> m_loginbonus_sp_reward;
    RECORD_EXTENDS(LoginbonusSP, Table::M_LoginBonusSP::Param, m_loginbonus_sp_reward)
  };
  struct LoginbonusCB : Table::M_LoginBonusCB::Param {
    std::vector<Table::M_LoginBonusCBReward::Param> m_loginbonus_cb_reward;
    RECORD_EXTENDS(LoginbonusCB, Table::M_LoginBonusCB::Param, m_loginbonus_cb_reward)
  };
  struct BODY : CommonBody {
    std::string base_url_apple_review, base_url_assetbundle, url_store, url_review, url_support;
    std::optional<DownloadFileInfo> m_dlfile_info;
    OptionalList<DeleteTbl> delete_list;
    OptionalList<LoginbonusSP> m_loginbonus_sp;
    OptionalList<LoginbonusCB> m_loginbonus_cb;
    RECORD_EXTENDS(BODY, CommonBody, base_url_apple_review, base_url_assetbundle, url_store, url_review,
                   url_support, m_dlfile_info, delete_list, m_loginbonus_sp, m_loginbonus_cb)
  };
  BODY body;
  // Every other table that has changed stands beside these members, as an array of rows: the text of each by
  // its name, such as "m_unit".
  std::map<std::string, std::string, std::less<>> tables;
};
ENDPOINT(Master, "api/base/master.json", Endpoint::WithoutCookie)
