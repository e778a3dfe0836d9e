// Tests what happens while the game is closed for a night, some days, a month or longer.
#include <map>
#include <numeric>

#include "Classes/model/city/cityTypes.h"
#include "Classes/model/effects.h"
#include "Classes/net/operations.h"
#include "DceAllianceOpt.pb.h"
#include "DceBaseModify.pb.h"
#include "DceInit.pb.h"
#include "DceWorldOpt.pb.h"
#include "DseAllianceOpt.pb.h"
#include "DseAuthState.pb.h"
#include "DseBaseModify.pb.h"
#include "DseInit.pb.h"
#include "DseWorldOpt.pb.h"
#include "engine/run/Clock.h"
#include "server/alliance/Alliances.h"
#include "server/alliance/Cooperation.pb.h"
#include "server/events/Events.pb.h"
#include "server/kingdom/Court.h"
#include "server/state/Realm.pb.h"
#include "server/store/Purchases.pb.h"
#include "server/world/Marches.h"
#include "server/worldTime.h"
#include "tests/support/CityClient.h"

using namespace server;

namespace {
// At 20 hours a night crosses at most one midnight. The monthly card test expects one payment
// after it, so the tests have to start more than four hours into a day.
constexpr int night = 20 * hour, twoDays = 2 * day, month = 30 * day;
constexpr int builders = 20000, farmPlot = 102, footmen = 107000;

// Lets the player leave, moves the game clock and logs him in again. The helpers read and change
// the server's state directly, so a test can prepare a job or a card without playing up to it. The
// clock only moves forward within a test, so absences in a loop add up.
class Absence : public CityClient {
protected:
    void SetUp() override {
        CityClient::SetUp();
        getReady();
    }
    void leave() {
        // Closing is noticed by the server a little later. The loop waits for that, so that the
        // time passes with no player connected.
        client.close();
        while (servers.game().connectionCount()) usleep(1000);
    }
    void comeBackAfter(int seconds) {
        leave();
        // The clock moves between logout and login, so the server has to catch up on the whole
        // absence when the player returns.
        engine::clock::advance(seconds);
        // A failed ASSERT leaves only this method; the calling test goes on.
        ASSERT_TRUE(client.connect(servers.game().port()));
        client.sendLogin(LocalServers::uid, servers.token());
        ASSERT_TRUE(receive<DseAuthState>());
        getReady();
    }
    void change(const std::function<void(PlayerState&)>& change) { servers.game().changePlayer(LocalServers::uid, change); }
    DseAllianceOpt askAlliance(int operation, int alliance = 0) {
        DceAllianceOpt request;
        request.set_type(operation);
        request.set_allianceid(alliance);
        return ask<DseAllianceOpt>(request);
    }
    DseWorldOpt askWorld(int operation) {
        DceWorldOpt request;
        request.set_type(operation);
        return ask<DseWorldOpt>(request);
    }
    DseBaseModify askCity(int operation, int buildingId = 0, int queueId = builders) {
        DceBaseModify request;
        request.set_type(operation);
        request.set_bldid(buildingId);
        request.set_queueid(queueId);
        return ask<DseBaseModify>(request);
    }
    /// Returns the player's event points by day, without the days on which he has earned none.
    std::map<int, int> eventPoints() {
        // The local copy keeps the state alive while the loop walks through a map inside it.
        const PlayerState lord = player();
        std::map<int, int> points;
        for (const auto& [date, phase] : lord.of<kept::ScoreEvents>().phases())
            if (phase.score()) points[date] = phase.score();
        return points;
    }
    std::map<std::string, kept::Alliance> alliances() {
        std::map<std::string, kept::Alliance> all;
        servers.game().changeRealm([&](Realm& realm) {
            // The alliances are copied out, so callers can use them after the realm has changed.
            // Two alliances of the same name would share one entry.
            for (const kept::Alliance& each : realm.of<kept::Alliances>().all()) all[each.base().name()] = each;
        });
        return all;
    }
};
}

TEST_F(Absence, MonthlyCardPaysForEachDay) {
    constexpr int card = 9201;
    // A card bought on day d pays from d + 1 to d + 29. Its end, 30 days after the purchase,
    // brings no further payment, so a month and two months both give 29.
    for (const auto& [absence, paidDays] : {std::pair{night, 1}, {twoDays, 2}, {month, 29}, {2 * month, 29}}) {
        change([](PlayerState& lord) {
            // Each round starts with an empty mailbox and a new card, because the clock has moved
            // on and the payments of the previous round would be counted again.
            lord.mails.clear();
            lord.of<kept::Purchases>().set_cardend(worldTime() + month);
            lord.of<kept::Purchases>().set_cardday(worldDay());
        });
        const int bought = worldDay();
        comeBackAfter(absence);
        std::vector<int> paid, expected(size_t(paidDays), 0);
        const PlayerState lord = player();
        // Each mail must carry the day on which its payment was due, not the day of the return,
        // although the player sees them all at once.
        for (const auto& [id, mail] : lord.mails)
            if (mail.payid() == card) paid.push_back(mail.time() / day);
        // With a purchase on day 100 and two paid days this gives 101 and 102.
        std::iota(expected.begin(), expected.end(), bought + 1);
        EXPECT_EQ(paid, expected) << absence;
    }
}

TEST_F(Absence, OlderSavedGamesAlsoReceiveMissedPayments) {
    constexpr int card = 9201;
    change([](PlayerState& lord) { lord.of<kept::Purchases>().set_cardend(worldTime() + month); });
    // The player leaves before the realm is replaced, so no connection is open meanwhile.
    // comeBackAfter calls leave again, whose wait then ends at once.
    leave();
    servers.game().changeRealm([](Realm& realm) {
        kept::Realm saved;
        // The partial variants of parsing and serializing accept messages in which required fields
        // are not set.
        ASSERT_TRUE(saved.ParsePartialFromString(realm.serialize()));
        // This record replaces the saved one completely, so all that remains of the player's
        // events is the day until which he was paid.
        kept::ScoreEvents events;
        events.set_paiduntil(worldDay());
        for (kept::Player& lord : *saved.mutable_players()) {
            // Older games lack this field, so it is removed to make the loader work without it.
            lord.clear_current_day();
            (*lord.mutable_records())["kept.ScoreEvents"] = events.SerializeAsString();
        }
        Realm loaded;
        ASSERT_TRUE(loaded.parse(saved.SerializePartialAsString()));
        realm = std::move(loaded);
    });
    comeBackAfter(2 * day);
    const PlayerState lord = player();
    // Two days away bring three payments here, one more than in the test above, which also sets
    // the card's last paid day to the day of purchase.
    EXPECT_EQ(std::count_if(lord.mails.begin(), lord.mails.end(), [](const auto& mail) { return mail.second.payid() == card; }), 3);
}

TEST_F(Absence, LimitedOffersEndAtTheirTime) {
    const auto end = [this] {
        // The offer is requested anew on each call. If it is not on sale the result is 0, which
        // fails every comparison below.
        const auto state = ask<DseInit>(DceInit());
        for (const ExPay& offer : state.pay())
            if (offer.id() == 9101) return offer.start() + offer.duration();
        return 0;
    };
    const int told = end();
    EXPECT_GT(told, worldTime());
    comeBackAfter(night);
    // The end is a fixed point in time: returning later must not prolong the offer.
    EXPECT_EQ(end(), told);
    comeBackAfter(month);
    // After a further month the first offer is long over, so a new one must be running.
    EXPECT_GT(end(), worldTime());
}

TEST_F(Absence, BuildingJobsEarnPointsOnTheDayTheyEnd) {
    // The event phases follow the day number modulo 3. Each point of power earns 10 on days
    // divisible by 3 and 2 on the others.
    const auto pointsOfPower = [](int onDay) { return onDay % 3 == 0 ? 10 : 2; };
    const int farm = buildingOn(farmPlot);
    for (const int absence : {night, twoDays, month})
        for (const int seconds : {6 * hour, 18 * hour}) {
            // Upgrades cost resources, which six rounds could use up.
            change([](PlayerState& lord) { lord.resources.fill(100000); });
            const std::int64_t power = player().buildingPower();
            ASSERT_EQ(askCity(op::city::Upgrade, farm).ret(), Granted);
            const int end = worldTime() + seconds;
            // The end of the job is replaced by a known time, whatever the tables give as its
            // duration. The points are cleared after the order, so those of earlier rounds do not
            // count.
            change([&](PlayerState& lord) {
                lord.of<kept::ScoreEvents>().clear_phases();
                lord.queues[builders].set_updatetm(end);
            });
            comeBackAfter(absence);
            const int gained = int(player().buildingPower() - power);
            EXPECT_GT(gained, 0);
            // The map must have this one entry. A gain of 30 on a day divisible by 3 gives 300
            // points for that day, and the day of the return gets nothing.
            EXPECT_EQ(eventPoints(), (std::map<int, int>{{end / day, pointsOfPower(end / day) * gained}})) << absence << " " << seconds;
            // Every round must upgrade the farm from the same kind of starting point, so the level
            // is set back.
            change([farm](PlayerState& lord) { lord.buildings[farm].set_level(4); });
        }
}

TEST_F(Absence, TroopsEarnPointsOnTheDayTheyAreReady) {
    constexpr int barracksQueue = 20101, wallQueue = 20105, pitfalls = 107900, count = 20;
    const int firstDay = worldDay();
    ASSERT_EQ(firstDay % 3, 1) << "the first jobs must end in the phase that counts troops";
    // Unlike askCity this names the building type instead of a building and a queue.
    const auto order = [this](int operation, int buildingType, int kind) {
        DceBaseModify request;
        request.set_type(operation);
        request.set_bldtype(buildingType);
        request.set_armytype(kind);
        request.set_count(count);
        return ask<DseBaseModify>(request).ret();
    };
    for (const int absence : {night, twoDays}) {
        ASSERT_EQ(order(op::city::Train, game::FUN_BUILD_BARRACKS, footmen), Granted);
        ASSERT_EQ(order(op::city::BuildTraps, game::FUN_BUILD_WALL, pitfalls), Granted);
        comeBackAfter(absence);
        ASSERT_EQ(askCity(op::city::CollectSoldiers, 0, barracksQueue).ret(), Granted);
        ASSERT_EQ(askCity(op::city::CollectTraps, 0, wallQueue).ret(), Granted);
        // Twenty footmen at 10 points and twenty pitfalls at 5 make 300, booked on the day they
        // were ready although they are collected later. The second round must leave the map as it
        // is, because its jobs end outside the phase for troops.
        EXPECT_EQ(eventPoints(), (std::map<int, int>{{firstDay, count * 10 + count * 5}})) << absence;
    }
}

TEST_F(Absence, ResearchEarnsPointsOnTheDayItEnds) {
    constexpr int academy = 20109, masonry = 700100, pointsOfPower = 10;
    const int end = worldTime() + 18 * hour;
    ASSERT_EQ(end / day % 3, 2) << "the job must end in the phase that counts research";
    // The job is written straight into the queue, so neither costs nor requirements of the
    // research matter.
    change([=](PlayerState& lord) {
        lord.queues[academy].set_itemid(masonry);
        lord.queues[academy].set_updatetm(end);
    });
    comeBackAfter(month);
    const PlayerState lord = player();
    EXPECT_EQ(lord.sciences.at(masonry).level(), 1);
    // The points are compared with the power of all research, so the lord must start without any.
    EXPECT_EQ(lord.of<kept::ScoreEvents>().phases().at(end / day).score(), lord.sciencePower() * pointsOfPower);
}

TEST_F(Absence, UpkeepDiscountCountsUntilItEnds) {
    constexpr int food = 1;
    // Fills the store, stays away and returns what is missing. The amount must be large enough not
    // to run out, or the result would be too small.
    const auto eatenIn = [this](int seconds) {
        constexpr int plenty = 10000000;
        change([](PlayerState& lord) { lord.resources[food] = plenty; });
        comeBackAfter(seconds);
        return double(plenty - player().resources[food]);
    };
    const double aDay = eatenIn(day);
    ASSERT_GT(aDay, 0);
    change([](PlayerState& lord) {
        lord.states[effects::UpkeepDiscount].set_val(25);
        lord.states[effects::UpkeepDiscount].set_endtime(worldTime() + day);
    });
    // The discount of 25 percent covers the first of two days: 0.75 + 1 = 1.75 days of normal
    // upkeep. The tolerance is one percent of a day.
    EXPECT_NEAR(eatenIn(2 * day), 1.75 * aDay, 0.01 * aDay);
}

TEST_F(Absence, PeaceShieldStopsARaid) {
    change([](PlayerState& lord) { orderRaid(lord); });
    // This request gives the server an occasion to act on the raid that was ordered; the check
    // below requires that one march is under way.
    askWorld(op::world::ListMarches);
    const PlayerState before = player();
    ASSERT_EQ(before.of<kept::Marches>().march_size(), 1);
    // The shield lasts one hour of a 20-hour absence. It protects only if the raid is judged by
    // the time of its arrival, not by the time of the return.
    change([](PlayerState& lord) { lord.states[effects::PeaceShield].set_endtime(worldTime() + hour); });
    comeBackAfter(night);
    // A battle would leave a report, so an unchanged number of mails shows that none took place.
    EXPECT_EQ(player().mails.size(), before.mails.size());
}

TEST_F(Absence, NeighboursStayActiveInTheirAlliances) {
    for (const int absence : {night, twoDays, month, 12 * month}) {
        comeBackAfter(absence);
        for (const auto& [name, alliance] : alliances()) {
            const auto away = std::count_if(alliance.members().begin(), alliance.members().end(), alliances::isLongAway);
            // The comparison with a bool expects exactly one long absent member in Lost Banner and
            // none in the other alliances.
            EXPECT_EQ(away, name == "Lost Banner") << name << " after " << absence;
        }
    }
    ASSERT_EQ(askAlliance(op::alliance::Join, alliances().at("Stonecutters").id()).ret(), Granted);
    // New members are added at the end of the list, so the last one is the player.
    EXPECT_EQ(alliances().at("Stonecutters").members().rbegin()->alliancerank(), alliances::Recruit);
    change([](PlayerState& lord) { lord.resources.fill(100000); });
    const int end = askCity(op::city::Upgrade, buildingOn(0)).queue().updatetm();
    ASSERT_EQ(askCity(op::city::AskForHelp).ret(), Granted);
    // One minute passes in ten steps, with a request after each, so that the neighbours can help
    // one after another instead of in a single leap.
    for (int i = 0; i < 10; ++i) {
        engine::clock::advance(6);
        askAlliance(op::alliance::State);
    }
    const kept::Cooperation cooperation = player().of<kept::Cooperation>();
    for (const ExAlnHelp& request : cooperation.requests())
        if (request.senderid() == LocalServers::uid) EXPECT_EQ(request.helpcnt(), 5);
    // The help must also shorten the job itself, not only raise the counter of the request.
    EXPECT_LT(player().queues[builders].updatetm(), end);
}

TEST_F(Absence, AlliesJoinARallyDuringAnAbsence) {
    ASSERT_EQ(askAlliance(op::alliance::Join, alliances().at("Iron Oath").id()).ret(), Granted);
    DceWorldOpt rally;
    rally.set_type(op::world::StartMarch);
    // The target is the city of the first lord without an alliance, so the rally does not hit an
    // ally.
    servers.game().changeRealm([&](Realm& realm) { rally.set_gridid(realm.of<kept::Alliances>().loners(0).pos()); });
    rally.mutable_marchuse()->set_marchtype(3);
    rally.mutable_marchuse()->set_waittimeidx(2);
    ExMarchArmy& soldiers = *rally.mutable_marchuse()->add_army();
    soldiers.set_armyid(footmen);
    soldiers.set_count(50);
    ASSERT_EQ(ask<DseWorldOpt>(rally).ret(), Granted);
    // Remembers the mails from before the absence, so that only the report of this rally is
    // examined.
    const auto known = player().mails;
    comeBackAfter(night);
    const PlayerState lord = player();
    int fighters = 0;
    for (const auto& [id, mail] : lord.mails)
        if (!known.count(id) && mail.has_battlemail()) fighters = mail.battlemail().atkplayer_size();
    // The player and two allies. If no new battle report arrived, the number stays 0 and the check
    // fails.
    EXPECT_EQ(fighters, 3);
}

TEST_F(Absence, ListOfPastKingsDoesNotChange) {
    // The second pass crowns the player and then repeats all absences, since he must keep his
    // throne while he is away.
    for (const bool isPlayerKing : {false, true}) {
        if (isPlayerKing) servers.game().changeRealm([](Realm& realm) { enthrone(realm, LocalServers::uid); });
        // Comparing the whole reply as text covers every field of the list, including its order.
        const std::string before = askWorld(op::world::PastKings).ShortDebugString();
        for (const int absence : {night, twoDays, month}) {
            comeBackAfter(absence);
            EXPECT_EQ(askWorld(op::world::PastKings).ShortDebugString(), before) << absence << " s, player is king: " << isPlayerKing;
            // The newest throne battle shown must not be later than the start of the game, so the
            // absences add no battles.
            EXPECT_LE(askWorld(op::world::ThroneBattles).kingbtlrecord(0).time(), startTime) << absence;
        }
    }
}

TEST_F(Absence, AnOlderGamesKingGetsTheThroneWhereHeLives) {
    constexpr int home = 2;
    servers.game().changeRealm([](Realm& realm) {
        // The player is crowned first and moved afterwards, which leaves a king who lives in
        // another kingdom than the one where he got the throne.
        enthrone(realm, LocalServers::uid);
        realm.players.at(LocalServers::uid).of<kept::Home>().set_kingdom(home);
    });
    comeBackAfter(night);
    servers.game().changeRealm([](Realm& realm) {
        // After the return the crown must have moved to his home kingdom, and the first kingdom
        // must have none.
        EXPECT_TRUE(crownedKing(realm, home));
        EXPECT_FALSE(crownedKing(realm, 1));
    });
}
