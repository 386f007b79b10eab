/*
 * Puts a text on the clipboard through the current TextService.
 */
#pragma once
#include "engine/touch/TextService.h"

struct Clipboard {
  static void SetStringValue(const std::string& value) { TextService::get().setClipboard(value); }
};
