/*
 * Fills the tavern's constants and its recruitable generals from dictionaries.
 */
#include "Classes/model/lord/TavernInfo.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"

namespace game {

void TavernConfig::parse(Dictionary* constants) {
    k2 = constants->intForKey("k2");
    k3 = constants->stringForKey("k3");
    k4 = constants->stringForKey("k4");
    k5 = constants->stringForKey("k5");
    // The prices are looked up by the item ids just read, so these lines must come after `k4` and
    // `k5`.
    k4Price = CCCommonUtils::getGoldBuyItem(text::toInt(k4));
    k5Price = CCCommonUtils::getGoldBuyItem(text::toInt(k5));
}

void TavernInfo::parse(Dictionary* row) {
    id = row->stringForKey("id");
    // The row holds text ids here; the fields keep the finished texts.
    name = lang(row->stringForKey("name"));
    desc = lang(row->stringForKey("desc"));
    open = row->intForKey("open");
    pos = row->intForKey("pos");
    recruit = row->intForKey("recruit");
    attack = row->intForKey("attack");
    defense = row->intForKey("defense");
    cost = row->intForKey("cost");
}

}
