// What the compiler writes is tried on the machine itself. That needs nothing else of the game, which the
// packer's tests don't link.
#include "game/script/vm/Kernel.cpp"
#include "game/script/vm/ObjFile.cpp"
#include "game/script/vm/gsQScriptEngine.cpp"
