/*
 * Keeps one entry for each id of equipment and chips that was collected, in a record that the call
 * owns. Asking for the list first collects what the player holds at that moment, so kinds from
 * before the record existed are filled in.
 */
#include "server/items/Library.h"

#include "protocol/Inventory.h"

namespace server {
namespace {

struct Library {
  static constexpr const char* kind = "library";
  std::vector<bsNetResCommonUEquipLibrary> u_equip_library;
  std::vector<bsNetResCommonUInchipLibrary> u_inchip_library;
  RECORD(Library, u_equip_library, u_inchip_library)
};

template <class Kind>
void collectKind(std::vector<Kind>& kinds, std::uint16_t Kind::*field, std::uint16_t id) {
  // A second collect of the same id finds it here and changes nothing.
  if (std::ranges::find(kinds, id, field) == kinds.end()) kinds.push_back({id});
}

}  // namespace

void collectEquipment(Call& call, std::uint16_t equip_id) {
  collectKind(call.own<Library>().u_equip_library, &bsNetResCommonUEquipLibrary::equip_id, equip_id);
}

void collectInchip(Call& call, std::uint16_t inchip_id) {
  collectKind(call.own<Library>().u_inchip_library, &bsNetResCommonUInchipLibrary::inchip_id, inchip_id);
}

ANSWER(LibraryList) {
  // A player may be older than the library.
  for (const auto& piece : call.player.u_equip) collectEquipment(call, piece.equip_id);
  for (const auto& chip : call.player.u_inchip) collectInchip(call, chip.inchip_id);
  call.everything = true;
}

}  // namespace server
