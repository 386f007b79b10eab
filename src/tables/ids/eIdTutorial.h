/*
 * Gives fixed numbers to three separate sets of 32-bit ids: tutorials, their stories and their
 * dialogs. Each set counts from 1 without gaps, so a number means something only together with its
 * set: 3 is eT_SBEquipChange in the first, eTA_Resut in the second and eTD_EquipCreate in the
 * third.
 */
#pragma once
#include "tables/Ids.h"

namespace Table {

// Tutorials, and the stories and dialogs that they show.
IDS(eIdTutorial, std::int32_t, eT_SBAvatarTop = 1, eT_SBAvatarPowerUp = 2, eT_SBEquipChange = 3,
    eT_SBEquipCreate = 4, eT_SBEquipPowerUp = 5, eT_SBMission = 6, eT_SBEvent = 7, eT_SBSkillBlockList = 8,
    eT_SBSystemBlock = 9, eT_SBInchipPowerUp = 10, eT_SBUnitPowerUp = 11, eT_SBRequest = 12,
    eT_SBCardChange = 13, eT_SBAwake = 14, eT_SBGuild = 15, eT_SBArena = 16, eT_SBAchevement = 17,
    eT_SBReviewYes = 18, eT_SBReviewNo = 19, eT_SBClearSky = 20, eT_1STDokiDoki = 21, eT_1STLumoSkry = 22,
    eT_1STCreateAvatar = 23, eT_1STCreateAvatarReview = 24, eT_1STBattleADV1st = 25, eT_1STBattle = 26,
    eT_1STBattleReview = 27, eT_1STResult = 28, eT_1STResultAward = 29, eT_1STAvatarTop = 30,
    eT_1STSelectAuraMemory = 31, eT_1STEditAuraMemory = 32, eT_1STEditAuraMemoryReview = 33, eT_1STZindu = 34,
    eT_1STZinduExecution = 35, eT_1STZinduResult = 36, eT_1STZinduReview = 37, eT_1STEditParty1st = 38,
    eT_1STSelectUnit = 39, eT_1STEditParty2nd = 40, eT_1STEditPartyReview = 41, eT_1STAllReview = 42,
    eT_BSTest = 43);

// The order is not that of the eT_1ST names: eTA_AvatarTop (12) follows eTA_EditParty1st (9),
// while eT_1STAvatarTop (30) precedes eT_1STEditParty1st (38).
IDS(eIdTutorialAdv, std::int32_t, eTA_CreateAvatar = 1, eTA_Battle2ndAdv = 2, eTA_Resut = 3,
    eTA_ResultAward = 4, eTA_ZinduInduction = 5, eTA_Zindu = 6, eTA_ZinduResult = 7,
    eTA_EditPartyInduction = 8, eTA_EditParty1st = 9, eTA_SelectUnit = 10, eTA_EditParty2nd = 11,
    eTA_AvatarTop = 12, eTA_SelectAuraMemory = 13, eTA_EditAuraMemory = 14, eTA_BattleInduction = 15,
    eTA_Test = 16);

// Many names match the eT_SB ones, but a cast between the sets picks another entry: EquipChange is
// 3 there and 4 here.
IDS(eIdTutorialDialog, std::int32_t, eTD_AvatarTop = 1, eTD_AvatarPowerUp = 2, eTD_EquipCreate = 3,
    eTD_EquipChange = 4, eTD_EquipPowerUp = 5, eTD_InchipPowerUp = 6, eTD_UnitPowerUp = 7, eTD_Mission = 8,
    eTD_Awake = 9, eTD_Event = 10, eTD_Request = 11, eTD_CardChange = 12, eTD_SystemBlock = 13,
    eTD_Arena = 14, eTD_GUILD = 15, eTD_Achevement = 16, eTD_CreateAvatarReview = 17, eTD_BattleReview = 18,
    eTD_EditAuraMemoryReview = 19, eTD_ZinduReview = 20, eTD_EditPartyReview = 21, eTD_AllReview = 22,
    eTD_ReviewYes = 23, eTD_ReviewNo = 24, eTD_ClearSky = 25, eTD_Test = 26);

}  // namespace Table
