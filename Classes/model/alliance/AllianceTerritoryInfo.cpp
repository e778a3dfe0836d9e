/*
 * Copies one row into the members. `owner` depends only on whether the key is present, not on its
 * value, and `isParsed` is set last, once the other members have been read.
 */
#include "Classes/model/alliance/AllianceTerritoryInfo.h"

#include "Classes/Ext/Shorthand.h"

namespace game {

void AllianceTerritoryInfo::parseInfo(const Dictionary* row) {
    take(row, "uid", uid);
    take(row, "allianceAbbr", allianceAbbr);
    take(row, "allianceName", allianceName);
    take(row, "pic", pic);
    take(row, "stat", stat);
    take(row, "type", type);
    take(row, "resType", resType);
    take(row, "name", name);
    if (row->has("name")) take(row, "count", count);
    take(row, "level", level);
    take(row, "curDef", curDef);
    take(row, "tq", tq);
    pointId = row->intForKey("pointId");
    owner = row->has("owner");
    isParsed = true;
}

}
