/*
 * Copies one row of an alliance ranking, which must not be null, into typed fields.
 */
#include "Classes/model/kingdom/AllianceRankInfo.h"

#include "Classes/Ext/CCCommonUtils.h"

namespace game {

// The "icon" key is tested first because a missing number reads as 0, which would select the
// picture with index 0.
AllianceRankInfo::AllianceRankInfo(const Dictionary* data)
    : alliancename(data->stringForKey("alliancename")),
      abbr(data->stringForKey("abbr")),
      uid(data->stringForKey("uid")),
      icon(data->has("icon") ? CCCommonUtils::getPicByIndex(data->intForKey("icon"), true) : ""),
      leader(data->stringForKey("leader")),
      fightpower(static_cast<unsigned>(data->longForKey("fightpower"))),
      armyKill(static_cast<unsigned>(data->longForKey("armyKill"))),
      nums(static_cast<unsigned>(data->longForKey("nums"))) {}

}
