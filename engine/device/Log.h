#pragma once

#include <functional>
#include <string>

namespace engine::log {

enum class Level { Debug, Info, Warning, Error };

void debug(const char* format, ...) __attribute__((format(printf, 1, 2)));
void info(const char* format, ...) __attribute__((format(printf, 1, 2)));
void warning(const char* format, ...) __attribute__((format(printf, 1, 2)));
/// Something is wrong that a developer must mend; tests fail on these lines.
void error(const char* format, ...) __attribute__((format(printf, 1, 2)));

/// Hears every line, besides the device's log. Null takes it away. Any thread may call it.
void setListener(std::function<void(Level, const std::string&)> listener);
/// Lines below this level are dropped.
void setLevel(Level level);

}
