#include "protocol/Account.h"
#include "server/account/AccountAnswers.h"

// A player moves to another device with a code.
namespace server {
namespace {

using namespace eStatusCodeTable;

struct Transfer {
  static constexpr const char* kind = "transfer";
  std::string transfer_code;
  std::string confirmation;  // the token of the device that asked last
  std::string used_code;
  RECORD(Transfer, transfer_code, confirmation, used_code)
};

// The player whom a request names, and whether it is on the calling device already.
struct Named {
  Call call;
  Transfer& transfer;
  bool here;
};
Named named(const Call& call, std::uint64_t public_id, const std::string& code) {
  require(!call.caller.uuid.empty());
  const std::uint64_t id = playerCalled(call.store, public_id);
  require(id && !code.empty(), SC_NoDataTransferCode);
  const Call other = call.as(id);
  Transfer& transfer = other.own<Transfer>();
  const bool here = playerOn(call.store, call.caller.uuid) == id;
  require(code == transfer.transfer_code || (here && code == transfer.used_code), SC_NoDataTransferCode);
  return {other, transfer, here};
}

}  // namespace

// It stays the same until it is used, since the player may have written it down.
ANSWER(TransferPublish) {
  std::string& code = call.own<Transfer>().transfer_code;
  if (code.empty()) code = World::code(16);
}

ANSWER(TransferConfirm) {
  const auto [other, transfer, here] = named(call, sent.public_id, sent.transfer_code);
  require(!here, SC_DeniedSelfTransferCode);
  body.savedata_transfer_code = summaryOf<TransferConfirmResultProtocol::SavedataTransferCode>(other.player);
  body.token = transfer.confirmation = World::code(32);
}

ANSWER(TransferInput) {
  const auto [other, transfer, here] = named(call, sent.public_id, sent.transfer_code);
  if (sent.transfer_code == transfer.used_code) return;  // the reply got lost
  require(!here, SC_DeniedSelfTransferCode);
  require(!sent.token.empty() && sent.token == transfer.confirmation);
  transfer = {.used_code = sent.transfer_code};
  settle(call, call.caller, other.player.player_id);
}

}  // namespace server
