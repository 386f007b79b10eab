// Parts that a developer can place in a scene file: `<object name="version"><VerGUI/></object>`.
#include "app/bs.h"
#include "app/bsApplication.h"
#include "app/gsDebug.h"
#include "assets/sound/gsSound.h"
#include "data/gdUserData.h"
#include "data/gdUserDataLocal.h"
#include "engine/base/Format.h"
#include "engine/content/Parts.h"
#include "engine/content/Resources.h"
#include "engine/scene/World.h"
#include "engine/touch/Input.h"
#include "engine/touch/TouchArea.h"
#include "engine/ui/Label.h"

// A line over everything with the player's id, the version and the time.
class VerGUI : public Component {
 public:
  void start() override {
    const Template line = Resources::get().layout("UI/version_line");
    line_ = line->clone(World::get().find("_gui2D/_cam2D"));
  }
  void update() override {
    line_->find("text")->get<Label>()->setText(
        formatText("ID.{0:#,0} Ver.{1} ({2})", gdUserData::Local().UserDataInfo.PublicID,
                   bs::App->VersionName, Clock::get().localTime().text("yyyy/MM/dd HH:mm:ss")));
  }
  void destroyed() override { line_->destroy(); }

 private:
  Ref<SceneObject> line_;
};
PART(VerGUI);

// Keeps music and voices muted, in all scenes from here on.
class BremCustom : public Component {
 public:
  void start() override { object()->surviveSceneChange(); }
  void update() override {
    if (++frame % 30 != 0) return;
    gsSound::SetVolumeBGM(0);
    gsSound::SetVolumeVoice(0);
  }

 private:
  int frame = 0;
};
PART(BremCustom);

// For a scene that begins with the battle's lesson, and has no server to fetch anything from.
class DebugBattleTutorialTitle : public Component {
 public:
  void update() override {
    gsDebug::Instance()->UseLocalResource = gsDebug::Instance()->UseLocalMaster = true;
  }
};
PART(DebugBattleTutorialTitle);

// Forces the widget on its object into a render queue.
class bsDebugSetRenderQueue : public Component {
 public:
  int QueueId = 1000;
  void update() override { object()->get<Widget>()->setQueue(QueueId); }
};
PART(bsDebugSetRenderQueue);

// A figure that the arrow keys push and the space bar makes jump. It stands on the touch areas beside it that
// lie on layer 0. Lengths are in its parent's units, so scale the parent to see it move.
class JumperMan : public Component {
 public:
  void wake() override { object()->setLayer(10); }

  void update() override {
    constexpr float jump = 10, push = 10, gravity = 9.81f;
    const Input& input = Input::get();
    const float time = Clock::get().frameTime();
    if (!isGrounded())
      velocity_.y -= gravity * time;
    else
      velocity_.y = input.keyPressed("Space") ? jump : std::max(velocity_.y, 0.f);
    velocity_.x += static_cast<float>(input.keyPressed("Right") - input.keyPressed("Left")) * push * time;
    object()->setPosition(object()->position() + Vec3{velocity_.x, velocity_.y, 0} * time);
  }

 private:
  bool isGrounded() const {
    constexpr float reach = 0.8f;
    return std::ranges::any_of(object()->parent()->children(), [this](const auto& beside) {
      const Ref<TouchArea> ground = beside->template get<TouchArea>();
      if (!ground || beside->layer() != 0) return false;
      const Rect area = ground->area();
      const Vec3 at = object()->position() - beside->position();
      const Vec2 nearest{std::clamp(at.x, area.x, area.right()), std::clamp(at.y, area.y, area.top())};
      return (nearest - Vec2{at.x, at.y}).length() <= reach;
    });
  }

  Vec2 velocity_;
};
PART(JumperMan);
