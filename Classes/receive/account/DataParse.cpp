/*
 * Runs the numbered initialization steps on a state from the server, either one step per frame
 * with `DataParse` or in a single call with `parseData`. Both first call `resetData`, so that
 * lists and chats of the previous state do not mix with the new one.
 */
#include "Classes/receive/account/DataParse.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/controller/events/PortActController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"

namespace game {

namespace {
constexpr int stepCount = 49;
}

void DataParse::parseObject(Dictionary* state) {
    m_state = state;
    m_step = 0;
    CCCommonUtils::resetData(state);
    // Step 0 runs at once; the scheduler brings the others, one per frame. `m_state` keeps the
    // dictionary for that long.
    update(0);
    scheduler()->scheduleUpdate(this, 0, false);
}

void DataParse::update(float) {
    if (m_step < stepCount) return CCCommonUtils::initOperation(m_step++, m_state);
    scheduler()->unscheduleAllForTarget(this);
    // Gives up the reference that kept this object alive during the steps, so the code that starts
    // it must leave one to it. Nothing may use the object's members after this.
    release();
}

void CCCommonUtils::parseData(Dictionary* state) {
    resetData(state);
    // Runs steps 0 to 47, one fewer than `update`.
    for (int step = 0; step < stepCount - 1; ++step) initOperation(step, state);
}

void CCCommonUtils::resetData(Dictionary*) {
    data()->isReInit = true;
    data()->harvestSkillId.clear();
    data()->fortSkillId.clear();
    data()->playerInfo.setAllianceId("");
    ChatController::purgeData();
    MailController::purgeData();
    port()->signInRows.clear();
    port()->exchangeRows.clear();
    for (const char* key : {"installFriendsInfo", "inviteFriends", "alliance_member_btn_status"}) defaults()->setStringForKey(key, "");
}

}
