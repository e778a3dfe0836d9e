/*
 * Parses equipment from rows whose repeated values sit under numbered keys such as "num1" and
 * "num2". EquipInfo reads an owned piece into fixed arrays, while EquipmentInfo reads a type and
 * turns its numbered texts into maps and lists. The maps keep the numbers of the keys and so start
 * at 1.
 */
#include "Classes/model/lord/EquipmentInfo.h"

#include "Classes/model/lord/numbersIn.h"

namespace game {

namespace {
constexpr int mostBonuses = 4, mostMaterials = 4;

std::string numbered(const char* key, int number) { return key + std::to_string(number); }

/// Returns the values of a row under the keys `key` + "1", `key` + "2" and so on, up to `mostBonuses` or the first missing key.
std::map<int, std::string> family(const Dictionary* row, const char* key) {
    std::map<int, std::string> values;
    // Numbers after a gap are not reached: with "num1", "num2" and "num4", the result holds only 1
    // and 2.
    for (int i = 1; i <= mostBonuses && row->has(numbered(key, i)); ++i) values[i] = row->stringForKey(numbered(key, i));
    return values;
}
}

void EquipInfo::parse(Dictionary* data) {
    uid = data->stringForKey("uid");
    itemId = data->stringForKey("itemId");
    count = data->intForKey("count");
    general = data->stringForKey("general");
    type = data->intForKey("type");
    star = data->intForKey("star");
    priceBuy = data->intForKey("price_buy");
    priceSell = data->intForKey("price_sell");
    effect1 = data->stringForKey("effect1");
    value1 = data->intForKey("value1");
    // The keys count from 1 but the arrays from 0, so "attr1" fills attr[0].
    for (int i = 0; i < attributes; ++i) {
        attr[i] = data->stringForKey(numbered("attr", i + 1));
        attrLevel[i] = data->intForKey(numbered("attrLevel", i + 1));
    }
}

EquipmentInfo::EquipmentInfo(Dictionary* row)
    : id(row->intForKey("id")),
      level(row->intForKey("level")),
      site(row->intForKey("site")),
      color(row->intForKey("color")),
      sonEquipment(row->intForKey("son_equipment")),
      name(row->stringForKey("name")),
      description(row->stringForKey("description")),
      icon(row->stringForKey("icon")),
      cost(row->stringForKey("cost")),
      time(row->intForKey("time")),
      breakDown(row->intForKey("break_down")),
      breakUp(row->intForKey("break_up")),
      show(row->stringForKey("show")),
      showTexts(family(row, "show")) {
    for (const auto& [number, value] : family(row, "num")) numValues[number] = static_cast<float>(text::toDouble(value));
    // The text "1|2.5" under "para1" becomes paraValues[1] = {1, 2.5}.
    for (const auto& [number, list] : family(row, "para"))
        for (const std::string& value : CCCommonUtils::splitString(list, "|"))
            paraValues[number].push_back(static_cast<float>(text::toDouble(value)));
    for (int i = 1; i <= mostMaterials; ++i) {
        const std::string material = row->stringForKey(numbered("material", i));
        // Unlike in family, a gap does not end the loop, so later materials still count.
        if (material.empty()) continue;
        materials.push_back(material);
        const std::vector<int> need = numbersIn(material, ";", 2);
        // The amounts are added so that a material listed twice is summed: "200;3" and "200;2"
        // give 5 for 200, while materials keeps both texts.
        materialCounts[need[0]] += need[1];
    }
}

}
