/*
 * Shows an aura memory as draggable blocks and keeps three things in step: the meshes in blocks,
 * the places in _memory and the covered cells in _board. Reload builds all three anew, AddBlock
 * makes a mesh that has no cell yet, and SetBlock and RemoveBlock are where places are entered and
 * withdrawn. A drag leaves the old place noted until the drop, which then sets the block, puts it
 * back or removes it. SaveAuraMemory is apart from this and sends a copy to the server.
 */
#include "game/skillblocks/aura/UIAuraMemoryBoard.h"

#include "data/gdUserDataAvatar.h"
#include "data/gdUserGeneral.h"
#include "engine/ui/Panel.h"
#include "game/Screens.h"
#include "protocol/Avatar.h"
#include "ui/widgets/UISkillBlockDragging.h"

UIAuraMemoryBoard::UIAuraMemoryBoard() {
  _frame.bind(this, "memory_dodai", ifThere);
  _line.bind(this, "memory_dodai/line", ifThere);
}

// The blocks have a panel of their own, so that one that is dragged passes over the list.
void UIAuraMemoryBoard::OnAwake() {
  panel = SceneObject::create("Panel", object());
  panel->setLayer(object()->layer());
  panel->add<Panel>()->setDepth(object()->getInParents<Panel>()->depth() + 3);
}

void UIAuraMemoryBoard::InitBoard(gdAuraMemory memory, OnBlock onTap, OnBlock onLongTap,
                                  OnBlock onDragStart) {
  // The handlers have to be there before Reload, because AddBlock copies them into each mesh it
  // makes.
  _onTap = std::move(onTap);
  _onLongTap = std::move(onLongTap);
  _onDragStart = std::move(onDragStart);
  Reload(std::move(memory));
}

void UIAuraMemoryBoard::Reload(gdAuraMemory memory) {
  // The list is emptied first, so no destroyed mesh is left in it.
  for (const auto& mesh : std::exchange(blocks, {})) mesh->object()->destroy();
  // Only the numbers are taken over; SetBlock enters the places again one by one, so what gets
  // dropped on the way is missing from the copy.
  _memory = {memory.avatar_no, memory.am_no, {}};
  const auto width = gdUserData::General().AuraMemoryW(), height = gdUserData::General().AuraMemoryH();
  _board = {width, height};

  const Vec2 size =
      Vec2{static_cast<float>(width), static_cast<float>(height)} * UISkillBlockMesh::OneBlockPixel;
  _frame->setSize(size + Vec2{16, 18});
  _line->setSize(size);
  // From the frame's middle to its top left corner: a board of 240 by 240 pixels has it 120 to the
  // left and 120 up.
  panel->setPosition(_frame->object()->position().xy() + size * Vec2{-0.5f, 0.5f});
  for (const gdSkillBlockPosition& position : memory.contents)
    if (const gdSkillBlock* block = position.skillblock(gdUserData::Belongings()))
      SetBlock(*AddBlock(*block), {position.pos_x, position.pos_y});
}

Ref<UISkillBlockMesh> UIAuraMemoryBoard::AddBlock(const gdSkillBlock& block) {
  const auto mesh = UISkillBlockMesh::Create(panel, 0);
  mesh->object()->setName("block_" + std::to_string(block.skillblock_id));
  mesh->SetDisableChecker(gdUserData::Avatar().GetAvatar(_memory.avatar_no));
  mesh->InitBlock_Large(block);
  // A missing handler stays an empty function instead of one that does nothing, so the mesh can
  // tell that nobody wants the event.
  const auto told = [mesh](const OnBlock& handler) -> std::function<void()> {
    if (!handler) return {};
    return [mesh, handler] { handler(*mesh); };
  };
  mesh->SetButtonEvent(told(_onTap), told(_onLongTap), told(_onDragStart));
  return blocks.emplace_back(mesh);
}

// The block must already be in blocks and is noted in _memory before _board.set, since set may
// name this very block as displaced when it sticks out, and RemoveBlock then has to find it.
void UIAuraMemoryBoard::SetBlock(UISkillBlockMesh& mesh, rules::BoardCell cell) {
  mesh.object()->setPosition(mesh.GridToPos(cell));
  _memory.AddSkillBlock(mesh.Id(), static_cast<std::uint8_t>(cell.x), static_cast<std::uint8_t>(cell.y));
  for (const std::uint16_t displaced : _board.set(mesh.Id(), mesh.Shape(), cell)) RemoveBlock(displaced);
}

// A mesh with this id must be in blocks, as the search result is used unchecked. The block needn't
// have been set on a cell.
void UIAuraMemoryBoard::RemoveBlock(std::uint16_t skillblock_id) {
  _board.remove(skillblock_id);
  _memory.RemoveSkillBlock(skillblock_id);
  const auto mesh = std::ranges::find(blocks, skillblock_id, [](auto& one) { return one->Id(); });
  (*mesh)->object()->destroy();
  blocks.erase(mesh);
}

// The place is sought first, so no mesh is made for a block that finds none.
bool UIAuraMemoryBoard::AutoSet(const gdSkillBlock& block) {
  const auto cell = _board.firstFit(rules::BlockShape(block.Shape()));
  if (cell) SetBlock(*AddBlock(block), *cell);
  return cell.has_value();
}

void UIAuraMemoryBoard::DragBegin(Ref<UISkillBlockMesh> mesh, std::function<void(bool)> onFinish) {
  const auto drag = mesh->object()->add<UISkillBlockDragging>();
  // The finger marks the block's middle; the grid position that follows from it is rounded to the
  // nearest cell, 2.8 to 3.
  const auto target = [=, this] {
    const Vec2 grid = mesh->PosToGrid(drag->FingerIn(*panel));
    return rules::BoardCell{static_cast<int>(std::lrint(grid.x)), static_cast<int>(std::lrint(grid.y))};
  };
  const auto follow = [=, this](Vec2) {
    const rules::BoardCell cell = target();
    // Inside the board the block snaps to its cell even when it is grey because another lies
    // there; outside it stays at the finger.
    mesh->object()->setPosition(_board.isInner(mesh->Shape(), cell) ? mesh->GridToPos(cell)
                                                                    : drag->FingerIn(*panel));
    mesh->setColor(_board.fits(mesh->Id(), mesh->Shape(), cell) ? Color() : Grey);
  };
  const auto drop = [=, this](Vec2) {
    mesh->setDepth(mesh->depth() - 2);
    mesh->setColor({});
    const rules::BoardCell cell = target();
    const auto before = std::ranges::find(_memory.contents, mesh->Id(), &gdSkillBlockPosition::skillblock_id);
    if (_board.fits(mesh->Id(), mesh->Shape(), cell))
      SetBlock(*mesh, cell);
    else if (_board.isInner(mesh->Shape(), cell) && before != _memory.contents.end())
      SetBlock(*mesh, {before->pos_x, before->pos_y});
    else
      RemoveBlock(mesh->Id());
    // After RemoveBlock the object is gone and the reference is empty, which is how the caller
    // learns of it.
    onFinish(bool(mesh));
  };
  mesh->setDepth(mesh->depth() + 2);  // also over the flash of one that was just set
  drag->Init(follow, follow, drop);
}

// The memory is taken by value, so that edits made while the server is being asked don't touch it.
Task<bool> SaveAuraMemory(gdAuraMemory memory) {
  bsNetReqAmEdit request{
      static_cast<std::uint8_t>(memory.avatar_no), static_cast<std::uint8_t>(memory.am_no), {}};
  for (const auto& [id, x, y] : memory.contents) request.position.push_back({id, x, y});
  co_return bool(co_await netSeqAmEdit::Ask(request));
}
