// Parts that a developer can place in a scene file: `<object name="version"><VerGUI/></object>`.
#include "app/bs.h"
#include "app/bsApplication.h"
#include "assets/sound/gsSound.h"
#include "data/gdUserData.h"
#include "data/gdUserDataLocal.h"
#include "engine/base/Format.h"
#include "engine/content/Parts.h"
#include "engine/content/Resources.h"
#include "engine/scene/World.h"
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

// Forces the widget on its object into a render queue.
class bsDebugSetRenderQueue : public Component {
 public:
  int QueueId = 1000;
  void update() override { object()->get<Widget>()->setQueue(QueueId); }
};
PART(bsDebugSetRenderQueue);
