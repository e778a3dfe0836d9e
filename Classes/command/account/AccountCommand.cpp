#include "Classes/command/account/AccountCommand.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"

namespace game {

void AccountCommand::handleError(Dictionary* params) { CCCommonUtils::flyText(lang(params->stringForKey("errorCode"))); }

}
