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

/// A request that consists of a name and a dictionary of parameters. Create it with `new`, add the parameters, and call `sendAndRelease`.
/// After that call, the caller no longer owns the command.
class CommandBase : public engine::Object {
public:
    explicit CommandBase(const std::string& name);
    ~CommandBase() override;

    void putParam(const std::string& key, engine::Object* value);
    void putParam(const std::string& key, const std::string& value);
    void putParam(const std::string& key, int value);

    virtual void send();
    void sendAndRelease();
    /// Sends the command. `outcome` contains the handlers for its end, and what is blocked until then. If no `Answerer` replies, the
    /// command is cancelled: everything blocked is released, and no handler runs.
    void sendAndRelease(const Outcome& outcome);
    /// Removes all callbacks and handlers of this command, and releases everything that is blocked until its end.
    void cancel();

    const std::string& getMsgCmd() const { return m_command; }
    engine::Dictionary* getMsgContent() const { return m_params; }
    void setSuccessCallback(engine::Callback* callback);
    void setFailCallback(engine::Callback* callback);
    /// Sets the callback that runs when the command has succeeded or failed.
    void setCallback(engine::Callback* callback);

    /// Handles a reply, which has the entries "cmd" and "params". By default, returns false if the reply is for another command.
    virtual bool handleRecieve(engine::Dictionary* reply);

protected:
    /// Handles the entry "params" of the reply, and ends the command.
    void end(engine::Dictionary* params);
    /// Returns true if the server has refused the command. By default, this is the case if `params` contains an "errorCode" that is not
    /// empty.
    virtual bool isRefusal(const engine::Dictionary* params) const;
    /// Handles the reply to a command that has succeeded. By default, only calls `callSuccess`.
    virtual void handleAnswer(engine::Dictionary* params);
    /// Handles the reply to a command that the server has refused. By default, only calls `callFail`.
    virtual void handleError(engine::Dictionary* params);
    /// `callSuccess` ends the command as succeeded, `callFail` as failed. A second call of the same function runs no callback.
    void callSuccess(NetResult* result);
    void callFail(engine::Object* result);

private:
    std::string m_command;
    CCSafeObject<engine::Dictionary> m_params;
    CCSafeObject<engine::Callback> m_success, m_fail;
    Outcome m_outcome;
};

}
