#pragma once
#include "engine/ui/Mesh.h"
#include "rules/AuraBoard.h"
#include "tables/rows/M_SkillBlock.h"

struct gdAvatar;
struct gdSkillBlock;

// A skill block drawn as its cells, in the colour of its kind and with its middle on its object.
//
//   const auto mesh = UISkillBlockMesh::Create(place, 21);
//   mesh->InitBlock_Small(block);
//   mesh->FillSlot({100, 80});
class UISkillBlockMesh : public Mesh {
 public:
  using Inert = UISkillBlockMesh;
  static constexpr int OneBlockPixel = 48;

  static Ref<UISkillBlockMesh> Create(Ref<SceneObject> parent, int depth);

  // Large cells are 48 wide and join. Small ones are 10 wide and 2 apart: the largest shape covers 60 x 60.
  void InitBlock_Large(const Table::M_SkillBlockRow& block) { InitBlock(&block, true); }
  void InitBlock_Small(const Table::M_SkillBlockRow& block) { InitBlock(&block, false); }
  void InitBlock_Large(const gdSkillBlock& block);
  void InitBlock_Small(const gdSkillBlock& block);
  // Enlarges what was built until it fills a slot of this size. One or two cells leave some of it free.
  void FillSlot(Vec2 slot);
  // From the next build on, a block that this avatar can't use looks so.
  void SetDisableChecker(const gdAvatar* avatar);

  std::uint16_t Id() const { return id_; }
  const rules::BlockShape& Shape() const { return shape_; }

  // Where it stands when it lies on a cell of a grid that hangs from its parent's origin, and back.
  float GridSize() const { return pitch_; }
  Vec2 GridToPos(rules::BoardCell cell) const;
  Vec2 PosToGrid(Vec2 position) const;

  // Its cells take touches, the corners between them don't. Without `dragstart` a drag is left to those
  // above.
  void SetButtonEvent(std::function<void()> tap, std::function<void()> longtap,
                      std::function<void()> dragstart);
  void Shining();  // flashes once, with the sound of a block that is set

  // For developers: all blocks are drawn with the texture "skillblock_mesh2", where there is one.
  static void Debug_TexChange();

 private:
  void InitBlock(const Table::M_SkillBlockRow* block, bool isLarge);
  Task<> flash();

  std::uint16_t id_ = 0;
  rules::BlockShape shape_;
  float pitch_ = OneBlockPixel;
  int checker_ = 0;  // the avatar's number
};
