#pragma once

#include <memory>
#include <string>
#include <type_traits>

namespace game {

/// Bytes on their way in or out: appended at the end, taken from the front. Numbers stand in the host's order.
class Buffer {
public:
    Buffer() = default;
    explicit Buffer(int capacity);

    /// Grows when needed; false, and nothing changes, when there is no memory for it.
    bool Write(const void* bytes, int count);
    /// The size as four bytes, then the text.
    bool Write(const std::string& text);
    template <class Number, class = std::enable_if_t<std::is_arithmetic_v<Number>>>
    bool Write(Number number) {
        return Write(&number, sizeof number);
    }

    /// False, and nothing changes, when fewer bytes are held.
    bool Read(void* bytes, int count);
    bool Read(std::string& text);
    template <class Number, class = std::enable_if_t<std::is_arithmetic_v<Number>>>
    bool Read(Number& number) {
        return Read(&number, sizeof number);
    }
    /// Drops this many bytes from the front, at most all.
    void Remove(int count);

    const char* data() const { return m_data.get() + m_start; }
    int length() const { return m_length; }
    int capacity() const { return m_capacity; }
    int room() const { return m_capacity - m_length; }

private:
    std::unique_ptr<char[]> m_data;
    int m_capacity = 0;
    /// Taken bytes leave a gap, closed only when its room is needed: small frames cost no move of all the others.
    int m_start = 0;
    int m_length = 0;
};

}
