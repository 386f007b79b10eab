/*
 * Lists the jobs that turn the sources of the sounds into cue sheets. Music, jingles and system
 * effects are each packed as a piece under work/, and the later job "sys" joins these with a few
 * cues of the title's speakers; battle effects and every speaker get a sheet of their own. In the
 * jobs that read sources, these become recordings, which Sheet levels, encodes and collects. Names
 * must be unique within a sheet and again among the joined pieces.
 */
#include "tools/pack/sounds/Sounds.h"

#include <algorithm>
#include <fstream>

#include "assets/sound/SoundCategory.h"
#include "engine/sound/CueSheet.h"
#include "engine/sound/Vorbis.h"
#include "tools/pack/sounds/Band.h"
#include "tools/pack/sounds/Noises.h"

namespace pack {

namespace {

// The game plays music and jingles at 0.15, effects at 0.6 and voices at 1. After that a voice is some 8 dB
// above the music, and the peaks of music, a voice and three effects add up to about 1.
struct Level {
  float loudness;
  double seconds;
  float ceiling;
};
// At the game's volumes the peaks are 0.8 * 0.15 = 0.12 for music, 0.22 for a voice and 3 * 0.36 *
// 0.6 = 0.65 for three effects, together 0.99. Whoever raises one ceiling has to weigh it against
// the others.
constexpr Level musicLevel{0.22f, 8, 0.8f}, jingleLevel{0.3f, 0.5, 0.8f}, effectLevel{0.13f, 0.1, 0.36f},
    voiceLevel{0.08f, 0.2, 0.22f};

// Until the download the title's two speakers are heard from "sys", under these names.
const struct { std::string name, sheet; } titleSpeakers[] = {{"ac0010", "ac0010"}, {"ac0020", "ac0040"}};
// joinSystemSheet puts "_0" before these, so they need three digits to give names such as
// ac0020_0602, which is cue 602 of the sheet ac0040.
constexpr int titleCues[] = {601, 602};

class Sheet {
 public:
  void add(const SourceLine& source, Recording recording, SoundCategory category, Level level) {
    if (std::ranges::count(names_, recording.name) != 0) source.refuse(recording.name + " stands twice");
    names_.push_back(recording.name);
    if (!recording.level(level.loudness, level.seconds, level.ceiling))
      source.refuse(recording.name + " is silent");
    writer_.add({.name = recording.name,
                 .number = recording.number,
                 .category = category,
                 .frames = static_cast<std::uint32_t>(recording.frames()),
                 .loops = category == CATEGORY_BGM},
                encodeVorbis(recording.samples, static_cast<int>(recording.channels)));
  }
  Bytes file() const { return writer_.sheet(); }

 private:
  CueSheetWriter writer_;
  std::vector<std::string> names_;
};

std::string sheetPath(const std::string& sheet) { return "sound/" + sheet + ".acb"; }
// Where the cues of a source wait to be joined to "sys".
std::string piecePath(const std::string& source) { return "work/" + source + ".acb"; }

Bytes makeTunes(Job& job, const std::string& file, SoundCategory category) {
  // Blank lines are kept, as a line's number is counted from those before it.
  std::vector<SourceLine> abc;
  for (std::string& text : split(job.read(file), "\n"))
    abc.push_back({file, static_cast<int>(abc.size()) + 1, std::move(text)});
  Band band(Band::Hall);
  Sheet sheet;
  for (const Tune& tune : readTunes(job, abc))
    if (category == CATEGORY_BGM)
      sheet.add(tune.head, band.loop(tune), category, musicLevel);
    else
      sheet.add(tune.head, band.play(tune), category, jingleLevel);
  return sheet.file();
}

Bytes makeEffects(Job& job, const std::string& file, SoundCategory category) {
  Sheet sheet;
  for (auto& [head, loudness, recording] : makeNoises(sourceLinesOf(file, job.read(file)))) {
    recording.trim();
    // An effect of loudness 0.5 is levelled to 0.5 * 0.13 = 0.065; the ceiling stays the same.
    sheet.add(head, std::move(recording), category,
              {loudness * effectLevel.loudness, effectLevel.seconds, effectLevel.ceiling});
  }
  return sheet.file();
}

void makeVoice(Job& job, const SourceLine& speaker) {
  // The cells are the sheet, the file of phrases, the MIDI program, the transposition in semitones
  // and the quarter notes per minute.
  const auto cells = speaker.cells(5);
  const std::string file = "sounds/voices/" + cells[1] + ".txt";
  const auto phrases = job.readIfThere(file);
  if (!phrases) speaker.refuse("there is no " + file);
  const std::string manner[] = {
      "M:none",
      "L:1/16",
      "Q:1/4=" + std::to_string(speaker.parse(cells[4], 40, 400)),
      "K:C",
      "%%MIDI program " + std::to_string(speaker.parse(cells[2], 0, 127)),
      "%%MIDI transpose " + std::to_string(speaker.parse(cells[3], -36, 36)),
      "%%MIDI nobeataccents",
  };

  std::vector<SourceLine> abc;
  // Each phrase becomes a tune of its own, ended by the blank line. With 120 in the speaker's last
  // cell, "601 | TitleCall | c4" becomes tune 601, whose c4 is four sixteenths and lasts half a
  // second. All its lines carry the number of the phrase's line, so that a mistake in them points
  // there.
  for (const SourceLine& line : sourceLinesOf(file, *phrases)) {
    const auto phrase = line.cells(3);
    const auto write = [&](const std::string& text) { abc.push_back({file, line.number, text}); };
    write("X:" + phrase[0]);
    write("T:" + phrase[1]);
    std::ranges::for_each(manner, write);
    write(phrase[2]);
    write("");
  }
  Band band(Band::Close);
  Sheet sheet;
  for (const Tune& tune : readTunes(job, abc))
    sheet.add(tune.head, band.play(tune), CATEGORY_VOICE, voiceLevel);
  job.put(sheetPath(cells[0]), sheet.file());
}

// Hands over each cue of a sheet that an earlier job has made.
void eachCue(Job& job, const std::string& path, const std::function<void(Cue, ByteView)>& take) {
  // The sheet passes through a scratch file because it is opened by its path. The stream is a
  // temporary, so it is closed and written out before the sheet is opened. A sheet that wasn't
  // made leaves the file empty.
  const auto file = job.scratch() / "made.acb";
  std::ofstream(file, std::ios::binary) << textOf(job.made(path).value_or(Bytes()));
  const auto sheet = CueSheet::open(file);
  if (!sheet) throw Mistake{"sounds", 0, "the sheet \"sys\" needs " + path};
  for (const Cue& cue : (*sheet)->cues()) {
    Bytes recording(cue.size);
    (*sheet)->read(cue, 0, recording);
    take(cue, recording);
  }
}

void joinSystemSheet(Job& job, const std::vector<std::string>& sources) {
  CueSheetWriter writer;
  std::vector<std::string> names;
  for (const std::string& source : sources)
    eachCue(job, piecePath(source), [&](Cue cue, ByteView recording) {
      if (std::ranges::count(names, cue.name) != 0)
        throw Mistake{source, 0, cue.name + " is in another file too"};
      names.push_back(cue.name);
      // Looping cues, which are the music, are marked as streamed; the writer's stream is put
      // beside the sheet as sys.awb.
      cue.streamed = cue.loops;
      writer.add(cue, recording);
    });
  for (const auto& speaker : titleSpeakers)
    eachCue(job, sheetPath(speaker.sheet), [&](Cue cue, ByteView recording) {
      if (std::ranges::count(titleCues, cue.number) == 0) return;
      cue.name = speaker.name + "_0" + std::to_string(cue.number);
      writer.add(cue, recording);
    });
  job.put("sound/sys.acb", writer.sheet());
  job.put("sound/sys.awb", writer.stream());
}

}  // namespace

void listSounds(Maker& maker) {
  const std::string speakers = "sounds/speakers.txt";
  const auto voices = maker.readIfThere(speakers);
  // Without a list of speakers no sound is made at all, not even the music.
  if (!voices) return;

  // The longest jobs come first, so that no core is left alone with one at the end.
  std::vector<std::string> pieces;
  const auto addPiece = [&](const std::string& file, auto make, SoundCategory category) {
    maker.add(file, [=](Job& job) { job.put(piecePath(file), make(job, file, category)); });
    pieces.push_back(file);
  };
  addPiece("sounds/jingles.abc", makeTunes, CATEGORY_JINGLE);
  for (const std::string& file : maker.files("sounds/music", ".abc")) addPiece(file, makeTunes, CATEGORY_BGM);
  addPiece("sounds/effects/sys.txt", makeEffects, CATEGORY_SYSTEM_SE);
  maker.add("com", [](Job& job) {
    job.put(sheetPath("com"), makeEffects(job, "sounds/effects/com.txt", CATEGORY_BATTLE_SE));
  });

  std::vector<std::string> sheets;
  for (const SourceLine& speaker : sourceLinesOf(speakers, *voices)) {
    const std::string sheet = speaker.cells(5)[0];
    if (std::ranges::count(sheets, sheet) != 0) speaker.refuse(sheet + " stands twice");
    sheets.push_back(sheet);
    // The line's text is the recipe but its number isn't, so a speaker whose line only moves keeps
    // its sheet.
    maker.add(sheet, speaker.text, [=](Job& job) { makeVoice(job, speaker); });
  }

  maker.add("configuration",
            [](Job& job) { job.put("sound/sound.acf", job.read("sounds/configuration.json")); });
  std::string recipe;
  // The list of pieces is the recipe, so that a tune added or taken away makes "sys" anew.
  for (const std::string& piece : pieces) recipe += piece + '\n';
  maker.addLater("sys", recipe, [=](Job& job) { joinSystemSheet(job, pieces); });
}

}  // namespace pack

MAKER(sounds) { pack::listSounds(maker); }
