/*
 * Converts answers about ranked events and about the goals of the first days into dictionaries,
 * stores them through the events controller and then notifies the screens. For ranked events, the
 * answer's type selects the list, the details or the history, and the first two share
 * parseActivityMsg. For the goals, the return code decides whether the goals are stored, an error
 * is shown or a reward is granted. Storing comes before notifying throughout, since screens may
 * read the controller as soon as they are told.
 */
#include "Classes/receive/events/ActivityReceives.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/net/DataManager.h"
#include "Classes/net/operations.h"
#include "Classes/receive/ReceiveUtil.h"
#include "Classes/receive/quests/TaskReceive.h"
#include "DseActivityRank.pb.h"
#include "DseActivityThreeDays.pb.h"

namespace game {

static ReplyEntry<DseActivityRank> s_events(&ActivityRankReceive::handleResponse);
// The return code of an answer that grants a reward. Lower codes bring goals without a reward;
// higher ones are refusals.
static constexpr int rewardGranted = 1;
static ReplyEntry<DseActivityThreeDays> s_firstDays(&ActivityThreeDaysReceive::handleResponse, GrantedBy{rewardGranted});

// Events with points and rankings

namespace {
void parsePlace(const ExRankData& place, Dictionary* row) {
    fill(row, {{"id", place.id()},
               {"score", place.score()},
               {"rank", place.rank()},
               {"name", place.user().nickname()},
               {"abbr", place.aln().abbrname()}});
}

void parseReward(const ExReward& reward, Dictionary* row) {
    Array* list = Array::create();
    ReceiveUtil::parseRewardInfo(reward, list);
    fill(row, {{"reward", list}});
}

Array* stagesOf(const ExActivity& event) {
    Array* stages = Array::create();
    // Rewards and scores arrive in two parallel lists. Stopping at the shorter one keeps both
    // indexes valid: 4 rewards with 3 scores give 3 stages.
    for (int i = 0; i < std::min(event.rewardstg_size(), event.rewardstgscore_size()); ++i) {
        Dictionary* stage = rowOf({{"score", event.rewardstgscore(i)}});
        parseReward(event.rewardstg(i), stage);
        stages->addObject(stage);
    }
    return stages;
}

/// Returns one list for each previous run of the event: a row with the run's end time, then the ranking.
Array* historyOf(const ExActHistory& history) {
    Array* runs = Array::create();
    for (const ExActHistoryOne& run : history.lst()) {
        Array* places = listOf(run.ranklst(), &parsePlace);
        // Row 0 is not a place, so readers must start the ranking at row 1: a run with 10 places
        // gives 11 rows.
        places->insertObject(rowOf({{"time", run.rewardtime()}}), 0);
        runs->addObject(places);
    }
    return runs;
}
}

// Calls itself for the events nested in "listAct", so a nested event gets the same keys as its
// parent. The recursion ends at events whose own list is empty.
void ActivityRankReceive::parseActivityMsg(const ExActivity& event, Dictionary* row) {
    if (!row) return;
    std::string lastPlaces;
    // Each place is followed by a separator, also the last one: 1, 3 and 10 become "1|3|10|". No
    // places give an empty string.
    for (const int place : event.rewardlstrank()) lastPlaces += std::to_string(place) + "|";
    fill(row, {{"id", event.id()},
               {"panelType", event.typepanel()},
               {"scorePanel", event.typescore()},
               {"rank", event.rank()},
               {"score", event.score()},
               {"startTime", event.starttime()},
               {"endTime", event.endtime()},
               {"name", event.name()},
               {"loopNum", event.opennum()},
               {"reward", stagesOf(event)},
               {"rewardLst", listOf(event.rewardlst(), &parseReward)},
               {"rewardRank", lastPlaces},
               {"rankLst", listOf(event.ranklst(), &parsePlace)},
               {"listAct", listOf(event.listact(), &parseActivityMsg)}});
    const std::pair<const char*, const std::string&> pictures[] = {
        {"actIcon", event.icon()}, {"actPopImage", event.image()}, {"actBgPic", event.pic()}};
    // Omit missing images, so that the event uses its default image.
    for (const auto& [key, picture] : pictures)
        if (!picture.empty()) fill(row, {{key, picture}});
}

void ActivityRankReceive::handleResponse(const DseActivityRank& reply) {
    // An answer has one type, so at most one of these handlers runs. Any other type is ignored.
    if (reply.type() == op::events::List) handleActivityRankList(reply);
    if (reply.type() == op::events::Details) handleActivityRankDetail(reply);
    if (reply.type() == op::events::History) handleActivityGeneralReward(reply);
}

void ActivityRankReceive::handleActivityRankList(const DseActivityRank& reply) {
    // An answer without events leaves the known list unchanged and sends no notification.
    if (!reply.activity_size()) return;
    events()->paraseEventObj(listOf(reply.activity(), &parseActivityMsg));
    ReceiveUtil::tell("activityListGetRefresh");
}

void ActivityRankReceive::handleActivityRankDetail(const DseActivityRank& reply) {
    if (!reply.activity_size()) return;
    events()->addEventObjToArray(listOf(reply.activity(), &parseActivityMsg));
    // The notification carries one id as text, that of the last event in the answer. The check
    // above ensures that there is a last event.
    ReceiveUtil::tell("activityDetailInfoRefresh", String::create(std::to_string(reply.activity().rbegin()->id())));
}

void ActivityRankReceive::handleActivityGeneralReward(const DseActivityRank& reply) {
    // The event may have left the list since its page was opened. Do not add it again: the answer contains neither its name nor its times.
    if (events()->getEventObjFromArray(std::to_string(reply.back().id())))
        events()->addEventObjToArray(arrayOf({rowOf({{"id", reply.back().id()}, {"rankLstData", historyOf(reply.acthistory())}})}));
    // Sent even if the event has left the list and nothing was stored.
    ReceiveUtil::tell("activityHistoryDataGet");
}

// Goals of a new player's first days

void ActivityThreeDaysReceive::parseGoal(const ExThreeDays& goal, Dictionary* row) {
    fill(row,
         {{"id", goal.id()}, {"finish", goal.finished()}, {"progress", goal.progress()}, {"aim", goal.aim()}, {"receive", goal.receive()}});
}

void ActivityThreeDaysReceive::takeGoals(const DseActivityThreeDays& news) {
    // Without goals, the state contains just "open" as false. Otherwise the end time of the first
    // goal serves for the whole set.
    Dictionary* state = rowOf({{"open", news.threedays_size() > 0}});
    if (news.threedays_size()) fill(state, {{"endtime", news.threedays(0).endtm()}, {"quest", listOf(news.threedays(), &parseGoal)}});
    events()->UpdateLastWishesData(state);
    ReceiveUtil::tell("msg_activity_lastwishes_update");
}

void ActivityThreeDaysReceive::handleResponse(const DseActivityThreeDays& reply, int) {
    // With code 0 the goals are taken and nothing else happens. With 1 the goals are taken and the
    // reward follows. With 2 or more an error is shown, and the goals are taken if the answer has
    // them.
    const bool isRefused = reply.ret() > rewardGranted;
    if (isRefused) ReceiveUtil::showErrorMsg("ActivityThreeDaysReceive", 0, reply.ret());
    // A refusal may lack the goals. Keep the known ones then.
    if (!isRefused || reply.threedays_size()) takeGoals(reply);
    if (reply.ret() != rewardGranted) return;
    // Reached only with a granted reward. The goals are already updated here, so the last
    // notification finds both the new goals and the reward in place.
    TaskReceive::grant(reply.reward());
    quests()->getRewardSuccessHandle(std::to_string(reply.id()));
    ReceiveUtil::tell("msg_activity_lastwishes_get_reward");
}

}
