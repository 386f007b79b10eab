/*
 * Gives names to the numbers in table columns, with one type for each kind of value and the
 * integer type it is based on. The numbers are written out because they are data: constants may
 * change places in a list, but giving one another number changes the meaning of rows that exist.
 * Names such as MAX occur in many types, so a name means something only together with its type.
 * Where there is a MAX it is one more than the greatest value, which is the number of values only
 * if they run from 0 without gaps or repeats.
 */
#pragma once
#include "tables/Ids.h"

// What the numbers in the columns of the tables stand for.
namespace Table {

// Shared by several tables.
IDS(eID_LvType, std::int32_t, eLGCID_Avatar = 0, eLGCID_Unit = 1, eLGCID_Unit_01 = 2, eLGCID_Unit_02 = 3,
    eLGCID_Unit_03 = 4, eLGCID_Unit_04 = 5, eLGCID_Unit_05 = 6, eLGCID_SkillBlock = 7,
    eLGCID_SkillBlock_01 = 8, eLGCID_SkillBlock_02 = 9, eLGCID_SkillBlock_03 = 10, eLGCID_SkillBlock_04 = 11,
    eLGCID_InChip = 12, eLGCID_InChip_01 = 13, eLGCID_InChip_02 = 14, eLGCID_InChip_03 = 15,
    eLGCID_Equip = 16);
// Weapons and heads share one run of numbers: Weapon000 to Weapon009 are 1 to 10, Head000 to
// Head009 are 11 to 20. One more weapon can't follow on at 11, which is Head000, and would need a
// number from 21 up.
IDS(eID_LvEquipType, std::int32_t, eEGCID_Common = 0, eEGCID_Weapon000 = 1, eEGCID_Weapon001 = 2,
    eEGCID_Weapon002 = 3, eEGCID_Weapon003 = 4, eEGCID_Weapon004 = 5, eEGCID_Weapon005 = 6,
    eEGCID_Weapon006 = 7, eEGCID_Weapon007 = 8, eEGCID_Weapon008 = 9, eEGCID_Weapon009 = 10,
    eEGCID_Head000 = 11, eEGCID_Head001 = 12, eEGCID_Head002 = 13, eEGCID_Head003 = 14, eEGCID_Head004 = 15,
    eEGCID_Head005 = 16, eEGCID_Head006 = 17, eEGCID_Head007 = 18, eEGCID_Head008 = 19, eEGCID_Head009 = 20);
IDS(eID_LvAlcPtType, std::int32_t, ePGCTID_Basic_Common = 0, ePGCTID_Qel_Common = 1);
// The numbers after Unique start again for each group while the values run on:
// eBSGCID_SkillBlock_Unique001 is 1, eBSGCID_Inchip_Unique001 is 4.
IDS(eID_LvParamSkillBlockType, std::int32_t, eBSGCID_SkillBlock_Common = 0, eBSGCID_SkillBlock_Unique001 = 1,
    eBSGCID_SkillBlock_Unique002 = 2, eBSGCID_Inchip_Common = 3, eBSGCID_Inchip_Unique001 = 4);
// Six groups of three from 1 to 18, each beginning with its Pure value, in the order of
// eM_QuizQelType. So (n - 1) / 3 + 1 turns a value into that type: Emitter_En = 8 gives 7 / 3 + 1
// = 3, Emitter. Unknown and NoLearm belong to no group; 19 would give 7, which is MAX there.
IDS(eID_QelType, std::int32_t, Enhancer_Pure = 1, Enhancer_Tr = 2, Enhancer_Em = 3, Transmuter_Pure = 4,
    Transmuter_Co = 5, Transmuter_En = 6, Emitter_Pure = 7, Emitter_En = 8, Emitter_Ma = 9,
    Conjurer_Pure = 10, Conjurer_Sp = 11, Conjurer_Tr = 12, Manipulator_Pure = 13, Manipulator_Em = 14,
    Manipulator_Sp = 15, Specialist_Pure = 16, Specialist_Ma = 17, Specialist_Co = 18, Unknown = 19,
    NoLearm = 20);
// Starts at 1, so 0 is no category. The numbers are not those of eM_CodeGeneType, where Item is 1
// and Equip 2 instead of 6 and 5.
IDS(eID_ResourceCategory, std::int32_t, eUnit = 1, eSkillBlock = 2, eInchip = 3, eSpCard = 4, eEquip = 5,
    eItem = 6, eCode = 7, eDovin = 8, eDia = 9, eRovarCoin = 10, eCardTicket = 11, eRole = 12);
// Unsigned, unlike the other eID_ types: a -1 stored in it becomes 4294967295 and not a value
// below eWeaponType_None.
IDS(eID_WeaponType, std::uint32_t, eWeaponType_None = 0, eWeaponType_Kenpo = 1, eWeaponType_Kick = 2,
    eWeaponType_Punch = 3, eWeaponType_Knife = 4, eWeaponType_Sword = 5, eWeaponType_TowHandSword = 6,
    eWeaponType_FishingRod = 7, eWeaponType_YOYO = 8, eWeaponType_Spear = 9, eWeaponType_DualWield = 10,
    eWeaponType_Throwing = 11, eWeaponType_Bow = 12, eWeaponType_Whip = 13, eWeaponType_Handgun = 14,
    eWeaponType_Employ = 15, eWeaponType_Rifle = 16);
IDS(eID_CommandType, std::int32_t, eNormalAttack = 1, eSkillAttack = 2, eSkillRecover = 3, eSkillSupport = 4,
    eSkillCommand = 5, eSkillSpecial = 6, eCard = 7);
// The numbers come in blocks with gaps: 0 to 17, 101 to 107, 201 to 205, 401 to 409, 501 to 510,
// 601 to 619, 1001 to 1024 and 1101 to 1115. A loop from the first to the last would meet many
// numbers without a name. EtcN is 1000 + N, so Etc24 is 1024 and Etc101 is 1101.
IDS(eID_UnitVoice, std::int32_t, None = 0, AttackNormal1 = 1, AttackNormal2 = 2, AttackNormal3 = 3,
    AttackCritical = 4, Skill1 = 5, Skill2 = 6, Skill3 = 7, Spcard1 = 8, Spcard2 = 9, TeamCombo1 = 10,
    TeamCombo2 = 11, MoveToFront = 12, MoveToBack = 13, SwitchingRequest = 14, Preemptive = 15,
    AttackStance = 16, FightingSpirit = 17, Damage1 = 101, Damage2 = 102, AbnormalCondition = 103,
    KnockedOut = 104, ParamUp1 = 105, ParamDown1 = 106, Recovery = 107, FewRemainingHP = 201,
    EnemyKnockedOut = 202, EnemyRemainingHP30per = 203, EnemyRemainingHP10per = 204, FewRemainderTurns = 205,
    BattleStart = 401, Move = 402, MissionClear = 403, MissionFail = 404, GvGVictory = 405, ClassS = 406,
    ClassA = 407, ClassB = 408, ClassC = 409, YORO = 501, GOME = 502, OUT = 503, OTI = 504, ARI = 505,
    DOMAI = 506, TASUKETE = 507, NANNTE = 508, KOUTAI = 509, GANNBA = 510, TitleCall = 601, GameStart = 602,
    Decided = 603, Cancel = 604, Confirm = 605, RankUp = 606, LevelUp = 607, BuildupSuccess = 608,
    BuildupBigSuccess = 609, BuildupUltlaSuccess = 610, Awake = 611, MakeWeapon = 612, CreateAvatar = 613,
    Zinda1 = 614, Zinda2 = 615, Zinda3 = 616, Zinda4 = 617, Zinda5 = 618, Zinda6 = 619, Etc1 = 1001,
    Etc2 = 1002, Etc3 = 1003, Etc4 = 1004, Etc5 = 1005, Etc6 = 1006, Etc7 = 1007, Etc8 = 1008, Etc9 = 1009,
    Etc10 = 1010, Etc11 = 1011, Etc12 = 1012, Etc13 = 1013, Etc14 = 1014, Etc15 = 1015, Etc16 = 1016,
    Etc17 = 1017, Etc18 = 1018, Etc19 = 1019, Etc20 = 1020, Etc21 = 1021, Etc22 = 1022, Etc23 = 1023,
    Etc24 = 1024, Etc101 = 1101, Etc102 = 1102, Etc103 = 1103, Etc104 = 1104, Etc105 = 1105, Etc106 = 1106,
    Etc107 = 1107, Etc108 = 1108, Etc109 = 1109, Etc110 = 1110, Etc111 = 1111, Etc112 = 1112, Etc113 = 1113,
    Etc114 = 1114, Etc115 = 1115);
// Has no MAX, so a check of the range has to name eRarity_7.
IDS(eM_Rarity, std::int32_t, eRarity_none = 0, eRarity_1 = 1, eRarity_2 = 2, eRarity_3 = 3, eRarity_4 = 4,
    eRarity_5 = 5, eRarity_6 = 6, eRarity_7 = 7);

// How an avatar looks and sounds.
IDS(eU_AvatarBodyType, std::uint8_t, eThin = 0, eFat = 1, MAX = 2);
IDS(eU_AvatarFaceType, std::uint8_t, eFace00 = 0, eFace01 = 1, eFace02 = 2, eFace03 = 3, eFace04 = 4,
    eFace05 = 5, eFace06 = 6, eFace07 = 7, MAX = 8);
IDS(eU_AvatarHairType, std::uint8_t, eHair00 = 0, eHair01 = 1, eHair02 = 2, eHair03 = 3, eHair04 = 4,
    eHair05 = 5, eHair06 = 6, eHair07 = 7, MAX = 8);
IDS(eU_AvatarHairColor, std::uint8_t, eHairColor00 = 0, eHairColor01 = 1, eHairColor02 = 2, eHairColor03 = 3,
    eHairColor04 = 4, eHairColor05 = 5, eHairColor06 = 6, eHairColor07 = 7, MAX = 8);
// Four values, where the hair colours have eight, so an index for one is not always valid for the
// other.
IDS(eU_AvatarEyesColor, std::uint8_t, eEyesColor00 = 0, eEyesColor01 = 1, eEyesColor02 = 2, eEyesColor03 = 3,
    MAX = 4);
// The M voices are 0 to 3 and the F voices 4 to 7, so the two halves are told apart by comparing
// with eF1.
IDS(eU_AvatarVoiceSet, std::uint8_t, eM1 = 0, eM2 = 1, eM3 = 2, eM4 = 3, eF1 = 4, eF2 = 5, eF3 = 6, eF4 = 7,
    MAX = 8);
// From 1 to 5 a greater number is worse. eNoGrow is 0 but not better than eVeryGood, so it has to
// be handled before values are compared by size.
IDS(eM_AvatarQelTypePointType, std::uint8_t, eNoGrow = 0, eVeryGood = 1, eGood = 2, eNormal = 3, eBad = 4,
    eVeryBad = 5, MAX = 6);
// Without the finer kinds of eID_QelType: what is 1 to 3 there is 1 here, 4 to 6 is 2, and so on
// up to 16 to 18, which is 6.
IDS(eM_QuizQelType, std::uint8_t, Enhancer = 1, Transmuter = 2, Emitter = 3, Conjurer = 4, Manipulator = 5,
    Specialist = 6, MAX = 7);

// Characters.
IDS(eM_UnitAtkAttr, std::uint8_t, eRock = 0, eScissors = 1, ePaper = 2, eNone = 3, eEquipment = 4, MAX = 5);
// eAll is a value of its own: a row with 3 doesn't equal eBT_BattleChara or eBT_SupportChara, so a
// plain comparison with either leaves it out.
IDS(eM_UnitBattleType, std::uint8_t, eBT_None = 0, eBT_BattleChara = 1, eBT_SupportChara = 2, eAll = 3,
    MAX = 4);
IDS(eM_UnitRangeType, std::uint8_t, eRangeType_Near = 0, eRangeType_Middle = 1, eRangeType_Long = 2,
    eRangeType_Stay = 3, MAX = 4);
IDS(eM_UnitRewardRewardCategory, std::uint8_t, eFriendlyReward = 1, eAwakeReward = 2, MAX = 3);
// The same names and numbers as eM_UnitRangeType, but a separate type; a change to one isn't
// carried over to the other.
IDS(eM_WeaponMotionRangeType, std::uint8_t, eRangeType_Near = 0, eRangeType_Middle = 1, eRangeType_Long = 2,
    eRangeType_Stay = 3, MAX = 4);

// Equipment, items and recipes.
IDS(eM_EquipEquipType, std::uint8_t, eWeapon = 0, eHead = 1, eBody = 2, eAccessory = 3, eAura = 4, MAX = 5);
// Two lists in one type: the Hstat and Bstat names share the numbers 1 to 3, so HstatFace and
// BstatHand are both 2. The number alone can't tell which list is meant, and a switch can't have a
// case for both. Only the Bstat names use 4.
IDS(eM_EquipDetailType, std::uint8_t, None = 0, HstatHead = 1, HstatFace = 2, HstatDouble = 3,
    BstatNormal = 1, BstatHand = 2, BstatFoot = 3, BstatDouble = 4, MAX = 5);
// Same names and numbers as eM_UnitAtkAttr. eNone is 3 and not 0, so a byte left at zero reads as
// eRock.
IDS(eM_EquipAttackAttributeType, std::uint8_t, eRock = 0, eScissors = 1, ePaper = 2, eNone = 3,
    eEquipment = 4, MAX = 5);
// The order differs from the eSuccess_Param values of eM_RequestSuccessSuccessType, so no fixed
// offset links them: ePower is 2 and eSuccess_Param_Pow 9, but eTechnique is 0 and
// eSuccess_Param_Tec 12.
IDS(eM_EquipBasicParamType, std::uint8_t, eTechnique = 0, eToughness = 1, ePower = 2, eSpeed = 3, eSence = 4,
    eMental = 5, MAX = 6);
IDS(eM_ItemCategory, std::uint8_t, eCat00 = 0, eCat01 = 1, eCat02 = 2, eCat03 = 3, eCat04 = 4, eCat05 = 5,
    eCat06 = 6, eCat07 = 7, eCat08 = 8, eCat09 = 9, eCat10 = 10, MAX = 11);
IDS(eM_ItemBuildType, std::uint8_t, eBuildType00 = 0, eBuildType01 = 1, eBuildType02 = 2, eBuildType03 = 3,
    eBuildType04 = 4, eBuildType05 = 5, MAX = 6);
IDS(eM_CodeGeneType, std::uint8_t, Item = 1, Equip = 2, Dish = 3, MAX = 4);
// Item and Equip have the numbers of eM_CodeGeneType, but None is added, and 3, which is Dish
// there, is MAX here.
IDS(eM_CodeMateType, std::uint8_t, None = 0, Item = 1, Equip = 2, MAX = 3);

// Skill blocks.
IDS(eM_SkillBlockBlockType, std::uint8_t, eBlockType_Active = 1, eBlockType_Passive = 2, eBlockType_Unit = 3,
    eBlockType_SystemFrameExp = 4, eBlockType_SystemFunc = 5, MAX = 6);
// The Enemy values are 3 and 4, the Ally values 5 to 9. Single and Plural don't simply alternate:
// 5 and 6 are both Single, so odd or even says nothing.
IDS(eM_SkillBlockTargetType, std::uint8_t, eTarget_Disable = 0, eTarget_Disable_Single = 1,
    eTarget_Disable_Plural = 2, eTarget_Enemy_Single = 3, eTarget_Enemy_Plural = 4,
    eTarget_Ally_Any_Single = 5, eTarget_Ally_Limitation_Single = 6, eTarget_Ally_All_Plural = 7,
    eTarget_Ally_Auto_Single = 8, eTarget_Ally_Auto_Plural = 9, MAX = 10);
// The number in each eSRT_Awake name is its value, so a count from 1 to 10 converts directly; 0 is
// eSRT_Null.
IDS(eM_SkillBlockSlotReleaseType, std::uint8_t, eSRT_Null = 0, eSRT_Awake_1 = 1, eSRT_Awake_2 = 2,
    eSRT_Awake_3 = 3, eSRT_Awake_4 = 4, eSRT_Awake_5 = 5, eSRT_Awake_6 = 6, eSRT_Awake_7 = 7,
    eSRT_Awake_8 = 8, eSRT_Awake_9 = 9, eSRT_Awake_10 = 10, MAX = 11);
// The values are numbers of eID_UnitVoice: 4 is AttackCritical, 5 to 7 are Skill1 to Skill3, 15 is
// Preemptive and 1001 to 1005 are Etc1 to Etc5. The number in a name is therefore not the value:
// eVoice05 is 15. With these gaps MAX = 1006 is no count either.
IDS(eM_SkillBlockVoiceType, std::uint32_t, eVoice00 = 0, eVoice01 = 4, eVoice02 = 5, eVoice03 = 6,
    eVoice04 = 7, eVoice05 = 15, eVoice06 = 1001, eVoice07 = 1002, eVoice08 = 1003, eVoice09 = 1004,
    eVoice10 = 1005, MAX = 1006);

// Missions and requests.
IDS(eM_MissionAreaMissionType, std::uint8_t, eCommon = 0, eEvent = 1, eTutorial = 2, MAX = 3);
IDS(eM_MissionAreaConditionConditionType, std::uint8_t, eClearArea = 1, eClearStage = 2, eClearMission = 3,
    ePlayerRank = 4, eClearCount = 5, MAX = 6);
IDS(eM_MissionAreaConditionidType, std::uint8_t, eAppear = 1, eDisappear = 2, MAX = 3);
IDS(eM_MissionClearRewardMissonDiff, std::uint8_t, eNormal = 1, eHard = 2, MAX = 3);
// From eRankD = 1 to eRankS = 5 a greater number is a better rank. eClearCount is 0 and no rank,
// so a test for "at most eRankC" would let it in.
IDS(eM_MissionClearRewardResultRank, std::uint8_t, eClearCount = 0, eRankD = 1, eRankC = 2, eRankB = 3,
    eRankA = 4, eRankS = 5, MAX = 6);
IDS(eM_MissionWaveMissonDiff, std::uint8_t, eNormal = 1, eHard = 2, MAX = 3);
IDS(eM_MissionJoinConditionsJoinType, std::uint8_t, eUnitID = 1, eAtkAttr = 2, eRare = 3, eSupporterNum = 4,
    ePartyCost = 5, eBtlPow = 6, MAX = 7);
// The first three are the same as in eM_RequestSuccessJudgeType. The rest exist only here: 4 is
// eGreater in this type and MAX in that one.
IDS(eM_MissionJoinConditionsJudgeType, std::uint8_t, eEqual = 1, eGreaterEqual = 2, eLessEqual = 3,
    eGreater = 4, eLess = 5, eOnly = 6, eExclusion = 7, eInclude = 8, MAX = 9);
IDS(eM_RequestRewardSuccessType, std::uint8_t, eSuccess = 1, eGreatSuccess = 2, MAX = 3);
IDS(eM_RequestSuccessJudgeType, std::uint8_t, eEqual = 1, eGreaterEqual = 2, eLessEqual = 3, MAX = 4);
// Here 0 is a real condition, eSuccess_UnitID, so a column left at zero doesn't mean that there is
// none.
IDS(eM_RequestSuccessSuccessType, std::uint8_t, eSuccess_UnitID = 0, eSuccess_UnitRare = 1,
    eSuccess_QelType = 2, eSuccess_CharaID = 3, eSuccess_AtkAttr = 4, eSuccess_BtlType = 5,
    eSuccess_Param_Lv = 6, eSuccess_Param_HP = 7, eSuccess_Param_MOP = 8, eSuccess_Param_Pow = 9,
    eSuccess_Param_Tou = 10, eSuccess_Param_Spd = 11, eSuccess_Param_Tec = 12, eSuccess_Param_Sen = 13,
    eSuccess_Param_Men = 14, eSuccess_CharaAttr = 15, MAX = 16);

// Guilds and chats.
IDS(eM_GVGBtlTimeZone, std::uint8_t, eZone_1 = 1, eZone_2 = 2, eZone_3 = 3, MAX = 4);
// Counts from 0 and has no MAX, while eM_GVGBtlTimeZone counts from 1.
IDS(eID_GvGBattleGroup, std::int32_t, eBattleGroup_0 = 0, eBattleGroup_1 = 1, eBattleGroup_2 = 2,
    eBattleGroup_3 = 3);
IDS(eM_GVGClassType, std::uint8_t, eClass_0 = 0, eClass_1 = 1, eClass_2 = 2, eClass_3 = 3, eClass_4 = 4,
    eClass_5 = 5, MAX = 6);
// The Personal values are the unbroken run from 5 to 8.
IDS(eM_GVGClassRewardRewardType, std::uint8_t, eBattleEntry = 1, eBattleWin = 2, eInitialPromotion = 3,
    eRankReward = 4, ePersonalEntry = 5, ePersonalActive = 6, ePersonalUseSkill = 7, ePersonalDefeat = 8,
    MAX = 9);
IDS(eM_FixedMessageType, std::uint8_t, eSystemInfomation = 1, eText = 2, eFixedPhrase = 3, eStamp = 4,
    MAX = 5);

// Screens.
IDS(eDialogDataTableCaptionState, std::int8_t, OFF = 0, ON = 1, MAX = 2);
IDS(eDialogDataTableButtonMode, std::int8_t, BUTTON_1 = 1, BUTTON_2 = 2, MAX = 3);
IDS(eDialogDataTableButtonColor, std::int8_t, GREEN = 0, YELLOW = 1, MAX = 2);
IDS(eDialogDataTableCloseButtonMode, std::int8_t, CP_LEFT = 1, CP_RIGHT = 2, CP_CENTER = 3, CP_AUTO = 4,
    MAX = 5);
// 32 bits wide, while the other types for this table take 8, and it starts at 1, so 0 is no mode.
IDS(eViewSettingsTableLoadingMode, std::int32_t, SEQUENTIAL = 1, PARALLEL = 2, MAX = 3);
IDS(eViewSettingsTableFadeMode, std::int8_t, NORMAL_FADE = 0, FULLSCREEN_FADE = 1, MAX = 2);
IDS(eViewSettingsTableHistoryMode, std::int8_t, LEAVE_HISTORY = 0, ERASE_HISTORY = 1, MAX = 2);
// Zero is DISABLE, so a column left at zero reads as switched off.
IDS(eViewSettingsTableState, std::int8_t, DISABLE = 0, ENABLE = 1, MAX = 2);
IDS(eHomeBannerTableLocation, std::int8_t, HOME_TOP = 1, HOME_BOTTOM = 2, AREA_MAP = 3, MAX = 4);
IDS(eHomeBannerTableActionType, std::int8_t, CHANGE_VIEW = 1, POPUP_DIALOG = 2, MAX = 3);
// Grouped by number: 1 to 5 for blocks, 6 to 8 for inchips, 9 to 11 for units. A new filter has to
// take 19 and move MAX to 20, even if it belongs to an earlier group.
IDS(eM_FilterFilterType, std::uint8_t, eBlockType = 1, eBlockRare = 2, eBlockWidth = 3, eBlockHeight = 4,
    eBlockNeedQelType = 5, eInchipRank = 6, eInchipRare = 7, eInchipType = 8, eUnitRare = 9,
    eUnitQelType = 10, eUnitAttribute = 11, eCardRare = 12, eEquipRare = 13, eCommandType = 14,
    eAttackAttribute = 15, eWeaponType = 16, eProtectorType = 17, ePassiveSkill = 18, MAX = 19);
IDS(eTutorialFlowTableTutorialType, std::uint8_t, eTT_ADV = 1, eTT_Dialog = 2, MAX = 3);
// 16 bits wide, unlike the 8-bit types on either side, so a column of this type takes two bytes.
IDS(eTutorialFlowTableAlreadyType, std::uint16_t, eAType_First = 1, eAType_ScreenBy = 2, eAType_ByStage = 3,
    MAX = 4);
IDS(eTutorialFlowTablePlayVersion, std::int8_t, eTPlay_Product = 1, eTPlay_CBT = 2, MAX = 3);

// Assets and the rest.
IDS(eM_ResourcePreload, std::uint8_t, BATTLE_START = 1, RESERVED_000 = 2, RESERVED_001 = 3, RESERVED_002 = 4,
    RESERVED_003 = 5, MAX = 6);
IDS(eM_AssetbundleAttr, std::uint8_t, FIRST_DOWNLOAD = 1, SECOND_DOWNLOAD = 2, MAX = 3);
// RESIDENT is 0, so a row with its group left at zero counts as resident.
IDS(eSoundSETableGroupID, std::int32_t, RESIDENT = 0, BATTLE = 1, MAX = 2);
IDS(eStaminaRecoveryTableType, std::int8_t, eType_Normal = 0, eType_Event = 1, MAX = 2);

}  // namespace Table
