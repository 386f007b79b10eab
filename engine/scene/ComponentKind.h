#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/scene/Link.h"
#include "engine/scene/SceneObject.h"

// Reads a value as layout files write it: "3", "1.5", "true", "10 20", "#ff8800", "#ff8800cc". False when it
// can't be read; the value is then as it was.
bool parseValue(std::string_view text, bool& value);
bool parseValue(std::string_view text, int& value);
bool parseValue(std::string_view text, float& value);
bool parseValue(std::string_view text, std::string& value);
bool parseValue(std::string_view text, std::string_view& value);  // only to be looked at
bool parseValue(std::string_view text, Vec2& value);              // one number: both are that
bool parseValue(std::string_view text, Vec3& value);              // z may be left out
bool parseValue(std::string_view text, Rect& value);              // x y width height
bool parseValue(std::string_view text, Color& value);
int indexOfName(std::string_view text, std::span<const std::string_view> names);  // -1: none

// An enumeration is written by name: its header declares `std::span<const std::string_view>
// namesOf(TheEnum);`.
template <class T>
requires std::is_enum_v<T>
bool parseValue(std::string_view text, T& value) {
  const int index = indexOfName(text, namesOf(T{}));
  if (index >= 0) value = static_cast<T>(index);
  return index >= 0;
}
template <class T>
bool parseValue(std::string_view text, std::optional<T>& value) {
  T read{};
  if (!parseValue(text, read)) return false;
  value = std::move(read);
  return true;
}
template <class T>
bool parseValue(std::string_view text, Link<T>& value) {
  value = Link<T>(std::string(text));
  return true;
}

// A setting of a component that a layout file can give.
struct Property {
  std::string_view name;
  std::function<bool(Component&, std::string_view)> set;
};

// Through a setter or straight into a field.
template <class C, class R, class Arg>
Property property(std::string_view name, R (C::*setter)(Arg)) {
  return {name, [setter](Component& component, std::string_view text) {
            std::remove_cvref_t<Arg> value{};
            if (!parseValue(text, value)) return false;
            (static_cast<C&>(component).*setter)(std::move(value));
            return true;
          }};
}
template <class C, class T>
requires(!std::is_function_v<T>) Property property(std::string_view name, T C::*field) {
  return {name, [field](Component& component, std::string_view text) {
            return parseValue(text, static_cast<C&>(component).*field);
          }};
}

// The same, but numbers outside the range are no value for it.
Property within(float least, float most, Property property);

// One kind of toolkit component, as layout files know it. Each toolkit class has one as `static const
// ComponentKind kind;`, and the list of all stands in engine/content/Toolkit.cpp.
struct ComponentKind {
  std::string_view tag;       // its element's name: <label>, <tween-alpha>
  const ComponentKind* base;  // whose properties it has too, or nothing
  const std::type_info* type;
  std::unique_ptr<Component> (*make)();
  bool updates;
  std::vector<Property> properties;

  template <class T>
  static ComponentKind of(std::string_view tag, const ComponentKind* base, std::vector<Property> properties) {
    return {tag, base, &typeid(T), maker<T>(), SceneObject::overridesUpdate<T>, std::move(properties)};
  }

 private:
  template <class T>
  static constexpr auto maker() -> std::unique_ptr<Component> (*)() {
    if constexpr (!std::is_default_constructible_v<T>)
      return nullptr;  // only a base for others
    else
      return []() -> std::unique_ptr<Component> { return std::make_unique<T>(); };
  }
};
