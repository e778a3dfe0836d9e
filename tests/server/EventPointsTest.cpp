/*
 * Checks that event points follow growth in the total number of soldiers, not moves between free,
 * hurt and cure. Each step overwrites the stored army, then score() asks for the event list and
 * reads the day's points from the player.
 */
#include "Classes/net/operations.h"
#include "DceActivityRank.pb.h"
#include "DseActivityRank.pb.h"
#include "server/Tables.h"
#include "server/events/Events.pb.h"
#include "server/worldTime.h"
#include "tests/support/CityClient.h"

using namespace server;

namespace {
constexpr int footmen = 107000, pointsOfPower = 10;

/// Fixture for a day on which new soldiers earn event points.
class EventPoints : public CityClient {
protected:
    void SetUp() override {
        CityClient::SetUp();
        getReady();
        // The scoring phase depends on the day, so a changed start day should fail here and not in
        // the points.
        ASSERT_EQ(worldDay() % 3, 1);
    }
    int score() {
        DceActivityRank events;
        events.set_type(op::events::List);
        ask<DseActivityRank>(events);
        const PlayerState lord = player();
        // A day without an entry counts as 0, since at() would throw.
        const auto& phases = lord.of<kept::ScoreEvents>().phases();
        return phases.count(worldDay()) ? phases.at(worldDay()).score() : 0;
    }
};
}

TEST_F(EventPoints, OnlyNewSoldiersEarnPoints) {
    const int power = int(1000 * tables::row("arms", footmen).real("power")) * pointsOfPower;
    // Rows hold the state after each change. Wounding turns 2000 free into 1000 free and 1000
    // hurt, still 2000, so nothing is earned. Training after a dismissal earns again, so growth is
    // measured from the latest total, not the highest.
    const struct {
        const char* change;
        int free, hurt, cure, points;
    } steps[] = {
        {"trained", 2000, 0, 0, power}, {"wounded", 1000, 1000, 0, 0}, {"treated", 1000, 0, 1000, 0},
        {"healed", 2000, 0, 0, 0},      {"dismissed", 1000, 0, 0, 0},  {"trained again", 2000, 0, 0, power},
    };
    const auto setSoldiers = [this](int free, int hurt, int cure) {
        servers.game().changePlayer(LocalServers::uid, [=](PlayerState& lord) {
            lord.army[footmen].set_free(free);
            lord.army[footmen].set_hurt(hurt);
            lord.army[footmen].set_cure(cure);
        });
    };
    setSoldiers(1000, 0, 0);
    // Takes the baseline after the first 1000 soldiers are set, so they don't count as trained.
    int before = score();
    for (const auto& [change, free, hurt, cure, points] : steps) {
        setSoldiers(free, hurt, cure);
        const int now = score();
        EXPECT_EQ(now - before, points) << change;
        before = now;
    }
}
