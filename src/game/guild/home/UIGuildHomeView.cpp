// The guild's home: its members before their hall, how it stands, and what has happened since the last visit.
#include "engine/base/Text.h"
#include "game/battle/core/prepare/BattlePrepare.h"
#include "game/guild/GuildFacts.h"
#include "game/guild/UIGuildViewBase.h"
#include "game/guild/detail/ShownGuild.h"
#include "game/guild/home/GuildAvatar.h"
#include "game/tutorial/gsTutorial.h"
#include "protocol/Guild.h"
#include "tables/ids/eIdTutorial.h"
#include "tables/rows/M_FixedMessage.h"
#include "ui/view/UICameraHolder.h"

namespace {

// ---- the rules

// The player, and then those who were here last.
std::vector<const gdGuildPlayer*> membersAtHome(const gdUserDataGuild& guild) {
  // These point at the store's own entries and are no copies, so they must be used before the
  // store changes. Fill does so without waiting in between.
  std::vector<const gdGuildPlayer*> members;
  for (const gdGuildPlayer& member : guild.Players) members.push_back(&member);
  // Pairs are compared from the left and in descending order, so true beats false before any date
  // counts. With the player last seen on day 3 and two others on days 5 and 9, the order is the
  // player, 9, 5. Equal dates keep the order of the store.
  std::ranges::stable_sort(members, std::greater(), [](const gdGuildPlayer* member) {
    return std::pair(member->player_id == UIGuildViewBase::ownId(), member->last_login_date);
  });
  return members;
}

// Nothing for a phrase or a stamp whose number can't be read.
std::optional<std::string> wordsOfPost(const gdGuildBBSLog& post) {
  if (post.message_type == Table::eM_FixedMessageType::eText) return post.post_message;
  // A post that isn't free text carries a row number written as text: "12" stands for row 12 of
  // FixedMessage. A number without a row gives an empty string, which still counts as a post with
  // words, unlike the nullopt above.
  const auto id = parseNumber<std::uint16_t>(post.post_message);
  if (!id) return std::nullopt;
  const auto* row = gdTable::Instance()->FixedMessage.Item(*id);
  return row ? std::string(row->message) : "";
}

// How the last term has ended for the guild.
struct ClassChange {
  int notice_type;
  std::uint32_t banner;
  // Both name child objects: result is switched on in the closing prefab, marker below the "class"
  // object of the home itself.
  const char *result, *marker;
};
constexpr ClassChange classChanges[] = {
    {EGuildPlayerNotice::ePromotion, Resource::ui_guild_home_class_up, "up", "rank_up"},
    {EGuildPlayerNotice::eDemotion, Resource::ui_guild_home_class_down, "down", "rank_down"},
    {EGuildPlayerNotice::eResidual, Resource::ui_guild_home_class_even, "even", "rank_draw"},
};
// Null means that the notice is about something else. showClassNotices and NoticeDialog both
// divide the notices by this test, so no notice is handled by both of them.
const ClassChange* classChangeOf(const gdGuildNotice& notice) {
  const auto change = std::ranges::find(classChanges, notice.notice_type, &ClassChange::notice_type);
  return change == std::end(classChanges) ? nullptr : change;
}

// ---- what is seen

struct UIGuildHome : UIBase {
  // The arrays below take their object paths from the number of the place, so the layout must have
  // this many avatars. Fill goes no further than this.
  static constexpr std::size_t places = 7;

  Get<SceneObject> objGuildName{this, "anchor_btn_00/guildname"};
  Get<Label> labelGuildName{this, "anchor_btn_00/guildname/label_guildname"};
  Add<UICommonButton> buttonGuildMenu{this, "anchor_btn_00/btn00_m"};
  Add<UICommonButton> buttonGuildBattle{this, "anchor_btn_01/btn04_m"};
  Add<UICommonButton> buttonMemberList{this, "btn02_m"};
  Add<UICommonButton> buttonRanking{this, "btn03_m"};
  Get<SceneObject> objGuildRank{this, "class"};
  Get<Label> labelClassRank{this, "class/label_g_num_01"};
  Get<SceneObject> markerGuildClass{this, "class/class_ic"};
  Get<Sprite> iconGuildClass{this, "class/class_ic/class"};
  Get<Sprite> iconGuildClassFrame{this, "class/class_ic/waku"};
  Add<UICommonButton> buttonDetailPlayerData{this, "avatar/btn01_s"};
  Add<UICommonButton, places> buttonPlayerAvatar{this, "avatar/avatar_{0:D2}"};
  Get<Label, places> labelPlayerName{this, "avatar/avatar_{0:D2}/label"};
  Get<SceneObject, places> figures{this, "avatar/avatar_{0:D2}/characters"};
  Get<SceneObject, places> markerLeader{this, "avatar/avatar_{0:D2}/crown"};
  Add<UICommonButton> buttonDetailGuildDataPanel{this, "anchor_btn_01/guild_btn"};
  Add<UICommonButton> buttonDetailGuildData{this, "anchor_btn_01/guild_btn/btn01_s"};
  Get<Label> labelMemberNum{this, "anchor_btn_01/guild_btn/label_num_01"};
  Get<Label> labelWinNum{this, "anchor_btn_01/guild_btn/label_win_num"};
  Get<Label> labelLoseNum{this, "anchor_btn_01/guild_btn/label_lose_num"};
  Get<Label> labelGuildCombatPower{this, "anchor_btn_01/guild_btn/subwin/label_num_01"};
  Get<Label> labelGuildPoint{this, "anchor_btn_01/guild_btn/subwin/label_g_num_02"};
  Get<SceneObject> objIconGuildLeader{this, "anchor_btn_01/guild_btn/leader_ic"};
  Get<Picture> iconAvatarGuild{this, "anchor_btn_01/guild_btn/leader_ic/icon/ic"};
  Get<SceneObject> objIconGuildLeaderEmpty{this, "anchor_btn_01/guild_btn/leader_ic_empty"};
  Add<UICommonButton> buttonBulletinBoardPanel{this, "anchor_btn_01/comment_btn"};
  Add<UICommonButton> buttonBulletinBoard{this, "anchor_btn_01/comment_btn/btn01_s"};
  Get<Label> labelContributor{this, "anchor_btn_01/comment_btn/subwin/label_playername"};
  Get<Label> labelContributorSymbol{this, "anchor_btn_01/comment_btn/subwin/label_playername_symbol"};
  Get<Label> labelComment{this, "anchor_btn_01/comment_btn/subwin/label_g_00"};

  void OnAwake() override {
    SetPageGuide(Text::VIEWCOMMENT_GuildHome);
    for (const auto& button :
         {buttonDetailGuildDataPanel, buttonBulletinBoardPanel, buttonDetailGuildData, buttonDetailPlayerData,
          buttonBulletinBoard, buttonGuildMenu, buttonMemberList, buttonRanking})
      gsTutorial::RegistLockButton(TLF_GuildOther, button);
    // Registered under a flag of its own, so this button can be locked and released apart from the
    // others.
    gsTutorial::RegistLockButton(TLF_GuildBattle, buttonGuildBattle);
  }

  void OnStart() override { gsTutorial::CheckToPlaySceneByTutorialInPass(Table::eIdTutorial::eT_SBGuild); }

  // Needs the answer of the home request in the store. The figures are placed with or without a
  // guild, since membersAtHome looks only at the list of players.
  void Fill(const gdUserDataGuild& store) {
    objGuildName->setActive(true);
    objGuildRank->setActive(true);
    for (const auto& button :
         {buttonDetailGuildDataPanel, buttonGuildMenu, buttonGuildBattle, buttonDetailPlayerData})
      button->SetActive(true);
    if (store.GuildId() != 0)
      SetGuildData(store);
    else
      GuildDataEmpty();
    const auto members = membersAtHome(store);
    // Three members fill places 0 to 2. Of ten, the last three in the order of membersAtHome get
    // no place, which can't hit the player, who comes first.
    for (std::size_t place = 0; place < std::min(places, members.size()); ++place)
      SetPlayerData(place, *members[place]);
  }

  // The detail panel stays visible because it carries the hint, so it is disabled and only its
  // captions are hidden. The buttons for the bulletin board, the members and the ranking aren't
  // switched on here, as SetGuildData does that.
  void GuildDataEmpty() {
    labelGuildName->setText(gdTable::GetString(Text::GUILD_NotAffiliation));
    labelClassRank->setText(gdTable::GetString(Text::GUILD_Status_Mask));
    for (const char* caption : {"label_member_00", "label_num_00", "label_num_02", "won", "lost", "subwin"})
      buttonDetailGuildDataPanel->object()->find(caption)->setActive(false);
    buttonDetailGuildDataPanel->object()->find("hint")->setActive(true);
    objIconGuildLeaderEmpty->setActive(true);
    for (const auto& button : {buttonDetailGuildDataPanel, buttonDetailGuildData, buttonGuildBattle})
      button->setEnabled(false);
  }

  void SetGuildData(const gdUserDataGuild& store) {
    using namespace GuildFacts;
    const gdGuild& guild = store.Guild;
    buttonBulletinBoardPanel->SetActive(true);
    buttonMemberList->SetActive(true);
    buttonRanking->SetActive(!guild.IsEclecticCorps());
    ShowClass(iconGuildClass, iconGuildClassFrame, guild.GetGvgClassID());
    labelGuildName->setText(guild.name);
    labelMemberNum->setText(std::to_string(guild.player_num));
    labelWinNum->setText(std::to_string(guild.win_cnt));
    labelLoseNum->setText(std::to_string(guild.lose_cnt));
    labelGuildCombatPower->setText(Capped(guild.guild_btl_power, mostGuildPower));
    labelClassRank->setText(Capped(guild.class_rank, mostRank));
    labelGuildPoint->setText(Capped(guild.guild_pt, mostPoints));
    // Two cases end with the empty icon: IsEclecticCorps holds, or GetLeader finds nobody. An icon
    // is requested only for a leader who exists, as the call dereferences the pointer.
    const gdGuildPlayer* leader = guild.IsEclecticCorps() ? nullptr : store.GetLeader();
    (leader ? objIconGuildLeader : objIconGuildLeaderEmpty)->setActive(true);
    if (leader) UICameraHolder::Instance()->RequestIcon(iconAvatarGuild, *leader);
    SetCommentData(store);
  }

  void SetCommentData(const gdUserDataGuild& store) {
    const gdGuildBBSLog* post = store.GetLastGuildBBSLog();
    // No post at all and a post whose number can't be read both end up as nullopt. Then only the
    // symbol is blanked, and the labels for the writer and the comment stay as they are.
    const auto words = post ? wordsOfPost(*post) : std::nullopt;
    if (!words) return labelContributorSymbol->setText("");
    // The name in the list of members is preferred to the one stored with the post. The stored one
    // serves when the writer isn't among the members.
    const gdGuildPlayer* writer = store.Players.find(post->player_id);
    labelContributor->setText(writer ? writer->player_name : post->player_name);
    labelComment->setText(cutUtf16(*words, 15));
  }

  void SetPlayerData(std::size_t place, const gdGuildPlayer& member) {
    buttonPlayerAvatar[place]->SetActive(true);
    // The member is captured by value, because the button can be pressed long after this reference
    // into the store has ceased to be good. The guild's address is taken only at the press.
    buttonPlayerAvatar[place]->SetCallback(
        [member] { UIGuildViewBase::OpenPlayerDetailDialog(&gdUserData::Guild().Guild, member); });
    labelPlayerName[place]->setText(member.player_name);
    markerLeader[place]->setActive(member.leader_role_type == EGuildLeaderRoleType::eLeader);
    // The figure loads in its own time, so the name and the crown can be seen before it.
    figures[place]->add<GuildAvatar>()->SetGuildAvatarData(member);
  }

  // The banner, then the result on its way to the corner, where a marker stays.
  Task<> PlayClassAnimation(ClassChange change, int gvgClassID) {
    // Makes a prefab under the home, puts its whole tree on the home's layer and shows the class
    // in it. Banner and result both come from here, so both need the same "class_ic" children.
    const auto bring = [&](std::uint32_t res_id) {
      const auto made = cmnUIUtility::CreatePrefab(res_id, object());
      made->setLayerOfTree(object()->layer());
      GuildFacts::ShowClass(made->find("class_ic/class")->get<Sprite>(),
                            made->find("class_ic/waku")->get<Sprite>(), gvgClassID);
      return made;
    };
    const auto banner = bring(change.banner);
    // One notice takes 3.5 seconds in all: 2.5 for the banner and 1 for the result. The caller
    // waits for the end, so several notices play one after another.
    co_await seconds(2.5);
    banner->destroy();
    const auto end = bring(Resource::ui_guild_home_class_end);
    end->find(change.result)->setActive(true);
    co_await seconds(1);
    end->destroy();
    // showClassNotices has hidden this marker for as long as there is a change to play. It comes
    // back once the moving copy has been destroyed.
    markerGuildClass->setActive(true);
    objGuildRank->find(change.marker)->setActive(true);
  }
};
PART(UIGuildHome);

// ---- what happens

class UIGuildHomeView : public UIGuildViewBase {
  Ref<UIGuildHome> uiScriptMain;

  // Everything is wired before the request is sent, while the store may still hold old data.
  // Callbacks that need the guild's id therefore read it when they are pressed, not here.
  void OnGuildStart() override {
    uiScriptMain = Show<UIGuildHome>(Resource::ui_guild_home);
    UIGuildHome& home = *uiScriptMain;
    // Shared by the battle button and the entry in the menu. It captures nothing and runs on the
    // Holder, so it isn't tied to this view.
    const auto startBattle = [] { Holder()->run(btl::BattlePrepare::coGuildBtlStart(Holder())); };
    for (const auto& button : {home.buttonDetailGuildDataPanel, home.buttonDetailGuildData})
      button->SetCallback([] { ShownGuild::OpenDetail(guild().GuildId()); });
    for (const auto& button : {home.buttonBulletinBoardPanel, home.buttonBulletinBoard})
      LeadsTo(button, View::UIGuildBulletinBoardView);
    home.buttonDetailPlayerData->SetCallback(OpenOwnDetailDialog);
    home.buttonGuildMenu->SetCallback([startBattle] { OpenGuildMenuDialog(startBattle); });
    home.buttonGuildBattle->SetCallback(startBattle);
    home.buttonMemberList->SetCallback([] { ShownGuild::OpenMembers(guild().GuildId()); });
    LeadsTo(home.buttonRanking, View::UIGuildRankingView);
    // Cached details are dropped on every entry, so that those of an earlier visit aren't used
    // again.
    forgetDetails();
    run(SeqConnectGuildHome());
  }

  void OnDestroy() override {
    UIGuildViewBase::OnDestroy();
    if (IsClearCached) forgetDetails();
  }

  static void forgetDetails() {
    guild().ClearCachedGuildDetail();
    guild().ClearCachedAvatarDetail();
  }

  Task<> SeqConnectGuildHome() {
    // If the request fails, the home stays unfilled and no notice is shown or erased.
    if (!co_await Connect(netSeqGuildHome::Ask(), gsDownload::UtilGatherAddUserDataGuild)) co_return;
    uiScriptMain->Fill(guild());
    gsSound::PlaySE(SE::SE_UI_OPEN);
    // Neither of these waits for the other, so a dialog can open while a banner plays. Fill must
    // come first, since the animations use the class of the guild that has just arrived.
    run(showClassNotices());
    run(NoticeDialog());
  }

  // Other screens ask for the home too, so the store keeps a notice until it has been shown here.
  Task<> showClassNotices() {
    // A copy, because EraseNotice changes the store's list while this loop is still under way.
    // Filtering and sorting the copy also leaves the other notices in the store for NoticeDialog.
    auto notices = guild().Notice;
    notices.eraseIf([](const gdGuildNotice& notice) { return !classChangeOf(notice); });
    // The lowest number plays first: notices 8 and 5 are shown as 5, then 8.
    notices.sort([](auto& a, auto& b) { return a.notice_no < b.notice_no; });
    // With nothing to play the marker is visible at once. Otherwise it waits for
    // PlayClassAnimation to bring it back.
    uiScriptMain->markerGuildClass->setActive(notices.empty());
    for (const gdGuildNotice& notice : notices) {
      // A player without a guild sees no animation, but the notice is erased all the same and
      // doesn't come back.
      if (guild().GuildId() != 0)
        co_await uiScriptMain->PlayClassAnimation(*classChangeOf(notice), guild().Guild.GetGvgClassID());
      guild().EraseNotice(notice.notice_no);
    }
  }

  Task<> NoticeDialog() {
    // The order matters: a notice's type less one is its index here, so type 1 opens the expulsion
    // dialog and type 4 the invitation.
    constexpr int dialogs[] = {Dialog::GUILD_NOTICE_EXPULSION, Dialog::GUILD_NOTICE_DENIAL,
                               Dialog::GUILD_NOTICE_APPROVAL, Dialog::GUILD_NOTICE_INVITE};
    // Again a copy, as each round erases from the store's list.
    for (const auto notices = guild().Notice; const gdGuildNotice& notice : notices) {
      if (classChangeOf(notice)) continue;
      // A type outside 1 to 4 has no dialog and is simply erased. When a dialog returns false the
      // whole task ends before the erasing, so this notice and those after it stay in the store.
      if (const int kind = notice.notice_type; 1 <= kind && kind <= std::ssize(dialogs))
        if (!co_await UIDialogHolder::Open({dialogs[kind - 1], {notice.name}})) co_return;
      guild().EraseNotice(notice.notice_no);
    }
    // Reached only when the loop above has run to its end. Of these notices only join requests
    // open a dialog, and the rest are erased unseen.
    for (const auto notices = guild().NoticeGuild; const gdGuildNoticeGuild& notice : notices) {
      if (notice.notice_type == EGuildGuildNotice::eJoinRequest)
        if (!co_await UIDialogHolder::Open({Dialog::GUILD_NOTICE_JOIN, {notice.player_name}})) co_return;
      guild().EraseNotice(notice.notice_no);
    }
  }
};
PART(UIGuildHomeView);

}  // namespace
