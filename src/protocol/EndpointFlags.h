#pragma once

// What is special about an endpoint, by its line in Endpoints.inc.
struct EndpointFlags {
  enum Flags : unsigned {
    Usual = 0,
    WithoutCookie = 1,
    GivesCookie = 2,     // its reply opens the session
    NewSession = 4,      // the player and the session are forgotten before
    OffersRetry = 8,     // when the network fails, wherever the player is
    QuietConflict = 16,  // the screen itself tells of 409
    Poll = 32            // is sent from time to time, while the player goes on
  };
};
