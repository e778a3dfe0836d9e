#include "Classes/receive/alliance/AlliancePushReceive.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/lord/ScienceInfo.h"
#include "Classes/net/DataManager.h"
#include "Classes/receive/ReceiveUtil.h"
#include "Classes/receive/alliance/AllianceOptReceice.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "DseAlliancePush.pb.h"

namespace game {

static EnterReply<DseAlliancePush> s_entry(&AlliancePushReceive::handleResponse);

namespace {
using Push = DseAlliancePush;

AllianceInfo& alliance() { return *data()->playerInfo.allianceInfo; }

// Membership

void joined(const Push& push) {
    AllianceOptReceice::takeOwn(push.alliance());
    YesNoDialog::showAllianceConfirm(lang("230027", alliance().name), lang("E100015"));
    ReceiveUtil::tell("ALLIANCE_JOINED");
}

void leave(const char* reason) {
    AllianceOptReceice::forgetOwn();
    ReceiveUtil::tell("ALLIANCE_LEFT");
    YesNoDialog::showConfirmCloseAllView(lang(reason), lang("E100015"));
}

void sentAway(const Push&) { leave("230601"); }

void disbanded(const Push&) { leave("230600"); }

void changed(const Push& push) {
    Dictionary* row = Dictionary::create();
    ReceiveUtil::parseAllianceInfo(push.alliance().aln(), row);
    alliance().updateAllianceInfo(row);
}

void hasNews(const Push&) { ReceiveUtil::tell("NeedSendGetAllianceInfo"); }

void newLeader(const Push& push) {
    constexpr int leader = 5;
    const ExAlliance& news = push.alliance().aln();
    AllianceInfo& own = alliance();
    own.leaderName = news.leadername();
    own.leaderUid = news.leaderid();
    own.curMember = news.uesrcnt();
    if (!own.leaderUid.empty() && own.leaderUid == data()->playerInfo.uid) own.rank = leader;
}

// Help

Dictionary* rowOfHelp(const ExAlnHelp& help) {
    return rowOf({{"itemId", help.itemid()},
                  {"buildType", help.bldtype()},
                  {"helpId", help.helpid()},
                  {"queueId", help.queueid()},
                  {"updateTime", help.updatetime()},
                  {"allianceId", alliance().uid},
                  {"senderId", help.senderid()},
                  {"level", help.level()},
                  {"nowCount", help.helpcnt()},
                  {"maxCount", help.maxhelpcnt()},
                  {"type", help.queuetype()},
                  {"helpName", help.name()}});
}

bool isOwn(const ExAlnHelp& help) { return help.senderid() == data()->playerInfo.uid; }

void helpAsked(const Push& push) {
    if (data()->playerInfo.isInAlliance() && !isOwn(push.help())) {
        ++alliance().helpCount;
        ReceiveUtil::tell("msg_alliance_help_num_change");
    }
    ReceiveUtil::tell("msg_alliance_new_help", rowOfHelp(push.help()));
}

std::string thanks(const ExAlnHelp& help) {
    const auto nameOf = [](int id) { return CCCommonUtils::getNameById(std::to_string(id)); };
    switch (help.queuetype()) {
        case TYPE_BUILDING: return lang("230209", help.name(), std::to_string(help.level()), nameOf(help.bldtype()));
        case TYPE_SCIENCE:
        case TYPE_FORGE: return lang("230207", help.name(), nameOf(help.itemid()));
        case TYPE_HOSPITAL: return lang("230208", help.name());
        default: return "";
    }
}

/// The job ends earlier now; what it works on tells the same time.
void shortenJob(const ExAlnHelp& help) {
    const int qid = QueueController::getInstance()->getQueueQidByUuid(std::to_string(help.queueid()));
    QueueInfo* queue = QueueController::find(qid);
    if (!queue || queue->isFree()) return;
    queue->updateTime = help.updatetime();
    const int key = text::toInt(queue->key);
    if (queue->type == TYPE_BUILDING) FunBuildController::getInstance()->getFunbuildById(key).updateTime = help.updatetime();
    if (queue->type == TYPE_SCIENCE)
        if (ScienceItemInfo* research = data()->scienceInfo.find(QueueController::getItemId(queue->key)))
            research->endTime = help.updatetime();
    ReceiveUtil::tell("msg_check_time", Integer::create(key));
}

void helpGiven(const Push& push) {
    const ExAlnHelp& help = push.help();
    if (isOwn(help)) {
        const std::string text = help.name().empty() ? "" : thanks(help);
        if (!text.empty()) CCCommonUtils::flyHint("", "", text);
        shortenJob(help);
    } else if (help.helpcnt() >= help.maxhelpcnt()) {
        // Others have done what there was to do.
        alliance().helpCount = std::max(0, alliance().helpCount - 1);
    }
    ReceiveUtil::tell("msg_alliance_help_one_num", rowOfHelp(help));
    ReceiveUtil::tell("msg_alliance_help_num_change");
}
}

void AlliancePushReceive::handleResponse(const DseAlliancePush& push) {
    static const std::map<int, void (*)(const Push&)> events = {{1, &joined},  {2, &sentAway},   {3, &disbanded},  {4, &changed},
                                                                {5, &hasNews}, {11, &helpAsked}, {12, &helpGiven}, {21, &newLeader}};
    const auto event = events.find(push.type());
    if (event != events.end()) event->second(push);
}

}
