#include "game/avatars/UIAvatarRender.h"

#include "engine/ui/Picture.h"
#include "game/avatars/UIAvatarItemList.h"

using namespace UIAvatarUtility;

// ---- what is shown

void UIAvatarRender::SetAvatarData(const gdAvatar* avatar) {
  avatar_ = avatar ? std::optional(*avatar) : std::nullopt;
}

void UIAvatarRender::SetDisplayMode(eDisplayMode mode) {
  displayMode_ = mode;
  if (mode == MAKING) bodyChoice_ = weaponChoice_ = 0;
}

std::uint16_t UIAvatarRender::idIn(eEquip set, int place) const {
  const auto* numbers = GetEquipment(set, avatar_ ? &*avatar_ : nullptr);
  const gdEquipment* piece = numbers ? avatar_->things().Equipment.GetEquipment((*numbers)[place]) : nullptr;
  return piece ? piece->equip_id : 0;
}

AvatarLook UIAvatarRender::look() const {
  AvatarLook look = avatar_ ? AvatarLook(*avatar_) : AvatarLook();
  if (displayMode_ == MAKING) {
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
  if (!figure_) return figure_.emplace(look());
  figure_->dress(look());
  return *figure_;
}

// While it rejoices, a change waits for the still that follows.
void UIAvatarRender::drawStill() {
  if (isWinning_ || !std::exchange(isStale_, false)) return;
  picture_->setTexture(avatar_ ? dressed().full() : nullptr);
  if (!keepsFigure_) figure_.reset();
}

void UIAvatarRender::OnUpdate() {
  if (!isWinning_) return drawStill();
  if (figure_ && figure_->winning()) return picture_->setTexture(figure_->step(Clock::get().frameTime()));
  isWinning_ = false;
  drawStill();
}

// It draws by itself, since a hidden renderer has no frames of its own.
Task<> UIAvatarRender::redraw(bool keep) {
  keepsFigure_ = keep;
  isStale_ = true;
  return [](Ref<UIAvatarRender> self) -> Task<> {
    if (!self || !self->isStale_ || self->isWinning_) co_return;
    co_await nextFrame();
    if (self) self->drawStill();
  }(this);
}

void UIAvatarRender::RemoveBare() {
  figure_.reset();
  isStale_ = false;
}

void UIAvatarRender::RerealseUITexture(Ref<Picture> picture) { picture->setTexture(nullptr); }

void UIAvatarRender::PlayWin() {
  if (!avatar_) return;
  dressed().beginWin();
  isWinning_ = isStale_ = true;
}
