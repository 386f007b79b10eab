#pragma once
#include "tables/Ids.h"

namespace Table {

// The tables that the server refreshes.
IDS(eMasterInfoTable, std::int32_t, Quiz = 1, LoginBonus = 2, LoginBonusSP = 3, LoginBonusSPReward = 4,
    LoginBonusCB = 5, LoginBonusCBReward = 6, Lv = 7, LvParam = 8, LvEquipParam = 9, LvParamSkillBlock = 10,
    LvAlcPt = 11, WeaponMotion = 12, UseLimit = 13, Rank = 14, AvatarQelType = 15, Equip = 16,
    SkillBlock = 17, SkillBlockShape = 18, Inchip = 19, InchipType = 20, SkillSet = 21, SkillTarget = 22,
    Unit = 23, UnitReward = 24, UnitCutin = 25, AwakeGetSkillBlock = 26, UnitResSet = 27, Item = 28,
    Code = 29, SpCard = 30, Resource = 31, Assetbundle = 32, AssetGroup = 33, EquipResSet = 34, GVGClass = 35,
    GVGClassReward = 36, GVGBtl = 37, GVGBtlGrp = 38, GVGBtlOpen = 39, GVGRankOpen = 40, GVGRole = 41,
    FixedMessage = 42, GVGBtlLogTxt = 43, MissionArea = 44, MissionStage = 45, Mission = 46, MissionWave = 47,
    MissionAreaCondition = 48, MissionTreasure = 49, MissionClearReward = 50, MissionEnemy = 51,
    MissionAssessment = 52, MissionStageCampaign = 53, MissionJoinConditions = 54, Request = 55,
    RequestReward = 56, Filter = 57, BpRecoveryStep = 58, Sound = 59, PVP = 61);

}  // namespace Table
