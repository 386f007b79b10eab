/*
 * Declares the drawing functions behind gameDrawings. They share one signature, a sheet to paint
 * on and a look to read, because findDrawing keeps them in one table. A new drawing needs a
 * declaration here and an entry there under its name; without the entry the lookup returns null.
 */
#pragma once
#include "engine/content/Drawing.h"

// What content/pictures.xml makes pictures with.
extern const Drawings gameDrawings;

void drawButton(Sketch& sheet, const Look& look);
void drawRoundButton(Sketch& sheet, const Look& look);
void drawTab(Sketch& sheet, const Look& look);
void drawWindow(Sketch& sheet, const Look& look);
void drawPlate(Sketch& sheet, const Look& look);
void drawRibbon(Sketch& sheet, const Look& look);
void drawRule(Sketch& sheet, const Look& look);
void drawFrame(Sketch& sheet, const Look& look);
void drawGroove(Sketch& sheet, const Look& look);
void drawGauge(Sketch& sheet, const Look& look);
void drawDot(Sketch& sheet, const Look& look);
void drawBadge(Sketch& sheet, const Look& look);
void drawShade(Sketch& sheet, const Look& look);
void drawSign(Sketch& sheet, const Look& look);
void drawMedal(Sketch& sheet, const Look& look);
void drawWord(Sketch& sheet, const Look& look);
void drawTile(Sketch& sheet, const Look& look);
void drawBlocks(Sketch& sheet, const Look& look);
