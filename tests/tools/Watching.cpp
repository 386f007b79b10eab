/*
 * Runs battles under test and checks that the stage shows what the battle's own data says. The
 * constructor puts a WatchedProxy in the place of the usual proxy; the proxy adds a Watcher that
 * follows the replay event by event, and before every second turn it waits for rest and compares
 * fighters, marks and command stack with the battle. In random battles it also reseeds the battle
 * and throws in commands. All of them write into one shared Notes, and watch, which drives the
 * game on, fails the test with what it finds there.
 */
#include "tests/tools/Watching.h"

#include <random>
#include <set>

#include "engine/base/Format.h"
#include "engine/motion/Spring.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprite.h"
#include "game/battle/core/facade/CommandLock.h"
#include "game/battle/core/proxy/CBattleProxy_Single.h"
#include "game/battle/core/scene/BattleResource.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/hud/BattleUI.h"
#include "game/battle/hud/gauges/UIAvatarGauge.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "game/battle/stage/stack/BattleStackManager.h"
#include "game/battle/stage/stack/UIStackIcon.h"
#include "gvg/CGvG.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_SkillBlock.h"
#include "tables/rows/M_SpCard.h"
#include "tables/rows/M_Unit.h"
#include "tools/simulator/Simulator.h"

using namespace btl;

// Held by shared pointer in Watching, in each proxy and in each watcher, so none of them depends
// on another to keep it alive.
struct Watching::Notes {
  Seen seen;
  std::vector<std::string> faults;
  // Filled only by startRandom. Its presence is what switches on the new seed in enter and the
  // extra commands after each turn.
  std::optional<std::mt19937> meddling;

  void fault(const std::string& what) {
    faults.push_back(formatText("turn {0}: {1}", BattleData::Turn, what));
  }
};

namespace {

using Lines = std::vector<std::string>;
using Notes = std::shared_ptr<Watching::Notes>;
using Anim = AnimConrtol::Anim;
using Ailment = CAvatarBuffer::EStatusIcon_Bad;

// ---- the stage at rest

std::set<Ailment> ailmentsOf(const SBattleAvatar& fighter) {
  // Several effects of one ailment count once, and effects that have no icon among the bad ones
  // are dropped.
  std::set<Ailment> all;
  for (const SEffect& effect : fighter.effects())
    if (const auto ailment = CAvatarBuffer::convertEBuffIDtoEStatusIcon_Bad(effect.m_eEffectID))
      all.insert(*ailment);
  return all;
}

// Of its waiting command.
std::optional<int> dueTurnOf(const SBattleAvatar& fighter) {
  const SCommandStack stack = InGame::battle()->getBattleCmds();
  const auto command = std::ranges::find(stack.cmds, fighter.id(), &SBattleCommand::avatar_id);
  return command == stack.cmds.end() ? std::nullopt : std::optional(command->trgTurn);
}

bool showsItsState(const BattleCharacter& character, const SBattleAvatar& fighter) {
  const AnimConrtol& anim = character.animControl;
  const auto ailments = ailmentsOf(fighter);
  const SBattleContext& battle = Fighting::slot(1);
  const bool hasWon = fighter.team() == battle.res.winTeam;
  // A finished battle may still show a resting pose: without the pose of the end, the rules below
  // decide.
  if (battle.isFinished() && fighter.isAlive() && anim.IsPlayinAnim(hasWon ? Anim::Win : Anim::Weakness))
    return true;  // it poses at the end
  // A sleeper lies like one who has fallen, so this has to be asked before the weaker ailments.
  if (!fighter.isAlive() || ailments.contains(Ailment::eSleep)) return anim.IsPlayinAnim(Anim::Death);
  // Weak means below a quarter: of 1000 HP, 249 is weak and 250 is not.
  if (!ailments.empty() || fighter.param.bs.hp * 4 < fighter.param.bs_max.hp)
    return anim.IsPlayinAnim(Anim::Weakness);
  return dueTurnOf(fighter) ? anim.IsPlayingStandby() : anim.IsPlayinAnim(Anim::Wait);
}

// The icon beside its HP fills until its command is due.
bool showsHowLongItWaits(const BattleCharacter& character, const SBattleAvatar& fighter) {
  const auto icon = character.gauge->object()->find("characlass/turn_progress/class_fg")->get<Sprite>();
  const auto due = dueTurnOf(fighter);
  // On turn 10, a command due on turn 12 needs an icon that isn't full yet, while one due on turn
  // 11 or earlier passes either way. Without a command the icon has to be exactly full.
  return due ? icon->fillAmount < 1 || *due <= BattleData::Turn + 1 : icon->fillAmount == 1;
}

void compareFighters(Lines& lines) {
  const BattleCharacterManager& stage = *InGame::CM;
  const auto fighters = Fighting::slot(1).fighters();
  if (stage.Characters().size() != fighters.size())
    lines.push_back("there are more or fewer characters than fighters");
  for (const SBattleAvatar& fighter : fighters) {
    const auto character = stage.GetCharacter(fighter.id());
    const auto expect = [&](bool isSo, const char* otherwise) {
      // Hands the condition back, so that a caller can stop where the later checks would make no
      // sense or have no character to look at.
      if (!isSo) lines.push_back(formatText("fighter {0} {1}", fighter.id(), otherwise));
      return isSo;
    };
    if (!expect(static_cast<bool>(character), "has no character")) continue;
    const ETeamID team = sideOf(fighter.team());
    // The back row isn't seen. A fallen fighter in front is seen only in GvG.
    const bool inFront = fighter.isInFront(), isSeen = inFront && (fighter.isAlive() || BattleData::IsGvG());
    const Vec3 home = inFront ? stage.GetFrontPosition(fighter.id()) : stage.GetBackPosition(team);
    expect(character->IsFront == inFront && stage.IsFrontAvatar(fighter.id(), team) == inFront,
           "is in the wrong row");
    // The user's team belongs at x of 0 or less, the other one above 0.
    expect((home.x > 0) != BattleData::IsUserTeam(team), "is on the wrong side");
    expect((character->waitMotion != BattleCharacter::WaitMotion::Dead) == fighter.isAlive(),
           fighter.isAlive() ? "has fallen, but lives" : "is up, but has no HP");
    // A wrong visibility is noted, and a fighter that should be hidden ends here, since place,
    // pose and icon matter only for those in view.
    if (!expect(character->IsSeen() == isSeen, isSeen ? "isn't seen" : "is seen") || !isSeen) continue;
    expect((character->position() - home).xy().length() <= 10, "is away from its place");
    expect(showsItsState(*character, fighter), "doesn't rest as its state asks");
    expect(showsHowLongItWaits(*character, fighter), "doesn't show how long it waits");
  }
}

// Marks are known by their template and by the x at which they stand.
void compareMarks(Lines& lines) {
  // The index in this table is the value of Ailment, so the entries have to keep the order of that
  // enum, even where the numbers don't rise.
  constexpr std::uint32_t marks[] = {7005000, 7005010, 7005020, 7005030, 7005040,
                                     7005050, 7005060, 7005070, 7005090, 7005080};
  for (int ailment = 0; ailment < std::ssize(marks); ++ailment) {
    const std::string name = BattleResource::LoadTemplate(marks[ailment])->name() + "(Clone)";
    // Multisets, so that two marks at one place don't pass for one. Rounding keeps tiny
    // differences of position out of the comparison.
    std::multiset<long> wanted, shown;
    for (const SBattleAvatar& fighter : Fighting::slot(1).fighters())
      if (const auto character = InGame::CM->GetCharacter(fighter.id());
          character && fighter.isInFront() && ailmentsOf(fighter).contains(Ailment{ailment}))
        wanted.insert(std::lround(character->position().x));
    // Marks that are switched off may stay among the children; they don't count as shown.
    for (const auto& mark : InGame::Variables->sspEffectParent->children())
      if (mark->name() == name && mark->isActiveInTree()) shown.insert(std::lround(mark->position().x));
    if (shown != wanted)
      lines.push_back(formatText("the marks of ailment {0} aren't on those who have it", ailment));
  }
}

// From right to left, as the player reads it: whose face, on which side, and under which number.
void compareStack(Lines& lines) {
  // A copy, so sorting it leaves the battle's own stack alone. Only the first cmdSize entries are
  // commands.
  SCommandStack stack = InGame::battle()->getBattleCmds();
  const auto commands = std::span(stack.cmds).first(stack.cmdSize);
  // The earliest turn comes first, within a turn the higher srt, and the lower id settles a tie.
  std::ranges::sort(commands, {},
                    [](const SBattleCommand& c) { return std::tuple(c.trgTurn, -c.srt, c.id); });
  // From this distance on, the exact turn isn't compared: all such commands read "far".
  const auto isFarOff = [](int turn) { return turn - BattleData::Turn >= BattleStackManager::MAX_ROOF_TURN; };
  std::string wanted, shown;
  for (const SBattleCommand& command : commands)
    wanted += formatText(
        " {0}:{1}{2}",
        isFarOff(command.trgTurn) ? "far" : std::to_string(std::max(0, command.trgTurn - BattleData::Turn)),
        InGame::CM->GetAvatar(command.avatar_id).isAlly() ? "ally" : "enemy", command.avatar_id);

  auto icons = InGame::Variables->stackIconGrid->getAllInChildren<UIStackIcon>();
  // Descending x puts the rightmost icon first, which matches the command that is due first.
  std::ranges::sort(icons, {}, [](const auto& icon) { return -icon->object()->position().x; });
  // Icons to the right of the first roof stand under none and are read as due now.
  std::string roof = "0";
  float roofEnd = 1;
  for (const auto& icon : icons) {
    const auto object = icon->object();
    const float x = object->position().x;
    // An icon with a roof begins a new turn, and the icons to its left belong to it until the next
    // roof.
    if (const auto own = object->find("turn_roof_clone")) {
      const auto bar = own->find("bg_1");
      // The roof before should have ended near this icon; up to 20 units of overlap pass. This has
      // to be asked before roofEnd is replaced.
      if (x > roofEnd + 20) lines.push_back("the roof " + roof + " is too long");
      roof = own->find("value")->get<Label>()->text();
      // The left end of the bar: an icon at -100 whose bar stands at 30 and is 200 wide gives -100
      // + 30 - 200 = -270.
      roofEnd = x + bar->position().x - bar->get<Widget>()->width();
    }
    // Far commands share one name whatever the label says, and the length of their roof isn't
    // checked.
    if (isFarOff(icon->Cmd.nTurnTrigger))
      roof = "far";
    else if (roof != "0" && x < roofEnd)
      lines.push_back("the roof " + roof + " is too short");
    // Skipped only now, because an empty icon can carry a roof that the icons after it need.
    if (icon->IsEmptyIcon()) continue;
    const std::string side = object->find("ally")->isActive() ? "ally" : "enemy";
    shown += formatText(" {0}:{1}{2}", roof, side, icon->Cmd.avatarID);
    // Compares the texture itself, so a face that merely looks alike still counts as another one.
    if (object->find(side + "/icon_trim/icon")->get<Picture>()->texture() !=
        InGame::StackManager->GetFaceTexture(icon->Cmd.avatarID))
      shown += "(with another face)";
  }
  if (shown != wanted) lines.push_back("the stack reads" + shown + " instead of" + wanted);
}

bool isStackAtRest() {
  return InGame::StackManager->IsResting() &&
         std::ranges::none_of(InGame::Variables->stackIconGrid->getAllInChildren<Spring>(),
                              [](const Ref<Spring>& spring) { return spring->moving(); });
}

bool isAtRest() {
  const auto rests = [](const Ref<BattleCharacter>& one) { return one->IsResting(); };
  // The view has to be back exactly at its origin, as the positions on the stage are compared only
  // in that state.
  return CommandLock::LockNum() == 0 && isStackAtRest() &&
         InGame::Variables->spriteAnimView->position() == Vec3{} &&
         std::ranges::all_of(InGame::Variables->spriteAnimView->getAllInChildren<BattleCharacter>(), rests);
}

// A state that has changed is noticed a frame later, and may begin a motion of its own.
Task<> rest() {
  // Counted in frames. When they run out, the wait simply ends, so a stage that never settles goes
  // on to the comparison instead of hanging here.
  constexpr int patience = 600;
  for (int calm = 0, waited = 0; calm < 3 && waited < patience; ++waited) {
    co_await nextFrame();
    // Three calm frames in a row are needed; one restless frame starts the count again.
    calm = isAtRest() ? calm + 1 : 0;
  }
}

// ---- the replay

std::string numberOn(Ref<SceneObject> effect) {
  // Sorted by x, so the digits join from left to right whatever the order of the children. Of two
  // labels at the same x, the later one is kept.
  std::map<float, std::string> digits;
  for (const auto& label : effect->getAllInChildren<Label>())
    if (const std::string& name = label->object()->name(); name == "Label" || name.starts_with("num"))
      digits[label->object()->position().x] = label->text();
  std::string all;
  for (const auto& [x, digit] : digits) all += digit;
  return all;
}

// Hears each event of the replay before the stage does, and again after it.
class Watcher : public Component {
 public:
  Notes notes;

  // Called on entering the battle, while listenLast waits until just before the countdown: the
  // order of subscribing is what puts the stage's handlers between before and after.
  void listenFirst() {
    InGame::battle()->onAvatarAction.subscribe(
        this, [this](const CBattle::AvatarAction& action) { before(action); });
    InGame::battle()->onSwapCommandPre.subscribe(this, [this](int, int, auto) { ++notes->seen.swaps; });
  }
  void listenLast() {
    InGame::battle()->onAvatarAction.subscribe(
        this, [this](const CBattle::AvatarAction& action) { after(action); });
  }

  void update() override {
    // Each event of the replay also sets this back to 0, so a long replay under one lock is no
    // fault as long as something keeps happening.
    held_ = CommandLock::LockNum() > 0 ? held_ + Clock::get().frameTime() : 0;
    if (held_ > 20)
      for (const std::string& holder : CommandLock::Holders())
        notes->fault("the lock \"" + holder + "\" is held for 20 seconds");
    if (striker_) listenToBlows();
  }

 private:
  // Asked again in every frame while a blow is awaited, since the active body can change. heard_
  // keeps a body from being subscribed to twice.
  void listenToBlows() {
    for (const auto& character : InGame::Variables->spriteAnimView->getAllInChildren<BattleCharacter>())
      if (const auto body = character->animControl.GetActiveRoot();
          character->avatarID == striker_ && std::ranges::count(heard_, body) == 0)
        heard_.emplace_back(body)->onKey.subscribe(this, [this, id = striker_](const puppet::KeyData& key) {
          // The id is the one from the time of subscribing, so a late key of an earlier striker
          // can't end the wait for the present one.
          if (id == striker_ && key.part == "HITNO" && key.number == 0) striker_ = 0;
        });
  }

  void before(const CBattle::AvatarAction& action) {
    Watching::Seen& seen = notes->seen;
    held_ = 0;
    // after looks only at the children from this index on, which are those the stage has added for
    // this event.
    effectsBefore_ = InGame::Variables->guiEffectParent->childCount();
    switch (action.actionNo) {
      using enum EAvatarAction;
      case eAttackBeginFlag:
        seen.doubles += action.params[0] == 2;
        break;
      case eMotionTarget:
        seen.covers += action.params[1] == 0 && (action.params[4] || action.params[5]);
        break;
      case eAttackBegin:
        seen.cards += action.params[1] == 7, seen.skills += action.params[1] > 1 && action.params[1] < 7;
        // With a card, no blow is awaited, so its numbers may come at once.
        striker_ = action.params[1] < 7 ? action.source : 0;
        break;
      case eChangePosition:
        ++seen.rowChanges;
        break;
      case eDown:
        ++seen.falls;
        break;
      case eRevive:
        ++seen.revivals;
        break;
      case eAvatarAction_Effect_Status_Add:
        seen.marks += action.params[1] == 1;
        break;
      default:
        break;
    }
  }

  void after(const CBattle::AvatarAction& action) {
    // Relies on the enum: everything between these two values has to be an effect that shows a
    // number.
    if (action.actionNo < EAvatarAction::eEffect_HPDamage ||
        action.actionNo > EAvatarAction::eEffect_AuraRecover)
      return;
    ++notes->seen.numbers;
    const std::string what = formatText("the number {0} of fighter {1}", action.params[0], action.target);
    // striker_ is cleared by the key of the last hit, so if it is still set, the number was too
    // early.
    if (striker_) notes->fault(what + " comes before its blow");

    const BattleVariables& scene = *InGame::Variables;
    const Vec3 feet = InGame::CM->GetCharacter(action.target)->object()->worldPosition();
    std::vector<Ref<SceneObject>> over;
    for (int i = effectsBefore_; i < scene.guiEffectParent->childCount(); ++i) {
      const auto effect = scene.guiEffectParent->child(i);
      // The effect belongs to the camera of the interface and the fighter to that of the stage, so
      // the point has to be carried over before the two can be subtracted.
      const Vec3 apart =
          scene.guiCamera->toOtherCamera(effect->worldPosition(), *scene.spriteAnimCamera) - feet;
      if (std::abs(apart.x) <= 51 && apart.y > 0 && apart.y < 240) over.push_back(effect);
    }
    if (over.empty()) return notes->fault(what + " isn't over it");
    // Runs beside the replay, which doesn't wait for the digits to be read.
    run(read(over, action.params[0], what));
  }

  // Digits come one by one, and a cut-in may clear them away.
  Task<> read(std::vector<Ref<SceneObject>> effects, int number, std::string what) {
    // The parameters are taken by value because the task goes on after its caller has returned.
    co_await seconds(0.35);
    // One effect with the right number is enough, and one that is gone by now passes too. Hence a
    // fault is noted only when all of them still exist, and the last can be read.
    if (std::ranges::none_of(
            effects, [&](auto effect) { return !effect || numberOn(effect) == std::to_string(number); }))
      notes->fault(what + " reads " + numberOn(effects.back()));
  }

  std::int64_t striker_ = 0;  // whose last hit is still to come
  std::vector<Ref<Puppet>> heard_;
  int effectsBefore_ = 0;
  float held_ = 0;
};

class WatchedProxy : public CBattleProxy_Single {
 public:
  explicit WatchedProxy(Notes notes) : notes_(std::move(notes)) {}

  void enter(int missionID, std::span<const SBattleAvatar> avatars) override {
    CBattleProxy_Single::enter(missionID, avatars);
    // The same seed is the same battle, whatever has used the game's chance before.
    if (notes_->meddling) {
      // The base class has to have entered first, as its context is what gets changed here. The
      // seed lies between 1 and 1000: a draw of 2999 gives 999 + 1 = 1000.
      const auto battle = std::make_unique<SBattleContext>(Fighting::slot(0));
      battle->rSeed = static_cast<int>((*notes_->meddling)() % 1000 + 1);
      CGvG::battleSetBattleContext(*battle);
      CGvG::battleCopy(1, 0);
    }
    // Each entry adds a new watcher, with its own count of locks and blows but the same notes.
    watcher_ = InGame::Game->object()->add<Watcher>();
    watcher_->notes = notes_;
    watcher_->listenFirst();
  }
  Task<> syncCountDownStart() override {
    watcher_->listenLast();
    return CBattleProxy_Single::syncCountDownStart();
  }
  // Goes straight to the base class, so the first turn runs without a comparison or extra
  // commands.
  Task<> syncBattleStart(int) override { return CBattleProxy_Single::progressTurn(); }

  Task<> progressTurn() override {
    if (BattleData::Turn % 2 == 0) {
      // The comparison holds only for a stage at rest and has to be done before the base class
      // moves the battle on.
      co_await rest();
      ++notes_->seen.comparisons;
      for (const std::string& line : Watching::disagreements()) notes_->fault(line);
    }
    co_await CBattleProxy_Single::progressTurn();
    if (notes_->meddling) meddle(*notes_->meddling);
  }

 private:
  // The scene asks the AI only in missions, so it is asked here, as a battle's server would.
  void meddle(std::mt19937& chance) {
    // One draw for each fighter: 0 asks for a change of position, 1 for the special card, and 2 to
    // 7 for nothing. A command that is refused is simply dropped.
    for (const SBattleAvatar& fighter : Fighting::slot(1).fighters())
      if (const auto lot = chance() % 8; lot < 2)
        battleContext->addBattleCommand(
            fighter.id(), lot ? EBattleCommandID::eSpecialCard : EBattleCommandID::ePositionChange, 0);
    // Ends when the AI has no more to give, or at the first refusal, so that a refused command
    // can't be offered over and over.
    while (const auto command = CGvG::battleExecuteAI(1, 1000))
      if (!battleContext->addBattleCommand(command->avatar_id, command->cmd_id, 0)) break;
  }

  Notes notes_;
  Ref<Watcher> watcher_;
};

// ---- random teams

template <class Rows>
const typename Rows::Param& anyOf(const Rows& table, std::mt19937& chance, auto fits) {
  // At least one row has to fit. The result points into the table itself, not into this list.
  std::vector<const typename Rows::Param*> rows;
  for (const auto& row : table)
    if (fits(row)) rows.push_back(&row);
  return *rows.at(chance() % rows.size());
}

// What it does stays as it is.
void dress(SBattleParam& fighter, std::mt19937& chance) {
  using Type = Table::eM_EquipEquipType;
  const gdTable& tables = *gdTable::Instance();
  // From 0 to count - 1. Every draw moves the shared generator on, so adding or reordering one
  // changes the whole battle that follows for a given seed.
  const auto upTo = [&](int count) { return static_cast<int>(chance() % count); };
  SAvatarConfig& config = fighter.config;
  // Only a fighter that already has a resset_id gets another; 0 stays 0.
  if (config.resset_id) config.resset_id = anyOf(tables.Unit, chance, [](auto&) { return true; }).unit_id;
  config.body = upTo(2), config.face = upTo(4), config.hair = upTo(4), config.hair_color = upTo(8);
  // The order of the types decides the places: the weapon goes to 0, the head to 1 and the body to
  // 2.
  for (int place = 0; const int type : {Type::eWeapon, Type::eHead, Type::eBody})
    fighter.equip_id[place++] =
        anyOf(tables.Equip, chance, [&](auto& row) { return row.type == type; }).equip_id;
  for (SCommandInfo& skill : fighter.skillCmds)
    skill.cmd_id =
        anyOf(tables.SkillBlock, chance, [](auto& row) { return row.cmd_type != 0; }).skillblock_id;
  // Card 1 would ask whether to continue.
  fighter.specialCardCmd.cmd_id =
      anyOf(tables.SpCard, chance, [](auto& row) { return row.spcard_id != 1; }).spcard_id;
  fighter.isAutoMode = 1;
}

}  // namespace

Watching::Watching(const Prepare& player) : Fighting(player), notes_(std::make_shared<Notes>()) {
  // The factory keeps its own share of the notes. This has to be set before a battle is entered,
  // or the usual proxy would be used.
  CBattleProxyFactory::standIn = [notes = notes_] { return std::make_unique<WatchedProxy>(notes); };
}

void Watching::startRandom(std::uint32_t seed, EBattleMode mode, BattleData::eSpeedMode speed, int atLeast) {
  simulator::Plan plan = simulator::randomPlan(seed);
  // A reference to the generator in the notes: dressing, the battle's seed and the later commands
  // all draw from this one sequence, so a seed repeats the whole run.
  std::mt19937& chance = notes_->meddling.emplace(seed);
  std::vector<SBattleAvatar> fighters;
  // Only the first wave takes part. A team that is too small is repeated: two fighters with
  // atLeast 5 become 0, 1, 0, 1, 0.
  for (const simulator::Fighters& team : {plan.party, plan.waves.front()})
    for (std::size_t i = 0; i < std::max<std::size_t>(team.size(), atLeast); ++i) {
      SBattleParam& fighter = fighters.emplace_back(team[i % team.size()]).param;
      // The fighter is already in the list, so the ids begin at 5'000'000'001 and differ across
      // both teams, even for repeated fighters.
      fighter.avatar_id = fighter.user_id = 5'000'000'000 + std::ssize(fighters);
      dress(fighter, chance);
    }
  BattleData::IsAutoMode() = true;
  startWith(plan.master, std::move(fighters), mode);
  // Only after startWith, which returns once the battle is in play.
  BattleUI::ApplySpeed(speed);
}

void Watching::startWith(std::shared_ptr<const gvg::Master> master, std::vector<SBattleAvatar> fighters,
                         EBattleMode mode) {
  constexpr int mission = 1, blue = 1;
  if (const auto failed = BattlePrepare::I().setupMission_ForDebug(mission)) fail(*failed);
  CGvG::engine().setMaster(std::move(master));
  // Everyone's user is cleared first, so that only the first fighter of team 1 belongs to the
  // player. That team therefore needs at least one fighter.
  for (SBattleAvatar& fighter : fighters) fighter.param.user_id = 0;
  SBattleParam& player = std::ranges::find(fighters, blue, &SBattleAvatar::team)->param;
  player.user_id = static_cast<std::int64_t>(playerId()), player.config.resset_id = 0;
  BattlePrepare::I().avatars = std::move(fighters);
  BattleData::BattleMode = mode;
  enter();
  // Faults noted while the battle is still being set up already fail the test here.
  watch([] { return InGame::mode == InGame::GameMode::Play; });
}

void Watching::watch(const std::function<bool()>& condition, int limit) {
  // A fault ends the wait at once, without waiting for the condition or the limit.
  until([&] { return !notes_->faults.empty() || condition(); }, limit);
  std::string all;
  // Taking the list out leaves it empty, so each fault is told once and a later watch begins
  // afresh.
  for (const std::string& fault : std::exchange(notes_->faults, {})) all += fault + "\n";
  if (!all.empty()) fail(all);
}

void Watching::watchToTheEnd() {
  watch([] {
    const CBattleTeamInfo team = InGame::battle()->getTeamInfo(BattleData::UserTeamID);
    // The end of one battle isn't the end of all: with three battles counted from 0, a win in
    // battle 0 goes on, as 1 < 3, and a win in battle 2 doesn't. A defeat ends it at any point.
    const bool goesOn =
        team.battle + 1 < team.battle_max && BattleData::IsUserTeam(InGame::getProxy()->getWinTeam());
    return InGame::mode == InGame::GameMode::End && !goesOn;
  });
}

void Watching::untilAtRest() {
  // Also finishes when the patience of rest runs out, so the return alone doesn't prove that the
  // stage is still; isStageAtRest tells.
  const Running resting = Tasks::get().run(rest());
  watch([&] { return resting.finished(); });
}

bool Watching::isStageAtRest() { return isAtRest(); }

std::vector<std::string> Watching::disagreements() {
  // Empty when all agrees. During a motion the lines mean little, since places and poses are
  // compared with those at rest.
  Lines lines;
  compareFighters(lines);
  compareMarks(lines);
  compareStack(lines);
  return lines;
}

// The counts go on growing while the battle runs, as this is the record itself and not a copy.
const Watching::Seen& Watching::seen() const { return notes_->seen; }
