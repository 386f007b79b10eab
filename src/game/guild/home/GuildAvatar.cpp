#include "game/guild/home/GuildAvatar.h"

#include "assets/characters/AvatarLook.h"
#include "engine/puppet/Puppet.h"
#include "ui/common/cmnUtilities.h"

namespace {

// It comes when all of it is loaded: the whole guild in one frame would stop the music.
Task<> dressMember(Ref<Puppet> figure, AvatarDress dress, std::uint64_t player_id) {
  const auto model = cmnUtilities::LoadResource<const puppet::Model>(dress.templates[0], false);
  std::vector<gdResource::Handler> textures;
  for (const std::uint32_t id : dress.textures)
    textures.push_back(id ? cmnUtilities::LoadResource<Texture>(id, false) : nullptr);
  const auto isThere = [](const gdResource::Handler& load) { return !load || load->IsFinish(); };
  co_await until([&] { return isThere(model) && std::ranges::all_of(textures, isThere); });

  figure->setModel(model->GetAsset<const puppet::Model>());
  for (int slot = 0; const auto& load : textures)
    figure->setTexture(slot++, load ? load->GetAsset<Texture>() : nullptr);
  // Each begins at a frame of his own, or they would breathe in step.
  const int wait = figure->clipNumber("wait"), frames = std::max(1, figure->frameCount(wait));
  figure->play(wait, {.count = Puppet::endless, .start = static_cast<int>(player_id * 7 % frames)});
}

}  // namespace

void GuildAvatar::SetGuildAvatarData(const gdGuildPlayer& member) {
  const AvatarDress dress = AvatarDress::of(member);
  if (dress.templates[0] != 0) run(dressMember(object()->get<Puppet>(), dress, member.player_id));
}
