#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/model/lord/AttributeInfo.h"
#include "Classes/model/lord/GeneralInfo.h"

namespace game {

/// The player's generals: their skill trees and points, the effects of learned skills, and the attributes of a lord. The generals' records
/// are in GlobalData.
class GeneralManager : public Object {
public:
    static GeneralManager* getInstance();

    // Skill trees and points, in GeneralManagerSkills.cpp
    /// Returns all skills of a tree at level 0; empty if the tree has no skills.
    static GeneralInfo::SkillTree makeTree(const std::string& treeId, const std::string& generalUid);
    void addGeneralAbility(GeneralInfo& general, const std::string& treeId);
    void removeGeneralAbility(GeneralInfo& general, const std::string& treeId);
    /// Sets the trees from which the general may choose. Unused in the game.
    void resetGeneralAbility(GeneralInfo& general, const std::string& treeIds);
    /// Returns the total number of skill points that the player has received for the player level.
    static int pointsOfPlayerLevel();
    int getTotalSkillPoint(const GeneralInfo&) const { return pointsOfPlayerLevel(); }
    int getTotalUsedSkillPoint(const GeneralInfo& general) const;
    int getTotalFreeSkillPoint(const GeneralInfo& general) const { return getTotalSkillPoint(general) - getTotalUsedSkillPoint(general); }
    int getTotalAbilitySkillPoint(const GeneralInfo& general, const std::string& treeId) const { return general.getUsePoint(treeId); }
    /// Returns the free skill points of the lord; 0 if there is no lord.
    int getFreePointsOfLord() const;
    void updateGeneralSkill(GeneralInfo& general, const std::string& treeId, const std::string& skillId, int level);
    /// Sends the new level of one of the lord's skills to the server. The caller has already raised the level.
    void saveSkill(const std::string& treeId, const std::string& skillId);
    /// Lowers the pending skill by one level, after saving the new level has failed.
    void saveSkillFail();
    /// Resets all skills of the lord, after the server has returned the points.
    void forgetSkills();
    void resetGeneralSkillEffectValue();
    /// Returns the sum that learned skills add to an effect.
    float getValueByEffect(int effect) const;
    /// Returns the seconds until an active skill can be used again. Unused in the game.
    int getCoolDownLeft(const std::string& skillId) const;
    int getProtectTime() const;

    // Skills and tree levels that the player has already viewed; saved on the device
    bool isSkillClick(const std::string& generalUid, const std::string& skillId) const;
    void saveSkillClick(const std::string& generalUid, const std::string& skillId);
    bool isAbilityLevelClick(const std::string& treeId, int level) const;
    void saveAbilityLevelClick(const std::string& treeId, int level);

    // Generals
    /// Reads the generals from the log-in state. Existing records stay, because screens refer to them, and only their skill levels are
    /// updated.
    void initGenerals(Array* generals);
    void addGeneral(Dictionary* data);
    /// Stores a copy of `general`.
    void addGeneral(const GeneralInfo& general);
    void removeGeneralByUid(const std::string& uuid);
    /// Marks these generals (uuids) as returned from a march, and assigns them to the free defence posts.
    void returnFromMarch(const Array& uuids);
    bool isAlreadyGetGeneral(const std::string& generalId) const;
    int getGeneralNumById(const std::string& generalId) const;
    int getTotalOpenGeneralPosition() const;
    bool isGeneralFull() const;
    std::string getGeneralLevelStr(int level) const;
    /// Returns how many skill trees a general may have. Unused in the game.
    int getTotalOpenedAbility(const GeneralInfo& general) const;
    /// Returns the level at which the general may have one more skill tree. Unused in the game.
    int getNextAbilityOpenLevel(const GeneralInfo& general) const;
    int getGeneralAbilityNum() const;

    // Images and attributes
    void addHeadPicId(int id);
    bool ifHasHeadPicById(int id) const;
    std::string getBgBySkill(const std::string& skillId) const;
    std::string getGeneralArmyIcon(const std::string& generalId) const;
    int getBustPlistIndex(const std::string& generalId) const;
    /// Sets `areas` to the groups of attributes that a screen shows. `place` is the screen's name in `placeAreas`. If it is unknown,
    /// `areas` stays unchanged.
    void getGeneralAreaListByWhere(const std::string& place, std::vector<int>& areas) const;

    /// The skill that `saveSkillFail` lowers; "" if there is none.
    std::string pendingTreeId, pendingSkillId;
    /// Defence post → uuid of the general who holds it; "" if the post is free.
    std::map<int, std::string> generalSlots;
    std::map<int, float> effectValues;
    bool abilityResetFlag = false;
    /// Cool-downs of the active skills, by skill id.
    std::map<std::string, Ref<SkillCDInfo>> cdRecords;
    std::map<int, AttributeInfo> attributes;
    /// Group → ids of its attributes, in display order.
    std::map<int, std::vector<int>> areaLists;
    /// The attributes that each screen shows: `placeAreas` has their groups, `placeAttributes` their ids. The key is the screen's name in
    /// the table "lordDetails", such as "lord" or "mail".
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
