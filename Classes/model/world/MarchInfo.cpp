#include "Classes/model/world/MarchInfo.h"

#include "Classes/Ext/Shorthand.h"

namespace game {

void MarchInfo::parse(const Dictionary* row) {
    constexpr double wireSpeed = 100000;
    const std::pair<const char*, std::string*> texts[] = {
        {"uuid", &uuid}, {"team", &team}, {"o", &o}, {"asn", &asn}, {"targetUserId", &targetUserId}, {"targetAlnId", &targetAlnId}};
    const std::pair<const char*, int*> numbers[] = {{"oType", &oType}, {"sType", &sType}, {"mType", &mType}, {"tType", &tType},
                                                    {"sp", &sp},       {"dp", &dp},       {"st", &st},       {"et", &et},
                                                    {"tct", &tct},     {"q", &q},         {"sdt", &sdt}};
    for (const auto& [key, text] : texts) take(row, key, *text);
    for (const auto& [key, number] : numbers) take(row, key, *number);
    take(row, "collected", collected);
    take(row, "changeCollectSpdTime", changeCollectSpdTime);
    take(row, "returnfromtar", returnedFromTarget);
    if (row->has("spd")) spd = row->doubleForKey("spd") / wireSpeed;
    if (row->has("et")) mt = row->has("mt") ? row->doubleForKey("mt") : et - st;

    const Array* lines = row->arrayForKey("mt2");
    if (row->has("et")) lineTimes.clear();
    for (unsigned i = 0; lines && i < lines->count(); ++i)
        if (const Dictionary* line = lines->dictAt(i)) lineTimes.push_back(line->intForKey("mt"));
    const Array* army = row->arrayForKey("army");
    if (army) soldiers.clear();
    for (unsigned i = 0; army && i < army->count(); ++i)
        if (const Dictionary* kind = army->dictAt(i))
            soldiers[kind->intForKey("armId") + 1] = {kind->intForKey("itemId"), kind->intForKey("total")};
}

double MarchInfo::getDigEndTime() const {
    if (spd <= 0) return et;
    return changeCollectSpdTime ? changeCollectSpdTime + (q - collected) / spd : sdt + q / spd;
}

}
