// Requests that change the lord, and the pushes that complete the client's state after log-in.
#include "Classes/model/pictureNames.h"
#include "Classes/model/rules/limits.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/net/operations.h"
#include "DceGetUserInfo.pb.h"
#include "DcePlayerModify.pb.h"
#include "DseBagItemLst.pb.h"
#include "DseChatReord.pb.h"
#include "DseGetUserInfo.pb.h"
#include "DsePlayerModify.pb.h"
#include "DsePlayerPush.pb.h"
#include "DseTaskPush.pb.h"
#include "engine/base/Utf8.h"
#include "server/Answers.h"
#include "server/Neighbours.h"
#include "server/Session.h"
#include "server/Tables.h"
#include "server/alliance/Alliances.h"
#include "server/chat/Chat.h"
#include "server/city/City.h"
#include "server/quests/Quests.h"
#include "server/world/OwnCity.h"
#include "server/world/World.pb.h"
#include "server/worldTime.h"

namespace server {

namespace {
// Counts letters rather than bytes for the limits. The length test must come first, and the lower
// limit must be at least 1, because `front` and `back` are undefined on an empty string.
bool fits(const std::string& name) {
    const size_t letters = engine::utf8::length(name);
    return letters >= rules::shortestLordName && letters <= rules::longestLordName && name.front() != ' ' && name.back() != ' ';
}

/// Removes the item from the player's bag, or deducts its price in gold if he has none.
Refusal takeOrBuy(PlayerState& player, int item) {
    City city(player);
    // A refusal that tests as false means success, so this branch is the one where the item was
    // taken.
    if (!city.takeItem(item)) return Granted;
    const std::int64_t price = tables::row("goods", item).number("price");
    // The request's own gold figure isn't used here: the table's price serves for both arguments.
    return city.payGold(price, price);
}

// Both checks on the name come before the payment, so a refused name costs neither item nor gold.
int rename(const Realm& realm, PlayerState& player, const DcePlayerModify& request, DsePlayerModify& reply) {
    if (!fits(request.nickname())) return NameUnfit;
    if (!alliances::uidOfLordNamed(realm, request.nickname()).empty()) return NameTaken;
    if (const Refusal refusal = takeOrBuy(player, game::itemIds::rename)) return refusal;
    player.name = request.nickname();
    // Each march holds its own copy of the lord's nickname, which would otherwise keep the old
    // name. The uid is compared so that marches of other lords in the list stay as they are.
    for (kept::March& march : *player.of<kept::Marches>().mutable_march())
        if (march.wire().user().userid() == player.uid) march.mutable_wire()->mutable_user()->set_nickname(player.name);
    ++player.nameChanges;
    reply.set_nickname(player.name);
    return Granted;
}

// Valid portraits run from 0 to `portraitCount` - 1. A portrait that the player owns is free to
// choose again; another one is paid for first and enters `ownedPortraits` only when the payment
// succeeds.
int changePortrait(PlayerState& player, const DcePlayerModify& request, DsePlayerModify& reply) {
    if (request.pic() < 0 || request.pic() >= game::portraitCount) return NotNow;
    if (!player.ownedPortraits.count(request.pic())) {
        if (const Refusal refusal = takeOrBuy(player, game::itemIds::portrait)) return refusal;
    }
    player.ownedPortraits.insert(request.pic());
    player.pic = request.pic();
    reply.set_pic(player.pic);
    return Granted;
}

// Gives the reward of one level per request. `rewardedLevel` is the next level to be rewarded, and
// must stay below the player's level: at level 5 with `rewardedLevel` 3, two requests give the
// rewards of levels 3 and 4, and a third is refused.
int takeLevelReward(PlayerState& player, DsePlayerModify& reply) {
    if (player.rewardedLevel >= player.level) return NotNow;
    for (const std::string& item : split(rowOfLevel(player.rewardedLevel).text("level_item"), '|')) {
        const int id = std::atoi(item.c_str());
        // Each entry in the list is worth one item, so an id that is listed twice gives two.
        ++player.items[id];
        ExBagItem& given = *reply.mutable_reward()->add_item();
        given.set_id(id);
        given.set_count(1);
    }
    ++player.rewardedLevel;
    return Granted;
}

/// Marks the client as ready for pushes, and sends the rest of the player's state. Call this when the client asks for the player's
/// temporary effects: it does so once it has loaded the state that it receives at log-in.
void tellRest(Session& session) {
    // The client can ask for its statuses repeatedly, but this state is pushed just once per
    // session.
    if (session.isReady()) return;
    session.setReady();
    DseBagItemLst bag;
    for (const auto& [id, count] : session.player().items) {
        // The map can hold ids with a count of zero, since reading a count with `[]` creates an
        // entry.
        if (count < 1) continue;
        ExBagItem& item = *bag.add_bagitem();
        item.set_id(id);
        item.set_count(count);
    }
    session.pushAfter(bag);
    session.pushAfter(session.player().lordNews());
    // Push the quests that have changed since the log-in, for example because a job has ended.
    const DseTaskPush quests = questNews(session.of<DseTaskPush>(), session.player());
    if (quests.task_size()) session.pushAfter(quests);
    // `exchange` sets the flag and returns its old value, so the chat is sent the first time only.
    // The flag belongs to the player, not to the session, so a new session alone doesn't send it
    // again.
    if (!std::exchange(session.player().hasHeardChat, true)) tellLatestChat(session);
}

int modifyLord(Session& session, const DcePlayerModify& request, DsePlayerModify& reply) {
    PlayerState& player = session.player();
    // The switch is wrapped in a lambda so that each of its returns still leads to the totals
    // below.
    const auto apply = [&]() -> int {
        switch (request.type()) {
            case op::player::Rename: return rename(session.realm(), player, request, reply);
            case op::player::ChangePortrait: return changePortrait(player, request, reply);
            case op::player::CheckName:
                // Makes the same two tests as `rename`. The request itself is granted even for an
                // unusable name, as the answer is in the flag. `rename` tests again, because the
                // name may have been taken in the meantime.
                reply.set_namecanuse(fits(request.nickname()) && alliances::uidOfLordNamed(session.realm(), request.nickname()).empty());
                return Granted;
            case op::player::TakeLevelReward: return takeLevelReward(player, reply);
            case op::player::ListStatuses:
                for (const auto& [id, state] : player.states) {
                    // Statuses whose end time has passed can still be in the player's state, so
                    // they are filtered out here.
                    if (state.endtime() > worldTime()) *reply.add_state() = state;
                }
                tellRest(session);
                return Granted;
            case op::player::SwitchNotice:
                // Only settings that already exist can be switched. Without this test, `[]` would
                // add an entry for whatever id the client sends.
                if (!player.pushSettings.count(request.pushsetting().id())) return NotNow;
                player.pushSettings[request.pushsetting().id()] = request.pushsetting().val() ? 1 : 0;
                return Granted;
            default: return NotNow;
        }
    };
    const int result = apply();
    // Must follow `apply`, so that the totals include what the request has cost. They are filled
    // in for refusals too.
    player.fillTotals(reply.mutable_money(), reply.mutable_res());
    return result;
}

int tellProfile(Session& session, const DceGetUserInfo& request, DseGetUserInfo& reply) {
    // Stands before the search for the player, so that neighbours get their alliance in the
    // profile as well.
    if (const kept::Alliance* alliance = alliances::allianceOf(session.realm(), request.userid())) {
        reply.set_allianceid(alliance->id());
        alliances::fillMembership(session.realm(), request.userid(), *reply.mutable_alliance());
    }
    const auto found = session.realm().players.find(request.userid());
    // A uid that isn't among the realm's players is treated as a neighbour's.
    if (found == session.realm().players.end()) {
        fillNeighbour(request.userid(), reply);
        return Granted;
    }
    const PlayerState& player = found->second;
    reply.set_userid(player.uid);
    reply.set_name(player.name);
    reply.set_pic(player.pic);
    reply.set_level(player.level);
    reply.set_exp(player.exp);
    reply.set_region(kingdomOf(player));
    *reply.mutable_lord() = player.of<ExUserArea>();
    // Must come after the copy of the stored area, which would overwrite it. Only the reply gets
    // the computed power; the stored area stays unchanged.
    reply.mutable_lord()->set_totalpower(int(player.power()));
    return Granted;
}

const Answers<DcePlayerModify, DsePlayerModify> modifying(modifyLord);
const Answers<DceGetUserInfo, DseGetUserInfo> profiles(tellProfile);
}

}
