/*
 * Gives tests the network side of the game with a scripted server and screen in place of the real
 * ones. The fixture creates the singletons, hands both doubles to the manager, which then owns
 * them, and keeps references for the test. A test sets the server's answer, starts a sequence,
 * lets frames pass and then looks at the open dialogs, the scenes left for and the requests seen.
 */
#pragma once
#include <gmock/gmock.h>

#include <list>

#include "app/Device_test.h"
#include "app/gsDebug.h"
#include "app/scene/bsSceneManager.h"
#include "data/gdOutGame.h"
#include "data/gdUserData.h"
#include "engine/base/Log.h"
#include "net/bsNetDefine.h"
#include "net/bsNetworkManager.h"
#include "net/netSeq.h"
#include "protocol/StatusCode.h"
#include "tables/gdTable.h"
#include "tables/rows/StatusCodeTable.h"
#include "tables/rows/StringTable.h"

// A game server by script: `server.answer` is asked when a request comes, `server.seen` lists their paths.
struct ScriptedHttp : Http {
  struct Answer : HttpReply {
    // Counted from the start of the request; with 0 the first poll already gives the reply.
    double after = 0;  // seconds
  };
  static Answer json(std::string body, int status = 200) {
    // The status goes into the header that the game reads, while that of HTTP stays 200.
    return {{.status = 200, .headers = {{"X-Status-Code", std::to_string(status)}}, .body = std::move(body)}};
  }

  std::function<Answer(const HttpRequest&)> answer = [](auto&) { return json("{}"); };
  std::vector<std::string> seen;

  std::unique_ptr<HttpTransfer> start(HttpRequest request) override {
    struct Transfer : HttpTransfer {
      Answer reply;
      double due;
      HttpReply* poll() override { return Clock::get().realTime() >= due ? &reply : nullptr; }
    };
    seen.push_back(request.url.substr(request.url.rfind('/', request.url.rfind('/') - 1) + 1));
    auto transfer = std::make_unique<Transfer>();
    // The answer is made at the start, not when it is due, so a script changed later only affects
    // later requests.
    transfer->reply = answer(request);
    transfer->due = Clock::get().realTime() + transfer->reply.after;
    return transfer;
  }
};

// Keeps the open dialogs until the test answers them.
struct ScriptedScreen : netScreen {
  struct Dialog {
    std::string caption, text, button;
    Answer answer;
  };
  std::list<Dialog> dialogs;
  std::vector<bsScene::ID> left;
  Busy busy = Busy::No;

  void Ask(const std::string& caption, const std::string& text, const std::string& button,
           Answer answer) override {
    dialogs.push_back({caption, text, button, std::move(answer)});
  }
  void Ask(int dialog_data, Answer answer) override {
    Ask(std::to_string(dialog_data), "", "", std::move(answer));
  }
  void Indicator(Busy now) override { busy = now; }
  void LeaveTo(bsScene::ID scene) override { left.push_back(scene); }

  void close(bool tapped = true) {
    ASSERT_FALSE(dialogs.empty()) << "no dialog is open";
    // Taken off the list before it is answered, so that the answer may open another dialog.
    Dialog first = std::move(dialogs.front());
    dialogs.pop_front();
    first.answer(tapped);
  }
};

// The game's side of the network, without a scene.
struct NetGame : testing::Test, Living {
  explicit NetGame(TimeSource& source) : clock(source), screen(*new ScriptedScreen) {
    Log::setSink([](auto, auto) {});
    gdTable::CreateInstance();
    gdUserData::CreateInstance();
    gdUserData::Instance()->Create();
    bsSceneManager::CreateInstance();
    gsDebug::CreateInstance();
    bsNetworkManager::CreateInstance();
    manager().screen.reset(&screen);
    manager().Create();
  }
  ~NetGame() {
    bsNetworkManager::DestroyInstance();
    gsDebug::DestroyInstance();
    bsSceneManager::DestroyInstance();
    gdOutGame::DestroyInstance();
    gdUserData::DestroyInstance();
    gdTable::DestroyInstance();
    // Puts back what static state the classes hold, so that the next test doesn't inherit it.
    ClassWide::resetAll();
    Log::setSink(nullptr);
  }

  static bsNetworkManager& manager() { return *bsNetworkManager::Instance(); }

  // The clock goes first, so that the manager and the tasks work with the time of this frame; the
  // tasks run last and see what the manager has just done.
  void frame() {
    clock.beginFrame();
    manager().Update();
    tasks.step();
  }

  // What the game does on a status of the server.
  void setBehavior(std::uint16_t status, eStatusCodeTableBehaviorType behavior) {
    // {0} is filled with the status. {1} gets no value and stays, so status 500 shows "message 500
    // {1}".
    gdTable::Instance()->StatusCode.AddParam(
        {status, 0, static_cast<std::int8_t>(behavior), "", "message {0} {1}"});
  }

  Clock clock;
  Tasks tasks;
  TestDevice device;
  ScriptedScreen& screen;  // the manager's
};

// A base of its own, listed before NetGame, because the time source must exist when NetGame's
// constructor builds its clock from it.
struct WithSteppedTime {
  SteppedTime time;
};

// With a server by script.
struct NetTest : WithSteppedTime, NetGame {
  NetTest() : NetGame(time), server(*new ScriptedHttp) { manager().http.reset(&server); }

  void frames(int count) {
    while (count-- > 0) {
      // A thirtieth of a second each, so frames(30) lets about one second pass.
      time.now += 1.0 / 30;
      frame();
    }
  }

  ScriptedHttp& server;
};
