/*
 * Hands the game's notices to the functions that the current Device holds. Calls that name no key
 * share 10000, so a later notice of theirs is meant to take the place of the earlier.
 */
#pragma once
#include "app/bsSingleton.h"
#include "app/device/Device.h"

// The game's notices in the device's notification area.
class bsAppPlugins : public bsSingleton<bsAppPlugins> {
 public:
  void SetLocalNotification(std::string title, std::string message, std::int64_t second,
                            int primary_key = 10000) {
    Device::get().showNotice({primary_key, second, std::move(title), std::move(message)});
  }
  void SetLocalNotification(std::string message, std::int64_t second) {
    SetLocalNotification("", std::move(message), second);
  }
  void ClearLocalNotification() { Device::get().clearNotices(); }
};
