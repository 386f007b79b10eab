#pragma once
#include <string>

#include "engine/base/DateTime.h"
#include "engine/base/Geometry.h"

// Values as texts that players and tables read.
namespace cmnUtilities {

// How long until a date, by the server's clock. One that is past has no time left.
std::string DateToRestStr(DateTime date);   // あと3日, あと2時間5分, 期限なし
std::string DateToRestTime(DateTime date);  // 3日, 2時間5分, 999日以上
std::string DateToString(DateTime date);    // 2018/4/9(月) 07:05

std::string ToSignedString(int value, const std::string& zeroStr);  // ＋5, －5, or what stands for 0

Color ToColorRGBA(std::int32_t rgba);  // 0xFF8800CC
std::string ToStringRGB(Color color);  // FF8800
std::string ToStringRGBA(Color color);

}  // namespace cmnUtilities
