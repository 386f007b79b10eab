#pragma once
#include "engine/task/Task.h"

struct MasterResultProtocol;

// Brings the master tables and their copies on the device up to what the server sent.
Task<> RefreshMaster(const MasterResultProtocol& reply);

// Takes the tables that earlier refreshes left on the device. When one of them can't be used, the next
// refresh asks for everything, or that table would stay old for good.
void LoadRefreshedTables();
