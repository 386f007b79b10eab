// The title: where each game begins, and where every return after an error ends.
#include "app/bs.h"
#include "app/bsApplication.h"
#include "app/device/gsNotification.h"
#include "app/gsDebug.h"
#include "app/scene/bsSceneManager.h"
#include "assets/sound/bsAudioManager.h"
#include "data/gdUserDataLocal.h"
#include "engine/base/Random.h"
#include "engine/touch/Input.h"
#include "game/Screens.h"
#include "game/title/WayIn.h"
#include "net/bsNetworkManager.h"
#include "tables/ids/eSoundBGMTable.h"
#include "ui/common/cmnNetworkIndicator.h"
#include "ui/dialog/SelectGameEnd.h"
#include "ui/view/bsFadeManager.h"
#include "ui/view/cmnUIManager.h"

namespace {

// ---- what is heard

// One of two companions calls the title and sees the player off. Their voices are built in as well, for the
// time before the first download.
class TitleVoice {
 public:
  enum Cue { TitleCall = 601, GameStart = 602 };

  void LoadVoice() {
    // below(2) yields 0 or 1, which picks unit 1 or unit 4. Play and ReleaseVoice depend on this
    // choice, so LoadVoice has to run before them.
    unit_ = Random::get().below(2) == 0 ? 1 : 4;
    if (isDownloaded()) gsSound::AddVoiceCueSheetFromUnitId(unit_);
  }
  void ReleaseVoice() const {
    if (isDownloaded()) gsSound::RemoveVoiceCueSheetFromUnitId(unit_);
  }
  void Play(Cue cue) {
    // Only the latest handle is kept, so the former voice has to be stopped before it is replaced.
    // IsPlayingVoice then speaks of the newest line alone.
    gsSound::StopVoice(handle_, 0.1f);
    // The built-in voices are found by name, with the cue padded to four digits: unit 1 with
    // TitleCall gives "ac0010_0601". The downloaded ones need only the unit and the cue.
    const std::string name = formatText("{0}_{1:D4}", unit_ == 1 ? "ac0010" : "ac0020", int{cue});
    handle_ = isDownloaded() ? gsSound::PlayUnitVoice(unit_, cue, false)
                             : bsAudioManager::Instance()->SE.Play("sys", name, cue);
  }
  bool IsPlayingVoice() const { return gsSound::IsPlayingVoice(handle_); }

 private:
  static bool isDownloaded() { return bsAudioManager::AcfState() == bsAudioManager::ACFState_AB; }

  std::uint16_t unit_ = 0;
  gsSound::Handle handle_ = 0;
};

// ---- what is seen

struct TitleScreen : UIBase {
  Get<SceneObject> attention{this, "attention"};
  Add<UICommonButton> buttonStart{this, "btn_title01"};
  Add<UICommonButton> buttonCacheClear{this, "btn00_l"};
  Add<UICommonButton> buttonTransfer{this, "btn00_r"};
  Get<Label> labelId{this, "bg/ID/ID_number"};
  Get<Label> labelVersion{this, "bg/Ver/Ver_number"};

  void InitAppLabel() {
    labelId->setText(formatText("{0:#,0}", gdUserData::Local().UserDataInfo.PublicID));
    labelVersion->setText(bs::App->VersionName);
  }
};

// ---- what happens

class titleMain : public Component {
  // Shared by the class rather than held by the component, so a later visit to the title finds it
  // set and skips the splash.
  static inline bool& isSplashFinished = ClassWide::ofGame(false);

  Ref<TitleScreen> screen;
  TitleVoice voice;
  Token back;

  void start() override {
    gsDebug::Instance()->UseLocalMaster = false;
    cmnNetworkIndicator::ForceClose();
    // The reset goes before the push, so that it can't take away the handler that this screen is
    // about to add.
    bs::App->ResetBackKey();
    back = bs::App->PushApplicationBack(SelectGameEnd);
    screen = cmnUIManager::Cam2d()->find("Yul_title")->add<TitleScreen>();
    run(StartEvent());
  }
  void destroyed() override { back.drop(); }

  Task<> StartEvent() {
    if (!isSplashFinished) co_await splash();
    screen->attention->setActive(false);
    screen->InitAppLabel();
    InitButton(screen->buttonStart, &titleMain::enter);
    InitButton(screen->buttonCacheClear, &titleMain::CallbackCacheClear);
    InitButton(screen->buttonTransfer, &titleMain::CallbackInheritance);
    bsNetworkManager::Instance()->Clear();
    gsSound::PlayBGM(Table::eSoundBGMTable::BGM001_MAINTHEME);
    voice.LoadVoice();
    co_await bsFadeManager::Fade(true);
    // The buttons already work during the fade. If one was tapped by then, the title call is left
    // out, since Play would cut off the voice that says goodbye in enter().
    if (!isBusy()) voice.Play(TitleVoice::TitleCall);
  }

  Task<> splash() {
    co_await bsFadeManager::Fade(true);
    // The end is worked out once, when the lambda is made, and not at each poll. A finger lifted
    // from the screen ends the wait early.
    co_await until([end = Clock::get().gameTime() + 6] {
      return Clock::get().gameTime() > end ||
             std::ranges::count(Input::get().touches(), Touch::Phase::Ended, &Touch::phase) > 0;
    });
    co_await bsFadeManager::Fade(false);
    isSplashFinished = true;
  }

  void InitButton(Ref<UICommonButton> button, Task<> (titleMain::*work)()) {
    button->SetActive(true);
    button->SetCallback([this, work] { runAlone(busyWith((this->*work)())); });
  }

  // The title takes no touches until this has ended.
  Task<> busyWith(Task<> work) {
    const Token busy = UIDialogHolder::lockScreen();
    co_await work;
    // Needed after a failed login, because enter() has hidden the button and returns here. After a
    // successful one NextScene never ends, so this isn't reached and the lock is held until the
    // scene goes.
    screen->buttonStart->SetActive(true);
  }

  Task<> enter() {
    back.drop();
    screen->buttonStart->SetActive(false);
    voice.Play(TitleVoice::GameStart);
    // The login waits for the voice to finish, so no dialog or change of scene talks over it.
    co_await until([this] { return !voice.IsPlayingVoice(); });
    if (!co_await title::NetworkProgEnum()) co_return;

    // The voices are let go only after the login has succeeded. Until then the player may be back
    // at the title and tap start again, which plays them once more.
    voice.ReleaseVoice();
    co_await title::AssetDownload();
    // Home with a fade is the default. Invalid data of a cut-off battle takes the same path as
    // valid data, so that NextSceneSuspendBattle decides about both.
    title::Resumed next{bsScene::HOME};
    if (gdUserData::HasSuspendData() || gdUserData::HasInvalidSuspendData())
      next = co_await title::NextSceneSuspendBattle();
    co_await NextScene(next);
  }

  Task<> NextScene(title::Resumed next) {
    if (!next.isAtOnce) {
      gsSound::StopBGM(0);
      co_await bsFadeManager::Fade(false);
      co_await seconds(0.5);
    }
    bsSceneManager::Instance()->Request(next.scene);
    co_await until([] { return false; });  // busy until the scene has gone
  }

  Task<> CallbackCacheClear() {
    if (co_await UIDialogHolder::Open(Dialog::SYSTEM_CACHE_CLEAR) != UINormalDialog::Right) co_return;
    // The local data is cleared first, because the sound options below are reset from what it
    // holds afterwards.
    gdUserData::Local().CacheClear();
    gsNotification::Instance()->Apply();
    gsSound::ResetOption(gdUserData::Local().OptionInfo);
    gdTable::Instance()->DeleteDownloadAll();
    co_await UIDialogHolder::Open(Dialog::SYSTEM_CACHE_CLEAR_COMPLETION);
  }

  Task<> CallbackInheritance() {
    // A successful transfer goes straight on into the game. It runs inside the same busyWith, so
    // the lock isn't released between the two; a cancelled or failed one leaves the player at the
    // title.
    if (co_await title::InheritanceProc()) co_await enter();
  }
};
PART(titleMain);

}  // namespace
