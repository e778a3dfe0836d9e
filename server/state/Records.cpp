/*
 * Copies, saves and restores messages whose types are known only at run time, using protobuf's
 * reflection and the full type name as key.
 */
#include "server/state/Records.h"

namespace server {

using namespace google::protobuf;

Records& Records::operator=(const Records& other) {
    // Collecting the copies in a separate map keeps self-assignment from destroying its own
    // source.
    decltype(m_messages) copies;
    for (const auto& [type, message] : other.m_messages) {
        copies[type].reset(message->New());
        copies[type]->CopyFrom(*message);
    }
    m_messages = std::move(copies);
    return *this;
}

void Records::pack(Packed& packed) const {
    for (const auto& [type, message] : m_messages) packed[type] = message->SerializePartialAsString();
}

bool Records::unpack(const Packed& packed) {
    for (const auto& [type, bytes] : packed) {
        const Descriptor* descriptor = DescriptorPool::generated_pool()->FindMessageTypeByName(type);
        if (!descriptor) continue;
        // This replaces a message held before; types that `packed` lacks keep theirs.
        m_messages[type].reset(MessageFactory::generated_factory()->GetPrototype(descriptor)->New());
        if (!m_messages[type]->ParsePartialFromString(bytes)) return false;
    }
    return true;
}

}
