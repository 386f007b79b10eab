/*
 * Reads the lines that move a puppet and turns them into clips with tracks, data and marks. take()
 * only collects the lines, so clips may refer to others that come later; finish() does the
 * reading, once the rig has its parts. Clips can copy, layer or pose one another: clip() reads
 * each label when it is first asked for and keeps the result. Values pass through entriesOf(),
 * which pairs them with frames, and keyOf(), which settles how they ease. Cells that are named on
 * the way are entered into the rig.
 */
#include "tools/pack/puppets/Motions.h"

#include <algorithm>

#include "engine/base/Text.h"

namespace pack::puppets {

using namespace puppet;

namespace {

constexpr int longestClip = 10'000;

// One word may drive several channels: "scale" sets both directions, and "color" is split into
// three tracks.
const std::map<std::string, std::vector<Channel>> channels{
    {"x", {Channel::X}},         {"y", {Channel::Y}},
    {"turn", {Channel::Turn}},   {"depth", {Channel::Depth}},
    {"sx", {Channel::ScaleX}},   {"sy", {Channel::ScaleY}},
    {"wide", {Channel::Wide}},   {"tall", {Channel::Tall}},
    {"alpha", {Channel::Alpha}}, {"scale", {Channel::ScaleX, Channel::ScaleY}},
    {"cell", {Channel::Cell}},   {"color", {Channel::Red, Channel::Green, Channel::Blue}},
    {"show", {Channel::Show}}};

// The key is what follows the digits of a frame, so a bare "12" eases softly.
const std::map<std::string, Ease> eases{{"", Ease::Soft},      {"in", Ease::In},     {"out", Ease::Out},
                                        {"lin", Ease::Linear}, {"back", Ease::Back}, {"cut", Ease::Cut}};

float valueOf(Rig& rig, Channel channel, const std::string& word, const Line& line) {
  switch (channel) {
    case Channel::Red:
      return line.colorOf(word).r;
    case Channel::Green:
      return line.colorOf(word).g;
    case Channel::Blue:
      return line.colorOf(word).b;
    case Channel::Cell:
      // Tracks hold numbers only, so a cell is stored as its number in the rig.
      return static_cast<float>(enterCell(rig, word));
    case Channel::Show:
      return static_cast<float>(line.wholeOf(word, 0, 1));
    default:
      return line.numberOf(word);
  }
}

// Cell and the channels that the enum has after it can't pass through values in between, so they
// jump whatever ease was asked for.
Key keyOf(Channel channel, int frame, float value, Ease ease) {
  return {frame, value, channel >= Channel::Cell ? Ease::Cut : ease};
}

// The last hit has the number 0.
void addHits(Clip& clip, const Line& line, int type) {
  if (line.words.size() < 2) line.refuse("the frames are missing");
  // The count runs down: frames 5, 9 and 14 get the numbers 2, 1 and 0. Each frame must be later
  // than the one before, which least sees to.
  int least = 0, left = static_cast<int>(line.words.size()) - 1;
  for (Words words(line); !words.done();) {
    const int frame = words.whole(least, clip.frames - 1);
    clip.data.push_back({frame, "HITNO", --left});
    clip.data.push_back({frame, "HITTYPE", type});
    least = frame + 1;
  }
}

KeyData keyDataOf(const Line& line, int frames) {
  Words words(line);
  KeyData data{words.whole(0, frames - 1), words.word()};
  const std::string& value = words.word();
  // Digits and minus signs alone make a number; anything else is kept as text.
  if (value.find_first_not_of("-0123456789") == value.npos)
    data.number = line.wholeOf(value, -1'000'000, 1'000'000);
  else
    data.text = value;
  if (!words.done()) words.refuseNext();
  return data;
}

}  // namespace

int partOf(const Rig& rig, const std::string& name, const Line& asker) {
  const int part = rig.partNumber(name);
  if (part < 0) asker.refuse("there is no part \"" + name + "\"");
  return part;
}

// New names go to the end, so numbers that tracks already hold stay right.
int enterCell(Rig& rig, const std::string& name) {
  if (rig.cellNumber(name) < 0) rig.cells.push_back(name);
  return rig.cellNumber(name);
}

bool Motions::take(const Line& line) {
  Words words(line, 0);
  if (words.take("rest") || words.take("always")) {
    constants_.push_back(&line);
  } else if (words.take("clip") || words.take("pose")) {
    const std::string& label = words.word();
    if (label.ends_with("_re")) line.refuse("twins are mirrored by the player");
    // A later clip of the same label takes the place of the earlier one, so the order of the clips
    // stays. Only the pointer is kept, hence the lines must live until finish().
    const auto earlier = std::ranges::find(heads_, label, [](const Line* head) { return head->words[1]; });
    (earlier == heads_.end() ? heads_.emplace_back() : *earlier) = &line;
  } else {
    return false;
  }
  return true;
}

std::set<std::string> Motions::finish() {
  for (const Line* line : constants_)
    line->words[0] == "rest" ? addTracks(rig_.always, *line, 1, {}) : addLayers(rig_.always, *line);
  std::set<std::string> poses;
  for (const Line* head : heads_) {
    rig_.clips.push_back(clip(head->words[1], *head));
    if (head->words[0] == "pose") poses.insert(head->words[1]);
  }
  return poses;
}

const Clip& Motions::clip(const std::string& label, const Line& asker) {
  const auto head = std::ranges::find(heads_, label, [](const Line* one) { return one->words[1]; });
  if (head == heads_.end()) asker.refuse("there is no clip or pose \"" + label + "\"");
  // The empty entry goes in before the reading starts. If a is made from b and b from a, the
  // second request for a finds it still empty and is refused instead of recursing forever.
  const auto [known, isNew] = clips_.try_emplace(label);
  if (isNew) known->second = read(**head);
  if (!known->second) asker.refuse("\"" + label + "\" is made of itself");
  return *known->second;
}

// With "=", the new clip starts as a copy of another, and the lines of its body add to that.
Clip Motions::read(const Line& head) {
  Words words(head, 2);
  Clip made;
  if (words.take("="))
    made = clip(words.word(), head);
  else if (head.words[0] == "clip")
    made.frames = words.whole(1, longestClip);
  if (!words.done()) words.refuseNext();
  // After the copy, which brought the other clip's label along.
  made.label = head.words[1];

  // The columns hold for all lines below until the next "frames" line.
  Columns columns;
  for (const Line& line : head.body) {
    Words rest(line, 0);
    if (rest.take("frames")) {
      for (columns.clear(); !rest.done();) columns.push_back(columnOf(rest.word(), line));
    } else if (rest.take("with")) {
      addLayers(made.tracks, line);
    } else if (rest.take("poses")) {
      addPoses(made.tracks, line, columns);
    } else if (rest.take("hits") || rest.take("cures")) {
      // A clip that is another's under a new label may strike where that one cures.
      std::erase_if(made.data, [](const KeyData& data) { return data.part.starts_with("HIT"); });
      // The type is 1 for hits and 0 for cures.
      addHits(made, line, line.words[0] == "hits");
    } else if (rest.take("key")) {
      made.data.push_back(keyDataOf(line, made.frames));
    } else if (rest.take("mark")) {
      made.marks.push_back({rest.word(), rest.whole(0, made.frames - 1)});
    } else {
      addTracks(made.tracks, line, 0, columns);
    }
  }
  // Stable, so that at one frame a HITNO stays before its HITTYPE.
  std::ranges::stable_sort(made.data, {}, &KeyData::frame);
  return made;
}

Motions::Column Motions::columnOf(const std::string& word, const Line& line) {
  // "12out" has two digits and the ease "out". In a word of digits alone the search finds nothing,
  // and its size is taken.
  const std::size_t digits = std::min(word.find_first_not_of("0123456789"), word.size());
  const auto ease = eases.find(word.substr(digits));
  if (digits == 0 || ease == eases.end()) line.refuse("\"" + word + "\" is no frame like 12 or 12out");
  return {line.wholeOf(word.substr(0, digits), 0, longestClip), ease->second};
}

// Values stand in the columns, name their own frames, or one holds throughout.
Motions::Entries Motions::entriesOf(const std::vector<std::string>& words, const Columns& columns,
                                    const Line& line) {
  // Under the frames 0 10 20, the values "1 . 5" give entries at 0 and 20 only. "5:3" puts the
  // value 3 at frame 5 whatever the columns say, and a single bare value ignores them.
  Entries entries;
  for (std::size_t i = 0; i < words.size(); ++i) {
    if (const auto pieces = split(words[i], ":"); pieces.size() == 2)
      entries.emplace_back(columnOf(pieces[0], line), pieces[1]);
    else if (words.size() == 1)
      entries.emplace_back(Column{}, words[i]);
    else if (words.size() != columns.size())
      line.refuse(std::to_string(words.size()) + " values stand under " + std::to_string(columns.size()) +
                  " frames");
    else if (words[i] != ".")
      entries.emplace_back(columns[i], words[i]);
  }
  if (entries.empty()) line.refuse("the values are missing");
  // Also needed where values name their own frames, since those can come in any order.
  for (std::size_t i = 1; i < entries.size(); ++i)
    if (entries[i].first.frame <= entries[i - 1].first.frame) line.refuse("the frames must rise");
  return entries;
}

void Motions::addLayers(std::vector<Track>& tracks, const Line& line) {
  for (Words words(line); !words.done();) {
    const Clip& layer = clip(words.word(), line);
    for (Track track : layer.tracks) {
      // A moving track keeps the length of the clip it came from, as the clip that takes it in may
      // have another. One with a single key doesn't change and needs no period.
      if (track.period == 0 && track.keys.size() > 1) track.period = layer.frames;
      tracks.push_back(std::move(track));
    }
  }
}

void Motions::addTracks(std::vector<Track>& tracks, const Line& line, std::size_t first,
                        const Columns& columns) {
  if (line.words.size() < first + 3) line.refuse("a track has parts, what changes, and values");
  const auto names = split(line.words[first], ",");
  for (auto word = line.words.begin() + static_cast<int>(first) + 1; word != line.words.end();) {
    const auto named = channels.find(*word);
    if (named == channels.end()) line.refuse("\"" + *word + "\" is nothing that a track can change");
    // The values of a channel run up to the next word that names a channel, so one line can set
    // several.
    const auto next =
        std::find_if(++word, line.words.end(), [](auto& one) { return channels.contains(one); });
    const Entries entries = entriesOf({word, next}, columns, line);
    word = next;
    for (const std::string& name : names)
      for (const Channel channel : named->second) {
        // A minus before a part's name gives it the opposite movement: 30 becomes -30 in channels
        // that the enum has before ScaleX. Others, such as scales and colours, keep their value.
        // The minus is cut off before the part is looked up.
        const bool opposite = name.starts_with('-');
        const float sign = opposite && channel < Channel::ScaleX ? -1 : 1;
        Track& track = tracks.emplace_back(Track{partOf(rig_, name.substr(opposite), line), channel});
        for (const auto& [column, value] : entries)
          track.keys.push_back(
              keyOf(channel, column.frame, sign * valueOf(rig_, channel, value, line), column.ease));
      }
  }
}

// Whatever any of the poses changes gets a key at each of them.
void Motions::addPoses(std::vector<Track>& tracks, const Line& line, const Columns& columns) {
  const Entries entries = entriesOf({line.words.begin() + 1, line.words.end()}, columns, line);
  // Gathered by part and channel, so that poses which change the same thing share one track.
  std::map<std::pair<int, Channel>, Track> made;
  for (std::size_t i = 0; i < entries.size(); ++i) {
    // A "-" is the puppet at rest: it adds nothing, but its frame still gets a key in each track.
    if (entries[i].second == "-") continue;
    for (const Track& from : clip(entries[i].second, line).tracks) {
      const auto [place, isNew] = made.try_emplace({from.part, from.channel}, Track{from.part, from.channel});
      auto& keys = place->second.keys;
      // The keys start at rest and match the entries one for one, which lets i serve for both. If
      // only the second of three poses turns an arm, its keys are rest, turned, rest.
      if (isNew)
        for (const auto& [column, _] : entries)
          keys.push_back(
              keyOf(from.channel, column.frame, atRest(rig_.parts[from.part], from.channel), column.ease));
      // Combined, not replaced, because one pose may have several tracks for the same part and
      // channel.
      keys[i].value = combined(from.channel, keys[i].value, from.at(0));
    }
  }
  for (auto& [_, track] : made) tracks.push_back(std::move(track));
}

}  // namespace pack::puppets
