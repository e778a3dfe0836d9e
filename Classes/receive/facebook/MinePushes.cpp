/*
 * Handles the pushes about helping in gold mines. A call for help from a friend shows a hint and
 * is forwarded to the screens; the arrival of a helper shows a hint and can raise the miner count
 * in SocialController. Both do nothing if the push or its "params" is null.
 */
#include "Classes/receive/facebook/MinePushes.h"

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/facebook/SocialController.h"
#include "Classes/net/PushBase.h"

namespace game {

namespace {
const PushEntry s_call("mine.call.push", &MineCallHelpPush::handleResponse);
const PushEntry s_help("mine.help.push", &MineHelpPush::handleResponse);
}

void MineCallHelpPush::handleResponse(Dictionary* push) {
    Dictionary* call = push ? push->dictForKey("params") : nullptr;
    if (!call) return;
    // The hint needs the friend's name and the event needs the friend's id. The two are checked
    // separately, so a push with one of them still has its effect.
    if (const std::string name = call->stringForKey("fbName"); !name.empty()) showHint(lang(texts::playerNeedsMineHelp, name));
    if (!call->stringForKey("fId").empty()) post("msg_facebook_help_change", call);
}

void MineHelpPush::handleResponse(Dictionary* push) {
    const Dictionary* help = push ? push->dictForKey("params") : nullptr;
    if (!help) return;
    SocialController* mine = SocialController::getInstance();
    // The count rises by one per push, and only if the push has a time other than 0 and the
    // player's mine is not being dug already.
    if (help->doubleForKey("time") != 0 && !mine->isDigging()) ++mine->miner;
    if (const std::string name = help->stringForKey("name"); !name.empty()) showHint(lang(texts::playerCameToMine, name));
}

}
