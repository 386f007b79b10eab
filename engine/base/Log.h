#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <typeinfo>

// What is worth knowing goes to stderr; nothing secret is ever logged.
namespace Log {

enum class Level { Debug, Info, Warning, Error };

void write(Level level, std::string_view text);
inline void debug(std::string_view text) { write(Level::Debug, text); }
inline void info(std::string_view text) { write(Level::Info, text); }
inline void warning(std::string_view text) { write(Level::Warning, text); }
inline void error(std::string_view text) { write(Level::Error, text); }

// Lines below this level are dropped. Warnings and errors are shown by default.
void setLevel(Level least);

// Takes the lines in place of stderr until it is set back to nothing; for tests.
void setSink(std::function<void(Level, std::string_view)> sink);

}  // namespace Log

// Logs the exception that is being handled. A callback, hook or task that fails ends alone; the frame goes
// on.
void reportException(std::string_view where);
std::string nameOf(const std::type_info& type);  // as the code writes it
