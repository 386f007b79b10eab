/*
 * Runs the game against a server in the same process and drives it in steps that wait for the
 * screen to rest. A Stage holds what outlives a restart: the server, its clock and planned faults,
 * the device folders and the record of requests. Each start puts a WatchedHttp into the network
 * manager, which notes requests and can keep their replies back. Before every frame the game's
 * time is handed to the server, so both clocks agree. The game has to end before the Stage goes.
 */
#include "tests/tools/Playing.h"

#include <atomic>
#include <map>
#include <mutex>

#include "app/Folders.h"
#include "app/bs.h"
#include "app/bsApplication.h"
#include "app/device/UUID.h"
#include "app/scene/bsSceneManager.h"
#include "data/gd.h"
#include "data/gdHome.h"
#include "data/gdUserData.h"
#include "data/gdUserGeneral.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "engine/content/MadePictures.h"
#include "engine/content/Parts.h"
#include "engine/motion/Tween.h"
#include "engine/scene/World.h"
#include "engine/touch/TextInput.h"
#include "game/root/Game.h"
#include "net/bsNetworkManager.h"
#include "net/netSeq.h"
#include "protocol/Box.h"
#include "protocol/Home.h"
#include "protocol/Master.h"
#include "protocol/Session.h"
#include "tables/gdTable.h"
#include "tables/rows/M_MissionWave.h"
#include "tables/rows/ViewResourceTable.h"
#include "tests/tools/Sight.h"
#include "tests/tools/StoreDigest.h"
#include "ui/view/UIViewHolder.h"
#include "ui/widgets/UICommonButton.h"

namespace fs = std::filesystem;

namespace {

// Stands between the game and the network: notes what is asked, and holds replies back.
struct Watch {
  std::vector<Playing::Asked> asked;
  // By path, with one entry for each token, so a path held twice stays held until both are
  // dropped.
  std::multiset<std::string> held;
};

class WatchedHttp : public Http {
 public:
  WatchedHttp(std::shared_ptr<Watch> watch, std::string server)
      : watch_(std::move(watch)), server_(std::move(server)) {}

  // The request is noted before it is moved away, and without the server's address, so that its
  // path can be compared with an Endpoint's. Requests without a body count as files and are
  // neither noted nor held.
  std::unique_ptr<HttpTransfer> start(HttpRequest request) override {
    if (request.post) watch_->asked.push_back({replace(request.url, server_, ""), *request.post});
    const auto watch = request.post ? watch_ : nullptr;
    return std::make_unique<Transfer>(real_->start(std::move(request)), watch);
  }

 private:
  struct Transfer : HttpTransfer {
    const std::unique_ptr<HttpTransfer> real;
    const std::shared_ptr<Watch> watch;  // of requests, not of files
    // The entry that start() has just added: the third request gets 2. An index stays right when
    // the list grows, where a reference would not.
    const std::size_t index = watch ? watch->asked.size() - 1 : 0;
    const int askedIn = Clock::get().frameCount();

    Transfer(std::unique_ptr<HttpTransfer> transfer, std::shared_ptr<Watch> by)
        : real(std::move(transfer)), watch(std::move(by)) {}
    HttpReply* poll() override {
      // A busy machine sometimes replies within the frame that asks, and a seed would play different games.
      if (Clock::get().frameCount() == askedIn) return nullptr;
      if (!watch) return real->poll();
      Playing::Asked& asked = watch->asked[index];
      // The request itself has already gone out, so the server can carry it out while the game
      // still waits. Requests that were sent before the hold are kept back as well.
      HttpReply* reply = watch->held.contains(asked.path) ? nullptr : real->poll();
      if (!reply) return nullptr;
      // The status comes from this header, not from HTTP's own; one that is no number counts as 0.
      for (const auto& [name, value] : reply->headers)
        if (lowerCase(name) == "x-status-code") asked.status = parseNumber<int>(value).value_or(0);
      return reply;
    }
  };

  const std::unique_ptr<Http> real_ = Http::connected();
  const std::shared_ptr<Watch> watch_;
  const std::string server_;
};

std::string lines(const auto& all) {
  std::string text;
  for (const std::string& line : all) text += "\n  " + line;
  return text;
}

// "{0}個" is "*個".
std::string patternOf(std::string text) {
  for (auto at = text.find('{'); at != text.npos; at = text.find('{', at))
    text.replace(at, text.find('}', at) - at + 1, "*");
  // The outer stars are needed because dialog() returns all texts of the dialog, not just the
  // message. "{0} of {1}" becomes "** of **".
  return "*" + text + "*";
}

// Only tweens that run once count, since waiting for a repeating one would have no end.
bool isTweening() {
  for (const auto& root : World::get().roots())
    for (const auto& tween : root->getAllInChildren<Tween>(false))
      if (tween->isActiveAndEnabled() && tween->playing() && tween->style == TweenStyle::Once) return true;
  return false;
}

}  // namespace

struct Playing::Stage {
  Folder folder;
  std::string device = "first";
  Packed::Bundles bundles = Packed::Bundles::All;
  const std::shared_ptr<Watch> watch = std::make_shared<Watch>();

  std::atomic<DateTime> now = SteppedTime().localTime();  // the server reads these in its own threads
  std::mutex mutex;
  std::multimap<std::string, GameServer::Fault> faults;  // by path
  // Last of the members, so that it is destroyed first: its threads use the clock, the mutex and
  // the faults above.
  std::optional<GameServer> server;

  explicit Stage(std::string_view changes) {
    gdTable::BuiltIn = [](const std::string& path) { return readBytes(Folders::packed() / path); };
    auto content = server::Content::shipped();
    content.set(changes);
    // Both this function and the one for the faults keep a pointer to the Stage, which therefore
    // must not move; Playing holds it by unique_ptr.
    server.emplace(
        GameServer::Options{.content = std::move(content), .now = [this] { return now.load(); }, .seed = 1});
    server->setFaults([this](const std::string& path) {
      const std::lock_guard guard(mutex);
      // Each fault is used up by one request, in the order they were added: after two calls of
      // failNext() for a path, its third request gets an empty Fault and goes through.
      return faults.contains(path) ? faults.extract(faults.lower_bound(path)).mapped() : GameServer::Fault{};
    });
  }
};

// ---- starting

// The others go through this one, so that the game ends before its server also when they throw.
Playing::Playing(std::unique_ptr<Stage> stage) : stage_(std::move(stage)) {}
// Leaving this to the base class would be too late, as stage_ and the server in it are destroyed
// before the base.
Playing::~Playing() { end(); }

Playing::Playing(std::string_view serverContent) : Playing(std::make_unique<Stage>(serverContent)) {
  start(true);
}

// Whoever else registers with this server is ready to play, too.
Playing::Playing(const Prepare& player, int view, Packed::Bundles bundles)
    : Playing(std::make_unique<Stage>(R"({"skip_tutorial":true})")) {
  // Has to be set before logIn(), which fills the cache from it. Likewise the player must be on
  // the server before the login asks for it.
  stage_->bundles = bundles;
  start(false);
  server().change(server().addPlayer(UUID::Identifier(), "ナギ"), player);
  logIn(view);
}

void Playing::start(bool atTitle) {
  begin(
      [&](Engine& engine) {
        Game::start(engine, {.server = server().address()});
        if (!atTitle) World::get().loadScene(bsScene::ToLabel(bsScene::NULL_));
      },
      dataFolder());
  until([] { return bs::isInitialized && gd::isInitialized; });
  // Only now do requests pass through the watch; what went out earlier in the start isn't in
  // asked(). The watch is the Stage's, so the list goes on after a restart.
  bsNetworkManager::Instance()->http = std::make_unique<WatchedHttp>(stage_->watch, server().address());
  if (!atTitle) return;
  until([] { return bsSceneManager::Instance()->Current == bsScene::TITLE; });
  settle();
}

// Making the sequence sends the request. The message of a failure names the path that was asked
// last, which is this one's unless another request went out meanwhile.
template <class Sequence>
void Playing::send() {
  const Sequence sequence(nullptr);
  until([&] { return sequence.IsFinish(); });
  frames();  // until then the screen is covered
  if (sequence.Result() != netSequence::SUCCESS) fail(stage_->watch->asked.back().path + " has failed");
}

// The bundles are put in place before the player is loaded, so that they needn't be downloaded. A
// view of 0 leaves the empty scene.
void Playing::logIn(int view) {
  send<netSeqMaster>();
  Packed::fillCache(stage_->bundles);
  send<netSeqAuth>();
  send<netSeqPlayer>();
  send<netSeqBaseDate>();
  if (view) open(view);
}

// The name changes between end() and start(), because dataFolder() is read at the start. After
// restart("second"), restart("first") finds the first device's files again.
void Playing::restart(const std::string& device) {
  end();
  if (!device.empty()) stage_->device = device;
  start(true);
}

void Playing::restartLoggedIn(int view) {
  end();
  start(false);
  logIn(view);
}

fs::path Playing::dataFolder() const { return stage_->folder.path / stage_->device; }

// ---- the screen

// For a third of a second: dialogs come and go in less. What waits for the player is at rest.
void Playing::settle() {
  // The quiet frames have to follow each other: a busy one after nine quiet ones starts the count
  // anew. After 300 frames it returns without failing, even if something is still going on.
  constexpr int rest = 10, longest = 300;  // frames
  for (int quiet = 0, all = 0; quiet < rest && all < longest; ++all) {
    frames();
    const auto holder = UIBase::ViewHolder();
    // While a reply is held its request can't finish, so open requests then don't count; otherwise
    // each step would wait out the whole limit.
    const bool isBusy = (!Underway::get().empty() && stage_->watch->held.empty()) ||
                        (holder && holder->IsDisableChange()) ||
                        !World::get().find(std::string("/") + bs::exe)->isActive();
    quiet = isBusy ? 0 : quiet + 1;
  }
}

void Playing::acted() {
  if (settles) settle();
}

void Playing::leave() {
  bs::App->OnSceneChagne(bsScene::NULL_);  // which can't be requested
  // The scene is loaded behind the manager's back, so both have to be set by hand, or it would
  // still name the old one.
  bsSceneManager::Instance()->Current = bsSceneManager::Instance()->Next = bsScene::NULL_;
  World::get().loadScene(bsScene::ToLabel(bsScene::NULL_));
  settle();
}

void Playing::open(int id) {
  // Checked first, so that a view that can't appear fails with a clear message and not by a wait
  // that runs out.
  if (!std::ranges::count(builtViews(), id)) fail(formatText("the view {0} isn't built", id));
  if (const auto holder = UIBase::ViewHolder()) {
    // ChangeView() may refuse, so it is tried again until it agrees or the view is there.
    // Agreement isn't arrival yet, hence the second wait below.
    until([&] { return view() == id || holder->ChangeView(id); });
  } else {
    // With no holder there is nothing to change, so the view is set as the default before HOME is
    // requested.
    UIViewHolder::defaultView = id;
    bsSceneManager::Instance()->Request(bsScene::HOME);
  }
  until([&] { return view() == id; });
  settle();
}

int Playing::view() const {
  const auto holder = UIBase::ViewHolder();
  return holder && holder->Current() ? holder->Current()->ViewId() : 0;
}

std::vector<int> Playing::builtViews() {
  std::map<int, bool> isBuilt;
  // A view can have several rows, and one row whose component is missing rules it out for good:
  // true, false, true gives false. A row without a component doesn't count against it.
  for (const auto& row : gdTable::Instance()->ViewResource)
    isBuilt.try_emplace(row.ViewId, true).first->second &=
        row.component.empty() || Parts::get().has(row.component);
  std::vector<int> all;
  for (const auto [id, is] : isBuilt)
    if (is && id != View::UIResident) all.push_back(id);
  return all;
}

bool Playing::isOn(std::string_view button) const { return find(button)->get<UICommonButton>()->isEnabled(); }

std::string Playing::text(std::string_view path) {
  const auto object = find(path);
  if (!object) fail("there is no \"" + std::string(path) + "\" to read");
  return sight::textOf(*object);
}

void Playing::answerWith(const std::string& text, const char* button) {
  const auto input = find("DialogHolder")->getInChildren<TextInput>(false);
  input->setText(text);
  // Goes up from the field to its own dialog and down to the button, since another dialog may have
  // a button of the same name.
  tap(input->object()->getInParents<UIModalBase>()->object()->findInChildren(button));
}

std::string Playing::dialog() const {
  const auto front = sight::frontDialog();
  return front ? sight::textOf(*front) : "";
}

void Playing::answer(const DialogReplaceText& expected, Reply reply) {
  if (!expected.row) fail("there is no such dialog");
  until([] { return bool(sight::frontDialog()); });
  if (!fits(dialog(), patternOf(expected.row->text)))
    fail("expected the dialog \"" + expected.row->text + "\", but it says \"" + dialog() + "\"");
  answer(reply);
}

void Playing::answer(Reply reply) {
  until([] { return bool(sight::frontDialog()); });
  const auto button = [](const char* name) {
    const auto found = sight::frontDialog()->findInChildren(name);
    return found && found->isActiveInTree() ? found : nullptr;
  };
  // A dialog with a single button has it in the middle, which counts as yes only. No fails there,
  // and a button that is hidden counts as missing.
  auto chosen = button(reply == Yes ? "btn_dialog_r" : "btn_dialog_l");
  if (!chosen && reply == Yes) chosen = button("btn_dialog_c");
  if (!chosen) fail("the dialog \"" + dialog() + "\" has no such button");
  tap(chosen);
}

void Playing::look(const std::string& name) {
  settle();
  // Gives running tweens up to 150 frames to end, then takes the picture anyway.
  for (int left = 150; left > 0 && isTweening(); --left) frames();
  const fs::path file = fs::path("build/tour") / (name + ".png");
  createFolders(file.parent_path());
  save(file);

  // Looked for after the picture is saved, so that there is a file to see when this throws.
  std::vector<std::string> flaws = sight::flaws();
  for (const std::string& warning : warnings)
    if (warning.starts_with("there is no ")) flaws.push_back(warning);
  if (!flaws.empty()) throw std::runtime_error(file.string() + " shows:" + lines(flaws));
}

// ---- the player

std::uint64_t Playing::playerId() const { return gdUserData::General().PlayerId; }

// Loads the player anew after the change, because the game's store wouldn't know of it. It needs a
// player who is logged in, as the id comes from that store.
void Playing::change(const Prepare& how) {
  server().change(playerId(), how);
  send<netSeqPlayer>();
  send<netSeqBaseInterval>();
}

// Takes a digest of the store, loads it again and compares both ways, so a line that has changed
// is told twice, once for each side.
void Playing::checkStore() {
  send<netSeqBaseInterval>();  // tells whether the gift box has changed
  const auto points = [] {
    return std::array{gdUserData::General().StaminaNow().now, gdUserData::General().BpNow().now};
  };
  const auto held = storeDigest();
  const auto heldPoints = points();
  send<netSeqPlayer>();
  // A box that the game already knows to be out of date may differ, so it is loaded only when the
  // flag says that nothing has changed.
  if (!gdUserData::Home().IsBoxChangedFlag) send<netSeqBoxList>();
  const auto fresh = storeDigest();

  std::vector<std::string> differences;
  for (const std::string& line : held)
    if (!fresh.contains(line)) differences.push_back("the game:   " + line);
  for (const std::string& line : fresh)
    if (!held.contains(line)) differences.push_back("the server: " + line);
  // These grow with time and so are compared apart, with a difference of one allowed: 20 held and
  // 21 loaded pass, 22 fails.
  for (const int i : {0, 1})  // one may have come back meanwhile
    if (points()[i] > heldPoints[i] + 1 || heldPoints[i] > points()[i] + 1)
      differences.push_back(
          formatText("{0}: {1}, not {2}", i ? "battle points" : "stamina", heldPoints[i], points()[i]));
  if (!differences.empty()) fail("the store differs from a fresh load:" + lines(differences));
}

// ---- the server

GameServer& Playing::server() { return *stage_->server; }

void Playing::beforeFrame(DateTime itsTime) {
  stage_->now = itsTime;
  if (showsScenes || World::get().sceneName() != bsScene::ToLabel(bsScene::BATTLE)) return;
  constexpr std::uint32_t firstMission = 10000;  // those below are the lessons
  auto& waves = gdTable::Instance()->MissionWave;
  // Copied out first, since AddParam() writes to the table that the loop runs through. Nothing
  // here puts the scripts back, so showsScenes has to be on before the first battle.
  std::vector<Table::M_MissionWaveRow> told;
  for (const auto& wave : waves)
    if (wave.mission_id >= firstMission && (wave.start_script || wave.end_script)) told.push_back(wave);
  for (auto& wave : told) {
    wave.start_script = wave.end_script = 0;
    waves.AddParam(wave);
  }
}

// The server's clock follows with the next frame, when beforeFrame() copies the time.
void Playing::pass(TimeSpan time) {
  pause();
  resume(time.totalSeconds());
}

// The server's threads take faults out under the same lock.
void Playing::failNext(const Endpoint& endpoint, GameServer::Fault fault) {
  const std::lock_guard guard(stage_->mutex);
  stage_->faults.emplace(endpoint.path, fault);
}

Token Playing::hold(const Endpoint& endpoint) {
  // Erasing by iterator removes just this token's entry, and it stays valid while others come and
  // go. The token shares the watch and so keeps it alive.
  return Token([watch = stage_->watch, place = stage_->watch->held.insert(endpoint.path)] {
    watch->held.erase(place);
  });
}

const std::vector<Playing::Asked>& Playing::asked() const { return stage_->watch->asked; }

// In the order they were sent, with those that failed or had no reply.
std::vector<std::string> Playing::asked(const Endpoint& endpoint) const {
  std::vector<std::string> bodies;
  for (const Asked& one : asked())
    if (one.path == endpoint.path) bodies.push_back(one.body);
  return bodies;
}
