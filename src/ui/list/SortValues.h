#pragma once
#include <algorithm>
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

// How the player wants a list: by what it is sorted, and which of the switches of M_Filter he has turned on.
// Each list that he can sort keeps one until another player comes.
class SortValues {
 public:
  SortValues(int defaultSort = 0) : sortType(defaultSort), defaultSort_(defaultSort) {}

  int sortType;  // the position in the dialog's list of keys
  bool isAsc = false;
  std::map<std::uint16_t, bool> values;  // by filter_id

  void Reset() { *this = SortValues(defaultSort_); }

  // Whether a thing with this value is to be listed, as far as the switches of one type (eM_FilterFilterType)
  // go. They filter only when some are on and some are off.
  bool CheckFilter(int type, std::uint32_t value) const;
  bool IsFiltered() const;  // some switch is on

  struct Switch {
    std::uint32_t filter;  // the value that it stands for
    bool isOn;
  };
  std::vector<Switch> Switches(
      int type) const;  // those that are offered now; for lists with rules of their own

  // Things with equal keys stay in their order when it ascends. When it descends they are reversed, too, so
  // that the list is the same read backwards; or they stay, if the list wants that.
  enum class Equal { Reversed, Kept };
  template <class T, class Key>
  void Sort(std::vector<T>& list, Key key, Equal equal = Equal::Reversed) const {
    if (isAsc) {
      std::ranges::stable_sort(list, Before(), key);
      return;
    }
    if (equal == Equal::Reversed) std::ranges::reverse(list);
    std::ranges::stable_sort(
        list, [](const auto& a, const auto& b) { return Before()(b, a); }, key);
  }

  // Names stand as in a dictionary: アルファ before わ, and a before B.
  struct Before {
    bool operator()(const auto& a, const auto& b) const { return a < b; }
    bool operator()(const std::string& a, const std::string& b) const;
  };

 private:
  int defaultSort_;
};
