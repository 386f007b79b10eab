#pragma once
#include <span>
#include <variant>

#include "gvg/Codes.h"
#include "gvg/SkillKinds.h"
#include "tables/ids/eM_Resource.h"

namespace gvg {

// When the stage plays what the log says has come about.
enum class Cue {
  Named,   // never: whoever wants it calls it by its name
  OnNew,   // at once, when it is new
  Always,  // at once, whatever the reason
  Queued,  // when it is new, and after the fighter's earlier ones
};
// The log calls it by one of its resources.
constexpr std::uint32_t idInLog(std::uint32_t stage, std::uint32_t words, Cue cue) {
  return cue == Cue::Queued || !words ? stage : words;
}

// What can come about on a fighter. All about it stands in its row of Statuses.inc.
//
//   play.showOn(target, Status::Miss);   // the rules write it into the log
//   InGame::Effect->Poison(place);       // the stage has an operation for each
//   statusOf(effectKind(effect))->icon   // what an effect brings
struct Status {
  using Resource = Table::eM_Resource;
  enum Id : int {
#define STATUS(name, stage, words, sound, cue, ...) name = idInLog(stage, words, Cue::cue),
#include "gvg/Statuses.inc"
#undef STATUS
  };
  struct Cause {
    Aspects aspects = 0;
    int sign = 0;
    std::optional<Attribute> hand = {};
    bool covers(const EffectKind& kind) const;
  };

  Id id;
  Cause cause;
  const char* text = nullptr;
  std::variant<std::monostate, btl::EStatusIcon_Bad, btl::EStatusIcon_Change> icon;
  std::uint32_t mark = 0;

  bool hasIcon() const { return icon.index() > 0; }
};

std::span<const Status> statuses();
const Status* statusOf(const EffectKind& kind);  // null for what doesn't last

}  // namespace gvg
