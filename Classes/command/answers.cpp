/*
 * Applies the parts of an answer that different commands have in common: a refusal's error code
 * and the player's gold.
 */
#include "Classes/command/answers.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/view/hud/UIComponent.h"

namespace game {

void showError(const Dictionary* params) { CCCommonUtils::flyText(lang(params->stringForKey("errorCode"))); }

void hintError(const Dictionary* params) { flyHintById(params->stringForKey("errorCode")); }

void takeGoldAndTell(const Dictionary* params) {
    take(params, "gold", data()->playerInfo.gold);
    post("city_resources_update");
}

void updateGold(const Dictionary* params, const std::string& key) {
    // An amount of "0" passes this check, because its text is not empty.
    if (params->stringForKey(key).empty()) return;
    int& gold = data()->playerInfo.gold;
    gold = params->intForKey(key);
    // Without a HUD the player's gold is still updated, only not displayed.
    if (UIComponent::exists()) hud()->updateGold(gold);
}

}
