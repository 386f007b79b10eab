/*
 * Declares the requests about the player's account, with what each sends and gets back: name, play
 * data, status and tutorial, the choice between saves, and the transfer by code. Each `ENDPOINT`
 * ties a request and a result of the same name prefix to a path. Fields are listed again in the
 * `RECORD` line of their struct, so the two have to be kept in step.
 */
#pragma once
#include "protocol/Endpoint.h"
#include "protocol/Reply.h"
#include "protocol/common/PlayerRecords.h"

struct PlayerNameRequestBody {
  std::string player_name;
  RECORD(PlayerNameRequestBody, player_name)
};
struct PlayerNameResultProtocol : EmptyResult {};
ENDPOINT(PlayerName, "api/player/name.json")

struct PlayerPlayRequestBody : NoFields {};
struct PlayerPlayResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    // May be absent, so it has to be tested before use.
    std::optional<bsNetResCommonUPlayMain> u_play_main;
    RECORD_EXTENDS(BODY, CommonBody, u_play_main)
  };
  BODY body;
};
ENDPOINT(PlayerPlay, "api/player/play.json")

struct PlayerStatusRequestBody {
  std::uint8_t time_grp = 0, open_range = 0;
  RECORD(PlayerStatusRequestBody, time_grp, open_range)
};
struct PlayerStatusResultProtocol : EmptyResult {};
ENDPOINT(PlayerStatus, "api/player/status.json")

struct PlayerTutorialRequestBody {
  static constexpr int FirstTutorialLastStep = 30;  // of `tutorial_init`
  std::uint8_t tutorial_init = 0;
  // Holds scenes 0 to 63: scenes 0 and 3 together make 1 + 8 = 9. A bit has to be shifted as a
  // 64-bit number, since a plain int is too narrow for the higher scenes.
  std::uint64_t tutorial_scene = 0;  // a bit for each scene
  std::uint8_t tutorial_step = 0;
  RECORD(PlayerTutorialRequestBody, tutorial_init, tutorial_scene, tutorial_step)
};
struct PlayerTutorialResultProtocol : EmptyResult {};
ENDPOINT(PlayerTutorial, "api/player/tutorial.json")

struct SaveDataChangeRequestBody : NoFields {};
struct SaveDataChangeResultProtocol : EmptyResult {};
ENDPOINT(SaveDataChange, "api/savedata/change.json", Endpoint::WithoutCookie)

struct SaveDataContinueSelectRequestBody {
  // The default is a real choice: a request left as it is asks to begin anew.
  std::uint8_t savedata_type = 0;  // 0 to begin anew, 2 to go on with the backup's
  RECORD(SaveDataContinueSelectRequestBody, savedata_type)
};
struct SaveDataContinueSelectResultProtocol : EmptyResult {};
ENDPOINT(SaveDataContinueSelect, "api/savedata/continueselect.json", Endpoint::WithoutCookie)

struct SaveDataPlayerSelectRequestBody {
  // Here the default 0 is neither choice, so the caller has to set one.
  std::uint8_t savedata_type = 0;  // 1 the installation's, 2 the backup's
  RECORD(SaveDataPlayerSelectRequestBody, savedata_type)
};
struct SaveDataPlayerSelectResultProtocol : EmptyResult {};
ENDPOINT(SaveDataPlayerSelect, "api/savedata/playerselect.json", Endpoint::WithoutCookie)

struct TransferConfirmRequestBody {
  std::uint64_t public_id = 0;
  std::string transfer_code;
  RECORD(TransferConfirmRequestBody, public_id, transfer_code)
};
struct TransferConfirmResultProtocol : BaseResultProtocol {
  struct SavedataTransferCode {
    std::string player_name;
    std::uint32_t player_rank = 0;
    DateTime last_login_date;
    RECORD(SavedataTransferCode, player_name, player_rank, last_login_date)
  };
  struct BODY : CommonBody {
    std::string token;
    // Describes the save behind the code by name, rank and last login. A reply may come without
    // it.
    std::optional<SavedataTransferCode> savedata_transfer_code;
    RECORD_EXTENDS(BODY, CommonBody, token, savedata_transfer_code)
  };
  BODY body;
};
ENDPOINT(TransferConfirm, "api/transfer/confirm.json", Endpoint::WithoutCookie)

struct TransferInputRequestBody {
  std::uint64_t public_id = 0;
  // The id and code are the same pair that `TransferConfirm` takes, here joined by a token, a
  // field which that reply also has.
  std::string transfer_code, token;
  RECORD(TransferInputRequestBody, public_id, transfer_code, token)
};
struct TransferInputResultProtocol : EmptyResult {};
ENDPOINT(TransferInput, "api/transfer/input.json", Endpoint::WithoutCookie)

struct TransferPublishRequestBody : NoFields {};
struct TransferPublishResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    std::string transfer_code;
    RECORD_EXTENDS(BODY, CommonBody, transfer_code)
  };
  BODY body;
};
// Unlike the two other transfer requests, this one isn't marked `WithoutCookie`.
ENDPOINT(TransferPublish, "api/transfer/publish.json")
