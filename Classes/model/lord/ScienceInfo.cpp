/*
 * Keeps one entry for each type of research and refills it when the level changes. initSelf() has
 * to run first, because initScienceState() updates only entries that are already in `items`. For
 * each state from the server, the entry takes the table row of its level and then the server's own
 * values. The requirement checks split combined numbers into a type and a level and compare them
 * with the current research and buildings.
 */
#include "Classes/model/lord/ScienceInfo.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/lord/numbersIn.h"

namespace game {

void ScienceItemInfo::initXmlInfo(Dictionary* data) {
    id = data->intForKey("id");
    // The last two digits of an id are the level, so 700203 belongs to type 700200.
    type = id - id % 100;
    tab = data->intForKey("tab");
    maxLevel = data->intForKey("max_lv");
    // The padding to two elements makes both reads below valid even if the row has no position.
    const std::vector<int> place = numbersIn(data->stringForKey("position"), ";", 2);
    row = place[0];
    column = place[1];
    relation = data->stringForKey("relation");
    scienceCondition = data->stringForKey("science_condition");
    buildingCondition = data->stringForKey("building_condition");
    researchNeed = data->stringForKey("research_need");
    researchTime = data->intForKey("time_research");
    para1 = data->stringForKey("para1");
    para2 = data->stringForKey("para2");
    // The row of the next level has the next id, so 700203 takes this value from 700204.
    nextPara2 = CCCommonUtils::getPropById(std::to_string(id + 1), "para2");
    show = data->intForKey("show");
    endTime = 0;
}

void ScienceItemInfo::initItemInfo(Dictionary* data) {
    take(data, "type", type);
    // A negative level becomes 0, and without the key the old level stays.
    if (data->has("level")) level = std::max(0, data->intForKey("level"));
    take(data, "cd", endTime);
}

std::string ScienceItemInfo::getName() const { return CCCommonUtils::getNameById(std::to_string(id)); }

std::string ScienceItemInfo::getDescription() const { return lang(CCCommonUtils::getPropById(std::to_string(id), "description")); }

std::string ScienceItemInfo::getIcon() const { return CCCommonUtils::getPropById(std::to_string(id), "icon") + ".png"; }

std::string ScienceItemInfo::getLine() const { return relation.empty() ? "" : relation + ".png"; }

// Leaves out resources that cost nothing: "1;500|2;0" gives a single cost, 500 of resource 1. An
// entry without an amount is padded with 0 and left out too.
std::vector<ScienceItemInfo::Cost> ScienceItemInfo::getCosts() const {
    std::vector<Cost> costs;
    for (const std::string& entry : CCCommonUtils::splitString(researchNeed, "|")) {
        const std::vector<int> cost = numbersIn(entry, ";", 2);
        if (cost[1] > 0) costs.push_back({cost[0], cost[1]});
    }
    return costs;
}

// An end time in the past gives 0, so isRunning() turns false by itself when the time is up.
int ScienceItemInfo::getSecondsLeft() const { return std::max(0, endTime - now()); }

int ScienceItemInfo::getCondition() const {
    const std::vector<int> needed = numbersIn(scienceCondition, ";");
    // A need of 700403 means type 700400 at level 3 or higher. A type that is not in `items`
    // counts as not met.
    return static_cast<int>(std::count_if(needed.begin(), needed.end(), [](int need) {
        const ScienceItemInfo* other = data()->scienceInfo.find(need - need % 100);
        return !other || other->level < need % 100;
    }));
}

bool ScienceItemInfo::CanResearch() const {
    // Buildings use the last three digits for the level, unlike research: 403005 is type 403000 at
    // level 5.
    const std::vector<int> needed = numbersIn(buildingCondition, "|");
    return getCondition() == 0 && std::all_of(needed.begin(), needed.end(),
                                              [](int need) { return buildings()->isExistBuildByTypeLv(need - need % 1000, need % 1000); });
}

void ScienceInfo::initSelf() {
    if (m_isBuilt) return;
    CCRapidXMLParser* tables = CCRapidXMLParser::getInstance();
    const Dictionary* groups = tables->getGroupByKey("scienceType");
    for (const std::string& group : groups->keys())
        for (int type : numbersIn(groups->dictForKey(group)->stringForKey("science"), ";")) {
            Dictionary* row = tables->getObjectByKey(type);
            // `items[type]` would not compile here, since ScienceItemInfo has no default
            // constructor. If a type is listed twice, the later entry replaces the earlier one.
            if (row->count()) items.insert_or_assign(type, ScienceItemInfo(row));
        }
    m_isBuilt = true;
}

void ScienceInfo::initScienceState(Array* states) {
    for (unsigned i = 0; states && i < states->count(); ++i) {
        Dictionary* state = states->dictAt(i);
        if (!state || !state->count()) return;
        ScienceItemInfo* science = find(state->intForKey("type"));
        if (!science) continue;
        Dictionary* row = rowOfLevel(state->intForKey("type"), state->intForKey("level"));
        // Without a table row for this level, the entry keeps its previous data.
        if (!row->count()) continue;
        // The row must be read before the state, because initXmlInfo() clears `endTime` and would
        // wipe out the time that the server sent.
        science->initXmlInfo(row);
        science->initItemInfo(state);
    }
}

const ScienceItemInfo* ScienceInfo::findRunning() const {
    for (const auto& [type, science] : items)
        if (science.isRunning()) return &science;
    return nullptr;
}

// The pointer stays valid as long as the entry is in the map, even when others are added.
ScienceItemInfo* ScienceInfo::find(int type) {
    const auto found = items.find(type);
    return found == items.end() ? nullptr : &found->second;
}

}
