#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// A piece of equipment that the player owns. Unused in the game.
struct EquipInfo {
    static constexpr int attributes = 4;
    void parse(Dictionary* data);

    std::string uid, itemId, general, effect1;
    int count = 0, type = 0, star = 0, priceBuy = 0, priceSell = 0, value1 = 0;
    std::string attr[attributes];
    int attrLevel[attributes] = {};
};

/// A type of equipment. Unused in the game.
class EquipmentInfo : public Object {
public:
    explicit EquipmentInfo(Dictionary* row);
    void SetInfoFromServer(Dictionary*) {}

    int id = 0, level = 0, site = 0, color = 0, sonEquipment = 0;
    std::string name, description, icon, cost;
    int time = 0, breakDown = 0, breakUp = 0;
    std::string show;
    std::map<int, std::string> showTexts;
    std::map<int, float> numValues;
    std::map<int, std::vector<float>> paraValues;
    std::vector<std::string> materials;
    std::map<int, int> materialCounts;
};

}
