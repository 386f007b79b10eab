#pragma once

// Puts the game into a running engine: its parts get their names, and the first scene is asked for.
void startGame();
// Ends what lives as long as the process, before the engine goes.
void endGame();
