#pragma once
#include <functional>

#include "app/bsSingleton.h"

// The player's choices of what to be told of: applied and saved as soon as they change.
class gsNotification : public bsSingleton<gsNotification> {
 public:
  // Where the choices stand in the record that keeps them.
  struct Options {
    bool *stamina, *event, *news, *guildBattle;
  };
  // Applies and saves the choices as they stand.
  void Create(std::function<Options()> options, std::function<void()> save);
  void Apply();  // once more, when others have changed them

  static void SetOptionStamina(bool sw);
  static void SetOptionEvent(bool sw);
  static void SetOptionNews(bool sw);
  static void SetOptionGvGBtl(bool sw);
  static bool IsOptionStamina() { return *Instance()->options_().stamina; }
  static bool IsOptionEvent() { return *Instance()->options_().event; }
  static bool IsOptionNews() { return *Instance()->options_().news; }
  static bool IsOptionGvGBtl() { return *Instance()->options_().guildBattle; }

 private:
  void keep(bool* Options::*option, bool sw);
  std::function<Options()> options_;
  std::function<void()> save_;
};
