#pragma once

#include <string>

#include "Classes/engine.h"
#include "Classes/net/CommandBase.h"

namespace game {

/// Base of the alliance's named commands: most differ only in their name, their parameters and these habits.
class AllianceCommand : public CommandBase {
public:
    enum Habit {
        // At a refusal
        ShowsCode = 1 << 0,
        ShowsText = 1 << 1,
        Fails = 1 << 2,
        FailsWithParams = 1 << 3,
        IgnoresErrors = 1 << 4,
        /// Reports success, with the code of a refusal.
        PassesErrors = 1 << 5,
        // At a success; without either, the callback hears no data
        GivesParams = 1 << 6,
        Silent = 1 << 7,
        // At every answer
        TakesNameless = 1 << 8,
    };
    bool handleRecieve(Dictionary* reply) override;

protected:
    /// With `resultKey`, the callback hears what stands under that key.
    AllianceCommand(const std::string& name, int habits, const char* resultKey = nullptr)
        : CommandBase(name), m_habits(habits), m_resultKey(resultKey) {}
    /// What a success changes in the model.
    virtual void apply(Dictionary* /*params*/) {}
    virtual void showRefusal(const std::string& code) const;
    /// A parameter as it was put.
    std::string param(const std::string& key) const { return getMsgContent()->stringForKey(key); }
    static std::vector<Dictionary*> rowsOf(const Dictionary* params, const std::string& key);

private:
    bool has(int habit) const { return (m_habits & habit) != 0; }
    bool isRefusal(const Dictionary* params) const override;
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;

    int m_habits;
    const char* m_resultKey;
};

}
