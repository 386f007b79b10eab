/*
 * Answers the network's wishes with dialogs, an indicator and scene changes. Questions and
 * departures run as tasks of the process, so they go on when the scene they began in ends.
 */
#include "game/root/netDialogs.h"

#include "app/scene/bsSceneManager.h"
#include "ui/common/cmnNetworkIndicator.h"
#include "ui/dialog/UIDialogHolder.h"
#include "ui/view/bsFadeManager.h"

namespace {

constexpr float leavingSeconds = 1;

// Both arguments are taken by value, because the coroutine outlives the call that started it. The
// answer is true if the dialog ended with a choice and false if it closed without one.
Task<> ask(DialogReplaceText text, netScreen::Answer answer) {
  const auto tapped = co_await UIDialogHolder::OpenVariableForce(text);
  answer(tapped.has_value());
}

Task<> leaveTo(bsScene::ID scene) {
  if (auto* cover = bsFadeManager::Instance()) {
    cover->Play(false, leavingSeconds, 0, true);
    // Asks for the manager anew each time: bsSceneFacade destroys it with its scene, and the wait
    // must then end too.
    co_await until([] { return !bsFadeManager::Instance() || bsFadeManager::Instance()->IsFinish(); });
  }
  bsSceneManager::Instance()->Request(scene);
}

}  // namespace

void netDialogs::Ask(const std::string& caption, const std::string& text, const std::string& button,
                     Answer answer) {
  Tasks::get().run(ask({caption, text, button}, std::move(answer)));
}

void netDialogs::Ask(int dialog_data, Answer answer) {
  Tasks::get().run(ask(dialog_data, std::move(answer)));
}

void netDialogs::Indicator(Busy busy) {
  // The new display is made before the old token is released, so a change from one busy state to
  // the other leaves no gap.
  busy_ = busy == Busy::No ? Token() : cmnNetworkIndicator::Display(busy == Busy::Waiting);
}

void netDialogs::LeaveTo(bsScene::ID scene) { Tasks::get().run(leaveTo(scene)); }
