#pragma once
#include "engine/task/Task.h"

struct MasterResultProtocol;

// Brings the master tables and their copies on the device up to what the server sent.
Task<> RefreshMaster(const MasterResultProtocol& reply);
