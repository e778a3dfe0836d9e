/*
 * Accepts a reply only if it belongs to the command and carries data, then turns it into model
 * changes, messages and callbacks as the option flags say. A granted answer reaches `apply` before
 * the success callback, so callbacks see the updated model. A refusal skips `apply` unless
 * `IgnoresErrors` makes it count as granted.
 */
#include "Classes/command/alliance/AllianceCommand.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/net/NetResult.h"

namespace game {

bool AllianceCommand::handleRecieve(Dictionary* reply) {
    if (!reply) return false;
    const bool isOwn = reply->has("cmd") ? reply->stringForKey("cmd") == getMsgCmd() : has(TakesNameless);
    Dictionary* params = reply->dictForKey("params");
    if (!isOwn || !params) return false;
    end(params);
    return true;
}

bool AllianceCommand::isRefusal(const Dictionary* params) const { return !has(IgnoresErrors) && CommandBase::isRefusal(params); }

void AllianceCommand::handleAnswer(Dictionary* params) {
    apply(params);
    if (has(Silent)) return;
    Object* result = has(GivesParams) ? params : nullptr;
    // A result key takes precedence over `GivesParams`; with neither, the callback runs without
    // data.
    callSuccess(NetResult::createWithSuccess(m_resultKey ? params->objectForKey(m_resultKey) : result));
}

void AllianceCommand::handleError(Dictionary* params) {
    showRefusal(params->stringForKey("errorCode"));
    if (has(PassesErrors)) callSuccess(NetResult::create(NetResult::Refused, params));
    if (has(Fails | FailsWithParams)) callFail(NetResult::create(NetResult::Success, has(FailsWithParams) ? params : nullptr));
}

void AllianceCommand::showRefusal(const std::string& code) const {
    if (has(ShowsCode | ShowsText)) CCCommonUtils::flyText(has(ShowsText) ? lang(code) : code);
}

}
