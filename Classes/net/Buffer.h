#pragma once

#include <memory>
#include <string>
#include <type_traits>

namespace game {

/// A queue of bytes: new data is added at the end, and data is read and removed at the front. Numbers are stored in the byte order of the
/// device. The game encodes its numbers with `frames` instead.
class Buffer {
public:
    Buffer() = default;
    explicit Buffer(int capacity);

    /// Adds bytes at the end. The buffer grows if needed. Returns false and adds nothing if there is not enough memory.
    bool Write(const void* bytes, int count);
    /// Adds a text. Unused in the game.
    bool Write(const std::string& text);
    template <class Number, class = std::enable_if_t<std::is_arithmetic_v<Number>>>
    bool Write(Number number) {
        return Write(&number, sizeof number);
    }

    /// Reads bytes from the front and removes them. Returns false and removes nothing if the buffer contains fewer bytes than that.
    bool Read(void* bytes, int count);
    bool Read(std::string& text);
    template <class Number, class = std::enable_if_t<std::is_arithmetic_v<Number>>>
    bool Read(Number& number) {
        return Read(&number, sizeof number);
    }
    /// Removes `count` bytes from the front, or all bytes if there are fewer.
    void Remove(int count);

    const char* data() const { return m_data.get() + m_start; }
    int length() const { return m_length; }
    int room() const { return m_capacity - m_length; }

private:
    std::unique_ptr<char[]> m_data;
    int m_capacity = 0;
    /// The position of the first byte that has not been removed. The removed bytes before it keep their memory until the buffer needs the
    /// space. So reading a small frame does not move all later frames.
    int m_start = 0;
    int m_length = 0;
};

}
