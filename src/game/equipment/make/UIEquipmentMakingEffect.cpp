/*
 * Plays the show in which materials gather round a plan and turn into a piece, and sends the
 * request along with it. Open first runs the gathering, which carries the request as a callback
 * and tells whether it succeeded. Only then is the new piece unveiled, step by step, until the
 * player taps.
 */
#include "game/equipment/make/UIEquipmentMakingEffect.h"

#include "game/Screens.h"
#include "game/avatars/UIAvatarUtility.h"
#include "game/equipment/detail/UIEquipmentIcons.h"
#include "game/powerup/ShowSteps.h"
#include "protocol/Equip.h"
#include "tables/ids/eSoundBGMTable.h"
#include "tables/rows/M_Equip.h"
#include "ui/common/cmnUIUtility.h"

namespace {

Task<bool> RoutineEquipCreate(EquipCreateRequestBody request) {
  co_return static_cast<bool>(co_await netSeqEquipCreate::Ask(request));
}

Gathering gatheringOf(const Recipe& recipe) {
  // By the number of materials. Without any, six empty icons go round.
  static const std::vector<int> places[] = {
      {1, 2, 3, 4, 5, 6}, {1}, {6, 2}, {1, 5, 3}, {6, 2, 5, 3}, {1, 6, 2, 5, 3}, {1, 4, 6, 2, 5, 3}};
  const auto fill = [icon = recipe.Plan().icon](Ref<SceneObject> group) {
    ShowPicture(group->find("icon_center/icon_template_01/icon/ic")->get<Picture>(), icon);
  };
  // Built up front and copied into the callback, so it doesn't depend on the recipe still being
  // there when it is sent.
  const EquipCreateRequestBody request{recipe.Plan().code_id, recipe.Pieces()};
  Gathering gathering{.layout = Resource::ui_sakusei,
                      .group = "GameObject",
                      .fill = fill,
                      .jingle = Table::eSoundBGMTable::JG009_CRAFT,
                      .flash = 0.5,
                      .request = [=] { return RoutineEquipCreate(request); }};
  for (int slot = 0; slot < Recipe::slots; ++slot)
    if (recipe.IsUsed(slot)) gathering.materials.push_back(recipe.PictureOf(slot));
  // The row is picked by the count: two materials get places 6 and 2. Six slots at most keep the
  // index within the seven rows.
  gathering.places = places[gathering.materials.size()];
  // Changes something only when there are no materials: row 0 has six places, so the list grows
  // from none to six zeros.
  gathering.materials.resize(gathering.places.size());
  return gathering;
}

Task<> unveilPiece(Table::M_EquipRow piece) {
  enum eStep { RESULT = 1, ICON = 2, WND = 3, FADE = 4 };
  const Unveiling after(Resource::ui_equipment_making);
  after.find("window/win_waku/rare_num")->get<Label>()->setText(std::to_string(piece.rarity));
  after.find("window/win_waku/equipment_name")->get<Label>()->setText(piece.name);
  co_await after.play(FADE);

  // The icon appears after the fade has ended, just in time for its own step.
  after.find("icon")->setActive(true);
  after.find("icon/icon_template_01")->add<UIEquipmentIconBase>()->SetEquipId(piece.equip_id);
  cmnUIUtility::CreatePrefab(Resource::ef_ou0019, after.find("ef"));
  co_await after.play(ICON);
  co_await after.play(RESULT);

  UIAvatarUtility::PlayActivePartyVoice(Table::eID_UnitVoice::MakeWeapon);
  co_await after.play(WND);
  co_await after.tapped();
}

}  // namespace

Task<bool> UIEquipmentMakingEffect::Open(Recipe recipe) {
  // Both tokens are held until the coroutine ends, so a failed request gives the screen back just
  // as a finished show does.
  const Token noTouch = UIDialogHolder::lockScreen();
  const Token hidden = UIEquipmentEffectBase::DisableGameObject();
  if (!co_await PlayGathering(gatheringOf(recipe))) co_return false;
  // The row is passed by value, so the unveiling has its own copy through all its waits.
  co_await unveilPiece(*gdTable::Instance()->Equip.Item(recipe.Plan().gene_id));
  co_return true;
}
