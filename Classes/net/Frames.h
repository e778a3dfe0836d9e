#pragma once

#include <cstdint>
#include <string>

namespace game {

class Buffer;

/// Functions that encode and decode the data sent over the connection: the line for the log-in, requests, and replies. All numbers are
/// big-endian.
namespace frames {

// A frame consists of a length, an id, an index and the payload. The length counts all bytes after itself. The log-in line has only a
// length before it, of the same size as in a request.
constexpr int requestLengthSize = 2, replyLengthSize = 4, idSize = 2, indexSize = 4;
constexpr int countedHeaderSize = idSize + indexSize;

/// Reads a number of `size` bytes.
std::uint32_t readNumber(const char* bytes, int size);
/// Adds a number of `size` bytes.
void appendNumber(std::string& frame, std::uint32_t value, int size);

/// The maximum size of a reply frame in bytes, including its header. Also the size of the receive buffer.
constexpr int longestReply = 262144;
/// The maximum size of a request's payload in bytes, because the length field has only 16 bits.
constexpr int longestRequestPayload = 65529;

struct Reply {
    int id = 0;
    int index = 0;
    /// The value of the frame's length field: the size of the payload in bytes, plus 6.
    unsigned length = 0;
    std::string payload;
};

enum class Cut { Taken, Incomplete, Broken };
/// Reads the first reply in the buffer and removes it. Does nothing if the reply is not complete yet. Returns `Broken` if its header is
/// invalid.
Cut takeReply(Buffer& buffer, Reply& reply);
/// Returns true if the buffer begins with a complete reply, or with an invalid header.
bool hasReply(const Buffer& buffer);

/// Adds a request to the buffer. Returns false and adds nothing if the payload is too long or if there is not enough memory.
bool writeRequest(Buffer& buffer, int id, int index, const std::string& payload);
bool writeLine(Buffer& buffer, const std::string& text);

}

}
