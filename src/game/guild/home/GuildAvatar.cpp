#include "game/guild/home/GuildAvatar.h"

#include "assets/characters/AvatarLook.h"
#include "engine/puppet/Puppet.h"
#include "ui/common/cmnUtilities.h"

void GuildAvatar::SetGuildAvatarData(const gdGuildPlayer& member) {
  const AvatarDress dress = AvatarDress::of(member);
  if (dress.templates[0] == 0) return;
  const auto figure = object()->get<Puppet>();
  figure->setModel(cmnUtilities::CreateResource<const puppet::Model>(dress.templates[0]));
  for (int slot = 0; const std::uint32_t texture : dress.textures)
    figure->setTexture(slot++, texture ? cmnUtilities::CreateResource<Texture>(texture) : nullptr);
  // Each begins at a frame of his own, or they would breathe in step.
  const int wait = figure->clipNumber("wait"), frames = std::max(1, figure->frameCount(wait));
  figure->play(wait, {.count = Puppet::endless, .start = static_cast<int>(member.player_id * 7 % frames)});
}
