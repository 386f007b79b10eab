#pragma once
#include <map>

#include "engine/draw/Texture.h"
#include "game/battle/core/scene/InGame.h"

namespace btl {

class BattleUIGrid;
class UIStackIcon;

// The row of the commands that wait, in the order in which they will be carried out: an icon for each, empty
// ones for the turns between them, and roofs that count the turns. It also keeps everybody's face.
//
//   portrait->setTexture(InGame::StackManager->GetFaceTextureBig(avatarID));
//   InGame::StackManager->SetTurnRoofMarker(2, 4, -1);  // where the skills on offer would land
class BattleStackManager : public Component {
 public:
  static constexpr int MAX_ROOF_TURN = 100, START_EMPTY_NID = 10000;

  void Init();
  void BattleInit() { EmptyStack_ForceRemove(); }  // before a next wave

  // ---- what the battle says
  void OnAddCommand(const ICmd& cmd, bool useEffect);
  void OnRemoveCommand(const ICmd& cmd, ECommandRemoveReason reason);  // only its owner and id are filled in
  void OnCommandChange(const ICmd& cmd, ECommandChangeReason reason);
  void OnSwapCommand(int id1, int id2, ECommandChangeReason reason);
  void OnUpdateTurn();
  void OnUpdateCommand() { areMarksStale_ = true; }
  void sync();  // brings a row that is out of step back to what the battle shows
  void EmptyStack_Add();
  void EmptyStack_ForceRemove();

  void Debug_AddEmptyIcon();  // for the next turn, unless that has an icon

  // ---- what the player is choosing
  void OnUpdateActiveAvatar();
  void SetChoiceMark();
  void SetTurnRoofMarker(int t0, int t1, int t2);  // in so many turns; below 0: none

  // ---- faces. A fighter has both from the moment that it has its body; before that they are nothing.
  void CreateFaceTextureOne(std::int64_t avatarID);
  TexturePtr GetFaceTexture(std::int64_t avatarID) const { return facesOf(avatarID).small; }
  TexturePtr GetFaceTextureBig(std::int64_t avatarID) const { return facesOf(avatarID).large; }

  // ---- questions. A command counts while its icon is still in flight.
  int GetStackCount() const;
  bool ThereIsCommand(std::int64_t avatarID) const { return bool(iconOf(avatarID)); }
  bool CheckAvatarStack(std::int64_t avatarID);  // the same, and takes off the choice marks up to its icon
  // Of its command. Without one 1000 for the operated fighter, 10000 for a fallen one, else -1.
  int GetTriggerTurn(std::int64_t avatarID) const;
  bool IsResting() const { return arriving_ == 0 && !isRowStale_; }

  void update() override;

 private:
  using Icon = Ref<UIStackIcon>;
  struct Faces {
    TexturePtr small, large;
  };
  struct Marker {
    int turns = -1;
    Ref<SceneObject> object;
  };

  Faces facesOf(std::int64_t avatarID) const;
  Icon iconOf(std::int64_t avatarID) const;
  Icon find(int id) const;

  Task<> AddCommandIE(Icon icon, bool useEffect);
  Task<> SwapIconCmd(Icon first, Icon second);
  void RemoveCommand(int id);
  void tellGauge(std::int64_t avatarID) const;
  void removeWhere(const std::function<bool(const UIStackIcon&)>& isGone);
  void addEmptyIcon(int turn);
  void EmptyStack_Remove();
  void rearrange();

  void GridReposition();
  void UpdateIconState(const std::vector<Icon>& row);
  void UpdateTurnRoofMarkerPosition(Marker& marker, const std::vector<Icon>& row);

  Ref<BattleUIGrid> grid;
  std::map<int, Icon> stacks;  // by the id of their command; also the empty ones, and those in flight
  std::map<std::int64_t, Faces> faces_;
  std::array<Marker, 3> turn_roof_marker;
  std::int64_t lastActiveUserID = -1;
  int arriving_ = 0;
  // Hundreds of a log's entries may be replayed in a frame, so both are brought up to date once after them.
  bool isRowStale_ = false, areMarksStale_ = false;
};

}  // namespace btl
