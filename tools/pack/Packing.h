#pragma once
#include <set>

#include "tools/pack/Code.h"
#include "tools/pack/Job.h"
#include "tools/pack/Store.h"

namespace pack {

struct Places {
  std::filesystem::path content;
  std::filesystem::path code;  // the root of the tree
  std::filesystem::path store = Store::usual();
};

// Runs the jobs of makers, or finds their results kept:
//
//   Packing packing(places);
//   packing.list("scripts", "tools/pack/scripts", [](Maker& maker) { maker.add(…); });
//   if (packing.run()) packing.write(folder);
class Packing final : public Sources {
 public:
  explicit Packing(const Places& places);
  ~Packing();

  void list(const std::string& maker, const std::string& code, const std::function<void(Maker&)>& jobs);
  bool run();  // all that were listed since the last time; false when there are mistakes
  // Does what may throw a Mistake, and notes that.
  void check(const std::string& what, const std::function<void()>& step);

  // Makes a folder hold what was made. What is there already stays untouched.
  void write(const std::filesystem::path& folder);

  std::optional<std::string> readIfThere(const std::string& file) override;
  std::vector<std::string> files(const std::string& folder, const std::string& extension) override;
  gdTable& tables();  // once they are made

  Store store;
  Code code;
  Files made;
  std::vector<std::string> mistakes;  // as they are printed
  std::vector<std::string> worked;    // the jobs that had to run, as "maker: name"

 private:
  struct Listed;
  class Listing;
  class Working;

  const std::string& hashOfSource(const std::string& name);
  std::string keyOf(const Listed& job, const std::vector<std::string>& sources);
  std::optional<Files> findResult(const Listed& job);
  std::string work(const Listed& job);
  void runRound(std::vector<Listed> jobs);
  void take(const Listed& job, const Files& files);

  std::filesystem::path content_;
  std::vector<std::string> files_;  // all of the content
  std::map<std::string, std::string> hashes_, makers_;
  std::vector<Listed> first_, later_;
  std::unique_ptr<gdTable> tables_;
};

// Of the makers that have named themselves, these, or else all.
void listMakers(Packing& packing, const std::set<std::string>& only);

}  // namespace pack
