#pragma once

#include <string>

namespace game {

class Buffer;

/// The units that cross the connection, all numbers big-endian: the log-in line, request frames, reply frames.
namespace frames {

/// A reply frame with its header, at most; also the size of the buffer that collects them.
constexpr int longestReply = 262144;
/// A request's length field has 16 bits.
constexpr int longestRequestPayload = 65529;

struct Reply {
    int id = 0;
    int index = 0;
    /// As in the frame: the payload's size and 6.
    unsigned length = 0;
    std::string payload;
};

enum class Cut { Taken, Incomplete, Broken };
/// Takes the first reply out of the buffer once it is complete; `Broken` when what stands there can never become one.
Cut takeReply(Buffer& buffer, Reply& reply);
/// Whether a call of `takeReply` would take something, or find it broken.
bool hasReply(const Buffer& buffer);

/// False, and nothing is written, when the payload is too long or there is no memory.
bool writeRequest(Buffer& buffer, int id, int index, const std::string& payload);
bool writeLine(Buffer& buffer, const std::string& text);

}

}
