// One fighter as it is now, with all that lasts on it.
#include "engine/layout/Grid.h"
#include "engine/layout/UIScrollViewEx.h"
#include "game/battle/hud/windows/Windows.h"
#include "ui/common/cmnUIUtility.h"

namespace btl {
namespace {

using namespace UIAvatarUtility;
using Lines = std::vector<std::string>;

Lines valuesOf(const CAvatarBuffer& buffer) {
  Lines lines;
  for (const auto& updown : buffer.updowns) lines.push_back(updown.description());
  return lines;
}

// States without a label are left out. A remain of -1 means that the state doesn't run out; a
// remain of 3 gives the label followed by (残り3ターン). The changes follow after all the states.
Lines statesOf(const CAvatarBuffer& buffer) {
  Lines lines;
  for (const auto& bad : buffer.status)
    if (const std::string label = bad.label(); !label.empty())
      lines.push_back(label + (bad.remain == -1 ? "（永続）" : formatText("(残り{0}ターン)", bad.remain)));
  for (const auto& change : buffer.change) lines.push_back(change.description());
  return lines;
}

// A row for each line, made anew only when they have changed.
struct EffectList : Component {
  // No lines at all become a single empty one. As shown starts without any, even the first call
  // for a fighter free of effects differs from it and builds its blank row, and later calls then
  // compare equal.
  void show(Lines lines) {
    if (lines.empty()) lines.emplace_back();
    // This runs at each update, so the comparison spares the rebuilding. While the row's template
    // is missing, shown isn't touched, and the next update tries again.
    if (lines == shown || !InGame::Variables->buff_label) return;
    shown = std::move(lines);
    const auto grid = object()->get<Grid>();
    cmnUIUtility::ClearGrid(grid);
    for (const std::string& line : shown) {
      const auto row = InGame::Variables->buff_label->clone(object());
      // The window was given its layer when it opened; rows cloned afterwards have to be given it
      // one by one.
      row->setLayerOfTree(object()->layer());
      row->getInChildren<Label>()->setText(line);
    }
    // The grid has to place the rows before the scroll view can measure them.
    grid->reposition();
    object()->getInParents<UIScrollViewEx>()->updatePosition();
  }

  Lines shown;
};

class BattleUIUnitDetail : public BattleWindow {
 public:
  // Serves both the opening and each step to a neighbour. OnUpdate is called directly so that the
  // lists hold the new fighter's rows before the scroll position is reset.
  void InitializeAvatarInfo(std::int64_t id) {
    avatarID = id;
    const CBattleAvatarInfo& avatar = InGame::CM->GetAvatar(id);
    labelName->setText(avatar.name);
    showNumber(labelLevel, GetAvatarParamLevel(avatar.level));
    face->setTexture(InGame::StackManager->GetFaceTextureBig(id));
    moreinfo_btn->setEnabled(avatar.isAlly() || CBattleProxy::isSystemRelease_Detail());
    OnUpdate();
    list->resetPosition();
  }

  void OnAwake() override {
    OnTap("next_btn", [this] { step(1); });
    OnTap("prev_btn", [this] { step(-1); });
    moreinfo_btn->SetCallback([this] {
      // Set before Close, because OnClosed reads it to choose which window comes next.
      leadsToStatus = true;
      Close();
    });
  }

  // Effects also end, and turns pass, without any action that could tell of it.
  void OnUpdate() override {
    const CBattleAvatarInfo& avatar = InGame::CM->GetAvatar(avatarID);
    showNumber(labelHP, GetAvatarParamHP(avatar.hp));
    showNumber(labelMaxHP, GetAvatarParamHP(avatar.max_hp));
    showNumber(labelAura, GetAvatarParamMOP(avatar.aura));
    showNumber(labelMaxAura, GetAvatarParamMOP(avatar.max_aura));
    bufGrid->show(valuesOf(avatar.buffer));
    debufGrid->show(statesOf(avatar.buffer));
  }

 private:
  // Round the front row; from the rear to its first or last.
  void step(int by) {
    const auto front = InGame::CM->GetFrontAvatarIDs(InGame::CM->GetAvatar(avatarID).teamID);
    if (front.empty()) return;
    // Adding count keeps the remainder from going negative: with three in front, a step of -1 from
    // index 0 gives (0 - 1 + 3) % 3 = 2, the last. A fighter who isn't in front is found at count,
    // which selects the ends instead.
    const auto count = std::ssize(front), at = std::ranges::find(front, avatarID) - front.begin();
    InitializeAvatarInfo(at < count ? front[(at + by + count) % count]
                         : by > 0   ? front.front()
                                    : front.back());
  }

  // Leaving for the status window puts this one on the stack, and closing that window pops it
  // again. OpenUnitStatusDialog notes avatarID as it opens, so the way back leads to the fighter
  // shown last, even if the player had stepped on from the first.
  void OnClosed() override {
    if (!leadsToStatus) return InGame::Dialog->PopBeforeDialog();
    InGame::Dialog->PushBeforeDialog(BattleDialog::BeforeDialog::UnitDetail);
    InGame::Dialog->OpenUnitStatusDialog(avatarID);
  }

  Get<Label> labelName{this, "unit_name"};
  Get<Label> labelLevel{this, "level_value"};
  Get<Label> labelHP{this, "hp_value"};
  Get<Label> labelMaxHP{this, "maxhp_value"};
  Get<Label> labelAura{this, "aura_value"};
  Get<Label> labelMaxAura{this, "maxaura_value"};
  Get<Picture> face{this, "face"};
  Add<UICommonButton> moreinfo_btn{this, "moreinfo_btn"};
  Get<UIScrollViewEx> list{this, "list"};
  Add<EffectList> bufGrid{this, "list/buff_grid"};
  Add<EffectList> debufGrid{this, "list/debuff_grid"};
  std::int64_t avatarID = 0;
  bool leadsToStatus = false;
};

}  // namespace

void BattleDialog::OpenUnitDetail(std::int64_t avatarID) {
  // PopBeforeDialog reopens the window from this id.
  lastAvatarID = avatarID;
  if (const auto window = BattleWindow::Open<BattleUIUnitDetail>({InGame::Variables->unitDetail}))
    window->InitializeAvatarInfo(avatarID);
}

}  // namespace btl
