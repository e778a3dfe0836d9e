/*
 * Passes event notifications to the controllers that keep the events and the world map, and turns
 * siege news into a notice on the screen. s_entries ties each push name to its handler. The
 * handlers keep no state of their own: they take the push's "params" and hand them on, or build a
 * text from them.
 */
#include "Classes/receive/events/ActivityPushes.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/events/ActivityCommands.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/net/PushBase.h"
#include "Classes/receive/namedPush.h"
#include "Classes/view/guiExt/FlySystemUpdateHint.h"

namespace game {

namespace {
const PushEntry s_entries[] = {{"act.score.gcm", &ActivityPush::handleResponse},
                               {"push.score.update", &ActivityScorePush::handleResponse},
                               {"push.monster.attack", &MonsterAttackPush::handleResponse},
                               {"push.leave.ckf", &PushLeaveCrossServiceActivity::handleResponse},
                               {"push.act.time", &WorldActivityPush::handleResponse}};

std::string siegeNews(const Dictionary* params) {
    // The values are the push's "type" numbers: 1 begins the siege, 2 announces a wave, 3 ends it.
    enum Type { Begun = 1, Wave, Ended };
    // allianceInfo is read only after the membership check. A player without an alliance gets an
    // empty name in the text.
    const std::string alliance = data()->playerInfo.isInAlliance() ? data()->playerInfo.allianceInfo->name : "";
    switch (params->intForKey("type")) {
        case Begun: return lang(texts::monstersMarchAgainst, alliance);
        case Wave: return lang(texts::newWaveApproaches, CCCommonUtils::getNameById(params->stringForKey("id")));
        case Ended: return lang(texts::allianceSiegeIsOver, alliance);
        // The empty text tells MonsterAttackPush to show nothing, so an unknown type passes
        // silently.
        default: return "";
    }
}
}

void ActivityPush::handleResponse(Dictionary* push) { events()->addActivity(paramsOrEmpty(push)); }

void ActivityScorePush::handleResponse(Dictionary* push) {
    // The controller is updated before the event is posted, so that listeners which read the
    // current event find the new one.
    events()->updateCurrentEvent(paramsOrEmpty(push)->dictForKey("scoreAct"));
    post("msg_update_activity_event");
}

void MonsterAttackPush::handleResponse(Dictionary* push) {
    constexpr int shownSeconds = 59;
    const std::string notice = siegeNews(paramsOrEmpty(push));
    // The hint takes an end time, not a duration: 59 seconds from now.
    if (!notice.empty()) CCCommonUtils::flySystemUpdateHint(now() + shownSeconds, true, notice, FLY_HINT_MONSTER, "");
}

void PushLeaveCrossServiceActivity::handleResponse(Dictionary* push) { switchServer(paramsOrEmpty(push)); }

void WorldActivityPush::handleResponse(Dictionary* push) {
    if (const Dictionary* times = push->dictForKey("params")) world()->updateWorldActivityTime(FIGHT_OF_KING, times);
}

}
