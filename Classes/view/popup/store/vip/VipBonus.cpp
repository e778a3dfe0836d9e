#include "Classes/view/popup/store/vip/VipBonus.h"

#include "Classes/Ext/LocalController.h"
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
        {"resource", "102011", Percent}, {"vitality", "102012", Percent}, {"attack", "102013", Percent}, {"defense", "102014", Percent},
        {"health", "102015", Percent},   {"hospital", "102016", Percent}, {"hurt", "102017", Percent},   {"troop", "102018", Count},
        {"speedup", "102019", Minutes},  {"wish", "102020", Count}};
    return bonuses;
}

std::string VipBonus::nameOf(const std::string& key) { return find(key) ? lang(find(key)->nameId) : ""; }

std::string VipBonus::textOf(const std::string& key, int value, bool withMinutes) {
    const VipBonus* bonus = find(key);
    if (!bonus) return "";
    const std::string number = std::to_string(value);
    if (bonus->form == Minutes) return withMinutes ? number + lang("102002") : number;
    return bonus->form == Percent ? number + "%" : "+" + number;
}

int VipBonus::valueAt(int level, const std::string& key) {
    return VipUtil::getVipItemValueByKey(std::to_string(VipConstants::VIP_DATA_ID_OFFSET + level - 1), key);
}

}
