/*
 * Flattens a chat line, its sender and the sender's alliance into a single row for the chat
 * controller. New lines and pages of earlier ones both pass through here.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/receive/ReceiveUtil.h"
#include "DsePushChat.pb.h"
#include "ExBaseData.pb.h"

namespace game {

void ReceiveUtil::parseChatInfo(const ExChatInfo& chat, Dictionary* row) {
    const ExAllianceLite& alliance = chat.alliancedata();
    // The content fills three keys, so the translation and the original start out equal to the
    // message. `post` is the subtype, which is separate from `type`.
    fill(row, {{"sendLocalTime", chat.sendtime()},
               {"senderUid", chat.user().userid()},
               {"type", chat.type()},
               {"msg", chat.content()},
               {"senderPic", CCCommonUtils::getPicByIndex(chat.user().pic())},
               {"time", chat.time()},
               {"asn", alliance.name()},
               {"translationMsg", chat.content()},
               {"originalLang", chat.content()},
               {"post", chat.subtype()},
               {"allianceId", alliance.id()},
               {"abbr", alliance.abbrname()},
               {"icon", CCCommonUtils::getPicByIndex(alliance.icon(), true)},
               {"name", chat.user().nickname()},
               {"lang", CCCommonUtils::getLangeuageByMark(chat.language())},
               {"reportUid", chat.mailid()}});
    // The row gets these keys too, as empty strings, although this conversion takes no value for
    // them from the message.
    for (const char* empty : {"vip", "gmFlag", "banTime", "banGmName", "officer", "translate", "seqId", "lastUpdateTime", "reportAtt",
                              "reportDef", "reportLang", "reportAttAbbr", "reportDefAbbr", "itemId"})
        fill(row, {{empty, ""}});
}

}
