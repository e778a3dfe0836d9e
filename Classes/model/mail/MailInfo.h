#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// A mail: a conversation, a notice of the system, or a report of what soldiers did.
class MailInfo : public Object {
public:
    enum Type {
        Letter = 0,
        AllianceLetter = 1,
        System = 2,
        Monsters = 3,
        Gathered = 5,
        Gifts = 9,
        AllianceConversation = 10,
        Moderator = 26
    };
    /// How the inbox sorts them.
    enum Group { Conversations = 0, Reports = 1, Notices = 2 };

    explicit MailInfo(const Dictionary* data) { parse(data); }
    /// Takes every present key of a mail as ReceiveUtil::parseMailInfo writes it.
    void parse(const Dictionary* data);

    bool isConversation() const { return type == Letter || type == AllianceLetter || type == AllianceConversation; }
    Group group() const { return isConversation() ? Conversations : type == System ? Notices : Reports; }
    bool isUnread() const { return status == 0; }
    bool hasReward() const { return !rewardId.empty() && !rewardStatus; }

    std::string uid, fromUid, fromName, pic, title, message, rewardId;
    int type = Letter, createTime = 0, save = 0, status = 0, rewardStatus = 0;
    int unread = 0, totalNum = 0;  // lines, or entries of a report that gathers several
    /// The contents have come; until then the inbox has only the mail's line.
    bool contentFetched = false;
    /// Everything that the server told of it; screens of reports read it.
    Ref<Dictionary> content = Dictionary::create();
    /// Lines of a conversation, the oldest first, or entries of a report, the newest first.
    Ref<Array> entries = Array::create();
};

}
