#pragma once

#include <cstddef>

namespace game {

/// The text of a crash report while it is built. Its memory stands ready before any crash.
class CCCrashDump {
public:
    static CCCrashDump* sharedDump();
    /// Adds one line, cut after 16,384 bytes.
    void appendFormat(const char* format, ...) __attribute__((format(printf, 2, 3)));
    void clear();
    const char* text() const { return m_text; }

private:
    static constexpr std::size_t longestLine = 16384;
    std::size_t m_length = 0;
    char m_text[2 * longestLine] = "";
};

}
