/*
 * Adds one job for each script block that gives orders. On the way it refuses a name that another
 * order has claimed and joins the recipes; the job later makes the block's orders one by one and
 * puts what they yield.
 */
#include "tools/pack/PicturePath.h"
#include "tools/pack/puppets/Order.h"

using namespace pack::puppets;

MAKER(puppets) {
  const auto script = std::make_shared<const Script>(maker);
  std::map<std::string, std::string> madeBy;
  for (const auto& [name, block] : script->blocks()) {
    auto orders = ordersOf(*script, block);
    std::string recipe;
    for (Order& order : orders) {
      if (order.kind() == "picture" || order.kind() == "texture") {
        const std::string path = pack::picturePath(maker, order.name());
        order.line.words[1] = path.substr(0, path.rfind('.'));
      }
      // The prefix lets a sprite and a picture share a name without a clash.
      const auto [first, isNew] =
          madeBy.emplace((order.kind() == "sprite" ? "sprites/" : "") + order.name(), name);
      if (!isNew) block.head.refuse(order.name() + " is made by [" + first->second + "] already");
      recipe += recipeOf(*script, order);
    }
    if (orders.empty()) continue;
    maker.add(name, recipe, [script, orders](pack::Job& job) {
      for (const Order& order : orders)
        for (const auto& [path, content] : make(*script, order, job)) job.put(path, content);
    });
  }
}
