#pragma once

#include <cstddef>

namespace game {

/// Text of a crash report. Its memory is allocated before any crash, because a signal handler must not allocate memory.
class CCCrashDump {
public:
    static CCCrashDump* sharedDump();
    /// Adds one line, which is cut after 16,384 bytes.
    void appendFormat(const char* format, ...) __attribute__((format(printf, 2, 3)));
    void clear();
    const char* text() const { return m_text; }

private:
    static constexpr std::size_t longestLine = 16384;
    std::size_t m_length = 0;
    char m_text[2 * longestLine] = "";
};

}
