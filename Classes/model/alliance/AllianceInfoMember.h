#pragma once

#include <cstdint>
#include <string>

#include "Classes/engine.h"

namespace game {

/// A player in a list, such as a member or an applicant, or the title row of a rank. Screens store it by value.
class AllianceInfoMember : public Object {
public:
    /// Updates the fields whose keys are present. ReceiveUtil::parseAllianceMemberInfo writes such rows.
    void parse(const Dictionary* row);
    /// Returns a player for display in a list: `pic` is the icon's file name, `head` the portrait's name.
    static AllianceInfoMember listed(const Dictionary* row);
    void reset() { *this = AllianceInfoMember(); }

    std::string name, uid, pic, head, allianceId, lang, abbr;
    int rank = 0, picVer = 0, picIndex = 0, kills = 0, points = 0, mainCityLv = 0;
    int offLineTime = 0;  // world time of the last log-in
    int pointId = 0;      // the city's tile
    std::int64_t power = 0;
    bool online = false;
    bool isManager = false;  // true for an applicant, false for a member

    // Only for the title row of a rank
    bool isTitle = false, open = false;
    std::string allianceTitle;
    int appNum = 0;
};

}
