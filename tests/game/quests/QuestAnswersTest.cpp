/*
 * Feeds answers, written as protobuf text, into the client's handlers and checks what the shared
 * models, lists and notifications hold afterwards. Within a test the answers build on one another,
 * so their order matters: a later one may add to, replace or leave alone what an earlier one
 * stored. Where gold is compared, the test sets it first, because the data object is shared.
 */
#include "Classes/controller/events/ActivityController.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/account/PlayerListInfo.h"
#include "Classes/model/alliance/AllianceRankInfo.h"
#include "Classes/model/events/ActivityEventObj.h"
#include "Classes/model/quests/QuestInfo.h"
#include "Classes/model/store/GoldExchangeItem.h"
#include "DseActivityRank.pb.h"
#include "DseActivityThreeDays.pb.h"
#include "DseGMMail.pb.h"
#include "DsePayPush.pb.h"
#include "DseSimpleRank.pb.h"
#include "DseTaskPush.pb.h"
#include "DseTaskReward.pb.h"
#include "tests/support/Answers.h"
#include "tests/support/Tables.h"

namespace game {
namespace {

struct QuestAnswers : Answers {
    GlobalData* data = GlobalData::shared();
};

TEST_F(QuestAnswers, RewardsComeOnce) {
    useTable("task", R"(<row id="2100001" type3="1" order1="2"/><row id="2100002" type3="1" order1="1"/>)");
    // Drops the controller after the table has changed, so that the new one starts with these two
    // rows.
    QuestController::purgeData();
    QuestController* quests = QuestController::getInstance();
    // Id 4 has no row in the table and is dropped, which leaves two quests. 2100002 is recommended
    // for its lower order1, although 2100001 is already completed.
    feed<DseTaskPush>("task { taskID: 2100001 taskState: 2 } task { taskID: 2100002 taskState: 1 } task { taskID: 4 taskState: 1 }");
    EXPECT_EQ(quests->currentQuests.size(), 2u);
    EXPECT_EQ(quests->getRecommendQuest(false)->id, "2100002");

    items()->getToolInfoById(200002).setCNT(2);
    data->playerInfo.gold = 10;
    quests->getReward("2100001");
    EXPECT_TRUE(quests->isGettingReward());
    // None of these codes may pay or remove the quest, even though the answers carry a reward.
    for (const std::string code : {"105", "-1", "10000"}) feed<DseTaskReward>("ret: " + code + " taskID: 2100001 reward { money: 5 }");
    EXPECT_EQ(data->playerInfo.gold, 10);
    EXPECT_EQ(quests->currentQuests.count("2100001"), 1u);
    // An answer without ret is a success: 10 + 5 gold, 2 + 3 items, and the quest leaves the list.
    feed<DseTaskReward>("taskID: 2100001 reward { money: 5 item { id: 200002 count: 3 } }");
    EXPECT_EQ(data->playerInfo.gold, 15);
    EXPECT_EQ(items()->getToolInfoById(200002).getCNT(), 5);
    EXPECT_EQ(quests->currentQuests.count("2100001"), 0u);
    EXPECT_FALSE(quests->isGettingReward());

    quests->getReward("2100002");
    // No answer is fed this time; the six seconds outlast the wait after which a claim stops
    // blocking.
    seconds(6);
    EXPECT_FALSE(quests->isGettingReward()) << "an answer that never comes must not block the others";
}

TEST_F(QuestAnswers, EventsAreListedAndDetailed) {
    RecordedNotifications recorded{"activityListGetRefresh", "activityDetailInfoRefresh", "activityHistoryDataGet"};
    ActivityController* events = ActivityController::getInstance();
    const int now = data->getWorldTime();
    // Offsets count from one fixed now, so span(-9, -5) is past, span(5, 9) is still to come and
    // span(-5, 0) ends right now.
    const auto span = [now](int from, int to) {
        return " startTime: " + std::to_string(now + from) + " endTime: " + std::to_string(now + to);
    };
    feed<DseActivityRank>("type: 1");
    EXPECT_EQ(recorded.take(), "");
    feed<DseActivityRank>("type: 1 activity { id: 1" + span(-9, -5) + " } activity { id: 2" + span(5, 9) + " } activity { id: 3" +
                          span(-5, 0) + " listAct {" + span(-5, -4) + " } listAct {" + span(-1, 0) +
                          " } rewardStg { money: 1 } rewardStg { money: 2 } rewardStgScore: 50 rewardLstRank: [1, 3] }");
    EXPECT_EQ(recorded.take(), "activityListGetRefresh");
    ASSERT_EQ(events->eventList.size(), 3u);
    const ActivityEventObj& running = *events->eventList[0];
    // The running event comes first, then the coming one, then the ended one.
    EXPECT_EQ(running.id + events->eventList[1]->id + events->eventList[2]->id, "321");
    EXPECT_EQ(running.getRewardOne()->count(), 1u) << "the second reward has no threshold";
    EXPECT_EQ(running.rewardRank, "1|3|");
    // The second listAct, from -1 to 0, is the current one; levels count from 1.
    EXPECT_EQ(running.getCurrentLevelActivity(), 2);

    // Two activities arrive but one notification follows, with 9 attached; the score of event 2 is
    // stored all the same.
    feed<DseActivityRank>("type: 2 activity { id: 2 score: 7 } activity { id: 9 }");
    EXPECT_EQ(recorded.take(), "activityDetailInfoRefresh9");
    EXPECT_EQ(events->getEventObjFromArray("2")->score, 7);
    // 5000000000 does not fit into 32 bits, so the id must stay in a wider type on its way into
    // the ranking data.
    feed<DseActivityRank>("type: 3 back { id: 2 } actHistory { lst { rewardtime: 5 rankLst { id: 5000000000 rank: 1 } } }");
    EXPECT_EQ(show(events->getEventObjFromArray("2")->getRankLstData()), "[[{time=5} {id=5000000000 score=0 rank=1 name= abbr=}]]");
    const std::size_t known = events->eventList.size();
    feed<DseActivityRank>("type: 3 back { id: 77 } actHistory { lst { rewardtime: 5 } }");
    EXPECT_EQ(events->eventList.size(), known) << "past rankings of an event that has left the list add no row without a name";
}

TEST_F(QuestAnswers, TheFirstDaysGoalsPay) {
    useTable("threedays", R"(<row id="1" dialog="0" rewardshow="gold"/><row id="2" dialog="0" rewardshow="gold"/>)");
    RecordedNotifications recorded{"msg_activity_lastwishes_update", "msg_activity_lastwishes_get_reward"};
    ActivityController* events = ActivityController::getInstance();
    data->playerInfo.gold = 1;
    // With ret 0 the reward is just information and the gold stays at 1. Goal 1 is finished, which
    // makes one claimable.
    feed<DseActivityThreeDays>("ret: 0 id: 1 reward { money: 5 } threeDays { id: 1 endTM: 70 finished: true } threeDays { id: 2 }");
    EXPECT_EQ(recorded.take(), "msg_activity_lastwishes_update");
    EXPECT_EQ(events->lastWishEndTime, 70);
    EXPECT_EQ(events->lastWishClaimable, 1);
    EXPECT_EQ(data->playerInfo.gold, 1);
    // ret 1 pays, 1 + 5 = 6. The answer lists no goals any more, which closes the event.
    feed<DseActivityThreeDays>("ret: 1 id: 1 reward { money: 5 }");
    EXPECT_EQ(data->playerInfo.gold, 6);
    EXPECT_FALSE(events->lastWishOpen);
    EXPECT_EQ(recorded.take(), "msg_activity_lastwishes_update msg_activity_lastwishes_get_reward");
}

TEST_F(QuestAnswers, RankingsReplaceOneAnother) {
    // An empty rank still makes a row. For type 0 the score is the fight power; for type 1 below
    // it goes to armyKill instead.
    feed<DseSimpleRank>("type: 0 selfRank: 4 rank { score: 70 aln { id: 5 name: 'N' } } rank {}");
    ASSERT_EQ(data->allianceRankList.size(), 2u);
    EXPECT_EQ(data->allianceRankList[0]->fightPower, 70u);
    feed<DseSimpleRank>("type: 1 rank { score: 60 aln { id: 5 } }");
    ASSERT_EQ(data->allianceRankList.size(), 1u);
    EXPECT_EQ(data->allianceRankList[0]->fightPower, 0u);
    EXPECT_EQ(data->allianceRankList[0]->armyKill, 60u);
    EXPECT_EQ(data->selfAllianceRank, 0);
    feed<DseSimpleRank>("type: 5 selfRank: 2 rank { score: 9 user { nickName: 'Ann' } }");
    // Type 6 must leave the player list alone, or its two empty rows would replace Ann.
    feed<DseSimpleRank>("type: 6 rank {} rank {}");
    ASSERT_EQ(data->playerRankList.size(), 1u);
    EXPECT_EQ(data->playerRankList[0]->name, "Ann");
    EXPECT_EQ(data->playerRankList[0]->level, 9);
}

TEST_F(QuestAnswers, OffersAndSupportAnswersAreStored) {
    feed<DsePayPush>("pay { id: 3 gold: 50 } id: 3");
    feed<DsePayPush>("id: 4");
    EXPECT_EQ(data->exchangeItems.size(), 1u) << "an empty list does not replace the offers";
    EXPECT_EQ(data->popupId, "3");

    RecordedNotifications recorded{"msg_get_gm_maillist_back", "msg_get_gm_mailsend_back", "msg_get_gm_mailread_back"};
    // The entry from 1 becomes the question, and the last entry from 2 the answer, so 'A' wins
    // over 'old'.
    feed<DseGMMail>(
        "ret: 1 back { type: 1 } list { id: 7 title: 'T' state: 1 chat { from: 1 time: 5 content: 'Q' } "
        "chat { from: 2 content: 'old' } chat { from: 2 content: 'A' } }");
    EXPECT_EQ(recorded.take(), "msg_get_gm_maillist_back[{id=7 new=1 state=1 title=T question=Q time=5 answer=A}]");
    feed<DseGMMail>("ret: 1 back { type: 3 id: 17 }");
    // With ret 0 these two answers announce nothing, so the read answer is alone in the record.
    feed<DseGMMail>("ret: 0 back { type: 1 }");
    feed<DseGMMail>("ret: 0 back { type: 2 }");
    EXPECT_EQ(recorded.take(), "msg_get_gm_mailread_back{id=17}");
}

}
}
