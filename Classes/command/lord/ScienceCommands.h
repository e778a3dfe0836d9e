#pragma once

#include <string>

#include "Classes/engine.h"
#include "Classes/net/CommandBase.h"

// Named commands of the academy. The game sends the requests in net/request/lord.h instead.

namespace game {

/// Base class that passes every answer to ScienceController, including refusals.
class ScienceCommand : public CommandBase {
protected:
    using CommandBase::CommandBase;

private:
    void handleError(Dictionary* params) override { handleAnswer(params); }
};

/// Starts a research.
class ScienceResearchCommand : public ScienceCommand {
public:
    ScienceResearchCommand() : ScienceCommand("science.research") {}

private:
    void handleAnswer(Dictionary* params) override;
};

/// Researches at once, for gold.
class ScienceDirectlyCommand : public ScienceCommand {
public:
    ScienceDirectlyCommand() : ScienceCommand("science.directly") {}

private:
    void handleAnswer(Dictionary* params) override;
};

/// Reports that the time of a research is over.
class ScienceResearchFinishCommand : public ScienceCommand {
public:
    ScienceResearchFinishCommand() : ScienceCommand("science.upgrade") {}

private:
    void handleAnswer(Dictionary* params) override;
};

/// Requests the state of the player's and the alliance's research.
class ScienceDataInitCommand : public CommandBase {
public:
    ScienceDataInitCommand() : CommandBase("science.data.init") {}

private:
    void handleAnswer(Dictionary* params) override;
};

/// Finishes the running research at once, for gold.
class ScienceInstantFinishCommand : public CommandBase {
public:
    explicit ScienceInstantFinishCommand(const std::string& scienceId) : CommandBase("science.cd.clear"), m_scienceId(scienceId) {}

private:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;
    std::string m_scienceId;
};

}
