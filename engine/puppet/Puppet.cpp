/*
 * Plays a model's clips by game time and draws its parts where a Pose puts them. Each update hands
 * the frame time to advance, which moves frame_, passes due keys to onKey and begins further
 * rounds until none is left. Drawing and measuring both go through visitShown, which takes the
 * pose anew only after posed_ was cleared, so a change of frame, clip or hidden parts has to clear
 * it. changes_ counts starts and stops, by which a running step notices that a handler stepped in.
 */
#include "engine/puppet/Puppet.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/Looks.h"

using namespace puppet;

const ComponentKind Puppet::kind = ComponentKind::of<Puppet>(
    "puppet", &Widget::kind,
    {property("model", &Puppet::setModelPath), property("clip", &Puppet::firstClip_),
     property("count", &Puppet::firstCount_)});

namespace {

constexpr double hair = 1e-3;           // by which a sum of frame times may fall short of a whole frame
constexpr double longestStep = 10'000;  // frames; an endless clip at an absurd rate must not hang the game

int frameOf(const Clip& clip, std::string_view mark, int otherwise) {
  const auto found = std::ranges::find(clip.marks, mark, &Mark::name);
  return found == clip.marks.end() ? otherwise : found->frame;
}

}  // namespace

std::shared_ptr<const SceneObject> puppetTemplate(ByteView file, const std::string& name) {
  auto model = Model::decode(file);
  if (!model) {
    Log::error(name + ": " + model.error());
    return nullptr;
  }
  auto control = SceneObject::makeTemplate(name);
  const auto root = control->adopt(SceneObject::makeTemplate("root"));
  root->add<Puppet>()->setModel(std::make_shared<Model>(std::move(*model)));
  return control;
}

Ref<Puppet> Puppet::of(Ref<SceneObject> control) { return control->getInChildren<Puppet>(); }

const Rig& Puppet::rig() const {
  static const Rig none;
  return model_ ? model_->rig : none;
}

// The slots are copied, so a later setTexture changes this puppet alone and not the shared model.
// stop also raises changes_, which ends a step whose handler swaps the model.
void Puppet::setModel(std::shared_ptr<const Model> model) {
  stop();
  model_ = std::move(model);
  slots_ = model_ ? model_->slots : decltype(slots_){};
  otherCells_.clear();
  hidden_.clear();
  added_.reset();
  clip_ = -1;
  age_ = first_ = last_ = 0;
  moveTo(0);
}

void Puppet::setModelPath(const std::string& path) {
  setModel(Looks::exists() ? Looks::get().model(path) : nullptr);
}

void Puppet::wake() {
  Widget::wake();
  if (clip_ < 0 && !firstClip_.empty() && !play(firstClip_, {.count = firstCount_}))
    Log::error("there is no clip \"" + firstClip_ + "\"");
}

// ---- clips

int Puppet::frameCount(int clip) const {
  const Clip* found = rig().clip(clip);
  return found ? found->frames : 0;
}

bool Puppet::play(int clip, const Play& how) {
  const Clip* found = rig().clip(clip);
  if (!found) return false;
  clip_ = clip;
  first_ = frameOf(*found, how.from, 0);
  // Marks in the wrong order leave a range of one frame. With marks at 3 and 6 both ends belong to
  // it, and a start of 0 is raised to 3.
  last_ = std::max(first_, frameOf(*found, how.to, found->frames - 1));
  roundsLeft_ = std::max(how.count, endless);
  rate_ = how.rate;
  playing_ = true;
  paused_ = false;
  ++changes_;
  beginRound(std::clamp(how.start, first_, last_));
  return true;
}

// Keys are reported by advance alone, which returns at once when nothing plays, so stopping right
// after the start keeps even that frame's keys silent.
bool Puppet::still(int clip, int frame) {
  if (!play(clip, {.start = frame})) return false;
  stop();
  return true;
}

void Puppet::stop() {
  playing_ = false;
  ++changes_;
}

// A sum of steps such as 2.9999 counts as frame 3. The cap is for frame_ lying between last_ and
// last_ + 1, while the last frame is still on show.
int Puppet::frame() const { return std::min(static_cast<int>(frame_ + hair), last_); }

void Puppet::moveTo(double frame) {
  frame_ = frame;
  posed_ = false;
}

void Puppet::beginRound(int frame) {
  const auto& data = rig().clip(clip_)->data;
  // Finds the first key not before the frame, which needs sorted keys: starting at 3 with keys at
  // 0, 3, 3 and 6 gives index 1.
  nextKey_ = std::ranges::lower_bound(data, frame, {}, &KeyData::frame) - data.begin();
  moveTo(frame);
}

void Puppet::update() { advance(Clock::get().frameTime()); }

void Puppet::advance(float seconds) {
  if (!playing_ || paused_) return;
  double step = static_cast<double>(seconds) * framesPerSecond * rate_;
  step = step > 0 ? std::min(step, longestStep) : 0;
  age_ += step;
  for (;;) {
    // The goal is fixed before keys are reported, since reporting moves frame_. A range ends at
    // last_ + 1, so its last frame has a full length too, and the surplus goes into the next
    // round: at 9 of 10 frames a step of 3 has the goal 12 and leaves 2.
    const double goal = frame_ + step, end = last_ + 1;
    if (!reportKeysUpTo(std::min<double>(goal + hair, last_))) return;
    if (goal + hair < end) return moveTo(goal);
    if (roundsLeft_ == 1) {
      moveTo(last_);
      return stop();
    }
    if (roundsLeft_ != endless) --roundsLeft_;
    step = std::max(goal - end, 0.0);
    beginRound(first_);
  }
}

// False when a handler has taken over, after which nothing of this puppet may be touched.
bool Puppet::reportKeysUpTo(double frame) {
  // Holding the model keeps the keys alive should a handler set another one or destroy the puppet.
  const auto model = model_;
  const auto& data = model->rig.clip(clip_)->data;
  const Ref<Puppet> self = this;
  const unsigned before = changes_;
  while (nextKey_ < data.size() && data[nextKey_].frame <= frame) {
    const KeyData& key = data[nextKey_++];
    // A handler thus reads the key's own frame, and a pause leaves the puppet there. nextKey_ is
    // already past the key, so going on doesn't report it twice.
    moveTo(std::max<double>(frame_, key.frame));
    onKey(key);
    // self is asked first, because the other two are members and gone with a destroyed puppet.
    if (!self || changes_ != before || paused_) return false;
  }
  return true;
}

// ---- looks

bool Puppet::setTexture(int slot, TexturePtr texture) {
  if (slot < 0 || slot >= slotCount) return false;
  slots_[slot] = CellMap(rig(), std::move(texture));
  return true;
}

TexturePtr Puppet::texture(int slot) const {
  return slot >= 0 && slot < slotCount ? slots_[slot].texture : nullptr;
}

int Puppet::cellMap(std::string_view name) const {
  const auto& names = rig().cellMaps;
  const auto found = std::ranges::find(names, name);
  return name.empty() || found == names.end() ? -1 : static_cast<int>(found - names.begin());
}

bool Puppet::setCell(std::string_view part, int cellMap, std::string_view cell) {
  const OtherCell other{rig().partNumber(part), cellMap, rig().cellNumber(cell)};
  if (other.part < 0 || other.cell < 0 || cellMap < 0 || cellMap >= slotCount) return false;
  std::erase_if(otherCells_, [&](const OtherCell& one) { return one.part == other.part; });
  otherCells_.push_back(other);
  return true;
}

bool Puppet::setHidden(std::string_view part, bool hidden) {
  const int number = rig().partNumber(part);
  if (number < 0) return false;
  std::erase(hidden_, number);
  if (hidden) hidden_.push_back(number);
  posed_ = false;
  return true;
}

// ---- drawing

// From back to front: the part, how it is placed, its texture, the pixels of that, and where they lie in the
// drawing.
template <class Visitor>
void Puppet::visitShown(Visitor visitor) const {
  if (!std::exchange(posed_, true)) {
    // In the last round the pose is held at last_, since frame_ may run on to almost last_ + 1 and
    // would blend towards keys beyond the range.
    const double shown = roundsLeft_ == 1 ? std::min<double>(frame_, last_) : frame_;
    pose_.take(rig(), clip_, static_cast<float>(shown + hair), static_cast<float>(age_), hidden_);
  }
  for (const int number : pose_.shown()) {
    const Part& part = rig().parts[number];
    const Pose::Placed& placed = pose_[number];
    const auto other = std::ranges::find(otherCells_, number, &OtherCell::part);
    const auto [_, slot, name] = other == otherCells_.end() ? OtherCell{0, part.slot, placed.cell} : *other;
    const CellMap& map = slots_[slot];
    // A texture without cells is a plain picture: the model's cell then tells where it lies in the
    // drawing, and the whole picture is stretched over that area.
    const bool plain = map.cells.empty();
    const Cell* cell = (plain ? model_->slots[slot] : map).find(name, part.cell);
    if (!cell || !map.texture) continue;
    const Box pixels = plain ? Box{0, 0, map.texture->width(), map.texture->height()}
                             : Box{cell->left, cell->top, cell->left + cell->width, cell->top + cell->height};
    visitor(part, placed, *map.texture,
            Rect{float(pixels.left), float(pixels.top), float(pixels.width()), float(pixels.height())},
            areaOf(*cell));
  }
}

void Puppet::draw(Canvas& canvas, const Affine& place, float alpha) {
  constexpr Affine upsideDown{1, 0, 0, -1, 0, 0};
  const Color shade = color().faded(alpha);
  canvas.setAddedColor(added_);
  visitShown(
      [&](const Part& part, const Pose::Placed& placed, const Texture& texture, Rect pixels, Rect area) {
        canvas.setBlend(part.glows ? Blend::Add : Blend::Mix);
        // The two flips cancel for the place but turn the picture over: a cell from 90 to 100 is
        // given as -100 to -90, which upsideDown brings back.
        canvas.quad(texture, pixels, place * placed.place * upsideDown,
                    {area.x, -area.top(), area.width, area.height}, shade * placed.color);
      });
  canvas.setBlend(Blend::Mix);
  canvas.setAddedColor({});
}

Rect Puppet::extent() const {
  constexpr float far = 1e9f;
  Vec2 least{far, far}, most{-far, -far};
  visitShown([&](const Part&, const Pose::Placed& placed, const Texture&, Rect, Rect area) {
    for (const float x : {area.x, area.right()})
      for (const float y : {area.y, area.top()}) {
        const Vec2 corner = placed.place({x, y});
        least = {std::min(least.x, corner.x), std::min(least.y, corner.y)};
        most = {std::max(most.x, corner.x), std::max(most.y, corner.y)};
      }
  });
  // When nothing is shown, least stays above most, and the area is empty.
  return least.x > most.x ? Rect{} : Rect{least.x, least.y, most.x - least.x, most.y - least.y};
}

// Any of its own, so that it isn't taken for a text.
const Texture* Puppet::mainTexture() const {
  const auto filled = std::ranges::find_if(slots_, [](const CellMap& map) { return map.texture != nullptr; });
  return filled == slots_.end() ? nullptr : filled->texture.get();
}
