/*
 * Sends the tutorial event only if Start() has found both the app token and the event id.
 */
#include "app/device/gsAttribution.h"

#include "app/bsAppSettings.h"
#include "app/device/Device.h"

void gsAttribution::Start() {
  on_ = !bsAppSettings::AttributionAppToken.empty() && !bsAppSettings::AttributionTutorialEventId.empty();
}

void gsAttribution::EventTutorial() {
  if (on_) Device::get().sendEvent(bsAppSettings::AttributionTutorialEventId);
}
