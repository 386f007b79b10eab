#pragma once
#include "engine/base/Event.h"
#include "engine/puppet/Model.h"
#include "engine/puppet/Pose.h"
#include "engine/ui/Widget.h"

// Plays the clips of a model, by game time, and draws all its parts as one widget. Its origin is between the
// feet. A model's template is a control whose first child carries the puppet.
//
//   const auto puppet = Puppet::of(model->clone(stage));
//   puppet->setTexture(0, sword);
//   puppet->onKey.replace(this, [this](const puppet::KeyData& key) { if (key.part == "HITNO") hit(); });
//   puppet->play("attack_re", {.rate = 1.5f});
//   co_await until([=] { return !puppet->playing(); });
//
// In a layout: <puppet name="root" model="c00100" clip="wait" count="0"/>
class Puppet : public Widget {
 public:
  using Inert = Puppet;
  static const ComponentKind kind;
  static constexpr int endless = 0;

  struct Play {
    int count = 1;
    int start = 0;  // the frame, kept within the range
    float rate = 1;
    std::string_view from, to;  // the marks of the range's first and last frame; none: the clip's own
  };

  static Ref<Puppet> of(Ref<SceneObject> control);  // the first in or below it

  void setModel(std::shared_ptr<const puppet::Model> model);  // and all below is as at first
  void setModelPath(const std::string& path);

  // ---- clips. What has none of that label or number returns false and changes nothing.
  int clipNumber(std::string_view label) const { return rig().clipNumber(label); }  // -1: none
  int frameCount(int clip) const;                                                   // 0: none
  bool play(int clip, const Play& how);
  bool play(int clip) { return play(clip, {}); }
  bool play(std::string_view label, const Play& how) { return play(clipNumber(label), how); }
  bool play(std::string_view label) { return play(clipNumber(label), {}); }
  bool still(int clip, int frame);  // shows that frame, and reports nothing
  bool still(std::string_view label, int frame = 0) { return still(clipNumber(label), frame); }
  void stop();                                       // the pose stays
  void setPaused(bool paused) { paused_ = paused; }  // until the next `play` at most
  bool paused() const { return paused_; }
  bool playing() const { return playing_; }  // also while paused
  int clip() const { return clip_; }         // -1: none yet
  int frame() const;
  int frameCount() const { return frameCount(clip_); }
  void advance(float seconds);

  // Every key that is passed, once and in order; those of the start frame come with the first step. A handler
  // may start another clip or destroy the object, and the rest of the old clip is then never passed.
  Event<const puppet::KeyData&> onKey;

  // ---- looks, which outlast `play`
  // A texture brings its own cells; a plain picture takes the place of each cell that the model has there.
  // With none the slot's parts aren't drawn. False when there is no such slot.
  bool setTexture(int slot, TexturePtr texture);
  TexturePtr texture(int slot) const;
  int cellMap(std::string_view name) const;  // its slot; -1: none
  bool setCell(std::string_view part, int cellMap, std::string_view cell);
  bool setHidden(std::string_view part, bool hidden);  // with its children, whatever the clip says
  void setAddedColor(Color color) { added_ = color; }
  void releaseAddedColor() { added_.reset(); }

  void wake() override;
  void update() override;
  void draw(Canvas& canvas, const Affine& place, float alpha) override;
  Rect extent() const override;
  const Texture* mainTexture() const override;
  std::unique_ptr<Component> copy() const override { return std::make_unique<Puppet>(*this); }

 private:
  struct OtherCell {
    int part, slot, cell;
  };

  const puppet::Rig& rig() const;
  void moveTo(double frame);
  void beginRound(int frame);
  bool reportKeysUpTo(double frame);
  template <class Visitor>
  void visitShown(Visitor visitor) const;

  std::shared_ptr<const puppet::Model> model_;
  std::array<puppet::CellMap, puppet::slotCount> slots_;
  std::vector<OtherCell> otherCells_;
  std::vector<int> hidden_;
  std::optional<Color> added_;
  std::string firstClip_;  // as a layout names it
  int firstCount_ = 1;

  int clip_ = -1, first_ = 0, last_ = 0, roundsLeft_ = 1;
  double frame_ = 0, age_ = 0;
  float rate_ = 1;
  std::size_t nextKey_ = 0;
  unsigned changes_ = 0;  // tells a step that a handler has taken over
  bool playing_ = false, paused_ = false;
  mutable puppet::Pose pose_;
  mutable bool posed_ = false;
};

// The template of a .puppet file. What can't be read is nothing, and a line in the log.
std::shared_ptr<const SceneObject> puppetTemplate(ByteView file, const std::string& name);
