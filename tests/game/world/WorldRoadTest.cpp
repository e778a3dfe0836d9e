/*
 * Drives the game client from the world map and checks it against the server that the tests run
 * beside it. The WorldRoad fixture brings the client onto the map, then a test taps tiles and
 * buttons, sends server pushes, or edits the client's or the server's state directly. Time passes
 * through calls such as frames, seconds, marchOn and eventually, so a check is valid only after
 * the wait before it. Refused, late or lost answers are arranged on the server before the request
 * they concern is sent. Results are read from world(), data() and the shown views, and often
 * compared with player(), the server's record of the same lord.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/InputFieldMultiLine.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/SceneContainer.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/troops/TroopsController.h"
#include "Classes/controller/world/EnemyInfoController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/city/QueueInfo.h"
#include "Classes/model/effects.h"
#include "Classes/model/kingdom/OfficeInfo.h"
#include "Classes/model/quests/QuestInfo.h"
#include "Classes/model/store/ToolInfo.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/net/NetManager.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/alliance.h"
#include "Classes/net/request/world.h"
#include "Classes/receive/world/MarchPushes.h"
#include "Classes/receive/world/TilePushes.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapState.h"
#include "Classes/view/guiExt/jumpToTile.h"
#include "Classes/view/hud/BuildQueueView.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/lord/GeneralsPopupView.h"
#include "Classes/view/popup/mail/reading/mailParts.h"
#include "Classes/view/popup/store/bag/itemActions.h"
#include "Classes/view/popup/store/gold/GoldExchangeView.h"
#include "Classes/view/popup/store/use/UseCDToolView.h"
#include "Classes/view/popup/world/ChangeServerCover.h"
#include "Classes/view/popup/world/favorites/AddFavorite.h"
#include "Classes/view/popup/world/favorites/FavoriteList.h"
#include "Classes/view/popup/world/favorites/MoveToView.h"
#include "Classes/view/popup/world/march/BattleView.h"
#include "Classes/view/popup/world/march/SoldierCell.h"
#include "Classes/view/popup/world/march/TroopInfoPanel.h"
#include "Classes/view/popup/world/march/TroopInformationView.h"
#include "Classes/view/popup/world/moving/CityCrashView.h"
#include "Classes/view/popup/world/moving/CrossServerMoveCityPopUpView.h"
#include "Classes/view/popup/world/throne/FightInfoCell.h"
#include "Classes/view/popup/world/throne/WarBuildInfoPopUpView.h"
#include "Classes/view/popup/world/tiles/ResourceTileInfoPopUpView.h"
#include "Classes/view/popup/world/tiles/ScoutInfo.h"
#include "Classes/view/popup/world/tiles/WildMonsterPopUp.h"
#include "Classes/view/popup/world/watchtower/NewEnemyInfoMoreView.h"
#include "Classes/view/popup/world/watchtower/WatchtowerView.h"
#include "Classes/view/popup/world/worldScreens.h"
#include "Classes/view/transition/SceneTransition.h"
#include "DsePlayerPush.pb.h"
#include "DseWorldPush.pb.h"
#include "engine/run/Application.h"
#include "engine/run/Clock.h"
#include "server/Refusal.h"
#include "server/alliance/Alliances.h"
#include "server/kingdom/Court.h"
#include "server/world/Land.h"
#include "server/world/Marches.h"
#include "server/world/OwnCity.h"
#include "server/worldTime.h"
#include "tests/support/Facts.h"
#include "tests/support/RoadStage.h"

namespace game {
namespace {

// The fixture's helpers use fatal assertions, which leave only the helper in which they fail. A
// test that must stop with the helper wraps the call in ASSERT_NO_FATAL_FAILURE; otherwise it runs
// on after the failure is recorded.
class WorldRoad : public RoadStage {
protected:
    // A fatal failure here keeps the test body from running, so the tests may take an open map for
    // granted. The city must be entered first, because goToWorld() starts from there.
    void SetUp() override {
        ASSERT_TRUE(enterCity());
        rest();
        ASSERT_TRUE(goToWorld());
    }
    /// Returns the nearest city without a shield whose garrison the sample army beats.
    static int weakNeighbour() {
        // The key is the distance, so the map sorts the candidates by itself. Two tiles at the
        // same distance share one entry, and the one visited later stays.
        std::map<double, int> found;
        for (const auto& [index, tile] : world()->tiles) {
            if (tile.type != CityTile) continue;
            const PlayerTileInfo& owner = world()->players[tile.owner];
            // The garrison itself is not counted: a lord of level 5 or lower is taken as weak
            // enough. A shield that ends exactly now no longer counts, because the comparison
            // includes equality.
            if (owner.relation == PlayerTileInfo::Stranger && owner.level <= 5 && owner.protectEnd <= world()->getTime())
                found[world()->getDistance(tile)] = index;
        }
        // The first entry is the nearest city. The sample world must hold at least one match among
        // the tiles that the client knows, since nothing is returned for an empty result.
        return found.begin()->second;
    }

    /// Returns a tile to which the city can move, at least `distance` x coordinates to the right of it. `distance` must be odd.
    int findLand(int distance = 1) {
        const int home = WorldController::getIndexByPoint(world()->cityPoint);
        // The loop adds 2 before its first check. With the default distance of 1 the candidates
        // are home + 3, home + 5 and so on, up to home + 201, where the search ends whatever the
        // check says. An odd distance keeps the candidates at odd offsets from the city.
        int land = home + distance;
        // Show each tile on the map before checking it, because the client only knows the tiles that it has shown.
        do {
            land += 2;
            map()->gotoTilePoint(WorldController::getPointByIndex(land), false);
            rest();
        } while (!world()->isCityCanSettle(WorldController::getPointByIndex(MoveCityPopUpView::anchorOf(land))) && land < home + 200);
        return land;
    }

    /// Sends soldiers to the field, and taps it again when they have arrived.
    void gatherOn(int field) {
        // The first tap opens the ring of an empty field, the last one the ring of a field with
        // soldiers on it. Callers continue with a button of that second ring, so it must be open
        // when this returns.
        tapTile(field);
        ASSERT_TRUE(choose(ButtonOccupy));
        ASSERT_TRUE(setOut());
        ASSERT_TRUE(marchOn([&] { return world()->findStationed(field); }));
        tapTile(field);
    }

    /// Types kingdom, x and y into the boxes, from left to right, and presses the button.
    void jumpTo(const std::vector<int>& values) {
        // The dialog stays open after coordinates that name no place. Pressing the coordinate bar
        // again is then unnecessary, and the next call types into the boxes that are already
        // there.
        if (!shown<MoveToView>()) press(hud()->m_coordBG);
        // Sorting by the horizontal screen position gives the order from left to right, whatever
        // order the boxes have in the scene.
        std::map<float, EditBox*> boxes;
        // The condition stores the box and then yields false, because the stored pointer is not
        // null. No box is accepted as the result, so the search goes through all of them.
        findShown<EditBox>(shown<MoveToView>(), [&](EditBox* box) { return !(boxes[box->convertToWorldSpace({}).x] = box); });
        // Guards the loop below, which advances through the values once per box. Boxes with the
        // same horizontal position would share one entry and fail here as well.
        ASSERT_EQ(boxes.size(), values.size());
        auto value = values.begin();
        for (const auto& [x, box] : boxes) box->setText(std::to_string(*value++));
        pressTitled(texts::jumpToCoordinates);
    }

    // Takes the first march that the client knows, so it suits tests with one march under way, and
    // it needs at least one. The reference shows later changes to that march; a test that compares
    // must copy the old value first.
    static const MarchInfo& march() { return world()->marches.begin()->second; }

    bool scout(int city) {
        tapTile(city);
        // The width tells the button that sends the scouts from smaller ones such as the button
        // that closes the dialog. If the ring offers no scouting, the press is skipped and the
        // result is false.
        return choose(ButtonScout) &&
               press(findShown<Button>(shown<ScoutInfo>(), [](Button* button) { return button->getContentSize().width > 200; }));
    }

    // Hands the row straight to the handler of the push, so only the client learns of the new
    // holder. The server's realm keeps its old state, and a later answer from it may differ.
    static void takeThrone(const std::string& lord) {
        Dictionary* throne = rowOf({{"i", WorldController::throneIndex}, {"t", int{ThroneSeatTile}}, {"o", lord}});
        WorldProtectUpdatePush::handleResponse(rowOf({{"params", throne}}));
    }

    void joinAllianceOf(int neighbour) {
        int id = 0;
        // The callback writes to a local variable that is read right after the call, so it must
        // have run by then. The neighbour must belong to an alliance, because the result is
        // dereferenced.
        servers.game().changeRealm([&](server::Realm& realm) {
            id = server::alliances::allianceOf(realm, std::to_string(server::Land::keyOf(1, neighbour)))->id();
        });
        // Joining goes through an ordinary request, so client and server both take part, unlike in
        // tests that set only the client's alliance id.
        request::joinAlliance(std::to_string(id));
    }

    /// Takes the city off the map. The client receives no notification.
    void removeCity() {
        servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) { lord.gridId = 0; });
    }

    /// Takes the city off the map and notifies the client, as the last of several lost raids does.
    void destroyCity() {
        // The server's record changes before the news goes out, so a client that reacts at once by
        // asking the server finds the city already gone.
        removeCity();
        DseWorldPush news;
        news.set_type(op::worldNews::CityDestroyed);
        servers.game().push(news);
        rest();
    }

    /// Logs in again by the dialog about the lost connection.
    void reconnect() {
        // Counting before the dialog is confirmed lets the wait below recognise a new log-in. A
        // count taken later could already include it, and the wait would not end.
        const int logIns = servers.game().requestCount("DceInit");
        ASSERT_TRUE(eventually([this] { return dialog(); }));
        confirm();
        ASSERT_TRUE(eventually([&] { return servers.game().requestCount("DceInit") > logIns; }));
        settle();
        // Wait, because the client applies the log-in state in steps, one per frame.
        seconds(2);
        rest();
    }

    /// Jumps to the tile, then taps it. Some tiles are too far away to drag the map there.
    void tapTile(int index) {
        // Hides the function of the same name in the base class, which does the actual tap and is
        // therefore called by its qualified name. Without the qualification the function would
        // call itself.
        map()->gotoTilePoint(WorldController::getPointByIndex(index), false);
        rest();
        RoadStage::tapTile(index);
    }
    bool pressTitled(const char* textId) {
        // Searches the whole running scene by the title in the current language, so the caller
        // need not say which dialog holds the button. If two shown buttons share a title, the
        // first one found is pressed.
        return press(findShown<Button>(Director::getInstance()->getRunningScene(),
                                       [=](Button* button) { return button->getCurrentTitle() == lang(textId); }));
    }
};

// Follows a castle upgrade and the stone income with the map open. Stone is compared with the
// server after each stretch of time, so a wrong intermediate amount fails even if the final one is
// right.
TEST_F(WorldRoad, TheCityContinuesWhileTheMapIsOpen) {
    const auto stone = [] { return data()->resourceInfo.amount(ResourceType::Stone); };
    const auto power = [] { return data()->playerInfo.getTotalPower(); };
    const auto castle = [] { return buildings()->getMainCityLv(); };
    const int level = castle();
    const double weakness = power();
    // The second argument is the gold to spend. With 0 the upgrade takes its normal time, which is
    // why the level is still the old one a few lines below.
    ASSERT_TRUE(buildings()->startUpFunBuild(FUN_BUILD_CASTLE_ID, 0, false));
    settle();
    // Taken after the upgrade has started, when its price is already paid. The increase checked at
    // the end therefore comes from production and is not hidden by the cost.
    const int before = stone();
    EXPECT_EQ(castle(), level);
    // Copied before the loop, because the building's own entry may change when the upgrade ends,
    // and the loop needs a fixed limit.
    const double end = data()->buildingList.at(FUN_BUILD_CASTLE_ID).updateTime;
    while (now() <= end) {
        // One long frame lets the time pass quickly; the short frames after it give the client the
        // chance to take in what the server sent meanwhile.
        frames(1, 290);
        // Run several frames, because the client handles one push per frame.
        frames(10, 1);
        settle();
        ASSERT_EQ(stone(), player().resources[3]);
    }
    settle();
    EXPECT_GT(stone(), before);
    EXPECT_EQ(castle(), level + 1);
    EXPECT_EQ(world()->players[data()->playerInfo.name].level, level + 1) << "the map shows the new level";
    EXPECT_EQ(power(), player().power());
    EXPECT_GT(power(), weakness);
}

// Covers a building that finishes by time and one that is finished with gold, both with the map
// open. The comparison with the server is made before and after the return to the city, so an
// upgrade that is lost or counted twice by the change of scene shows up.
TEST_F(WorldRoad, AnUpgradeThatEndsWhileTheMapIsOpenCountsThere) {
    const int ground = buildings()->getMaxLvBuildByType(FUN_BUILD_DRILL_GROUND), before = TroopsController::getMaxSoilder();
    const int level = data()->buildingList.at(ground).level;
    ASSERT_TRUE(buildings()->startUpFunBuild(ground, 0, false));
    settle();
    while (data()->buildingList.at(ground).updateTime >= now()) frames(1, 60);
    seconds(0.5f);
    // The notice must be on the screen of the map, not wait for the return to the city.
    EXPECT_NE(screenText().find(lang(texts::upgradeFinished)), std::string::npos);
    EXPECT_EQ(data()->buildingList.at(ground).level, level + 1);
    EXPECT_GT(TroopsController::getMaxSoilder(), before);

    // A field that is upgraded for gold continues to produce.
    constexpr int field = 415000103;
    // Brings the hourly output up to date before it is read, so the later comparison does not
    // start from an old number.
    buildings()->updateAllOutPut();
    const double wood = buildings()->outputPerHour[ResourceType::Wood];
    // Passing the price of an immediate upgrade finishes the field at once. No loop over time is
    // needed, unlike for the drill ground above.
    ASSERT_TRUE(buildings()->startUpFunBuild(field, buildings()->upgradeJob(field).goldAtOnce, false));
    settle();
    frames(3, 1);
    EXPECT_GT(buildings()->outputPerHour[ResourceType::Wood], wood);
    EXPECT_EQ(differences(factsInGame(), factsOnServer(player()), 20), "");
    goHome();
    frames(3, 1);
    settle();
    EXPECT_EQ(data()->buildingList.at(ground).level, level + 1);
    EXPECT_EQ(differences(factsInGame(), factsOnServer(player()), 20), "");
}

// Checks the number of soldiers at home at both ends of the trip: it falls by exactly the number
// chosen and returns to the old value after the recall.
TEST_F(WorldRoad, SoldiersGatherOnAFieldAndComeHomeWhenRecalled) {
    const int field = nearest(ResourceFieldTile), before = soldiersAtHome();
    tapTile(field);
    ASSERT_TRUE(choose(ButtonOccupy));
    // The march screen already has a choice of soldiers when it opens. It must be read before
    // setting out, while the screen still exists.
    const int chosen = SoldierCell::chosenTotal();
    ASSERT_GT(chosen, 0);
    ASSERT_TRUE(setOut());
    EXPECT_EQ(soldiersAtHome(), before - chosen);
    ASSERT_TRUE(marchOn([&] { return world()->findStationed(field); }));
    tapTile(field);
    ASSERT_TRUE(choose(ButtonGoHome));
    EXPECT_TRUE(marchOn([&] { return soldiersAtHome() == before; }));
}

TEST_F(WorldRoad, AFieldsDialogFollowsItsGatherersUntilTheyLeave) {
    const int field = nearest(ResourceFieldTile);
    // Without this wrapper a failure in gatherOn() would leave only that helper, and the test
    // would go on with no gatherers and no open ring.
    ASSERT_NO_FATAL_FAILURE(gatherOn(field));
    ASSERT_TRUE(choose(ButtonInformation));
    ASSERT_TRUE(top<ResourceTileInfoPopUpView>());
    // The push is handed to the client directly. Twice the wire unit has to appear as 7,200, so
    // one unit stands for 3,600 in the displayed speed.
    ResourceSpeedPush::handleResponse(rowOf({{"uuid", march().uuid}, {"spd", 2 * GatheringInfo::wireSpeed}}));
    frames(2);
    EXPECT_TRUE(shows(lang(texts::gatheringSpeed, "7,200")));

    constexpr int gatheringBoosts = 8;
    // The boost is given a start of now and an end 60 seconds later. The frame that follows lets
    // no time pass, so the remaining time must read exactly one minute.
    const double time = world()->getTime();
    items()->statusTimes[gatheringBoosts] = rowOf({{"startTime", time}, {"endTime", time + 60}});
    frames(1, 0);
    EXPECT_TRUE(shows(lang(texts::fasterGatheringFor) + "00:01:00"));

    worldScreens::recallFrom(field);
    EXPECT_TRUE(marchOn([] { return !top<ResourceTileInfoPopUpView>(); }));
    // Waiting for the march to vanish would prove too little: the march must still exist when the
    // dialog has closed, so it was the departure that closed it.
    EXPECT_FALSE(world()->marches.empty()) << "the dialog closes when the soldiers set out for home";
}

TEST_F(WorldRoad, TheThronesOpenPageNamesItsNewHolder) {
    map()->gotoTilePoint(WorldController::getPointByIndex(WorldController::throneIndex), false);
    rest();
    // The last two times are the start and the end of the war. With a start 50 seconds ago and an
    // end in an hour, the war is running during the test.
    world()->updateWorldActivityTime(FIGHT_OF_KING, now() - 100, now() - 50, now() + 3600);
    // The page is created for the throne's front tile, while the push names the throne's main
    // index. The page must still recognise the change as its own.
    popups()->addPopupView(WarBuildInfoPopUpView::create(world()->tileAt(ways::frontTileOf(WorldController::throneIndex))));
    rest();
    takeThrone("Ysolde");
    EXPECT_TRUE(shows("Ysolde"));
}

// An open ring offers an attack on a throne held by someone else. Once the player holds it, that
// button would be wrong, so the ring must close without a tap.
TEST_F(WorldRoad, TheThronesOpenRingClosesForItsNewHolder) {
    map()->gotoTilePoint(WorldController::getPointByIndex(WorldController::throneIndex), false);
    rest();
    world()->updateWorldActivityTime(FIGHT_OF_KING, now() - 100, now() - 50, now() + 3600);
    map()->doTilePanelOpen(ways::frontTileOf(WorldController::throneIndex));
    rest();
    ASSERT_TRUE(map()->getTilePopup() && map()->getTilePopup()->findButton(ButtonAttack));
    takeThrone(data()->playerInfo.name);
    rest();
    EXPECT_FALSE(map()->getTilePopup());
}

TEST_F(WorldRoad, TheThronesOpenRingClosesWhenAMemberLeaves) {
    jumpTo({1, 501, 1001});
    rest();
    // A reference, so the alliance set on the next line lands in the client's own tile and is seen
    // when the ring is built.
    WorldCityInfo& throne = world()->tileAt(ways::frontTileOf(WorldController::throneIndex));
    // The throne and the player get the same alliance id, which makes the ring offer
    // reinforcements instead of an attack. Both are set only on the client.
    throne.throneAllianceId = "1";
    data()->playerInfo.setAllianceId("1");
    map()->doTilePanelOpen(throne.cityIndex);
    rest();
    ASSERT_TRUE(map()->getTilePopup() && map()->getTilePopup()->findButton(ButtonReinforce));
    data()->playerInfo.setAllianceId("");
    // Gives the ring a second to notice that the player has left the alliance; no push or tap
    // announces it here.
    seconds(1);
    EXPECT_FALSE(map()->getTilePopup()) << "soldiers sent as reinforcements would attack";
}

TEST_F(WorldRoad, AThroneWithoutItsDataHasNoMenu) {
    // Far enough to one side that the front tile is dropped while another part of the throne is
    // still known. The assertion below checks both halves of this, so a different map range fails
    // there and not in the real check.
    constexpr Point aside{28, 0};
    jumpTo({1, 501, 1001});
    rest();
    // The map forgets the distant front tile, which holds the data, before the rest of the throne.
    map()->gotoTilePoint(WorldController::getPointByIndex(WorldController::throneIndex) + aside, true);
    rest();
    const auto& tiles = world()->tiles;
    const auto part = std::find_if(tiles.begin(), tiles.end(), [](const auto& each) { return each.second.type == ThroneSeatTile; });
    ASSERT_TRUE(part != tiles.end() && !world()->findTile(ways::frontTileOf(WorldController::throneIndex)));
    // Opens the panel on whichever part of the throne is left, since the front tile can no longer
    // be used.
    map()->doTilePanelOpen(static_cast<int>(part->first));
    EXPECT_FALSE(map()->getTilePopup()) << "its buttons would offer an attack on the player's own throne, too";
}

TEST_F(WorldRoad, TheThronesOpenRingClosesWhenAWarBegins) {
    jumpTo({1, 501, 1001});
    rest();
    // The war starts 5 seconds from now. The ring is opened before that and may offer no attack
    // yet; the wait of 6 seconds then passes the start, and the buttons are out of date.
    world()->updateWorldActivityTime(FIGHT_OF_KING, now() - 100, now() + 5, now() + 3600);
    map()->doTilePanelOpen(ways::frontTileOf(WorldController::throneIndex));
    rest();
    ASSERT_TRUE(map()->getTilePopup() && !map()->getTilePopup()->findButton(ButtonAttack));
    seconds(6);
    EXPECT_FALSE(map()->getTilePopup()) << "its buttons do not offer an attack";
}

TEST_F(WorldRoad, AFieldsPageCountsToolsUsedMeanwhile) {
    constexpr int goodTools = 200427;
    const int field = nearest(ResourceFieldTile);
    // The pace before the tool is used is the base for the check: a field with a pace of 100 must
    // report 150 when it is tapped afterwards.
    const double pace = world()->tiles.at(field).resourcePace;
    // The item must exist on the server before the client asks to use it, because the server keeps
    // its own count.
    servers.game().changePlayer(server::LocalServers::uid, [=](server::PlayerState& lord) { lord.items[goodTools] = 1; });
    items()->useTool(goodTools, 1);
    rest();
    tapTile(field);
    EXPECT_NEAR(world()->tiles.at(field).resourcePace, 1.5 * pace, 0.01);
}

// The connection breaks at the moment the soldiers are asked for, first from the field's ring and
// then from the separate list. After the new log-in the view that waited must fill without another
// tap.
TEST_F(WorldRoad, AMarchsSoldiersLoadAfterALostConnection) {
    const int field = nearest(ResourceFieldTile);
    ASSERT_NO_FATAL_FAILURE(gatherOn(field));
    servers.game().closeInsteadOfAnswering("DceWorldOpt", op::world::MarchDetails);
    choose(ButtonInformation);
    // No answer has come yet, so there is nothing to list. Rows at this point would mean that the
    // view did not wait for the server.
    EXPECT_FALSE(shown<ResourceTroopInfo>());
    reconnect();
    EXPECT_TRUE(shown<ResourceTroopInfo>());
    popups()->removeAllPopupView();

    servers.game().closeInsteadOfAnswering("DceWorldOpt", op::world::MarchDetails);
    worldScreens::showOnMap(TroopInformationView::create(world()->findStationed(field)->uuid, false));
    reconnect();
    ASSERT_TRUE(shown<TroopArmyCell>());
    // The number of rows after one complete answer is the standard for the second view. The new
    // day makes that view load again, and rows must be replaced, not appended.
    const std::size_t rows = allShown<TroopArmyCell>(shown<TroopInformationView>()).size();
    TroopInformationView* again = TroopInformationView::create(world()->findStationed(field)->uuid, false);
    worldScreens::showOnMap(again);
    post("msg_new_day");
    rest();
    EXPECT_EQ(allShown<TroopArmyCell>(again).size(), rows) << "the second answer after midnight adds no rows";
}

TEST_F(WorldRoad, ACampAppearsAndLeadsToItsSoldiers) {
    // Picks land on which a camp can stand: not blocked, more than 3 away from the city, and not
    // part of some other city.
    const int land = nearest(OriginTile, [](const WorldCityInfo& tile) {
        return tile.terrainType != "stop" && world()->getDistance(tile) > 3 && tile.parentCityIndex == -1;
    });
    tapTile(land);
    ASSERT_TRUE(choose(ButtonOccupy));
    ASSERT_TRUE(setOut());
    ASSERT_TRUE(marchOn([&] { return world()->findStationed(land); }));
    rest();
    EXPECT_TRUE(map()->state().tileNodes.count(land));
    // Imitates an old answer that calls the tile empty: the client's tile is cleared and the map
    // is told of it, while the march is still stationed there. The camp's picture must stay
    // because of that march.
    world()->tileAt(land).vacate();
    map()->onReleaseCity(world()->tileAt(land));
    frames(2);
    EXPECT_TRUE(map()->state().tileNodes.count(land)) << "an outdated answer removes no camp";
    tapTile(land);
    EXPECT_TRUE(choose(ButtonGoHome));
    rest();
    EXPECT_EQ(world()->tileAt(land).type, OriginTile);

    DseWorldPush news;
    news.set_type(op::worldNews::TileChanged);
    // A reference into the message, so the setters below fill the news itself. They must run
    // before the push is sent.
    ExWorldPoint& camp = *news.mutable_worldpoint();
    // Shows the other way a camp can appear: another lord's camp arrives by a push, without a
    // march of the player's own.
    camp.set_gridid(nearest(OriginTile));
    camp.set_pttype(CampTile);
    camp.mutable_user()->set_nickname("Ann");
    servers.game().push(news);
    settle();
    EXPECT_EQ(world()->tileAt(camp.gridid()).owner, "Ann");
    EXPECT_TRUE(map()->state().tileNodes.count(camp.gridid()));
}

// The button behind the guide node opens the march screen. Stamina is compared only after the
// march exists, so a refused march cannot pass as a paid one.
TEST_F(WorldRoad, AttackingAMonsterCostsStamina) {
    const int stamina = world()->stamina;
    tapTile(nearest(FieldMonsterTile));
    ASSERT_TRUE(shown<WildMonsterPopUp>());
    press(shown<WildMonsterPopUp>()->getGuideNode());
    ASSERT_TRUE(setOut());
    EXPECT_EQ(world()->getCurrentMarchCount(), 1);
    EXPECT_LT(world()->stamina, stamina);
}

// Tiles and monsters use different kinds of menu. Opening the page for a monster must also take
// away the ring left from the other tile.
TEST_F(WorldRoad, AMonstersPageOpensWhileAnotherTilesRingIsOpen) {
    tapTile(nearest(ResourceFieldTile));
    ASSERT_TRUE(map()->getTilePopup());
    tapTile(nearest(FieldMonsterTile));
    EXPECT_TRUE(shown<WildMonsterPopUp>());
    EXPECT_FALSE(map()->getTilePopup());
}

TEST_F(WorldRoad, AMonstersOpenPageFollowsItsHealth) {
    WorldCityInfo& lair = world()->tileAt(nearest(FieldMonsterTile));
    // The test lowers the health by one and expects a living monster, so it needs at least 2 to
    // start with.
    ASSERT_GT(lair.monsterLife, 1);
    tapTile(lair.cityIndex);
    ASSERT_TRUE(shown<WildMonsterPopUp>());
    // The tile is changed directly and no news is posted. The open page has to read the health
    // again by itself, and it closes when the health reaches 0.
    --lair.monsterLife;
    rest();
    EXPECT_TRUE(shows(lang(texts::monsterLives, CC_ITOA(lair.monsterLife), CC_ITOA(lair.monsterMaxLife))));
    lair.monsterLife = 0;
    rest();
    EXPECT_FALSE(shown<WildMonsterPopUp>());
}

// The march screen is opened while the monster is still there, and the monster leaves before the
// soldiers do. Neither a march nor a loss of stamina may result.
TEST_F(WorldRoad, HuntersStayHomeWhenTheirMonsterHasLeft) {
    const int lair = nearest(FieldMonsterTile), stamina = world()->stamina;
    tapTile(lair);
    ASSERT_TRUE(shown<WildMonsterPopUp>());
    press(shown<WildMonsterPopUp>()->getGuideNode());
    // The server's record marks the lair as taken for longer than the test lasts. The client's
    // tile is cleared separately below, so both sides agree that nothing is left to hunt.
    servers.game().changeRealm([&](server::Realm& realm) {
        kept::Land::Change& change = (*realm.of<kept::Land>().mutable_changes())[server::Land::keyOf(1, lair)];
        change.set_taken(9);
        change.set_heals_at(server::worldTime() + 9999);
    });
    world()->tileAt(lair).vacate();
    ASSERT_TRUE(setOut());
    EXPECT_EQ(world()->getCurrentMarchCount(), 0);
    EXPECT_EQ(world()->stamina, stamina);
}

TEST_F(WorldRoad, AQuestLeadsToAnotherMonsterAfterAHunt) {
    QuestController* quests = QuestController::getInstance();
    const auto findTarget = [&] {
        // Resetting the index first keeps the arrow of an earlier search from being taken for a
        // new result. If the search finds nothing, -1 comes back and the caller's check fails.
        quests->arrowTileIndex = -1;
        quests->goToQuestTarget(quests->findQuest("2200206"));
        eventually([&] { return quests->arrowTileIndex > 0; });
        return quests->arrowTileIndex;
    };
    const int hunted = findTarget();
    ASSERT_GT(hunted, 0);
    seconds(2);
    // The hunted monster disappears on the server and on the client. If only one side changed, the
    // second search could be led back to the same tile.
    servers.game().changeRealm([&](server::Realm& realm) {
        kept::Land::Change& change = (*realm.of<kept::Land>().mutable_changes())[server::Land::keyOf(1, hunted)];
        change.set_taken(9);
        change.set_heals_at(server::worldTime() + 9999);
    });
    world()->tileAt(hunted).vacate();
    const int next = findTarget();
    EXPECT_GT(next, 0);
    EXPECT_NE(next, hunted);
}

// The answer with the map data takes 20 seconds, longer than the 10.5 seconds the test waits. The
// player must read that the request failed, not that no target exists, because the search had no
// data to judge by.
TEST_F(WorldRoad, AQuestWithoutMapDataReportsNoMissingTarget) {
    constexpr float longestSearch = 10;
    servers.game().answerLate("DceWorldOpt", 2 * longestSearch, op::world::Look);
    quests()->goToQuestTarget(quests()->findQuest("2200206"));
    seconds(longestSearch + 0.5f);
    EXPECT_TRUE(findText(scene(), lang("client.notSent")));
    EXPECT_FALSE(findText(scene(), lang("client.noTargetNearby")));
}

// Three visits to the same throne: as an attacker, as a defender of the own alliance's throne, and
// to save it as a favourite. Open dialogs are removed in between, so one visit cannot answer for
// the next.
TEST_F(WorldRoad, AttackingTheThroneAsksAShieldedPlayer) {
    jumpTo({1, 501, 1001});
    rest();
    // The shield is set on the client only; its end lies far enough ahead to last through the
    // test.
    data()->playerInfo.protectEndTime = world()->getTime() + 9999;
    data()->playerInfo.setAllianceId("1");
    const auto open = [this] {
        map()->doTilePanelOpen(ways::frontTileOf(WorldController::throneIndex));
        rest();
    };
    open();
    ASSERT_TRUE(choose(ButtonAttack)) << screenText();
    EXPECT_EQ(question(), lang(texts::askToEndPeaceTreaty));
    popups()->removeAllPopupView();
    // With the same alliance id as the player, the throne offers defence in place of attack, and
    // no question about the shield may appear.
    world()->tileAt(ways::frontTileOf(WorldController::throneIndex)).throneAllianceId = "1";
    open();
    ASSERT_TRUE(choose(ButtonDefendThrone)) << screenText();
    EXPECT_NE(question(), lang(texts::askToEndPeaceTreaty)) << "defending the throne is no attack";
    popups()->removeAllPopupView();
    open();
    press(map()->getTilePopup()->getFavoriteButton());
    ASSERT_TRUE(pressTitled(texts::ok));
    ASSERT_EQ(world()->favorites.size(), 1u);
    EXPECT_EQ(world()->favorites.begin()->second.name, lang(texts::throne));
    // The ring was opened on the front tile, yet the favourite must point to the throne's main
    // index, so that it leads to the same place as the coordinates of the throne.
    EXPECT_EQ(world()->favorites.begin()->second.point, WorldController::getPointByIndex(WorldController::throneIndex));
}

TEST_F(WorldRoad, ARefusedSoldierListSaysThatNobodyIsThere) {
    // The refusal must be arranged before the view is created, because the view asks for its
    // soldiers by itself.
    servers.game().refuseNext("DceWorldOpt", 10001, op::world::MarchDetails);
    worldScreens::showOnMap(TroopInformationView::create("4711", false));
    rest();
    // The refusal may or may not bring up a message. It is confirmed if it does, so that the text
    // below can be looked for in the list.
    if (dialog()) confirm();
    EXPECT_TRUE(findText(shown<TroopInformationView>(), lang(texts::noTroopsHere)));
}

// Scouts march without soldiers, so the answer is a real one with an empty list. The text must be
// the same as after a refusal.
TEST_F(WorldRoad, TheSoldierListOfScoutsSaysThatNobodyIsThere) {
    ASSERT_TRUE(scout(weakNeighbour()));
    worldScreens::showOnMap(TroopInformationView::create(march().uuid, false));
    rest();
    EXPECT_TRUE(findText(shown<TroopInformationView>(), lang(texts::noTroopsHere)));
}

// The square window is lower than usual. Both edges of the panels are checked in screen
// coordinates, with 1 unit of leeway for rounding.
TEST_F(WorldRoad, TheSoldierListFitsIntoALowWindow) {
    constexpr float side = 640;
    Director::getInstance()->setFrameSize(side, side);
    worldScreens::showOnMap(TroopInformationView::create("4711", false));
    rest();
    findShown<NineSlice>(shown<TroopInformationView>(), [&](const NineSlice* panel) {
        EXPECT_GE(panel->convertToWorldSpace({0, 0}).y, -1);
        EXPECT_LE(panel->convertToWorldSpace({0, panel->getContentSize().height}).y, side + 1);
        // Returning false keeps the search going, so every panel in the view is measured, not just
        // the first.
        return false;
    });
}

TEST_F(WorldRoad, ARingKeepsItsSizeAndClosesOnTheBackKey) {
    const int field = nearest(ResourceFieldTile);
    // The map is halved so that a ring which wrongly shared the map's scale would be visible in
    // the measurement below.
    map()->getMap()->setScale(0.5f);
    map()->gotoTilePoint(WorldController::getPointByIndex(field), false);
    rest();
    // The position is converted through the scaled map, so the tap lands on the field as it is
    // drawn at this scale.
    tap(map()->getMap()->convertToWorldSpace(DynamicTiledMap::positionOfTile(field)));
    ASSERT_TRUE(map()->getTilePopup());
    EXPECT_GT(world()->tileAt(field).resourceAmount, 0) << "the amount is known before the details arrive, and limits the march";
    const Button* gather = map()->getTilePopup()->findButton(ButtonOccupy);
    press(gather);
    ASSERT_FALSE(shown<BattleView>());
    ASSERT_TRUE(map()->getTilePopup());
    // At the map's scale of 0.5, a length of 100 would cover exactly 50 on the screen. More than
    // 50 shows that the ring does not shrink with the land.
    EXPECT_GT(gather->convertToWorldSpace({100, 0}).x - gather->convertToWorldSpace({}).x, 50);

    map()->onPopupViewClear();
    rest();
    // The back key must be used up by the open ring. A scene change at this point would mean that
    // it also left the map.
    ASSERT_FALSE(SceneTransition::isUnderWay());
    EXPECT_FALSE(map()->getTilePopup());
}

TEST_F(WorldRoad, AConfirmationCoversTheMapsDialogs) {
    worldScreens::openScout(weakNeighbour());
    rest();
    YesNoDialog::show(lang(texts::askToFinishJobNow), nullptr);
    rest();
    // The close buttons of both dialogs are in the same place: the tap must close only the upper dialog.
    const std::vector<Button*> buttons = allShown<Button>(dialog());
    ASSERT_FALSE(buttons.empty());
    press(buttons.front());
    EXPECT_FALSE(dialog());
    EXPECT_TRUE(shown<ScoutInfo>());
}

// Purchase results arrive two frames after a change of scene has been started. The notices have to
// outlive the change and appear in the given order, each one after the previous has been closed.
TEST_F(WorldRoad, APurchaseNoticeSurvivesAChangeOfScene) {
    const auto buy = [](bool bringsGoods) {
        const Ref<Dictionary> result = rowOf({{"status", 0}, {"itemId", "9001"}});
        // A result with a reward list leads to the page of goods and then the dialog; a result
        // without it leads straight to the dialog.
        if (bringsGoods) result->setObject(Array::create(), "reward");
        CCCommonUtils::payParseData(result);
    };
    const std::pair<std::function<void()>, std::vector<const char*>> purchases[] = {{[&] { buy(true); }, {"FreeListView", "YesNoDialog"}},
                                                                                    {[&] { buy(false); }, {"YesNoDialog"}},
                                                                                    {[] { post("recharge_open_mail"); }, {"YesNoDialog"}}};
    // The fixture leaves the client on the map, so the first change goes to the city and is a real
    // one.
    int scene = SCENE_ID_CITY;
    for (const auto& [arrive, views] : purchases) {
        scenes()->gotoSceneById(scene);
        // The sum of both ids minus the current one gives the other, so the target alternates
        // between city and map from case to case.
        scene = SCENE_ID_CITY + SCENE_ID_WORLD - scene;
        frames(2);
        arrive();
        seconds(3);
        for (const char* view : views) {
            ASSERT_TRUE(ViewTable::isA(top(), view)) << view;
            top()->closeSelf();
            seconds(0.5f);
        }
    }
}

// A page that opens by itself must not cover a dialog of the map. It is held back while the scout
// dialog is open and shown once that dialog closes.
TEST_F(WorldRoad, AutomaticPagesWaitForTheMapsDialogs) {
    const struct {
        const char* view;
        std::function<void()> comes;
    } cases[] = {
        {"FreeListView",
         [] {
             const Ref<Dictionary> result = rowOf({{"status", 0}, {"itemId", "9001"}, {"google_code", 0}});
             result->setObject(Array::create(), "reward");
             CCCommonUtils::payParseData(result);
         }},
        {"UserUpgradeView",
         [this] {
             // Experience equal to the full bar is enough for the next level. The push then tells
             // the client, which would normally open the page at once.
             servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) { lord.gainExp(lord.expMax()); });
             servers.game().push(player().lordNews());
         }},
    };
    for (const auto& [view, comes] : cases) {
        SCOPED_TRACE(view);
        worldScreens::openScout(weakNeighbour());
        rest();
        comes();
        rest();
        // The waiting page does not count as the top popup, and the scout dialog is not reported
        // there either, so nothing is expected.
        EXPECT_FALSE(top());
        press(findShown<Button>(shown<ScoutInfo>()));
        EXPECT_FALSE(shown<ScoutInfo>());
        ASSERT_TRUE(ViewTable::isA(top(), view));
        top()->closeSelf();
    }
}

// The first half checks the price of scouting, the second the gain from the attack. The client's
// numbers are compared with the server's both times, so a cost or a gain that only one side books
// is found.
TEST_F(WorldRoad, ANeighbourIsScoutedForStoneAndThenPlundered) {
    const int city = weakNeighbour();
    // A copy of the stores before the test. Index 3 is compared with the client's stone and index
    // 2 with its iron.
    const auto before = player().resources;
    ASSERT_TRUE(scout(city));
    ASSERT_EQ(world()->getCurrentMarchCount(), 1);
    EXPECT_EQ(march().mType, MethodScout);
    EXPECT_LT(player().resources[3], before[3]);
    EXPECT_EQ(data()->resourceInfo.amount(ResourceType::Stone), player().resources[3]);
    // The scouts must be back before the attack starts, so that the march counted afterwards is
    // the attack and nothing else.
    ASSERT_TRUE(marchOn([] { return !world()->getCurrentMarchCount(); }));

    tapTile(city);
    ASSERT_TRUE(choose(ButtonAttack));
    ASSERT_TRUE(setOut());
    ASSERT_EQ(world()->getCurrentMarchCount(), 1);
    // The march has to be gone and soldiers have to be at home. The second condition keeps the
    // test from going on before the returned soldiers are booked.
    ASSERT_TRUE(marchOn([] { return !world()->getCurrentMarchCount() && soldiersAtHome(); }));
    EXPECT_GT(player().resources[2], before[2]);
    EXPECT_EQ(data()->resourceInfo.amount(ResourceType::Iron), player().resources[2]);
    for (const auto& [id, kind] : player().army) EXPECT_EQ(data()->armyList[std::to_string(id)].free, kind.free()) << id;
}

// Two ways for a march to fail, a refusal by the server and a lost connection. Neither may take
// stone or soldiers, nor leave something behind for the next march.
TEST_F(WorldRoad, SoldiersWhoDoNotSetOutCostNothing) {
    const int atHome = soldiersAtHome(), city = weakNeighbour();
    servers.game().refuseNext("DceWorldOpt", server::NotNow, 21);
    ASSERT_TRUE(scout(city));
    ASSERT_EQ(world()->getCurrentMarchCount(), 0);
    EXPECT_EQ(data()->resourceInfo.amount(ResourceType::Stone), player().resources[3]);
    popups()->removeAllPopupView();

    tapTile(nearest(ResourceFieldTile));
    ASSERT_TRUE(choose(ButtonOccupy));
    // The connection is closed before the tap on the attack button, so the order cannot reach the
    // server. It is opened again afterwards to give a leftover order the chance to do harm.
    NetManager::getInstance()->CloseConnect();
    tap(shown<BattleView>()->getGuideNode("attack"));
    NetManager::getInstance()->ReConnect();
    seconds(2);
    rest();
    ASSERT_EQ(world()->getCurrentMarchCount(), 0);
    EXPECT_FALSE(troops()->battleSaved) << "saved soldiers would join the next march";
    ASSERT_TRUE(scout(city));
    ASSERT_EQ(world()->getCurrentMarchCount(), 1);
    // The scouts are out at this moment, but they take no soldiers, so the number at home must be
    // the one from the start.
    EXPECT_EQ(soldiersAtHome(), atHome);
}

TEST_F(WorldRoad, ScoutsWaitForTheirPrice) {
    servers.game().answerLate("DceWorldOpt", 5, op::world::ScoutingCost);
    // The result is not checked: the button is pressed while the price is unknown, and that press
    // must send nobody. The same button is pressed again once the price has come.
    scout(weakNeighbour());
    ASSERT_TRUE(shown<ScoutInfo>());
    EXPECT_EQ(world()->getCurrentMarchCount(), 0);
    seconds(5);
    rest();
    press(findShown<Button>(shown<ScoutInfo>(), [](Button* button) { return button->getContentSize().width > 200; }));
    EXPECT_EQ(world()->getCurrentMarchCount(), 1);
}

// First the details are refused, and the profile must open nevertheless. Then they are late, and
// the player closes the ring before they come; the delayed answer must not open a profile any
// more.
TEST_F(WorldRoad, AProfileOpensWhenTheTilesOwnerIsKnown) {
    const int city = weakNeighbour();
    servers.game().refuseNext("DceWorldOpt", 10001, op::world::TileDetails);
    tapTile(city);
    ASSERT_TRUE(choose(ButtonProfile));
    ASSERT_TRUE(shown<GeneralsPopupView>());
    popups()->removeAllPopupView();

    // Two answers are held back, so a further request for the details during this part cannot be
    // answered early either.
    for (int request = 0; request < 2; ++request) servers.game().answerLate("DceWorldOpt", 20, op::world::TileDetails);
    tapTile(city);
    choose(ButtonProfile);
    ASSERT_FALSE(shown<GeneralsPopupView>());
    map()->getTilePopup()->closeThis();
    seconds(20);
    rest();
    EXPECT_FALSE(shown<GeneralsPopupView>()) << "the menu has closed meanwhile";
}

TEST_F(WorldRoad, AnEarlyAttackStillWarnsOfAStrongLord) {
    // Counterpart of the level limit in weakNeighbour(). The city must also be without a shield,
    // so the question about its strength is the one to expect.
    constexpr int strong = 9;
    const auto city = std::find_if(world()->tiles.begin(), world()->tiles.end(), [](const auto& entry) {
        const PlayerTileInfo& owner = world()->players[entry.second.owner];
        return entry.second.type == CityTile && owner.level >= strong && owner.protectEnd <= world()->getTime();
    });
    ASSERT_NE(city, world()->tiles.end());
    servers.game().answerLate("DceWorldOpt", 5, op::world::TileDetails);
    tapTile(city->first);
    // The attack is chosen before the details arrive. The choice has to wait for them, and the
    // warning must then come up in place of the march screen.
    choose(ButtonAttack);
    seconds(5);
    rest();
    ASSERT_TRUE(dialog());
    EXPECT_TRUE(findText(dialog(), lang(texts::askToAttackStrongerLord)));
    EXPECT_FALSE(shown<BattleView>());
}

// The march screen is already open when the news comes that the city has left. The order must end
// in a message, and confirming it also closes the march screen.
TEST_F(WorldRoad, NoMarchGoesToACityThatHasMoved) {
    const int city = weakNeighbour(), anchor = world()->tileAt(city).mainIndex();
    tapTile(city);
    ASSERT_TRUE(choose(ButtonAttack));
    DseWorldPush news;
    news.set_type(op::worldNews::CityMoved);
    // The news names the old place by the city's main index, not by the tile that was tapped,
    // since a city covers several tiles.
    news.set_oldcitypoint(anchor);
    news.mutable_newcitypoint()->mutable_user()->set_nickname(world()->tileAt(city).owner);
    servers.game().push(news);
    rest();
    ASSERT_TRUE(setOut());
    EXPECT_EQ(question(), lang(texts::targetIsGone));
    EXPECT_EQ(world()->getCurrentMarchCount(), 0) << "the soldiers would camp on the empty land";
    confirm();
    EXPECT_FALSE(shown<BattleView>());
}

TEST_F(WorldRoad, ButtonsReactToTapsOnTheirCaptions) {
    tapTile(weakNeighbour());
    ASSERT_TRUE(map()->getTilePopup());
    // The touch hits the label on top of the button, not the button's bare area. The label must
    // let it through.
    EXPECT_TRUE(press(findText(map()->getTilePopup(), lang(texts::attackTile))));
    ASSERT_TRUE(shown<BattleView>());
    pressBack();
    // The offset is counted from the label's anchor point, so the touch lies on the caption but
    // not at its centre.
    tap(hud()->m_worldColectBtnLabel->convertToWorldSpaceAR({8, -5}));
    rest();
    EXPECT_TRUE(shown<FavoriteList>());
}

TEST_F(WorldRoad, MarchesContinueWhileAnotherAppIsOpen) {
    tapTile(nearest(ResourceFieldTile));
    ASSERT_TRUE(choose(ButtonOccupy));
    ASSERT_TRUE(setOut());
    // The order matters: the map is still open in the first pass, and the second one leaves it.
    // The same march is used for both.
    for (const bool isOnMap : {true, false}) {
        if (!isOnMap) {
            map()->onWorldLeave();
            ASSERT_TRUE(eventually([this] { return isInCity(); }));
        }
        Application::getInstance()->applicationDidEnterBackground();
        engine::clock::advance(5);
        Application::getInstance()->applicationWillEnterForeground();
        rest();
        EXPECT_EQ(world()->getCurrentMarchCount(), 1) << isOnMap;
        // The march also has an entry in the list of queues. Counting exactly 1 finds an entry
        // that is lost as well as one that is added again on the return.
        EXPECT_EQ(
            std::count_if(data()->queueList.begin(), data()->queueList.end(), [](const auto& each) { return each.second.isOfMarch(); }), 1)
            << isOnMap;
    }
}

TEST_F(WorldRoad, ChosenSoldiersSurviveAVisitToAnotherApp) {
    // The field is looked up once, when the function object is made, so each later call opens the
    // march screen for the same target.
    const auto open = [field = nearest(ResourceFieldTile)] { world()->openMarchDeploy(field, 0, 0); };
    open();
    rest();
    const int suggested = SoldierCell::chosenTotal();
    press(shown<BattleView>()->getGuideNode("quick"));
    const auto& free = troops()->freeSnapshot;
    // Any kind with more than 7 free soldiers will do. It is copied, because changing the choice
    // may alter the snapshot that it was found in.
    const std::string kind = std::find_if(free.begin(), free.end(), [](const auto& each) { return each.second > 7; })->first;
    ASSERT_EQ(troops()->updateTmpBattleData(kind, 7, kind), 7);
    Application::getInstance()->applicationDidEnterBackground();
    // Simulate that the system ends the game in the background: only the stored settings remain.
    popups()->removeAllPopupView();
    // Throws away unsaved settings, so what the march screen offers later can come only from what
    // was stored when the app went to the background.
    defaults()->reload();
    engine::clock::advance(5);
    Application::getInstance()->applicationWillEnterForeground();
    rest();
    ASSERT_FALSE(shown<BattleView>());
    // The stored choice of 7 is used for the first opening only. The second one must offer the
    // usual suggestion again.
    for (const int chosen : {7, suggested}) {
        open();
        rest();
        EXPECT_EQ(SoldierCell::chosenTotal(), chosen);
        popups()->goBackPopupView();
        rest();
    }
}

// Production has to be credited while the map is open. The run of 70 frames covers more than a
// minute, without any visit to the city.
TEST_F(WorldRoad, StoneReachesTheStoreWhileThePlayerLooksAtTheMap) {
    const int before = data()->resourceInfo.amount(ResourceType::Stone);
    frames(70, 1);
    EXPECT_GT(data()->resourceInfo.amount(ResourceType::Stone), before);
}

// Sends a march to a distant place, so that it is still under way while the panel, its list of
// soldiers and the speed-up are tried in turn.
TEST_F(WorldRoad, AMarchsPanelShowsItsSoldiersAndSpeedsItUp) {
    constexpr int ridingCrop = 200261;
    // Noted before the panel is used, because exactly one item may be spent in the end.
    const int held = player().items.at(ridingCrop);
    jumpTo({1, 331, 331});
    const Point far = map()->getViewCenterTilePoint();
    world()->openMarchDeploy(WorldController::getIndexByPoint(far), 0, 0);
    rest();
    ASSERT_TRUE(setOut());
    ASSERT_EQ(world()->getCurrentMarchCount(), 1);
    const double arrival = march().et;
    ASSERT_TRUE(press(shown<BuildQueueView>()));
    ASSERT_TRUE(shown<TroopInfoPanel>());
    press(shown<TroopInfoPanel>()->findButton(ButtonTroops));
    ASSERT_TRUE(shown<TroopGeneralCell>());
    // The first cell must lie below the upper edge of the window. A list placed too high would
    // exist and still be invisible.
    EXPECT_LT(shown<TroopGeneralCell>()->convertToWorldSpace({}).y, Director::getInstance()->getWinSize().height);
    // The back key closes the list of soldiers, so the panel must be opened from the row of the
    // march again.
    map()->onPopupViewClear();
    ASSERT_TRUE(press(shown<BuildQueueView>()));
    ASSERT_TRUE(shown<TroopInfoPanel>());
    press(shown<TroopInfoPanel>()->findButton(ButtonSpeedUp));
    ASSERT_TRUE(shown<UseCDToolView>());
    ASSERT_TRUE(press(shown<UseToolCell>()->getGuideNode()));
    EXPECT_EQ(march().et, arrival - 60);
    EXPECT_EQ(player().items.at(ridingCrop), held - 1);
}

TEST_F(WorldRoad, AMarchsOpenPanelOffersNoRecallOnceItHasTurned) {
    tapTile(weakNeighbour());
    ASSERT_TRUE(choose(ButtonAttack) && setOut());
    ASSERT_TRUE(press(shown<BuildQueueView>()));
    ASSERT_TRUE(shown<TroopInfoPanel>() && shown<TroopInfoPanel>()->findButton(ButtonRecall));
    // Calls the client's handler for a successful recall with a handmade answer. The march turns
    // round on the client while the panel is open.
    WorldMapView::doAfterMarchCancel(rowOf({{"marchId", march().uuid}, {"goodsId", itemIds::recall}}));
    rest();
    ASSERT_EQ(march().sType, MarchInfo::Back);
    ASSERT_TRUE(shown<TroopInfoPanel>());
    // A march on its way home cannot be recalled, but it can still be made faster, so one button
    // goes and the other stays.
    EXPECT_FALSE(shown<TroopInfoPanel>()->findButton(ButtonRecall));
    EXPECT_TRUE(shown<TroopInfoPanel>()->findButton(ButtonSpeedUp));
}

// The open list must change after the battle without being opened again. The final comparison with
// a newly opened list shows that it changed to the right content and not merely to something else.
TEST_F(WorldRoad, TheOpenListOfAMarchLosesTheFallen) {
    tapTile(weakNeighbour());
    ASSERT_TRUE(choose(ButtonAttack) && setOut());
    const auto list = [] { return allTextIn(shown<TroopInformationView>()); };
    worldScreens::showOnMap(TroopInformationView::create(march().uuid, false));
    rest();
    const std::string before = list();
    ASSERT_TRUE(marchOn([] { return march().sType == MarchInfo::Back; }));
    seconds(1);
    rest();
    const std::string after = list();
    EXPECT_NE(after, before);
    map()->onPopupViewClear();
    worldScreens::showOnMap(TroopInformationView::create(march().uuid, false));
    rest();
    EXPECT_EQ(after, list());
}

TEST_F(WorldRoad, FallenSoldiersAreRemovedFromTheChoice) {
    world()->openMarchDeploy(nearest(FieldMonsterTile), 0, 0);
    rest();
    // More than 10 soldiers must be chosen at first, otherwise cutting the supply to 10 would not
    // have to reduce the choice.
    ASSERT_GT(SoldierCell::chosenTotal(), 10);
    int left = 10;
    for (const char* news : {"msg_troops_back", "armyNumChange"}) {
        // Leaves a single kind with soldiers at home. The first news finds 10 of them and the
        // second 9, so each kind of news has to trigger its own correction.
        for (auto& [id, kind] : data()->armyList) kind.free = id == "107000" ? left : 0;
        post(news);
        EXPECT_EQ(SoldierCell::chosenTotal(), left--) << news;
    }
}

// Two boosts end while the march screen is open. Its text must then equal that of a screen opened
// after their end.
TEST_F(WorldRoad, TheChoiceShrinksWhenAMarchBoostEnds) {
    constexpr int time = 60;
    // So many soldiers that the size of the march is the limit and not the supply. Otherwise the
    // end of the boost would change nothing in the choice.
    data()->armyList.at("107000").free = 100000;
    data()->statusList[effects::MarchSizePercent] = {50, effects::MarchSizePercent, 0, now(), now() + time};
    data()->statusList[effects::MarchSpeed] = {50, effects::MarchSpeed, 0, now(), now() + time};
    const auto openAnew = [this, monster = nearest(FieldMonsterTile)] {
        popups()->removeAllPopupView();
        world()->openMarchDeploy(monster, 0, 0);
        rest();
        return screenText();
    };
    // Finds the label by its text, a slash and the current limit, so it works before and after the
    // limit changes. The colour is compared because it marks a boosted limit.
    const auto limitColor = [this] { return findText(front(), "/" + CC_CMDITOA(TroopsController::getMaxSoilder()))->getColor(); };
    const std::string boosted = openAnew();
    const Color3 colour = limitColor();
    engine::clock::advance(time);
    // A little more than a second, so that an update made once per second has surely run.
    seconds(1.1f);
    const std::string open = screenText();
    ASSERT_NE(open, boosted);
    EXPECT_NE(limitColor(), colour);
    EXPECT_EQ(open, openAnew());
}

TEST_F(WorldRoad, TypedCoordinatesLeadThereUnlessTheyNameNoPlace) {
    const Point home = map()->getViewCenterTilePoint();
    // One kingdom that does not exist and one column beyond the edge of the map. In both cases the
    // dialog stays open and the view does not move, so the next call types into the same dialog.
    for (const std::vector<int>& nowhere : {std::vector{9, 401, 601}, std::vector{1, 1500, 601}}) {
        jumpTo(nowhere);
        EXPECT_TRUE(shown<MoveToView>());
        EXPECT_EQ(map()->getViewCenterTilePoint(), home);
    }
    jumpTo({1, 401, 601});
    EXPECT_FALSE(shown<MoveToView>());
    EXPECT_EQ(map()->getViewCenterTilePoint(), Point(401, 601));

    // Jumps abroad and then home without the dialog. The coordinates offered are still the last
    // ones typed, but the kingdom must be the one now shown, 1 and not 2.
    jumpTo({2, 401, 601});
    map()->goHome();
    ASSERT_TRUE(marchOn([] { return !shown<ChangeServerCover>(); }));
    press(hud()->m_coordBG);
    // A set is enough, because the three expected texts differ from each other; the order of the
    // boxes does not matter here.
    std::set<std::string> offered;
    for (const EditBox* box : allShown<EditBox>(shown<MoveToView>())) offered.insert(box->getText());
    EXPECT_EQ(offered, (std::set<std::string>{"1", "401", "601"})) << "the kingdom is the one on view";
}

TEST_F(WorldRoad, PlacesShownToThePlayerAreInTheOwnKingdom) {
    const int field = nearest(ResourceFieldTile), land = findLand();
    // A quest made by hand with a single goal on the map, so the case does not depend on which
    // quests the sample player has.
    const Ref<QuestInfo> quest = adopt(new QuestInfo(Dictionary::create()));
    quest->goalType = QuestInfo::World;
    quest->goal = 1;
    // The order of the cases matters. The one about a rally's target leaves the march screen open
    // for the soldiers who set out, and their march is the one that the last case presses.
    const struct {
        const char* what;
        std::function<void()> show;
        std::function<bool()> isShown;
    } ways[] = {
        {"a place in a mail", [&] { jumpToTile(field, true); },
         [&] { return map()->getTilePopup() && map()->getTilePopup()->tile().mainIndex() == field; }},
        {"an invitation to move", [&] { followMoveInvitation("7", land); }, [] { return shown<MoveCityPopUpView>(); }},
        {"the city after its move",
         [] { map()->onCityMoveCallback(String::create(std::to_string(WorldController::getIndexByPoint(world()->cityPoint)))); },
         [] { return map()->getViewCenterTilePoint().distance(world()->cityPoint) < 3; }},
        {"a quest", [&] { quests()->goToQuestTarget(quest); },
         [] { return world()->tileAt(quests()->arrowTileIndex).type == ResourceFieldTile; }},
        {"a rally's target", [&] { world()->openMarchDeploy(field, 0, 0); }, [&] { return shown<BattleView>(); }},
        {"soldiers who set out", [this] { setOut(); }, [] { return world()->getCurrentMarchCount() == 1; }},
        {"a march", [this] { press(shown<BuildQueueView>()); }, [] { return shown<TroopInfoPanel>(); }},
    };
    for (const auto& [what, show, isShown] : ways) {
        // Start on the map of another kingdom: each case must return to the player's own. Only the case that sends soldiers starts on the
        // march screen, which the previous case has opened.
        if (!shown<BattleView>()) {
            jumpTo({2, 301, 301});
            ASSERT_EQ(data()->playerInfo.currentServerId, 2) << what;
            ASSERT_TRUE(marchOn([] { return !shown<ChangeServerCover>(); })) << what;
        }
        show();
        rest();
        ASSERT_TRUE(data()->playerInfo.isInSelfServer()) << what;
        ASSERT_TRUE(marchOn([] { return !shown<ChangeServerCover>(); })) << what;
        EXPECT_TRUE(isShown()) << what;
        // The frame for the move would otherwise stay open over the next case and disturb its
        // jump.
        if (shown<MoveCityPopUpView>()) popups()->removeAllPopupView();
    }
}

// An invitation starts loading the map, and the player goes elsewhere before the answer comes.
// Neither the late answer nor a later jump to another tile may bring the abandoned move dialog
// back.
TEST_F(WorldRoad, ALateMapDoesNotReturnToAnAbandonedTarget) {
    const int land = findLand(), field = nearest(ResourceFieldTile);
    const struct {
        const char* what;
        std::function<void()> leave;
    } ways[] = {
        {"home", [] { map()->onWorldLeave(); }},
        {"abroad",
         [] {
             map()->gotoTilePoint({301, 301}, 2, false);
         }},
        {"to the mail", [this] { press(hud()->m_mailBG); }},
    };
    constexpr double late = 10;
    for (const auto& [what, leave] : ways) {
        if (!map()) {
            ASSERT_TRUE(goToWorld()) << what;
        }
        servers.game().answerLate("DceWorldOpt", late, op::world::Look);
        followMoveInvitation("7", land);
        // A few frames let the client send the request for the map, so that it is really under way
        // when the player leaves.
        frames(4);
        leave();
        clock::advance(late);
        rest();
        if (!map()) {
            ASSERT_TRUE(goToWorld()) << what;
        }
        EXPECT_FALSE(shown<MoveCityPopUpView>()) << what;
        popups()->removeAllPopupView();
        jumpToTile(field, true);
        rest();
        ASSERT_TRUE(marchOn([] { return !shown<ChangeServerCover>(); })) << what;
        EXPECT_FALSE(shown<MoveCityPopUpView>()) << what;
        EXPECT_TRUE(map()->getTilePopup()) << what;
        // The next case begins in the city again, without a map, and opens it anew.
        goHome();
    }
}

TEST_F(WorldRoad, AMoveInvitationWaitsForAnOpenDialog) {
    const int land = findLand();
    constexpr double late = 10;
    servers.game().answerLate("DceWorldOpt", late, op::world::Look);
    const auto requests = [this] { return servers.game().requestCount("DceWorldOpt", op::world::Look); };
    const int before = requests();
    followMoveInvitation("7", land);
    // The dialog may be opened only after the request has gone out. This way the answer arrives
    // while the dialog is open, which is the situation to test.
    ASSERT_TRUE(eventually([&] { return requests() > before; }));
    YesNoDialog::showYesDialog("");
    clock::advance(late);
    rest();
    EXPECT_FALSE(shown<MoveCityPopUpView>());
    confirm();
    rest();
    EXPECT_TRUE(shown<MoveCityPopUpView>());
}

// News about the player's own city concerns the home kingdom. It must leave the tiles alone while
// the map shows another kingdom.
TEST_F(WorldRoad, AMoveAtHomeDoesNotShowInAnotherKingdom) {
    jumpTo({2, 301, 301});
    rest();
    const int there = ways::frontTileOf(findLand());
    DseWorldPush news;
    news.set_type(op::worldNews::CityMoved);
    news.set_oldcitypoint(there - 8);
    // An index grows by mapWidth per row, so the new place lies one row before the tile that is
    // checked at the end.
    news.mutable_newcitypoint()->set_gridid(there - WorldController::mapWidth);
    news.mutable_newcitypoint()->mutable_user()->set_nickname(data()->playerInfo.name);
    servers.game().push(news);
    rest();
    EXPECT_NE(world()->tileAt(there).owner, data()->playerInfo.name);
}

TEST_F(WorldRoad, TheCityMovesToASecondKingdom) {
    // The player is made king first, so that the last line can check that the office is lost with
    // the move.
    servers.game().changeRealm([](server::Realm& realm) { server::enthrone(realm, server::LocalServers::uid); });
    jumpTo({2, 301, 301});
    ASSERT_EQ(data()->playerInfo.currentServerId, 2);
    ASSERT_TRUE(marchOn([] { return !popups()->getCurrViewCount(); }));
    const int land = findLand();
    tapTile(land);
    ASSERT_TRUE(choose(ButtonTeleport));
    ASSERT_TRUE(shown<CrossServerMoveCityPopUpView>());
    // Goes to the gold store and back before moving. The move screen must return with its target
    // intact, since the city is later expected on the land chosen here.
    popups()->visit(GoldExchangeView::create());
    rest();
    pressBack();
    rest();
    ASSERT_TRUE(shown<CrossServerMoveCityPopUpView>()) << "the gold store leads back to the move";
    press(shown<CrossServerMoveCityPopUpView>()->getMoveButton());
    // The confirmation here is a label and not a titled button, so pressTitled() would not find
    // it.
    ASSERT_TRUE(press(
        findShown<CCLabelZD>(shown<CrossServerAlertPopUpView>(), [](CCLabelZD* label) { return label->getString() == lang(texts::ok); })));
    ASSERT_EQ(question(), lang(texts::askToUseMoveItem, toolInfo(itemIds::chosenMove).getName()));
    confirm();
    // First the old map has to go, then the new one has to be complete. Without the first wait the
    // second would be satisfied by the old map at once.
    ASSERT_TRUE(eventually([] { return !map(); }));
    ASSERT_TRUE(eventually([] { return map() && !SceneTransition::isUnderWay(); }));
    EXPECT_EQ(server::kingdomOf(player()), 2);
    EXPECT_EQ(data()->playerInfo.serverId, 2);
    EXPECT_TRUE(data()->playerInfo.isInSelfServer());
    EXPECT_EQ(WorldController::getIndexByPoint(world()->cityPoint), MoveCityPopUpView::anchorOf(land));
    EXPECT_FALSE(OfficeInfo::isKings(data()->playerInfo.officer)) << "a king who moves away loses the throne";
}

TEST_F(WorldRoad, AMoveAbroadKeepsItsKingdom) {
    // The lambda returns nothing, as fatal assertions require, and a failure leaves only the
    // lambda. That is why its calls are wrapped below.
    const auto openFrame = [this] {
        jumpTo({2, 301, 301});
        ASSERT_TRUE(marchOn([] { return !popups()->getCurrViewCount(); }));
        MoveCityPopUpView::open(findLand());
        rest();
        ASSERT_TRUE(shown<CrossServerMoveCityPopUpView>());
    };
    const auto goHomeByItself = [this] {
        map()->goHome();
        rest();
        ASSERT_TRUE(marchOn([] { return !shown<ChangeServerCover>(); }));
    };
    ASSERT_NO_FATAL_FAILURE(openFrame());
    ASSERT_NO_FATAL_FAILURE(goHomeByItself());
    EXPECT_FALSE(shown<MoveCityPopUpView>()) << "the frame would now mark land of another kingdom";
    popups()->removeAllPopupView();

    // In the second part the question is already open when the map goes home. The answer must
    // still refer to kingdom 2, for which the question was asked.
    ASSERT_NO_FATAL_FAILURE(openFrame());
    press(shown<MoveCityPopUpView>()->getMoveButton());
    ASSERT_TRUE(pressText(lang(texts::ok)));
    ASSERT_EQ(question(), lang(texts::askToUseMoveItem, toolInfo(itemIds::chosenMove).getName()));
    ASSERT_NO_FATAL_FAILURE(goHomeByItself());
    confirm();
    EXPECT_TRUE(eventually([this] { return server::kingdomOf(player()) == 2; }));
}

TEST_F(WorldRoad, OnlyLakesThatAreDrawnBlockTheLand) {
    jumpTo({2, 301, 301});
    rest();
    for (const auto& [index, tile] : world()->tiles) {
        // Works on a copy, so the client's tile keeps its terrain. Deriving the terrain anew must
        // give the same result; a difference would be a block that the drawn map does not show.
        WorldCityInfo drawn = tile;
        drawn.setOriginInfo();
        ASSERT_EQ(tile.terrainType, drawn.terrainType) << index;
    }
}

// Land that is free when the frame opens gets occupied. The button must be disabled and the reason
// must appear with the next refresh of the map.
TEST_F(WorldRoad, AMovesFrameShowsWhenTheLandIsTaken) {
    const int land = findLand();
    MoveCityPopUpView::open(land, "");
    rest();
    const Button* move = shown<MoveCityPopUpView>()->getMoveButton();
    const auto reason = [] {
        return findShown<CCLabelZD>(shown<MoveCityPopUpView>(),
                                    [](CCLabelZD* label) { return label->getString() == lang(texts::locationIsBlocked); });
    };
    ASSERT_TRUE(move->isEnabled());
    EXPECT_FALSE(reason());
    // One row from the anchor, so the taken tile is not the anchor itself but another one that the
    // city needs.
    const Point place = WorldController::getPointByIndex(MoveCityPopUpView::anchorOf(land)) + Point(0, 1);
    world()->tileAt(WorldController::getIndexByPoint(place)).type = CityTile;
    post("worldMapRefresh");
    EXPECT_FALSE(move->isEnabled());
    EXPECT_TRUE(reason());
}

TEST_F(WorldRoad, ADestroyedCityIsRebuiltElsewhere) {
    // The old city burns for another half hour. The time must be cleared by the rebuilding,
    // because it would not run out during the test.
    data()->cityFireTime = world()->getTime() + 1800;
    destroyCity();
    ASSERT_TRUE(press(findShown<Button>(shown<CityCrashView>())));
    EXPECT_FALSE(shown<CityCrashView>());
    EXPECT_EQ(WorldController::getIndexByPoint(world()->cityPoint), player().gridId);
    EXPECT_LE(data()->cityFireTime, world()->getTime()) << "nothing burns in the new city";
}

TEST_F(WorldRoad, ADestroyedCityIsCoveredWheneverItFell) {
    // The connection is closed before the city is removed, so no news can reach the client. It
    // learns of the loss only from the state it gets at the next log-in.
    const auto loseConnection = [this] {
        servers.game().closeConnections();
        removeCity();
        reconnect();
    };
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"on the map during a lost connection", loseConnection},
        {"in the city during a lost connection",
         [&] {
             goHome();
             loseConnection();
         }},
        {"while the game loads",
         [this] {
             // The server sends no pushes before this request.
             const auto countReady = [this] { return servers.game().requestCount("DcePlayerModify", op::player::ListStatuses); };
             const int before = countReady();
             launch();
             ASSERT_TRUE(eventually([&] { return countReady() > before; }));
             // Makes sure that the news really falls into the loading phase. Had the city scene
             // already opened, the case would repeat an ordinary loss.
             ASSERT_EQ(scenes()->getCurrentSceneId(), SCENE_ID_LOADING);
             destroyCity();
             ASSERT_TRUE(eventually([this] { return isInCity(); }));
             rest();
         }},
    };
    for (const auto& [when, fall] : cases) {
        SCOPED_TRACE(when);
        ASSERT_NO_FATAL_FAILURE(fall());
        ASSERT_TRUE(shown<CityCrashView>());
        ASSERT_TRUE(press(findShown<Button>(shown<CityCrashView>())));
        EXPECT_FALSE(shown<CityCrashView>());
        ASSERT_TRUE(map());
        // The button must also bring the view to the new city; a distance below 3 allows for
        // rounding when the map is centred.
        EXPECT_LT(map()->getViewCenterTilePoint().distance(WorldController::getPointByIndex(player().gridId)), 3);
    }
}

TEST_F(WorldRoad, AMoveUnderWaySavesADestroyedCity) {
    const int place = MoveCityPopUpView::anchorOf(findLand());
    // The city falls before the server receives the request to move it.
    destroyCity();
    ASSERT_TRUE(shown<CityCrashView>());
    // Sent directly, because the cover hides the map's own buttons. It imitates an order that was
    // given before the city fell.
    request::moveCityWithItem(place, itemIds::chosenMove);
    rest();
    EXPECT_FALSE(shown<CityCrashView>());
    EXPECT_EQ(WorldController::getIndexByPoint(world()->cityPoint), place);
    // Searches the shown text for the English word of the other message, which belongs to a city
    // rebuilt by the server and not to one that moved.
    EXPECT_EQ(screenText().find("rebuilt"), std::string::npos) << "the city has moved";
}

TEST_F(WorldRoad, NoticesAboveADestroyedCityWaitForTheNewScene) {
    destroyCity();
    scenes()->gotoSceneById(SCENE_ID_CITY);
    // Held by a counted reference, because the notice must stay alive while it waits and is
    // compared again at the end.
    const Ref<PopupBaseView> notice = PopupBaseView::create();
    // The scene is just changing and the cover is up, so the notice is refused for now. It must
    // appear later without being pushed again.
    EXPECT_FALSE(popups()->pushPop(notice));
    rest();
    EXPECT_EQ(top(), notice);
}

// A dialog and an input field lie open when the cover comes. Both are touched afterwards, and
// neither may react through the cover.
TEST_F(WorldRoad, DialogsBelowADestroyedCityIgnoreTouches) {
    bool isConfirmed = false;
    InputFieldMultiLine* field = InputFieldMultiLine::create(Size(200, 60), "edit_box.png", 24);
    YesNoDialog::show("", [&] { isConfirmed = true; })->addChild(field);
    rest();
    destroyCity();
    confirm();
    tap(field);
    EXPECT_FALSE(field->getIsEditing());
    rest();
    EXPECT_FALSE(isConfirmed);
}

TEST_F(WorldRoad, TheDestroyedCityScreenClosesWithTheLogOut) {
    destroyCity();
    logOut();
    frames(2);
    // Asked of the class and not searched in the scene, because logging out replaces what is
    // shown.
    EXPECT_FALSE(CityCrashView::isShown());
}

// Refusal, refusal and lost connection follow one another on the same cover. After each refusal
// its button must work again, otherwise the player could not get a new city.
TEST_F(WorldRoad, ADestroyedCityIsRebuiltAfterRefusalAndLoss) {
    destroyCity();
    servers.game().refuseNext("DceWorldOpt", server::NotNow, 5);
    ASSERT_TRUE(press(findShown<Button>(shown<CityCrashView>())));
    // The refusal's number is itself the id of the text that explains it.
    EXPECT_EQ(question(), lang(std::to_string(server::NotNow)));
    confirm();
    EXPECT_EQ(question(), "") << "the dialog is above the cover, so it can be confirmed";
    ASSERT_TRUE(findShown<Button>(shown<CityCrashView>())->isEnabled());
    servers.game().refuseNext("DceWorldOpt", server::NotNow, 5);
    ASSERT_TRUE(press(findShown<Button>(shown<CityCrashView>())));
    EXPECT_TRUE(popups()->getKeptOnTop()) << "the reason shows above the cover";
    confirm();
    rest();
    EXPECT_FALSE(dialog());
    servers.game().closeInsteadOfAnswering("DceWorldOpt", 5);
    ASSERT_TRUE(press(findShown<Button>(shown<CityCrashView>())));
    reconnect();
    EXPECT_FALSE(shown<CityCrashView>());
    EXPECT_EQ(WorldController::getIndexByPoint(world()->cityPoint), player().gridId);
    EXPECT_LT(map()->getViewCenterTilePoint().distance(world()->cityPoint), 3) << "the map shows the city's new place";
}

TEST_F(WorldRoad, ADestroyedCityIsRebuiltOnceDespiteALateAnswer) {
    const auto asked = [this] { return servers.game().requestCount("DceWorldOpt", op::world::Rebuild); };
    destroyCity();
    servers.game().answerLate("DceWorldOpt", 20, op::world::Rebuild);
    const Button* rebuild = findShown<Button>(shown<CityCrashView>());
    press(rebuild);
    // After 16 of 20 seconds the answer is still due. The button must stay disabled for that long,
    // so that the tap below sends no second request.
    seconds(16);
    ASSERT_TRUE(shown<CityCrashView>());
    EXPECT_FALSE(rebuild->isEnabled());
    tap(rebuild);
    // Together with the first wait this makes 21 seconds, just past the late answer.
    seconds(5);
    rest();
    EXPECT_FALSE(shown<CityCrashView>());
    EXPECT_EQ(question(), "");
    EXPECT_EQ(asked(), 1);
}

TEST_F(WorldRoad, APageOfKingsThatFailsIsAskedForAgain) {
    WorldCityInfo& throne = world()->tileAt(WorldController::throneIndex);
    // Marks the tile as a throne by hand, so the page can be opened without going there.
    throne.type = ThroneSeatTile;
    const auto newestKing = [&] {
        popups()->removeAllPopupView();
        popups()->addPopupView(WarBuildInfoPopUpView::create(throne));
        rest();
        pressTitled(texts::formerKings);
        EXPECT_FALSE(shows(lang(texts::noKingYet))) << "the text for an empty list must wait for an answer";
        // After the refusal the tab is empty. Leaving it and coming back has to ask again; when
        // the answer came at once, this step is skipped.
        if (!shown<FightInfoCell>()) {
            pressTitled(texts::throneDetails);
            pressTitled(texts::formerKings);
        }
        std::string row;
        for (const CCLabelZD* label : allShown<CCLabelZD>(shown<FightInfoCell>())) row += label->getString() + " ";
        return row;
    };
    servers.game().refuseNext("DceWorldOpt", 10001, 83);
    const std::string afterRefusal = newestKing();
    // The second call meets no refusal. Equal text means that the repeated request brought the
    // same first row as an undisturbed one.
    EXPECT_EQ(afterRefusal, newestKing());
}

TEST_F(WorldRoad, ARallyTakesOnlyAsManySoldiersAsFit) {
    // The third argument is the room left in the rally, here 10. It is smaller than the player's
    // own march, so it decides the choice.
    world()->openMarchDeploy(nearest(FieldMonsterTile), 0, 10, MethodJoinRally, -1, "1");
    rest();
    EXPECT_EQ(SoldierCell::chosenTotal(), 10);
    EditBox* box = shown<EditBox>();
    // Twelve digits do not fit into a 32-bit integer. The number must end at the limit of 10 and
    // not wrap round to something else.
    box->setText("999999999999");
    shown<SoldierCell>()->editBoxReturn(box);
    EXPECT_EQ(SoldierCell::chosenTotal(), 10);
    // With the full number chosen, this button clears the choice instead of filling it.
    pressTitled(texts::allOrNone);
    EXPECT_EQ(SoldierCell::chosenTotal(), 0);

    popups()->removeAllPopupView();
    const int before = soldiersAtHome();
    world()->openMarchDeploy(nearest(ResourceFieldTile), 0, 0, MethodRally, 1);
    rest();
    // Pressing the button succeeds, but the rally does not start here. The screen must stay
    // usable, with its button enabled and the soldiers still at home.
    ASSERT_TRUE(setOut());
    ASSERT_TRUE(shown<BattleView>());
    EXPECT_TRUE(static_cast<Button*>(shown<BattleView>()->getGuideNode("attack"))->isEnabled());
    EXPECT_EQ(soldiersAtHome(), before);
}

// With room for 10 the rally sets the limit, and a larger march would not help. With room for a
// whole march the player's own size is the limit, so exactly one more button is expected, the
// offer.
TEST_F(WorldRoad, ALargerMarchIsSoldOnlyWhereItHelps) {
    const auto buttonsWithRoomFor = [this](int soldiers) {
        popups()->removeAllPopupView();
        world()->openMarchDeploy(nearest(FieldMonsterTile), 0, soldiers, MethodJoinRally, -1, "1");
        rest();
        return allShown<Button>(top()).size();
    };
    EXPECT_EQ(buttonsWithRoomFor(10) + 1, buttonsWithRoomFor(TroopsController::getMaxSoilder()));
}

TEST_F(WorldRoad, TheRingOfACityClosesWhenTheCityGoes) {
    const int tile = weakNeighbour();
    // A copy, because the tile is cleared by the call below, which takes its data from here.
    const WorldCityInfo city = world()->tileAt(tile);
    tapTile(tile);
    ASSERT_TRUE(map()->getTilePopup() && map()->getTilePopup()->findButton(ButtonAttack));
    map()->doTeleport(0, city.parentCityIndex, city.owner);
    seconds(1);
    EXPECT_FALSE(map()->getTilePopup()) << "soldiers would camp on empty land";
}

TEST_F(WorldRoad, AFavouriteIsKeptAndLeadsBackToItsTile) {
    const int field = nearest(ResourceFieldTile);
    tapTile(field);
    ASSERT_TRUE(map()->getTilePopup());
    press(map()->getTilePopup()->getFavoriteButton());
    ASSERT_TRUE(shown<AddFavorite>());
    EditBox* name = findShown<EditBox>(shown<AddFavorite>());
    const std::string suggested = name->getText();
    ASSERT_FALSE(suggested.empty());
    name->setText("   ");
    ASSERT_TRUE(pressTitled(texts::ok));
    ASSERT_EQ(player().favourites.size(), 1u);
    EXPECT_EQ(world()->favorites.begin()->second.name, suggested) << "blanks are no name";
    // Moves the view away first, so the later check proves that the favourite brought it back.
    map()->gotoTilePoint(world()->cityPoint + Point(20, 20), false);
    press(hud()->m_faveBG);
    ASSERT_TRUE(press(shown<FavoriteListCell>()));
    EXPECT_FALSE(shown<FavoriteList>());
    EXPECT_EQ(map()->getViewCenterTilePoint(), WorldController::getPointByIndex(field));

    press(hud()->m_faveBG);
    // The second button of the row removes the favourite; the first one opens it for editing.
    press(allShown<Button>(shown<FavoriteListCell>()).at(1));
    // The answer comes without the kingdom's number. The client must still find the right entry
    // and remove it from its list.
    servers.game().leaveOutNext("DceWorldOpt", "serverID", op::world::RemoveFavourite);
    ASSERT_TRUE(pressText(dialog()->getYesTitle()));
    EXPECT_TRUE(player().favourites.empty());
    EXPECT_FALSE(shown<FavoriteListCell>());
    popups()->removeAllPopupView();
    ASSERT_TRUE(map()->getTilePopup()) << "the list of favourites opens the tile's ring";
    EXPECT_TRUE(map()->getTilePopup()->getFavoriteButton()->isShown()) << "the tile can be added to the favourites again";

    // The server saves the favourite, but its answer is lost. The list must be complete after the
    // next log-in, without a second attempt.
    servers.game().closeInsteadOfAnswering("DceWorldOpt", op::world::AddFavourite);
    request::addFavourite(field, FavoriteSpecial, "Kept");
    reconnect();
    EXPECT_EQ(world()->favorites.size(), 1u) << "the favourite is listed though its answer was lost";
}

TEST_F(WorldRoad, UpdatesKeepTheScrollPositionOfLists) {
    constexpr int many = 12, hour = 3600;
    for (int i = 0; i < many; ++i) {
        world()->favorites[i] = {Point(400 + i, 400), "field", FavoriteSpecial, data()->playerInfo.serverId, i};
        EnemyInfo& enemy = watchtower()->enemies.emplace_back();
        enemy.uid = std::to_string(i);
        // An arrival in an hour keeps the enemies in the list, since those that have arrived are
        // removed.
        enemy.setArrival(now() + hour);
    }
    const int tower = buildings()->getMaxLvBuildByType(FUN_BUILD_WATCHTOWER);
    const Ref<PopupBaseView> favourites = FavoriteList::create(), enemies = WatchtowerView::create(tower);
    for (const auto& [page, change] : {std::pair{favourites, "world_favo_add"}, {enemies, "msg_watch_tower"}}) {
        popups()->addPopupInView(page);
        rest();
        TableView* list = findShown<TableView>(page);
        // The offset is negative only if the content is higher than the visible part. Otherwise
        // the list could not scroll and the test would prove nothing.
        ASSERT_LT(list->minContainerOffset().y, 0);
        // Offset 0 is the end of the list that differs from the one shown at first. A list that
        // jumps back on an update would leave it.
        list->setContentOffset({});
        post(change);
        EXPECT_EQ(list->getContentOffset().y, 0) << change;
        popups()->removeAllPopupView();
        rest();
    }
}

TEST_F(WorldRoad, TheWarningOfAnAttackFitsInEachLanguage) {
    constexpr float wholeSize = 16;
    for (const char* language : {"de", "en"}) {
        defaults()->setStringForKey("preferred-language", language);
        // The texts are cached, so the stored language takes effect only after they are cleared
        // and loaded again.
        LocalController::shared()->clearLanguage();
        LocalController::shared()->init();
        world()->openMarchDeploy(weakNeighbour(), 1, 0);
        rest();
        const std::vector<CCLabelZD*> labels = allShown<CCLabelZD>(shown<BattleView>());
        const auto isWarning = [](const CCLabelZD* label) { return label->getString() == lang("client.soldiersMayFall"); };
        const auto warning = std::find_if(labels.begin(), labels.end(), isWarning);
        ASSERT_NE(warning, labels.end()) << language;
        // A label that is too long for its place gets a smaller font. The full size therefore
        // shows that the text fits.
        EXPECT_EQ((*warning)->getFontSize(), wholeSize) << language;
        popups()->removeAllPopupView();
        rest();
    }
}

TEST_F(WorldRoad, ARingIgnoresTouchesBelowAPage) {
    tapTile(nearest(ResourceFieldTile));
    const Button* star = map()->getTilePopup()->getFavoriteButton();
    PopupBaseView* page = PopupBaseView::create();
    // The page covers the whole window, so every touch on the ring below has to pass through it.
    // The same press works again once the page is gone.
    page->setContentSize(Director::getInstance()->getWinSize());
    popups()->addPopupInView(page);
    press(star);
    ASSERT_FALSE(shown<AddFavorite>());
    popups()->removeAllPopupView();
    press(star);
    EXPECT_TRUE(shown<AddFavorite>());
}

TEST_F(WorldRoad, FavouritesThatFailToLoadDoNotLookEmpty) {
    world()->areFavoritesKnown = false;
    // Only the next request is refused. In the first pass the list is unknown and may not claim to
    // be empty; the second pass asks again and may say so.
    servers.game().refuseNext("DceWorldOpt", 10001, 51);
    for (const bool isKnown : {false, true}) {
        popups()->addPopupInView(FavoriteList::create());
        rest();
        EXPECT_EQ(shows(lang(texts::noFavouritesHere)), isKnown);
        popups()->removeAllPopupView();
    }
}

TEST_F(WorldRoad, ACitysFavouriteCanBeEditedAndOpened) {
    tapTile(weakNeighbour());
    press(map()->getTilePopup()->getFavoriteButton());
    ASSERT_TRUE(pressTitled(texts::ok));
    press(hud()->m_faveBG);
    ASSERT_TRUE(press(findShown<Button>(shown<FavoriteListCell>())));
    ASSERT_TRUE(shown<AddFavorite>());
    ASSERT_TRUE(pressTitled(texts::ok));
    EXPECT_FALSE(hud()->m_faveNode->isShown());
    ASSERT_TRUE(press(findShown<Button>(shown<FavoriteListCell>())));
    // The back key must close the edit dialog alone, because the row of the list is pressed right
    // afterwards.
    shown<SceneContainer>()->keyBackClicked();
    rest();
    EXPECT_FALSE(shown<AddFavorite>());
    ASSERT_TRUE(press(shown<FavoriteListCell>()));
    ASSERT_TRUE(map()->getTilePopup());
    EXPECT_EQ(map()->getTilePopup()->tile().type, CityTile);
}

TEST_F(WorldRoad, ARingAtTheEdgeComesIntoView) {
    const int field = nearest(ResourceFieldTile);
    const Size window = Director::getInstance()->getWinSize();
    DynamicTiledMap* land = map()->getMap();
    const Point corner(20, window.height - 90);
    // Shifts the map by the difference between the wanted and the present screen position of the
    // field, which puts the field exactly into the corner.
    land->setPosition(land->getPosition() + corner - land->convertToWorldSpace(DynamicTiledMap::positionOfTile(field)));
    rest();
    map()->doTilePanelOpen(field);
    rest();
    // The button can be pressed only if the ring has moved into the window, since the field itself
    // lies 20 from the left edge.
    ASSERT_TRUE(choose(ButtonOccupy));
    EXPECT_TRUE(shown<BattleView>());
}

TEST_F(WorldRoad, TheHudCoversNoTilesCoordinates) {
    constexpr float topOfHud = 215, step = 6;
    const int field = nearest(ResourceFieldTile);
    const Point tile = WorldController::getPointByIndex(field);
    const std::string place = "X:" + CC_ITOA(static_cast<int>(tile.x)) + ", Y:" + CC_ITOA(static_cast<int>(tile.y));
    const auto openAt = [&](float height) {
        DynamicTiledMap* land = map()->getMap();
        const Point spot(windowSize().width / 2, height);
        land->setPosition(land->getPosition() + spot - land->convertToWorldSpace(DynamicTiledMap::positionOfTile(field)));
        rest();
        map()->doTilePanelOpen(field);
        rest();
        Node* text = findText(map()->getTilePopup(), place);
        // A text that is not found gives 0, which lies below the limit and fails the check.
        const float lowerEdge = text ? text->convertToWorldSpace({}).y : 0;
        map()->getTilePopup()->closeImmediately();
        return lowerEdge;
    };
    // Measured in the middle of the window, where nothing pushes the ring: the distance from the
    // tile down to the lower edge of its coordinates.
    const float below = windowSize().height / 2 - openAt(windowSize().height / 2);
    // Without a correction the text would end at 215, 209, 203, 197, 191 and 185. The ring has to
    // lift it to 215 or more in each case.
    for (int steps = 0; steps < 6; ++steps) EXPECT_GE(openAt(topOfHud + below - step * static_cast<float>(steps)), topOfHud) << steps;
}

TEST_F(WorldRoad, ARingStaysClearOfTheRowsOfMarches) {
    constexpr float buttonReach = 45;
    tapTile(nearest(ResourceFieldTile));
    ASSERT_TRUE(choose(ButtonOccupy));
    ASSERT_TRUE(setOut());
    const Rect rows = hud()->getMarchRows();
    // Rows without height would intersect with nothing, and the checks below would pass for no
    // reason.
    ASSERT_GT(rows.size.height, 0);
    for (const int place : {weakNeighbour(), nearest(ResourceFieldTile)}) {
        map()->gotoTilePoint(WorldController::getPointByIndex(place), false);
        DynamicTiledMap* land = map()->getMap();
        // Shifts the tile from the centre towards the rows of marches, so that the ring would
        // overlap them if it stayed where it opens.
        land->setPosition(land->getPosition() + Point(-60, 160));
        rest();
        map()->doTilePanelOpen(place);
        rest();
        const NewBaseTileInfo* ring = map()->getTilePopup();
        ASSERT_TRUE(ring);
        for (unsigned slot = 1; slot <= NewBaseTileInfo::slotCount; ++slot) {
            if (ring->getButtonState(slot) == ButtonNone) continue;
            const Point middle = ring->getNode(slot)->convertToWorldSpace({});
            // The button is taken as a square of 90 by 90 around its middle, which is also the
            // reach of a finger on it.
            EXPECT_FALSE(Rect(middle.x - buttonReach, middle.y - buttonReach, 2 * buttonReach, 2 * buttonReach).intersectsRect(rows))
                << slot;
        }
        map()->getTilePopup()->closeImmediately();
    }
}

TEST_F(WorldRoad, ARingsStarIsFreeBesideALongListOfMarches) {
    constexpr int marches = 5, minutes = 600;
    // Fills the list with marches that exist only on the client, because sending so many would
    // need soldiers and time.
    for (int id = 1; id <= marches; ++id) {
        QueueInfo& march = data()->queueList[-id];
        march.qid = -id;
        march.type = QUEUE_MARCH;
        march.updateTime = now() + minutes;
    }
    hud()->createCropSceneUI();
    press(hud()->m_cdExpansion);
    tapTile(weakNeighbour());
    ASSERT_TRUE(map()->getTilePopup());
    const auto areaOf = [](const Node* node) { return Rect(node->convertToWorldSpace({}), node->getContentSize()); };
    ASSERT_GT(hud()->getMarchRows().size.height, 200);
    // The star's lower edge must not lie below the upper edge of the coordinate bar, so the two
    // cannot overlap.
    EXPECT_GE(areaOf(map()->getTilePopup()->getFavoriteButton()).getMinY(), areaOf(hud()->m_coordBG).getMaxY());
}

TEST_F(WorldRoad, AForeignThroneCountsDownItsOwnWar) {
    jumpTo({2, 501, 1001});
    rest();
    const WorldCityInfo& throne = world()->tileAt(ways::frontTileOf(WorldController::throneIndex));
    const auto* countdown = map()->state().layers.texts->childByTag<CCLabelZD>(throne.cityIndex);
    ASSERT_TRUE(countdown);
    // Refreshes the label without letting time pass, so the text expected below is computed for
    // the same second.
    frames(1, 0);
    EXPECT_EQ(countdown->getString(), CC_SECTOA(throne.throneEnd - static_cast<int>(world()->getTime())));

    map()->doTilePanelOpen(throne.cityIndex);
    rest();
    ASSERT_TRUE(choose(ButtonInformation));
    EXPECT_TRUE(shows(lang(texts::warEndsIn)));
    EXPECT_TRUE(shows(throne.owner));
    pressTitled(texts::formerKings);
    EXPECT_TRUE(shows(throne.owner)) << "the list begins with the present king of that kingdom";
}

TEST_F(WorldRoad, TheArrowShowsTheRealDistanceWhileTheMapOpens) {
    goHome();
    jumpToTile(WorldController::getIndexByPoint(world()->cityPoint + Point(10, 0)));
    std::set<std::string> distances;
    // Collects each text the arrow shows while the scene changes. A single value at the end means
    // that no wrong distance appeared, not even for one frame.
    ASSERT_TRUE(eventually([&] {
        if (!map()) return false;
        // The map does this when its tiles arrive, which may be at any time.
        map()->updateDirection();
        distances.insert(hud()->m_directionLabel->getString());
        return !SceneTransition::isUnderWay();
    }));
    EXPECT_EQ(distances, std::set<std::string>{"12" + lang(texts::kilometres)});
}

TEST_F(WorldRoad, WhenAWarForTheThroneEndsTheMapShowsTheNext) {
    jumpTo({1, 501, 1001});
    rest();
    const WorldCityInfo& throne = world()->tileAt(ways::frontTileOf(WorldController::throneIndex));
    const auto* countdown = map()->state().layers.texts->childByTag<CCLabelZD>(throne.cityIndex);
    ASSERT_TRUE(countdown);
    // Both values are taken before the clock moves: the end of this war, and the number of map
    // requests so far.
    const int end = throne.throneEnd, asked = servers.game().requestCount("DceWorldOpt", op::world::Look);
    // Stops one second before the end, so the client itself lives through the moment when the war
    // ends.
    engine::clock::advance(end - world()->getTime() - 1);
    rest();
    EXPECT_TRUE(marchOn([&] { return throne.throneEnd > end; }));
    seconds(10);
    // One request is enough to learn of the next war. Ten more seconds show that the client does
    // not go on asking.
    EXPECT_EQ(servers.game().requestCount("DceWorldOpt", op::world::Look), asked + 1);
    map()->doTilePanelOpen(throne.cityIndex);
    rest();
    EXPECT_TRUE(map()->getTilePopup() && map()->getTilePopup()->findButton(ButtonAttack));
}

TEST_F(WorldRoad, TheMapShowsTheTilesInItsCorners) {
    for (const int x : {1, 1000})
        for (const int y : {1, 1999}) {
            jumpTo({1, x, y});
            rest();
            // Columns end at index 999, so the jump to 1000 is expected to load column 999. The
            // index is the column plus the row times mapWidth.
            EXPECT_TRUE(world()->findTile(std::min(x, 999) + y * WorldController::mapWidth)) << x << ", " << y;
        }
}

TEST_F(WorldRoad, TheLandAroundTheCityHasRoomForOthers) {
    int places = 0, free = 0;
    for (int x = -10; x <= 10; x += 2)
        for (int y = -20; y <= 20; y += 2) {
            // Both offsets are even, and half of the combinations are left out in a chequered
            // pattern. Of 231 pairs 115 remain, so at least 39 of them must be free for the check
            // below.
            if ((x + y) % 4) continue;
            ++places;
            free += world()->isCityCanSettle(world()->cityPoint + Point(x, y));
        }
    EXPECT_GT(3 * free, places);
}

// The neighbour is a possible target at first. After the player joins the neighbour's alliance,
// the open ring, the raids and the player's own orders must all respect that.
TEST_F(WorldRoad, AnAllyNextDoorNeitherRaidsNorIsAttacked) {
    const int nextDoor = player().gridId - 4;
    tapTile(nextDoor);
    ASSERT_TRUE(map()->getTilePopup() && map()->getTilePopup()->findButton(ButtonAttack));
    joinAllianceOf(nextDoor);
    rest();
    ASSERT_TRUE(map()->getTilePopup());
    EXPECT_TRUE(map()->getTilePopup()->findButton(ButtonReinforce)) << "the open ring follows the new alliance";
    servers.game().changePlayer(server::LocalServers::uid, server::orderRaid);
    ASSERT_TRUE(marchOn([] { return !watchtower()->enemies.empty(); }));
    // The raid has to come from somewhere else, although this neighbour is the closest.
    EXPECT_NE(watchtower()->enemies.front().attPoint, nextDoor);
    world()->openMarchDeploy(nextDoor, 1, 0);
    rest();
    ASSERT_TRUE(setOut());
    // The march screen is opened directly, past the ring that no longer offers an attack. Even
    // then no soldiers may leave.
    EXPECT_EQ(world()->getCurrentMarchCount(), 0);
}

TEST_F(WorldRoad, AWarningLeadsToItsTarget) {
    servers.game().changePlayer(server::LocalServers::uid, server::orderRaid);
    ASSERT_TRUE(marchOn([] { return hud()->m_watchNode->isVisible(); }));
    const std::string target = lang(texts::targetOfMarch, watchtower()->enemies.front().defPointText);
    const Point home = map()->getViewCenterTilePoint();
    // Leaves the city's surroundings, so the return to the old view can only come from pressing
    // the target's text.
    map()->gotoTilePoint(world()->cityPoint + Point(20, 20), false);
    press(hud()->m_watchNode);
    press(shown<EnemyInfoCell>());
    ASSERT_TRUE(press(findShown<CCLabelZD>(shown<NewEnemyInfoMoreView>(), [&](CCLabelZD* label) { return label->getString() == target; })));
    EXPECT_FALSE(shown<NewEnemyInfoMoreView>());
    EXPECT_EQ(map()->getViewCenterTilePoint(), home);
}

TEST_F(WorldRoad, TheWatchtowerRemovesArrivedEnemies) {
    servers.game().changePlayer(server::LocalServers::uid, server::orderRaid);
    ASSERT_TRUE(marchOn([] { return hud()->m_watchNode->isVisible(); }));
    press(hud()->m_watchNode);
    ASSERT_TRUE(shown<EnemyInfoCell>());
    // An arrival at time 0 lies in the past, so the enemy counts as arrived without waiting for
    // the raid.
    watchtower()->enemies.front().setArrival(0);
    // Update the list, as the main screen does each second.
    watchtower()->checkEnemyData();
    frames(2, 1);
    EXPECT_FALSE(shown<EnemyInfoCell>());
}

TEST_F(WorldRoad, TheCityMovesToTappedLand) {
    const int land = findLand();
    tapTile(land);
    ASSERT_TRUE(choose(ButtonTeleport));
    ASSERT_TRUE(shown<MoveCityPopUpView>());
    press(shown<MoveCityPopUpView>()->getMoveButton());
    ASSERT_EQ(question(), lang(texts::askToUseMoveItem, toolInfo(itemIds::chosenMove).getName()));
    confirm();
    rest();
    EXPECT_EQ(WorldController::getIndexByPoint(world()->cityPoint), MoveCityPopUpView::anchorOf(land));
}

TEST_F(WorldRoad, AMoveWhoseAnswerWasLostShowsAfterTheLogIn) {
    // At least 41 columns away, so the city is out of view from there and the arrow that leads to
    // it is shown.
    const int land = findLand(41);
    tapTile(land);
    ASSERT_TRUE(hud()->m_directionNode->isVisible());
    // The server carries out the move and then closes the connection. The client learns the new
    // place only from the log-in.
    servers.game().closeInsteadOfAnswering("DceWorldOpt", op::world::MoveWithItem);
    request::moveCityWithItem(MoveCityPopUpView::anchorOf(land), itemIds::chosenMove);
    reconnect();
    ASSERT_EQ(WorldController::getIndexByPoint(world()->cityPoint), MoveCityPopUpView::anchorOf(land));
    EXPECT_FALSE(hud()->m_directionNode->isVisible()) << "the city is in view, so no arrow leads to it";
}

TEST_F(WorldRoad, AMoveAbroadWhoseAnswerWasLostShowsAfterLogIn) {
    jumpTo({2, 301, 301});
    ASSERT_TRUE(marchOn([] { return !popups()->getCurrViewCount(); }));
    const int land = findLand();
    ASSERT_TRUE(hud()->m_serverNode->isVisible());
    servers.game().closeInsteadOfAnswering("DceWorldOpt", op::world::EmigrateWithItem);
    // Sent directly and not through the dialogs, so the lost answer falls on the move itself.
    // Afterwards kingdom 2 is the player's own, and its sign as a foreign one must vanish.
    request::moveToKingdomWithItem(2, MoveCityPopUpView::anchorOf(land), itemIds::chosenMove);
    reconnect();
    ASSERT_TRUE(data()->playerInfo.isInSelfServer());
    EXPECT_FALSE(hud()->m_serverNode->isVisible()) << "the map shows the player's own kingdom";
    EXPECT_FALSE(map()->state().layers.cover->getChildrenCount());
}

TEST_F(WorldRoad, TheCityMovesWhileSoldiersAreOut) {
    // The target is chosen before findLand() moves the view, because the search for neighbours
    // depends on the tiles that the client knows at that time.
    const int target = weakNeighbour(), land = findLand(41);
    tapTile(target);
    ASSERT_TRUE(choose(ButtonAttack) && setOut());
    tapTile(land);
    ASSERT_TRUE(choose(ButtonTeleport));
    press(shown<MoveCityPopUpView>()->getMoveButton());
    ASSERT_EQ(question(), lang(texts::askToUseMoveItem, toolInfo(itemIds::chosenMove).getName()));
    confirm();
    rest();
    ASSERT_EQ(march().sType, MarchInfo::Out);
    EXPECT_EQ(march().sp, WorldController::getIndexByPoint(world()->cityPoint));
    const auto wayLeft = [] { return map()->getMarchPoint(march()).distance(DynamicTiledMap::positionOfTile(march().dp)); };
    const float before = wayLeft();
    // The path now starts at the new city. The remaining way must still shrink with time, so the
    // soldiers neither stop nor turn back.
    seconds(1);
    EXPECT_LT(wayLeft(), before) << "the soldiers continue on their new path";
}

TEST_F(WorldRoad, AfterAFailedMoveTheNextOneTakesItsOwnItem) {
    constexpr int byChance = 200001, gift = 200005;
    // Both items get the same count on the server and, one line below, on the client. Any
    // difference at the end thus comes from the two moves.
    servers.game().changePlayer(server::LocalServers::uid, [=](server::PlayerState& lord) { lord.items[byChance] = lord.items[gift] = 2; });
    for (const int item : {byChance, gift}) toolInfo(item).setItemCnt(2);
    // The first move fails, and the item noted for it must be forgotten. Otherwise the second move
    // would also take that item from the client's count.
    servers.game().refuseNext("DceWorldOpt", 10001, 41);
    startOwnAction(byChance);
    rest();
    map()->doAfterCityMove(rowOf({{"point", MoveCityPopUpView::anchorOf(findLand())}, {"goodsId", gift}}));
    rest();
    for (const int item : {byChance, gift}) EXPECT_EQ(toolInfo(item).getCNT(), player().items[item]) << item;
}

TEST_F(WorldRoad, TheWatchtowerShowsARaidUntilItArrives) {
    servers.game().changePlayer(server::LocalServers::uid, server::orderRaid);
    ASSERT_TRUE(marchOn([] { return hud()->m_watchNode->isVisible(); }));
    press(hud()->m_watchNode);
    ASSERT_TRUE(press(shown<EnemyInfoCell>()));
    ASSERT_TRUE(shown<NewEnemyInfoMoreView>());
    // The request to ignore the march is refused, so the client must wait for the answer before it
    // marks the enemy.
    servers.game().refuseNext("DceWorldOpt", 10001, 30);
    ASSERT_TRUE(pressTitled(texts::ignoreMarch));
    EXPECT_FALSE(watchtower()->enemies.front().hasIgnoredEnemy) << "a refused request marks no enemy as ignored";
    // Opens the details again, so they are on the screen when the raid arrives. Both the details
    // and the row in the list must then disappear.
    ASSERT_TRUE(press(shown<EnemyInfoCell>()));
    ASSERT_TRUE(marchOn([] { return watchtower()->enemies.empty(); }));
    rest();
    EXPECT_FALSE(shown<NewEnemyInfoMoreView>());
    EXPECT_FALSE(shown<EnemyInfoCell>());
}

}
}
