#pragma once
#include "app/input/bsInputTouch.h"
#include "assets/sound/gsSound.h"
#include "engine/task/Task.h"
#include "tables/ids/eSoundSETable.h"

// A stage of a presentation. The first tap anywhere tells it to come to its end:
//
//   co_await skippable(direction->Count(), [direction] { direction->FinalForm(); });
inline Task<> skippable(Task<> stage, std::function<void()> skip) {
  Token tap;
  tap = bsInputTouch::Instance()->OnTap.subscribe([&](const bsTouchData&) {
    skip();
    gsSound::PlaySE(Table::eSoundSETable::SE_OK);
    tap.drop();
  });
  co_await stage;
}
