#pragma once
#include <cstdint>

// The resources of what the avatar editor offers.
namespace gdResourceUtility {

inline constexpr int faces = 16, eyeColors = 4, hairStyles = 8, hairColors = 8;

constexpr std::uint32_t GetAvatarFaceIrisResID(int face, int iris) {
  return 180000 + face * eyeColors + iris;
}
constexpr std::uint32_t GetAvatarHairStyleColorResID(int style, int color) {
  return 162001 + 2 * (style * hairColors + color);
}

}  // namespace gdResourceUtility
