#pragma once
#include "tools/pack/puppets/Script.h"

namespace pack::puppets {

// One thing that a block has made: a line with its name filled in and without its `each`.
struct Order {
  Line line;
  std::string figure;  // the blocks, joined

  const std::string& kind() const { return line.words[0]; }
  const std::string& name() const { return line.words[1]; }
};

std::vector<Order> ordersOf(const Script& script, const Block& block);

// All lines that shape what it makes.
std::string recipeOf(const Script& script, const Order& order);

using Files = std::vector<std::pair<std::string, Bytes>>;  // by path
Files make(const Script& script, const Order& order, Sources& sources);

}  // namespace pack::puppets
