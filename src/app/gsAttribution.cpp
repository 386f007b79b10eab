/*
 * Sends the tutorial event only after Start() has found the app token and the event id both filled
 * in.
 */
#include "app/gsAttribution.h"

#include "app/Device.h"
#include "app/bsAppSettings.h"

void gsAttribution::Start() {
  on_ = !bsAppSettings::AttributionAppToken.empty() && !bsAppSettings::AttributionTutorialEventId.empty();
}

void gsAttribution::EventTutorial() {
  if (on_) Device::get().sendEvent(bsAppSettings::AttributionTutorialEventId);
}
