#pragma once
#include <string>

// Where a link on the page at `base` leads, as a whole web address. Empty when it is none: "mailto:…".
std::string resolveAddress(const std::string& base, const std::string& link);

// Whether two web addresses agree in scheme, host and port.
bool isSameHost(const std::string& address, const std::string& other);
