/*
 * Handles the replies and refusals of event commands. Score event data goes to the event
 * controller, followed by a message for listeners, and event times go to the world controller.
 * Moving between kingdoms is one fixed sequence in switchServer: check the new address, store it,
 * disconnect, then answer a logout locally for the new zone.
 */
#include "Classes/command/events/ActivityCommands.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/account/SessionCommands.h"
#include "Classes/command/answers.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/account/ServerChoice.h"
#include "Classes/net/NetController.h"
#include "Classes/receive/world/WorldMapMoves.h"
#include "Classes/view/guiExt/jumpToTile.h"

namespace game {

void EventCommand::handleError(Dictionary* params) {
    showError(params);
    CommandBase::handleError(params);
}

void ActivityEventCommand::handleAnswer(Dictionary* params) {
    events()->updateCurrentEvent(params->dictForKey("scoreAct"));
    post("msg_init_activity_event");
    CommandBase::handleAnswer(params);
}

void switchServer(const Dictionary* params) {
    const Dictionary* address = CCCommonUtils::castDict(params->objectForKey("serverInfo"));
    const ServerChoice server{address->stringForKey("ip"), address->stringForKey("port"), address->stringForKey("zone"),
                              params->stringForKey("uid")};
    // This check must come first: nothing has been stored or disconnected yet, so returning here
    // leaves the current session as it was.
    if (!server.keep()) return CCCommonUtils::flyText(lang(texts::somethingWentWrong));
    post("removeAllHint");
    worldMoves::keepPictureOfScene();
    storeChosenServer(server);
    // Set before disconnecting, so that the flag is already true for anything that reacts to the
    // lost connection.
    NetController::shared()->isLogout = true;
    NetController::shared()->disconnect();
    LogoutCommand::answerAtOnce(server.zone, false);
}

void WorldEventCommand::handleError(Dictionary* params) { hintError(params); }

void WorldActivityGetCommand::handleAnswer(Dictionary* params) {
    const Array* events = params->arrayForKey("act");
    // `events` is null if the reply has no "act", so it is tested before count() on each pass.
    // Entries that aren't dictionaries are skipped, and the others all update FIGHT_OF_KING.
    for (unsigned i = 0; events && i < events->count(); ++i)
        if (const Dictionary* times = events->dictAt(i)) world()->updateWorldActivityTime(FIGHT_OF_KING, times);
}

void GetACTBossCommand::handleAnswer(Dictionary* params) { jumpToTile(params->intForKey("id"), true); }

}
