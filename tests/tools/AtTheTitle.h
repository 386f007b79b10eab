/*
 * Turns the way from the title into a scene into small steps made of taps and typed text. The
 * functions keep no state, so the order is up to the caller: first the caution, then either the
 * terms and the name or a transfer. passCaution() and arriveIn() wait for a condition of their
 * own; the rest leave any waiting to Playing.
 */
#pragma once
#include "app/scene/bsSceneManager.h"
#include "tests/tools/Playing.h"
#include "ui/view/bsFadeManager.h"

// What a player does on the way into the game, by taps:
//
//   Playing game;
//   passCaution(game);
//   game.tap("btn_title01");
//   introduce(game, "ソラ");
//   game.answer(Dialog::SYSTEM_FIRST_DOWNLOAD);
//   arriveIn(game, bsScene::HOME);

inline bool isIdleTitle(const Playing& game) {
  // All three have to be within reach, so a dialog that covers even one of them means that the
  // title is not idle.
  return game.reaches("btn_title01") && game.reaches("btn00_l") && game.reaches("btn00_r");
}

inline void passCaution(Playing& game) {
  // The press counts only once the fade is over.
  game.until([] { return bsFadeManager::Instance()->IsFinish(); });
  game.press({480, 360});
  game.until([&] { return isIdleTitle(game); });
}

inline void agree(Playing& game) {
  game.tap("DialogHolder/…/Toggle");
  game.answer();
}

inline void write(Playing& game, std::string_view field, std::string_view text) {
  game.typeInto("DialogHolder/…/" + std::string(field), text);
}

// Both terms and the name.
inline void introduce(Playing& game, const std::string& name) {
  agree(game);
  agree(game);
  write(game, "input", name);
  game.answer();
  game.answer({Dialog::SYSTEM_INPUT_NAME_COMFIRM, {name}});
}

inline void askForTransfer(Playing& game, const std::string& id, const std::string& code) {
  game.tap("btn00_r");
  write(game, "open_id", id);
  write(game, "take_over", code);
  game.answer();
}

inline void arriveIn(Playing& game, bsScene::ID scene) {
  // Current can change while the scene is still being set up, hence the settle() after it.
  game.until([=] { return bsSceneManager::Instance()->Current == scene; }, 3000);
  game.settle();
}
