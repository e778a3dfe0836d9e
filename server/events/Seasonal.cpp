// Christmas, April Fool's Day and the port's gifts. The Christmas events are always on: the sock exchange on even days, snowballs
// on odd ones.
#include "Classes/model/store/ItemIds.h"
#include "server/events/Seasonal.pb.h"

#include "engine/base/Dictionary.h"
#include "server/Commands.h"
#include "server/Constants.h"
#include "server/JsonObject.h"
#include "server/Session.h"
#include "server/worldTime.h"

namespace server {

namespace {
using engine::Dictionary;

// Answers requests about the daily gifts, the exchange of socks and bells, snowballs, sign-ins,
// cargo and the chests for time online. Handlers get the player's progress from stateOf, which
// starts it afresh when the day has changed, so a counter must not be read or changed by another
// way. A handler that gives something first checks the request, then records the progress, then
// pays. Gifts built by the giftOf functions go through rewardList, which only describes them for a
// listing but also pays them when it is given the player. The table at the end ties command names
// to handlers.
constexpr int loginDays = 14, levels = 5;
// An id below firstItemId is a resource code and any other is an item id; rewardList tells the two
// apart by this limit alone.
constexpr int wood = 0, food = 1, gold = 5, itemType = 7, firstItemId = 1000, firstSpeedUp = 200201;
constexpr int throwsOfDay = 20, throwWood = 500, throwGold = 30, ballGold = 10, ballsOfGoldThrow = 3;
constexpr int signInDays = 7, cargoSeconds = 600;
constexpr int notNow = 101334, cargoNotHere = 111094, lackOfItems = 220173, lackOfResources = 220172;

/// The contents of a gift. Each pair has a resource code or an item id, and the amount.
using Gift = std::vector<std::pair<int, int>>;

// Odd days give wood and even days give food. Day 5, for example, gives 30 socks, 5000 wood and
// one item 200203, since 5 % 3 is 2.
Gift giftOfDay(int day) { return {{game::itemIds::socks, 30}, {day % 2 ? wood : food, 1000 * day}, {firstSpeedUp + day % 3, 1}}; }
// The order of the pairs matters: giftOfChest cuts the list after the second one to leave out the
// gold. Level 5 gives 5 of item 200203, 10000 food and 25 gold.
Gift giftOfLevel(int level) { return {{firstSpeedUp + level % 3, level}, {food, 2000 * level}, {gold, 5 * level}}; }
// All five levels cost 10 + 20 + 30 + 40 + 50 = 150 pieces. The 30 socks of one daily gift pay for
// the first two.
int priceOfLevel(int level) { return 10 * level; }

// The result is in seconds, so callers that need milliseconds multiply by 1000. 0 means the start
// of today and 1 the coming midnight. The cast comes before the multiplication, so that the
// product is computed in 64 bits.
std::int64_t midnight(int daysAhead = 1) { return static_cast<std::int64_t>(worldDay() + daysAhead) * day; }

// Returns the stored state itself, so changes made through the reference are kept. On the first
// call of a new day it is replaced by a fresh one, which holds only what is copied here; a new
// field that must outlast the day has to be added to the copies.
kept::Seasonal& stateOf(Session& session) {
    kept::Seasonal& state = session.player().of<kept::Seasonal>();
    if (state.day() == worldDay()) return state;
    kept::Seasonal fresh;
    fresh.set_daystaken(state.daystaken());
    fresh.set_lastdaytaken(state.lastdaytaken());
    // The sign-ins run in rounds of seven. A count of 7 stays visible for the rest of its day and
    // becomes 0 on the next, while 3 stays 3. Missed days don't set it back.
    fresh.set_signins(state.signins() % signInDays);
    fresh.set_cargotime(state.cargotime());
    fresh.set_day(worldDay());
    // The time online is counted from this moment, so the chests start again each day.
    fresh.set_onlinesince(worldTime());
    // Assign to the stored object and return it. A reference to `fresh` would be dangling after
    // the return.
    return state = fresh;
}

/// Returns the gift as a JSON list of rewards. If `player` is given, adds it to his belongings, and the list also has his new
/// totals.
JsonList rewardList(const Gift& gift, PlayerState* player = nullptr) {
    // With a player, each call pays the gift again, so a handler must call this once for each gift
    // it grants.
    JsonList rewards;
    for (const auto& [id, amount] : gift) {
        if (id >= firstItemId) {
            // The key of the item id differs too: "itemId" in a granted reward, "id" in a listing.
            JsonObject item{{player ? "itemId" : "id", id}, {"num", amount}};
            if (player) item.add("count", player->items[id] += amount);
            rewards.add(JsonObject{{"type", itemType}, {"value", item}});
        } else {
            JsonObject resource{{"type", id}, {"value", amount}};
            // Gold has a field of its own, while the other resources are found by their code. Both
            // branches give a reference, so the addition changes the player's own total, and its
            // result is what the list shows.
            if (player) resource.add("total", (id == gold ? player->gold : player->resources[id]) += amount);
            rewards.add(resource);
        }
    }
    return rewards;
}

// Christmas

std::string phases(Session&, Dictionary*) {
    // On an odd day the snowballs start at 0, the midnight just past, and on an even day at 2. On
    // day 101 the socks end and the snowballs start at the beginning of day 101; on day 100 both
    // times are the beginning of day 102.
    const int snowStart = worldDay() % 2 ? 0 : 2;
    // All times are relative to today and in milliseconds, so the answer changes from day to day.
    const auto at = [](const char* key, int daysAhead) { return JsonObject::Member{key, midnight(daysAhead) * 1000}; };
    return JsonObject{at("entireStartPreviewTime", -3),
                      at("checkInStartTime", -2),
                      at("sockStartTime", -2),
                      at("sockEndTime", snowStart),
                      at("snowBallStartPreviewTime", snowStart - 1),
                      at("snowBallStartTime", snowStart),
                      at("snowBallEndTime", 12),
                      at("entireEndPreviewTime", 11),
                      at("checkInEndTime", 12)};
}

std::string listDays(Session& session, Dictionary*) {
    JsonList days;
    for (int day = 1; day <= loginDays; ++day) days.add(JsonObject{{"day", day}, {"reward", rewardList(giftOfDay(day))}});
    const kept::Seasonal& state = stateOf(session);
    // "isValid" is true when today's gift has already been taken, not when it is available.
    return JsonObject{{"currentDay", state.daystaken()}, {"isValid", state.lastdaytaken() == worldDay()}, {"loginReward", days}};
}

std::string takeDay(Session& session, Dictionary*) {
    kept::Seasonal& state = stateOf(session);
    // The number of gifts taken counts, not the date: a missed day only delays the rest. As
    // stateOf carries both fields over, the series ends for good after 14 gifts.
    if (state.lastdaytaken() == worldDay() || state.daystaken() >= loginDays) return Command::refusal(notNow);
    state.set_lastdaytaken(worldDay());
    // Count first, because the gift belongs to the new number. A player with 4 gifts taken gets
    // the gift of day 5.
    state.set_daystaken(state.daystaken() + 1);
    return JsonObject{{"day", state.daystaken()}, {"reward", rewardList(giftOfDay(state.daystaken()), &session.player())}};
}

// Exchanging collected socks or bells for gifts

JsonObject exchangeRows(int reached, std::int64_t refreshTime) {
    // `reached` is the last level exchanged today. The rows are the same for socks and bells; only
    // the level and the time differ.
    JsonList rows;
    for (int level = 1; level <= levels; ++level)
        rows.add(JsonObject{{"level", level}, {"needNum", priceOfLevel(level)}, {"reward", rewardList(giftOfLevel(level))}});
    return {{"level", reached}, {"refreshTime", refreshTime}, {"rewards", rows}};
}

std::string listSocks(Session& session, Dictionary*) {
    return JsonObject{{"sock", exchangeRows(stateOf(session).sockslevel(), midnight() * 1000)}};
}

std::string listBells(Session& session, Dictionary*) {
    // The refresh time is in seconds here, but in milliseconds in listSocks.
    return JsonObject{{"activity", exchangeRows(stateOf(session).aprillevel(), midnight())}};
}

// Serves both kinds of exchange; `itemId` decides which item is paid and which level counter goes
// up.
std::string exchange(Session& session, Dictionary* params, int itemId) {
    kept::Seasonal& state = stateOf(session);
    PlayerState& player = session.player();
    // Levels can only be taken in order, each once a day. With level 2 reached, only 3 is
    // accepted. This check also keeps the level between 1 and 5 before a price or a gift is
    // computed from it.
    const int level = params->intForKey("level");
    if (level != (itemId == game::itemIds::socks ? state.sockslevel() : state.aprillevel()) + 1 || level > levels)
        return Command::refusal(notNow);
    if (player.items[itemId] < priceOfLevel(level)) return Command::refusal(lackOfItems);
    // Take the price only after both checks, so that a refusal leaves the items untouched.
    const int left = player.items[itemId] -= priceOfLevel(level);
    Gift gift = giftOfLevel(level);
    if (itemId == game::itemIds::socks) {
        state.set_sockslevel(level);
        return JsonObject{{"level", level}, {"reward", rewardList(gift, &player)}};
    }
    state.set_aprillevel(level);
    return JsonObject{{"level", level}, {"num", left}, {"reward", rewardList({gift.front()}, &player)}};
}

// Snowballs

int gainOf(int balls) { return std::array{10, 20, 30, 50, 100}[balls - 1]; }

// Also serves as the answer of throwBall and buyBall, so the client gets the new totals after each
// action. They leave out the parameters, which aren't used.
std::string snowState(Session& session, Dictionary* = nullptr) {
    const kept::Seasonal& state = stateOf(session);
    JsonList gains;
    for (int i = 0; i < levels; ++i) gains.add(gainOf(state.balls()));
    return JsonObject{{"snowBall", JsonObject{{"curLevel", state.balls()}, {"todayThrowCount", state.throws()}}},
                      {"maxThrowCount", throwsOfDay},
                      {"refreshTime", midnight() * 1000},
                      {"goldCostRecover", ballGold},
                      {"goldCostThrow", throwGold},
                      {"goldThrowMultiply", ballsOfGoldThrow},
                      {"resourceType", wood},
                      {"resourceNum", throwWood},
                      {"free", 0},
                      {"remainGold", session.player().gold},
                      {"resource", JsonObject{{"wood", session.player().resources[wood]}}},
                      {"expArr", gains}};
}

std::string throwBall(Session& session, Dictionary* params) {
    kept::Seasonal& state = stateOf(session);
    const bool withGold = params->intForKey("gold") == 1;
    // A reference, not a copy: the check and the payment below work on the player's own gold or
    // wood.
    std::int64_t& purse = withGold ? session.player().gold : session.player().resources[wood];
    const int price = withGold ? throwGold : throwWood;
    if (state.throws() >= throwsOfDay) return Command::refusal(notNow);
    if (purse < price) return Command::refusal(lackOfResources);
    purse -= price;
    // Must come before the number of balls goes down, since the experience depends on the balls
    // held at the throw. With 3 balls, a throw for gold gives 30 * 3 = 90, and 2 balls are left.
    session.player().gainExp(gainOf(state.balls()) * (withGold ? ballsOfGoldThrow : 1));
    state.set_throws(state.throws() + 1);
    // The last ball is never used up, so a throw is always possible until the day's limit is
    // reached.
    state.set_balls(std::max(1, state.balls() - 1));
    return snowState(session);
}

std::string buyBall(Session& session, Dictionary*) {
    kept::Seasonal& state = stateOf(session);
    // Five balls are the most. Going from 1 to 5 costs 4 * 10 = 40 gold.
    if (state.balls() >= levels) return Command::refusal(notNow);
    if (session.player().gold < ballGold) return Command::refusal(lackOfResources);
    session.player().gold -= ballGold;
    state.set_balls(state.balls() + 1);
    return snowState(session);
}

// The port

JsonObject onlineTime(const kept::Seasonal& state) { return {{"use", state.onlineused()}, {"online", worldTime() - state.onlinesince()}}; }

Gift giftOfChest(int level) {
    Gift gift = giftOfLevel(level);
    // Drops the gold, the third pair of the level's gift. Chest 2 gives 2 of item 200203 and 4000
    // food.
    gift.resize(2);
    return gift;
}

std::string listChests(Session& session, Dictionary*) {
    JsonObject chests;
    for (int level = 1; level <= levels; ++level) chests.add("rewardID" + std::to_string(level), rewardList(giftOfChest(level)));
    return JsonObject{{"onlineReward", onlineTime(stateOf(session))}, {"xml", chests}};
}

std::string openChest(Session& session, Dictionary* params) {
    kept::Seasonal& state = stateOf(session);
    for (int level = 1; level <= levels; ++level) {
        // The minutes come from chestMinutes below. They must rise from level to level, because
        // the first time above onlineused is taken as the next chest.
        const int minutes = static_cast<int>(constant("online_reward", level)), seconds = minutes * 60;
        if (seconds <= state.onlineused()) continue;
        // Stop at the first unopened chest, even if a later one was asked for, so that none can be
        // skipped. The time runs from the start of the count, not from the last chest: after the 5
        // minute chest, the one for 15 minutes needs 900 seconds in all.
        if (minutes != params->intForKey("online") || worldTime() - state.onlinesince() < seconds) break;
        // Store it before the answer is built, because onlineTime reads it.
        state.set_onlineused(seconds);
        return JsonObject{{"onlineReward", onlineTime(state)}, {"reward", rewardList(giftOfChest(level), &session.player())}};
    }
    return Command::refusal(notNow);
}

// On day 7 the ordinary gift is one item 200202 and 7000 food, and the VIP gift two of the item
// and 35 gold.
Gift giftOfSignIn(int day, bool vip) { return {{firstSpeedUp + day % 3, vip ? 2 : 1}, {vip ? gold : food, (vip ? 5 : 1000) * day}}; }

std::string listSignIns(Session& session, Dictionary*) {
    JsonList days;
    for (int day = 1; day <= signInDays; ++day)
        days.add(JsonObject{{"day", day},
                            {"showDay", day},
                            {"reward", rewardList(giftOfSignIn(day, false))},
                            {"vipReward", rewardList(giftOfSignIn(day, true))}});
    const kept::Seasonal& state = stateOf(session);
    // As in listDays, the two "valid" flags say that the gift has been taken today.
    return JsonObject{
        {"currentDay", state.signins()}, {"isValid", state.issignedin()}, {"isVipValid", state.isvipsignedin()}, {"loginReward", days}};
}

/// Gives the gift for signing in, or the additional one for VIPs. The first of the two that is taken counts as the day's sign-in.
std::string signIn(Session& session, Dictionary* params) {
    kept::Seasonal& state = stateOf(session);
    const bool vip = params->boolForKey("vip");
    if (vip ? state.isvipsignedin() : state.issignedin()) return Command::refusal(notNow);
    // Must run before either flag is set, or the day would never be counted. If a player with 2
    // sign-ins takes both gifts, the count goes to 3 once and both are gifts of day 3.
    if (!state.issignedin() && !state.isvipsignedin()) state.set_signins(state.signins() + 1);
    vip ? state.set_isvipsignedin(true) : state.set_issignedin(true);
    return JsonObject{{"day", state.signins()}, {"reward", rewardList(giftOfSignIn(state.signins(), vip), &session.player())}};
}

std::string unloadCargo(Session& session, Dictionary*) {
    kept::Seasonal& state = stateOf(session);
    if (worldTime() < state.cargotime()) return Command::refusal(cargoNotHere);
    // The next cargo comes 600 seconds after this one is unloaded, however long it has waited.
    // stateOf carries the time over midnight.
    state.set_cargotime(worldTime() + cargoSeconds);
    // The item is given here, by the increment inside the list, and the answer has the new total.
    const JsonObject goods{{"itemId", firstSpeedUp}, {"count", ++session.player().items[firstSpeedUp]}};
    return JsonObject{{"cargo", JsonObject{{"rewardTime", state.cargotime() * 1000}}}, {"reward", JsonObject{{"goods", JsonList{goods}}}}};
}

const Constants chestMinutes("online_reward", {"1", "5", "15", "30", "60"});
// The exchange commands need lambdas, because the shared handler takes the item id as a third
// argument.
const Command commands[] = {
    {"christmas.tree", phases},
    {"login14.info", listDays},
    {"login14.checkin", takeDay},
    {"christmas.exchange.init", listSocks},
    {"christmas.exchange", [](Session& session, Dictionary* params) { return exchange(session, params, game::itemIds::socks); }},
    {"activity.exchange.info", listBells},
    {"activity.exchange.reward",
     [](Session& session, Dictionary* params) { return exchange(session, params, game::itemIds::jestersBell); }},
    {"snowball.get", snowState},
    {"snowball.throw", throwBall},
    {"snowball.buy", buyBall},
    {"signIn.info", listSignIns},
    {"signIn.reward", signIn},
    {"cargo.reward", unloadCargo},
    {"online.info", listChests},
    {"online.reward", openChest}};
}

}
