#pragma once

#include <cstdint>
#include <string>

#include "Classes/engine.h"

namespace game {

/// A row of a list of members or applicants, or the title of a rank's group in it. Screens keep it by value.
class AllianceInfoMember : public Object {
public:
    /// Takes every present key of a member as ReceiveUtil::parseAllianceMemberInfo writes it.
    void parse(const Dictionary* row);
    /// The same for a list that shows him: `pic` is the name of a picture, `head` what the server has sent.
    static AllianceInfoMember listed(const Dictionary* row);
    void reset() { *this = AllianceInfoMember(); }

    std::string name, uid, pic, head, allianceId, lang, abbr;
    int rank = 0, picVer = 0, picIndex = 0, kills = 0, points = 0, mainCityLv = 0;
    int offLineTime = 0;  // world time of the last log-in
    int pointId = 0;      // the city's tile
    std::int64_t power = 0;
    bool online = false;
    bool isManager = false;  // an applicant

    // Title rows
    bool isTitle = false, open = false;
    std::string allianceTitle;
    int appNum = 0;
};

}
