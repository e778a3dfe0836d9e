#include "Classes/receive/alliance/AlliancePushReceive.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/net/DataManager.h"
#include "Classes/receive/ReceiveUtil.h"
#include "Classes/receive/alliance/AllianceOptReceice.h"
#include "Classes/receive/alliance/AlliancePushes.h"
#include "DseAlliancePush.pb.h"

namespace game {

static ReplyEntry<DseAlliancePush> s_entry(&AlliancePushReceive::handleResponse);

namespace {
enum Event { Joined = 1, SentAway = 2, Dissolved = 3, Changed = 4, HasNews = 5, HelpAsked = 11, HelpGiven = 12, NewLeader = 21 };

Dictionary* rowOfJoining(const ExUserAlliance& own) {
    Dictionary* row = AllianceOptReceice::rowOfOwn(own);
    fill(row, {{"isfirstJoin", own.isfirstjoin()}});
    return row;
}

Dictionary* rowOfHelp(const ExAlnHelp& help) {
    return rowOf({{"itemId", help.itemid()},
                  {"buildType", help.bldtype()},
                  {"helpId", help.helpid()},
                  {"queueId", help.queueid()},
                  {"updateTime", help.updatetime()},
                  {"allianceId", ownAlliance().uid},
                  {"senderId", help.senderid()},
                  {"level", help.level()},
                  {"nowCount", help.helpcnt()},
                  {"maxCount", help.maxhelpcnt()},
                  {"type", help.queuetype()},
                  {"pic", CCCommonUtils::getPicByIndex(help.pic())},
                  {"helpName", help.name()}});
}
}

void AlliancePushReceive::handleResponse(const DseAlliancePush& push) {
    const ExUserAlliance& own = push.alliance();
    switch (push.type()) {
        case Joined: return AllianceJoinPush::handleResponse(rowOfJoining(own));
        case SentAway: return AllianceLeavelPush::handleResponse(rowOf({{"params", Dictionary::create()}}));
        case Dissolved: return AllianceDismissPush::handleResponse(Dictionary::create());
        case Changed: return PushAllianceUpdate::handleResponse(AllianceOptReceice::rowOfOwn(own));
        case HasNews: return post("NeedSendGetAllianceInfo");
        case HelpAsked: return AlliacnePushHelpNew::handleResponse(rowOfHelp(push.help()));
        case HelpGiven: return AlliacnePushHelpUpdate::handleResponse(rowOfHelp(push.help()));
        case NewLeader: return PushAllianceLeaderTrans::handleResponse(AllianceOptReceice::rowOfOwn(own));
        default: break;
    }
}

}
