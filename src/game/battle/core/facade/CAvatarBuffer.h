#pragma once
#include <optional>
#include <string>
#include <vector>

#include "gvg/Codes.h"

namespace btl {

// What lasts on a fighter, sorted by how it is shown. Effects go by their `eM_EffectEEffectID`.
struct CAvatarBuffer {
  using EStatusIcon_Bad = btl::EStatusIcon_Bad;
  using EStatusIcon_Change = btl::EStatusIcon_Change;

  struct CBadStatus {
    EStatusIcon_Bad id{};
    int remain = 0;  // turns; -1: it lasts
    std::string label() const;
  };
  struct CStatus_Change {
    static constexpr int noCount = -9999;
    int id = 0;
    EStatusIcon_Change icon{};
    int param0 = noCount;
    bool isCount() const { return param0 > noCount; }
    int getCount() const { return param0; }
    std::string description() const;
  };
  struct CBuff_UpDown {
    int id = 0;
    std::string description() const;
  };

  bool isStatusUp = false, isStatusDown = false;
  std::vector<CBadStatus> status;
  std::vector<CStatus_Change> change;
  std::vector<CBuff_UpDown> updowns;
  std::vector<int> buffers;  // all effects
  bool isAddDouble = false, isAddBomb = false, isAddCountDown = false;

  void clear();
  void addEffect(int id, int param0);
  void setup();  // sorts what was added

  static std::optional<EStatusIcon_Bad> convertEBuffIDtoEStatusIcon_Bad(int id);
  static std::optional<EStatusIcon_Change> convertEBuffIDtoEStatusIcon_Change(int id);  // none for guards
};

}  // namespace btl
