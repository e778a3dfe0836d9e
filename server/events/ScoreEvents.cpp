// Score events. The events of the table "activity" take turns; each lasts three days, with one phase a day. Clients are sent the
// last, the present and the next one. Players earn points by gaining power, and are rewarded by mail for reaching stages and
// places.
#include <algorithm>

#include "Classes/net/operations.h"
#include "DceActivityRank.pb.h"
#include "DseActivityRank.pb.h"
#include "ExMailData.pb.h"
#include "server/Answers.h"
#include "server/Constants.h"
#include "server/Downloads.h"
#include "server/Hooks.h"
#include "server/Neighbours.h"
#include "server/Refusal.h"
#include "server/Session.h"
#include "server/Tables.h"
#include "server/addItem.h"
#include "server/alliance/Alliances.h"
#include "server/events/Events.pb.h"
#include "server/events/Power.h"
#include "server/mail/Mail.h"
#include "server/troops/Troops.h"
#include "server/world/Land.h"
#include "server/world/OwnCity.h"
#include "server/worldTime.h"

namespace server {

namespace {
constexpr int phases = 3, listed = 20, pastRuns = 3, scorePanel = 1;
constexpr int firstPhaseName = 260221;
constexpr int stageMailText = 260205, phaseMailText = 260206, runMailText = 260209;
/// Mail subtype whose text has two arguments, a text id and a number.
constexpr int withArguments = 5;
constexpr const char* phaseIcons[phases] = {"huodong_icon_jianzao", "huodong_icon_troops", "huodong_icon_science"};
constexpr int lastPlaces[] = {1, 2, 3, 10, 20, 50, 100};

struct Stage {
    int score, count;
    /// The rewards in the phases.
    int items[phases];
};
constexpr Stage stages[] = {{500, 2, {200302, 200312, 200321}}, {2000, 2, {200203, 200203, 200203}}, {6000, 1, {200205, 200205, 200205}}};

int eventCount() { return int(tables::rows("activity").size()); }

/// Returns the id of the event that takes place in this run. Runs are periods of three days, numbered from 1970 on.
int eventOf(int run) { return std::next(tables::rows("activity").begin(), run % eventCount())->first; }

/// Returns a mail whose title is the name of the event on this day.
ExMail mailOf(int onDay, int textId) { return noticeOf(int(tables::row("activity", eventOf(onDay / phases)).number("name")), textId); }

// Points

/// Returns the power that counts for points. Soldiers and traps count from the end of their job, even if the player collects them on a
/// later day. Wounded soldiers are included, so that healing brings no points.
std::int64_t countedPower(const PlayerState& player, const std::string& kind) {
    double power = 0;
    const auto add = [&](int id, int count) { power += tables::row("arms", id).real("power") * (count + countUncollected(player, id)); };
    if (kind == "army")
        for (const auto& [id, each] : player.army) add(id, each.free() + each.march() + each.hurt() + each.cure());
    else if (kind == "traps")
        for (const auto& [id, each] : player.traps) add(id, each.count());
    else
        return powerOf(player, kind);
    return std::int64_t(power);
}

/// Adds points for power that the player has gained since the last call, if today's phase counts this kind of power. Losses take no points
/// away, and regaining lost power counts like any other gain.
void countPoints(Session& session) {
    kept::ScoreEvents& state = session.player().of<kept::ScoreEvents>();
    google::protobuf::Map<std::string, std::int64_t> present;
    std::int64_t earned = 0;
    for (const auto& [id, rule] : tables::rows("activity_score")) {
        const std::string kind = rule.text("power");
        if (!present.count(kind)) present[kind] = countedPower(session.player(), kind);
        const auto before = state.power().find(kind);
        if (rule.number("type") == worldDay() % phases + 1 && before != state.power().end())
            earned += rule.number("points") * std::max<std::int64_t>(0, present[kind] - before->second);
    }
    state.mutable_power()->swap(present);
    if (!earned) return;
    kept::PhaseScore& phase = (*state.mutable_phases())[worldDay()];
    phase.set_score(int(phase.score() + earned));
}

/// Returns the points that the player has earned on these days.
int ownPoints(const PlayerState& player, int firstDay, int days) {
    const auto& played = player.of<kept::ScoreEvents>().phases();
    int points = 0;
    for (int each = firstDay; each < firstDay + days; ++each) points += played.count(each) ? played.at(each).score() : 0;
    return points;
}

void payStages(Session& session) {
    if (!ownPoints(session.player(), worldDay(), 1)) return;
    kept::PhaseScore& phase = (*session.player().of<kept::ScoreEvents>().mutable_phases())[worldDay()];
    ExMail mail = mailOf(worldDay(), stageMailText);
    for (int i = phase.paidstages(); i < int(std::size(stages)) && phase.score() >= stages[i].score; ++i) {
        addItem(*mail.mutable_reward(), stages[i].items[worldDay() % phases], stages[i].count);
        phase.set_paidstages(i + 1);
    }
    if (mail.has_reward()) deliverMail(session, mail);
}

void score(Session& session) {
    countPoints(session);
    // Rewards come by mail, which the client cannot receive before it is ready.
    if (session.isReady()) payStages(session);
}

// Rankings

/// Returns a neighbour's points on a day. They are made up, but the same each time for the same neighbour and day.
int pointsOf(const std::string& uid, int day) {
    constexpr int nextDay = 7919, spread = 10000;
    const double share = 1 + 0.01 * double(Land::chance(std::atoi(uid.c_str()) + nextDay * day) % spread);
    return int((12000 + 37 * (day % 50)) / share);
}

/// Fills in the ranking over these days and the player's score, and returns his place; 0 without points.
int rank(Session& session, int firstDay, int days, int& score, google::protobuf::RepeatedPtrField<ExRankData>& list) {
    const PlayerState& player = session.player();
    score = ownPoints(player, firstDay, days);
    std::vector<std::pair<int, std::string>> lords;
    if (score) lords.emplace_back(score, player.uid);
    if (firstDay <= worldDay())
        for (const std::string& uid : neighbours(INT_MAX, kingdomOf(player))) {
            lords.emplace_back(0, uid);
            for (int each = firstDay; each < std::min(firstDay + days, worldDay() + 1); ++each) lords.back().first += pointsOf(uid, each);
        }
    std::stable_sort(lords.begin(), lords.end(), [](const auto& a, const auto& b) { return a.first > b.first; });
    int ownPlace = 0;
    for (int place = 1; place <= int(lords.size()); ++place) {
        const auto& [points, uid] = lords[size_t(place - 1)];
        if (uid == player.uid) ownPlace = place;
        if (place > listed) continue;
        ExRankData& row = *list.Add();
        row.set_rank(place);
        row.set_score(points);
        row.mutable_user()->set_nickname(alliances::lordWithId(session.realm(), uid).nickname());
        if (const kept::Alliance* alliance = alliances::allianceOf(session.realm(), uid))
            alliances::describe(*alliance, *row.mutable_aln());
    }
    return ownPlace;
}

/// Returns the reward for a group of places, given by its index in `lastPlaces`, in a ranking over this many days.
ExReward rewardOfBracket(int bracket, int days) {
    constexpr int goldOfShare = 50, speedUp = 200203;
    const int share = int(std::size(lastPlaces)) - bracket;
    ExReward reward;
    reward.add_money(goldOfShare * days * share);
    addItem(reward, speedUp, share);
    return reward;
}

void payPlace(Session& session, int firstDay, int days) {
    if (!ownPoints(session.player(), firstDay, days)) return;
    google::protobuf::RepeatedPtrField<ExRankData> list;
    int score = 0;
    const int place = rank(session, firstDay, days, score, list);
    if (place > *std::rbegin(lastPlaces)) return;
    const int bracket = int(std::lower_bound(std::begin(lastPlaces), std::end(lastPlaces), place) - std::begin(lastPlaces));
    const bool isOfRun = days == phases;
    ExMail mail = mailOf(firstDay, isOfRun ? runMailText : phaseMailText);
    mail.set_subtype(withArguments);
    mail.add_msg_args(isOfRun ? mail.titleid() : firstPhaseName + firstDay % phases);
    mail.add_msg_args(place);
    *mail.mutable_reward() = rewardOfBracket(bracket, days);
    deliverMail(session, mail);
}

void endPhase(Session& session) {
    countPoints(session);
    payStages(session);
    payPlace(session, worldDay(), 1);
    if (worldDay() % phases == phases - 1) payPlace(session, worldDay() - phases + 1, phases);
}

// Replies and pushes

void describeDays(Session& session, int firstDay, int days, ExActivity& event) {
    event.set_starttime(firstDay * day);
    event.set_endtime((firstDay + days) * day - 1);
    int score = 0;
    event.set_rank(rank(session, firstDay, days, score, *event.mutable_ranklst()));
    event.set_score(score);
    for (int bracket = 0; bracket < int(std::size(lastPlaces)); ++bracket) {
        event.add_rewardlstrank(lastPlaces[bracket]);
        *event.add_rewardlst() = rewardOfBracket(bracket, days);
    }
}

void describeRun(Session& session, int run, ExActivity& event) {
    const Row& row = tables::row("activity", eventOf(run));
    event.set_id(eventOf(run));
    event.set_name(int(row.number("name")));
    event.set_typepanel(scorePanel);
    event.set_pic(row.text("background"));
    describeDays(session, run * phases, phases, event);
    for (int i = 0; i < phases; ++i) {
        ExActivity& phase = *event.add_listact();
        phase.set_id(eventOf(run) * 10 + i);
        phase.set_name(firstPhaseName + i);
        phase.set_typescore(i + 1);
        phase.set_icon(phaseIcons[i]);
        describeDays(session, run * phases + i, 1, phase);
        for (const Stage& stage : stages) {
            phase.add_rewardstgscore(stage.score);
            addItem(*phase.add_rewardstg(), stage.items[i], stage.count);
        }
    }
}

void describeHistory(Session& session, int run, ExActHistory& history) {
    for (int ago = pastRuns; ago > 0; --ago) {
        const int firstDay = (run - ago * eventCount()) * phases;
        ExActHistoryOne& past = *history.add_lst();
        past.set_rewardtime((firstDay + phases) * day);
        int score = 0;
        rank(session, firstDay, phases, score, *past.mutable_ranklst());
    }
}

/// Describes the sample event whose panel is drawn by the downloaded script package.
void describeFeast(ExActivity& event) {
    constexpr int id = 57900, name = 260216, scriptPanel = 6;
    event.set_id(id);
    event.set_name(name);
    event.set_typepanel(scriptPanel);
    event.set_starttime(worldDay() * day);
    event.set_endtime((worldDay() + phases) * day);
}

/// Pushes the sample event after log-in, because scripts need it before the player has opened the hall of events.
void announceFeast(Session& session) {
    if (!downloads::areOffered()) return;
    DseActivityRank push;
    push.set_type(op::events::List);
    describeFeast(*push.add_activity());
    session.pushAfter(push);
}

int tellEvents(Session& session, const DceActivityRank& request, DseActivityRank& reply) {
    countPoints(session);
    *reply.mutable_back() = request;
    const int present = worldDay() / phases;
    for (int run = present - 1; run <= present + 1; ++run) {
        if (request.type() != op::events::List && request.id() != eventOf(run)) continue;
        if (request.type() == op::events::History)
            describeHistory(session, run, *reply.mutable_acthistory());
        else
            describeRun(session, run, *reply.add_activity());
    }
    if (request.type() == op::events::List && downloads::areOffered()) describeFeast(*reply.add_activity());
    return Granted;
}

const Operations<DceActivityRank, DseActivityRank> events({op::events::List, op::events::Details, op::events::History}, tellEvents);
const OnReady announcing(announceFeast);
const OnDayEnd ending(endPhase);
const OnChange scoring(score);
const Constants hallButton("func_switch", 1, "1");
}

}
