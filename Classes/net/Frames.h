#pragma once

#include <string>

namespace game {

class Buffer;

/// Encodes and decodes the data sent over the connection: the log-in line, request frames and reply frames. All numbers are big-endian.
namespace frames {

/// The maximum size of a reply frame in bytes, including its header. Also the size of the receive buffer.
constexpr int longestReply = 262144;
/// The maximum size of a request's payload in bytes, because the length field has only 16 bits.
constexpr int longestRequestPayload = 65529;

struct Reply {
    int id = 0;
    int index = 0;
    /// The frame's length field: the payload's size plus 6.
    unsigned length = 0;
    std::string payload;
};

enum class Cut { Taken, Incomplete, Broken };
/// Takes the first reply from the buffer if it is complete. Returns `Broken` if the data cannot be a reply.
Cut takeReply(Buffer& buffer, Reply& reply);
/// Whether `takeReply` would return `Taken` or `Broken`.
bool hasReply(const Buffer& buffer);

/// Appends a request to the buffer. False, with the buffer unchanged, if the payload is too long or there is not enough memory.
bool writeRequest(Buffer& buffer, int id, int index, const std::string& payload);
bool writeLine(Buffer& buffer, const std::string& text);

}

}
