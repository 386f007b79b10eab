#pragma once
#include <set>

#include "tools/pack/Job.h"

// Of these paths, which no maker has made: those that the content has as they are, and the pictures that
// content/pictures.xml makes from their names.
void listLeftovers(pack::Maker& maker, const std::set<std::string>& paths);
