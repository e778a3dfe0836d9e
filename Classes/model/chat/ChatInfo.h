#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// One line of chat, or of an alliance's message board.
struct ChatInfo {
    enum Channel { Country = 0, Alliance = 2, Board = 3 };
    enum Kind { Ordinary = 0, Announcement = 1, AllianceNotice = 2, Recruitment = 3, BattleReport = 4, ScoutReport = 5, PaidNotice = 6 };

    ChatInfo() = default;
    explicit ChatInfo(const Dictionary* data);

    int type = Country, post = Ordinary;
    std::string senderUid, name, senderPic, msg;
    std::string asn, allianceId;  // `asn` is the tag of the sender's alliance
    int time = 0, vip = 0, gmFlag = 0, senderPicVer = 0;
    std::string originalLang, translationMsg, sendLocalTime;
    std::string reportUid;  // the mail of a shared report
};

}
