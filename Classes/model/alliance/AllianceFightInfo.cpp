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
    // The player's alliance took part in every battle of this list, but may have changed its tag since then. So if only the attacker has a
    // tag, the attacker is the player's alliance.
    selfIsAtt = attackAlliance == ownAlliance().abbr || (!attackAlliance.empty() && defAlliance.empty());
}

}
