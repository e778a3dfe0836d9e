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
    // Comparing the tags is not enough, because the player's alliance may have changed its tag since the battle. So an attacker with a tag
    // also counts as the player's alliance if the defender has no tag.
    selfIsAtt = attackAlliance == ownAlliance().abbr || (!attackAlliance.empty() && defAlliance.empty());
}

}
