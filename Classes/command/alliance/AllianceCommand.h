#pragma once

#include <string>

#include "Classes/engine.h"
#include "Classes/net/CommandBase.h"

namespace game {

/// Base class of the alliance's named commands, which differ mostly in name, parameters and `Option` flags.
class AllianceCommand : public CommandBase {
public:
    enum Option {
        // If the server refuses the command, `ShowsCode` shows the player the error's code, `ShowsText` its text. `Fails` calls the failure
        // callback without data, `FailsWithParams` with the refusal's data. `IgnoresErrors` treats a refusal like a success.
        ShowsCode = 1 << 0,
        ShowsText = 1 << 1,
        Fails = 1 << 2,
        FailsWithParams = 1 << 3,
        IgnoresErrors = 1 << 4,
        /// `PassesErrors` calls the success callback with the refusal's data.
        PassesErrors = 1 << 5,
        // If the server grants the command, `GivesParams` passes the answer's data to the success callback. `Silent` does not call this
        // callback.
        GivesParams = 1 << 6,
        Silent = 1 << 7,
        // `TakesNameless` also accepts an answer that lacks the command's name.
        TakesNameless = 1 << 8,
    };
    bool handleRecieve(Dictionary* reply) override;

protected:
    /// With `resultKey`, the success callback gets only the value that the answer has under this key.
    AllianceCommand(const std::string& name, int options, const char* resultKey = nullptr)
        : CommandBase(name), m_options(options), m_resultKey(resultKey) {}
    /// Applies the answer to the model.
    virtual void apply(Dictionary* /*params*/) {}
    virtual void showRefusal(const std::string& code) const;
    /// Returns a parameter of the request.
    std::string param(const std::string& key) const { return getMsgContent()->stringForKey(key); }

private:
    bool has(int option) const { return (m_options & option) != 0; }
    bool isRefusal(const Dictionary* params) const override;
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;

    int m_options;
    const char* m_resultKey;
};

}
