/*
 * Draws an avatar from a private copy, so trying things on leaves the stored one untouched.
 * Changes only mark the picture as stale; look() works out what is worn from the display mode, and
 * drawStill() paints it once the figure has loaded. OnUpdate drives this each frame, or plays the
 * winning animation, which goes first. The waiting routines drive drawStill() as well and end when
 * nothing is stale.
 */
#include "game/avatars/UIAvatarRender.h"

#include "engine/data/Cipher.h"
#include "engine/ui/Picture.h"
#include "game/avatars/UIAvatarItemList.h"

using namespace UIAvatarUtility;

namespace {

// Places in viewed_. The ornaments at 3 and 4 are skipped, which makes ShownBody 6.
enum Viewed { Weapon, Head, Body, ShownHead = 5, ShownBody };

}  // namespace

// ---- what is shown

void UIAvatarRender::SetAvatarData(const gdAvatar* avatar) {
  avatar_ = avatar ? std::optional(*avatar) : std::nullopt;
}

gdAvatar* UIAvatarRender::GetAvatarDataNew() {
  if (avatar_) avatar_->equipment_id[gdEquipIndex::eWeapon] = avatar_->equipment_id[gdEquipIndex::eBody] = 0;
  return GetAvatarData();
}

void UIAvatarRender::SetDisplayMode(eDisplayMode mode) {
  displayMode_ = mode;
  // Call this before SetEquipMode or SetEquipViewer: it puts the equip mode back to ALL outside
  // NORMAL, and VIEWER clears the ids.
  if (mode != NORMAL) equipMode_ = ALL;
  if (mode == VIEWER) viewed_ = {};
  if (mode == MAKING) bodyChoice_ = weaponChoice_ = 0;
}

void UIAvatarRender::SetVoice(std::uint8_t voice_set) {
  if (avatar_) avatar_->avatar_config.voice_set = voice_set;
}

std::uint16_t UIAvatarRender::idIn(eEquip set, int place) const {
  const auto* numbers = GetEquipment(set, avatar_ ? &*avatar_ : nullptr);
  const gdEquipment* piece = numbers ? avatar_->things().Equipment.GetEquipment((*numbers)[place]) : nullptr;
  // 0 stands for an empty place and for a number that no owned piece has.
  return piece ? piece->equip_id : 0;
}

int UIAvatarRender::GetEquipWeapon() const {
  if (displayMode_ == MAKING) return weaponChoice_;
  return displayMode_ == VIEWER ? look().weapon : idIn(MAIN, gdEquipIndex::eWeapon);
}

int UIAvatarRender::GetEquipBody() const {
  if (displayMode_ == MAKING) return bodyChoice_;
  return displayMode_ == VIEWER ? look().body : idIn(MAIN, gdEquipIndex::eBody);
}

AvatarLook UIAvatarRender::look() const {
  AvatarLook look = avatar_ ? AvatarLook(*avatar_) : AvatarLook();
  if (displayMode_ == VIEWER) {
    look.weapon = viewed_[Weapon];
    // A piece worn for its looks hides the real one: head 12 with shown head 40 gives 40, with
    // shown head 0 it gives 12.
    look.head = viewed_[viewed_[ShownHead] ? ShownHead : Head];
    look.body = viewed_[viewed_[ShownBody] ? ShownBody : Body];
  } else if (displayMode_ == MAKING) {
    // The choices are places in the lists: weapon 1 is id 3, outfit 1 is id 7. Places beyond the
    // ends are clamped.
    look.weapon = UIAvatarItemList::GetWeaponId(weaponChoice_);
    look.head = 0;
    look.body = UIAvatarItemList::GetBodyId(bodyChoice_);
  } else if (equipMode_ != ALL) {
    look.weapon = idIn(equipMode_, gdEquipIndex::eWeapon);
    look.head = idIn(equipMode_, gdEquipIndex::eHead);
    look.body = idIn(equipMode_, gdEquipIndex::eBody);
  }
  return look;
}

// ---- changes

void UIAvatarRender::change(std::uint8_t AvatarConfig::*field, std::uint8_t value) {
  if (!avatar_) return;
  avatar_->avatar_config.*field = value;
  isStale_ = true;
}

void UIAvatarRender::choose(int& choice, int index) {
  if (!avatar_) return;
  choice = index;
  isStale_ = true;
}

void UIAvatarRender::wear(int place, std::uint64_t equip_no) {
  if (!avatar_) return;
  if (auto* set = GetEquipment(equipMode_, &*avatar_))
    (*set)[place] = avatar_->things().Equipment.GetEquipment(equip_no) ? equip_no : 0;
  isStale_ = true;
}

// ---- drawing

AvatarFigure& UIAvatarRender::dressed() {
  // A figure that was kept is only dressed anew, not built again.
  if (!figure_) return figure_.emplace(look());
  figure_->dress(look());
  return *figure_;
}

// While it rejoices, a change waits for the still that follows.
void UIAvatarRender::drawStill() {
  // A figure that isn't ready leaves the picture stale, so the next frame tries again. Without an
  // avatar there is nothing to wait for, and the picture is cleared.
  if (isWinning_ || !isStale_ || (avatar_ && !dressed().isReady())) return;
  isStale_ = false;
  picture_->setTexture(avatar_ ? figure_->full() : nullptr);
  if (!keepsFigure_) figure_.reset();
}

void UIAvatarRender::OnUpdate() {
  if (!isWinning_) return drawStill();
  // When the animation is over, or its figure has been removed, the frame falls through to the
  // still.
  if (figure_ && figure_->winning()) return picture_->setTexture(figure_->step(Clock::get().frameTime()));
  isWinning_ = false;
  drawStill();
}

Task<> UIAvatarRender::redraw(bool keep) {
  keepsFigure_ = keep;
  isStale_ = true;
  // An icon not yet fetched is lost here, so take it before drawing anew.
  ResetIconSetting();
  return RoutineWaitUpdateTexture();
}

// It draws by itself, since a hidden renderer has no frames of its own.
Task<> UIAvatarRender::RoutineWaitUpdateTexture() {
  // The renderer is passed as a parameter, which the coroutine keeps; a capture would die with the
  // temporary lambda. The Ref is tested again after each frame, since the renderer may have gone
  // meanwhile.
  return [](Ref<UIAvatarRender> self) -> Task<> {
    while (self && self->isStale_ && !self->isWinning_) {
      co_await nextFrame();
      if (self) self->drawStill();
    }
  }(this);
}

void UIAvatarRender::RemoveBare() {
  figure_.reset();
  // Also lets the routines that wait for a picture come to their end.
  isStale_ = false;
}

void UIAvatarRender::RerealseUITexture(Ref<Picture> picture) { picture->setTexture(nullptr); }

void UIAvatarRender::PlayWin() {
  if (!avatar_) return;
  dressed().beginWin();
  // Stale as well, so that a still replaces the last frame of the animation.
  isWinning_ = isStale_ = true;
}

// ---- icons

Task<> UIAvatarRender::RoutineAvatarCreateIcon(const gdAvatar* avatar) {
  // The argument only says whether to make an icon; what is drawn is the renderer's own avatar, in
  // a figure apart from the one on show.
  if (avatar && avatar_) icon_ = AvatarFigure(look().forIcon()).icon();
  return RoutineWaitUpdateTexture();
}

Task<> UIAvatarRender::RoutineAvatarCreateIconAfter() {
  ResetIconSetting();
  return RoutineWaitUpdateTexture();
}

std::string UIAvatarRender::GetAvatarCreateIcon() {
  // Fetching takes the icon away, so a second call gives an empty string.
  const TexturePtr icon = GetTextureAvaterIcon();
  return icon ? toBase64(icon->read().encode()) : "";
}
