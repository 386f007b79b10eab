/*
 * Packs the changing part of a battle into a compressed image behind a frame, and lays such an
 * image over a battle that the client has. packWork and expandWork run the same list of field
 * pairs in opposite directions, with a plain struct of fixed layout between them. Reading checks
 * the frame, the unpacked size, the number of fighters and at last the merged battle. It works on
 * a copy, so the caller's battle changes only after the last check.
 */
#include "gvg/formats/WorkImage.h"

#include <cstring>

#include "engine/data/Gzip.h"
#include "gvg/rules/Play.h"

namespace gvg {
namespace {

// The pad stays 0 except for the special card, whose cmd_id travels in it.
struct SCommandInfoWork {
  std::int32_t remain, pad;
};

struct SBattleParamWork {
  std::int64_t avatar_id, user_id;
  std::int32_t position, combo_count, isStatusDown, deadTurn, comboStartTurn, tgt_pts;
  SEffectList effects;
  SAggregate aggregate;
  std::int32_t inputTurn, isOnline, isAutoMode, skillCmdSize;
  SCommandInfoWork attackCmd, specialCardCmd, skillCmds[4];
  std::array<std::int32_t, 8> work;  // the rules' words, then what has no field here
};

struct SBattleAvatarWork {
  SBattleParamWork param;
  SAvatarStatus st;
  SChangeRequestList chngReq;
};

struct SBattleContextWork {
  std::int32_t battle, turn, rSeed, genUID, rSeedAI, team_0__btl_pow;
  std::array<std::int64_t, 3> team_0__cmdAvatarID;
  std::int32_t team_0__team_combo, team_0__max_team_combo, team_1__btl_pow, pad;
  std::array<std::int64_t, 3> team_1__cmdAvatarID;
  std::int32_t team_1__team_combo, team_1__max_team_combo, avatarSize, pad2;
  std::array<SBattleAvatarWork, maxFighters> avatars;
  SCommandStack cmds;
  SBattleResult res;
};
// A change of these sizes stops the build here, before it can shift the fields of an image
// unnoticed.
static_assert(sizeof(SBattleParamWork) == 6'800 && sizeof(SBattleAvatarWork) == 7'152 &&
              sizeof(SBattleContextWork) == 188'288 && offsetof(SBattleContextWork, avatars) == 104);

// What stands before the packed bytes.
struct Frame {
  std::array<char, 8> magic;
  std::uint32_t unpackedSize, packedSize;
  std::int64_t version;
  std::array<char, 824> reserved;

  // Builds the one frame that belongs to a packed length. It serves the writer and the reader, so
  // the two can't disagree.
  static Frame around(std::size_t packed) {
    Frame frame{{}, sizeof(SBattleContextWork), static_cast<std::uint32_t>(packed), engineVersion, {}};
    workImageMagic.copy(frame.magic.data(), frame.magic.size());
    return frame;
  }
};
static_assert(sizeof(Frame) == workImageFrame);

template <class Record>
ByteView bytesIn(const Record& record) {
  return {reinterpret_cast<const std::uint8_t*>(&record), sizeof record};
}

// One list serves both ways: `pair(in the context, in the image)`.
void pairFighter(auto& fighter, auto& image, auto pair) {
  auto& p = fighter.param;
  auto& w = image.param;
  pair(p.avatar_id, w.avatar_id), pair(p.user_id, w.user_id), pair(p.position, w.position);
  pair(p.combo_count, w.combo_count), pair(p.isStatusDown, w.isStatusDown), pair(p.deadTurn, w.deadTurn);
  pair(p.comboStartTurn, w.comboStartTurn), pair(p.tgt_pts, w.tgt_pts), pair(p.effects, w.effects);
  pair(p.aggregate, w.aggregate), pair(p.inputTurn, w.inputTurn), pair(p.isOnline, w.isOnline);
  pair(p.isAutoMode, w.isAutoMode), pair(p.skillCmdSize, w.skillCmdSize);
  pair(p.attackCmd.remain, w.attackCmd.remain), pair(p.specialCardCmd.remain, w.specialCardCmd.remain);
  for (int i = 0; i < 4; ++i) pair(p.skillCmds[i].remain, w.skillCmds[i].remain);
  // The rules' words take places 0 to 2, and the five values after them begin at 3. One more
  // rules' word would run into the team id.
  static_assert(FighterWords == 3);
  for (int i = 0; i < FighterWords; ++i) pair(p.work[i], w.work[i]);
  pair(p.team_id, w.work[3]), pair(p.bs.hp, w.work[4]), pair(p.bs.op, w.work[5]);
  pair(p.bs_max.hp, w.work[6]), pair(p.bs_max.op, w.work[7]);
  pair(fighter.st, image.st), pair(fighter.chngReq, image.chngReq);
  // A client tries the image before it has the fighters, and a waiting card must pass the check then too.
  pair(p.specialCardCmd.cmd_id, w.specialCardCmd.pad);
}

void pairBattle(auto& battle, auto& image, auto pair) {
  pair(battle.battle, image.battle), pair(battle.turn, image.turn), pair(battle.rSeed, image.rSeed);
  pair(battle.genUID, image.genUID), pair(battle.rSeedAI, image.rSeedAI);
  auto& [red, blue] = battle.team;
  pair(red.btl_pow, image.team_0__btl_pow), pair(red.cmdAvatarID, image.team_0__cmdAvatarID);
  pair(red.team_combo, image.team_0__team_combo), pair(red.max_team_combo, image.team_0__max_team_combo);
  pair(blue.btl_pow, image.team_1__btl_pow), pair(blue.cmdAvatarID, image.team_1__cmdAvatarID);
  pair(blue.team_combo, image.team_1__team_combo), pair(blue.max_team_combo, image.team_1__max_team_combo);
  // The count has to be paired before the loop below, which runs to the image's avatarSize. In
  // packing that is still 0 until here.
  pair(battle.avatars.avatarSize, image.avatarSize), pair(battle.cmds, image.cmds),
      pair(battle.res, image.res);
  for (int i = 0; i < image.avatarSize; ++i) pairFighter(battle.avatars.avatars[i], image.avatars[i], pair);
}

}  // namespace

Bytes packWork(const SBattleContext& battle) {
  // Starts as zeros, so the padding and the unused fighters don't bring stray memory into the
  // image.
  const auto work = std::make_unique<SBattleContextWork>();
  pairBattle(battle, *work, [](const auto& own, auto& packed) { packed = own; });
  const Bytes packed = gzip(bytesIn(*work));
  const Frame frame = Frame::around(packed.size());
  Bytes image(bytesIn(frame).begin(), bytesIn(frame).end());
  image.insert(image.end(), packed.begin(), packed.end());
  return image;
}

bool expandWork(ByteView image, SBattleContext& battle) {
  if (image.size() < workImageFrame) return false;
  const ByteView packed = image.subspan(workImageFrame);
  // Compares the 848 bytes as a whole: the magic, both sizes, the engine's version and the
  // reserved zeros. An image from another engine version ends here.
  if (!std::ranges::equal(image.first(workImageFrame), bytesIn(Frame::around(packed.size())))) return false;
  const auto bytes = gunzip(packed, sizeof(SBattleContextWork));
  if (!bytes || bytes->size() != sizeof(SBattleContextWork)) return false;
  const auto work = std::make_unique<SBattleContextWork>();
  std::memcpy(work.get(), bytes->data(), bytes->size());
  // The count comes from the image and bounds the loops here and in pairBattle, so it must be
  // checked before they run.
  if (work->avatarSize < 0 || work->avatarSize > maxFighters) return false;

  const auto after = std::make_unique<SBattleContext>(battle);
  after->avatars = {};
  // Fighters take the image's order, not the battle's. One that the battle knows by its id is
  // copied with its names and skills, and then gets the packed fields; an unknown one has the
  // packed fields alone.
  for (int i = 0; i < work->avatarSize; ++i)
    if (const Fighter* known = battle.find(work->avatars[i].param.avatar_id))
      after->avatars.avatars[i] = *known;
  pairBattle(*after, *work, [](auto& own, const auto& packedValue) { own = packedValue; });
  // Checks the merged battle, since the image and the client's context can each be sound and still
  // not fit together.
  if (checkContext(*after)) return false;
  sumTeams(battle = *after);
  return true;
}

}  // namespace gvg
