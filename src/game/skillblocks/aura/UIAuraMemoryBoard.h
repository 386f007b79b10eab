#pragma once
#include "engine/ui/Sprite.h"
#include "entities/gdAuraMemory.h"
#include "game/skillblocks/shape/UISkillBlockMesh.h"
#include "ui/UIBase.h"

// An aura memory with its blocks. It works on a copy, in which it notes all that is set and taken off. Its
// frame is a `UI/aura_board`.
//
//   board->InitBoard(memory, {}, [](UISkillBlockMesh& mesh) { tellOf(mesh.Id()); }, {});
class UIAuraMemoryBoard : public UIBase {
 public:
  using OnBlock = std::function<void(UISkillBlockMesh& mesh)>;
  UIAuraMemoryBoard();

  static constexpr Color Grey{0.5f, 0.5f, 0.5f, 1};  // of a block that hasn't found its place

  // Without `onDragStart` a drag on a block moves the scroll view around the board.
  void InitBoard(gdAuraMemory memory, OnBlock onTap, OnBlock onLongTap, OnBlock onDragStart);
  // What the player doesn't own, what sticks out and what a later block covers is dropped from the copy.
  void Reload(gdAuraMemory memory);
  const gdAuraMemory& Memory() const { return _memory; }

  Ref<SceneObject> panel;  // its origin is the top left corner
  // One that is being dragged is among them.
  const std::vector<Ref<UISkillBlockMesh>>& Blocks() const { return blocks; }
  Ref<UISkillBlockMesh> AddBlock(const gdSkillBlock& block);  // on no cell yet
  bool AutoSet(const gdSkillBlock& block);                    // onto the first free place, if there is one

  // The block follows the finger. Dropped on another it goes back to where it was; dropped beside the board,
  // or with nowhere to go back to, it is taken off.
  void DragBegin(Ref<UISkillBlockMesh> mesh, std::function<void(bool stillOnBoard)> onFinish);

  void OnAwake() override;

 private:
  void SetBlock(UISkillBlockMesh& mesh, rules::BoardCell cell);
  void RemoveBlock(std::uint16_t skillblock_id);

  Get<Sprite> _frame, _line;
  std::vector<Ref<UISkillBlockMesh>> blocks;
  OnBlock _onTap, _onLongTap, _onDragStart;
  gdAuraMemory _memory;
  rules::AuraBoard _board;
};

// Has the server lay out a memory so. The player's data follow when it agrees.
Task<bool> SaveAuraMemory(gdAuraMemory memory);
