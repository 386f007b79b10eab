// What the tests of screens use.
#include "cmake/testing.h"
// Those below count on the standard headers above.
#include "cmake/screens.h"
