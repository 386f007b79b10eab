/*
 * Decides what a failed request leads to: whether a dialog opens, with which texts, and what
 * happens after it. The status finds an entry in the status table, whose behavior picks a fixed
 * row here; that row is then adjusted to the request, the scene and the recoveries already tried,
 * and filled with texts. Statuses of a closed server take a path of their own, where the reply's
 * message decides. The request is only read; carrying out the reaction is left to the caller.
 */
#include "net/Reaction.h"

#include "data/gdUserData.h"
#include "data/gdUserGeneral.h"
#include "engine/base/Format.h"
#include "protocol/StatusCode.h"
#include "tables/gdTable.h"
#include "tables/ids/ShortNames.h"
#include "tables/rows/StatusCodeTable.h"

using namespace eStatusCodeTable;
using Behavior = eStatusCodeTableBehaviorType;

namespace {

struct ErrorDialog {
  // Ids of strings in the tables. A button of 0 means that no dialog opens.
  int caption, button;
  bool quotes;  // the status and the player's id, so that the player can pass them on
};
constexpr ErrorDialog none{0, 0, false};
constexpr ErrorDialog simple{Text::Error_Msg_Com_TitleError, Text::BUTTONok, true};
constexpr ErrorDialog maintenance{Text::MainteDialog_Title, Text::BUTTONok, false};
constexpr ErrorDialog retry{Text::Error_Msg_Com_TitleError, Text::Error_Msg_Com_ButtonRetry, true};
constexpr ErrorDialog versionUp{Text::Error_Msg_Com_VersionUp, Text::Error_Msg_Com_ButtonVersionUp, true};

struct Row {
  ErrorDialog dialog;
  Closing closing;
  Recovery recovery = Recovery::None;
};
// By eStatusCodeTableBehaviorType.
constexpr Row rows[] = {
    {simple, Closing::Title},                      // NULL_
    {none, Closing::Through},                      // ERROR_THROUGH
    {simple, Closing::Title},                      // APP_EXIT
    {simple, Closing::Title},                      // APP_RESTART
    {none, Closing::Retry, Recovery::ChangeHost},  // CHANGE_HOST
    {none, Closing::Retry, Recovery::LogIn},       // INTERNAL_AUTH
    {none, Closing::Retry, Recovery::Refresh},     // DL_MASTER_TO_SCREEN
    {simple, Closing::Error},                      // GO_BACK
    {simple, Closing::Title},                      // TO_PLAYER_REGIST
    {versionUp, Closing::Store},                   // TO_STORE
    {simple, Closing::Through},                    // TO_SHOP
    {simple, Closing::Through},                    // TO_GUILDHOME
    {retry, Closing::Retry},                       // DISP_RETRY_DIALOG
    {maintenance, Closing::Title},                 // DISP_MAINTE_DIALOG
    {none, Closing::Through},                      // TO_LOGIN_DIALOG
    {none, Closing::Through},                      // PLAYERINFO_GO_BACK
    {none, Closing::Retry, Recovery::NewDate},     // DATE_UPDATE
    {simple, Closing::Through},                    // REGET_ITEMLIST
    {simple, Closing::Through},                    // REGET_ZINDALIST
};

// Uses the behavior as an index without a check, so the caller must have found it to be within the
// rows. The special cases come first, as each replaces the whole row.
Row rowOf(Behavior behavior, const NetRequest& request, bsScene::ID scene) {
  const std::int32_t status = request.reply->StatusCode();
  // A battle that was fought is not lost to a broken connection.
  if (behavior == Behavior::APP_EXIT && status == SC_WWW_ERROR &&
      (request.is(Endpoint::OffersRetry) || scene == bsScene::BATTLE))
    return {retry, Closing::Retry};
  if (behavior == Behavior::APP_RESTART && status == SC_Conflict && request.is(Endpoint::QuietConflict))
    return {none, Closing::Error};
  if (behavior == Behavior::TO_PLAYER_REGIST && scene == bsScene::TITLE) return {none, Closing::Through};

  const Row row = rows[static_cast<std::size_t>(behavior)];
  // What was tried twice, or is being tried here, doesn't help.
  const auto recovery = static_cast<std::size_t>(row.recovery);
  // A third login, for example, is refused: with two counted, the row becomes a plain dialog that
  // leads to the title, which keeps a failing recovery from going round forever. None has a slot
  // as well, so the lookup stays in range for rows without a recovery.
  const bool helpless = request.recoveries[recovery] >= 2 || request.isWithin[recovery];
  return row.recovery != Recovery::None && helpless ? Row{simple, Closing::Title} : row;
}

// For status 500, a msg2 of "message {0}" gives "message 500" and below it the general line about
// the status. Without an entry only that line remains.
std::string textOf(const Table::StatusCodeTable::Param* row, std::int32_t status) {
  return formatText((row ? row->msg2 + "\n" : "") + gdTable::GetString(Text::Error_Msg_Com_StatusCode),
                    status);
}

Reaction react(const Row& row, const std::string& text, std::int32_t status) {
  Reaction reaction{row.closing, row.recovery, row.dialog.button != 0};
  // The texts stay empty when nothing is asked.
  if (!reaction.asks) return reaction;
  reaction.caption = gdTable::GetString(row.dialog.caption);
  reaction.button = gdTable::GetString(row.dialog.button);
  // Only a quoting dialog formats its text. The others show it as it came, so braces in a message
  // from the server stay as they are.
  reaction.text = !row.dialog.quotes ? text
                                     : formatText(text, status) + "\n" +
                                           formatText(gdTable::GetString(Text::Error_Msg_Com_PublicID),
                                                      gdUserData::General().PublicID);
  return reaction;
}

// The server is closed, and says itself what to do.
Reaction whenClosed(const BaseResultProtocol& reply) {
  const auto& message = reply.cmnbody.dialog_message;
  // Without a message the text comes from one fixed entry, whichever of these statuses came,
  // though the status itself is still filled in. The 0 passed on is not shown, as this dialog
  // doesn't quote.
  if (!message)
    return react(
        {maintenance, Closing::Error},
        textOf(gdTable::Instance()->StatusCode.Item(SC_ServiceUnavailablePartially), reply.StatusCode()), 0);
  // NetRequest::Receive has put the action into the header: "1" leads to the title, "2" home. A
  // missing or unreadable one counts as 0 and just ends the request with an error.
  const int action = parseNumber<int>(message->header.value_or("")).value_or(0);
  const Closing closing = action == 1 ? Closing::Title : action == 2 ? Closing::Home : Closing::Error;
  return react({maintenance, closing}, message->body.value_or(""), 0);
}

}  // namespace

Reaction reactionTo(const NetRequest& request, bsScene::ID scene) {
  const std::int32_t status = request.reply->StatusCode();
  // Comes before the table, so the behavior entered there for such a status has no effect.
  if (StatusCode5000Response::IsStatusCode5000(status)) return whenClosed(*request.reply);

  const auto* known = gdTable::Instance()->StatusCode.Item(status);
  // A status without an entry, or with a behavior outside the rows, gets the general network error
  // instead of an index out of range.
  if (!known || known->behaviorType < 0 || known->behaviorType >= std::ssize(rows))
    return react({simple, Closing::Title}, gdTable::GetString(Text::Error_Mes_Com_NETWORK_ERROR), status);
  const Row row = rowOf(Behavior{known->behaviorType}, request, scene);
  const auto& message = request.reply->cmnbody.dialog_message;
  // The server's own words are shown only in the maintenance dialog, known by its caption; with
  // other dialogs they are passed over for the table's text.
  const bool own = row.dialog.caption == maintenance.caption && message && message->body;
  return react(row, own ? *message->body : textOf(known, status), status);
}
