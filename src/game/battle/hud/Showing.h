#pragma once
#include <string_view>

#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprite.h"
#include "ui/widgets/UITweenManager.h"

// The HUD looks at the battle in every frame. These cost next to nothing while what they show stays the same.
namespace btl {

class BattleCharacter;

void showSprite(Ref<Sprite> sprite, std::string_view name);
void showFace(Ref<Picture> picture, std::int64_t avatarID);
void showNumber(Ref<Label> label, std::int64_t number);
void showNumberFrom(Ref<Label> label, int number, int least);  // empty below that

// The group plays while it is on, and rests at its start values while it is off.
void keepPlaying(Ref<UITweenManager> tweens, int group, bool on);

// The place in the HUD over a fighter's feet: with 1 that of its gauge, with 0.5 half way up.
Vec3 placeAbove(const BattleCharacter& character, float share = 1);

}  // namespace btl
