/*
 * Builds one text in a fixed buffer, line by line, and drops further lines once it is full.
 */
#include "crashDumper/CCCrashDump.h"

#include <algorithm>
#include <cstdarg>
#include <cstdio>

namespace game {

CCCrashDump* CCCrashDump::sharedDump() {
    static CCCrashDump instance;
    return &instance;
}

void CCCrashDump::appendFormat(const char* format, ...) {
    std::size_t room = std::min(sizeof m_text - 1 - m_length, longestLine + 1);
    if (room < 2) return;
    va_list arguments;
    va_start(arguments, format);
    int length = std::vsnprintf(m_text + m_length, room, format, arguments);
    va_end(arguments);
    // `vsnprintf` returns the uncut length, so 20,000 characters in an empty buffer count as
    // 16,384; an error counts as 0.
    m_length += std::min(static_cast<std::size_t>(std::max(length, 0)), room - 1);
    m_text[m_length++] = '\n';
    m_text[m_length] = '\0';
}

void CCCrashDump::clear() {
    m_length = 0;
    m_text[0] = '\0';
}

}
