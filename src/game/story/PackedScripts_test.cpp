// The scripts and the pages as they are delivered.
#include <gmock/gmock.h>
#include <sanitizer/allocator_interface.h>

#include <random>

#include "assets/bundles/gdResource.h"
#include "assets/sound/gsSound.h"
#include "engine/base/Format.h"
#include "machine/ObjWriter.h"
#include "machine/gsQScriptEngine.h"
#include "protocol/Mission.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"
#include "tables/ids/eSoundBGMTable.h"
#include "tables/rows/M_Assetbundle.h"
#include "tables/rows/M_MissionWave.h"
#include "tables/rows/M_Resource.h"
#include "tables/rows/TutorialAdvTable.h"
#include "tables/rows/TutorialDialogTable.h"
#include "tests/tools/Fighting.h"
#include "ui/dialog/UIDialogHolder.h"

namespace {

// Each of its commands reads all that it is given, and takes a frame.
struct Rehearsal : gsQScriptEngine {
  // Retries on the first call and goes on at the second, so a script is suspended once per
  // command. Each argument is read as a number and as a text, whatever its declared kind, so
  // damaged ones meet both ways of reading.
  static qk::CommandResult standIn(qk::Call& call) {
    for (std::size_t i = 0; i < call.arguments.size(); ++i) call.give(call.integer(i) + call.text(i).size());
    return call.isFirst() ? qk::CMD_BREAK_RETRY : qk::CMD_NEXT;
  }
  // Expands the game's own command list with standIn in place of each function, so the numbers,
  // arguments and results stay the real ones.
  static constexpr qk::Command commands[] = {
#define COMMAND(number, name, arguments, result, function) {number, #name, arguments, result, standIn},
#include "machine/Commands.inc"
#undef COMMAND
  };
  Rehearsal() : gsQScriptEngine(commands) {}

  // Runs INITPROC at once, FRAMEPROC a frame at a time, and ENDPROC only when the frames have come
  // to an end. Suspended means that the frames ran out first; a failure in one of the three gives
  // Failed.
  Outcome play(Bytes script, int frames) {
    if (!init(std::move(script), 4096) || !executeAtOnce(qk::INITPROC, 0) || !setEntryPoint(qk::FRAMEPROC))
      return Failed;
    Outcome outcome = Suspended;
    while (outcome == Suspended && frames--) outcome = execute();
    return outcome == Finished && !executeAtOnce(qk::ENDPROC, 0) ? Failed : outcome;
  }
};

// Sorted by path, so that the seeded damage below falls on the same scripts in the same order at
// each run.
std::map<std::string, Bytes> packedScripts() {
  std::map<std::string, Bytes> all;
  for (const auto& row : gdTable::Instance()->Resource)
    if (row.path.ends_with(".bbq.bytes"))
      all[row.path] =
          *gdResource::LoadDownload<const Bytes>(row.resource_id, gdResource::USER)->GetAsset<const Bytes>();
  return all;
}

// The sanitizers are the judges of the damaged ones; the counts show that the damage gets past the loader.
TEST(PackedScripts, RunToTheirEndsAndWhenDamagedEndWaitOrFailWithAnError) {
  Playing game(Newcomer);
  std::mt19937 random(18);
  std::set<qk::Error> errors;
  for (const auto& [path, sound] : packedScripts()) {
    EXPECT_EQ(Rehearsal().play(sound, 5000), Rehearsal::Finished) << path;
    for (int round = 0; round < 30; ++round) {
      Bytes script = sound;
      // One to six flips of a single bit; two of them may meet and undo each other.
      for (int damages = 1 + random() % 6; damages--;) script[random() % script.size()] ^= 1 << random() % 8;
      Rehearsal run;
      // Finishing and still waiting after 300 frames are both fine for a damaged script; only a
      // failure has to explain itself.
      if (run.play(script, 300) != Rehearsal::Failed) continue;
      // Only an entry function whose number was damaged in its run has no result and no error.
      EXPECT_TRUE(run.error() != qk::QERROR_NULL || run.getState() == qk::QKS_END) << path << " " << round;
      errors.insert(run.error());
    }
  }
  EXPECT_THAT(errors, testing::IsSupersetOf({qk::QERROR_UNKNOWN_OPCODE, qk::QERROR_NOT_FOUND_SYSFUNC,
                                             qk::QERROR_STACK_ILLEGAL_REFERENCE}));
}

TEST(PackedScripts, OfTheQuizAndTheFirstTutorialComeFirstAndScenesSecond) {
  using Attr = Table::eM_AssetbundleAttr;
  Playing game(Newcomer);
  const gdTable& tables = *gdTable::Instance();
  EXPECT_EQ(gdResource::BundleOf(Resource::dokidoki_quiz_bbq)->attr, Attr::FIRST_DOWNLOAD);
  for (const auto& row : tables.TutorialAdv)
    if (row.res_id != Resource::resource_test_tutorial_bbq)
      EXPECT_EQ(gdResource::BundleOf(row.res_id)->attr, Attr::FIRST_DOWNLOAD) << row.res_id;
  // A script number of 0 stands for no scene. Missions below 10000 must have their scenes in the
  // first download, the others, such as 10011, in the second.
  for (const auto& wave : tables.MissionWave)
    for (const std::uint32_t script : {wave.start_script, wave.end_script})
      if (script)
        EXPECT_EQ(gdResource::BundleOf(script)->attr,
                  wave.mission_id < 10000 ? Attr::FIRST_DOWNLOAD : Attr::SECOND_DOWNLOAD);
}

#if __has_feature(address_sanitizer)
// Builds a script by hand that loops for ever: main calls speak with a long text, speak hands it
// to a command, and standIn suspends once at each call. One frame is thus one turn of the loop.
TEST(ScriptMachine, AllocatesNothingInALongLoop) {
  using namespace qk;
  qk::ObjWriter writer;
  writer.function(1, "speak", QTID_INT32, {QTID_STR256});
  writer.op(QOP_PUSH_LOCAL, QTID_STR256, {0});
  writer.op(QOP_CALL_SYSFUNC, QTID_INT32, {20, 1});
  writer.op(QOP_RETURN_FUNC);
  writer.function(FRAMEPROC, "main");
  writer.place(0);
  writer.op(QOP_PUSH_AREA, QTID_VOID, {0});
  // 200 characters are more than a std::string keeps inside itself, so a copy made on the way
  // would have to allocate.
  writer.op(QOP_PUSH_CONST, QTID_STR256, {writer.text(std::string(200, 'x'))});
  writer.call(1);
  writer.op(QOP_INC);
  writer.op(QOP_POP_WORK, QTID_INT32, {writer.variable(QTID_INT32)});
  writer.jump(QOP_JUMP_R, 0);
  Rehearsal run;
  ASSERT_TRUE(run.init(writer.bytes(), 4096) && run.setEntryPoint(FRAMEPROC));

  // Static, because the hooks are plain functions and can't capture; per thread, so that other
  // threads' allocations don't disturb the count.
  static thread_local int allocations = 0;
  __sanitizer_install_malloc_and_free_hooks([](const volatile void*, std::size_t) { ++allocations; },
                                            [](const volatile void*) {});
  allocations = 0;
  int frames = 0;
  while (frames < 20'000 && run.execute() == Rehearsal::Suspended) ++frames;
  EXPECT_EQ(allocations, 0);
  EXPECT_EQ(frames, 20'000);
  writer.bytes();
  EXPECT_GT(allocations, 0);  // the count would have noticed
}
#endif

// The scene is read over the music of the mission selection; the wave's own music is expected only
// after the scene has been skipped and the battle plays.
TEST(Scenes, OneIsReadBeforeAnIslandAndThenItsBattleHasItsMusic) {
  Fighting game(Veteran);
  game.showsScenes = true;
  game.prepare(10011);
  game.enter();
  game.until([&] { return game.reaches("win_serif/window/window_bg/btn_skip"); }, Fighting::longest);
  game.frames(20);
  game.look("story/before_a_battle");
  EXPECT_EQ(gsSound::BgmId(), Table::eSoundBGMTable::BGM003_MISSIONSELECT);
  game.longTap("win_serif/window/window_bg/btn_skip", 10);
  game.untilPlaying();
  EXPECT_EQ(gsSound::BgmId(), gdTable::Instance()->MissionWave.Item(111)->bgm);
}

TEST(Scenes, OneIsReadAfterAnIslandsLastBattleAndThenTheWinIsReported) {
  Fighting game(Veteran);
  game.showsScenes = true;
  game.prepare(10016);
  btl::BattleData::IsAutoMode() = true;
  for (btl::SBattleAvatar& fighter : btl::BattlePrepare::I().avatars)
    if (fighter.team() == 1) fighter.param.equipAttack = 50'000;
  game.enter();
  game.untilPlaying();
  game.tap("btn_speed");
  game.until([&] { return game.reaches("win_serif/window/window_bg/btn_skip"); }, Fighting::longest);
  // Going back must not leave the scene: its text is still there afterwards, and the result hasn't
  // been sent.
  game.back();
  game.look("story/after_a_battle");
  EXPECT_THAT(game.text("win_serif"), testing::HasSubstr("グリモ"));
  EXPECT_FALSE(game.reaches("btn_speed"));
  EXPECT_THAT(game.asked(endpoints::MissionResult), testing::IsEmpty());

  game.longTap("win_serif/window/window_bg/btn_skip", 6);
  game.until([&] { return game.view() == View::UISingleResultView; });
  EXPECT_FALSE(game.find("_UIAdvView"));
  EXPECT_THAT(game.asked(endpoints::MissionResult), testing::SizeIs(1));
}

// Opens the books that cover the given rows one after another and looks at each page. The rows of
// a book must follow each other and last must be the end of one, as id moves on by pages within
// the inner loop.
void lookAtPages(int first, int last) {
  Playing game(Veteran, View::UIGiftBoxView);
  const auto& table = gdTable::Instance()->TutorialDialog;
  for (int id = first; id <= last;) {
    std::vector<UITutorialDialog::DT_INFO> book;
    for (const auto& row : table)
      if (row.dialog_id == table.Item(id)->dialog_id)
        book.push_back({row.res_id, static_cast<int>(row.title_id)});
    UIDialogHolder::OpenTutorial(book);
    game.settle();
    // For three pages, left is 2, 1 and 0 here: two taps on the arrow, then one on close.
    for (std::size_t left = book.size(); left--;) {
      game.look(formatText("lessons/page_{0:D2}", id++));
      game.tap(left ? "DialogHolder/…/btn_arrow_r" : "DialogHolder/…/btn_close");
    }
  }
  EXPECT_EQ(game.dialog(), "");
}

TEST(TutorialPages, OfAvatarsEquipmentAndCompanions) { lookAtPages(1, 16); }
TEST(TutorialPages, OfTheHarbour) { lookAtPages(17, 34); }
TEST(TutorialPages, OfTheFirstTutorial) { lookAtPages(35, 48); }

}  // namespace
