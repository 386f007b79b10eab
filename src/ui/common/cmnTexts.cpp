/*
 * Writes dates, signed numbers and colours as the texts that screens show; remaining time is
 * measured against the server's clock.
 */
#include "ui/common/cmnTexts.h"

#include "app/bsServerTime.h"
#include "engine/base/Format.h"

namespace {

constexpr int endless = 999;  // days

// A date that has passed leaves zero, which reads "0分", not a negative time.
TimeSpan restOf(DateTime date) { return std::max(date - bsServerTime::get().GetDataTimeNow(), TimeSpan()); }

// Only the largest part from a day on: 29 hours give "1日", but 90 minutes "1時間30分".
std::string daysOrLess(TimeSpan rest) {
  if (rest.dayPart() >= 1) return formatText("{0}日", rest.dayPart());
  const std::string hours = rest.hourPart() >= 1 ? formatText("{0}時間", rest.hourPart()) : "";
  return hours + formatText("{0}分", rest.minutePart());
}

std::string hexadecimal(float channel) {
  // Fractions are dropped: 0.5 gives 127, so "7F".
  return formatText("{0:X2}", static_cast<int>(std::clamp(channel, 0.f, 1.f) * 255));
}

}  // namespace

namespace cmnUtilities {

std::string DateToRestStr(DateTime date) {
  const TimeSpan rest = restOf(date);
  return rest.dayPart() >= endless ? "期限なし" : "あと" + daysOrLess(rest);
}

std::string DateToRestTime(DateTime date) {
  const TimeSpan rest = restOf(date);
  return rest.dayPart() >= endless ? "999日以上" : daysOrLess(rest);
}

std::string DateToString(DateTime date) {
  constexpr const char* weekdays[] = {"日", "月", "火", "水", "木", "金", "土"};
  return date.text("yyyy/M/d(") + weekdays[date.weekday()] + date.text(") HH:mm");
}

std::string ToSignedString(int value, const std::string& zeroStr) {
  if (value == 0) return zeroStr;
  // Widened first, since the smallest int has no positive counterpart in 32 bits.
  return (value > 0 ? "＋" : "－") + std::to_string(std::abs(std::int64_t{value}));
}

Color ToColorRGBA(std::int32_t rgba) {
  // The masks also remove the sign bits that shifting a negative number brings in.
  return Color::bytes(rgba >> 24 & 0xFF, rgba >> 16 & 0xFF, rgba >> 8 & 0xFF, rgba & 0xFF);
}

std::string ToStringRGB(Color color) {
  return hexadecimal(color.r) + hexadecimal(color.g) + hexadecimal(color.b);
}
std::string ToStringRGBA(Color color) { return ToStringRGB(color) + hexadecimal(color.a); }

}  // namespace cmnUtilities
