/*
 * Converts chat lines and letters of conversations into one flat form for the chat screen. Each
 * `create` copies the message, works out who sent it and then looks for the sender's own picture,
 * which needs the sender's id and picture version. After that, `post` decides how the message is
 * treated and which linked id `attachment` returns.
 */
#include "Classes/model/chat/ChatMailInfo.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/webPictures/HFUrlImage.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/chat/ChatInfo.h"
#include "Classes/model/mail/MailDialogInfo.h"
#include "Classes/model/mail/MailInfo.h"
#include "Classes/model/pictureNames.h"
#include "engine/device/Files.h"

namespace game {

namespace {
// Lies outside the values of `ChatInfo::Kind`, which end at 6, so a tip in a room cannot be
// mistaken for an ordinary kind of post.
constexpr int roomTip = 100;

// Lines of a message board, and of any other channel not named here, get `NoChannel`.
int screenChannelOf(int channel) {
    if (channel == ChatInfo::Country) return ChatServiceLumo::CountryChannel;
    return channel == ChatInfo::Alliance ? ChatServiceLumo::AllianceChannel : ChatServiceLumo::NoChannel;
}
}

ChatMailInfo* ChatMailInfo::create(const ChatInfo& line, bool isNew) {
    ChatMailInfo* info = initialised(new ChatMailInfo);
    info->headPic = portraitOrFirst(line.senderPic);
    info->headPicVer = line.senderPicVer;
    // For players without VIP level the text stays empty.
    if (line.vip > 0) info->vip = lang(texts::vipLevelPrefix, std::to_string(line.vip));
    info->setTime(line.time);
    info->isSelfMsg = line.isOwn();
    info->isNewMsg = isNew;
    info->channelType = screenChannelOf(line.type);
    info->msg = line.msg;
    info->translateMsg = line.translationMsg;
    info->name = line.name;
    info->uid = line.senderUid;
    info->asn = line.asn;
    info->post = line.post;
    info->gmod = line.gmFlag;
    info->originalLang = line.originalLang;
    info->itemId = line.itemId;
    info->sendLocalTime = line.sendLocalTime;
    info->sequenceId = line.seqId;
    info->lastUpdateTime = line.lastUpdateTime;
    info->invitingAllianceId = line.allianceId;
    info->battleReportUid = line.reportUid;
    info->scoutReportUid = line.detectReportUid;
    // Keep this after `uid` and `headPicVer` are set; with an empty `uid` it would return without
    // finding a picture.
    info->findCustomPic();
    return info;
}

// Returns null if the letter or the message is missing, so callers have to check the result.
ChatMailInfo* ChatMailInfo::create(const MailInfo* mail, const MailDialogInfo* message, bool isNew, int channelType) {
    if (!mail || !message) return nullptr;
    ChatMailInfo* info = initialised(new ChatMailInfo);
    info->setTime(message->createTime);
    info->takeSender(*mail, *message);
    info->findCustomPic();
    info->isNewMsg = isNew;
    info->channelType = channelType;
    info->msg = message->contents;
    info->translateMsg = message->translationMsg;
    info->originalLang = message->originalLang;
    info->sendLocalTime = message->sendLocalTime;
    info->sequenceId = message->sequenceId;
    info->lastUpdateTime = message->lastUpdateTime;
    info->post = message->tipFlag == 1 ? roomTip : ChatInfo::Ordinary;
    return info;
}

// Decides by `post` alone. `invitingAllianceId` is filled for every chat line whose sender has an
// alliance, so a filled id does not mean that the message is an invitation. The pointer leads to a
// member and is valid only as long as this object lives.
const std::string* ChatMailInfo::attachment() const {
    switch (post) {
        case ChatInfo::Recruitment: return &invitingAllianceId;
        case ChatInfo::BattleReport: return &battleReportUid;
        case ChatInfo::ScoutReport: return &scoutReportUid;
        default: return nullptr;
    }
}

// Sets the time and its text together, so that they cannot disagree.
void ChatMailInfo::setTime(int time) {
    createTime = time;
    timeText = CCCommonUtils::timeStampToDHM(time);
}

// Chooses the source of the sender's data. An empty sender id counts as the player's own message.
// In a chat room each message carries its writer's picture and id, and `name` is left empty; in
// other conversations the writer is the one stored in the letter.
void ChatMailInfo::takeSender(const MailInfo& mail, const MailDialogInfo& message) {
    const PlayerInfo& player = data()->playerInfo;
    // Compare the sender's id to recognise the player's own messages: the type of a letter is the same for both writers.
    isSelfMsg = message.fromUid.empty() || message.fromUid == player.uid;
    if (isSelfMsg)
        std::tie(headPic, headPicVer, uid, name, gmod) = std::tie(player.pic, player.picVer, player.uid, player.name, player.gmFlag);
    else if (mail.type == MailInfo::ChatRoom)
        std::tie(headPic, headPicVer, uid) = std::tie(message.pic, message.picVer, message.fromUid);
    else
        std::tie(headPic, headPicVer, uid, name) = std::tie(mail.pic, mail.picVer, mail.fromUid, mail.fromName);
}

// Leaves the members empty if the sender has no picture of their own. Otherwise the address and
// the path are filled even when the file is not yet on the device; `hasCustomPic` tells whether it
// is.
void ChatMailInfo::findCustomPic() {
    if (uid.empty() || !CCCommonUtils::isUseCustomPic(headPicVer)) return;
    customPicUrl = CCCommonUtils::getCustomPicUrl(uid, headPicVer);
    if (customPicUrl.empty()) return;
    customPicPath = HFUrlImageCache::getCachePath(customPicUrl);
    hasCustomPic = Files::shared()->isFileExist(customPicPath);
}

}
