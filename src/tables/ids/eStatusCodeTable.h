/*
 * Numbers the answers to a request and, in a second set, the ways to react to them. Codes need 16
 * bits, as they go up to 5000, while the reactions fit in 8. Only some codes mean what they do in
 * HTTP, such as 200, 400, 403, 409 and 500; others differ, so 410 is SC_RequiredRestart and not
 * "Gone", and SC_Unauthorized is 435 and not 401. The numbers have gaps, for example 1007, so they
 * can't serve as indexes without a check. Names such as SC_479 tell nothing beyond their number.
 */
#pragma once
#include "tables/Ids.h"

namespace Table {

// What the server answers; from 1003 to 1009 what went wrong on the way.
IDS(eStatusCodeTable, std::uint16_t, SC_OK = 200, SC_BadRequest = 400, SC_Forbidden = 403, SC_Conflict = 409,
    SC_RequiredRestart = 410, SC_StaminaShortage = 420, SC_NotSatisfyAreaConditions = 421,
    SC_NotSatisfyJoinConditions = 422, SC_ContainedRequestingUnit = 423, SC_ChangeAppleJudgeEnv = 430,
    SC_SuspendedAccount = 431, SC_RequiredNewestVersion = 432, SC_RequiredPlayerInfo = 433,
    SC_ContainedNgwordPlayerName = 434, SC_Unauthorized = 435, SC_NoDataTransferCode = 436,
    SC_DeniedSelfTransferCode = 437, SC_ExceedPurchaseLimit = 440, SC_ExceedDiaLimit = 441, SC_NewDate = 442,
    SC_LimitedTransferCodePublish = 443, SC_NotOverRequest = 444, SC_UpdatedMasterData = 445,
    SC_DataSelectedUuidOrBackupID = 446, SC_DataSelectedNewOrBackupID = 447, SC_BackupIDChanged = 448,
    SC_ResetShop = 449, SC_ClosedPvP = 450, SC_ForbiddenDeleteAvatar = 451, SC_ExceedEquipLimit = 452,
    SC_ContainedNgwordSkillblockName = 453, SC_ContainedNgwordNameKana = 454, SC_ExceedBoxLimit = 455,
    SC_ExceedItemLimit = 456, SC_ExceedDovinLimit = 457, SC_NotOpenMission = 458, SC_ClosedMission = 459,
    SC_NotOpenCampaign = 460, SC_ClosedCampaign = 461, SC_ExceedEquipLimit_2 = 462,
    SC_ExceedInchipLimit = 463, SC_NotOpenRequest = 464, SC_ClosedRequest = 465,
    SC_NotSatisfiedMissionCampaignConditions = 466, SC_CheatedMission = 467, SC_ClosedZinda = 468,
    SC_ResetZinda = 469, SC_NotFoundOwnGuild = 470, SC_GuildMismatch = 471, SC_ForbiddenGuildOperation = 472,
    SC_ForbiddenGuildBattle = 473, SC_RankingInTheAggregate = 474, SC_LimitedGuildOperation = 475,
    SC_ContainedNgwordGuildName = 476, SC_ContainedNgwordComment = 477, SC_ContainedNgwordPostMessage = 478,
    SC_479 = 479, SC_NotFoundGuild = 480, SC_NotFoundGuildPlayer = 481, SC_NotFoundRequest = 482,
    SC_NotFoundToInvite = 483, SC_NotFoundFromInvite = 484, SC_ClosedRanking = 485, SC_486 = 486,
    SC_487 = 487, SC_488 = 488, SC_NotFoundBattleResult = 489, SC_ExceedGuildCapacity = 490,
    SC_ExceedRequestCount = 491, SC_ExceedInviteCount = 492, SC_ExceedTargetInviteCount = 493, SC_494 = 494,
    SC_AlreadyRequested = 495, SC_AlreadyInvited = 496, SC_AlreadyDeletedBbsPost = 497, SC_498 = 498,
    SC_499 = 499, SC_InternalServerError = 500, SC_ServiceUnavailable = 530,
    SC_ServiceUnavailablePlayerRegist = 540, SC_ServiceUnavailableTransfer = 541,
    SC_ServiceUnavailableZinda = 542, SC_543 = 543, SC_544 = 544, SC_545 = 545, SC_546 = 546,
    SC_ServiceUnavailableShopPurchase = 547, SC_548 = 548, SC_ERROR = 1003, SC_EXCEPTION = 1004,
    SC_EXCEPTION2 = 1005, SC_WWW_ERROR = 1006, SC_TIME_OUT_ERROR = 1008, SC_ADD_PARAM_ERROR = 1009,
    SC_ServiceUnavailablePartially = 5000);

// The numbers run from 1 without gaps, so 0 is no behavior. MAX is no behavior either: it stands
// one past REGET_ZINDALIST (18), which lets a range be tested with "< MAX". A new behavior put at
// the end takes 19 and moves MAX to 20.
IDS(eStatusCodeTableBehaviorType, std::int8_t, ERROR_THROUGH = 1, APP_EXIT = 2, APP_RESTART = 3,
    CHANGE_HOST = 4, INTERNAL_AUTH = 5, DL_MASTER_TO_SCREEN = 6, GO_BACK = 7, TO_PLAYER_REGIST = 8,
    TO_STORE = 9, TO_SHOP = 10, TO_GUILDHOME = 11, DISP_RETRY_DIALOG = 12, DISP_MAINTE_DIALOG = 13,
    TO_LOGIN_DIALOG = 14, PLAYERINFO_GO_BACK = 15, DATE_UPDATE = 16, REGET_ITEMLIST = 17,
    REGET_ZINDALIST = 18, MAX = 19);

}  // namespace Table
