// The alliance's shop, and the rankings of donations.
#include <algorithm>

#include "Classes/model/pictureNames.h"
#include "engine/base/Dictionary.h"
#include "server/Commands.h"
#include "server/JsonObject.h"
#include "server/Refusal.h"
#include "server/Session.h"
#include "server/alliance/Cooperation.h"
#include "server/worldTime.h"

namespace server::alliances {

namespace {
// One code for each purse: the player's honour in `buy`, the alliance's points in `stock`.
constexpr int tooLittleHonour = 115826, tooFewPoints = 115827;

// Goods that have sold out remain in the map and are listed with a count of 0.
std::string show(Session& session, engine::Dictionary*) {
    const kept::Cooperation& state = cooperation(session);
    JsonList goods;
    for (const auto& [id, count] : state.stock()) goods.add(JsonObject{{"goodsId", id}, {"count", count}});
    return JsonObject{{"goods", goods}, {"accPoint", state.honour()}, {"alliancePoint", state.points()}};
}

// Spends the alliance's points to put one more piece on the shelf, from where `buy` sells it for a
// player's honour. Both charge the same "price_all": with 1000 points and a price of 300, 700
// points remain and the count rises by one.
std::string stock(Session& session, engine::Dictionary* params) {
    if (const int refusal = checkRight(session, "allianceshop")) return Command::refusal(refusal);
    kept::Cooperation& state = cooperation(session);
    const int id = params->intForKey("goodsId"), price = int(tables::row("goods", id).number("price_all"));
    // Without this check, a price of zero would give goods away and a negative one would add
    // points.
    if (price <= 0) return Command::refusal(NoSuchItem);
    if (price > state.points()) return Command::refusal(tooFewPoints);
    state.set_points(state.points() - price);
    const int count = ++(*state.mutable_stock())[id];
    return JsonObject{{"goodsId", id}, {"num", count}, {"alliancePoint", state.points()}};
}

std::string buy(Session& session, engine::Dictionary* params) {
    if (!own(session)) return Command::refusal(InNone);
    kept::Cooperation& state = cooperation(session);
    const int id = params->intForKey("goodsId");
    const Row& item = tables::row("goods", id);
    const int price = int(item.number("price_all"));
    int& count = (*state.mutable_stock())[id];
    // Goods with "onsale" 1 can be bought even when none is in stock; others need a piece that
    // `stock` has paid for.
    if (price <= 0 || (count <= 0 && item.number("onsale") != 1)) return Command::refusal(NoSuchItem);
    if (price > state.honour()) return Command::refusal(tooLittleHonour);
    // The lower limit is for goods sold without stock, whose count would otherwise fall below
    // zero: 3 becomes 2, but 0 stays 0.
    count = std::max(0, count - 1);
    state.set_honour(state.honour() - price);
    const int held = ++session.player().items[id];
    return JsonObject{{"point", state.honour()}, {"goods", JsonObject{{"itemId", id}, {"count", held}}}};
}

/// Returns the ranking of donations from `firstDay` on. The neighbours' amounts are made up for `days` days: they fall with the
/// member's position in the list.
std::string ranking(Session& session, int days, int firstDay) {
    constexpr int aDay = 37;
    constexpr double honourForOne = 0.6;
    if (!own(session)) return Command::refusal(InNone);
    struct Donor {
        const ExLiteUser* member;
        int given, honour;
    };
    std::vector<Donor> donors;
    // Starts at the number of all members but falls only for those other than the player. With
    // five members and `days` at 7, the first of them gets 37 * 7 * 5 = 1295 and the next 1036,
    // with 621 honour after the fraction is dropped.
    int left = own(session)->members_size();
    for (const ExLiteUser& member : own(session)->members()) {
        Donor& donor = donors.emplace_back(Donor{&member, 0, 0});
        if (member.userid() != session.player().uid) {
            donor.given = aDay * days * left--;
            donor.honour = int(donor.given * honourForOne);
            continue;
        }
        // The player's own amounts are real: the sum of what `donate` has noted for each day since
        // `firstDay`.
        for (const auto& [date, donations] : cooperation(session).donated()) {
            if (date < firstDay) continue;
            donor.given += donations.progress();
            donor.honour += donations.honour();
        }
    }
    // A stable sort, so members with equal amounts keep their order in the alliance.
    std::stable_sort(donors.begin(), donors.end(), [](const Donor& a, const Donor& b) { return a.given > b.given; });
    JsonList rows;
    for (const auto& [member, given, honour] : donors)
        rows.add(JsonObject{{"uid", member->userid()},
                            {"name", member->userid() == session.player().uid ? session.player().name : member->nickname()},
                            {"pic", game::portraitName(member->pic())},
                            {"rank", member->alliancerank()},
                            {"donation", given},
                            {"alliance_honor", honour}});
    // The next multiple of the period, counted from world time zero. With `days` at 7, a moment
    // during day 10 gives the start of day 14, and the very start of day 14 gives day 21. It is 64
    // bits wide because the reply multiplies it by 1000.
    const std::int64_t reset = std::int64_t(worldTime() / (days * day) + 1) * days * day;
    return JsonObject{{"donateRank", rows}, {"refreshTime", reset * 1000}};
}

const Command showing("al.shop.show", show), stocking("al.shop.buy.al", stock), buying("al.shop.buy.usr", buy);
const Command today("al.donate.rank.today", [](Session& session, engine::Dictionary*) { return ranking(session, 1, worldDay()); });
// Integer division finds the first day of the current week: day 17 gives 17 / 7 * 7 = 14.
const Command week("al.donate.rank.week", [](Session& session, engine::Dictionary*) { return ranking(session, 7, worldDay() / 7 * 7); });
// Day 0 as the start includes every donation of the player; the 90 only sets the size of the
// made-up amounts and the refresh time.
const Command ever("al.donate.rank.all", [](Session& session, engine::Dictionary*) { return ranking(session, 90, 0); });
}

}
