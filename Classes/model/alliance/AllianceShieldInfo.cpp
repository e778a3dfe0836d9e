/*
 * Builds the entries of the alliance's block list, each from one server row.
 */
#include "Classes/model/alliance/AllianceShieldInfo.h"

namespace game {

// `row` must not be null. The entry is autoreleased, so a caller that keeps it must retain it.
AllianceShieldInfo* AllianceShieldInfo::create(const Dictionary* row) {
    auto* entry = new AllianceShieldInfo;
    entry->autorelease();
    entry->name = row->stringForKey("name");
    entry->uuid = row->stringForKey("uuid");
    entry->allianceId = row->stringForKey("allianceId");
    entry->icon = row->stringForKey("icon");
    entry->abbr = row->stringForKey("abbr");
    entry->uid = row->stringForKey("uid");
    entry->type = row->intForKey("type");
    entry->picVer = row->intForKey("picVer");
    return entry;
}

}
