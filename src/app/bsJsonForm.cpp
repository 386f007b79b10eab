/*
 * Builds a JSON object as text, member by member. AddMember() joins name and finished JSON,
 * AddParam() sets the commas, and PopForm() closes the object.
 */
#include "app/bsJsonForm.h"

#include "engine/base/Format.h"

bsJsonForm::bsJsonForm() { m_params.reserve(1024); }

void bsJsonForm::AddField(std::string_view name, std::string_view value) {
  AddMember(name, json::quoted(value));
}

void bsJsonForm::AddField(std::string_view name, float value) { AddMember(name, printNumber(value, 7)); }

// Fields of the base record come first, down to the deepest.
void bsJsonForm::AddFields(const records::Record& record, const void* of) {
  if (record.base) AddFields(record.base(), of);
  for (const records::Field& field : record)
    if (field.type->kind == records::Kind::Text)
      AddField(field.name(), *static_cast<const std::string*>(field.of(of)));
    else
      AddMember(field.name(), json::write(*field.type, field.of(of)));
}

// The name is not escaped, so it must need no escaping.
void bsJsonForm::AddMember(std::string_view name, std::string_view json) {
  std::string member = "\"";
  ((member += name) += "\":") += json;
  AddParam(member);
}

void bsJsonForm::AddParam(std::string_view param) {
  if (param.empty()) return;
  if (m_params.size() > 1) m_params += ',';
  m_params += param;
}

// Moves the text out, so it must be the last call.
std::string bsJsonForm::PopForm() { return std::move(m_params) + "}"; }
