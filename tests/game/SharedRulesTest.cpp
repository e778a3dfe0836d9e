// Tests rules that the game and the local server must both follow. Other tests would reveal a difference only late or rarely.

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/troops/TroopsController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/wallDefence.h"
#include "Classes/model/effects.h"
#include "Classes/net/request/alliance.h"
#include "Classes/net/request/world.h"
#include "Classes/view/popup/store/bag/ToolNumSelectView.h"
#include "engine/run/Clock.h"
#include "server/alliance/Alliances.h"
#include "server/world/Battle.h"
#include "server/world/Land.h"
#include "server/world/OwnCity.h"
#include "server/worldTime.h"
#include "tests/support/RoadStage.h"

namespace game {
namespace {

class SharedRules : public RoadStage {
protected:
    // Changes the player on the server before the client enters the city, so that both sides start
    // from the prepared state. A failed assertion here ends only this helper, not the test that
    // called it.
    void start(const std::function<void(server::PlayerState&)>& prepare) {
        servers.game().changePlayer(server::LocalServers::uid, prepare);
        ASSERT_TRUE(enterCity());
        settle();
    }
};

TEST_F(SharedRules, BurningCitiesLoseMoreInTheBlackLand) {
    constexpr int inBlackLand = 525 + 1000 * server::Land::width;
    start([](server::PlayerState& lord) {
        lord.gridId = inBlackLand;
        // The damage starts now and the fire lasts exactly the hour by which the clock is advanced
        // below, so the whole hour counts as burning.
        lord.of<kept::Home>().set_damage_time(server::worldTime());
        lord.of<kept::Home>().set_burns_until(server::worldTime() + server::hour);
    });
    // The full value must be read before the clock moves. Afterwards the server's value is checked
    // against a fixed loss of 200, and the client's value against the server's, so an error shared
    // by both would still show.
    const int whole = fullWallDefence();
    engine::clock::advance(server::hour);
    settle();
    ExWorldPoint city;
    server::fillHome(player(), city);
    EXPECT_EQ(city.city().citydefvalue(), whole - 200) << "twice as much as elsewhere";
    EXPECT_EQ(presentWallDefence(), city.city().citydefvalue());
}

TEST_F(SharedRules, LoadOfEachKindOfSoldierIsRounded) {
    // With 33 soldiers of each kind and a bonus of 7, fractions are likely, so rounding each kind
    // and rounding only the sum can give different totals.
    constexpr int kinds[] = {107000, 107001, 107100, 107200, 107300};
    start([&](server::PlayerState& lord) {
        for (const int kind : kinds) {
            lord.army[kind].set_id(kind);
            lord.army[kind].set_free(33);
        }
        lord.states[effects::Load].set_id(effects::Load);
        lord.states[effects::Load].set_val(7);
        // The effect must still be running when both sides compute the load, hence an end one day
        // ahead.
        lord.states[effects::Load].set_endtime(server::worldTime() + server::day);
    });
    server::Soldiers soldiers;
    for (const int kind : kinds) {
        const std::string id = std::to_string(kind);
        // The client's free soldiers are set by hand here. The returned 33 shows that the full
        // number was accepted, and the same number goes into the server's list, so both totals
        // cover the same army.
        troops()->freeSoldiers[id] = 33;
        EXPECT_EQ(troops()->updateTmpBattleData(id, 33, id), 33);
        ExMarchArmy& chosen = *soldiers.Add();
        chosen.set_armyid(kind);
        chosen.set_count(33);
    }
    EXPECT_EQ(troops()->totalLoad, server::loadOf(player(), soldiers));
}

TEST_F(SharedRules, BoardAcceptsAsManyCharactersAsItsTextField) {
    start([](server::PlayerState&) {});
    std::string text;
    // This character takes three bytes in UTF-8, so the text has 500 characters but 1500 bytes. A
    // limit counted in bytes would differ from one counted in characters.
    for (int count = 0; count < 500; ++count) text += "好";
    int granted = 0, failed = 0;
    const std::string board = std::to_string(100001);
    request::postOnBoard(board, text, 0, Outcome().granted([&] { ++granted; }));
    settle();
    EXPECT_EQ(granted, 1);
    request::postOnBoard(board, text + "好", 0, Outcome().failed([&] { ++failed; }));
    settle();
    EXPECT_EQ(failed, 1);
}

TEST_F(SharedRules, FullListOfFavouritesShowsItsOwnMessage) {
    start([](server::PlayerState& lord) {
        // The changing second argument gives 50 different keys. The request below uses an offset
        // of 60, outside 0 to 49, so it adds a new favourite instead of renaming an existing one.
        for (int count = 0; count < 50; ++count) lord.favourites[server::Land::keyOf(1, server::Land::settlers + count)].set_name("Ford");
    });
    request::addFavourite(server::Land::settlers + 60, 1, "Hill");
    settle();
    EXPECT_EQ(player().favourites.size(), 50u);
    EXPECT_TRUE(findText(scene(), lang(texts::favouritesAreFull))) << allTextIn(scene());
    // Without this check, a missing translation that shows the bare key could pass the search
    // above.
    EXPECT_NE(lang(texts::favouritesAreFull), texts::favouritesAreFull);
}

TEST_F(SharedRules, ItemCountIsLimitedToWhatOneUseAllows) {
    static constexpr int crate = 200361;
    // The stock must exceed the limit for one use: of 1500 crates the maximum button selects 1000,
    // and 500 remain.
    start([](server::PlayerState& lord) { lord.items[crate] = 1500; });
    popups()->addPopupView(ToolNumSelectView::create(crate));
    rest();
    EXPECT_TRUE(shows("/1,000"));
    // Find the button for the maximum by its width: the slider's two buttons are narrower, and the last button is wider.
    EXPECT_TRUE(press(findShown<Button>(top(), [](Button* each) { return each->getContentSize().width == 72; })));
    EXPECT_TRUE(pressText(lang(texts::useItem)));
    EXPECT_EQ(player().items.at(crate), 500);
    EXPECT_TRUE(findText(scene(), lang(texts::youUsedAmount, toolInfo(crate).getName() + " * 1,000"))) << allTextIn(scene());
}

}
}
