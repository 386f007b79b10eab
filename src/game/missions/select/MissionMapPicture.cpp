/*
 * Puts the islands in their places on the map picture and works out where the picture has to stand
 * for an area to be in view. ShowChosenArea first calls Show and then moves the picture to what
 * Focusing returns, which is PlaceOf turned into an offset and held within MaxPosition.
 */
#include "game/missions/select/MissionMapPicture.h"

#include <algorithm>

#include "data/gdOutGame.h"
#include "engine/base/Format.h"
#include "engine/ui/Screen.h"
#include "game/tutorial/gsTutorial.h"

void MissionMapPicture::Show(Ref<Picture> map) {
  const bool isNormal = gdOutGame::Instance()->IsNormalMission;
  const auto isles = map->object()->find(isNormal ? "normal" : "event");
  isles->setActive(true);
  for (const auto area : gdOutGameMissionArea::OfMode()) {
    const auto isle = isles->find(formatText("isle_{0}", area.id));
    isle->setPosition(PlaceOf(area));
    isle->setActive(isNormal || area.IsOpen());  // those of events drift by
  }
}

void MissionMapPicture::ShowChosenArea(Ref<Picture> map) {
  Show(map);
  map->object()->find("kumo_eff")->setActive(!gsTutorial::IsClearSky());
  map->object()->setPosition(Focusing(map, {gdOutGame::Instance()->Temp.area}));
}

Vec2 MissionMapPicture::PlaceOf(gdOutGameMissionArea area) {
  const auto* row = area.Master();
  // The table has hundredths: 12345 becomes 123.45. An area without a row lands on the origin.
  return row ? Vec2(static_cast<float>(row->pos_x), static_cast<float>(row->pos_y)) / 100 : Vec2{};
}

Vec2 MissionMapPicture::MaxPosition(Ref<Picture> map) {
  const Rect area = map->localArea();
  const Vec2 scale = map->object()->scale();
  // Half of what the scaled picture has beyond the screen: 2000 on a screen of 1200 can move 400
  // either way.
  return Vec2(area.width * scale.x - Screen::virtualWidth, area.height * scale.y - Screen::virtualHeight) / 2;
}

Vec2 MissionMapPicture::Focusing(Ref<Picture> map, gdOutGameMissionArea area) {
  const Vec2 wanted = Vec2(-Screen::virtualWidth / 5, -50) - PlaceOf(area), most = MaxPosition(map);
  // std::clamp needs bounds in order, so the scaled picture must not be smaller than the screen.
  return {std::clamp(wanted.x, -most.x, most.x), std::clamp(wanted.y, -most.y, most.y)};
}
