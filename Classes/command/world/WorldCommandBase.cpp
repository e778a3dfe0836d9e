/*
 * Ties a command to one subject, such as a tile or a march, and leaves replies about other
 * subjects unhandled.
 */
#include "Classes/command/world/WorldCommandBase.h"

#include "Classes/command/answers.h"
#include "Classes/net/NetResult.h"

namespace game {

WorldCommandBase::WorldCommandBase(const std::string& name, const std::string& key, int subject) : CommandBase(name), m_key(key) {
    putParam(key, subject);
}

WorldCommandBase::WorldCommandBase(const std::string& name, const std::string& key, const std::string& subject)
    : CommandBase(name), m_key(key) {
    putParam(key, subject);
}

bool WorldCommandBase::handleRecieve(Dictionary* reply) {
    const Dictionary* params = reply ? reply->dictForKey("params") : nullptr;
    // Compares as text, so numbers and uuids work alike: a request for point 500 declines a reply
    // for 501. A reply without the key is accepted.
    const bool isForAnother = params && params->has(m_key) && params->stringForKey(m_key) != getMsgContent()->stringForKey(m_key);
    return !isForAnother && CommandBase::handleRecieve(reply);
}

void WorldCommandBase::hintAndFail(Dictionary* params) {
    hintError(params);
    // The failure carries the subject, so the callback knows which one was refused.
    callFail(NetResult::create(NetResult::Refused, getMsgContent()->objectForKey(m_key)));
}

}
