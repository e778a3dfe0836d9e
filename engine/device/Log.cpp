/*
 * Formats printf-style messages and sends each line to the device's log, then to an optional
 * listener. The public functions all go through `write`, which drops lines below the current level
 * before it formats them. The level is atomic and the listener is guarded by a mutex, as several
 * threads may log at once.
 */
#include "engine/device/Log.h"

#include <atomic>
#include <cstdarg>
#include <cstdio>
#include <mutex>
#ifdef __ANDROID__
#include <android/log.h>
#endif

#include "engine/base/Values.h"

namespace engine::log {

namespace {
std::atomic<Level> s_level{Level::Debug};
std::mutex s_mutex;
// The listener is never destroyed, because worker threads may still log while the process ends.
auto& s_listener = *new std::function<void(Level, const std::string&)>;

void writeToDevice(Level level, const std::string& line) {
#ifdef __ANDROID__
    // Indexed by `Level`, so the order must match the enumeration here and in `names`.
    static const int priorities[] = {ANDROID_LOG_DEBUG, ANDROID_LOG_INFO, ANDROID_LOG_WARN, ANDROID_LOG_ERROR};
    __android_log_write(priorities[static_cast<int>(level)], "game", line.c_str());
#else
    static const char* names[] = {"debug", "info", "warning", "error"};
    std::fprintf(stderr, "%s: %s\n", names[static_cast<int>(level)], line.c_str());
#endif
}

void write(Level level, const char* format, va_list arguments) {
    if (level < s_level) return;
    // Measuring the length uses up an argument list, so it works on a copy and leaves the original
    // for the real formatting.
    va_list again;
    va_copy(again, arguments);
    int length = std::vsnprintf(nullptr, 0, format, again);
    va_end(again);
    if (length < 0) return;
    std::string line(static_cast<std::size_t>(length), '\0');
    std::vsnprintf(line.data(), line.size() + 1, format, arguments);

    writeToDevice(level, line);
    // The listener is copied under the lock but called outside it, so it may itself log or call
    // `setListener` without a deadlock. A replaced listener can therefore still receive a line
    // that was under way.
    std::function<void(Level, const std::string&)> listener;
    {
        std::lock_guard<std::mutex> lock(s_mutex);
        listener = s_listener;
    }
    if (listener) listener(level, line);
}
}

#define WRITE(LEVEL)                 \
    va_list arguments;               \
    va_start(arguments, format);     \
    write(LEVEL, format, arguments); \
    va_end(arguments)

void debug(const char* format, ...) { WRITE(Level::Debug); }
void info(const char* format, ...) { WRITE(Level::Info); }
void warning(const char* format, ...) { WRITE(Level::Warning); }
void error(const char* format, ...) { WRITE(Level::Error); }

#undef WRITE

void setListener(std::function<void(Level, const std::string&)> listener) {
    std::lock_guard<std::mutex> lock(s_mutex);
    s_listener = std::move(listener);
}

void setLevel(Level level) { s_level = level; }

}
