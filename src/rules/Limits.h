#pragma once

// How many a player can have, on the device as on the server.
namespace rules {

constexpr int mostAvatars = 3, mostParties = 5;

}  // namespace rules
