#pragma once
#include <cstdint>

// Asks whether a companion is to go on a request, and sends it. It has no window yet.
struct UIRequestDialogInfo {
  enum Mode { START };
  static void Open(Mode /*mode*/, std::uint16_t /*unit_id*/, std::uint16_t /*request_id*/) {}
};
