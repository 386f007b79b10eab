/*
 * Has the compiler make the full code of these three standard containers here.
 */
#include <cstdint>
#include <string>
#include <vector>

template class std::basic_string<char>;
template class std::vector<std::uint8_t>;
template class std::vector<std::uint32_t>;
