/*
 * Holds the fixed list of VIP bonuses and turns a bonus key into a name, a formatted text or a
 * number from the VIP table. Names and texts come from a search through the list, so an unlisted
 * key gives an empty string. The table lookup skips that search, which lets callers also read
 * other columns such as "point".
 */
#include "Classes/view/popup/store/vip/VipBonus.h"

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/texts.h"
#include "Classes/model/store/VipUtil.h"

namespace game {

namespace {
const VipBonus* find(const std::string& key) {
    for (const VipBonus& bonus : VipBonus::all())
        if (bonus.key == key) return &bonus;
    return nullptr;
}
}

const std::vector<VipBonus>& VipBonus::all() {
    static const std::vector<VipBonus> bonuses{
        {"resource", texts::vipResourceOutput, Percent}, {"vitality", texts::vipStaminaRecovery, Percent},
        {"attack", texts::vipTroopAttack, Percent},      {"defense", texts::vipTroopDefence, Percent},
        {"health", texts::vipTroopHealth, Percent},      {"hospital", texts::vipInfirmaryBeds, Percent},
        {"hurt", texts::vipTroopDamage, Percent},        {"troop", texts::vipMarches, Count},
        {"speedup", texts::vipFreeSpeedUp, Minutes},     {"wish", texts::vipFreeWishes, Count}};
    return bonuses;
}

std::string VipBonus::nameOf(const std::string& key) { return find(key) ? lang(find(key)->nameId) : ""; }

std::string VipBonus::textOf(const std::string& key, int value, bool withMinutes) {
    const VipBonus* bonus = find(key);
    if (!bonus) return "";
    const std::string number = std::to_string(value);
    // With the value 5, a Minutes bonus gives "5" plus the unit or just "5", a Percent bonus "5%"
    // and a Count bonus "+5".
    if (bonus->form == Minutes) return withMinutes ? number + lang(texts::vipMinutes) : number;
    return bonus->form == Percent ? number + "%" : "+" + number;
}

int VipBonus::valueAt(int level, const std::string& key) {
    // Level 1 is the row at the offset itself, so level 3 reads offset + 2.
    return VipUtil::getVipItemValueByKey(std::to_string(VipConstants::VIP_DATA_ID_OFFSET + level - 1), key);
}

}
