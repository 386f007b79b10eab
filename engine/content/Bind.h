#pragma once
#include <algorithm>
#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/ComponentKind.h"

class Bound;

// A part takes others from the objects below it. Each member says where it stands:
//
//   struct TitleMenu : Bound {
//     Add<UICommonButton> start{this, "btn_start"};        what is there, or else a new one
//     Add<UITweenManager> tweens{this, ""};                on the part's own object
//     Get<SceneObject> news{this, "win/news"};             it must be there
//     Get<Label> date{news, "date"};                       win/news/date
//     Get<Label> badge{this, "badge", ifThere};            some layouts have none
//     Get<Label, 3> rows{this, "rows/label_{0:D2}"};       an array: label_00, label_01 …
//   };
//
// A constructor can say it too: that of an heir whose layout differs, or the one in the .cpp file of a part
// whose header others include.
//
//   TitleMenu::TitleMenu() { date.bind(news, "date"); }
enum Presence : bool { always, ifThere };

// Where a member stands. A copy of the member is only a reference.
class Binding {
 public:
  // What its path counts from.
  struct Start {
    Start(Bound* part) : part(part) {}
    Start(const Binding& member) : part(member.part_), member(&member) {}
    Bound* part;
    const Binding* member = nullptr;
  };

 protected:
  struct Way {  // how it is filled
    const std::type_info* type;
    int count;  // of an array's elements; 0: no array
    bool (*take)(Binding& member, SceneObject& from, int index);
    bool (*isMissing)(const SceneObject& from);  // what a layout itself must hold
    std::unique_ptr<Bound> (*part)();            // makes one that has members of its own
  };

  Binding() = default;
  Binding(const Binding&) {}
  Binding& operator=(const Binding&) { return *this; }
  void bind(const Way& way, Start start, const char* path, Presence presence);

 private:
  friend class Bindings;
  friend class Bound;
  friend class BindingCheck;

  int elements() const { return std::max(1, way_->count); }
  Ref<SceneObject> find(const SceneObject& part, int element) const;
  std::string pathOf(int element) const;
  std::string lackOn(const SceneObject& object, int element) const;

  const Way* way_ = nullptr;
  Bound* part_ = nullptr;
  const Binding* above_ = nullptr;  // where its path starts; nothing: at the part's own object
  const char* path_ = "";
  Binding* next_ = nullptr;  // of the part's members
  Presence presence_ = always;
};

template <class T, std::size_t count, bool adds>
class Member : public std::conditional_t<count == 0, Ref<T>, std::array<Ref<T>, count>>, public Binding {
  using Value = std::conditional_t<count == 0, Ref<T>, std::array<Ref<T>, count>>;

 public:
  Member() = default;
  Member(Start start, const char* path, Presence presence = always) { bind(start, path, presence); }
  Member(const Member&) = default;
  Member& operator=(const Member&) = default;
  using Value::operator=;

  void bind(Start start, const char* path, Presence presence = always) {
    static constexpr Way way{&typeid(T), count, take, isMissing, part()};
    Binding::bind(way, start, path, presence);
  }

 private:
  static bool take(Binding& binding, SceneObject& from, int index) {
    auto& member = static_cast<Member&>(binding);
    Ref<T> found;
    if constexpr (std::is_same_v<T, SceneObject>)
      found = from;
    else if constexpr (adds)
      found = from.getOrAdd<T>();
    else
      found = from.get<T>();
    if (!found) return false;
    if constexpr (count == 0)
      member = found;
    else
      member[static_cast<std::size_t>(index)] = found;
    return true;
  }
  static bool isMissing(const SceneObject& from) {
    if constexpr (!adds && requires { T::kind; }) return *T::kind.type == typeid(T) && !from.get<T>();
    return false;
  }
  static constexpr auto part() -> std::unique_ptr<Bound> (*)() {
    if constexpr (adds && std::is_base_of_v<Bound, T>)
      return []() -> std::unique_ptr<Bound> { return std::make_unique<T>(); };
    else
      return nullptr;
  }
};
template <class T, std::size_t count = 0>
using Get = Member<T, count, false>;
template <class T, std::size_t count = 0>
using Add = Member<T, count, true>;

// What a part takes, in the order in which its members were bound.
class Bindings {
 public:
  class Iterator {
   public:
    explicit Iterator(Binding* at) : at_(at) {}
    Binding& operator*() const { return *at_; }
    Iterator& operator++() {
      at_ = at_->next_;
      return *this;
    }
    bool operator==(const Iterator&) const = default;

   private:
    Binding* at_;
  };
  Iterator begin() const { return Iterator(first_); }
  Iterator end() const { return Iterator(nullptr); }

 private:
  friend class Binding;

  Binding* first_ = nullptr;
  Binding** end_ = &first_;
};

class Bound : public Component {
 public:
  Bound() = default;
  Bound(const Bound&) = delete;

  // Fills the members. What is missing is an error in the log, which ends a test; the member stays as it was.
  void bindAll();
  const Bindings& bindings() const { return bindings_; }

 private:
  friend class Binding;

  Bindings bindings_;
};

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
    compare(layout, Part());
  }
  const std::vector<std::string>& problems() const { return problems_; }

 private:
  void compare(const std::string& layout, const Bound& part);
  void compare(const SceneObject& object, const Bound& part);

  std::string layout_;
  std::vector<std::pair<const SceneObject*, const std::type_info*>> seen_;
  std::vector<std::string> problems_;
};
