/*
 * Passes each choice on to the service it concerns, then writes it into the player's record and
 * saves. The record is reached through options_ at each access, so the setters and getters need
 * Create() first.
 */
#include "app/device/gsNotification.h"

#include "app/device/gsLocalNotification.h"
#include "app/device/gsPushService.h"

void gsNotification::Create(std::function<Options()> options, std::function<void()> save) {
  options_ = std::move(options);
  save_ = std::move(save);
  Apply();
}

// Sets each choice to the value it has already, which repeats its effect outside; save_ therefore
// runs four times.
void gsNotification::Apply() {
  SetOptionStamina(IsOptionStamina());
  SetOptionEvent(IsOptionEvent());
  SetOptionNews(IsOptionNews());
  SetOptionGvGBtl(IsOptionGvGBtl());
}

// The member pointer picks one of the four pointers in a fresh Options, and the value is written
// through it.
void gsNotification::keep(bool* Options::*option, bool sw) {
  *(options_().*option) = sw;
  save_();
}

void gsNotification::SetOptionStamina(bool sw) {
  gsLocalNotification::Instance()->NotifyStamina = sw;
  Instance()->keep(&Options::stamina, sw);
}
void gsNotification::SetOptionEvent(bool sw) {
  gsPushService::Instance()->SetTag("Event", sw ? "true" : "false");
  Instance()->keep(&Options::event, sw);
}
void gsNotification::SetOptionNews(bool sw) {
  gsPushService::Instance()->SetTag("News", sw ? "true" : "false");
  Instance()->keep(&Options::news, sw);
}
void gsNotification::SetOptionGvGBtl(bool sw) {
  gsPushService::Instance()->SetTag("GvGBtl", sw ? "true" : "false");
  Instance()->keep(&Options::guildBattle, sw);
}
