#pragma once

#include <memory>
#include <string>
#include <type_traits>

namespace game {

/// A queue of bytes: data is appended at the end and taken from the front. Numbers are stored in the host's byte order.
class Buffer {
public:
    Buffer() = default;
    explicit Buffer(int capacity);

    /// Appends bytes, and grows the buffer if needed. False, with the buffer unchanged, if there is not enough memory.
    bool Write(const void* bytes, int count);
    /// Writes the text's size as four bytes, then the text.
    bool Write(const std::string& text);
    template <class Number, class = std::enable_if_t<std::is_arithmetic_v<Number>>>
    bool Write(Number number) {
        return Write(&number, sizeof number);
    }

    /// Takes bytes from the front. False, with the buffer unchanged, if the buffer has fewer bytes.
    bool Read(void* bytes, int count);
    bool Read(std::string& text);
    template <class Number, class = std::enable_if_t<std::is_arithmetic_v<Number>>>
    bool Read(Number& number) {
        return Read(&number, sizeof number);
    }
    /// Removes up to `count` bytes from the front.
    void Remove(int count);

    const char* data() const { return m_data.get() + m_start; }
    int length() const { return m_length; }
    int capacity() const { return m_capacity; }
    int room() const { return m_capacity - m_length; }

private:
    std::unique_ptr<char[]> m_data;
    int m_capacity = 0;
    /// The offset of the first byte. The gap before it is closed only when its room is needed, so that taking a small frame does not move
    /// all the others.
    int m_start = 0;
    int m_length = 0;
};

}
