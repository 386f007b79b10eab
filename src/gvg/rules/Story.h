#pragma once
#include "gvg/Exchange.h"
#include "gvg/rules/Few.h"
#include "tables/ids/eM_GVGBtlLogTxt.h"

namespace gvg {

using Message = Table::eM_GVGBtlLogTxt;

// What happened in a turn, as rows of `M_GVGBtlLogTxt`. formats/TextLog.h writes it down.
struct Story {
  struct Sentence {
    const btl::SBattleAvatar *actor, *target;  // there may be no target
    const btl::SCommandInfo* command;          // whose name it needs, or null
    int message, number;
    bool opens, isAction;  // it begins a new entry; of an action, not of the turn's end
  };
  Few<Sentence, 2 * btl::maxLogEntries> sentences;
};

// The rows that tell how an effect of this kind takes hold, fails, and ends.
struct Messages {
  int begins, fails, ends;
};
Messages messagesOf(int effect);

}  // namespace gvg
