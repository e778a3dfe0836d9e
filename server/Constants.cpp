#include "Constants.h"

#include <algorithm>
#include <cstdlib>

namespace server {

namespace {
std::vector<ConstantSet>& table() {
    static std::vector<ConstantSet> sets = {
        // The first value is called k1, the next one k2, and so on. k1: per cent of a full store at which the collect sign appears.
        // k2: remaining seconds that can be skipped for free. k3, k4: castle levels that unlock iron and stone. k5: soldiers in a march.
        // k6: unused. k7: per cent that a boost adds. k8, k9: seconds for which builders are rented, and the gold for that.
        {"building_base", {"5", "300", "3", "5", "1000", "0", "100", "172800", "250"}},
        // Gold for skipping a waiting time. k1: seconds that one gold replaces if the wait is an hour. k2: exponent in hundredths, which
        // makes longer waits cheaper per second. k3 to k7: factors for training, building, research, traps and healing.
        {"cd_gold", {"40", "10", "1", "1", "1", "1", "0.5"}},
        {"cd_time", {"60", "3600", "28800", "86400"}},
        {"cd_cost", {"1", "40", "250", "600"}},
        // Prices of missing supplies. k1 to k4: weights of wood, food, iron and stone, in thousandths. k5, k6: three amounts of a resource
        // and the gold that each costs. k7, k8: the same for building items.
        {"resource_cost", {"1000", "1000", "5000", "20000", "1000|10000|100000", "5|40|300", "1|5|20", "60|280|1000"}},
        {"resources_weight", {"1", "1", "5", "20", "20", "1", "1"}},
        {"player_max", {"50", "10", "50"}},
        {"account", {"0"}},
        {"func_switch", {"0"}},
        {"function_on", {"0", "0", "0", "0", "0", "0", "0", "0", "0", "0", "0"}},
        {"function_on2", {"0", "0", "0", "0", "0", "0", "0", "0", "0", "0"}},
        // One value for each language, in the order of the client's language settings: 0 if players can choose it (English and German),
        // otherwise 1.
        {"language", {"0;1;1;1;1;0;1;1;1;1;1;1;1"}},
        {"ranking", {"0", "0", "1"}},
        {"king", {"0", "0", "604800"}},
        {"vip", {"100", "100"}},
        {"shop", {"100"}},
        {"mail", {"100", "100", "7"}},
        {"notice", {"10", "100", "100"}},
        {"invite_cost", {"100"}},
        {"hero", {"1", "1", "1", "1", "1"}},
        {"hero_up", {"1", "1", "1", "1"}},
        {"hero_max", {"1"}},
        {"hero_number", {"1", "1", "1", "1"}},
        {"hero_soulstone", {"1", "1", "1", "1"}},
        {"flush_hero", {"1", "1", "1"}},
        {"physical", {"100", "1", "1", "1"}},
        {"tavern_base", {"0", "0", "0", "0", "0"}},
        {"alliance_cost", {"200", "200", "100", "100", "100", "100", "100", "0", "0", "100", "100", "100"}},
        {"alliance_set", {"10", "30"}},
        {"worldmap_city", {"0", "0", "0", "20;20"}},
        {"world_fire1", {"0", "30", "3000", "20"}},
        {"world_fire2", {"100", "0", "200"}},
        {"monster", {"100", "0", "0", "5"}},
        {"march", {"1"}},
        {"wb_fire", {"100"}},
    };
    return sets;
}

void enter(const std::string& name, size_t index, const std::string& value) {
    auto set = std::find_if(table().begin(), table().end(), [&](const ConstantSet& each) { return each.name == name; });
    if (set == table().end()) set = table().insert(set, {name, {}});
    if (set->values.size() <= index) set->values.resize(index + 1, "0");
    set->values[index] = value;
}
}

Constants::Constants(const std::string& set, const std::vector<std::string>& values) {
    for (size_t i = 0; i < values.size(); ++i) enter(set, i, values[i]);
}

Constants::Constants(const std::string& set, int number, const std::string& value) { enter(set, size_t(number - 1), value); }

const std::vector<ConstantSet>& constantSets() { return table(); }

std::string constantText(const std::string& name, int number) {
    for (const ConstantSet& set : constantSets()) {
        if (set.name == name && number <= int(set.values.size())) return set.values[size_t(number - 1)];
    }
    return "";
}

double constant(const std::string& set, int number) { return std::strtod(constantText(set, number).c_str(), nullptr); }

}
