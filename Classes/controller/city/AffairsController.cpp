/*
 * Keeps the affairs in two maps by uid, one per panel, together with each panel's refresh time and
 * the number of people. The init step empties both maps and refills them from the state, and an
 * affair's type decides which map it enters. A `rewardTime` of 0 marks an affair that has not been
 * started, and the removals and cool-downs rely on this.
 */
#include "Classes/controller/city/AffairsController.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/quests/AffairInfo.h"

namespace game {

namespace {
constexpr const char *peoplesUid = "0", *peoplesAffair = "8300";

template <class Condition>
void removeWhere(AffairsController::Affairs& affairs, Condition isMeant) {
    // `erase` returns the iterator after the removed entry. Advancing the erased iterator itself
    // would be invalid.
    for (auto each = affairs.begin(); each != affairs.end();) each = isMeant(*each->second) ? affairs.erase(each) : std::next(each);
}

void takeAffairs(Dictionary* state) {
    AffairsController* affairs = AffairsController::getInstance();
    // Remove the old affairs first, because the state may belong to another player.
    affairs->removeAllAffairs(AffairsController::OwnPanel);
    affairs->removeAllAffairs(AffairsController::AlliancePanel);
    if (const Array* list = state->arrayForKey("affairs")) affairs->addAffairs(list);
    const Dictionary* values = CCCommonUtils::castDict(state->objectForKey("affairsValue"));
    // Set the reward before the people, because `setPeople` may create the special affair and
    // copies the reward into it. The listed affairs must be in place by then too, so that
    // `setPeople` finds a special affair that the server has sent.
    affairs->reward = values->stringForKey("reward");
    affairs->setPeople(values->intForKey("people"));
    affairs->setRefreshTime(values->longForKey("time"), AffairsController::OwnPanel);
    affairs->setRefreshTime(values->longForKey("time"), AffairsController::AlliancePanel);
}

const InitStepEntry s_affairs(20, &takeAffairs);
}

AffairsController::AffairsController() = default;
AffairsController::~AffairsController() = default;

AffairsController* AffairsController::getInstance() {
    static AffairsController* const instance = new AffairsController;
    return instance;
}

// Affairs of both panels

void AffairsController::addAffairs(const Dictionary* row) {
    if (!row) return;
    AffairInfo* affair = AffairInfo::create();
    affair->parse(row);
    getAffairListByType(getPanelTypeByAffairType(affair->type))[affair->uid] = affair;
}

void AffairsController::addAffairs(const Array* affairs) {
    if (!affairs) return;
    for (Object* each : *affairs) {
        const auto* row = dynamic_cast<Dictionary*>(each);
        // Stops at the first entry that is not a dictionary. The affairs added before it stay.
        if (!row) return;
        addAffairs(row);
    }
}

void AffairsController::removeAffair(const std::string& uid) {
    // The caller need not know the panel: both are searched, and the search ends at the first one
    // that had the uid.
    for (Affairs& panel : m_panels)
        if (panel.erase(uid)) return;
}

void AffairsController::removeAllAffairs(int panel) { getAffairListByType(panel).clear(); }

void AffairsController::removeUnDoAffairs(int panel) {
    removeWhere(getAffairListByType(panel), [](const AffairInfo& affair) { return !affair.rewardTime; });
}

void AffairsController::removeAffairsWhenUseGold(int panel) {
    removeWhere(getAffairListByType(panel),
                [](const AffairInfo& affair) { return !affair.rewardTime && affair.type != 2 && affair.type != 4; });
}

void AffairsController::quitLeague() {
    const auto& queues = data()->queueList;
    // Finds the first queue of this type only. Without one, just the affairs and the refresh time
    // are reset.
    const auto coolDown = std::find_if(queues.begin(), queues.end(), [](const auto& each) { return each.second.type == QUEUE_AFFAIR2; });
    if (coolDown != queues.end()) QueueController::getInstance()->removeQueue(coolDown->first);
    removeUnDoAffairs(AlliancePanel);
    setRefreshTime(0, AlliancePanel);
}

// Cool-downs

void AffairsController::refreshAffairRewardTime(const std::string& uid, std::int64_t time) {
    for (Affairs& panel : m_panels) {
        const auto found = panel.find(uid);
        if (found == panel.end()) continue;
        found->second->rewardTime = worldSeconds(time);
        return;
    }
}

void AffairsController::changeCDTime(std::int64_t time, int panel) {
    for (auto& [uid, affair] : getAffairListByType(panel))
        if (affair->rewardTime) affair->rewardTime = worldSeconds(time);
}

bool AffairsController::canDealAffairs(int panel) {
    const Affairs& affairs = getAffairListByType(panel);
    // An empty panel gives true, and so does an end time equal to the current time.
    return std::none_of(affairs.begin(), affairs.end(), [](const auto& each) { return each.second->rewardTime > data()->getLocalTime(); });
}

// A key of 0 or less ends the check before `armies()` is asked, so nothing is sent.
bool AffairsController::costCD(int key, const std::string& itemId) { return key > 0 && armies()->costCD(key, itemId) != 0; }

// Values from the server

void AffairsController::setRefreshTime(std::int64_t time, int panel) { m_refreshTimes[panel != OwnPanel] = data()->changeTime(time); }

void AffairsController::setPeople(int people) {
    m_people = people;
    if (people >= peopleMax) {
        // The special affair exists once at most. If it is already there, the new number is stored
        // but no notice is posted.
        if (getAffairListByType(OwnPanel).count(peoplesUid)) return;
        // One second in the past, so that the affair does not count as cooling down. The row uses
        // milliseconds: if `now()` is 5000, the value is 4999000.
        const std::int64_t dueMilliseconds = (now() - 1) * std::int64_t{1000};
        // Type 1 belongs to `OwnPanel`, which is where the check above looks for this uid.
        addAffairs(rowOf({{"uid", peoplesUid}, {"id", peoplesAffair}, {"type", 1}, {"reward", reward}, {"rewardTime", dueMilliseconds}}));
        post("affairNumChange");
    }
    post("affairPeopleChange");
}

}
