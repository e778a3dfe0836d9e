/*
 * Packs requests into the send buffer and cuts replies out of the receive buffer. Both write
 * functions build the whole frame in a string first, so the buffer gets one Write call per frame.
 * Reading goes through hasReply, which checks the length field before the other fields are used.
 */
#include "Classes/net/Frames.h"

#include "Classes/net/Buffer.h"

namespace game::frames {

namespace {
constexpr int headerSize = replyLengthSize + countedHeaderSize;

// Accepts lengths from 6 to 262140. The lower bound keeps the payload size in takeReply from
// wrapping below zero.
bool isSound(unsigned length) { return length >= countedHeaderSize && length <= longestReply - replyLengthSize; }
}

std::uint32_t readNumber(const char* bytes, int size) {
    std::uint32_t value = 0;
    // The cast stops bytes from 0x80 up from being sign-extended. The bytes 01 02 give 1 << 8 | 2
    // = 258.
    for (int i = 0; i < size; ++i) value = value << 8 | static_cast<unsigned char>(bytes[i]);
    return value;
}

void appendNumber(std::string& frame, std::uint32_t value, int size) {
    for (int shift = (size - 1) * 8; shift >= 0; shift -= 8) frame += static_cast<char>(value >> shift);
}

bool hasReply(const Buffer& buffer) {
    if (buffer.length() < headerSize) return false;
    const unsigned length = readNumber(buffer.data(), replyLengthSize);
    // An invalid header counts as a reply, so that takeReply reports it instead of waiting for
    // more bytes.
    return !isSound(length) || buffer.length() >= static_cast<int>(length) + replyLengthSize;
}

Cut takeReply(Buffer& buffer, Reply& reply) {
    if (!hasReply(buffer)) return Cut::Incomplete;
    const char* bytes = buffer.data();
    reply.length = readNumber(bytes, replyLengthSize);
    // The broken frame stays in the buffer, so calling again gives the same result.
    if (!isSound(reply.length)) return Cut::Broken;
    reply.id = static_cast<int>(readNumber(bytes + replyLengthSize, idSize));
    reply.index = static_cast<int>(readNumber(bytes + replyLengthSize + idSize, indexSize));
    reply.payload.assign(bytes + headerSize, reply.length - countedHeaderSize);
    buffer.Remove(static_cast<int>(reply.length) + replyLengthSize);
    return Cut::Taken;
}

bool writeRequest(Buffer& buffer, int id, int index, const std::string& payload) {
    // The longest payload gives 65529 + 6 = 65535, the largest 16-bit length.
    if (payload.size() > longestRequestPayload) return false;
    std::string frame;
    frame.reserve(requestLengthSize + countedHeaderSize + payload.size());
    appendNumber(frame, static_cast<std::uint32_t>(payload.size()) + countedHeaderSize, requestLengthSize);
    appendNumber(frame, static_cast<std::uint32_t>(id), idSize);
    appendNumber(frame, static_cast<std::uint32_t>(index), indexSize);
    frame += payload;
    return buffer.Write(frame.data(), static_cast<int>(frame.size()));
}

bool writeLine(Buffer& buffer, const std::string& text) {
    if (text.size() > 0xffff) return false;
    std::string line;
    appendNumber(line, static_cast<std::uint32_t>(text.size()), requestLengthSize);
    line += text;
    return buffer.Write(line.data(), static_cast<int>(line.size()));
}

}
