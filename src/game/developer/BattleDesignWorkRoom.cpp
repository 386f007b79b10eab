// `./run --design-room`: two fighters on the battle's stage, to try out figures, effects, cut-ins and
// backgrounds. They stand in a battle of their own, which never takes a turn.
#include "app/gsDebug.h"
#include "assets/bundles/Packed.h"
#include "assets/bundles/gdResource.h"
#include "assets/sound/bsAudioManager.h"
#include "engine/layout/Grid.h"
#include "engine/layout/UIScrollViewEx.h"
#include "engine/touch/Input.h"
#include "engine/ui/Camera.h"
#include "game/Screens.h"
#include "game/battle/core/facade/CommandLock.h"
#include "game/battle/core/prepare/BattlePrepare.h"
#include "game/battle/core/proxy/CBattleProxy_Single.h"
#include "game/battle/core/scene/BattleResource.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/BattleUI.h"
#include "game/battle/hud/gauges/UIAvatarGauge.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "game/battle/stage/effects/BattleEffect.h"
#include "game/battle/stage/stack/BattleStackManager.h"
#include "game/battle/stage/staging/BattleCutin.h"
#include "game/developer/TweenTweaker.h"
#include "gvg/formats/MasterFile.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_Resource.h"
#include "tables/rows/M_SkillBlock.h"
#include "tables/rows/M_SpCard.h"
#include "tables/rows/M_Unit.h"
#include "ui/widgets/UITweenManager.h"

namespace btl {
namespace {

// These index sides and serve as team ids, and idOf adds one for the avatar id, so the right
// fighter is avatar 1 and the left one avatar 2. The other side is 1 - side, which needs them to
// stay 0 and 1.
constexpr int right = 0, left = 1;
constexpr int mission = 1, wave = 17;  // the developers'

// Of these only playerIsLeft changes while the room is open; OnButtonSideChange flips it.
struct BattleDesignParameter {
  bool useLocalResource = true;
  int defaultEquip = 2, head_id = 8, body_id = 6;
  bool createHpBar = false;  // for units
  float speed = 1.2f;
  bool playerIsLeft = true;
};

const gdTable& tables() { return *gdTable::Instance(); }

// A missing row is logged and comes back as null, so the caller has to test the result.
template <class Rows>
const typename Rows::Param* rowOf(const Rows& rows, int id) {
  const auto* row = rows.Item(id);
  if (!row)
    Log::warning(formatText("the design room finds no {0} {1}", std::string(Rows::Param::record().name), id));
  return row;
}

// ---- what can be chosen

struct Entry {
  std::string name;
  int value = 0;
};
using Entries = std::vector<Entry>;

enum class Shelf { Particle, GUI, SSP, Map };

// An effect's kind is told by what it is made of.
std::optional<Shelf> shelfOf(const Table::M_ResourceRow& row) {
  // One comparison checks both ends, because the difference is unsigned: an id below first wraps
  // round to a huge number and fails as well. within(190'000, 1000) takes 190000 to 190999.
  const auto within = [&](std::uint32_t first, std::uint32_t count) {
    return row.resource_id - first < count;
  };
  const bool isMap = within(190'000, 1000), isEffect = within(70'000, 1000) || within(7'000'000, 20'000);
  // A row that has neither a bundle nor a built-in path can't be loaded, so it is on no shelf even
  // if its id is in range.
  if (!(isMap || isEffect) || (!row.assetbundle_id && gdResource::GetBuiltInPath(row.resource_id).empty()))
    return {};
  // A map is told by its id alone, so it returns before the template is loaded; an effect has to
  // be loaded to see what is in it.
  if (isMap) return Shelf::Map;
  const Template effect = BattleResource::LoadTemplate(row.resource_id);
  if (!effect) return {};
  // A Puppet decides before the id does: 7'000'123 is SSP with one and Particle without, while
  // 70'500 without one is GUI.
  return effect->getInChildren<Puppet>() ? Shelf::SSP
         : row.resource_id >= 7'000'000  ? Shelf::Particle
                                         : Shelf::GUI;
}

Entries resourcesOn(Shelf shelf) {
  // The map sorts by name and, as emplace doesn't overwrite, keeps the first row of each file
  // stem; later rows of the same stem are left out.
  std::map<std::string, int> byName;
  for (const auto& row : tables().Resource)
    if (shelfOf(row) == shelf) byName.emplace(std::filesystem::path(row.path).stem(), row.resource_id);
  Entries all;
  for (const auto& [name, id] : byName) all.push_back({name, id});
  // Maps go by id instead of name. open shows the first of them, so the room starts with the
  // lowest id.
  if (shelf == Shelf::Map) std::ranges::sort(all, {}, &Entry::value);
  return all;
}

Entries entriesOf(const auto& rows, const auto& entryOf) {
  Entries all;
  // entryOf turns a row down by returning an entry without a name.
  for (const auto& row : rows)
    if (Entry entry = entryOf(row); !entry.name.empty()) all.push_back(std::move(entry));
  return all;
}

// What stands on one side.
struct Side {
  // Choosing a weapon sets unitId to 0 and choosing a unit sets equipId to 0, so at most one of
  // the two is nonzero.
  int unitId = 0, equipId = 1;
  bool isBig = false;
  int skillId = 0, skillNo = 0;
};

// The loop takes child 0 again and again, so it ends only if destroy removes the child from its
// parent at once.
void clear(Ref<SceneObject> parent) {
  while (parent->childCount() > 0) parent->child(0)->destroy();
}

class BattleDesignWorkRoom : public Component {
 public:
  // The proxy is handed over in wake, ahead of start, because open enters the battle through
  // InGame's proxy.
  void wake() override { object()->get<InGame>()->StandStill(std::make_unique<CBattleProxy_Single>()); }
  void start() override { run(open()); }

  void update() override {
    // Set anew each frame, so that param.speed wins over a change made elsewhere.
    BattleData::AnimSpeed = param.speed;
    if (Input::get().keyPressed("P") && isIdle()) OnButtonPlay();
  }

 private:
  enum class EffectType { Particle, GUI, SSP, SKILL, CARD };

  // ---- the stage

  Task<> open() {
    gsDebug::Instance()->UseLocalResource = gsDebug::Instance()->UseLocalMaster = param.useLocalResource;
    Packed::fillCache();
    bsAudioManager::AddCueSheet(bsAudioManager::SOUND_COM);
    // The battle's master is written from the loaded tables, so that it reckons with the same rows
    // as the lists offer. It has to be set before enterBattle.
    BattlePrepare::I().setMaster({gvg::writeMaster(tables()), "device"});
    BattlePrepare::I().SetSingleBattle({}, mission, {wave});
    // If the table lacks the default weapon, the player keeps the equipId 1 that Side starts with.
    if (rowOf(tables().Equip, param.defaultEquip)) player().equipId = param.defaultEquip;
    enterBattle();

    BattleVariables& scene = *InGame::Variables;
    co_await scene.LoadResource();
    BattleData::Init();
    InGame::CM->Init();
    InGame::StackManager->Init();
    InGame::UI->Init();
    for (const auto& hud : {scene.btlCmn, scene.btlSingle}) {
      constexpr int comesIn = 3;
      const auto tweens = hud->getOrAdd<UITweenManager>();
      tweens->InitFromObject(hud);
      tweens->Play(comesIn);
    }
    panel = scene.guiCamera->object()->find("debug_design");
    bindButtons();
    if (const Entries maps = resourcesOn(Shelf::Map); !maps.empty()) OnMapEvent(maps.front());
    co_await LoadSspBodies();
    // The fade comes last, so that the map and both fighters are in place before they are seen.
    co_await InGame::IEFade(true);
  }

  static std::int64_t idOf(int side) { return side + 1; }
  int player_side() const { return param.playerIsLeft ? left : right; }
  Side& player() { return sides[player_side()]; }
  static Ref<BattleCharacter> characterOn(int side) { return InGame::CM->GetCharacter(idOf(side)); }

  // The stage puts the user's team on the left, and without a login the user has the id 0.
  SBattleAvatar fighterOn(int side) const {
    const Side& choice = sides[side];
    const auto* unit = tables().Unit.Item(choice.unitId);
    SBattleAvatar fighter;
    SBattleParam& p = fighter.param;
    p.avatar_id = idOf(side), p.team_id = side, p.user_id = side == left ? 0 : -1;
    p.level = p.btl_type = 1, p.bs = p.bs_max = {1000, 100};
    p.config = {.resset_id = choice.unitId,
                .body = choice.isBig,
                .face = 1,
                .hair = 1,
                .hair_color = 1,
                .eyes_color = 1};
    p.config.name = unit ? std::string(unit->name1) : "アバター";
    p.equip_id = {choice.equipId, param.head_id, param.body_id};
    if (const auto* block = tables().SkillBlock.Item(choice.skillId)) {
      SCommandInfo skill{.cmd_id = choice.skillId, .cmd_type = block->cmd_type, .enabled = 1};
      skill.name1 = block->name, skill.name2 = block->name_kana;
      // The skill is copied into every slot up to skillNo, so that the slot which OnButtonPlay
      // names holds it: a skillNo of 2 gives a size of 3 and fills slots 0 to 2. That also covers
      // an avatar's skill chosen while skillNo is left over from a unit.
      std::fill_n(p.skillCmds.begin(), p.skillCmdSize = choice.skillNo + 1, skill);
    }
    return fighter;
  }

  void enterBattle() const {
    InGame::getProxy()->enter(mission, std::array{fighterOn(left), fighterOn(right)});
  }

  Task<> LoadSspBodies() {
    // This lock is held until the coroutine ends, so isIdle stays false and neither a button nor
    // the P key acts while the fighters are being exchanged.
    const Token building = CommandLock::GetLock("LoadSspBody");
    enterBattle();
    for (const int side : {left, right}) InGame::CM->CreateNewCharacter(idOf(side), fighterOn(side));
    // The one lock left is building itself; waiting for 0 would never end.
    co_await until([] { return CommandLock::LockNum() == 1; });
    for (const int side : {left, right}) {
      const auto character = characterOn(side);
      character->SetHome({side == left ? -190.f : 190.f, -130});
      character->MotionWait();
      // A gauge stays only if bars are wanted and the fighter is a unit. With createHpBar false,
      // both fighters lose theirs.
      if (character->gauge && !(param.createHpBar && character->IsUnit()))
        character->gauge->object()->destroy();
      character->UpdateGaugeVisible(true);
    }
  }

  // Nothing may be taken from under a motion or a cut-in.
  static bool isIdle() {
    // A missing fighter on the left ends the test early, so update can ask from the first frame
    // on. The right one is made in the same loop as the left and isn't tested by itself.
    return CommandLock::LockNum() == 0 && characterOn(left) && characterOn(left)->IsResting() &&
           characterOn(right)->IsResting();
  }

  // ---- buttons and lists

  void setText(const char* path, std::string text) const {
    panel->find(path)->getInChildren<Label>()->setText(std::move(text));
  }

  // Idleness is tested at the tap and not when the button is bound. A tap at a busy moment is
  // dropped, not kept for later.
  void onTap(Ref<SceneObject> button, std::function<void()> action) {
    button->getOrAdd<UICommonButton>()->SetCallback([action = std::move(action)] {
      if (isIdle()) action();
    });
  }

  void bindButtons() {
    using Self = BattleDesignWorkRoom;
    // Ties a button of the panel to a method and its fixed arguments, which are copied into the
    // callback: a tap on "black/cancel" runs SelectInOut(false).
    const auto on = [this](const char* button, auto handler, auto... with) {
      onTap(panel->find(button), [=, this] { (this->*handler)(with...); });
    };
    on("avatar", &Self::OnButtonAvatar);
    on("unit", &Self::OnButtonUnit);
    on("skill", &Self::OnButtonSkill);
    on("card", &Self::OnButtonSpCard);
    on("particle", &Self::OnButtonParticleEffect);
    on("gui", &Self::offerResources, Shelf::GUI, &Self::OnGUIEffectEvent);
    on("ssp", &Self::offerResources, Shelf::SSP, &Self::OnSSPEffectEvent);
    on("map", &Self::offerResources, Shelf::Map, &Self::OnMapEvent);
    on("side", &Self::OnButtonSideChange);
    on("dist", &Self::OnButtonDist);
    on("play", &Self::OnButtonPlay);
    on("black/cancel", &Self::SelectInOut, false);
    on("black/sizes/size_r", &Self::OnButtonBodySize, right);
    on("black/sizes/size_l", &Self::OnButtonBodySize, left);
  }

  // Either way, what was being tried out ends.
  void SelectInOut(bool inSelect) {
    panel->find("black")->setActive(inSelect);
    // The sizes are hidden whichever way this is called, so OnButtonAvatar and OnButtonUnit have
    // to show them after offer, not before it.
    panel->find("black/sizes")->setActive(false);
    for (const auto& parent : {panel->find("buttons/grid"), InGame::Variables->sspEffectParent,
                               InGame::Variables->guiEffectParent})
      clear(parent);
    panel->find("buttons")->setActive(inSelect);
  }

  using Choice = void (BattleDesignWorkRoom::*)(const Entry&);
  void offer(const Entries& entries, Choice choose) {
    SelectInOut(true);
    const auto grid = panel->find("buttons/grid");
    for (const Entry& entry : entries) {
      const auto button = Resources::get().layout("UI/debug_button")->clone(grid);
      button->setName(std::to_string(entry.value));
      button->setLayerOfTree(grid->layer());
      button->getInChildren<Label>()->setText(entry.name);
      // The entry is copied, since the list offered may be a temporary that is gone by the time of
      // the tap. The list closes before the choice runs: SelectInOut also clears the parents of
      // the effects, which must not happen after OnGUIEffectEvent has started one.
      onTap(button, [=, this] {
        SelectInOut(false);
        (this->*choose)(entry);
      });
    }
    // The grid is laid out once, when the last button is in, and the view then goes back to its
    // start.
    grid->get<Grid>()->reposition();
    grid->getInParents<UIScrollViewEx>()->resetPosition();
  }
  void offerResources(Shelf shelf, Choice choose) { offer(resourcesOn(shelf), choose); }

  // Sets what the play button will do. The id itself is kept by the caller, in hit_effect,
  // ssp_effect, cardId or the side's skillId.
  void choose(EffectType type, const std::string& text) {
    effectType = type;
    setText("effect_label", text);
  }

  // ---- who stands there

  void OnButtonAvatar() {
    offer(entriesOf(tables().Equip,
                    [](auto& row) {
                      // Equips of another type get an empty entry, which entriesOf drops.
                      return row.type == 0 ? Entry{row.name, row.equip_id} : Entry{};
                    }),
          &BattleDesignWorkRoom::OnButtonWeapon);
    panel->find("black/sizes")->setActive(true);
  }
  void OnButtonWeapon(const Entry& weapon) {
    player().equipId = weapon.value, player().unitId = 0;
    run(LoadSspBodies());
  }

  void OnButtonUnit() {
    offer(entriesOf(tables().Unit,
                    [](auto& row) {
                      return Entry{row.name1 + (row.name2.empty() ? "" : "\n") + row.name2, row.unit_id};
                    }),
          &BattleDesignWorkRoom::OnUnitEvent);
    panel->find("black/sizes")->setActive(true);
  }
  void OnUnitEvent(const Entry& unit) {
    player().unitId = unit.value, player().equipId = 0;
    run(LoadSspBodies());
  }

  // The button names the size to which it leads.
  void OnButtonBodySize(int side) {
    sides[side].isBig = !sides[side].isBig;
    setText(side == left ? "black/sizes/size_l" : "black/sizes/size_r", sides[side].isBig ? "小" : "大");
    SelectInOut(false);
    run(LoadSspBodies());
  }

  void OnButtonSideChange() {
    // Only the side that later choices and the play button refer to changes; both fighters stay as
    // they are.
    param.playerIsLeft = !param.playerIsLeft;
    setText("side", param.playerIsLeft ? "左" : "右");
  }

  void OnButtonDist() {
    // disttype starts at -1, so the first tap gives 0 and 近, the fourth 3 and 止, and the fifth 0
    // again. Until the first tap OnButtonPlay hands on -1.
    disttype = (disttype + 1) % 4;
    setText("dist", std::array{"近", "中", "遠", "止"}[disttype]);
  }

  // ---- what is played

  // A unit steps through its own three.
  void OnButtonSkill() {
    const auto* unit = tables().Unit.Item(player().unitId);
    if (!unit)
      return offer(entriesOf(tables().SkillBlock,
                             [](auto& row) {
                               return Entry{row.name, row.skillblock_id};
                             }),
                   &BattleDesignWorkRoom::OnSkillEvent);
    // It steps on only if a skill was the last choice; coming back from something else selects the
    // same skill again. After 2 comes (2 + 1) % 3 = 0.
    if (effectType == EffectType::SKILL) unit_skill_no = (unit_skill_no + 1) % 3;
    const int id =
        std::array{unit->skillblock_id1, unit->skillblock_id2, unit->skillblock_id3}[unit_skill_no];
    const auto* block = tables().SkillBlock.Item(id);
    // skillNo has to be set before OnSkillEvent, which builds the fighters from it. The label is
    // written after that call, because OnSkillEvent puts its own text there, here without a name.
    player().skillNo = unit_skill_no;
    OnSkillEvent({"", id});
    setText("effect_label",
            formatText("スキル{0}：{1}", unit_skill_no + 1, block ? std::string(block->name) : "なし"));
  }
  void OnSkillEvent(const Entry& skill) {
    player().skillId = skill.value;
    // The battle is entered anew with the skill in the fighter's slots, while the figures on the
    // stage are left alone.
    enterBattle();
    choose(EffectType::SKILL, "スキル：" + skill.name);
  }

  void OnButtonSpCard() {
    Entries cards = entriesOf(tables().SpCard, [](auto& row) { return Entry{row.name, row.spcard_id}; });
    std::ranges::sort(cards, {}, &Entry::value);
    offer(cards, &BattleDesignWorkRoom::OnSpCardEvent);
  }
  void OnSpCardEvent(const Entry& card) {
    cardId = card.value;
    choose(EffectType::CARD, "カード：" + card.name);
  }

  void OnButtonParticleEffect() {
    Entries effects = resourcesOn(Shelf::Particle);
    // The default entry has the value 0, the same that OnButtonPlay hands on when no particle
    // effect is selected.
    effects.insert(effects.begin(), {"デフォルト"});
    offer(effects, &BattleDesignWorkRoom::OnParticleEffectEvent);
  }
  void OnParticleEffectEvent(const Entry& effect) {
    hit_effect = effect.value;
    choose(EffectType::Particle, "通常攻撃：" + effect.name);
  }

  // It stays, so that its groups of tweens can be played again.
  void OnGUIEffectEvent(const Entry& effect) {
    const auto playing = InGame::Effect->PlayGUIEffect(effect.value, {});
    playing->SetEraseTime(std::nullopt);
    playing->object()->add<TweenTweaker>();
    choose(EffectType::GUI, "GUI：" + effect.name);
  }

  void OnSSPEffectEvent(const Entry& effect) {
    ssp_effect = effect.value;
    choose(EffectType::SSP, "SSPエフェクト：" + effect.name);
  }

  void OnMapEvent(const Entry& map) {
    const auto place = object()->find("map");
    // The old map goes first, so that two never stand in the same place.
    clear(place);
    BattleResource::LoadPrefab(map.value, false, place);
  }

  void OnButtonPlay() {
    const auto actor = characterOn(player_side()), target = characterOn(1 - player_side());
    actor->dbg_disttype = disttype;
    // Zero for the other kinds, so that a hit effect chosen earlier doesn't linger on the actor.
    actor->dbg_hit_effect = effectType == EffectType::Particle ? hit_effect : 0;
    CAction act{.source = actor->avatarID, .target = target->avatarID, .targets = {target->avatarID}};
    switch (effectType) {
      case EffectType::Particle:
        actor->MotionAttack(act, target);
        break;
      // A GUI effect was already started when it was chosen, so nothing is left to do here.
      case EffectType::GUI:
        break;
      case EffectType::SSP:
        InGame::Effect->PlaySpriteAnimEffect(ssp_effect, {}, {}, false);
        break;
      case EffectType::SKILL:
        if (const auto* block = rowOf(tables().SkillBlock, player().skillId)) {
          act.param1 = block->skillblock_id, act.param2 = block->cmd_type;
          // Counts on from eSkill1 to the slot that fighterOn has filled: a skillNo of 2 gives
          // eSkill1 + 2.
          act.battleCommandID =
              EBattleCommandID(static_cast<int>(EBattleCommandID::eSkill1) + player().skillNo);
          act.isSkill() ? InGame::CutIn->Play2(act) : Log::warning(block->name + " is no command");
        }
        break;
      case EffectType::CARD:
        if (const auto* card = rowOf(tables().SpCard, cardId)) {
          act.param1 = cardId, act.param2 = card->cmd_type,
          act.battleCommandID = EBattleCommandID::eAI_SpecialCard;
          InGame::CutIn->Play(act);
        }
        break;
    }
  }

  BattleDesignParameter param;
  Ref<SceneObject> panel;
  std::array<Side, 2> sides;
  EffectType effectType = EffectType::Particle;
  int hit_effect = 0, ssp_effect = 0, cardId = 0, unit_skill_no = 0, disttype = -1;
};
PART(BattleDesignWorkRoom);

}  // namespace
}  // namespace btl
