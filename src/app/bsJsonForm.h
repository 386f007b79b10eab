#pragma once
#include <concepts>

#include "app/bsJsonMapper.h"

// The body of a request to the game server: one flat JSON object, written field by field.
class bsJsonForm {
 public:
  bsJsonForm();

  void AddField(std::string_view name, std::string_view value);
  void AddField(std::string_view name, float value);
  template <class T>
  requires(!std::convertible_to<T, std::string_view>) void AddField(std::string_view name, const T& value) {
    AddMember(name, bsJsonMapper::ToJson(value));
  }
  // An array that may be missing is sent as an empty one then.
  template <class T>
  void AddField(std::string_view name, const std::optional<std::vector<T>>& value) {
    AddMember(name, value ? bsJsonMapper::ToJson(*value) : "[]");
  }
  // All fields of a record.
  void AddFields(const records::Record& record, const void* of);

  // One or more complete members, as they are; nothing for an empty text.
  void AddParam(std::string_view param);
  // The whole text. The form is used up by it.
  std::string PopForm();

 private:
  void AddMember(std::string_view name, std::string_view json);

  std::string m_params = "{";
};
