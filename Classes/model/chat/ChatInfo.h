#pragma once

#include <string>

#include "Classes/Ext/texts.h"
#include "Classes/engine.h"

namespace game {

/// A message in the chat, or on an alliance's message board.
struct ChatInfo {
    enum Channel { Country = 0, Alliance = 2, Board = 3 };
    enum Kind { Ordinary = 0, Announcement = 1, AllianceNotice = 2, Recruitment = 3, BattleReport = 4, ScoutReport = 5, PaidNotice = 6 };
    static constexpr const char* systemSender = texts::heraldInChat;
    /// The `sourceType` of the player's own post in the name of the alliance: the message board shows the alliance's flag, not the
    /// portrait.
    static constexpr int inAlliancesName = 2;

    ChatInfo() = default;
    explicit ChatInfo(const Dictionary* data);
    /// Returns the player's new post on a message board, in the form in which the server will list it.
    static ChatInfo ofOwnPost(const std::string& text);

    bool isOwn() const;
    void setTranslation(const std::string& translation);

    int type = Country, post = Ordinary;
    /// Used only on message boards, see `inAlliancesName`.
    int sourceType = 0;
    std::string msg, originalLang, translationMsg, sendLocalTime;
    int time = 0, itemId = 0, seqId = 0, lastUpdateTime = 0;

    // The sender
    std::string senderUid, name, senderPic, officer, banGmName;
    std::string asn, allianceId;  // `asn` is the tag of the sender's alliance
    int vip = 0, gmFlag = 0, senderPicVer = 0, banTime = 0;

    // A shared report
    std::string reportUid, detectReportUid;  // id of the report's mail; `detectReportUid` only for scouting reports
    std::string reportAtt, reportDef, reportAttAbbr, reportDefAbbr, reportLang;

    // How the chat shows the message
    bool showUntranslated = false, timeTextReady = false;
    std::string timeText;
    /// The height of the message's text or of its translation, whichever is taller; 0 until it is measured.
    int textHeight = 0;

    /// Identifies the message while others are added or removed. Copies have the same serial; a message that the server sends again gets a
    /// new one.
    unsigned serial = nextSerial();

private:
    static unsigned nextSerial();
};

}
