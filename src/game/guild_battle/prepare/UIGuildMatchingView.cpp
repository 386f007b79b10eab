// The two guilds of the coming battle, and when it begins. The way into it is the guild home's button.
#include "data/gdHome.h"
#include "game/guild/UIGuildViewBase.h"
#include "game/guild/detail/ShownGuild.h"
#include "protocol/Guild.h"
#include "protocol/GuildBattle.h"
#include "protocol/Home.h"
#include "ui/view/UICameraHolder.h"

namespace {

// ---- what is seen

struct UIGuildMatchingSide : UIBase {
  Get<Label> labelGuildName{this, "label_guildname"};
  Get<Label> labelMemberNum{this, "label_num_01"};
  Get<Label> labelWinNum{this, "label_win_num"};
  Get<Label> labelLoseNum{this, "label_lose_num"};
  Get<Label> labelCombatPower{this, "subwin/label_g_num_00"};
  Get<Label> labelClassRank{this, "subwin/label_g_num_01"};
  Get<Label> labelGuildPoint{this, "subwin/label_g_num_02"};
  Get<Picture> iconGuildLeaderAvatar{this, "icon/ic"};

  // Fills one side of the screen, and serves both the own guild and the opponent, since the two
  // sides are built alike.
  void SetGuildData(const gdGuild& guild) {
    labelGuildName->setText(guild.name);
    labelMemberNum->setText(std::to_string(guild.player_num));
    labelWinNum->setText(std::to_string(guild.win_cnt));
    labelLoseNum->setText(std::to_string(guild.lose_cnt));
    labelCombatPower->setText(std::to_string(guild.guild_btl_power));
    labelClassRank->setText(std::to_string(guild.class_rank));
    labelGuildPoint->setText(std::to_string(guild.guild_pt));
    // For the corps no icon is requested, so the picture that the layout brings along stays.
    if (!guild.IsEclecticCorps()) UICameraHolder::Instance()->RequestIcon(iconGuildLeaderAvatar, guild);
  }
};

struct UIGuildMatching : UIBase {
  Add<UIGuildMatchingSide> myGuild{this, "guild"};
  Add<UIGuildMatchingSide> enemyGuild{this, "guild_enemy"};
  Get<Label> labelGuildHour{this, "guild_time/label_num_00"};
  Get<Label> labelGuildMinute{this, "guild_time/label_num_01"};
  Add<UICommonButton> buttonMyGuildMemberList{this, "g_btn00_s_00"};
  Add<UICommonButton> buttonMyGuildDetail{this, "g_btn00_s_01"};
  Add<UICommonButton> buttonEnemyGuildDetail{this, "g_btn00_s_02"};
  Add<UICommonButton> buttonEnemyGuildMemberList{this, "g_btn00_s_03"};
  Add<UICommonButton> buttonGuildHome{this, "anchor_btn/btn00_s_01"};

  void OnAwake() override {
    SetPageGuide(Text::VIEWCOMMENT_GuildMatching);
    UIGuildViewBase::LeadsTo(buttonGuildHome, View::UIGuildHomeView);
  }

  // The callbacks are tied to the guild's id, so the buttons open the right guild whichever one
  // was looked at before.
  void SetMyGuildData(const gdGuild& guild) {
    myGuild->SetGuildData(guild);
    leadTo(guild.guild_id, buttonMyGuildDetail, buttonMyGuildMemberList);
  }

  // Of the computer's guild there is no more to see.
  void SetEnemyGuildData(const gdGuild& guild, bool isComputer) {
    enemyGuild->SetGuildData(guild);
    leadTo(guild.guild_id, buttonEnemyGuildDetail, buttonEnemyGuildMemberList);
    // The callbacks are set in either case, and the flag decides whether the buttons can be used.
    // Setting both states also enables them again when the opponent is a guild of players.
    buttonEnemyGuildDetail->setEnabled(!isComputer);
    buttonEnemyGuildMemberList->setEnabled(!isComputer);
  }

  void SetGuildTime(DateTime start) {
    labelGuildHour->setText(std::to_string(start.parts().hour));
    // The minutes always take two digits, so 5 is shown as 05.
    labelGuildMinute->setText(formatText("{0:D2}", start.parts().minute));
  }

  // The id is copied into both callbacks. The guild handed to the setters is a reference, and
  // nothing of it is needed once they have returned.
  static void leadTo(std::uint64_t guild_id, Ref<UICommonButton> detail, Ref<UICommonButton> members) {
    detail->SetCallback([guild_id] { ShownGuild::OpenDetail(guild_id); });
    members->SetCallback([guild_id] { ShownGuild::OpenMembers(guild_id); });
  }
};
PART(UIGuildMatching);

// ---- what happens

class UIGuildMatchingView : public UIGuildViewBase {
  // A pairing is there to be seen only while the last answer about the battle's start bears this
  // code. Otherwise the player ends up at the guild's home, and Load() leaves out its requests as
  // well.
  bool HasSomethingToShow() const override {
    return guild().BtlStart.result_code == GuildBtlStartResultProtocol::ResultCodeDontStart;
  }

  // The header's last poll and the guild in the store are older than the pairing.
  Task<> Load() override {
    // The poll brings the start time and the guild's home brings the own guild's current numbers,
    // both of which OnGuildStart() reads from the store. They are asked one after the other and
    // before the base class loads, so the screen is not built from old values. On the way back
    // from a guild's details the store is taken as it is, which saves two requests.
    if (HasSomethingToShow() && !IsFromTheBackButton())
      co_await netSeqBaseInterval::Ask(), co_await netSeqGuildHome::Ask();
    co_await UIGuildViewBase::Load();
  }

  // Both guilds' icons are gathered for the download, since SetGuildData() requests them as soon
  // as the screen is built.
  void GatherShown(gsDownload::Gather& gather) const override {
    gsDownload::UtilGatherAddAvatarIcon(gather, &guild().Guild);
    gsDownload::UtilGatherAddAvatarIcon(gather, &guild().BtlStart.MatchGuild);
  }

  // Reads everything from the store and asks for nothing, so it relies on Load() having finished.
  // The opponent and the computer's flag come from the pairing, the time from the home data.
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
