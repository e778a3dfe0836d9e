/*
 * Manages the player's generals, their defence posts and limits, and the tables from which screens
 * pick attributes and images. The attribute tables are built from "lordDetails" when the instance
 * is first requested. The generals themselves are in GlobalData, keyed by uuid, while the posts in
 * `generalSlots` refer to them by uuid, so a change of a general's status and a change of the
 * posts must go together. `addGeneral` rebuilds the posts from the statuses; `returnFromMarch`
 * sets both at once.
 */
#include "Classes/controller/lord/GeneralManager.h"

#include <boost/algorithm/cxx11/any_of.hpp>
#include <limits>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/lord/GeneralCommands.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/city/FunBuildInfo.h"

namespace game {

namespace {
using boost::algorithm::any_of_equal;
// `idle` and `defending` are values of a general's `status`; `posts` is the number of defence
// posts, which are numbered from 1.
constexpr int idle = 0, defending = 1, posts = 3;

GeneralManager* s_instance = nullptr;

const PurgeAtLogOut s_purge([] {
    // Released rather than deleted: whoever holds another reference, such as the failure callback
    // in `saveSkill`, keeps the old manager alive. The next `getInstance` builds a new one.
    if (s_instance) s_instance->release();
    s_instance = nullptr;
});

const InitStepEntry s_headPics(46, [](Dictionary* state) {
    const Array* ids = state->arrayForKey("headpic");
    for (unsigned i = 0; ids && i < ids->count(); ++i) generals()->addHeadPicId(ids->intAt(i));
});

// A missing key counts as 0. Looking it up with `find` also keeps the configuration tables from
// gaining entries.
int valueIn(const std::map<int, int>& table, int key) {
    const auto found = table.find(key);
    return found == table.end() ? 0 : found->second;
}
}

GeneralManager* GeneralManager::getInstance() {
    if (!s_instance) {
        s_instance = new GeneralManager;
        s_instance->initSortAttribute();
    }
    return s_instance;
}

// Attributes

GeneralManager::GeneralManager() {
    const Dictionary* rows = CCRapidXMLParser::getInstance()->getGroupByKey("lordDetails");
    for (const std::string& key : rows->keys()) {
        const AttributeInfo attribute(rows->dictForKey(key));
        attributes[attribute.id] = attribute;
        areaLists[attribute.area].push_back(attribute.id);
        // One attribute can appear on several screens: a `where` of "lord|mail" enters its id
        // under both. The area is entered just once per screen, however many of its attributes are
        // shown there.
        for (const std::string& place : CCCommonUtils::splitString(attribute.where, "|")) {
            placeAttributes[place].push_back(attribute.id);
            if (!any_of_equal(placeAreas[place], attribute.area)) placeAreas[place].push_back(attribute.area);
        }
    }
}

void GeneralManager::initSortAttribute() {
    const auto byType = [this](int a, int b) { return attributes[a].type < attributes[b].type; };
    // Areas must be numbered from 1 without a gap, because the loop ends at the first missing
    // number. Attributes of equal type keep the order of the table.
    for (int area = 1; areaLists.count(area); ++area) std::stable_sort(areaLists[area].begin(), areaLists[area].end(), byType);
    for (auto& [place, areas] : placeAreas) std::sort(areas.begin(), areas.end());
}

void GeneralManager::getGeneralAreaListByWhere(const std::string& place, std::vector<int>& areas) const {
    const auto found = placeAreas.find(place);
    if (found != placeAreas.end()) areas = found->second;
}

// Generals

void GeneralManager::initGenerals(Array* generals) {
    // Cool-downs are started afresh, and below only the first general's entry is read for them.
    cdRecords.clear();
    for (unsigned i = 0; generals && i < generals->count(); ++i) {
        Dictionary* told = generals->dictAt(i);
        if (!told) continue;
        const std::string uuid = told->stringForKey("uuid");
        if (data()->generals.count(uuid))
            data()->generals[uuid]->takeSkillLevels(told);
        else
            addGeneral(told);
        // Must come after the branch above, which makes sure that the record is in the map.
        if (i == 0) data()->generals[uuid]->parseCDTime(told);
    }
    // The sums depend on the skill levels of all generals, so they are rebuilt once, after the
    // last has been read.
    resetGeneralSkillEffectValue();
    post("generalSkillUpdate");
}

void GeneralManager::addGeneral(Dictionary* told) { addGeneral(GeneralInfo(told)); }

void GeneralManager::addGeneral(const GeneralInfo& general) {
    const Ref<GeneralInfo> stored = adopt(new GeneralInfo(general));
    // Replaces a record with the same uuid. The line below remembers the general's id separately,
    // and removing the general does not erase it there, so `isAlreadyGetGeneral` stays true.
    data()->generals[stored->uuid] = stored;
    data()->obtainedGenerals[stored->generalId] = 1;
    post("generalNumChange");
    if (stored->status == defending) fillSlots();
}

void GeneralManager::fillSlots() {
    // Rebuilds the posts from scratch in the order of the generals' map. With a single defender,
    // post 1 gets the uuid, and 2 and 3 get "", which `returnFromMarch` recognises as free.
    generalSlots.clear();
    int slot = 1;
    for (const auto& [uuid, general] : data()->generals)
        if (general->status == defending) generalSlots[slot++] = uuid;
    for (; slot <= posts; ++slot) generalSlots[slot] = "";
}

void GeneralManager::returnFromMarch(const Array& uuids) {
    std::vector<GeneralInfo*> returned;
    for (unsigned i = 0; i < uuids.count(); ++i) {
        // Unknown uuids are skipped, since the general may no longer exist.
        const auto general = data()->generals.find(uuids.stringAt(i));
        if (general != data()->generals.end()) returned.push_back(general->second);
    }
    // The weakest come first and so get the posts when there are too few: with powers 300, 100 and
    // 200 and one free post, the general with 100 defends and the others become idle.
    std::stable_sort(returned.begin(), returned.end(), [](auto* a, auto* b) { return a->getPower() < b->getPower(); });
    for (GeneralInfo* general : returned) {
        // Searched anew for each general, because the previous one may have just taken a post.
        const auto free = std::find_if(generalSlots.begin(), generalSlots.end(), [](const auto& slot) { return slot.second.empty(); });
        general->status = free == generalSlots.end() ? idle : defending;
        if (free != generalSlots.end()) free->second = general->uuid;
    }
}

void GeneralManager::removeGeneralByUid(const std::string& uuid) {
    (new GeneralFireCommand(uuid))->sendAndRelease();
    // The key is copied because `uuid` may refer to a string inside the record being erased. The
    // record goes at once, without waiting for the server's answer.
    if (data()->generals.erase(std::string(uuid))) post("generalNumChange");
}

bool GeneralManager::isAlreadyGetGeneral(const std::string& generalId) const { return data()->obtainedGenerals.count(generalId) > 0; }

int GeneralManager::getGeneralNumById(const std::string& generalId) const {
    int count = 0;
    // Each comparison adds 1 or 0; generals whose `pos` is not 0 are left out.
    for (const auto& [uuid, general] : data()->generals) count += general->generalId == generalId && general->pos == 0;
    return count;
}

int GeneralManager::getTotalOpenGeneralPosition() const {
    int level = 0;
    // Only the highest embassy counts; several do not add up.
    for (const auto& [id, building] : data()->buildingList)
        if (building.type == FUN_BUILD_EMBASSY) level = std::max(level, building.level);
    const GeneralConfig& config = data()->generalConfig;
    // The level is looked up exactly. With 2 basic places, 1 bought and a list that gives 3 for
    // level 5, an embassy of level 5 makes 6 places, but one of level 4, missing from the list,
    // makes 3.
    return config.heroNumber[GeneralConfig::Places] + data()->buyGeneralTimes + valueIn(config.heroNumberList, level);
}

bool GeneralManager::isGeneralFull() const { return static_cast<int>(data()->generals.size()) >= getTotalOpenGeneralPosition(); }

std::string GeneralManager::getGeneralLevelStr(int level) const {
    return level < data()->generalConfig.heroMax ? std::to_string(level) : lang(texts::highestLevelMark);
}

int GeneralManager::getTotalOpenedAbility(const GeneralInfo& general) const {
    int opened = 0;
    // Takes the largest count among the levels reached, then limits it by the general's colour.
    // With 1 tree from level 1, 2 from level 10 and 3 from level 20, level 15 opens 2, or 1 if the
    // colour allows only 1.
    for (const auto& [level, count] : data()->generalConfig.abilityLevels)
        if (general.level >= level) opened = std::max(opened, count);
    return std::min(opened, valueIn(data()->generalConfig.heroAbilities, general.color));
}

int GeneralManager::getNextAbilityOpenLevel(const GeneralInfo& general) const {
    const GeneralConfig& config = data()->generalConfig;
    // -1 means that the colour's limit is already reached. If the limit is not reached but no
    // higher level opens anything, the result is the largest `int`, which no level reaches.
    if (getTotalOpenedAbility(general) >= valueIn(config.heroAbilities, general.color)) return -1;
    const auto next = config.abilityLevels.upper_bound(general.level);
    return next == config.abilityLevels.end() ? std::numeric_limits<int>::max() : next->first;
}

int GeneralManager::getGeneralAbilityNum() const { return valueIn(data()->generalConfig.heroAbilities, 0); }

// Portraits and icons

void GeneralManager::addHeadPicId(int id) {
    // Skipping ids already present keeps the list free of duplicates when the log-in state is read
    // again.
    if (!ifHasHeadPicById(id)) headPicIds.push_back(id);
}

bool GeneralManager::ifHasHeadPicById(int id) const { return any_of_equal(headPicIds, id); }

std::string GeneralManager::getBgBySkill(const std::string& skillId) const {
    const std::pair<const char*, const char*> frames[] = {{skillTree::war, "UI_Skill_icon_frame_red.png"},
                                                          {skillTree::growth, "UI_Skill_icon_frame_blue.png"},
                                                          {skillTree::support, "UI_Skill_icon_frame_green.png"}};
    // The first tree whose "skill" list contains the id decides the frame; a skill in none of them
    // gets the red one.
    for (const auto& [tree, frame] : frames)
        if (any_of_equal(CCCommonUtils::splitString(CCCommonUtils::getPropById(tree, "skill"), "|"), skillId)) return frame;
    return frames[0].second;
}

std::string GeneralManager::getGeneralArmyIcon(const std::string& generalId) const {
    // Two look-ups: the general's "arms" is the id of another row, whose "arm" goes into the file
    // name. An "arm" of 3 gives "arm3_icon.png".
    return "arm" + CCCommonUtils::getPropById(CCCommonUtils::getPropById(generalId, "arms"), "arm") + "_icon.png";
}

int GeneralManager::getBustPlistIndex(const std::string& generalId) const {
    constexpr std::size_t digits = 3;
    constexpr int bustsOnSheet = 4;
    const std::string icon = CCCommonUtils::getPropById(generalId, "icon");
    // The last three digits of the icon's name number the busts from 1, four to a sheet: 004 gives
    // (4 - 1) / 4 + 1 = 1, and 005 gives 2. `std::min` keeps `substr` within a name shorter than
    // three characters.
    return (text::toInt(icon.substr(icon.size() - std::min(digits, icon.size()))) - 1) / bustsOnSheet + 1;
}

}
