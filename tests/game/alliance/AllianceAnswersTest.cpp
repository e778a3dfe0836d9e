/*
 * Feeds the client alliance answers and pushes, written as protobuf text, and checks where their
 * contents end up: in the text that a callback receives, in notifications, and in the models of
 * the player, his alliance and his jobs. The first test passes a table of answers to ask() and
 * looks at both outputs per row. The other two use feed() for messages whose effect is read from
 * the models. State carries over from message to message within a test, so the order of rows and
 * calls matters.
 */
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/alliance/AllianceTeamInfo.h"
#include "DseAllianceOpt.pb.h"
#include "DseAlliancePush.pb.h"
#include "tests/support/Answers.h"

namespace game {
namespace {

struct AllianceAnswers : Answers {
    // The member initialisers below run before this body, so player is bound already when the uid
    // is written through it.
    AllianceAnswers() { player.uid = "me"; }
    PlayerInfo& player = data()->playerInfo;
    AllianceManager* manager = alliances();
};

TEST_F(AllianceAnswers, AnswersReachCallbacksAndObservers) {
    ASSERT_TRUE(logIn());
    player.uid = "me";
    RecordedNotifications recorded{"JOINALLIANCE_UPDATEALLIANCE", "GET_ALLIANCE_MEMBERS",      "CREATE_ALLIANCE_FAIL",
                                   "CREATE_ALLIANCE_CHECK_NAME",  "CREATE_ALLIANCE_CHECK_TAG", "ALLIANCE_APPLY_APPLY",
                                   "ALLIANCE_APPLY_REVOKE",       "msg_alliance_data_change"};
    // The callback column is the text that the request's callback gets, and null where the row
    // checks just a part of it. The last column joins the names and contents of the notifications,
    // and is empty where the observed names stay silent.
    const struct {
        const char *reply, *callback, *told;
    } cases[] = {
        {"type: 2 ret: 0 alnLst {} totalCnt: 7", "{list=[] total=7}", "JOINALLIANCE_UPDATEALLIANCE{list=[] total=7}"},
        {"type: 2 ret: 10000 alnLst {} totalCnt: 7", "no answer", ""},
        {"type: 4 ret: -1", "{errorcode=0}", "GET_ALLIANCE_MEMBERS{errorcode=0}"},
        {"type: 4 ret: 0 alnLst { base { rankName: ['', 'Knight'] } }", "{list=[] rankName={2=Knight}}",
         "GET_ALLIANCE_MEMBERS{list=[] rankName={2=Knight}}"},
        {"type: 5 ret: 0 alnEvt { eType: 3 time: 9 abbr1: 'ABC' name1: 'Ann' } alnEvt { eType: 2 }",
         "{eventNum=2 event=[{ct=9 t=3 p=[ABC Ann]} {ct=0 t=2 p=[]}]}", ""},
        {"type: 11 ret: -1", "no answer", "CREATE_ALLIANCE_FAIL"},
        {"type: 12 ret: 0", "0", "CREATE_ALLIANCE_CHECK_NAME0"},
        {"type: 13 ret: 0 nameCheckRet: 3", "1", "CREATE_ALLIANCE_CHECK_TAG1"},
        {"type: 12 ret: -1", "1", "CREATE_ALLIANCE_CHECK_NAME1"},
        {"type: 21 ret: 0 selfAln { applyAllianceID: [0, 7, 0] }", "1", "ALLIANCE_APPLY_APPLY"},
        {"type: 26 ret: -1", "no answer", ""},
        {"type: 61 ret: -1", "no answer", ""},
        {"type: 42 ret: 0 tarRank: 3 tarUserID: 'u'", "{rank=3 playerId=u}", "msg_alliance_data_change{rank=3 playerId=u}"},
        {"type: 66 ret: 0 comment { userID: 'me' name: 'Ann' content: 'Hi' time: 4 pic: 2 }",
         "[{name=Ann icon=g024 message=Hi senderUid=me sendLocalTime=4 time=4 lastUpdateTime=4 allianceId=0 senderPic=g024 "
         "type=1}]",
         ""},
        {"type: 76 ret: 0 reinforceInfo { march { army { count: 100 } } } reinforceInfo { march { army { count: 250 } } }", nullptr, ""},
        {"type: 52 ret: 0", "1", ""},
    };
    for (const auto& each : cases) {
        const std::string answer = ask<DseAllianceOpt>(each.reply);
        // The row without a text holds marches of 100 and 250 soldiers, so the answer must contain
        // their sum, 350.
        if (each.callback)
            EXPECT_EQ(answer, each.callback) << each.reply;
        else
            EXPECT_NE(answer.find("forces=350"), std::string::npos) << answer;
        EXPECT_EQ(recorded.take(), each.told) << each.reply;
    }
    // The row of type 21 lists 0, 7 and 0; the zeros are dropped and one id remains.
    EXPECT_EQ(manager->appliedAlliances, std::set<std::string>{"7"});
    feed<DseAllianceOpt>("type: 25 ret: 0 liteUser { userID: 'you' pos: 9 cityLv: 3 }");
    EXPECT_EQ(manager->applicants["you"]->pointId, 9) << "the map shows where an applicant lives";
    EXPECT_EQ(manager->applicants["you"]->mainCityLv, 3);
}

TEST_F(AllianceAnswers, FollowThePlayerThroughAnAlliance) {
    player.gold = 100;
    feed<DseAllianceOpt>("type: 21 ret: 0 selfAln { rank: 1 aln { id: 5 leaderID: 'x' base { name: 'North' } } }");
    EXPECT_EQ(player.getAllianceId() + player.allianceInfo->name, "5North");
    feed<DseAllianceOpt>("type: 16 ret: 0 selfAln { aln { id: 5 base { name: 'South' } } } money: 0");
    EXPECT_EQ(player.allianceInfo->name, "South");
    EXPECT_EQ(player.gold, 100) << "0 gold in an answer means no change";
    // The push has no rank. Rank 5 follows from the leader's id, which equals the player's uid.
    feed<DseAlliancePush>("type: 21 alliance { aln { id: 5 leaderID: 'me' leaderName: 'Ann' uesrCnt: 3 } }");
    EXPECT_EQ(player.allianceInfo->rank, 5);

    RecordedNotifications recorded{"alliance_get_notify_count"};
    // War 11 counts as seen from here on. Of the wars 11 and 12 below one is new, so two help
    // requests and one war give a badge of 3.
    manager->refreshAliWarReadVec(11);
    // The text stops inside the march, so that each use adds its own id and closes both brackets.
    const std::string war =
        "fightInfo { alnFightType: 1 isAtkSide: true atkUser { userID: 'a' nickName: 'A' } atkUser { nickName: 'B' } "
        "defUser { nickName: 'D' } teamInfo { maxSoldiers: 9 currSoldiers: 4 } atkMarch { userID: 'b' } march { id: ";
    feed<DseAllianceOpt>("type: 1 ret: 0 helpcount: 2 selfAln { aln { id: 5 } } " + war + "11 userID: 'a' } } " + war +
                         "12 userID: 'a' } } fightInfo { march { id: 13 } }");
    EXPECT_EQ(recorded.take(), "alliance_get_notify_count{help=2 war=1 member=0}");
    ASSERT_EQ(manager->teams.size(), 2u) << "the third entry names no player";
    EXPECT_EQ(player.allianceInfo->newsCount(), 3);
    feed<DseAllianceOpt>("type: 16 ret: 0 selfAln { aln { id: 5 } }");
    EXPECT_EQ(player.allianceInfo->newsCount(), 3) << "an answer without counts changes no badge";
    const AllianceTeamInfo& rally = *manager->teams[0];
    EXPECT_EQ(rally.battleType, AllianceTeamInfo::Rally);
    EXPECT_EQ(rally.room(), 5);
    ASSERT_EQ(rally.member.size(), 2u);
    EXPECT_TRUE(rally.member[0]->isLeader);
    EXPECT_EQ(rally.member[1]->name, "B");

    feed<DseAlliancePush>("type: 2");
    EXPECT_FALSE(player.isInAlliance());
    EXPECT_EQ(player.allianceInfo->name, "");
}

TEST_F(AllianceAnswers, HelpShortensTheJob) {
    player.setAllianceId("5");
    QueueInfo& queue = data()->queueList[20001];
    queue.type = QUEUE_RESEARCH;
    queue.uuid = "20001";
    queue.key = "70010009";
    queue.updateTime = 900;
    // The rows build on each other. The first request raises the count to 1, and the player's own
    // leaves it there. An ally's job with 4 of 5 helps still counts, with 5 of 5 it does not, and
    // a repeated 5 of 5 must not take the count below 0. The job's end moves from 900 to 800 for
    // queue 20001, while the message about queue 4 leaves it alone.
    const struct {
        const char* push;
        int requests, end;
    } cases[] = {
        {"type: 11 help { senderId: 'you' }", 1, 900},
        {"type: 11 help { senderId: 'me' }", 1, 900},
        {"type: 12 help { senderId: 'me' queueID: 20001 updateTime: 800 queueType: 9 }", 1, 800},
        {"type: 12 help { senderId: 'me' queueID: 4 updateTime: 700 }", 1, 800},
        {"type: 12 help { senderId: 'you' helpCnt: 4 maxHelpCnt: 5 }", 1, 800},
        {"type: 12 help { senderId: 'you' helpCnt: 5 maxHelpCnt: 5 }", 0, 800},
        {"type: 12 help { senderId: 'you' helpCnt: 5 maxHelpCnt: 5 }", 0, 800},
        {"type: 6 help {}", 0, 800},
    };
    for (const auto& each : cases) {
        feed<DseAlliancePush>(each.push);
        EXPECT_EQ(player.allianceInfo->helpCount, each.requests) << each.push;
        EXPECT_EQ(queue.updateTime, each.end) << each.push;
    }
}

}
}
