/*
 * Keeps the unread bytes as one contiguous block that starts at m_start. Write appends behind the
 * block and moves it to the front, or to larger memory, only when the space behind it is too
 * small; Read copies from its front and lets Remove advance the start.
 */
#include "Classes/net/Buffer.h"

#include <algorithm>
#include <climits>
#include <cstdint>
#include <cstring>
#include <new>

namespace game {

Buffer::Buffer(int capacity) : m_data(new char[capacity]), m_capacity(capacity) {}

// `bytes` must not point into this buffer, because the old memory may be moved or freed before the
// bytes are copied.
bool Buffer::Write(const void* bytes, int count) {
    if (count <= 0) return count == 0;
    const std::int64_t needed = std::int64_t{m_length} + count;
    if (needed > m_capacity) {
        // With a capacity of 100 and 90 bytes stored, adding 20 needs 110 and allocates max(1134,
        // 200) = 1134.
        const std::int64_t capacity = std::max(needed + 1024, std::int64_t{m_capacity} * 2);
        if (capacity > INT_MAX) return false;
        std::unique_ptr<char[]> grown(new (std::nothrow) char[capacity]);
        if (!grown) return false;
        if (m_length) std::memcpy(grown.get(), data(), m_length);
        m_data = std::move(grown);
        m_capacity = static_cast<int>(capacity);
        m_start = 0;
    } else if (m_start + needed > m_capacity) {
        std::memmove(m_data.get(), data(), m_length);
        m_start = 0;
    }
    std::memcpy(m_data.get() + m_start + m_length, bytes, count);
    m_length = static_cast<int>(needed);
    return true;
}

bool Buffer::Write(const std::string& text) {
    if (text.size() > INT_MAX - sizeof(int)) return false;
    return Write(static_cast<int>(text.size())) && Write(text.data(), static_cast<int>(text.size()));
}

bool Buffer::Read(void* bytes, int count) {
    if (count < 0 || count > m_length) return false;
    if (count) std::memcpy(bytes, data(), count);
    Remove(count);
    return true;
}

bool Buffer::Read(std::string& text) {
    int size = 0;
    if (m_length < static_cast<int>(sizeof size)) return false;
    // Only looks at the size, so that an incomplete text stays in the buffer with its size and can
    // be read later.
    std::memcpy(&size, data(), sizeof size);
    if (size < 0 || size > m_length - static_cast<int>(sizeof size)) return false;
    text.assign(data() + sizeof size, size);
    Remove(static_cast<int>(sizeof size) + size);
    return true;
}

void Buffer::Remove(int count) {
    count = std::clamp(count, 0, m_length);
    m_length -= count;
    m_start = m_length ? m_start + count : 0;
}

}
