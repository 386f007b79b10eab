#pragma once
#include "tables/ids/Values.h"
#include "tables/ids/eDialogDataTable.h"
#include "tables/ids/eM_Resource.h"
#include "tables/ids/eSoundSETable.h"
#include "tables/ids/eStringTable.h"
#include "tables/ids/eViewSettingsTable.h"

// What screens and their tests call the ids that they use most: `Dialog::GIFT_BOX_EMPTY`
using Dialog = Table::eDialogDataTable;
using Resource = Table::eM_Resource;
using RewardKind = Table::eID_ResourceCategory;
using SE = Table::eSoundSETable;
using Text = Table::eStringTable;
using View = Table::eViewSettingsTable;
