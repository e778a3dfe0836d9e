#pragma once

#include <string>

#include "Classes/engine.h"
#include "Classes/net/CommandBase.h"

// Named commands about generals, their skills and the tavern.

namespace game {

/// Dismisses a general.
class GeneralFireCommand : public CommandBase {
public:
    explicit GeneralFireCommand(const std::string& uuid);
};

/// Takes one of the trees on offer.
class GeneralAbilityChooseCommand : public CommandBase {
public:
    GeneralAbilityChooseCommand(const std::string& generalUid, int index, const std::string& treeId);
};

/// Asks for a new offer of trees, in place of the one at this index; −1 for a further one.
class GeneralAbilityResetCommand : public CommandBase {
public:
    GeneralAbilityResetCommand(const std::string& generalUid, const std::string& treeId, int index, const std::string& reset);

private:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;
};

/// Raises a general's level.
class GeneralLevelUpCommand : public CommandBase {
public:
    GeneralLevelUpCommand() : CommandBase("g.lv.up") {}
};

/// Saves a skill's level.
class GeneralSkillSaveCommand : public CommandBase {
public:
    explicit GeneralSkillSaveCommand(bool undoesRefused = false) : CommandBase("skill.save"), m_undoesRefused(undoesRefused) {}

private:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;
    bool m_undoesRefused;
};

/// Gives all skill points back, for the item or, without one, for gold.
class GeneralSkillResetCommand : public CommandBase {
public:
    explicit GeneralSkillResetCommand(const std::string& item = "") : CommandBase("skill.clear"), m_item(item) {}

private:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;
    std::string m_item;
};

/// Uses an active skill, which then cools down.
class UseSkillCommand : public CommandBase {
public:
    UseSkillCommand(const std::string& skillId, const std::string& generalUid);

private:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;
    std::string m_skillId;
};

/// Hires a general in the tavern.
class GeneralRecruitCommand : public CommandBase {
public:
    GeneralRecruitCommand() : CommandBase("general.recruit") {}
};

/// Draws a general by lot.
class GamblePickCommand : public CommandBase {
public:
    GamblePickCommand() : CommandBase("general.pick") {}
};

}
