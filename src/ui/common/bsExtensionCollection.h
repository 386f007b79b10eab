#pragma once
#include <algorithm>
#include <span>
#include <vector>

namespace bsExtensionCollection {

// So many groups of neighbours, the first ones longer by one where it doesn't come out even.
template <class T>
std::vector<std::span<T>> Divide(std::span<T> collection, int divisions) {
  std::vector<std::span<T>> groups;
  for (auto left = static_cast<std::size_t>(std::max(divisions, 1)); left > 0; --left) {
    const std::size_t count = (collection.size() + left - 1) / left;
    groups.push_back(collection.first(count));
    collection = collection.subspan(count);
  }
  return groups;
}

}  // namespace bsExtensionCollection
