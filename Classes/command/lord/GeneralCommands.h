#pragma once

#include <string>

#include "Classes/engine.h"
#include "Classes/net/CommandBase.h"

// Named commands about generals, their skills and the tavern. Unused in the game: its requests about skills are in
// net/request/lord.h.

namespace game {

/// Dismisses a general.
class GeneralFireCommand : public CommandBase {
public:
    explicit GeneralFireCommand(const std::string& uuid);
};

/// Selects one of the skill trees on offer.
class GeneralAbilityChooseCommand : public CommandBase {
public:
    GeneralAbilityChooseCommand(const std::string& generalUid, int index, const std::string& treeId);
};

/// Requests random skill trees, of which the player can then choose one. `index` is the position of the tree that it replaces in
/// `GeneralInfo::abilities`; −1 if it replaces none.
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

/// Saves the level of a skill on the server. If the server refuses the level and `undoesRefused` is set, the client lowers it again.
class GeneralSkillSaveCommand : public CommandBase {
public:
    explicit GeneralSkillSaveCommand(bool undoesRefused = false) : CommandBase("skill.save"), m_undoesRefused(undoesRefused) {}

private:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;
    bool m_undoesRefused;
};

/// Returns all spent skill points to the player. If `item` is not empty, the client then removes one item for such a reset.
class GeneralSkillResetCommand : public CommandBase {
public:
    explicit GeneralSkillResetCommand(const std::string& item = "") : CommandBase("skill.clear"), m_item(item) {}

private:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;
    std::string m_item;
};

/// Uses an active skill, which starts its cool-down.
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

/// Draws a random general.
class GamblePickCommand : public CommandBase {
public:
    GamblePickCommand() : CommandBase("general.pick") {}
};

}
