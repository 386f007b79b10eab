/*
 * Gathers the cameras, nodes and templates of the battle's scene in one component, so that other
 * code can reach them by member. wake() finds the cameras and has to come first, because the
 * search for HUD nodes starts at the GUI camera's object. LoadResource() then finds the nodes,
 * fills the templates over several frames and makes the first copies.
 */
#include "game/battle/core/scene/BattleVariables.h"

#include "engine/content/Parts.h"
#include "engine/scene/World.h"
#include "engine/ui/Camera.h"
#include "game/battle/core/scene/BattleResource.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/BattleUI.h"
#include "game/battle/hud/touch/CharacterTouch.h"
#include "tables/ids/ShortNames.h"

namespace btl {

void BattleVariables::wake() {
  const auto camera = [](const char* path) { return World::get().find(path)->get<Camera>(); };
  spriteAnimCamera = camera("camera_ssp_stage");
  guiCamera = camera("/_gui2D/_cam2D");
  bgCamera = camera("camera_bg");
  camera_ssp_front = camera("/_exe/camera_ssp_front");
}

Task<> BattleVariables::LoadResource() {
  // Done before the first wait, so the nodes are set while the templates are still loading.
  findNodes();
  co_await loadTemplates();
  chara_select_target = BattleResource::LoadPrefab(Resource::chara_select_target, true);
  // Without the template `pause` stays absent; otherwise the copy hangs under the GUI camera.
  if (const Template banner = BattleResource::LoadTemplate(Resource::pause))
    pause = banner->clone(guiCamera->object(), false);
  // Comes after the nodes and templates have been filled in.
  InGame::UI->charaTouch->Load();
  // The marked resources come last, and those already kept by the steps above aren't loaded again.
  co_await BattleResource::Preload();
}

Task<> BattleVariables::loadTemplates() {
  // One list serves both to load and to assign: each id points to the member that receives its
  // template. The ids must differ, as the map would drop a second entry with the same id and its
  // member would stay empty.
  const std::map<std::uint32_t, Template*> wanted{{Resource::new_stack, &stackIconPrefab},
                                                  {Resource::charaHP_L, &charaHP_L},
                                                  {Resource::charaHP_R, &charaHP_R},
                                                  {Resource::ability_view_arms2, &abilityViewArms},
                                                  {Resource::ability_view_skill, &abilityViewSkill},
                                                  {Resource::ability_view_card, &abilityViewCard},
                                                  {Resource::unit_detail, &unitDetail},
                                                  {Resource::new_turn_roof, &stack_turn_roof},
                                                  {Resource::buff_label, &buff_label},
                                                  {Resource::switch_front, &switchFront},
                                                  {Resource::switch_back, &switchBack},
                                                  {Resource::guildinfo_ally, &guildinfo[0]},
                                                  {Resource::guildinfo_enemy, &guildinfo[1]},
                                                  {Resource::ingame_avatar_status, &avatarDetail},
                                                  {Resource::turn_roof_marker, &turn_roof_marker},
                                                  {Resource::target_select, &target_select}};
  std::vector<std::uint32_t> ids;
  for (const auto& [id, member] : wanted) ids.push_back(id);
  // Loading them together first spreads the work over frames. The loop below then finds each id in
  // the kept templates and doesn't load anything itself; one that is missing comes back as null.
  co_await BattleResource::Preload(std::move(ids));
  for (const auto& [id, member] : wanted) *member = BattleResource::LoadTemplate(id);
}

// Each path is relative to a node found earlier, so the parents must be set before their children:
// the view, the GUI root, then btlCmn, btlSingle and btlGvG with their anchors.
void BattleVariables::findNodes() {
  spriteAnimView = object()->find("View");
  sspEffectParent = spriteAnimView->find("effect");
  sspDoubleParent = spriteAnimView->find("double");
  sspFrontEffectParent = spriteAnimView->find("effect_ssp_front");
  cursolsParent = spriteAnimView->find("cursols");

  const Node gui = guiCamera->object();
  gaugeParent = gui->find("gauge");
  guiEffectParent = gui->find("effect");
  stackEffectParent = gui->find("stack_effect");
  tmpGUIPlace = gui->find("place/tmp");
  charaCollisionParent = gui->find("chara_collision");
  dialogBackground = gui->find("dialog_background");

  btlCmn = gui->find("btl_cmn_new");
  btlCmnTop = btlCmn->find("top_anchor");
  uiturn = btlCmnTop->find("turn_direction2");
  autoButton = btlCmnTop->find("auto_direction");
  menuButton = btlCmnTop->find("menu_direction");
  btlCmnBot = btlCmn->find("bot_anchor");
  stackIconGrid = btlCmnBot->find("commandline_direction/commandline");
  stackCount = btlCmnBot->find("stackcount");
  statusFooter = btlCmnBot->find("status_direction");
  skillMenu = btlCmnBot->find("skillwindow_direction");
  partyMenu = btlCmnBot->find("chara_direction");
  partyAuto = btlCmnBot->find("auto_select");
  partyAll = btlCmnBot->find("all_select");
  // The order is fixed by the member: index 0 is attack, 1 skill, 2 change and 3 card. The card
  // button is the one that hangs at the top anchor.
  commandButon = {btlCmnBot->find("attack_direction"), btlCmnBot->find("skill_direction"),
                  btlCmnBot->find("change_direction"), btlCmnTop->find("card_direction")};

  // The nodes of the single battle and those of the guild battle are both looked up, whichever
  // kind is being fought; just the ones below IsSingle() depend on it.
  btlSingle = gui->find("btl_single_new");
  btlPvPTop = btlSingle->find("pvp_top_anchor");
  singleTopInfo = btlSingle->find("top_anchor/info_direction");
  characterMenu = btlSingle->find("bot_anchor/chara_direction");

  btlGvG = gui->find("btl_gvg_new");
  // Right comes first, so index 0 is the right header and 1 the left.
  guildHeader = {btlGvG->find("top_anchor/guild_right"), btlGvG->find("top_anchor/guild_left")};
  tweet = btlGvG->find("top_anchor/guild_bbs");
  stateBack = btlGvG->find("top_anchor/state_back");
  stateBack->setActive(false);

  // The menu window and the chat button have a node in either layout, and the members get the one
  // in use. speedButton is set only for a single battle and stays absent otherwise.
  if (BattleData::IsSingle()) {
    speedButton = btlSingle->find("top_anchor/speed_direction");
    menuWindow = btlSingle->find("menu_btn");
    simpleChatButton = btlSingle->find("pvp_chat_btn");
    // A single battle against no other player hides its chat button.
    if (!BattleData::IsPvP()) simpleChatButton->setActive(false);
  } else {
    menuWindow = btlGvG->find("menu_btn");
    simpleChatButton = btlGvG->find("gvg_chat_btn");
  }
}

PART(BattleVariables);

}  // namespace btl
