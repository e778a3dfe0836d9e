#include "Classes/model/chat/ChatInfo.h"

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"

namespace game {

ChatInfo::ChatInfo(const Dictionary* data) {
    // Of two keys for one member, the later one holds.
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
    if (senderUid == systemSender) name = lang(systemSender);
    if (post == ScoutReport) detectReportUid = reportUid;
}

unsigned ChatInfo::nextSerial() {
    static unsigned s_last = 0;
    return ++s_last;
}

bool ChatInfo::isOwn() const { return senderUid == data()->playerInfo.uid; }

void ChatInfo::setTranslation(const std::string& translation) {
    translationMsg = translation;
    showUntranslated = false;
    textHeight = 0;
}

}
