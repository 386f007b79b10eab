// What every test uses.
#include <gmock/gmock.h>

#include "cmake/standard.h"
