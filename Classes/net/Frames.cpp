#include "Classes/net/Frames.h"

#include <cstdint>

#include "Classes/net/Buffer.h"

namespace game::frames {

namespace {
constexpr int headerSize = 10;
/// The size in bytes of a frame's id and index. The length field counts them together with the payload.
constexpr unsigned counted = 6;

std::uint32_t number(const char* bytes, int size) {
    std::uint32_t value = 0;
    for (int i = 0; i < size; ++i) value = value << 8 | static_cast<unsigned char>(bytes[i]);
    return value;
}

void append(std::string& frame, std::uint32_t value, int size) {
    for (int shift = (size - 1) * 8; shift >= 0; shift -= 8) frame += static_cast<char>(value >> shift);
}

bool isSound(unsigned length) { return length >= counted && length <= longestReply - 4u; }
}

bool hasReply(const Buffer& buffer) {
    if (buffer.length() < headerSize) return false;
    const unsigned length = number(buffer.data(), 4);
    return !isSound(length) || buffer.length() >= static_cast<int>(length) + 4;
}

Cut takeReply(Buffer& buffer, Reply& reply) {
    if (!hasReply(buffer)) return Cut::Incomplete;
    const char* bytes = buffer.data();
    reply.length = number(bytes, 4);
    if (!isSound(reply.length)) return Cut::Broken;
    reply.id = static_cast<int>(number(bytes + 4, 2));
    reply.index = static_cast<int>(number(bytes + 6, 4));
    reply.payload.assign(bytes + headerSize, reply.length - counted);
    buffer.Remove(static_cast<int>(reply.length) + 4);
    return Cut::Taken;
}

bool writeRequest(Buffer& buffer, int id, int index, const std::string& payload) {
    if (payload.size() > longestRequestPayload) return false;
    std::string frame;
    frame.reserve(payload.size() + 8);
    append(frame, static_cast<std::uint32_t>(payload.size()) + counted, 2);
    append(frame, static_cast<std::uint32_t>(id), 2);
    append(frame, static_cast<std::uint32_t>(index), 4);
    frame += payload;
    return buffer.Write(frame.data(), static_cast<int>(frame.size()));
}

bool writeLine(Buffer& buffer, const std::string& text) {
    if (text.size() > 0xffff) return false;
    std::string line;
    append(line, static_cast<std::uint32_t>(text.size()), 2);
    line += text;
    return buffer.Write(line.data(), static_cast<int>(line.size()));
}

}
