#pragma once
#include <set>

#include "engine/puppet/Rig.h"
#include "tools/pack/puppets/Script.h"

namespace pack::puppets {

int partOf(const puppet::Rig& rig, const std::string& name, const Line& asker);
int enterCell(puppet::Rig& rig, const std::string& name);  // its number, new if need be

// Reads `clip`, `pose`, `rest` and `always` into a rig. They are only looked at when all lines are known, so
// that a name means what the last heir says.
class Motions {
 public:
  explicit Motions(puppet::Rig& rig) : rig_(rig) {}
  bool take(const Line& line);     // false: it is about something else
  std::set<std::string> finish();  // once the rig has its parts; gives the labels of the poses

 private:
  struct Column {
    int frame = 0;
    puppet::Ease ease = puppet::Ease::Soft;
  };
  using Columns = std::vector<Column>;
  using Entries = std::vector<std::pair<Column, std::string>>;

  static Column columnOf(const std::string& word, const Line& line);
  static Entries entriesOf(const std::vector<std::string>& words, const Columns& columns, const Line& line);

  const puppet::Clip& clip(const std::string& label, const Line& asker);
  puppet::Clip read(const Line& head);
  void addLayers(std::vector<puppet::Track>& tracks, const Line& line);
  void addTracks(std::vector<puppet::Track>& tracks, const Line& line, std::size_t first,
                 const Columns& columns);
  void addPoses(std::vector<puppet::Track>& tracks, const Line& line, const Columns& columns);

  puppet::Rig& rig_;
  std::vector<const Line*> heads_, constants_;
  std::map<std::string, std::optional<puppet::Clip>> clips_;  // none while it is being read
};

}  // namespace pack::puppets
