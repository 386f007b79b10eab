#pragma once
#include <string>

// The identifier of this installation, by which the server knows it and with which its save files are
// enciphered.
struct UUID {
  // 36 characters: from its file, or new and written there.
  static const std::string& Identifier();
};
