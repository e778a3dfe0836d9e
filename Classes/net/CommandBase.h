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

/// A request by name with a dictionary of parameters, beside the framed messages. Made with `new`, filled, then given away
/// by `sendAndRelease`. Who answers it is the transport's matter, see NetController.
class CommandBase : public engine::Object {
public:
    explicit CommandBase(const std::string& name);
    ~CommandBase() override;

    void putParam(const std::string& key, engine::Object* value);
    void putParam(const std::string& key, const std::string& value);
    void putParam(const std::string& key, int value);

    virtual void send();
    void sendAndRelease();
    /// The same for somebody who waits. A command that nobody answers releases what waits at once, and is neither granted nor not.
    void sendAndRelease(const Outcome& outcome);
    /// Drops both callbacks, and releases what waits.
    void cancel();

    const std::string& getMsgCmd() const { return m_command; }
    engine::Dictionary* getMsgContent() const { return m_params; }
    void setSuccessCallback(engine::Callback* callback);
    void setFailCallback(engine::Callback* callback);
    /// For both outcomes.
    void setCallback(engine::Callback* callback);

    /// Takes a reply in the form {"cmd", "params"}; false when it is not for this command.
    virtual bool handleRecieve(engine::Dictionary* reply);

protected:
    /// Takes the answer's "params", and ends whoever waits for them.
    void end(engine::Dictionary* params);
    /// As it stands, by an "errorCode" that is not empty.
    virtual bool isRefusal(const engine::Dictionary* params) const;
    /// The answer's "params", without an error. As it stands, it only hands them to the success callback.
    virtual void handleAnswer(engine::Dictionary* params);
    /// The answer's "params" with "errorCode". As it stands, it only tells the fail callback.
    virtual void handleError(engine::Dictionary* params);
    /// Each ends the command, and runs its callback at most once.
    void callSuccess(NetResult* result);
    void callFail(engine::Object* result);

private:
    std::string m_command;
    CCSafeObject<engine::Dictionary> m_params;
    CCSafeObject<engine::Callback> m_success, m_fail;
    Outcome m_outcome;
};

}
