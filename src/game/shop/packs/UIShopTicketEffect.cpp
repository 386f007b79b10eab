/*
 * Plays the opening of a card pack over the whole screen until the show is over or the player
 * touches. Open locks the screen, waits for a running change of view, hides what stands behind,
 * and then runs StartAnim beside its own wait, so a touch can end the wait in any stage. StartAnim
 * plays the pack's three tween groups in turn and then two more for each card. The locks, the
 * layout and the running show are locals of Open, so they end with it.
 */
#include "game/shop/packs/UIShopTicketEffect.h"

#include "engine/touch/Input.h"
#include "engine/ui/Effect.h"
#include "game/Screens.h"
#include "game/powerup/UIEquipmentEffectBase.h"
#include "tables/rows/M_SpCard.h"
#include "ui/widgets/UITweenManager.h"

namespace {

struct PackOpening : UIBase {
  enum Group { Comes = 1, Shakes, Tears, Rises, Turns };
  static constexpr int rare = 4;

  Add<UITweenManager> _tween{this, ""};
  Get<Effect> scraps{this, "scraps"};
  Get<Effect> glitter{this, "glitter"};
  Get<SceneObject> wrapper{this, "flight/wrapper"};
  Get<Picture> _tex{this, "pack_btn/pack/texture"};
  Get<SceneObject> halo{this, "pack_btn/pack/texture/halo"};
  Get<Label> name{this, "pack_btn/pack/texture/plate/name"};
  Get<Label> stars{this, "pack_btn/pack/texture/plate/stars"};

  // Sound and tweens start together, and the task returns when the group has ended, so stages
  // awaited one after another don't overlap.
  Task<> play(Group group, int sound) {
    gsSound::PlaySE(sound);
    _tween->playOnce(group);
    co_await _tween->end(group);
  }

  Task<> StartAnim(gdMShopItem pack, std::vector<std::uint16_t> spcard_ids) {
    dressPack(wrapper, pack);
    _tween->InitFromObject(object());
    co_await play(Comes, SE::SE_UI_OPEN);
    co_await play(Shakes, SE::SE_PARTS_SET);
    scraps->play();
    co_await play(Tears, SE::SE_PARTS_REMOVE);
    // An id without a row in the table is passed over, and the show goes on with the next one. A
    // card drawn twice rises twice.
    for (const std::uint16_t id : spcard_ids)
      if (const auto* card = gdTable::Instance()->SpCard.Item(id)) co_await reveal(*card);
  }

  // A card whose picture doesn't come is shown without it.
  Task<> reveal(Table::M_SpCardRow card) {
    ShowPicture(_tex, card.card_res);
    name->setText(card.name);
    std::string rarity;
    for (int i = 0; i < card.rarity; ++i) rarity += "★";
    stars->setText(rarity);
    // The same objects serve one card after another, so the halo is set both ways: a rarity of 4
    // lights it, and a 3 after that puts it out again.
    halo->setActive(card.rarity >= rare);
    co_await play(Rises, SE::SE_PAGE_EJECTION);
    // Rarity 2 gives a burst of 16, rarity 5 one of 40.
    glitter->burst = 8 * card.rarity;
    glitter->play();
    co_await play(Turns, card.rarity >= rare ? SE::SE_FRIENDLY_MAX : SE::SE_ITEM_GET);
  }
};

}  // namespace

Task<> UIShopTicketEffect::Open(gdMShopItem pack, std::vector<std::uint16_t> spcard_ids) {
  if (spcard_ids.empty()) co_return;
  // Taken before the wait below, so the view that is still coming is locked as well.
  const Token noTouch = UIDialogHolder::lockScreen();
  const FullScreen effect(Resource::ui_shop_card_pack_01);
  // A view that is still coming has its fade and its header under way, which are not for us to hide.
  co_await until([] { return !UIBase::ViewHolder()->IsDisableChange(); });
  const Token hidden = UIEquipmentEffectBase::DisableGameObject();
  effect.object()->setActive(true);

  const auto opening = effect.object()->add<PackOpening>();
  // Locals go in reverse order: the show first, then the hiding, the layout and at last the lock.
  const Running show = opening->run(opening->StartAnim(std::move(pack), std::move(spcard_ids)));
  co_await until([&] { return show.finished() || Input::get().touchBegan() || Input::get().mouseHeld[0]; });
}

void dressPack(Ref<SceneObject> wrapper, const gdMShopItem& pack) {
  // The group picks the colour and wraps round: with three foils, group 4 gets 4 % 3 = 1, the same
  // as group 1.
  constexpr Color foils[] = {{0.56f, 0.46f, 0.95f, 1}, {0.36f, 0.82f, 0.72f, 1}, {1, 0.56f, 0.4f, 1}};
  for (const char* part : {"foil", "seal"})
    wrapper->find(part)->get<Picture>()->setColor(foils[pack.card_pack_grp_id % std::size(foils)]);
  wrapper->find("count")->get<Label>()->setText(std::to_string(pack.card_num));
}
