/*
 * Makes chat messages from two sources: a dictionary of received data, or the text that the player
 * has just posted on a board. Both kinds share one running serial number, by which a message can
 * be found again when the list around it changes.
 */
#include "Classes/model/chat/ChatInfo.h"

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"

namespace game {

ChatInfo::ChatInfo(const Dictionary* data) {
    // If the data has several keys for the same member, the last one in this list is used.
    const std::pair<const char*, std::string*> texts[] = {
        {"senderUid", &senderUid},
        {"name", &name},
        {"senderPic", &senderPic},
        {"msg", &msg},
        {"message", &msg},
        {"asn", &asn},
        {"abbr", &asn},
        {"translationMsg", &translationMsg},
        {"translate", &translationMsg},
        {"originalLang", &originalLang},
        {"lang", &originalLang},
        {"allianceId", &allianceId},
        {"officer", &officer},
        {"banGmName", &banGmName},
        {"sendLocalTime", &sendLocalTime},
        {"reportUid", &reportUid},
        {"reportAtt", &reportAtt},
        {"reportDef", &reportDef},
        {"reportAttAbbr", &reportAttAbbr},
        {"reportDefAbbr", &reportDefAbbr},
        {"reportLang", &reportLang},
    };
    // The key "type" is listed twice because one value fills two members: with "type" 2, `type`
    // becomes `Alliance` and `sourceType` becomes `inAlliancesName`. Message boards read only the
    // second meaning.
    const std::pair<const char*, int*> numbers[] = {
        {"type", &type},
        {"type", &sourceType},
        {"post", &post},
        {"time", &time},
        {"vip", &vip},
        {"gmFlag", &gmFlag},
        {"itemId", &itemId},
        {"senderPicVer", &senderPicVer},
        {"banTime", &banTime},
        {"seqId", &seqId},
        {"lastUpdateTime", &lastUpdateTime},
    };
    for (const auto& [key, text] : texts) take(data, key, *text);
    for (const auto& [key, number] : numbers) take(data, key, *number);
    // This must follow the loops: it needs `senderUid`, and it replaces any name that the data
    // contained.
    if (senderUid == systemSender) name = lang(systemSender);
    if (post == ScoutReport) detectReportUid = reportUid;
}

// Runs as the default initialiser of `serial`, so each newly built message takes the next number,
// starting with 1, while a copy keeps the number of its source.
unsigned ChatInfo::nextSerial() {
    static unsigned s_last = 0;
    return ++s_last;
}

ChatInfo ChatInfo::ofOwnPost(const std::string& text) {
    const PlayerInfo& player = data()->playerInfo;
    ChatInfo line;
    line.type = Board;
    line.senderUid = player.uid;
    line.name = player.name;
    line.senderPic = player.pic;
    line.senderPicVer = player.picVer;
    line.msg = text;
    line.time = now();
    // Without an alliance, the post keeps the player's portrait and `sourceType` 0. Otherwise the
    // lines below replace the portrait with the alliance's icon.
    if (!player.isInAlliance()) return line;
    line.sourceType = inAlliancesName;
    line.senderPic = player.allianceInfo->icon;
    line.asn = player.allianceInfo->abbr;
    line.allianceId = player.getAllianceId();
    return line;
}

bool ChatInfo::isOwn() const { return senderUid == data()->playerInfo.uid; }

void ChatInfo::setTranslation(const std::string& translation) {
    translationMsg = translation;
    showUntranslated = false;
    // The new translation may be taller than the text measured before, so the height has to be
    // measured again.
    textHeight = 0;
}

}
