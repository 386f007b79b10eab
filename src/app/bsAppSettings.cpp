/*
 * Fills the static settings from a text file. Read() takes it line by line, looks each name up in
 * a table of pointers and writes the value straight into the member.
 */
#include "app/bsAppSettings.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace {

using Settings = bsAppSettings;
// Names and array places must keep the order that the header gives for the environments. Only
// addresses are stored, so the strings need not be constructed yet.
const std::map<std::string, std::string*> settings{
    {"SavePassword", &Settings::SavePassword},
    {"strAesKey", &Settings::strAesKey},
    {"strAesInitVec", &Settings::strAesInitVec},
    {"PushService_ApplicationId", &Settings::PushService_ApplicationId},
    {"PushService_CredentialId", &Settings::PushService_CredentialId},
    {"PushService_SenderId", &Settings::PushService_SenderId},
    {"AttributionAppToken", &Settings::AttributionAppToken},
    {"AttributionTutorialEventId", &Settings::AttributionTutorialEventId},
    {"Server_DEV", &Settings::Server[0]},
    {"Server_CHK", &Settings::Server[1]},
    {"Server_DBG", &Settings::Server[2]},
    {"Server_STG", &Settings::Server[3]},
    {"Server_JDG", &Settings::Server[4]},
    {"Server_PRD", &Settings::Server[5]},
    {"Download_DEV", &Settings::Download[0]},
    {"Download_CHK", &Settings::Download[1]},
    {"Download_DBG", &Settings::Download[2]},
    {"Download_STG", &Settings::Download[3]},
    {"Download_JDG", &Settings::Download[4]},
    {"Download_PRD", &Settings::Download[5]},
};

}  // namespace

// Settings that the file doesn't name keep their value, as all do when it can't be read; of a
// repeated name the last line wins.
void bsAppSettings::Read(const std::filesystem::path& file) {
  const auto text = readText(file);
  if (!text) return Log::error("no settings: " + file.string());
  for (const std::string& line : split(*text, "\n")) {
    // Only the first sign splits, so "Server_DEV = a=b # c" sets "a=b # c": a remark needs its own
    // line.
    const std::size_t sign = line.find('=');
    if (sign == line.npos || trim(line).starts_with('#')) continue;
    const auto setting = settings.find(trim(line.substr(0, sign)));
    if (setting == settings.end())
      Log::error("unknown setting: " + trim(line.substr(0, sign)));
    else
      *setting->second = trim(line.substr(sign + 1));
  }
}
