/*
 * Turns a block's shape into one mesh with a textured square for each cell. `InitBlock` sets the
 * shape, the pitch and the size, which `FillSlot`, the grid conversions and the touch test all
 * read, so a build has to come before them. The avatar for the usability check must be set before
 * the build as well, since it decides which part of the texture is used.
 */
#include "game/skillblocks/shape/UISkillBlockMesh.h"

#include "app/ClassWide.h"
#include "data/gdUserDataAvatar.h"
#include "engine/content/Resources.h"
#include "engine/touch/TouchArea.h"
#include "game/Screens.h"
#include "ui/view/cmnUIManager.h"
#include "ui/widgets/UICommonButton_DragStart.h"

namespace {

// The texture has a tile for each kind of block, large and small, and in it a cell for each of the sixteen
// ways to have neighbours. Its upper half has them all again for blocks that can't be used.
constexpr float TexSize = 2048, OnePatternPixel = 192;

TexturePtr& triedBlockTexture = ClassWide::ofGame<TexturePtr>();

// The column and row of a tile, from the bottom left.
Vec2 blockPatternOf(const Table::M_SkillBlockRow& block, bool isLarge) {
  using Type = Table::eM_SkillBlockBlockType;
  using Command = Table::eID_CommandType;
  // Large and small tiles lie in neighbouring rows, and the second group of kinds sits two rows
  // higher. The block's type is tested before its command, so a small passive block gets {1, 3}
  // whatever its command is.
  const float row = isLarge ? 0 : 1;
  if (block.type == Type::eBlockType_SystemFrameExp || block.type == Type::eBlockType_SystemFunc)
    return {2, row + 2};
  if (block.type == Type::eBlockType_Passive) return {1, row + 2};
  switch (block.cmd_type) {
    case Command::eSkillRecover:
      return {1, row};
    case Command::eSkillSupport:
      return {2, row};
    case Command::eSkillCommand:
      return {3, row};
    case Command::eSkillSpecial:
      return {0, row + 2};
    default:
      return {0, row};
  }
}

Vec2 blockGridPoint(int x, int y) { return {static_cast<float>(x), static_cast<float>(y)}; }

std::vector<int> trianglesOfCells(const std::vector<Vertex>& corners) {
  std::vector<int> indices;
  // Each cell has four corners of its own and becomes two triangles. The second cell, with `first`
  // at 4, gives 4, 5, 6 and 4, 6, 7.
  for (int first = 0; first < std::ssize(corners); first += 4)
    for (const int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(first + corner);
  return indices;
}

}  // namespace

Ref<UISkillBlockMesh> UISkillBlockMesh::Create(Ref<SceneObject> parent, int depth) {
  const auto object = SceneObject::create("block_mesh", parent);
  object->setLayer(parent->layer());
  const auto mesh = object->add<UISkillBlockMesh>();
  mesh->setDepth(depth);
  return mesh;
}

void UISkillBlockMesh::InitBlock_Large(const gdSkillBlock& block) { InitBlock(block.Master(), true); }
void UISkillBlockMesh::InitBlock_Small(const gdSkillBlock& block) { InitBlock(block.Master(), false); }
void UISkillBlockMesh::FillSlot(Vec2 slot) {
  // Shapes are measured as at least 2.5 cells, so that tiny ones don't become huge. A single small
  // cell is 12 wide but counts as 30: in a slot of 92 it is scaled by about 3.1 instead of 7.7.
  // The smaller of the two ratios keeps the proportions.
  const float least = 2.5f * pitch_;
  object()->setScale(std::min(slot.x / std::max(width(), least), slot.y / std::max(height(), least)));
}

void UISkillBlockMesh::SetDisableChecker(const gdAvatar* avatar) {
  // Keeps the number, not the pointer; the avatar is looked up again at each build.
  checker_ = avatar ? avatar->avatar_no : 0;
}

void UISkillBlockMesh::InitBlock(const Table::M_SkillBlockRow* block, bool isLarge) {
  id_ = block ? block->skillblock_id : 0;
  shape_ = rules::BlockShape(block ? gdTable::Instance()->SkillBlockShape.Item(block->skill_block_shape_id)
                                   : nullptr);
  pitch_ = isLarge ? OneBlockPixel : 12;
  setSize(blockGridPoint(shape_.width(), shape_.height()) * pitch_);
  // A texture that is already set stays through later builds.
  if (!texture())
    setTexture(triedBlockTexture ? triedBlockTexture
                                 : cmnUtilities::CreateResource(Resource::ui_tex_skillblock));

  Vec2 tile = block ? blockPatternOf(*block, isLarge) * OnePatternPixel : Vec2();
  if (const gdAvatar* avatar = gdUserData::Avatar().GetAvatar(checker_))
    if (!gdSkillBlock::IsEnable(*avatar, block)) tile.y += TexSize / 2;

  const float edge = isLarge ? OneBlockPixel : 10;
  std::vector<Vertex> vertices;
  for (const auto [x, y] : shape_.cells()) {
    // The grid counts downwards and the mesh upwards, hence `-y`. For a large shape of 3 x 2
    // cells, 144 x 96 in size, the first cell's middle is at (-48, 24) and the next column's at
    // (0, 24).
    const Vec2 middle = Vec2{pitch_ - width(), height() - pitch_} / 2 + blockGridPoint(x, -y) * pitch_;
    // The column adds 1 for a neighbour on the left and 2 for one on the right; the row does the
    // same for above and below. The middle cell of a plain row of three gets {3, 0}, which is 144
    // pixels into the tile.
    const Vec2 form = blockGridPoint(shape_.has(x - 1, y) + 2 * shape_.has(x + 1, y),
                                     shape_.has(x, y - 1) + 2 * shape_.has(x, y + 1));
    // Half a pixel of each edge is left out, or the forms beside it would shine through at the joints.
    for (const Vec2 corner : {Vec2{0, 0}, {0, 1}, {1, 1}, {1, 0}})
      vertices.push_back(
          {middle + (corner - Vec2{0.5f, 0.5f}) * edge,
           (tile + form * OneBlockPixel + Vec2{0.5f, 0.5f} + corner * (OneBlockPixel - 1)) / TexSize,
           {}});
  }
  setShape(vertices, trianglesOfCells(vertices));
}

// Gives the middle of the block when its top left corner is on the cell. A large shape of 2 x 1
// cells on {1, 2} stands at (96, -120).
Vec2 UISkillBlockMesh::GridToPos(rules::BoardCell cell) const {
  return (blockGridPoint(cell.x, cell.y) * pitch_ + size() / 2) * Vec2{1, -1};
}

Vec2 UISkillBlockMesh::PosToGrid(Vec2 position) const {
  // The exact inverse, without rounding: a position between cells gives fractions, which the
  // caller has to round.
  return (position * Vec2{1, -1} - size() / 2) / pitch_;
}

void UISkillBlockMesh::SetButtonEvent(std::function<void()> tap, std::function<void()> longtap,
                                      std::function<void()> dragstart) {
  const auto button = object()->getOrAdd<UICommonButton_DragStart>();
  button->SetButtonSe(-1);
  button->SetCallback(std::move(tap));
  button->SetCallbackLongTap(std::move(longtap));
  if (dragstart)
    button->SetCallbackDragStart([dragstart](Vec2) {
      dragstart();
      return true;
    });
  button->button()->dragThreshold = 64;
  // Reads shape and size at the time of the touch, so a later build needs no new call.
  object()->getOrAdd<TouchArea>()->shape = [this](Vec2 point) {
    const Vec2 cell = (point * Vec2{1, -1} + size() / 2) / pitch_;
    // Rounds down with `floor`, because a plain cast would turn -0.4 into 0 and let a point just
    // outside count as the first column or row.
    return shape_.has(static_cast<int>(std::floor(cell.x)), static_cast<int>(std::floor(cell.y)));
  };
}

void UISkillBlockMesh::Shining() {
  gsSound::PlaySE(SE::SE_PARTS_SET);
  run(flash());
}

void UISkillBlockMesh::Debug_TexChange() {
  triedBlockTexture = Resources::get().texture("skillblock_mesh2");
  // If the texture is missing, meshes made later fall back to the usual one and those already
  // drawn keep theirs.
  if (!triedBlockTexture) return;
  for (const auto& mesh : cmnUIManager::Gui2d()->getAllInChildren<UISkillBlockMesh>())
    mesh->setTexture(triedBlockTexture);
}

Task<> UISkillBlockMesh::flash() {
  // A second mesh with the same corners but without a texture lies one depth above this one and is
  // destroyed at the end.
  const auto white = Create(object(), depth() + 1);
  white->setShape(vertices(), trianglesOfCells(vertices()));
  constexpr float length = 0.5f;
  for (float elapsed = 0; elapsed < length; elapsed += Clock::get().frameTime()) {
    // Rises from 0 to 1 and falls back over half a second: 0.5 after 0.125 s, 1 after 0.25 s.
    white->setColor(Color().faded(1 - std::abs(2 * elapsed / length - 1)));
    co_await nextFrame();
  }
  white->object()->destroy();
}
