/*
 * Forwards tags to the device once Create() has found all three settings; a tag set earlier is
 * dropped.
 */
#include "app/device/gsPushService.h"

#include "app/bsAppSettings.h"
#include "app/device/Device.h"

void gsPushService::Create() {
  on_ = !bsAppSettings::PushService_ApplicationId.empty() &&
        !bsAppSettings::PushService_CredentialId.empty() && !bsAppSettings::PushService_SenderId.empty();
  SetTag("production", "");
}

void gsPushService::SetTag(const std::string& name, const std::string& value) {
  if (on_) Device::get().setPushTag(name, value);
}
