/*
 * Builds the story screen from its prefab and shows the background behind the figures or the
 * question. The prefab holds both layouts; choose() keeps one and destroys the other, whose
 * references are then absent. A change of background fades a second picture in over the first,
 * which then takes its texture over.
 */
#include "game/story/UIAdvView.h"

#include "assets/characters/UIAvatarEffect.h"
#include "engine/ui/Sprite.h"
#include "tables/ids/ShortNames.h"
#include "ui/common/cmnUIUtility.h"
#include "ui/view/cmnUIManager.h"

namespace {

// The lines fade with the picture.
struct UIAdvIntro : UIComponentBase {
  Get<Sprite> sprBG_{this, "bg_chara"};
  Ref<Effect> patLine_;

  void OnAwake() override { patLine_ = object()->findInChildren("concentration_line_01")->get<Effect>(); }
  void OnUpdate() override {
    patLine_->startColor = {1, 1, 1, sprBG_->alpha()};
    // Taking the object away removes the lines with it, as they are among its children.
    if (sprBG_->alpha() <= 0) object()->destroy();
  }
};

}  // namespace

UIAdvWinSerif::UIAdvWinSerif() {
  charaCenter.bind(this, "chara_pos/chara_center");
  charaLeft.bind(this, "chara_pos/chara_left");
  charaRight.bind(this, "chara_pos/chara_right");
  window.bind(this, "window");
}

UIAdv::UIAdv() {
  winSerif_.bind(this, "win_serif");
  winSelect.bind(this, "win_select2");
  bg_.bind(this, "bg_scene");
  shaker.bind(this, "bg_scene");
  cng_bg_.bind(this, "bg_scene/next");
  ground_.bind(this, "ground");
}

void UIAdv::choose(advOpenType type) {
  if (type == eScenario) {
    window = winSerif_->window;
    // In the order of eAdvChrPos, because GetChara() uses the slot as index. The other layout
    // leaves these absent.
    charas_ = {winSerif_->charaCenter, winSerif_->charaLeft, winSerif_->charaRight};
    winSelect->object()->destroy();
  } else {
    window = winSelect->window;
    winSerif_->object()->destroy();
  }
}

Ref<UIAdvChara> UIAdv::GetChara(int slot) const {
  if (slot >= UIAdvWinSerif::Center && slot <= UIAdvWinSerif::Right) return charas_[slot];
  Log::warning("the story has no place " + std::to_string(slot));
  return {};
}

bool UIAdv::IsASync() const {
  return shaker->IsASync() || std::ranges::any_of(charas_, [](auto chara) { return chara->IsASync(); });
}

// The ground keeps fingers from the screen behind, and hides it where a shake lays the edges bare.
void UIAdv::showBG(TexturePtr picture) {
  ground_->setActive(picture != nullptr);
  bg_->setTexture(std::move(picture));
  cng_bg_->setTexture(nullptr);
}

Task<> UIAdv::SetBG(std::string file) {
  // The old picture goes before the new one is loaded, so a missing file leaves no background.
  // ChangeBG() keeps the old one in that case.
  CloseBG();
  showBG(co_await LoadAdvPicture(file));
}

Task<> UIAdv::ChangeBG(std::string file, float seconds) {
  const TexturePtr next = co_await LoadAdvPicture(file);
  if (!next) co_return;
  cng_bg_->setTexture(next);
  // After 0.1 s of 0.5 the alpha is 0.2. With a time of 0 or less the loop is passed over, so
  // nothing is divided by zero.
  for (float elapsed = 0; elapsed < seconds; elapsed += Clock::get().frameTime()) {
    cng_bg_->setAlpha(elapsed / seconds);
    co_await nextFrame();
  }
  showBG(next);
}

void UIAdvView::Create(advOpenType type) {
  // A second call replaces the screen of this run.
  Release();
  object_ = SceneObject::create("_UIAdvView", cmnUIManager::Gui2d());
  uiadv = cmnUIUtility::CreatePrefab(Resource::adv_part, object_)->add<UIAdv>();
  uiadv->choose(type);
}

void UIAdvView::CreateIntro() {
  // The introduction is a child of the screen and needs one to exist.
  if (!object_) return;
  const auto intro = cmnUIUtility::CreatePrefab(Resource::select2_intro, object_);
  cmnUIUtility::CreatePrefab(Resource::ef_ou0015, intro)->add<UIAvatarEffect>();
  intro->add<UIAdvIntro>();
}
