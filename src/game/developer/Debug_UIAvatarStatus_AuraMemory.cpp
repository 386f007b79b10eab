// For developers: shows the board of the avatar in the status window. No layout that is shipped names it.
//
//   <object name="board"><panel/><Debug_UIAvatarStatus_AuraMemory/></object>
#include "engine/ui/Panel.h"
#include "game/avatars/status/UIAvatarStatus.h"
#include "game/skillblocks/aura/UIAuraMemoryBoard.h"
#include "game/skillblocks/blocks/BlockFacts.h"
#include "game/skillblocks/blocks/UISkillBlockPopup.h"

namespace {

struct Debug_UIAvatarStatus_AuraMemory : UIBase {
  Ref<UIAuraMemoryBoard> board;
  Ref<UIAvatarStatus> status;

  // The window may get its part after this one has woken.
  void OnStart() override {
    const auto panel = object()->getOrAdd<Panel>();
    panel->setDepth(panel->depth() + 2);
    board = object()->add<UIAuraMemoryBoard>();
    status = object()->getInParents<UIAvatarStatus>();
    status->memoryChanged.subscribe(this, [this] { ChangeMemory(); });
    ChangeMemory();
  }

  void ChangeMemory() {
    const auto tell = [](UISkillBlockMesh& mesh) { UISkillBlockPopup::Open(*BlockFacts::Owned(mesh.Id())); };
    board->InitBoard(status->Memory() ? *status->Memory() : gdAuraMemory(), tell, {}, {});
  }
};
PART(Debug_UIAvatarStatus_AuraMemory);

}  // namespace
