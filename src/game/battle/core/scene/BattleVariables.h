#pragma once
#include <array>

#include "engine/content/Resources.h"
#include "engine/scene/SceneObject.h"

class Camera;

namespace btl {

// The fixed places and templates of the battle's scene: `InGame::Variables->gaugeParent`. They are there once
// `LoadResource` has ended; what the scene lacks stays absent.
class BattleVariables : public Component {
 public:
  using Node = Ref<SceneObject>;

  static constexpr float LONGTAPTIME = 1;
  // Of a skill's frame in its cut-in, by its command type from 2 on.
  static constexpr std::array<Color, 7> attributeColors{{{1, 1, 0, 1},
                                                         {1, 0, 0, 1},
                                                         {0, 128 / 255.0f, 1, 1},
                                                         {156 / 255.0f, 0, 1, 1},
                                                         {1, 1, 0, 1},
                                                         {144 / 255.0f, 144 / 255.0f, 0, 1},
                                                         {1, 1, 1, 1}}};

  Ref<Camera> spriteAnimCamera, guiCamera, bgCamera, camera_ssp_front;

  // The stage
  Node spriteAnimView, sspEffectParent, sspDoubleParent, sspFrontEffectParent, cursolsParent;
  Node chara_select_target;
  Template target_select;

  // What lies between the stage and the HUD
  Node gaugeParent, guiEffectParent, stackEffectParent, tmpGUIPlace;
  Node charaCollisionParent, dialogBackground, pause;
  Template charaHP_L, charaHP_R, stackIconPrefab, stack_turn_roof, turn_roof_marker, buff_label;

  // The HUD
  Node btlCmn, btlCmnBot, btlCmnTop, btlSingle, btlGvG, btlPvPTop;
  Node uiturn, stackIconGrid, stackCount, singleTopInfo, statusFooter, tweet, stateBack;
  Node autoButton, menuButton, speedButton, simpleChatButton;
  Node menuWindow, skillMenu, characterMenu, partyMenu, partyAuto, partyAll;
  std::array<Node, 2> guildHeader;   // right, left
  std::array<Node, 4> commandButon;  // attack, skill, change, card
  Template abilityViewArms, abilityViewSkill, abilityViewCard, unitDetail, avatarDetail;
  Template switchFront, switchBack;
  std::array<Template, 2> guildinfo;  // friends, foes

  Task<> LoadResource();

  void wake() override;  // finds the cameras

 private:
  Task<> loadTemplates();
  void findNodes();
};

}  // namespace btl
