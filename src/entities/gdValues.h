/*
 * Gives names and a fixed integer type to small numbers that are stored or sent, so the values,
 * not the order of the names, are what must stay.
 */
#pragma once
#include "tables/Ids.h"

// What numbers in the player's records and in requests stand for.
IDS(EMissionDifficult, std::uint8_t, eNormal = 1, eHard = 2, MAX = 3);
// MAX is one past the last rank: 6 after eRankS = 5.
IDS(EMissionClearRank, std::uint32_t, eRankN = 0, eRankD = 1, eRankC = 2, eRankB = 3, eRankA = 4, eRankS = 5,
    MAX = 6);

IDS(ETimeGrp, std::uint8_t, eNone = 0, eGroup1 = 1, eGroup2 = 2, eGroup3 = 3, MAX = 4);
IDS(EAvatarOpenRange, std::uint8_t, eNone = 0, ePublic = 1, eGuildMemberOnly = 2, eMatchPrivate = 3,
    ePrivate = 4);

IDS(EGuildAutoAuthFlg, std::uint8_t, eNone = 0, eAuto = 1, eAll = 2, MAX = 3);
IDS(EGuildPolicy, std::uint8_t, eNone = 0, eLight = 1, eEveryDay = 2, eHeavy = 3, MAX = 4);
IDS(EGuildLeaderRoleType, std::uint8_t, eNone = 0, eLeader = 1, eSubLeader = 2, eGeneral = 3);
// Has no name for 0, unlike its neighbours.
IDS(EGuildPosition, std::uint8_t, eForward = 1, eRear = 2);
// Here 0 means not affiliated and eNone is 2, so a zeroed field doesn't read as eNone.
IDS(EGuildAffiliation, std::uint8_t, eNotAffiliation = 0, eAffiliation = 1, eNone = 2);
IDS(EGuildPlayerNotice, std::uint8_t, eNone = 0, eExpulsion = 1, eJoinDenial = 2, eJoinApproval = 3,
    eInvite = 4, ePromotion = 5, eDemotion = 6, eResidual = 7);
IDS(EGuildGuildNotice, std::uint8_t, eNone = 0, eJoinRequest = 1);
IDS(EGuildRankngType, std::uint8_t, eCurrentRanking = 1, ePreviousTermRanking = 2, eEClassRanking = 3,
    eDClassRanking = 4, eCClassRanking = 5, eBClassRanking = 6, eAClassRanking = 7);
