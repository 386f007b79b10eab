#pragma once
#include "entities/gdAvatar.h"

// The player's avatars, in the order of their slots. Each has the player's things.
struct gdUserDataAvatar {
  gdRecords<gdAvatar, &gdAvatar::avatar_no> Character;

  const gdAvatar* GetAvatar(int avatar_no) const { return Character.find(avatar_no); }
  gdAvatar* GetAvatar(int avatar_no) { return Character.find(avatar_no); }
  void Remove(int avatar_no) { Character.erase(avatar_no); }
  void Reset(const OptionalList<bsNetResCommonAvatar>& records);
  void Update(const OptionalList<bsNetResCommonAvatar>& records);  // of those that are held
  void Add(const OptionalList<bsNetResCommonAvatar>& records);

 private:
  void settle();
};
