/*
 * Connects two pushes about a server stop with the connection dialogs: one announces the coming
 * stop, the other ends the game. Both ignore a push without "params".
 */
#include "Classes/receive/ServerStopPushes.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/engine.h"
#include "Classes/model/GlobalData.h"
#include "Classes/net/ConnectionDialogs.h"
#include "Classes/net/PushBase.h"

namespace game {

static PushEntry s_announced("push.server.tostop", &SystemUpdatePush::handleResponse);
static PushEntry s_stopped("push.server.stop", &ServerStop::handleResponse);

void SystemUpdatePush::handleResponse(Dictionary* push) {
    Dictionary* params = push ? push->dictForKey("params") : nullptr;
    if (!params) return;
    const double time = params->doubleForKey("time");
    // Both times must be on the same clock before they are subtracted. The cast below drops the
    // fraction, so 150 seconds are announced as 2 minutes and 59 seconds as 0.
    const auto secondsLeft = data()->changeTime(worldSeconds(time)) - data()->getLocalTime();
    ConnectionDialogs::shared()->announceStop(time, static_cast<int>(secondsLeft / 60));
}

void ServerStop::handleResponse(Dictionary* push) {
    Dictionary* params = push ? push->dictForKey("params") : nullptr;
    // Other values of "t" have no effect.
    if (params && params->intForKey("t") == 1) ConnectionDialogs::shared()->endGame(texts::serverGoesOffline);
}

}
