/*
 * Expands the order lines of a block and builds the files they ask for. ordersOf gathers the lines
 * that a block holds or inherits and turns them into orders with plain names. recipeOf joins the
 * script lines behind an order into one text, and make builds its files. Pictures and sprites go
 * to portrait, while textures and models are cut by a Cutter over a Figure read from the order's
 * joined blocks. Both recipeOf and make rely on names that ordersOf has already filled in.
 */
#include "tools/pack/puppets/Order.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/puppet/Model.h"
#include "tools/pack/puppets/Cutter.h"
#include "tools/pack/puppets/Motions.h"
#include "tools/pack/puppets/Portrait.h"

namespace pack::puppets {

namespace {

// Which of a character's three templates holds a label.
const std::vector<std::string> templates[] = {
    {"wait", "backstep", "damage", "death", "instep", "pose_ather", "pose_wait", "prax", "standby",
     "standby_skill", "standby_w", "standby_w_skill", "start", "weakness", "win"},
    {"attack", "skill", "skill2", "skill3"},
    {"dash", "jump", "walk"}};

// "parts_{80000+4*n+i:5}"
std::string filledIn(std::string name, int n, int i, const Line& line) {
  // The digits put in hold no brace, so each round removes one pair and the loop ends. With n = 7
  // and i = 1 the name above becomes "parts_80029", from 80000 + 28 + 1.
  for (std::size_t open; (open = name.find('{')) != name.npos;) {
    const std::size_t close = name.find('}', open);
    if (close == name.npos) line.refuse("a { isn't closed");
    const auto pieces = split(name.substr(open + 1, close - open - 1), ":");
    std::int64_t sum = 0;
    // A minus becomes a term times -1, so "10-n" is read as "10+-1*n". That is why a factor may be
    // as low as -1.
    for (const std::string& term : split(replace(pieces[0], "-", "+-1*"), "+")) {
      std::int64_t product = 1;
      // The remainder keeps the running product below 100'000'000 before each multiplication, so a
      // long chain of factors can't overflow 64 bits.
      for (const std::string& factor : split(term, "*"))
        product = product % 100'000'000 *
                  (factor == "n"   ? n
                   : factor == "i" ? i
                                   : line.wholeOf(factor, -1, 9'999'999));
      sum += product;
    }
    std::string digits = std::to_string(sum);
    const std::size_t width = pieces.size() > 1 ? line.wholeOf(pieces[1], 1, 9) : 1;
    // Pads but never cuts: with ":3" a sum of 10 gives "010", and 12345 stays whole. The min keeps
    // the unsigned difference from wrapping around.
    digits.insert(0, width - std::min(width, digits.size()), '0');
    name.replace(open, close + 1 - open, digits);
  }
  return name;
}

// The cells of hidden parts that none of its clips shows, such as a sword's slash in the template of steps.
std::set<std::string> unseenCells(const puppet::Rig& rig) {
  std::vector<bool> canShow;
  std::vector<std::set<int>> cellsOf;
  for (const puppet::Part& part : rig.parts) {
    canShow.push_back(!part.hidden);
    cellsOf.push_back({part.cell});
  }
  const auto follow = [&](const std::vector<puppet::Track>& tracks) {
    for (const puppet::Track& track : tracks)
      for (const puppet::Key& key : track.keys) {
        // One Show key other than 0, at whatever frame, is enough for a hidden part to count as
        // visible.
        if (track.channel == puppet::Channel::Show && key.value != 0) canShow[track.part] = true;
        if (track.channel == puppet::Channel::Cell) cellsOf[track.part].insert(static_cast<int>(key.value));
      }
  };
  follow(rig.always);
  for (const puppet::Clip& clip : rig.clips) follow(clip.tracks);

  std::set<std::string> unseen, seen;
  for (std::size_t part = 0; part < cellsOf.size(); ++part)
    for (const int cell : cellsOf[part]) (canShow[part] ? seen : unseen).insert(rig.cells[cell]);
  // Parts can share a cell, so one that a visible part uses must stay even if a hidden part names
  // it too.
  for (const std::string& cell : seen) unseen.erase(cell);
  return unseen;
}

// Each label is "label" or "label=clip".
Bytes modelOf(const Figure& figure, Cutter& cutter, const std::vector<std::string>& labels,
              const Line& line) {
  // A copy, because the clips are replaced below while `models` builds three models from the same
  // figure.
  puppet::Rig rig = figure.rig;
  rig.clips.clear();
  for (const std::string& label : labels) {
    // "skill=attack" takes the clip "attack" and calls it "skill". Without "=" the front and the
    // back are the same word.
    const auto names = split(label, "=");
    const auto clip = std::ranges::find(figure.rig.clips, names.back(), &puppet::Clip::label);
    if (clip == figure.rig.clips.end()) line.refuse("there is no clip \"" + names.back() + "\"");
    rig.clips.emplace_back(*clip).label = names.front();
  }
  for (const Layer& layer : figure.layers)
    if (layer.slot) {
      rig.cellMaps.resize(puppet::slotCount);
      rig.cellMaps[*layer.slot] = layer.variant.empty() ? stemOf(layer.file) : split(layer.variant, ".")[0];
    }

  // Must follow the choice of clips: a cell that only "attack" brings into view is left out of a
  // model without that clip.
  const std::set<std::string> unseen = unseenCells(rig);
  std::array<Bytes, puppet::slotCount> pictures;
  std::map<Cutter::Layers, Bytes> made;
  for (int slot = 0; slot < puppet::slotCount; ++slot) {
    const Cutter::Layers layers = cutter.layersOf(slot);
    std::set<std::string> cells = cutter.cellsOf(layers);
    std::erase_if(cells, [&](const std::string& cell) { return unseen.contains(cell); });
    if (cells.empty()) continue;
    // Cells that the rig doesn't know yet get their numbers here, before it is checked and
    // encoded.
    for (const std::string& cell : cells) enterCell(rig, cell);
    // Slots with the same layers share one encoded picture, so it is cut only once. A slot left
    // without cells keeps an empty picture.
    if (!made.contains(layers)) made[layers] = cutter.texture(layers, cells).encode();
    pictures[slot] = made[layers];
  }
  if (const std::string mistake = rig.mistake(); !mistake.empty()) line.refuse(mistake);
  return puppet::Model::encode(rig, pictures);
}

}  // namespace

std::vector<Order> ordersOf(const Script& script, const Block& block) {
  std::vector<Order> orders;
  for (const Said& said : script.linesOf(block.name, block.head)) {
    const Line& line = *said.line;
    if (!isOrder(line)) continue;
    const std::string name = Words(line).word();
    // A fixed name is made only by the block that holds the line, or else its heirs would all make
    // the same file. A name with braces is made by a numbered block, whether the line is its own
    // or inherited.
    if (name.find('{') == name.npos ? said.block != &block : !block.number) continue;
    const auto each = std::ranges::find(line.words, "each");
    std::vector<std::string> added(each + (each != line.words.end()), line.words.end());
    // Without `each` one empty entry remains, which gives a single order for the block alone.
    if (added.empty()) added.emplace_back();
    for (int i = 0; const std::string& other : added) {
      Order order{line, other.empty() ? block.name : block.name + "+" + other};
      // Cuts off `each` and what follows it. "picture each blue" keeps one word and is refused,
      // before words[1] is touched.
      order.line.words.resize(each - line.words.begin());
      if (order.line.words.size() < 2) line.refuse("the name is missing");
      order.line.words[1] = filledIn(name, block.number.value_or(0), i++, line);
      // An heir's line takes the place of an earlier one that makes the same.
      std::erase_if(orders, [&](const Order& earlier) {
        return earlier.kind() == order.kind() && earlier.name() == order.name();
      });
      orders.push_back(std::move(order));
    }
  }
  return orders;
}

std::string recipeOf(const Script& script, const Order& order) {
  std::string recipe = order.line.text();
  const auto add = [&](const std::string& figure, const Line& asker) {
    // Orders are left out, so a new order in a block doesn't change the recipes of the others.
    // Term and slot (-1 for none) go in because they place a line within the joined figure.
    for (const Said& said : script.linesOf(figure, asker))
      if (!isOrder(*said.line))
        recipe +=
            std::to_string(said.term) + ':' + std::to_string(said.slot.value_or(-1)) + said.line->text();
  };
  add(order.figure, order.line);
  for (const Line& other : order.line.body) add(other.words[0], other);
  return recipe;
}

Files make(const Script& script, const Order& order, Sources& sources) {
  const Line& line = order.line;
  if (order.kind() == "picture") return {{order.name() + ".png", portrait(script, order, sources).encode()}};
  if (order.kind() == "sprite")
    return {{"sprites/" + order.name() + ".png", portrait(script, order, sources).encode()}};

  const Figure figure(script.linesOf(order.figure, line));
  std::vector<std::string> labels(line.words.begin() + 2, line.words.end());
  if (order.kind() != "model" && !labels.empty()) Words(line, 2).refuseNext();
  Cutter cutter(figure, sources);
  if (order.kind() == "texture") {
    return {{order.name() + ".png",
             cutter.texture(cutter.layersOf(), cutter.cellsOf(cutter.layersOf())).encode()}};
  }
  if (order.kind() == "model") {
    if (labels.empty())
      for (const puppet::Clip& clip : figure.rig.clips)
        if (!figure.poses.contains(clip.label)) labels.push_back(clip.label);
    return {{order.name() + ".puppet", modelOf(figure, cutter, labels, line)}};
  }
  Files files;
  for (std::vector<std::string> held : templates) {
    // Drops the labels that the figure lacks, since modelOf would refuse them. A template left
    // without clips still gives its file, so the numbers 0 to 2 always stand for the same
    // template.
    std::erase_if(held, [&](const std::string& label) { return figure.rig.clipNumber(label) < 0; });
    files.emplace_back(order.name() + std::to_string(files.size()) + ".puppet",
                       modelOf(figure, cutter, held, line));
  }
  return files;
}

}  // namespace pack::puppets
