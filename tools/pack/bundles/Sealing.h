#pragma once
#include <set>

#include "tools/pack/Job.h"

// The job that puts made files into a bundle and enciphers it.
void addSealing(pack::Maker& maker, const std::string& bundle, const std::set<std::string>& paths);
inline std::string sealedPath(const std::string& bundle) { return "sealed/" + bundle; }
