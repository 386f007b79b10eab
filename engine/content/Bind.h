#pragma once
#include <array>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/ComponentKind.h"

class Bindings;

// A component that takes others from the objects below it, listed as data:
//
//   const Bindings& TitleMenu::bindings() const {
//     static const Bindings all{
//         Bind::get("btn_start", &TitleMenu::start_),               it must be there
//         Bind::add("", &TitleMenu::tweens_),                       what is there, or else a new one
//         Bind::get("rows/label_{0:D2}", &TitleMenu::labels_),      an array: label_00, label_01 …
//         Bind::get("badge", &TitleMenu::badge_).optional(),        some layouts have none
//         Bind::below("win/news", {Bind::get("date", &TitleMenu::date_), …}),      win/news/date …
//         Bind::below("win/shop"),                                  the same for all that follow
//     };
//     return all;
//   }
class Bound {
 public:
  virtual const Bindings& bindings() const = 0;

 protected:
  ~Bound() = default;
};

// One of them. The path is that of an object below the part's; "" is its own.
class Bind {
 public:
  template <class Part, class T>
  static Bind get(std::string path, Ref<T> Part::*field) {
    return of<T>(std::move(path), false, 0,
                 [field](Component& part, int) -> Ref<T>& { return static_cast<Part&>(part).*field; });
  }
  template <class Part, class T>
  static Bind add(std::string path, Ref<T> Part::*field) {
    return of<T>(std::move(path), true, 0,
                 [field](Component& part, int) -> Ref<T>& { return static_cast<Part&>(part).*field; });
  }
  template <class Part, class T, std::size_t N>
  static Bind get(std::string path, std::array<Ref<T>, N> Part::*fields) {
    return of<T>(std::move(path), false, N, [fields](Component& part, int index) -> Ref<T>& {
      return (static_cast<Part&>(part).*fields)[static_cast<std::size_t>(index)];
    });
  }
  template <class Part, class T, std::size_t N>
  static Bind add(std::string path, std::array<Ref<T>, N> Part::*fields) {
    return of<T>(std::move(path), true, N, [fields](Component& part, int index) -> Ref<T>& {
      return (static_cast<Part&>(part).*fields)[static_cast<std::size_t>(index)];
    });
  }

  static Bind below(const std::string& path, const Bindings& bindings);
  static Bind below(std::string path);
  Bind optional() &&;

 private:
  friend class Bindings;
  friend void bindAll(Component& part, const Bindings& bindings);
  friend class BindingCheck;

  template <class T, class Field>
  static Bind of(std::string path, bool adds, std::size_t count, Field field) {
    Bind bind;
    bind.path_ = std::move(path);
    bind.count_ = static_cast<int>(count);
    bind.type_ = &typeid(T);
    bind.take_ = [=](Component& part, SceneObject& from, int index) {
      Ref<T> found;
      if constexpr (std::is_same_v<T, SceneObject>)
        found = from;
      else if constexpr (std::is_default_constructible_v<T>)
        found = adds ? from.getOrAdd<T>() : from.get<T>();
      else
        found = from.get<T>();
      if (found) field(part, index) = found;
      return bool(found);
    };
    if constexpr (!std::is_same_v<T, SceneObject>) {
      if constexpr (requires { T::kind; })
        if (!adds && *T::kind.type == typeid(T))
          bind.missing_ = [](const SceneObject& from) { return !from.get<T>(); };
      if constexpr (std::is_base_of_v<Bound, T> && std::is_default_constructible_v<T>)
        if (adds) bind.part_ = []() -> std::unique_ptr<Component> { return std::make_unique<T>(); };
    }
    return bind;
  }
  std::string pathOf(int index) const;  // in an array

  std::string path_;
  int count_ = 0;  // of an array's elements; 0: no array
  const std::type_info* type_ = nullptr;
  std::function<bool(Component& part, SceneObject& from, int index)> take_;
  std::function<bool(const SceneObject& from)> missing_;  // only for what a layout itself must hold
  std::unique_ptr<Component> (*part_)() = nullptr;        // makes one that has bindings of its own
  bool isOptional_ = false;
  std::vector<Bind> group_;  // it only stands for these
};

class Bindings : public std::vector<Bind> {
 public:
  Bindings() = default;
  Bindings(std::initializer_list<Bind> bindings);
};

// Fills the part's fields in the order of the list. What is missing is an error in the log, which ends a
// test; the field stays as it was.
void bindAll(Component& part, const Bindings& bindings);

// Compares bindings with the layouts that their parts are used on. Parts that are added by a binding are
// checked with it.
//
//   BindingCheck check;
//   check.use<TitleMenu>("ui/title_menu");
//   EXPECT_THAT(check.problems(), IsEmpty());
class BindingCheck {
 public:
  template <class Part>
  void use(const std::string& layout) {
    const Part part;
    compare(layout, part, part.bindings());
  }
  const std::vector<std::string>& problems() const { return problems_; }

 private:
  void compare(const std::string& layout, const Component& part, const Bindings& bindings);
  void compare(const SceneObject& object, const Component& part, const Bindings& bindings);

  std::string layout_;
  std::vector<std::pair<const SceneObject*, const std::type_info*>> seen_;
  std::vector<std::string> problems_;
};
