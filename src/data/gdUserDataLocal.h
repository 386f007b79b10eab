#pragma once
#include "data/gdSuspendData.h"
#include "engine/base/DateTime.h"

class gdUserDataGuild;
struct MissionStartRequestBody;
struct MissionStartResultProtocol;

// What the device keeps for the player.
class gdUserDataLocal {
 public:
  // The newest dates of the master tables here, and when they were asked for.
  struct MasterUpdate {
    DateTime update = DateTime::of(2000, 1, 1), opdate = DateTime::of(2000, 1, 1),
             getdate = DateTime::of(2000, 1, 1);
    RECORD(MasterUpdate, update, opdate, getdate)
  };
  struct UserData {
    std::uint32_t version = 0;
    std::uint64_t PublicID = 0;
    std::string PlayerName;
    RECORD(UserData, version, PublicID, PlayerName)
  };
  struct Option {
    bool bgm = true, se = true, voice = true, LocalNotificationStamina = true, PushNotificationEvent = true,
         PushNotificationNews = true, PushNotificationGvGBtl = true;
    RECORD(Option, bgm, se, voice, LocalNotificationStamina, PushNotificationEvent, PushNotificationNews,
           PushNotificationGvGBtl)
    friend bool operator==(const Option&, const Option&) = default;
  };

  MasterUpdate MasterUpdateInfo;
  UserData UserDataInfo;
  Option OptionInfo;
  gdSuspendData Suspend;

  void Load();
  void SaveMasterUpdate();
  void SaveUserData();
  void SaveOption();                               // when something has changed
  void SaveNotices(const gdUserDataGuild& guild);  // those that wait, since the server tells each only once
  void LoadNotices(gdUserDataGuild& guild);
  void CacheClear();  // everything, here and on the device, but for notices that wait

  // How the next single battle is to run, for the record of its start. The battle writes these.
  bool IsAutoMode = false;
  std::int32_t ExitBattleNextViewId = 0;
  std::string MasterURL;
  void SaveSuspendPreStaticData(const MissionStartRequestBody& request,
                                const MissionStartResultProtocol& response);

 private:
  Option saved_;
};
