#pragma once

#include <functional>
#include <string>

namespace engine::log {

enum class Level { Debug, Info, Warning, Error };

void debug(const char* format, ...) __attribute__((format(printf, 1, 2)));
void info(const char* format, ...) __attribute__((format(printf, 1, 2)));
void warning(const char* format, ...) __attribute__((format(printf, 1, 2)));
/// Logs a fault. A test fails on such a line unless it expects the line.
void error(const char* format, ...) __attribute__((format(printf, 1, 2)));

/// Sets a function that receives every logged line, besides the device's log; null removes it. Any thread may call the function.
void setListener(std::function<void(Level, const std::string&)> listener);
/// Sets the lowest level that is logged. Lines of lower levels are dropped.
void setLevel(Level level);

}
