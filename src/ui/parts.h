#pragma once

// Gives the parts of this room their names, by which scenes and the view tables call them.
void addUIParts();
