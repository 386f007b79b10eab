#pragma once
#include "tables/Ids.h"

namespace Table {

// The views.
IDS(eViewSettingsTable, std::int32_t, UIResident = 1, UIHomeView = 2, UIGuildHomeView = 3,
    UIGuildBulletinBoardView = 4, UIGuildMemberView = 5, UIGuildMemberExpulsionView = 6,
    UIGuildLeaderChangeView = 7, UIGuildSubLeaderDesignationView = 8, UIGuildVanGuardView = 9,
    UIGuildDetailView = 10, UIGuildOptionView = 11, UIGuildAvatarSelectView = 12,
    UIGuildSpecialCardSelectView = 13, UIGuildMatchingView = 14, UIGuildRankingView = 15,
    UIGuildRewardView = 16, UIGuildPostAssignMemberSelectView = 17, UIGuildPostAssignPostSelectView = 18,
    UIGuildCreateNewView = 19, UIGuildWithdrawalView = 20, UIGuildEntryView = 21, UIGuildSearchView = 22,
    UIGuildSearchResultView = 23, UIGuildPlayerSearchView = 24, UIGuildPlayerSearchResultView = 25,
    UIGuildGuildInviteListView = 26, UIGuildPlayerInviteListView = 27, UIGuildPlayerRequestListView = 28,
    UIGiftBoxView = 29, UIAchievementView = 30, UINewsView = 31, UIAvatarView = 32, UIAvatarStatusView = 33,
    UIEquipmentEditView = 34, UIEquipmentSellView = 35, UIEquipmentListView = 36, UIEquipmentMakeView = 37,
    UIEquipmentPowerupView = 38, UIItemListView = 39, UIOptionView = 40, UIConfigView = 41,
    UIPlayerStatusView = 42, UIDownloadView = 43, UILibraryView = 44, UIUnitTopView = 45, UIUnitListView = 46,
    UIUnitStatusView = 47, UIUnitEnhanceView = 48, UIPartyAvatarSelectView = 49,
    UIPartySpecialCardSelectView = 50, UIRequestView = 51, UIRequestUnitView = 52, UINormalMissionView = 53,
    UINormalMissionMissionSelectView = 54, UINormalMissionPartySelectView = 55, UIEventMissionView = 56,
    UIEventMissionMissionSelectView = 57, UIEventMissionPartySelectView = 58, UISingleResultView = 59,
    UIGvGResultView = 60, UIGvGResultAvatarView = 61, UIGvGResultBattleLogView = 62, UIGvGRecordView = 63,
    UIAuraMemorySelectView = 64, UIAuraMemoryEditView = 65, UISkillBlockListView = 66,
    UISkillBlockDetailView = 67, UIInChipListView = 68, UIInChipSelectView = 69, UIInChipDetailView = 70,
    UIInChipEnhanceView = 71, UIInChipSellView = 72, UIZinduTop = 73, UIZinduPickupDetail = 74,
    UIZinduResult = 75, UIShopTop = 76, UIShopTicket = 77, UIShopTicketList = 78, UIShopDiaBuy = 79,
    UIShopDia = 80, UIShopCoin = 81, UIArenaEntryView = 82, UIArenaMatchingView = 83, UIArenaResultView = 84,
    UITutorialDownloadView = 85);

}  // namespace Table
