/*
 * Plays whole stories of logins, registrations, save choices and transfers through the server's
 * requests, and checks statuses and player data. The headers say who is calling: x-uuid is the
 * device, x-backup-id its backups and cookie the session. They stay set between requests, so the
 * order in which a test changes them matters. Several requests are sent twice, as a client does
 * that never got the reply.
 */
#include "app/Folders.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "protocol/Account.h"
#include "protocol/Session.h"
#include "server/Server_test.h"

using namespace eStatusCodeTable;
using namespace testing;
using server::Call;
using server::Reply;

TEST_F(ServerTest, PlayersOutliveTheServer) {
  enter("A");
  const auto before = player();
  EXPECT_EQ(before.player_name, "ナギ");
  EXPECT_EQ(before.u_unit->size(), 4u);
  EXPECT_EQ(before.u_avatar->at(0).name, "アバター1");
  // The old session does not outlive the restart, but after a new login the whole player must
  // equal the one noted before.
  restart();
  EXPECT_EQ(post("base/player").status, SC_Unauthorized);
  post("base/auth");
  EXPECT_EQ(toJson(player()), toJson(before));

  enter("B");
  EXPECT_NE(player().public_id, before.public_id);
}

TEST_F(ServerTest, WhoNeverChoseWhoMaySeeTheirAvatarShowsItToAllFromTheNextLoginOn) {
  enter("A");
  // Puts back the unset value 0, which the login turns into 1.
  change([](Call& call) { call.player.u_status.open_range = 0; });
  logIn("A");
  EXPECT_EQ(player().u_status->open_range, 1);
}

TEST_F(ServerTest, ANewPlayerMaySkipTheTutorial) {
  enter("A");
  // Serves as the measure: whoever skips the tutorial must end up with the same avatars and
  // equipment.
  const auto byHand = player();
  EXPECT_EQ(byHand.tutorial_init, 0);

  content.set(R"({"skip_tutorial": true})");
  restart();
  headers["x-uuid"] = "B";
  // The second round finds B's player with the same name and is accepted; another name would be a
  // conflict.
  for (int time = 0; time < 2; ++time)
    EXPECT_EQ(post("player/regist", R"({"player_name":"ナギ"})").status, SC_OK);
  logIn("B");
  const auto ready = player();
  EXPECT_EQ(ready.tutorial_init, PlayerTutorialRequestBody::FirstTutorialLastStep);
  EXPECT_EQ(toJson(ready.u_avatar), toJson(byHand.u_avatar));
  EXPECT_EQ(toJson(ready.u_equip), toJson(byHand.u_equip));
  change(
      [](Call& call) { EXPECT_EQ(call.store.ids<server::Player>().size(), 2u) << "the repeat made nobody"; });
}

TEST_F(ServerTest, PlayersFollowTheirBackups) {
  // Looks at the statuses alone. Where a choice has led is seen by the login that follows each
  // use.
  const auto choose = [&](const char* path, const char* sent) {
    EXPECT_EQ(post(path, sent).status, SC_OK);
    EXPECT_EQ(again().status, SC_OK) << "the reply may get lost";
  };
  // Set before the player enters, so that the registration binds this backup id.
  headers["x-backup-id"] = "mine";
  enter("old");
  const std::uint64_t old = player().public_id;

  // A new device with the same backups: begin anew, or go on?
  headers["x-uuid"] = "new";
  // The uuid leads to nobody but "mine" leads to the old player, so the login stops for a choice.
  const Reply choice = post("base/auth");
  EXPECT_EQ(choice.status, SC_DataSelectedNewOrBackupID);
  EXPECT_EQ(fromJson<AuthResultProtocol::BODY>(choice.body)->savedata_backupid->player_name, "ナギ");
  choose("savedata/continueselect", R"({"savedata_type":2})");
  EXPECT_EQ(post("base/auth").status, SC_OK);
  EXPECT_EQ(player().public_id, old);

  // Both have a player.
  headers["x-backup-id"] = "";
  // Registers without a backup id, since with "mine" the login would stop at the choice again.
  // Setting "mine" afterwards makes the two keys lead to different players.
  enter("third");
  const std::uint64_t third = player().public_id;
  headers["x-backup-id"] = "mine";
  EXPECT_EQ(post("base/auth").status, SC_DataSelectedUuidOrBackupID);
  choose("savedata/playerselect", R"({"savedata_type":1})");
  EXPECT_EQ(post("base/auth").status, SC_OK);
  EXPECT_EQ(player().public_id, third);
  // Leads to nobody while the player is bound to "mine", so the login is refused until
  // savedata/change binds the new id.
  headers["x-backup-id"] = "other";
  EXPECT_EQ(post("base/auth").status, SC_BackupIDChanged);
  choose("savedata/change", "{}");
  EXPECT_EQ(post("base/auth").status, SC_OK);
}

TEST_F(ServerTest, ACodeMovesAPlayerOnce) {
  // This device gets a player of its own first, so that the transfer has somebody to replace.
  enter("new");
  const std::string replacedSession = headers["cookie"];
  enter("old");
  const std::string oldSession = headers["cookie"];
  const std::uint64_t id = player().public_id;
  const auto publish = [&] {
    return send<TransferPublishResultProtocol>("transfer/publish", TransferPublishRequestBody{})
        .transfer_code;
  };
  const auto status = [&](const char* uuid, const char* path, const auto& sent) {
    headers["x-uuid"] = uuid;
    return post(path, toJson(sent)).status;
  };
  // No code has been published yet, so an empty one must not pass as equal to the empty field.
  EXPECT_EQ(status("new", "transfer/confirm", TransferConfirmRequestBody{id, ""}), SC_NoDataTransferCode);
  const TransferConfirmRequestBody ask{id, publish()};
  EXPECT_EQ(player().transfer_code, ask.transfer_code);
  EXPECT_EQ(publish(), ask.transfer_code) << "it may have been written down";
  // The help page must state the lengths that ids and codes really have, here 12 digits and 16
  // characters.
  EXPECT_THAT(readText(Folders::content() / "web/help/transfer.html").value_or(""),
              AllOf(HasSubstr(formatText("（{0}けた）", std::to_string(id).size())),
                    HasSubstr(formatText("（{0}文字）", ask.transfer_code.size()))));

  TransferInputRequestBody take{id, ask.transfer_code, ""};
  EXPECT_EQ(status("new", "transfer/input", take), SC_BadRequest) << "nobody has a token yet";
  EXPECT_EQ(status("old", "transfer/confirm", ask), SC_DeniedSelfTransferCode);
  EXPECT_EQ(status("new", "transfer/confirm", TransferConfirmRequestBody{id, "GUESS"}),
            SC_NoDataTransferCode);
  // Sent as "new", because status has left that uuid in the headers.
  const auto found = send<TransferConfirmResultProtocol>("transfer/confirm", ask);
  EXPECT_EQ(found.savedata_transfer_code->player_name, "ナギ");
  take.token = "guessed";
  EXPECT_EQ(status("new", "transfer/input", take), SC_BadRequest);
  take.token = found.token;
  EXPECT_EQ(status("", "transfer/input", take), SC_BadRequest) << "no device would have the player";
  EXPECT_EQ(player().public_id, id);

  EXPECT_EQ(status("new", "transfer/input", take), SC_OK);
  EXPECT_EQ(status("new", "transfer/input", take), SC_OK) << "the reply got lost";
  EXPECT_EQ(status("old", "transfer/input", take), SC_NoDataTransferCode) << "the code is used up";
  // Both sessions end: that of the player who moved away from "old", and that of the player who
  // was replaced on "new".
  for (const std::string& session : {oldSession, replacedSession}) {
    headers["cookie"] = session;
    EXPECT_EQ(post("base/player").status, SC_Unauthorized);
  }
  // The uuid leads to nobody any more, so the login asks for a registration.
  EXPECT_EQ(status("old", "base/auth", AuthRequestBody{}), SC_RequiredPlayerInfo);
  logIn("new");
  EXPECT_EQ(player().public_id, id);
  EXPECT_THAT(publish(), AllOf(SizeIs(16), Ne(ask.transfer_code)));
}
