/*
 * Runs an event in which the player exchanges items for rewards, level by level. Log-in sets only
 * the open flag; startExchangeData requests the rest, and parseData stores the level and the rows
 * of prices. exchangeReward then asks for the next level, and exchangeRewardBack hands out the
 * reward and stores the new state.
 */
#include "Classes/controller/events/AprilFoolActController.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/command/events/SeasonalCommands.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/quests/GCMRewardController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/InitSteps.h"

namespace game {

namespace {
const PurgeAtLogOut s_purge([] { AprilFoolActController::shared()->purge(); });

const InitStepEntry s_logIn(19, [](Dictionary* state) {
    const Dictionary* config = CCCommonUtils::castDict(state->objectForKey("dataConfig"));
    // Must come first, since purge also resets the open flag.
    AprilFoolActController::shared()->purge();
    AprilFoolActController::shared()->setIsAprilFoolActOpen(config->intForKey("activityOn"));
});
}

AprilFoolActController* AprilFoolActController::shared() {
    static auto* instance = new AprilFoolActController;
    return instance;
}

void AprilFoolActController::purge() {
    m_open = m_refreshTime = 0;
    m_level = -1;
    rows.clear();
}

void AprilFoolActController::takeRows(const Dictionary* activity) {
    rows.clear();
    m_refreshTime = activity->intForKey("refreshTime");
    for (const Dictionary* row : rowsUnder(activity, "rewards")) rows.insert_or_assign(row->intForKey("level"), AprilFoolInfo(row));
}

void AprilFoolActController::startExchangeData(const Outcome& outcome) { (new AprilFoolActCommand)->sendAndRelease(outcome); }

void AprilFoolActController::parseData(const Dictionary* answer) {
    const Dictionary* activity = answer->dictForKey("activity");
    if (!activity) return;
    m_level = activity->intForKey("level");
    takeRows(activity);
    post("APRILFOOL_GENERATEDATA");
}

void AprilFoolActController::exchangeReward(const Outcome& outcome) {
    // The level to buy follows the one reached: at level 2, the row of level 3 gives the needNum
    // to send, or 0 if there is no such row.
    const auto row = rows.find(m_level + 1);
    (new AprilFoolRewardCommand(m_level + 1, row == rows.end() ? 0 : row->second.needNum))->sendAndRelease(outcome);
}

void AprilFoolActController::exchangeRewardBack(const Dictionary* answer) {
    take(answer, "level", m_level);
    GCMRewardController::getInstance()->retReward2(answer->arrayForKey("reward"), true);
    if (answer->has("num")) items()->addTool(itemId, answer->intForKey("num"));
    const Dictionary* activity = answer->dictForKey("activity");
    if (activity) {
        // Replaces the level taken above. It is stored even if the event is closed, while the rows
        // and the message are then skipped.
        m_level = activity->intForKey("level");
        if (!m_open) return;
        takeRows(activity);
    }
    // "1" tells listeners that the rows were replaced, "0" that they are unchanged.
    post("APRILFOOL_REFRESHDATA", String::create(activity ? "1" : "0"));
}

}
