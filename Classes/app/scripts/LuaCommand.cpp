/*
 * Sends a script's request and hands the reply back to the scripts. The constructor copies the
 * given parameters, and handleRecieve later adds that copy to the reply before LuaController
 * stores it.
 */
#include "Classes/app/scripts/LuaCommand.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/app/scripts/LuaController.h"
#include "Classes/model/GlobalData.h"

namespace game {

LuaCommand::LuaCommand(const std::string& name, const Dictionary* params) : CommandBase(name) {
    m_given = params ? Dictionary::createWithDictionary(params) : Dictionary::create();
    for (const std::string& key : m_given->keys())
        if (!key.empty()) putParam(key, m_given->objectForKey(key));
}

bool LuaCommand::handleRecieve(Dictionary* reply) {
    // A reply to another command, or one without params, is left unhandled.
    Dictionary* params = reply && reply->stringForKey("cmd") == getMsgCmd() ? reply->dictForKey("params") : nullptr;
    if (!params) return false;
    // Lets the script see which request this reply answers.
    params->setObject(m_given, "infoDic");
    fill(params, {{"addingTime", data()->getTimeStamp()}});
    LuaController::getInstance()->backCMD(getMsgCmd(), params);
    return true;
}

}
