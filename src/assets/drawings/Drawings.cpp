/*
 * Turns the name of a drawing into the function that paints it. gameDrawings holds this lookup
 * together with isSymbol, so the engine can use both without knowing the functions.
 */
#include "assets/drawings/Drawings.h"

#include <map>

#include "assets/drawings/Symbols.h"

static Drawing findDrawing(std::string_view name) {
  static const std::map<std::string_view, Drawing> drawings{
      {"button", drawButton}, {"round", drawRoundButton}, {"tab", drawTab},     {"window", drawWindow},
      {"plate", drawPlate},   {"ribbon", drawRibbon},     {"rule", drawRule},   {"frame", drawFrame},
      {"groove", drawGroove}, {"gauge", drawGauge},       {"dot", drawDot},     {"badge", drawBadge},
      {"shade", drawShade},   {"sign", drawSign},         {"medal", drawMedal}, {"word", drawWord},
      {"tile", drawTile},     {"blocks", drawBlocks},
  };
  const auto found = drawings.find(name);
  // An unknown name gives a null Drawing, which has to be checked before it is called.
  return found == drawings.end() ? nullptr : found->second;
}

const Drawings gameDrawings{findDrawing, isSymbol};
