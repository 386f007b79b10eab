#pragma once
#include "app/bs.h"
#include "app/bsApplication.h"
#include "engine/ui/Sprite.h"
#include "game/battle/Duel_test.h"
#include "game/battle/hud/BattleUI.h"
#include "gvg/CGvG.h"

// A duel whose buttons and gauges are looked at.
struct Hud : Duel {
  Hud(int blue, int red) : Duel(blue, red) {
    for (btl::SBattleAvatar& one : fighters) one.param.config.resset_id = static_cast<int>(one.id() % 11);
  }

  // Changes the battle and what is shown of it.
  void edit(const std::function<void(btl::SBattleContext&)>& change) {
    const auto battle = std::make_unique<btl::SBattleContext>(slot(0));
    change(*battle);
    if (!btl::CGvG::battleSetBattleContext(*battle)) fail("the engine won't have that battle");
    btl::CGvG::battleCopy(1, 0);
    rest();
  }
  void edit(Id id, const std::function<void(btl::SBattleParam&)>& change) {
    edit([&](btl::SBattleContext& battle) { change(battle.find(id)->param); });
  }
  static void afflict(btl::SBattleParam& fighter, int effect, int untilTurn = 0) {
    fighter.effects.m_effects.at(fighter.effects.m_nSize++) = {.m_eEffectID = effect,
                                                               .m_param = {10, untilTurn}};
  }

  void rest() { frames(10); }  // as long as any menu takes
  void tapAndRest(std::string_view path) { tap(path), rest(); }
  void see(const std::string& name) { look("battle/hud_" + name); }

  bool shows(std::string_view path) const {
    const auto object = find(path);
    return object->isActiveInTree() && object->getInChildren<Widget>()->finalAlpha() > 0.05f;
  }
  std::string sprite(std::string_view path) const { return find(path)->get<Sprite>()->spriteName(); }

  // No handler is left that would take it.
  bool isBackKeyFree() {
    bool isFree = false;
    bs::App->PushViewMoveBack([&] { isFree = true; });  // it lies below every handler
    back(), frames(2);
    bs::App->PopViewMoveBack();
    return isFree;
  }

  using Given = std::tuple<Id, Command, Id>;  // by whom, what, at whom
  static std::vector<Given> given() {
    std::vector<Given> all;
    for (const auto& command : slot(0).commands())
      all.emplace_back(command.avatar_id, command.cmd_id, command.tgt);
    return all;
  }
};
