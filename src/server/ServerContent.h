#pragma once
#include <filesystem>

#include "engine/data/Json.h"
#include "server/RecordShape.h"

class gdTable;

namespace server {

// What the server gives and tells beside the master tables: the members of content/server.json and of the
// features' files in content/server/. A feature takes its own by a record:
//
//   struct Prices {
//     std::uint32_t rent = 0;
//     RECORD(Prices, rent)
//     void check(const gdTable& tables) const;  // if it likes; what it throws keeps the server from starting
//   };
//   content.of<Prices>().rent
//
// All is read at once. A member that doesn't fit, or that no record takes, is a std::runtime_error.
class Content {
 public:
  explicit Content(std::string_view json = "{}") { set(json); }
  static Content read(const std::filesystem::path& folder);
  static Content shipped();

  // These members take the place of those that were there: `content.set(R"({"skip_tutorial":true})")`
  void set(std::string_view json);
  void check(const gdTable& tables) const;

  template <class T>
  const T& of() const {
    return *static_cast<const T*>(parts_.at(place<T>).get());
  }

  std::filesystem::path folder, packed;  // content/ as authors write it, and what the build has made of it

 private:
  struct Part {
    const Shape& shape;
    void (*check)(const void* value, const gdTable& tables);
  };
  static std::vector<Part>& allParts();
  // Every record that some code asks for is known before the program begins.
  template <class T>
  static inline const std::size_t place = [] {
    allParts().push_back(
        {shapeOf<T>, []([[maybe_unused]] const void* value, [[maybe_unused]] const gdTable& tables) {
           if constexpr (requires { &T::check; }) static_cast<const T*>(value)->check(tables);
         }});
    return allParts().size() - 1;
  }();
  void readParts();

  json::Members members_;
  std::vector<std::shared_ptr<const void>> parts_;
};

}  // namespace server
