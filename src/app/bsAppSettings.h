#pragma once
#include <filesystem>
#include <string>

struct bsAppSettings {
  static constexpr const char* Timezone = "JST 09:00:00";
  static constexpr const char* Country = "JP";
  static constexpr const char* Currency = "JPY";
  static constexpr const char* Language = "ja";

  // What whoever runs the game decides. Without its ids a service stays off.
  static inline std::string SavePassword;              // at least 24 characters; all save files depend on it
  static inline std::string strAesKey, strAesInitVec;  // 32 characters each, as the asset host has them
  static inline std::string PushService_ApplicationId, PushService_CredentialId, PushService_SenderId;
  static inline std::string AttributionAppToken, AttributionTutorialEventId;

  // Where the game server and the asset host are found in each environment: DEV, CHK, DBG, STG, JDG, PRD.
  // Addresses that end in "/".
  static inline std::string Server[6], Download[6];

  // Lines of the form "name = value"; "#" starts a remark.
  static void Read(const std::filesystem::path& file);
};
