#pragma once
#include <cstdint>
#include <filesystem>
#include <functional>
#include <string>

#include "engine/base/Event.h"
#include "engine/base/Manager.h"

// The device that the game runs on: what it is, and what only it can do. As it is made it is a desktop
// computer. That has no SIM card and no service clients, so what is meant for those goes to the log, as do
// notices until DesktopNotices shows them.
class Device : public Manager<Device> {
 public:
  explicit Device(std::filesystem::path dataFolder);

  const std::filesystem::path dataFolder;  // for what must last
  std::string startLink;                   // the link that started the program, if one did
  std::string versionName = "1.0.0";       // of the game
  int versionCode = 100;                   // the same, counted
  std::string systemVersion = "1.0.0";
  std::string model;
  std::string userId, backupId;  // given by the platform; a desktop has neither
  bool hasSim = false;
  std::string installId;   // see UUID
  std::string serverMark;  // in the names of files that are kept for each server; the game's own has none

  Event<std::string> linkOpened;  // a link of the game's, while it runs
  Event<std::string> permissionAnswered;

  // Whether it now asks the player for access to the phone; the answer comes as an event. Nothing is asked
  // where no permission is needed.
  std::function<bool(const std::string& title, const std::vector<std::string>& messages)> askPhonePermission;
  enum class Permission { None, Selecting, Granted, Refused } phonePermission = Permission::None;

  struct Notice {
    int key;               // a later one with this key takes its place
    std::int64_t seconds;  // from now
    std::string title, message;
  };
  std::function<void(const Notice&)> showNotice;
  std::function<void()> clearNotices;  // all of the game's

  std::function<void(const std::string& name, const std::string& value)> setPushTag;
  std::function<void(const std::string& token)> sendEvent;  // to the attribution service

  std::function<int()> freeMegabytes;                           // where the data folder lies
  std::function<void(const std::string& address)> openAddress;  // in the player's browser; web pages only
};
