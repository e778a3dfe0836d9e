/*
 * Sends the academy's research requests and applies the server's answers to the player's model.
 * Two log-in steps prepare the records: the first fills them from the log-in state, the second
 * asks the server for the levels if they are still unknown. The answer to a start gives the
 * research an end time and a queue entry. A completed research, in time or at once, goes through
 * `raiseLevel`, which updates level, power and effects before it notifies open pages.
 */
#include "Classes/controller/lord/ScienceController.h"

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/answers.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/city/askForStateIfRefused.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/city/wallDefence.h"
#include "Classes/model/lord/ScienceInfo.h"
#include "Classes/model/lord/numbersIn.h"
#include "Classes/net/request/lord.h"
#include "Classes/view/hud/UIComponent.h"

namespace game {

namespace {
constexpr int wallPoints = 344, wallPercent = 345, builderTeams = 350;
constexpr int speedUpEvent = 4;

ScienceController* s_instance = nullptr;
const PurgeAtLogOut s_purge(&ScienceController::purgeData);

const InitStepEntry s_catalogue(36, [](Dictionary* state) {
    ScienceInfo& science = data()->scienceInfo;
    science.initSelf();
    science.initScienceState(state->arrayForKey("science"));
    // While this is false, the step below requests the levels.
    science.isStateKnown = false;
});

// Requests the research levels separately, because the dictionary with the log-in state does not contain them.
const InitStepEntry s_levels(44, [](Dictionary*) {
    if (!data()->scienceInfo.isStateKnown) request::researchStates();
});

// Adds the gain to one effect and moves the wall's current defence along with its capacity. If the
// capacity rises from 1000 to 1200 while the defence is 700, the defence becomes 900: the 300
// missing points stay missing.
void raiseEffect(int effect, int gain) {
    // Must be read before the effect is raised; afterwards, the difference below would be zero.
    const int capacityBefore = fullWallDefence();
    data()->effectValues[effect] += static_cast<float>(gain);
    if (effect == wallPoints || effect == wallPercent) {
        const int capacity = fullWallDefence();
        data()->cityDefValue = std::min(data()->cityDefValue + capacity - capacityBefore, capacity);
    }
    if (effect == builderTeams && UIComponent::exists()) hud()->openShowBuildQueue2();
}

/// Raises the player's effects by what a new research level adds. `para1` can also be "army" or "trap", which raises nothing.
void raiseEffects(const ScienceItemInfo& science, int valueBefore) {
    const std::vector<int> values = numbersIn(science.para2, "|");
    if (values.empty()) return;
    // Each listed effect gets the same gain, taken from the first number of `para2`. With the
    // effects 344 and 345, an old value of 10 and a new one of 12, both rise by 2.
    for (int effect : numbersIn(science.para1, "|"))
        if (effect > 0) raiseEffect(effect, values[0] - valueBefore);
}
}

// Returns true if the answer was an error, so that callers stop before they read fields that an
// error does not bring.
bool ScienceController::showsError(const Dictionary* answer) {
    if (answer->has("errorCode")) showError(answer);
    return answer->has("errorCode");
}

void ScienceController::tellOfEffects() {
    ArmyController::postTroopChange();
    postAll({"msg_effects_change", "msg_queue_remove", "msg_refreash_build_upgrade"});
}

ScienceController* ScienceController::getInstance() {
    if (!s_instance) s_instance = new ScienceController;
    return s_instance;
}

void ScienceController::purgeData() {
    // A pending callback from `doFinishScience` holds its own reference, so the old controller can
    // outlive this release. The next `getInstance` builds a new one.
    if (s_instance) s_instance->release();
    s_instance = nullptr;
}

ScienceController::ScienceController() {
    for (const std::string& id : CCRapidXMLParser::getInstance()->getGroupByKey("scienceType")->keys())
        categories.push_back(text::toInt(id));
    // The keys are text, but the ids are sorted as numbers: 9 comes before 10.
    std::sort(categories.begin(), categories.end());
    loadAllianceSciences();
}

int ScienceController::getScienceLevel(int typeId) const {
    const ScienceItemInfo* science = data()->scienceInfo.find(typeId);
    return science ? science->level : 0;
}

int ScienceController::getQueueId(int typeId) { return queues()->getQueueQidByKey(QueueController::getKey(typeId, QUEUE_RESEARCH)); }

// Requests

bool ScienceController::doResearchScience(int typeId, int gold) {
    request::startResearch(typeId, gold, request::Finish::InTime);
    // True does not mean that the server has agreed; a refusal arrives with the answer.
    return true;
}

bool ScienceController::doDirResearchScience(int typeId, int gold) {
    request::startResearch(typeId, gold, request::Finish::AtOnce);
    return true;
}

bool ScienceController::doFinishScience(int typeId, const std::string& queueUuid) {
    // Set before the request leaves and erased by the callback, so that `isEnding` covers the
    // whole wait. The callback keeps the controller alive in case the player logs out meanwhile.
    m_ending.insert(typeId);
    request::reportResearched(
        typeId, text::toInt(queueUuid),
        askForStateIfRefused(queueUuid).releasing([self = Ref<ScienceController>(this), typeId] { self->m_ending.erase(typeId); }));
    return true;
}

bool ScienceController::doCDCost(int queueKey, const std::string& itemId) { return armies()->costCD(queueKey, itemId) != 0; }

void ScienceController::buyRemainingTime(int typeId, int gold) {
    if (const int qid = getQueueId(typeId)) queues()->speedUpForGold(qid, gold, speedUpEvent);
}

// Answers

void ScienceController::takeTotals(Dictionary* answer) {
    updateGold(answer);
    if (Dictionary* resources = answer->dictForKey("resource")) data()->resourceInfo.setResourceData(resources);
}

void ScienceController::doRetResearchScience(Dictionary* answer) {
    if (showsError(answer)) return;
    // An answer without a queue sets no end time, but its gold and resources are still taken over.
    if (Dictionary* queue = answer->dictForKey("queue")) {
        const int typeId = CCCommonUtils::castDict(queue->objectForKey("itemObj"))->intForKey("itemId");
        if (ScienceItemInfo* science = data()->scienceInfo.find(typeId)) science->endTime = queue->intForKey("updateTime");
        queues()->addQueueInfo(queue, 0);
    }
    takeTotals(answer);
    postAll({"city_resources_update", "msg_science_cell_state"});
}

void ScienceController::doRetDirResearchScience(Dictionary* answer) {
    if (!showsError(answer)) raiseLevel(answer, true);
}

void ScienceController::doRetFinishScience(Dictionary* answer) {
    // Unlike the other two answers, an error is not shown here; the level just stays as it is.
    if (!answer->has("errorCode")) raiseLevel(answer, false);
}

void ScienceController::raiseLevel(Dictionary* answer, bool atOnce) {
    const int typeId = answer->intForKey("itemId");
    ScienceItemInfo* science = data()->scienceInfo.find(typeId);
    if (!science) return;
    // Must run before the new level is stored, because it compares with the level in the record.
    // The result is the fallback for the `sciencePower` of the answer.
    int power = calcSciencePower(typeId, answer->intForKey("level"));
    // The record still describes the old level here. `initXmlInfo` below replaces its values,
    // after which the old one could not be read any more.
    const int valueBefore = text::toInt(science->para2);
    take(answer, "level", science->level);
    // If there is no row for the new level, the record keeps its old values.
    if (Dictionary* row = rowOfLevel(typeId, science->level); row->count()) science->initXmlInfo(row);
    science->endTime = 0;
    // A research that ended in time was paid for at its start, where `doRetResearchScience` took
    // the totals.
    if (atOnce) takeTotals(answer);
    take(answer, "sciencePower", power);
    updateSciencePower(power);
    raiseEffects(*science, valueBefore);
    // Notify open pages again. They have already updated when the research queue ended, but the effects were not raised then.
    tellOfEffects();

    post("_science_research_finish", Integer::create(typeId));
    if (!atOnce) post("msg_science_cell_state");
    CCCommonUtils::flyHint("button_research.png", lang(texts::researchComplete),
                           lang(texts::researchReachedLevel, science->getName(), std::to_string(science->level)), 3);
}

// Rows with a power of 420 for the current level and 500 for the new one give 80. A lower level
// gives 0, not a loss.
int ScienceController::calcSciencePower(int typeId, int newLevel) const {
    return std::max(0, rowOfLevel(typeId, newLevel)->intForKey("power") - rowOfLevel(typeId, getScienceLevel(typeId))->intForKey("power"));
}

void ScienceController::updateSciencePower(int delta) {
    if (delta <= 0) return;
    data()->playerInfo.sciencePower += delta;
    postAll({"msg_collect_soldier_add_power", "msg_science_power_add"});
}

}
