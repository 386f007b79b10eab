#pragma once
#include <algorithm>
#include <cstddef>
#include <functional>

namespace gvg {

// A list of at most N that needs no memory but its own. What comes beyond them is dropped.
template <class T, std::size_t N>
class Few {
 public:
  Few() {}  // leaves the items unset

  void add(const T& item) {
    if (size_ < static_cast<int>(N)) items_[size_++] = item;
  }
  void cut(int size) { size_ = std::min(size_, size); }
  void keep(auto holds) {
    size_ = static_cast<int>(std::remove_if(begin(), end(), std::not_fn(holds)) - begin());
  }
  bool any(auto holds) const { return std::any_of(begin(), end(), holds); }
  // Equal ones stay in their order.
  void sort(auto before) {
    for (T* item = begin(); item != end(); ++item)
      std::rotate(std::upper_bound(begin(), item, *item, before), item, item + 1);
  }

  int size() const { return size_; }
  bool empty() const { return size_ == 0; }
  T* begin() { return items_; }
  T* end() { return items_ + size_; }
  const T* begin() const { return items_; }
  const T* end() const { return items_ + size_; }
  T& operator[](int index) { return items_[index]; }
  const T& operator[](int index) const { return items_[index]; }

 private:
  T items_[N];
  int size_ = 0;
};

}  // namespace gvg
