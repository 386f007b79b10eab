#pragma once
#include "assets/characters/Figurine.h"
#include "ui/UIBase.h"

class Picture;
namespace Table {
struct M_UnitRow;
}

// Shows a unit in a picture, where it moves or stands still.
//
//   render_->SetTexture(picture_);
//   render_->SetUnitData(unit_id, false);
//   run(render_->RoutineInitPlay(UIUnitRender::Attack, false, {-80, 0}, {0.8f, 0.8f}));
class UIUnitRender : public UIBase {
 public:
  // clang-format off
  enum AnimType {
    BackStep, Damage, Death, InStep, PoseAther, PoseWait, Prax, StandBy, Start, Wait, Weakness, Win,
    Attack, Skill, Dash, Jump, Walk, Max
  };
  // clang-format on
  static constexpr int RENDER_TEXTURE_SIZE = 512;

  void SetUnitData(std::uint16_t unit_id, bool isFlip);  // 0: nobody
  const Table::M_UnitRow* GetUnitData() const;           // null when there is none
  void SetTexture(Ref<Picture> picture) { picture_ = picture; }

  // `position` shifts the unit; at -120 it is near the left edge. Of the clips started in one frame the first
  // counts. One that can't be had leaves the picture empty, and a line in the log.
  Task<> RoutineInitPlay(AnimType type, bool loop, Vec2 position = {}, Vec2 scale = {1, 1});
  bool IsAnimPlaying() const { return figurine_.has_value(); }  // after a single clip its last frame stays
  void RemoveBare(bool clearTexture);

  // It waits, and doesn't stir: where it last moved and still loaded, or in the middle and let go.
  Task<> RoutineNewRender();
  Task<> RoutineUpdateRender();

  // In place of what a slot of the loaded model shows, until it is loaded anew. False without such a slot.
  bool TextureChangeTableMaterial(int slot, TexturePtr texture);

  void OnUpdate() override;

 private:
  void begin(AnimType type, bool loop);
  void draw();
  void drawStill();

  std::uint16_t unit_id_ = 0;
  bool isFlip_ = false;
  Ref<Picture> picture_;
  std::optional<Figurine> figurine_;
  TexturePtr texture_;
  Vec2 position_, scale_{1, 1};
  int begunIn_ = -1;  // the frame
  bool isStill_ = false;
};
