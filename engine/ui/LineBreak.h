#pragma once
#include <string_view>

// How many bytes from the start of a text belong together: no line may end inside them. Words stay whole, and
// no line begins with "、。」" and the like or ends with an opening bracket. Blanks belong to what they
// follow.
std::size_t unbreakable(std::string_view text);

// Whether a reader may pause before this character: after "、。」" and the like, after a blank or a を, and
// where a word in other letters follows hiragana. A line that begins there reads better than one that begins
// anywhere.
bool beginsPhrase(std::string_view text, std::size_t at);
