#include "Classes/model/alliance/AllianceFightInfo.h"

#include "Classes/model/alliance/AllianceInfo.h"

namespace game {

void AllianceFightInfo::parseInfo(const Dictionary* row) {
    type = row->intForKey("type");
    attackAlliance = attAsn = row->stringForKey("attackAlliance");
    defAlliance = defAsn = row->stringForKey("defenceAlliance");
    attackName = row->stringForKey("attackUserName");
    defName = row->stringForKey("defenceUserName");
    time = row->intForKey("time");
    win = row->intForKey("result");
    // The tag may have changed since; a side without one is never the alliance's.
    selfIsAtt = attackAlliance == ownAlliance().abbr || (!attackAlliance.empty() && defAlliance.empty());
}

}
