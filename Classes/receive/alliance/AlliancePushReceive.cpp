/*
 * Translates DseAlliancePush messages into the dictionaries that the handlers in AlliancePushes
 * expect, and calls the handler that fits the push type. The model is changed there and not here,
 * so a protobuf push and a named push with the same meaning have the same effect.
 */
#include "Classes/receive/alliance/AlliancePushReceive.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/net/DataManager.h"
#include "Classes/net/operations.h"
#include "Classes/receive/ReceiveUtil.h"
#include "Classes/receive/alliance/AllianceOptReceice.h"
#include "Classes/receive/alliance/AlliancePushes.h"
#include "DseAlliancePush.pb.h"

namespace game {

static ReplyEntry<DseAlliancePush> s_entry(&AlliancePushReceive::handleResponse);

namespace {
// Adds the flag for a first joining, which belongs to the membership and is not part of the record
// from rowOfOwn.
Dictionary* rowOfJoining(const ExUserAlliance& own) {
    Dictionary* row = AllianceOptReceice::rowOfOwn(own);
    fill(row, {{"isfirstJoin", own.isfirstjoin()}});
    return row;
}

// Serves new and updated requests alike. The alliance id comes from the stored alliance, not from
// the message, and the picture's index is turned into its name.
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
        case op::allianceNews::Joined: return AllianceJoinPush::handleResponse(rowOfJoining(own));
        // The handler ignores a push without "params", so an empty one is needed; for Dissolved
        // below, any dictionary that is not null is enough.
        case op::allianceNews::SentAway: return AllianceLeavelPush::handleResponse(rowOf({{"params", Dictionary::create()}}));
        case op::allianceNews::Dissolved: return AllianceDismissPush::handleResponse(Dictionary::create());
        case op::allianceNews::Changed: return PushAllianceUpdate::handleResponse(AllianceOptReceice::rowOfOwn(own));
        case op::allianceNews::HasNews: return post("NeedSendGetAllianceInfo");
        case op::allianceNews::HelpAsked: return AlliacnePushHelpNew::handleResponse(rowOfHelp(push.help()));
        case op::allianceNews::HelpGiven: return AlliacnePushHelpUpdate::handleResponse(rowOfHelp(push.help()));
        case op::allianceNews::NewLeader: return PushAllianceLeaderTrans::handleResponse(AllianceOptReceice::rowOfOwn(own));
        // Types without a case are ignored and change nothing.
        default: break;
    }
}

}
