#pragma once

// The questions whether to quit and whether to go back to the title, as handlers of the back key:
// `back_ = bs::App->PushApplicationBack(SelectGameEnd);`
void SelectGameEnd();
void SelectReturnTitle();
