#pragma once
#include <deque>
#include <map>

#include "engine/task/Task.h"
#include "ui/widgets/PictureClaim.h"

// Has characters drawn into pictures: one after the other, since they all stand before the same camera. Icons
// are kept, by what the character looks like.
class UICameraHolder : public Component {
 public:
  using Draw = std::function<Task<TexturePtr>()>;

  static Ref<UICameraHolder> Instance();  // that of the scene
  static Ref<SceneObject> Camera_ssp();   // the camera, with the places where characters stand

  // What is drawn goes into the picture, unless that is gone or has been asked for something newer by then.
  void RequestFull(Ref<Picture> into, Draw draw) { request({PictureClaim(into), "", std::move(draw)}); }
  // The icon that is there shows at once; otherwise the picture is empty until it has been drawn.
  void RequestIcon(Ref<Picture> into, const std::string& look, Draw draw);
  TexturePtr GetCachedIcon(const std::string& look) const;

  bool IsRenderPlaying() const { return isPlaying_; }  // or waiting

 private:
  struct Request {
    PictureClaim claim;
    std::string look;  // of an icon
    Draw draw;
  };
  void request(Request request);
  Task<> work();
  Task<TexturePtr> draw(const Request& request);

  std::deque<Request> requests_;
  std::map<std::string, TexturePtr> icons_;
  bool isPlaying_ = false;
};
