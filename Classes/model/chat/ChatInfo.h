#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// One line of chat, or of an alliance's message board.
struct ChatInfo {
    enum Channel { Country = 0, Alliance = 2, Board = 3 };
    enum Kind { Ordinary = 0, Announcement = 1, AllianceNotice = 2, Recruitment = 3, BattleReport = 4, ScoutReport = 5, PaidNotice = 6 };
    static constexpr const char* systemSender = "3000002";
    /// A `sourceType` on the board: the flag of his alliance stands for the sender.
    static constexpr int inAlliancesName = 2;

    ChatInfo() = default;
    explicit ChatInfo(const Dictionary* data);
    /// What the player has just put on a board, as its list will tell it.
    static ChatInfo ofOwnPost(const std::string& text);

    bool isOwn() const;
    void setTranslation(const std::string& translation);

    int type = Country, post = Ordinary;
    /// The type as it came.
    int sourceType = 0;
    std::string msg, originalLang, translationMsg, sendLocalTime;
    int time = 0, itemId = 0, seqId = 0, lastUpdateTime = 0;

    // The sender
    std::string senderUid, name, senderPic, officer, banGmName;
    std::string asn, allianceId;  // `asn` is the tag of his alliance
    int vip = 0, gmFlag = 0, senderPicVer = 0, banTime = 0;

    // A shared report
    std::string reportUid, detectReportUid;  // its mail
    std::string reportAtt, reportDef, reportAttAbbr, reportDefAbbr, reportLang;

    // How it is shown
    bool showUntranslated = false, timeTextReady = false;
    std::string timeText;
    /// Of the taller of text and translation; 0 until it is measured.
    int textHeight = 0;

    /// Finds the line again after its list has grown. Copies share it.
    unsigned serial = nextSerial();

private:
    static unsigned nextSerial();
};

}
