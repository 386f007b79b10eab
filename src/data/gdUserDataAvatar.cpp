/*
 * Takes avatar records from the server's replies into the player's list: as a whole new list, as
 * changes to held avatars, or as changes and additions. Each way ends in settle().
 */
#include "data/gdUserDataAvatar.h"

#include "data/gdUserData.h"
#include "data/gdUserGeneral.h"

std::uint64_t gdAvatar::btl_avatar_id() const { return gdUserData::General().PlayerId; }

void gdUserDataAvatar::Reset(const OptionalList<bsNetResCommonAvatar>& records) {
  refill(Character, records, "avatar_no");
  settle();
}
void gdUserDataAvatar::Update(const OptionalList<bsNetResCommonAvatar>& records) {
  updateHeld(Character, records);
  settle();
}
void gdUserDataAvatar::Add(const OptionalList<bsNetResCommonAvatar>& records) {
  update(Character, records);
  settle();
}
void gdUserDataAvatar::settle() {
  // Nobody holds the store by this: it is there as long as the player is.
  const std::shared_ptr<const gdBelongings> own(std::shared_ptr<void>(), &gdUserData::Belongings());
  // Set again on the whole list, so that avatars that have just come in have it too.
  for (gdAvatar& avatar : Character) avatar.belongings = own;
  Character.sort([](const gdAvatar& a, const gdAvatar& b) { return a.avatar_no < b.avatar_no; });
}
