// Checks pages that another page has covered, when something changed meanwhile.
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/ViewTable.h"
#include "Classes/model/city/cityTypes.h"
#include "Classes/net/operations.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/city/SacrificePopUpView.h"
#include "Classes/view/popup/store/gold/GoldExchangeView.h"
#include "server/city/Wishes.pb.h"
#include "server/worldTime.h"
#include "tests/support/Look.h"
#include "tests/support/RoadStage.h"
#include "tests/support/letOthersAct.h"

namespace game {
namespace {

struct CoveredPages : RoadStage {
    // The first entry into the city comes before the change because the uid of the player is
    // needed. The change is made on the server, and the second launch brings it into the game.
    void start(const std::function<void(server::PlayerState&)>& prepare) {
        ASSERT_TRUE(enterCity());
        servers.game().changePlayer(player().uid, prepare);
        launch();
        ASSERT_TRUE(eventually([this] { return isInCity(); }));
        goHome();
    }
    /// Opens the page, and covers it with the gold store while `meanwhile` runs. Then checks that it looks like a newly opened one, and
    /// whether it has changed.
    void cover(const std::string& name, bool changes, const std::function<void()>& meanwhile) {
        ASSERT_TRUE(ViewTable::open(name));
        rest();
        const Look atFirst = lookOf(top());
        ASSERT_TRUE(press(static_cast<Node*>(UIComponent::getInstance()->m_goldBuyBtn.get())));
        ASSERT_TRUE(top<GoldExchangeView>());
        meanwhile();
        pressBack();
        rest();
        frames(10, 1);
        settle();
        const Look back = lookOf(top());
        // `changes` is checked both ways: true fails if the page stayed the same, false if it
        // differs.
        EXPECT_EQ(differences(atFirst, back) != "", changes) << differences(atFirst, back);
        goHome();
        ASSERT_TRUE(ViewTable::open(name));
        rest();
        EXPECT_EQ(differences(back, lookOf(top())), "");
    }
};

/// Gives the player a wishing well and uses up the free wishes of the day.
void useFreeWishes(server::PlayerState& lord) {
    ExBuilding& well = lord.buildings[99];
    well.set_id(99);
    well.set_type(FUN_BUILD_WELL);
    well.set_pos(17);
    well.set_level(3);
    lord.of<kept::Wishes>().set_day(server::worldDay());
    lord.of<kept::Wishes>().set_count(13);
}

TEST_F(CoveredPages, TheWellKeepsItsPricesAfterALogIn) {
    start(useFreeWishes);
    // The new login happens while the page is covered, yet the page has to look the same when it
    // comes back.
    cover("SacrificePopUpView", false, [this] {
        servers.game().closeConnections();
        logInAgain();
        rest();
    });
}

TEST_F(CoveredPages, TheWellSellsNothingBeforeItKnowsThePrices) {
    start(useFreeWishes);
    ASSERT_TRUE(ViewTable::open("SacrificePopUpView"));
    rest();
    ASSERT_TRUE(press(static_cast<Node*>(UIComponent::getInstance()->m_goldBuyBtn.get())));
    servers.game().closeConnections();
    logInAgain();
    rest();
    // The answer with the prices takes 5 seconds. The first tap comes 1 second after the page
    // returns, when they are still unknown; the second comes after 1 + 1 + 5 = 7 seconds, when
    // they have arrived.
    servers.game().answerLate("DceBaseModify", 5, op::city::ListWishes);
    pressBack();
    seconds(1);
    const auto* well = top<SacrificePopUpView>();
    ASSERT_TRUE(well);
    tap(well->getGuideNode());
    seconds(1);
    EXPECT_EQ(question(), "");
    seconds(5);
    tap(well->getGuideNode());
    seconds(1);
    // One request in all: the second tap bought a wish, and the first sent nothing.
    EXPECT_EQ(servers.game().requestCount("DceBaseModify", op::city::Wish), 1);
}

TEST_F(CoveredPages, TheOwnProfileCountsTheFallen) {
    start([](server::PlayerState& lord) {
        // Only 400 soldiers of kind 107000 stay free and no traps remain, so the losses of the
        // raid have to show in this kind.
        for (auto& [id, kind] : lord.army) kind.set_free(id == 107000 ? 400 : 0);
        lord.traps.clear();
    });
    cover("RoleInfoView", true, [this] {
        constexpr int raid = 2;
        // The strength is read before the raid, since the wait below ends once it has fallen under
        // this value.
        const auto strength = player().armyPower();
        letOthersAct(raid);
        ASSERT_TRUE(marchOn([&] { return player().armyPower() < strength; }));
        frames(15, 1);
        settle();
    });
}

TEST_F(CoveredPages, AGoalReachedMeanwhileCanBeClaimed) {
    start([](server::PlayerState&) {});
    cover("ActivityLastWishes", true, [this] {
        // The army grows on the server while the page is covered, so the returning page has to
        // pick up a change that it did not cause.
        servers.game().changePlayer(player().uid, [](server::PlayerState& lord) { lord.army[107000].set_free(4000); });
        frames(10, 1);
        settle();
    });
}

}
}
