#include "Classes/command/answers.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"

namespace game {

void showError(const Dictionary* params) { CCCommonUtils::flyText(lang(params->stringForKey("errorCode"))); }

void takeGoldAndTell(const Dictionary* params) {
    take(params, "gold", data()->playerInfo.gold);
    post("city_resources_update");
}

}
