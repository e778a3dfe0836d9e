/*
 * Rebuilds an answer that lacks "params" from its "cmd" and an empty dictionary, then hands it to
 * CommandBase.
 */
#include "Classes/command/events/TolerantCommand.h"

#include "Classes/Ext/Shorthand.h"

namespace game {

bool TolerantCommand::handleRecieve(Dictionary* reply) {
    if (!reply || reply->dictForKey("params")) return CommandBase::handleRecieve(reply);
    return CommandBase::handleRecieve(rowOf({{"cmd", reply->stringForKey("cmd")}, {"params", Dictionary::create()}}));
}

}
