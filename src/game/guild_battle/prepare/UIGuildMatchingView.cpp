// The two guilds of the coming battle, and when it begins. The way into it is the guild home's button.
#include "data/gdHome.h"
#include "game/guild/UIGuildViewBase.h"
#include "game/guild/detail/ShownGuild.h"
#include "protocol/GuildBattle.h"
#include "protocol/Home.h"
#include "ui/view/UICameraHolder.h"

namespace {

// ---- what is seen

struct UIGuildMatchingSide : UIBase {
  Ref<Label> labelGuildName, labelMemberNum, labelWinNum, labelLoseNum, labelCombatPower, labelClassRank,
      labelGuildPoint;
  Ref<Picture> iconGuildLeaderAvatar;

  const Bindings& GetInitialData() const override {
    using Self = UIGuildMatchingSide;
    static const Bindings all{
        Bind::get("label_guildname", &Self::labelGuildName),
        Bind::get("label_num_01", &Self::labelMemberNum),
        Bind::get("label_win_num", &Self::labelWinNum),
        Bind::get("label_lose_num", &Self::labelLoseNum),
        Bind::get("subwin/label_g_num_00", &Self::labelCombatPower),
        Bind::get("subwin/label_g_num_01", &Self::labelClassRank),
        Bind::get("subwin/label_g_num_02", &Self::labelGuildPoint),
        Bind::get("icon/ic", &Self::iconGuildLeaderAvatar),
    };
    return all;
  }

  void SetGuildData(const gdGuild& guild) {
    labelGuildName->setText(guild.name);
    labelMemberNum->setText(std::to_string(guild.player_num));
    labelWinNum->setText(std::to_string(guild.win_cnt));
    labelLoseNum->setText(std::to_string(guild.lose_cnt));
    labelCombatPower->setText(std::to_string(guild.guild_btl_power));
    labelClassRank->setText(std::to_string(guild.class_rank));
    labelGuildPoint->setText(std::to_string(guild.guild_pt));
    UICameraHolder::Instance()->RequestIcon(iconGuildLeaderAvatar, guild);
  }
};

struct UIGuildMatching : UIBase {
  Ref<UIGuildMatchingSide> myGuild, enemyGuild;
  Ref<Label> labelGuildHour, labelGuildMinute;
  Ref<UICommonButton> buttonMyGuildMemberList, buttonMyGuildDetail, buttonEnemyGuildDetail,
      buttonEnemyGuildMemberList, buttonGuildHome;

  const Bindings& GetInitialData() const override {
    using Self = UIGuildMatching;
    static const Bindings all{
        Bind::add("guild", &Self::myGuild),
        Bind::add("guild_enemy", &Self::enemyGuild),
        Bind::get("guild_time/label_num_00", &Self::labelGuildHour),
        Bind::get("guild_time/label_num_01", &Self::labelGuildMinute),
        Bind::add("g_btn00_s_00", &Self::buttonMyGuildMemberList),
        Bind::add("g_btn00_s_01", &Self::buttonMyGuildDetail),
        Bind::add("g_btn00_s_02", &Self::buttonEnemyGuildDetail),
        Bind::add("g_btn00_s_03", &Self::buttonEnemyGuildMemberList),
        Bind::add("anchor_btn/btn00_s_01", &Self::buttonGuildHome),
    };
    return all;
  }

  void OnAwake() override {
    SetPageGuide(Text::VIEWCOMMENT_GuildMatching);
    UIGuildViewBase::LeadsTo(buttonGuildHome, View::UIGuildHomeView);
  }

  void SetMyGuildData(const gdGuild& guild) {
    myGuild->SetGuildData(guild);
    leadTo(guild.guild_id, buttonMyGuildDetail, buttonMyGuildMemberList);
  }

  // Of the computer's guild there is no more to see.
  void SetEnemyGuildData(const gdGuild& guild, bool isComputer) {
    enemyGuild->SetGuildData(guild);
    leadTo(guild.guild_id, buttonEnemyGuildDetail, buttonEnemyGuildMemberList);
    buttonEnemyGuildDetail->setEnabled(!isComputer);
    buttonEnemyGuildMemberList->setEnabled(!isComputer);
  }

  void SetGuildTime(DateTime start) {
    labelGuildHour->setText(std::to_string(start.parts().hour));
    labelGuildMinute->setText(formatText("{0:D2}", start.parts().minute));
  }

  static void leadTo(std::uint64_t guild_id, Ref<UICommonButton> detail, Ref<UICommonButton> members) {
    detail->SetCallback([guild_id] { ShownGuild::OpenDetail(guild_id); });
    members->SetCallback([guild_id] { ShownGuild::OpenMembers(guild_id); });
  }
};
PART(UIGuildMatching);

// ---- what happens

class UIGuildMatchingView : public UIGuildViewBase {
  bool HasSomethingToShow() const override {
    return guild().BtlStart.result_code == GuildBtlStartResultProtocol::ResultCodeDontStart;
  }

  // The header's last poll is older than the pairing, which has set the time.
  Task<> Load() override {
    if (HasSomethingToShow() && !IsFromTheBackButton()) co_await netSeqBaseInterval::Ask();
    co_await UIGuildViewBase::Load();
  }

  void GatherShown(gsDownload::Gather& gather) const override {
    gsDownload::UtilGatherAddAvatarIcon(gather, &guild().Guild);
    gsDownload::UtilGatherAddAvatarIcon(gather, &guild().BtlStart.MatchGuild);
  }

  void OnGuildStart() override {
    const auto uiScriptMain = Show<UIGuildMatching>(Resource::ui_guild_matching);
    uiScriptMain->SetMyGuildData(guild().Guild);
    uiScriptMain->SetEnemyGuildData(guild().BtlStart.MatchGuild, guild().BtlStart.cpu_flag);
    uiScriptMain->SetGuildTime(gdUserData::Home().NextGvGDate);
    gsSound::PlaySE(SE::SE_UI_OPEN);
  }
};
PART(UIGuildMatchingView);

}  // namespace
