#pragma once

#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/net/Outcome.h"

namespace engine {
class Callback;
class Dictionary;
}

namespace game {

class NetResult;

/// A request that consists of a name and a dictionary of parameters, instead of a wire message. Create it with `new`, add the parameters,
/// and call `sendAndRelease`, which also gives up ownership. `NetController` delivers the command.
class CommandBase : public engine::Object {
public:
    explicit CommandBase(const std::string& name);
    ~CommandBase() override;

    void putParam(const std::string& key, engine::Object* value);
    void putParam(const std::string& key, const std::string& value);
    void putParam(const std::string& key, int value);

    virtual void send();
    void sendAndRelease();
    /// Sends the command with an outcome. If the command gets no reply, everything blocked is released at once, and no handler runs.
    void sendAndRelease(const Outcome& outcome);
    /// Removes both callbacks and the outcome's handlers, and releases everything blocked.
    void cancel();

    const std::string& getMsgCmd() const { return m_command; }
    engine::Dictionary* getMsgContent() const { return m_params; }
    void setSuccessCallback(engine::Callback* callback);
    void setFailCallback(engine::Callback* callback);
    /// Sets the callback for success and for failure.
    void setCallback(engine::Callback* callback);

    /// Handles a reply with the keys "cmd" and "params". False if the reply is not for this command.
    virtual bool handleRecieve(engine::Dictionary* reply);

protected:
    /// Handles the reply's "params" and ends the command.
    void end(engine::Dictionary* params);
    /// Whether the reply is a refusal. By default, it is one if "errorCode" is not empty.
    virtual bool isRefusal(const engine::Dictionary* params) const;
    /// Handles the "params" of a reply without an error. By default, only passes them to the success callback.
    virtual void handleAnswer(engine::Dictionary* params);
    /// Handles the "params" of a reply with an "errorCode". By default, only passes them to the failure callback.
    virtual void handleError(engine::Dictionary* params);
    /// `callSuccess` and `callFail` end the command, and run their callback at most once.
    void callSuccess(NetResult* result);
    void callFail(engine::Object* result);

private:
    std::string m_command;
    CCSafeObject<engine::Dictionary> m_params;
    CCSafeObject<engine::Callback> m_success, m_fail;
    Outcome m_outcome;
};

}
