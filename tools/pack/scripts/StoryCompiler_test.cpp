/*
 * Compiles short stories held in memory and checks either the transcript of their run on the
 * script engine or the refusal that the compiler throws. A story goes in as a.txt beside a few
 * shared files, and the resulting bytes are loaded into an engine whose commands write down what
 * they are given. The opening procedure runs once, then the frame procedure until it no longer
 * suspends, and the closing procedure gives the number that ends the transcript.
 */
#include "tools/pack/scripts/StoryCompiler.h"

#include <gmock/gmock.h>

#include "machine/gsQScriptEngine.h"

namespace {

struct Written final : pack::Sources {
  std::map<std::string, std::string> texts{
      {"stories/shared/talk.txt", "proc say text who, text words\n AdvMsgName who\n AdvMsgText words\nend"},
      {"stories/shared/start.txt", "use talk\nWait 1\nproc half n\n return 10 / n\nend"},
      {"stories/shared/wrong.txt", "\nWait"}};

  std::optional<std::string> readIfThere(const std::string& file) override {
    return texts.contains(file) ? std::optional(texts[file]) : std::nullopt;
  }
  std::vector<std::string> files(const std::string&, const std::string&) override { return {}; }
};

// ミナト is the one name known from outside, as 7. Any other name that the story doesn't define gets
// nullopt and has to be refused as unknown.
Bytes compiled(const std::string& story) {
  Written written;
  written.texts["a.txt"] = story;
  return pack::compileStory(written, "a.txt", [](const std::string& name) {
    return name == "ミナト" ? std::optional<pack::StoryConstant>(7) : std::nullopt;
  });
}

// Its commands write their arguments down, take a frame, and give the first one back.
struct Listener : gsQScriptEngine {
  static qk::CommandResult listen(qk::Call& call) {
    // The first call asks to be retried, which ends the frame before anything is written. Without
    // this test for the first call the command would ask for a retry for ever.
    if (call.isFirst()) return qk::CMD_BREAK_RETRY;
    for (const qk::ValueInfo& value : call.arguments)
      call.host<Listener>().heard +=
          (qk::isText(value.nKind) ? std::string(value.text()) : std::to_string(value.integer())) + ' ';
    call.give(call.integer(0));
    return qk::CMD_NEXT;
  }
  // The letters are the kinds of the arguments and of the result, i for an integer and s for a
  // text. DebugToStr has the engine's own handler, so it leaves no trace in the transcript.
  static constexpr qk::Command commands[] = {{2, "DebugToStr", "i", 's', qk::onDebugToStr},
                                             {9, "Wait", "i", 'i', listen},
                                             {12, "Fade", "ii", 'i', listen},
                                             {20, "AdvMsgText", "s", 'i', listen},
                                             {21, "AdvMsgName", "s", 'i', listen}};
  std::string heard;

  // A story that is refused throws here, before anything runs. The opening procedure has to finish
  // with 0 before the frame procedure becomes the entry point that play() drives.
  explicit Listener(const std::string& story) : gsQScriptEngine(commands) {
    init(compiled(story), 4096);
    EXPECT_EQ(executeAtOnce(qk::INITPROC, 0), 0);
    setEntryPoint(qk::FRAMEPROC);
  }
  std::string play() {
    Outcome outcome;
    do outcome = execute();
    while (outcome == Suspended);
    if (outcome == Failed) return heard + "fails in line " + std::to_string(line());
    return heard + "= " + std::to_string(executeAtOnce(qk::ENDPROC, 0).value());
  }
};

TEST(StoryLanguage, PlaysAsItReads) {
  const std::string longest(255, 'x');
  // In the third case 20 - 6 - 6 is 8, and -7 / 2 is cut to -3, so that -3 + 2 * 10 is 17. "5 0 0
  // 1" shows that the last argument is worked out first and that "and" and "or" skip a right side
  // they don't need: Wait(5) is heard, then Wait(0), then Fade with 0 and 1. In the recursive case
  // sum(0) is 0, sum(1) is 10 + 0 + 1 = 11, and sum(2) is 20 + 11 + 1 = 32.
  const std::pair<std::string, std::string> cases[] = {
      {"", "= 0"},
      {"Fade ミナト, -2  # a remark\nFade(3, 4)\nWait (1 + 2) * 3\nreturn 5\nWait 6", "7 -2 3 4 9 = 5"},
      {"Fade 20 - 6 - 2 * 3, -7 / 2 + 17 % 5 * 10", "8 17 = 0"},
      {"Fade 2 <= 2, 2 < 2\nFade 3 >= 4, 3 > 2\nFade not 1 == 2, 1 or 0 and 0", "1 0 0 1 1 1 = 0"},
      {"Fade Wait(0) and Wait(1), Wait(5) or Wait(6)\nreturn (2 and 3) + (0 or 4)", "5 0 0 1 = 2"},
      {"use talk\nミナト: 一\\n二 # \"三\"\n: しずか", "ミナト 一\n二 # \"三\"  しずか = 0"},
      {"use talk\n: " + longest, ' ' + longest + " = 0"},
      {"text t = \"a\\\"#\"\nAdvMsgText t\nt = DebugToStr(12)\nFade t == \"12\", t != \"12\"",
       "a\"# 1 0 = 0"},
      {"const twice = 2 * ミナト\nint n = twice\nwhile n > 5\n n = n - 4\n Wait n\nend", "10 6 2 = 0"},
      {"for i = 1 to 3\n if i == 1\n  Wait 10\n else if i == 2\n  Wait 20\n else\n  Wait 30\n end\nend\n"
       "for i = 1 to 0\n Wait i\nend",
       "10 20 30 = 0"},
      // Each call has variables of its own, which outlast the calls that it makes and the frames between.
      {"proc sum n\n int own = n * 10\n text name = DebugToStr(n)\n if n > 0\n  for i = 1 to 1\n"
       "   int below = sum(n - 1)\n   own = own + below + i\n  end\n end\n AdvMsgText name\n return "
       "own\nend\n"
       "return sum(2)",
       "0 1 2 = 32"},
      {"int calls = 0\nproc text pick text a, n, text b\n calls = calls + 1\n if n == 1\n  return a\n"
       " else if n\n  return b\n end\nend\n"
       "for n = 0 to 2\n AdvMsgText pick(\"x\", n, \"y\")\nend\nreturn calls",
       " x y = 3"},
      {"use start\nuse talk\nuse start\nreturn half(2)", "1 = 5"},
      {"use start\n\nWait 1 / 0", "1 fails in line 3"},
      {"use start\nhalf 0", "1 fails in line 10004"},
  };
  for (const auto& [story, heard] : cases) EXPECT_EQ(Listener(story).play(), heard) << story;
}

TEST(StoryLanguage, RefusesWithFileAndLine) {
  const std::pair<std::string, std::string> cases[] = {
      {"\n# remark\nWait ミナ", "a.txt:3: ミナ is unknown"},
      {"jump 1", "a.txt:1: jump is unknown"},
      {"if 1\n int n = 1\nend\nWait n", "a.txt:4: n is unknown"},
      {"proc f n\nend\nWait n", "a.txt:3: n is unknown"},
      {"Fade 1", "a.txt:1: Fade takes an integer, an integer"},
      {"AdvMsgText 1", "a.txt:1: AdvMsgText takes a text"},
      {"proc f\nend\nf 1", "a.txt:3: f takes no arguments"},
      {"use talk\n: " + std::string(256, 'x'), "a.txt:2: the text has 256 bytes, and 255 fit"},
      {"ミナト: やあ", "a.txt:1: a spoken line needs the procedure say: use stage, or use lesson"},
      {"int n = \"1\"", "a.txt:1: a text stands where an integer belongs"},
      {"Wait \"a\" == 1", "a.txt:1: an integer stands where a text belongs"},
      {"proc text f\n return 1\nend", "a.txt:2: an integer stands where a text belongs"},
      {"ミナト = 1", "a.txt:1: ミナト is no variable"},
      {"int ミナト = 1", "a.txt:1: ミナト already has a meaning"},
      {"int n = 1\nconst c = n + 1", "a.txt:2: a constant is made of numbers, texts and other constants"},
      {"while 1\n if 1\n end", "a.txt:1: this has no end"},
      {"while 1\nelse\nend", "a.txt:2: this else belongs to nothing"},
      {"if 1\n proc f\n end\nend", "a.txt:2: a procedure can't stand inside a block"},
      {"Fade 1 2", "a.txt:1: Fade takes an integer, an integer"},
      {"Wait 1 2", "a.txt:1: the end of the line should stand before 2"},
      {"Wait (1", "a.txt:1: \")\" is missing"},
      {"Wait 2147483648", "a.txt:1: 2147483648 is no integer of 32 bits"},
      {"AdvMsgText \"a\\", "a.txt:1: the text has no closing quote"},
      {"use nothing", "a.txt:1: there is no stories/shared/nothing.txt"},
      {"use wrong", "stories/shared/wrong.txt:2: Wait takes an integer"},
  };
  // The try is the body of the loop, so a story that is wrongly accepted is reported and the next
  // one still runs.
  for (const auto& [story, refusal] : cases) try {
      compiled(story);
      ADD_FAILURE() << "accepted: " << story;
    } catch (const pack::Mistake& mistake) {
      EXPECT_EQ(mistake.file + ':' + std::to_string(mistake.line) + ": " + mistake.text, refusal);
    }
}

}  // namespace
