#pragma once
#include "engine/ui/Picture.h"
#include "game/missions/tree/MissionTree.h"

// The sea of clouds with its islands, for the map and behind the screens that follow it. Their layouts have
// `<use name="map_clip" layout="UI/parts/map_clip"/>`, and bind its picture "mapcut_1":
//
//   MissionMapPicture::ShowChosenArea(_bgTex);
namespace MissionMapPicture {

void Show(Ref<Picture> map);            // that of the normal missions or of the events, as the mode is
void ShowChosenArea(Ref<Picture> map);  // and moves it to where the map has the area of gdOutGame::Temp

Vec2 PlaceOf(gdOutGameMissionArea area);  // on the picture
Vec2 MaxPosition(Ref<Picture> map);       // how far it can move and still fill the screen
// Where the picture stands when an area is in focus: that is then seen to the left of the lists.
Vec2 Focusing(Ref<Picture> map, gdOutGameMissionArea area);

}  // namespace MissionMapPicture
