/*
 * Keeps loaded assets by id and type, and turns texts, dates and colours into what screens show.
 * LoadResource asks FindLoad first and hands a new load to KeepLoad, which stores it only while
 * IsCacheResource is on. Dates are measured against the server's time at the moment of the call.
 */
#include "ui/common/cmnUtilities.h"

#include <algorithm>
#include <map>

#include "app/Debug.h"
#include "app/StringExtensions.h"
#include "app/bsServerTime.h"
#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "engine/scene/ComponentKind.h"
#include "tables/gdTable.h"
#include "tables/ids/eStringTable.h"

namespace cmnUtilities {

// ---- assets

namespace {

// The type is part of the key, since one id can be loaded as several types.
std::map<std::pair<std::uint32_t, std::type_index>, gdResource::Handler> _cachedResource;

}  // namespace

void CacheResourceClear() { _cachedResource.clear(); }

// Does not look at IsCacheResource: what was kept is found until CacheResourceClear.
gdResource::Handler FindLoad(std::uint32_t res_id, std::type_index type) {
  const auto found = _cachedResource.find({res_id, type});
  return found == _cachedResource.end() ? nullptr : found->second;
}

void KeepLoad(std::uint32_t res_id, std::type_index type, gdResource::Handler load) {
  if (IsCacheResource) _cachedResource[{res_id, type}] = std::move(load);
}

// ---- texts

std::string StringCutter(std::string_view src, int maxLen) {
  const std::string line = replace(src, "\n", "");
  // At least 1, or limit - 1 below would wrap around. With 6, "abcdefg" keeps 5 units and the
  // mark.
  const auto limit = static_cast<std::size_t>(std::max(maxLen, 1));
  if (utf16Length(line) <= limit) return line;
  return cutUtf16(line, limit - 1) + gdTable::GetString(Table::eStringTable::GIFTBOX_Abridgement);
}

std::string GetStringEnable(std::string_view s) { return StringExtensions::SanitizeBBCode(s, true); }

// ---- dates

std::string DateToRestTimeHMS(DateTime date) {
  const TimeSpan rest = std::max(date - bsServerTime::get().GetDataTimeNow(), TimeSpan());
  if (rest == TimeSpan()) return "--:--:--";
  // Days go into the hours: 1 day and 2 hours give 26.
  const int hours = rest.dayPart() * 24 + rest.hourPart();
  return formatText("{0:D2}:{1:D2}:{2:D2}", hours, rest.minutePart(), rest.secondPart());
}

bool IsHoldingPeriodDate(DateTime start_date, DateTime end_date) {
  const DateTime now = bsServerTime::get().GetDataTimeNow();
  return start_date < now && now < end_date;
}

bool IsHoldingPeriodDate(const Table::Date& start_date, const Table::Date& end_date) {
  return Table::isBetween(start_date, end_date, bsServerTime::get().GetDataTimeNow());
}

// ---- colours

Color ToColor(std::string_view color_code) {
  if (color_code.starts_with('#')) color_code.remove_prefix(1);
  Color color;
  // The # was taken off and is put back, so both spellings are parsed alike; on failure color
  // keeps its default.
  if (!parseValue("#" + std::string(color_code), color))
    Debug::LogError("color_code(\"" + std::string(color_code) + "\") is not length 6 or 8");
  return color;
}

Color ToColorRGB(std::int32_t rgb) { return Color::bytes(rgb >> 16 & 0xFF, rgb >> 8 & 0xFF, rgb & 0xFF); }

}  // namespace cmnUtilities
