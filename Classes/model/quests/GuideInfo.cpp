/*
 * Copies tutorial steps and conversations from table rows by pairing column names with pointers to
 * members.
 */
#include "Classes/model/quests/GuideInfo.h"

#include "Classes/Ext/CCCommonUtils.h"

namespace game {

void GuideInfo::parse(const Dictionary* row) {
    // Each pair holds a member's address, so the loop below writes straight into this object; a
    // new text column needs only a member and an entry here.
    const std::pair<const char*, std::string*> texts[] = {
        {"id", &id},           {"interface", &interface},   {"area", &area}, {"fly", &fly},
        {"display", &display}, {"bling", &bling},           {"mark", &mark}, {"decide", &decide},
        {"step", &step},       {"transition", &transition}, {"open", &open}};
    const std::pair<const char*, int*> numbers[] = {
        {"order", &order}, {"plot", &plot}, {"arrow", &arrow}, {"operate", &operate}, {"hide", &hide}};
    for (const auto& [key, member] : texts) *member = row->stringForKey(key);
    for (const auto& [key, member] : numbers) *member = row->intForKey(key);
    // Any text counts, so even "0" turns this on.
    enforce = !row->stringForKey("enforce").empty();
}

void PlotInfo::parse(const Dictionary* row) {
    id = row->stringForKey("id");
    order = row->intForKey("order");
    cover = row->intForKey("cover");
    const std::pair<const char*, std::vector<std::string>*> lists[] = {
        {"seat", &seat}, {"figure", &figure}, {"content", &content}, {"name", &name}};
    // A cell such as "a|b" becomes two entries.
    for (const auto& [key, member] : lists) *member = CCCommonUtils::splitString(row->stringForKey(key), "|");
}

}
