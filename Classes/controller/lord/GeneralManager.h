#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/model/lord/AttributeInfo.h"
#include "Classes/model/lord/GeneralInfo.h"

namespace game {

/// The player's generals: their skill trees and points, what learned skills add to effects, and the attributes of a lord.
/// The generals themselves are the global model's.
class GeneralManager : public Object {
public:
    static GeneralManager* getInstance();

    // Skill trees and points, in GeneralManagerSkills.cpp
    /// All skills of a tree at level 0; empty for a tree without skills.
    static GeneralInfo::SkillTree makeTree(const std::string& treeId, const std::string& generalUid);
    void addGeneralAbility(GeneralInfo& general, const std::string& treeId);
    void removeGeneralAbility(GeneralInfo& general, const std::string& treeId);
    /// The trees that he may choose: "id|id".
    void resetGeneralAbility(GeneralInfo& general, const std::string& treeIds);
    /// What the player's level has brought in all.
    static int pointsOfPlayerLevel();
    int getTotalSkillPoint(const GeneralInfo&) const { return pointsOfPlayerLevel(); }
    int getTotalUsedSkillPoint(const GeneralInfo& general) const;
    int getTotalFreeSkillPoint(const GeneralInfo& general) const { return getTotalSkillPoint(general) - getTotalUsedSkillPoint(general); }
    int getTotalAbilitySkillPoint(const GeneralInfo& general, const std::string& treeId) const { return general.getUsePoint(treeId); }
    /// The lord's; 0 without one.
    int getFreePointsOfLord() const;
    void updateGeneralSkill(GeneralInfo& general, const std::string& treeId, const std::string& skillId, int level);
    /// Tells the server of the level to which the caller has just raised a skill of the lord.
    void saveSkill(const std::string& treeId, const std::string& skillId);
    /// Takes that level back.
    void saveSkillFail();
    /// The server has given the lord all his points back.
    void forgetSkills();
    void resetGeneralSkillEffectValue();
    /// What learned skills add to an effect.
    float getValueByEffect(int effect) const;
    /// Seconds until an active skill can be used again.
    int getCoolDownLeft(const std::string& skillId) const;
    int getProtectTime() const;

    // What the player has looked at, kept on the device
    bool isSkillClick(const std::string& generalUid, const std::string& skillId) const;
    void saveSkillClick(const std::string& generalUid, const std::string& skillId);
    bool isAbilityLevelClick(const std::string& treeId, int level) const;
    void saveAbilityLevelClick(const std::string& treeId, int level);

    // Generals
    /// Those of the log-in state. Records that are there already stay, since screens hold them, and take the server's skills.
    void initGenerals(Array* generals);
    void addGeneral(Dictionary* data);
    /// Stores a copy.
    void addGeneral(const GeneralInfo& general);
    void removeGeneralByUid(const std::string& uuid);
    /// These generals, by uuid, are home again and take the free posts, the weakest first.
    void returnFromMarch(const Array& uuids);
    bool isAlreadyGetGeneral(const std::string& generalId) const;
    int getGeneralNumById(const std::string& generalId) const;
    int getTotalOpenGeneralPosition() const;
    bool isGeneralFull() const;
    std::string getGeneralLevelStr(int level) const;
    /// How many trees a general of this level and colour may have.
    int getTotalOpenedAbility(const GeneralInfo& general) const;
    /// −1 when his colour allows no more.
    int getNextAbilityOpenLevel(const GeneralInfo& general) const;
    int getGeneralAbilityNum() const;

    // Pictures and attributes
    void addHeadPicId(int id);
    bool ifHasHeadPicById(int id) const;
    std::string getBgBySkill(const std::string& skillId) const;
    std::string getGeneralArmyIcon(const std::string& generalId) const;
    int getBustPlistIndex(const std::string& generalId) const;
    /// The groups of attributes that a screen shows; for an unknown one the list stays as it is.
    void getGeneralAreaListByWhere(const std::string& place, std::vector<int>& areas) const;

    /// The upgrade that was sent last.
    std::string pendingTreeId, pendingSkillId;
    /// The uuid of the general in each post; "" while he is away on a march.
    std::map<int, std::string> generalSlots;
    std::map<int, float> effectValues;
    bool abilityResetFlag = false;
    /// By skill.
    std::map<std::string, Ref<SkillCDInfo>> cdRecords;
    std::map<int, AttributeInfo> attributes;
    /// The attributes of each group, in their order.
    std::map<int, std::vector<int>> areaLists;
    /// The groups and the attributes of each screen.
    std::map<std::string, std::vector<int>> placeAreas, placeAttributes;
    /// Portraits that the player owns.
    std::vector<int> headPicIds;

private:
    GeneralManager();
    void initSortAttribute();
    void fillSlots();
};

inline GeneralManager* generals() { return GeneralManager::getInstance(); }

}
