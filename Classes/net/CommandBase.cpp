/*
 * Holds a request's name, parameters and handlers, and brings it to one end. NetController sends
 * it; a matching reply goes from handleRecieve to end, which chooses handleAnswer or handleError,
 * and these by default run the callback and then the outcome's handler.
 */
#include "Classes/net/CommandBase.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/engine.h"
#include "Classes/model/GlobalData.h"
#include "Classes/net/NetController.h"
#include "Classes/net/NetResult.h"

namespace game {

namespace {
void run(CCSafeObject<Callback>& slot, Object* result) {
    // Taking the callback out of the slot first means that a handler which ends the command again
    // does not run it twice.
    const CCSafeObject<Callback> callback = std::move(slot);
    if (!callback) return;
    callback->setObject(result);
    callback->execute();
}
}

CommandBase::CommandBase(const std::string& name) : m_command(name), m_params(Dictionary::create()) {
    // The time is that of the command's creation, not of its sending, and is sent as text.
    putParam("cmdBaseTime", std::to_string(data()->getWorldTime()));
}

CommandBase::~CommandBase() = default;

void CommandBase::putParam(const std::string& key, Object* value) { m_params->setObject(value, key); }

void CommandBase::putParam(const std::string& key, const std::string& value) { m_params->setString(value, key); }

void CommandBase::putParam(const std::string& key, int value) { m_params->setInteger(value, key); }

void CommandBase::send() { NetController::shared()->send(this); }

void CommandBase::sendAndRelease() {
    send();
    release();
}

void CommandBase::sendAndRelease(const Outcome& outcome) {
    // Must come before the call below, which gives up the caller's reference, so this object may
    // no longer exist afterwards.
    m_outcome = outcome;
    sendAndRelease();
}

void CommandBase::cancel() {
    setCallback(nullptr);
    std::exchange(m_outcome, {}).release();
}

void CommandBase::setSuccessCallback(Callback* callback) { m_success = callback; }

void CommandBase::setFailCallback(Callback* callback) { m_fail = callback; }

void CommandBase::setCallback(Callback* callback) {
    m_success = callback;
    m_fail = callback;
}

bool CommandBase::handleRecieve(Dictionary* reply) {
    Dictionary* params = reply && reply->stringForKey("cmd") == m_command ? reply->dictForKey("params") : nullptr;
    // A reply that is null, has another name or lacks "params" leaves the command open, with its
    // callbacks in place.
    if (!params) return false;
    end(params);
    return true;
}

void CommandBase::end(Dictionary* params) {
    // Release the blocked buttons before the reply's handler runs, because the handler may disable buttons again.
    m_outcome.release();
    const bool isGranted = !isRefusal(params);
    if (isGranted)
        handleAnswer(params);
    else
        handleError(params);
    // End the request here if the reply's handler has not done so.
    const Outcome outcome = std::exchange(m_outcome, {});
    // An override of handleAnswer that does not call callSuccess still gets its outcome granted
    // here, but without a result, and m_success does not run.
    isGranted ? outcome.grant() : outcome.fail();
}

bool CommandBase::isRefusal(const Dictionary* params) const { return !params->stringForKey("errorCode").empty(); }

void CommandBase::handleAnswer(Dictionary* params) { callSuccess(NetResult::createWithSuccess(params)); }

void CommandBase::handleError(Dictionary* params) { callFail(NetResult::createWithFail(params)); }

void CommandBase::callSuccess(NetResult* result) {
    run(m_success, result);
    // Leaves an empty outcome behind, so that `end` does not run the same handlers again after
    // this.
    std::exchange(m_outcome, {}).grant(result);
}

void CommandBase::callFail(Object* result) {
    run(m_fail, result);
    std::exchange(m_outcome, {}).fail(result);
}

}
