#pragma once
#include <memory>

#include "engine/base/Bytes.h"
#include "engine/data/Record.h"

struct gdSuspendPreStaticData;

// A battle that was cut off, as the device keeps it: a static part, of which the battle is made, and its
// state after each turn. Before the first state there is only a record of how the mission was started.
// Whenever the game is killed, the next start finds parts that belong together.
class gdSuspendData {
 public:
  bool HasData() const { return found().pre || !found().dynamicPart.empty(); }
  bool HasInvalidData() const { return found().invalid; }  // there are files, but they don't give a battle
  const gdSuspendPreStaticData* GetPreStaticData() const { return found().pre.get(); }
  const Bytes& GetStaticData() const { return found().staticPart; }
  const Bytes& GetDynamicData() const { return found().dynamicPart; }

  void SavePreStaticData(const gdSuspendPreStaticData& data);
  void SaveStaticData(const Bytes& data);  // from here on, states are recorded
  void SaveDynamicData(Bytes data);        // a worker writes it
  void Clear();

 private:
  // Which parts belong together, by their contents: a static part and its states, the newest first.
  struct Pair {
    std::string static_part;
    std::vector<std::string> dynamic_parts;
    RECORD(Pair, static_part, dynamic_parts)
  };
  struct Found {
    std::shared_ptr<const gdSuspendPreStaticData> pre;
    Bytes staticPart, dynamicPart;
    int file = 1;  // where the state was
    bool invalid = false;
  };
  const Found& found() const;
  static Found load();

  mutable std::optional<Found> found_;  // until something is saved
  Pair recorded_;                       // without a static part, no states are recorded
  int next_ = 0;                        // the file for the next state
};
