// What the battle is asked, and what is asked of it.
#include "game/battle/core/facade/CBattle.h"

#include "data/gdUserData.h"
#include "data/gdUserGeneral.h"
#include "gvg/CGvG.h"
#include "tables/gdTable.h"
#include "tables/rows/M_SkillBlock.h"

namespace btl {
namespace {

using Target = CSkillInfo::Target;

// The `btl_type` of a support member, the same 2 that `CBattleAvatarInfo::isSupport` tests.
// `refresh` keeps such fighters out of the friends a skill may choose.
constexpr int supportMember = 2;

// Gathers what `getAvatar` reads once per fighter and then keeps. HP, aura, commands and effects
// stay at their defaults here, so `takeState` must run before the result is shown.
CBattleAvatarInfo identityOf(const SBattleAvatar& fighter) {
  const SBattleParam& p = fighter.param;
  return {.avatarID = p.avatar_id,
          .user_id = p.user_id,
          .open_range = fighter.open_range,
          .btl_type = p.btl_type,
          .name = p.config.name.text(),
          .avatar_configuration = p.config,
          .equipment_id = p.equip_id,
          .sub_equipment_id = p.sub_equip_id,
          .appearance_equipment_id = p.app_equip_id,
          .level = p.level,
          .ePosition = CBattleAvatarInfo::EPosition{p.position},
          .teamID = sideOf(p.team_id)};
}

// Works on any command with these five fields, be it the attack, the card or a skill. The values
// go in by position, so their order must match the fields of `Command`.
CBattleAvatarInfo::Command stateOf(const auto& command) {
  return {command.Enable != 0, command.Reason, command.turn, command.aura, command.remain};
}

// Overwrites what may differ from frame to frame, the row included, and leaves names, equipment
// and side as `identityOf` set them.
void takeState(CBattleAvatarInfo& avatar, const SBattleClientInfo& info) {
  avatar.ePosition = CBattleAvatarInfo::EPosition{info.position};
  avatar.hp = info.HP, avatar.max_hp = info.maxHP, avatar.aura = info.aura, avatar.max_aura = info.maxAura;
  avatar.attackAttribute = CBattleAvatarInfo::EAttribute{info.attackAttribute};
  avatar.online = info.online, avatar.automode = info.autoMode;
  avatar.attackCommand = stateOf(info.attackCommand);
  avatar.skillCardCommand = stateOf(info.skillCardCommand);
  // The template argument has to be spelled out, since it can't be deduced when the function
  // itself is passed on. The avatar has room for three skills, so `info.skillCommand` must not be
  // longer.
  std::ranges::transform(info.skillCommand, avatar.skillCommand.begin(), stateOf<SBattleClientInfo::Skill>);
  // A change of rows borrows its turn from the attack command. `aura` isn't named and so becomes
  // 0.
  avatar.positionChangeCommand = {.enable = info.positionChangeCommand.Enable != 0,
                                  .Reason = info.positionChangeCommand.Reason,
                                  .turn = info.attackCommand.turn,
                                  .remain = -1};
  // The kept avatar still has the effects of an earlier frame, so they go first. `setup` comes
  // last because it sorts what `addEffect` has gathered.
  avatar.buffer.clear();
  for (int i = 0; i < info.buffer_size; ++i) avatar.buffer.addEffect(info.buffers[i], info.param0[i]);
  avatar.buffer.setup();
}

// Fills what all kinds of command share. Names, chip and `targetAvatar` are left empty for
// `skillsOf` and `refresh`.
CSkillInfo skillInfoOf(std::int64_t avatarID, int team, const auto& command, int target) {
  return {.commandID = command.commandID,
          .commandType = command.commandType,
          .turn = command.turn,
          .aura = command.aura,
          .usage_count = command.usage_count,
          .remain = command.remain,
          .enable = command.Enable != 0,
          .avatar_id = avatarID,
          .team_id = team,
          .any_tgt_type = target};
}

}  // namespace

CBattle::CBattle(SMissionInfo mission, std::vector<std::uint32_t> wave_ids)
    : mis(std::move(mission)), waveIds_(std::move(wave_ids)) {
  // Passes `mis` because `mission` has already been moved from.
  CGvG::initializeBattleContext(mis);
}

// ---- what is kept

void CBattle::clearGetClientInfo_cache() {
  // -1 marks a slot as unread. With 0 it would pass for a slot that was read and found empty, and
  // the engine would not be asked again.
  for (ClientInfos& infos : clientInfos_) infos.count = -1;
}

// Only marks things as stale; the first question of the frame then does the reading. The entries
// of `avatars_` stay, so a fighter's identity isn't read again.
void CBattle::update() {
  clearGetClientInfo_cache();
  for (auto& [id, shown] : avatars_) shown.isCurrent = false;
}

// Skills must go altogether, since `refresh` doesn't renew their command ids, names or use counts.
void CBattle::cacheAllClear() {
  skills_.clear();
  update();
}

// Any slot other than 0 counts as 1. The array may be longer than what was read: with a count of
// 10, the span covers the first 10 entries. It points into the cache, so the next reading of that
// slot overwrites what it shows.
std::span<const SBattleClientInfo> CBattle::getClientInfoAll_cache(int slot) {
  auto& [all, count] = clientInfos_[slot != 0];
  if (count < 0) count = CGvG::battleGetClientInfoAll(slot != 0, all);
  return std::span(all).first(count);
}

// An unknown id gets a shared default entry instead of a null, so callers can read fields without
// a check. Those who must know test `avatar_id`, as `getChangeRequestInfo` does.
const SBattleClientInfo& CBattle::getClientInfo_cache(int slot, std::int64_t avatarID) {
  static constexpr SBattleClientInfo nobody;
  const auto all = getClientInfoAll_cache(slot);
  const auto found = std::ranges::find(all, avatarID, &SBattleClientInfo::avatar_id);
  return found == all.end() ? nobody : *found;
}

// ---- the battle

std::string CBattle::getStageName(const SMissionInfo& mission, int wave) {
  // Waves count from 0: with three entries, 2 is the last that has a name, and -1 or 3 gives an
  // empty one.
  return wave >= 0 && wave < std::ssize(mission.info) ? mission.info[wave].name : "";
}

const SBattleContext& CBattle::getBattleContext(int slot) const { return CGvG::battleGetBattleContext(slot); }

ETeamID CBattle::getWinTeam(int slot) const {
  // Until the battle is finished, `res.winTeam` isn't looked at.
  return isBattleFinished(slot) ? sideOf(getBattleContext(slot).res.winTeam) : ETeamID::eUnknown;
}

CBattleTeamInfo CBattle::getTeamInfo(ETeamID side) {
  if (side == ETeamID::eUnknown) return {};
  // The engine has blue as 1 and the other side as 0. `eUnknown` had to be turned away before
  // this, or it would pass for 0.
  const int index = side == ETeamID::eBlue;
  const STeamInfo& team = CGvG::battleGetBattleTeamInfo(1, index);
  CBattleTeamInfo info{.maxTurn = mis.max_turn,
                       .turn = getTurn(1),
                       .name = team.name.text(),
                       .fightingStrengthMax = team.btl_pow_max,
                       .fightingStrength = team.btl_pow,
                       .battle = getWave(1),
                       .battle_max = mis.wave,
                       .stageName = getStageName(mis, getWave(1))};
  for (const SBattleClientInfo& member : getClientInfoAll_cache(1)) {
    if (member.team_id != index) continue;
    info.guildMembersInfo.push_back(member);
    if (member.leader_role_type != EAGuildAdminRoleID::eGuildLeader) continue;
    info.avatar_id_for_icon = member.avatar_id;
    // In the arena a team goes by its leader's name. If no member is a leader, the engine's team
    // name stays and the icon's id remains 0.
    if (isPvPBattle(mis)) info.name = member.name.text();
  }
  return info;
}

// Reads slot 0, so the figures don't depend on how far the replay has brought slot 1.
std::map<std::int64_t, SAggregate> CBattle::getAggregate() const {
  std::map<std::int64_t, SAggregate> all;
  for (const SBattleAvatar& fighter : getBattleContext(0).fighters())
    all[fighter.id()] = fighter.param.aggregate;
  return all;
}

// ---- its fighters

std::int64_t CBattle::getUserAvatarID() const {
  return CGvG::battleGetUserAvatarID(gdUserData::General().PlayerId);
}

// Identity comes from slot 0 and is kept; state comes from slot 1 and is taken once a frame. An id
// that slot 0 doesn't know isn't stored, so it is looked up anew each time and may be found later.
const CBattleAvatarInfo& CBattle::getAvatar(std::int64_t avatarID) {
  static const CBattleAvatarInfo nobody;
  auto kept = avatars_.find(avatarID);
  if (kept == avatars_.end()) {
    const SBattleAvatar* fighter = getBattleContext(0).find(avatarID);
    if (!fighter) return nobody;
    kept = avatars_.emplace(avatarID, Shown{identityOf(*fighter)}).first;
  }
  auto& [avatar, isCurrent] = kept->second;
  // `exchange` sets the flag and returns the old one: the first call after `update` takes the
  // state, and further calls in that frame skip it.
  if (!std::exchange(isCurrent, true)) takeState(avatar, getClientInfo_cache(1, avatarID));
  return avatar;
}

// An unknown id gives 0, which is also the number of a real team, so `getEnemyTeam` answers 1 for
// it.
int CBattle::getTeam(std::int64_t avatarID) const {
  const SBattleAvatar* fighter = getBattleContext(0).find(avatarID);
  return fighter ? fighter->team() : 0;
}

CAvatarDisplayInfo CBattle::getAvatarDisplayInfo(std::int64_t avatarID, std::int64_t viewer) const {
  const SAvatarDisplayInfo hint = CGvG::getAvatarDisplayInfo(avatarID, viewer);
  return {avatarID, viewer, hint.isExclamationMark != 0,
          CAvatarDisplayInfo::EThreatAuraEffect{hint.eThreatAuraEffect}};
}

// Lists the team mates in the other row. The window's mode follows from the fighter's own row.
CChangeAvatarInfos CBattle::getChangeRequestInfo(std::int64_t avatarID) {
  using enum CChangeAvatarInfos::EWindowMode;
  using enum CChangeAvatarInfos::CChangeAvatarInfo::EIconType;
  const SBattleClientInfo& own = getClientInfo_cache(1, avatarID);
  if (!own.avatar_id) return {};
  const bool isInFront = own.position == 0;
  CChangeAvatarInfos infos{isInFront ? eForwardToRear : eRearToForward};
  for (const SBattleClientInfo& other : getClientInfoAll_cache(1)) {
    if (other.team_id != own.team_id || other.position == own.position) continue;
    // Requests are looked up only for a fighter in front. For one in the rear the engine isn't
    // asked, and no `eRequest_` icon appears.
    const bool hasAsked = isInFront && CGvG::battleCheckChangeRequest(1, avatarID, other.avatar_id);
    // Being offline outranks auto mode: a member who is offline with `autoMode` set, and who has
    // asked, gets `eRequest_NPC`.
    const auto icon = !other.online    ? (hasAsked ? eRequest_NPC : eNPC)
                      : other.autoMode ? (hasAsked ? eRequest_OnlineAndAuto : eOnlineAndAuto)
                                       : (hasAsked ? eRequest_Online : eOnline);
    infos.requests.push_back(
        {other.avatar_id, other.name.text(), icon, other.HP, other.maxHP, other.leader_role_type});
  }
  return infos;
}

// ---- what they can do

CSkillInfo CBattle::getAttackCommandInfo(std::int64_t avatarID) {
  const SBattleClientInfo& info = getClientInfo_cache(1, avatarID);
  return skillInfoOf(avatarID, info.team_id, info.attackCommand, Target::eTarget_Enemy_Single);
}

CSkillInfo CBattle::getSkillCardCommandInfo(std::int64_t avatarID) {
  const SBattleClientInfo& info = getClientInfo_cache(1, avatarID);
  return skillInfoOf(avatarID, info.team_id, info.skillCardCommand, Target::eTarget_Disable_Single);
}

// Builds the list anew, in the order of the fighter's commands. That order matters, as `refresh`
// and `getSkillInfo` find a skill by its index. An unknown fighter gives an empty list.
std::vector<CSkillInfo> CBattle::skillsOf(std::int64_t avatarID) {
  const SBattleAvatar* fighter = getBattleContext(0).find(avatarID);
  const SBattleClientInfo& info = getClientInfo_cache(1, avatarID);
  std::vector<CSkillInfo> skills;
  // The reported size is capped by the array's: if 2 of 3 places are in use, two skills come out.
  for (int i = 0; fighter && i < std::min<int>(info.skillCommandSize, info.skillCommand.size()); ++i) {
    const auto* block = gdTable::Instance()->SkillBlock.Item(info.skillCommand[i].commandID);
    // A command without a row in `SkillBlock` is still listed, with target type 0, so that later
    // skills keep their index.
    CSkillInfo& skill = skills.emplace_back(
        skillInfoOf(avatarID, info.team_id, info.skillCommand[i], block ? block->any_tgt_type : 0));
    // Names and chip come from slot 0, which must hold the skills in the same order as the shown
    // slot.
    const SCommandInfo& known = fighter->param.skillCmds[i];
    skill.name1 = known.name1.text(), skill.name2 = known.name2.text(),
    skill.in_chip_id = known.qel_inchip_id;
  }
  return skills;
}

// Renews turn, aura, remaining uses, readiness and targets. `skills` must come from `skillsOf`,
// unsorted and unfiltered, because entry `i` is matched with command `i`; `at` throws if there is
// no such command.
void CBattle::refresh(std::vector<CSkillInfo>& skills, bool withFallen) {
  for (int i = 0; i < std::ssize(skills); ++i) {
    CSkillInfo& skill = skills[i];
    const auto& now = getClientInfo_cache(1, skill.avatar_id).skillCommand.at(i);
    skill.turn = now.turn, skill.aura = now.aura, skill.remain = now.remain, skill.enable = now.Enable;

    skill.targetAvatar.clear();
    // Any friend will do, so the list is put together here from the shown slot. For target types
    // other than these two it stays empty.
    if (skill.any_tgt_type == Target::eTarget_Ally_Any_Single) {
      for (const SBattleClientInfo& other : getClientInfoAll_cache(1))
        if (other.team_id == skill.team_id && other.btl_type != supportMember && (withFallen || other.HP > 0))
          skill.targetAvatar.push_back(other.avatar_id);
    } else if (skill.any_tgt_type == Target::eTarget_Ally_Limitation_Single) {
      // Here the skill limits who can be chosen, so the engine is asked. `withFallen` has no say
      // in this branch.
      Selection reached;
      CGvG::battleGetTargetList(0, reached, skill.avatar_id, 0, skillCommand(i));
      for (const SSelectedAvatar& other : reached) skill.targetAvatar.push_back(other.avatar_id);
    }
  }
}

// The list is kept in `skills_` and shared by all who ask, so a later call for the same fighter
// changes what an earlier reference shows. An empty list is built again at each call.
const std::vector<CSkillInfo>& CBattle::getSkillCommandInfo(std::int64_t avatarID) {
  std::vector<CSkillInfo>& skills = skills_[avatarID];
  if (skills.empty()) skills = skillsOf(avatarID);
  refresh(skills, true);
  return skills;
}

// The caller owns this list. It is rebuilt when it belongs to another fighter, which the first
// entry tells.
void CBattle::getSkillCommandInfo(std::int64_t avatarID, std::vector<CSkillInfo>& skills) {
  if (skills.empty() || skills.front().avatar_id != avatarID) skills = skillsOf(avatarID);
  refresh(skills, false);
}

// Goes through the variant with a list of its own, so the targets leave out the fallen and the
// shared list in `skills_` isn't touched.
CSkillInfo CBattle::getSkillInfo(std::int64_t avatarID, EBattleCommandID command) {
  const CommandMeaning meaning = meaningOf(command);
  if (meaning.kind == CommandMeaning::eAttack) return getAttackCommandInfo(avatarID);
  if (meaning.kind == CommandMeaning::eSpecialCard) return getSkillCardCommandInfo(avatarID);
  if (meaning.kind != CommandMeaning::eSkill) return {};
  std::vector<CSkillInfo> skills;
  getSkillCommandInfo(avatarID, skills);
  // A fighter with two skills has indices 0 and 1; asking for index 2 gives an empty info.
  return meaning.skill < std::ssize(skills) ? std::move(skills[meaning.skill]) : CSkillInfo{};
}

// A command without a known meaning, such as `eNull`, asks whether the fighter can do anything at
// all. The card and the change of rows don't count for that.
bool CBattle::getCommandInputEnabled(std::int64_t avatarID, EBattleCommandID command) {
  const CBattleAvatarInfo& avatar = getAvatar(avatarID);
  if (meaningOf(command).kind != CommandMeaning::eUnknown) return avatar.getCommandInputEnabled(command);
  return avatar.attackCommand.enable ||
         std::ranges::any_of(avatar.skillCommand, &CBattleAvatarInfo::Command::enable);
}

// ---- commands that wait

SCommandStack CBattle::getBattleCmds() const { return CGvG::battleGetBattleCmds(1); }

CCommandDisplayInfo CBattle::getCommandDisplayInfo(int nID, std::int64_t viewer, Selection& targets) const {
  return {CGvG::getCommandDisplayInfo(viewer, nID, targets)};
}

int CBattle::battleGetTargetList_Command(Selection& targets, std::int64_t avatarID) const {
  CGvG::battleGetTargetList_Command(targets, avatarID);
  return static_cast<int>(targets.size());
}

// ---- requests

bool CBattle::addBattleCommand(std::int64_t avatarID, EBattleCommandID id, std::int64_t target) {
  SBattleCommand command{avatarID, target, id};
  // What the engine refuses is not announced, so listeners hear just of commands that were
  // accepted.
  if (!CGvG::battleAddCommand(command)) return false;
  onCommandRegisterPost(ICmd::create(*this, command), ECommandRemoveReason::eNull);
  return true;
}

// Gives nothing unless the mission is a single one.
std::optional<SBattleCommand> CBattle::executeAI(int pointNumberOfTurn) const {
  if (!isSingleBattle(mis)) return {};
  const int team = isPvPBattle(mis) ? getTeam(getUserAvatarID()) : gvg::bothTeams;
  return CGvG::battleExecuteAI(1, pointNumberOfTurn, team);
}

void CBattle::setAvatarAI(std::int64_t avatarID, bool on) { CGvG::battleSetAvatarAI(avatarID, on); }
void CBattle::setAvatarAutoMode(std::int64_t avatarID, bool on) {
  CGvG::battleSetAvatarAutoMode(avatarID, on);
}

// Phrases and stamps don't count.
void CBattle::chat(std::int64_t source, int kind) {
  // The two kinds that are passed on to the engine; any other is dropped without a word.
  constexpr int notice = 1, text = 2;
  if (kind == notice || kind == text) CGvG::battleChat(source);
}

bool CBattle::battleCanContinue(std::int64_t avatarID) const { return CGvG::battleCanContinue(avatarID); }

}  // namespace btl
