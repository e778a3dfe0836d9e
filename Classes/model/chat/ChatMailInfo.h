#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

struct ChatInfo;
class MailDialogInfo;
class MailInfo;

/// A message of the chat or of a conversation, in the form that the shell's chat screen reads.
class ChatMailInfo : public Node {
public:
    static ChatMailInfo* create(const ChatInfo& line, bool isNew);
    static ChatMailInfo* create(const MailInfo* mail, const MailDialogInfo* message, bool isNew, int channelType);

    /// The id of the alliance or report that the message links to; null for other messages.
    const std::string* attachment() const;

    bool isNewMsg = false, isSelfMsg = false;
    int channelType = 0, post = -1, itemId = -1, sequenceId = 0;
    std::string msg, translateMsg, originalLang;
    int createTime = 0, lastUpdateTime = 0;
    std::string timeText, sendLocalTime;

    // The sender
    std::string uid, name, asn, vip, headPic;
    int gmod = 0, headPicVer = 0;
    std::string customPicUrl, customPicPath;
    bool hasCustomPic = false;

    std::string invitingAllianceId, battleReportUid, scoutReportUid;

private:
    void setTime(int time);
    void takeSender(const MailInfo& mail, const MailDialogInfo& message);
    void findCustomPic();
};

}
