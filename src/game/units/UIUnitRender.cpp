/*
 * Plays or freezes one unit's model and draws it into a texture that a Picture shows. A routine
 * stores the place and size, `begin` finds the model by way of the unit's row and its resource
 * set, and OnUpdate then advances and redraws it in each frame. The loaded figurine doubles as the
 * playing state: dropping it ends the clip, while the texture keeps the last drawing. SetTexture
 * has to come before the routines, as they write to the picture.
 */
#include "game/units/UIUnitRender.h"

#include "engine/ui/Picture.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Unit.h"
#include "tables/rows/M_UnitResSet.h"
#include "ui/common/cmnUtilities.h"

namespace {

using Set = Table::M_UnitResSetRow;

// Indexed by AnimType, so the rows must keep the order of that enum: Attack is 12 and finds
// "attack" in model2.
constexpr struct AnimSet {
  std::uint32_t Set::*model;
  const char* anim_name;
} animSets[UIUnitRender::Max] = {
    {&Set::model1, "backstep"}, {&Set::model1, "damage"},     {&Set::model1, "death"},
    {&Set::model1, "instep"},   {&Set::model1, "pose_ather"}, {&Set::model1, "pose_wait"},
    {&Set::model1, "prax"},     {&Set::model1, "standby"},    {&Set::model1, "start"},
    {&Set::model1, "wait"},     {&Set::model1, "weakness"},   {&Set::model1, "win"},
    {&Set::model2, "attack"},   {&Set::model2, "skill"},      {&Set::model3, "dash"},
    {&Set::model3, "jump"},     {&Set::model3, "walk"}};

constexpr float zoom = 0.9f;
constexpr float stride = 0.45f;  // pixels for a step of the position; with more a raised hammer is cut off
constexpr Vec2 feet{0, -200};

}  // namespace

void UIUnitRender::SetUnitData(std::uint16_t unit_id, bool isFlip) {
  unit_id_ = unit_id;
  isFlip_ = isFlip;
  // The next drawing makes a new target, so the picture keeps showing the old unit until then.
  texture_ = nullptr;
}

const Table::M_UnitRow* UIUnitRender::GetUnitData() const { return gdTable::Instance()->Unit.Item(unit_id_); }

Task<> UIUnitRender::RoutineInitPlay(AnimType type, bool loop, Vec2 position, Vec2 scale) {
  const int now = Clock::get().frameCount();
  // The frame is noted even when the call is turned away. A second clip in the same frame finds
  // its own number there and leaves the first one running.
  if (std::exchange(begunIn_, now) == now) co_return;
  position_ = position;
  scale_ = scale;
  begin(type, loop);
  if (!figurine_) picture_->setTexture(nullptr);
  co_await nextFrame();
}

Task<> UIUnitRender::RoutineNewRender() {
  drawStill();
  co_await nextFrame();
}

Task<> UIUnitRender::RoutineUpdateRender() {
  position_ = {};
  scale_ = {1, 1};
  drawStill();
  // Let go after it was drawn: the texture still shows it, but parts can no longer be exchanged.
  figurine_.reset();
  co_await nextFrame();
}

void UIUnitRender::begin(AnimType type, bool loop) {
  figurine_.reset();
  isStill_ = false;
  if (unit_id_ == 0) return;
  const auto* unit = GetUnitData();
  const Set* set = unit ? gdTable::Instance()->UnitResSet.Item(unit->unit_res_id) : nullptr;
  const auto model = set && type < Max
                         ? cmnUtilities::CreateResource<const puppet::Model>(set->*animSets[type].model)
                         : nullptr;
  if (!model)
    return Log::error("unit " + std::to_string(unit_id_) + " has no model for motion " +
                      std::to_string(type));
  figurine_.emplace()->setModel(model);
  if (!figurine_->play(animSets[type].anim_name + std::string(isFlip_ ? "_re" : ""),
                       loop ? Puppet::endless : 1))
    figurine_.reset();
}

void UIUnitRender::draw() {
  if (!texture_) texture_ = Texture::target(RENDER_TEXTURE_SIZE, RENDER_TEXTURE_SIZE);
  // The shift is scaled down: a position of -40 moves the unit by -40 * 0.45 = -18 pixels.
  figurine_->drawInto(*texture_, scale_ * zoom, feet + position_ * stride);
  picture_->setTexture(texture_);
}

void UIUnitRender::drawStill() {
  begin(Wait, false);
  if (!figurine_) return picture_->setTexture(nullptr);
  Figurine& unit = *figurine_;
  unit->stop();
  // Set after `begin`, which clears it. It keeps OnUpdate from advancing the figurine or dropping
  // it.
  isStill_ = true;
  draw();
}

bool UIUnitRender::TextureChangeTableMaterial(int slot, TexturePtr texture) {
  if (!figurine_ || !(*figurine_)->setTexture(slot, std::move(texture))) return false;
  draw();
  return true;
}

void UIUnitRender::OnUpdate() {
  if (!figurine_ || isStill_) return;
  Figurine& unit = *figurine_;
  unit->advance(Clock::get().frameTime());
  draw();
  // Checked after drawing, so the last frame of a single clip is in the texture before the
  // figurine goes.
  if (!unit->playing()) figurine_.reset();
}

void UIUnitRender::RemoveBare(bool clearTexture) {
  figurine_.reset();
  if (!clearTexture) return;
  texture_ = nullptr;
  picture_->setTexture(nullptr);
}
