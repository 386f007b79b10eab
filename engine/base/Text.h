#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Texts are UTF-8. Whatever in one is not UTF-8 counts and is read as U+FFFD, byte by byte.

// Takes the first character off the text, which must not be empty.
char32_t takeCharacter(std::string_view& text);
// What is no character (a surrogate, a number beyond Unicode) is added as U+FFFD.
void addCharacter(std::string& text, char32_t character);
std::u32string charactersOf(std::string_view text);

// The game and its server measure texts in UTF-16 units: a character outside the basic plane counts as two.
std::size_t utf16Length(std::string_view text);
// As much of the start as fits in so many units, in whole characters.
std::string cutUtf16(std::string_view text, std::size_t units);

std::string replace(std::string_view text, std::string_view from, std::string_view to);
// The pieces between the separators; always at least one.
std::vector<std::string> split(std::string_view text, std::string_view separator);
std::string trim(std::string_view text);       // without spaces, tabs and line ends around it
std::string lowerCase(std::string_view text);  // A to Z only, as in file and header names
