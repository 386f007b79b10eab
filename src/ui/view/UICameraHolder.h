#pragma once
#include <deque>
#include <map>

#include "assets/characters/AvatarLook.h"
#include "engine/task/Task.h"
#include "ui/widgets/PictureClaim.h"

// Has characters drawn into pictures: one in each frame, so that a long list doesn't halt the game. Icons
// are kept, by what the character looks like. An avatar, a guild member and an icon record are all looks:
//
//   UICameraHolder::Instance()->RequestIcon(icon_, member);
class UICameraHolder : public Component {
 public:
  using Draw = std::function<Task<TexturePtr>()>;

  static Ref<UICameraHolder> Instance();  // that of the scene
  static Ref<SceneObject> Camera_ssp();   // the camera, with the places where characters stand

  // What is drawn goes into the picture, unless that is gone or has been asked for something newer by then.
  void RequestFull(Ref<Picture> into, Draw draw) { request({PictureClaim(into), "", std::move(draw)}); }
  void RequestFull(Ref<Picture> into, const AvatarLook& look);
  // Plays the motion of joy there. `ended` is called after it, also when it was cut short or never began.
  void RequestAnim(Ref<Picture> into, const AvatarLook& look, std::function<void()> ended = {});
  // The icon that is there shows at once; otherwise the picture is empty until it has been drawn.
  void RequestIcon(Ref<Picture> into, const std::string& look, Draw draw);
  void RequestIcon(Ref<Picture> into, const AvatarLook& look);

  // Nothing before it has been drawn.
  TexturePtr GetCachedIcon(const std::string& look) const;
  TexturePtr GetIconCachedIcon(const AvatarLook& look) const { return GetCachedIcon(look.forIcon().text()); }
  TexturePtr GetAvatarCachedIcon(const gdAvatar& avatar) const { return GetIconCachedIcon(avatar); }
  TexturePtr GetPlayerCachedIcon(const gdGuildPlayer& member) const { return GetIconCachedIcon(member); }

  bool IsRenderPlaying() const { return isPlaying_; }  // or waiting

 private:
  struct Request {
    PictureClaim claim;
    std::string look;  // of an icon
    Draw draw;
    std::function<void()> ended;
  };
  void request(Request request);
  Task<> work();
  Task<TexturePtr> draw(const Request& request);

  std::deque<Request> requests_;
  std::map<std::string, TexturePtr> icons_;
  bool isPlaying_ = false;
};
