/*
 * Plays the world map as a player would, against a test server and a clock the tests advance: it
 * travels, taps tiles, sends marches, receives pushes and leaves the map again. The fixture enters
 * the city, changes to the map and waits until its tiles are drawn before a test body runs. From
 * then on, tests reach the map through WorldMapView, its state for what is drawn, and
 * WorldController for the tiles and marches behind it. Actions only start something, so nearly
 * each one is followed by a wait, either for a condition or for a fixed time, before the result is
 * checked.
 */
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/kingdom/OfficeInfo.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/net/NetManager.h"
#include "Classes/net/operations.h"
#include "Classes/receive/lord/PlayerReceives.h"
#include "Classes/receive/world/MarchPushes.h"
#include "Classes/receive/world/TerritoryPushes.h"
#include "Classes/receive/world/TilePushes.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapState.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/scene/world/formation/MarchArmy.h"
#include "Classes/scene/world/formation/Phalanx.h"
#include "Classes/scene/world/formation/Projectiles.h"
#include "Classes/scene/world/formation/Soldier.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/lord/research/ScienceListView.h"
#include "Classes/view/popup/world/MinimapView.h"
#include "Classes/view/popup/world/ServerListPopUpView.h"
#include "Classes/view/popup/world/march/TroopInfoPanel.h"
#include "Classes/view/popup/world/tiles/NewBaseTileInfo.h"
#include "Classes/view/transition/SceneTransition.h"
#include "DsePlayerPush.pb.h"
#include "engine/run/Keypad.h"
#include "tests/support/PlayStage.h"
#include "tests/support/Shown.h"

namespace game {
namespace {

// The static helpers look their objects up on each call instead of keeping pointers, because the
// map is destroyed and created anew whenever a test goes home and back.
class WorldMap : public PlayStage {
protected:
    void SetUp() override {
        ASSERT_TRUE(enterCity());
        settle();
        goToWorld();
    }
    // Must be called in the city. A failed ASSERT ends only this helper and not the calling test
    // body; in SetUp, however, it keeps the body from running.
    void goToWorld() {
        ASSERT_TRUE(eventually([] { return !SceneTransition::isUnderWay(); }));
        seconds(1);
        tap(hud()->m_homeBG);
        ASSERT_TRUE(eventually([] { return map() && !SceneTransition::isUnderWay(); }));
        waitForTiles();
    }
    void waitForTiles() {
        settle();
        // Both conditions are needed: an answer may still wait to be drawn, or its tiles may be in
        // the middle of being created.
        ASSERT_TRUE(eventually([] { return map()->state().answeredTiles.empty() && !map()->state().isCreatingTiles; }));
    }
    void goHomeByKey() {
        Director::getInstance()->getKeypadDispatcher()->dispatchBack();
        ASSERT_TRUE(eventually([this] { return isInCity() && !SceneTransition::isUnderWay(); }));
    }
    static WorldMapView* map() { return WorldMapView::instance(); }
    static WorldController* world() { return WorldController::getInstance(); }
    static UIComponent* hud() { return UIComponent::getInstance(); }
    static int city() { return WorldController::getIndexByPoint(world()->cityPoint); }
    static bool isDrawn(int index) { return map()->state().findItem(index); }
    // The nodes on a tile share its index, so the type is combined with the index into one key.
    // The bare index finds the tile's own picture, as isDrawn does.
    static Node* item(BatchTagType type, int index) { return map()->state().findItem(WorldMapView::getBatchTag(type, index)); }
    template <class T>
    static T* popup() {
        return dynamic_cast<T*>(popups()->getCurrentPopupView());
    }

    /// Returns the nearest free tile of this type with a `getDistance` of at least `leastDistance`. Of fields, only wood and food count.
    static int nearest(WorldCityType type, double leastDistance = 5) {
        std::map<double, int> found;
        for (const auto& [index, tile] : world()->tiles)
            if (tile.type == type && tile.owner.empty() && tile.resourceType < 2) found[world()->getDistance(tile)] = index;
        // The map is sorted by distance, so this is the first tile that is far enough: of the
        // distances 3, 6 and 9, a least distance of 5 picks 6. Tests that need a long march ask
        // for 12.
        return found.lower_bound(leastDistance)->second;
    }
    // Sends up to 50 soldiers of each kind that has free ones. This only starts the request; the
    // march exists once the server has answered, so callers wait for ownMarch().
    static void deploy(int target, int type) {
        Dictionary* soldiers = Dictionary::create();
        for (const auto& [id, kind] : data()->armyList)
            if (kind.free) soldiers->setInteger(std::min(kind.free, 50), id);
        map()->doAfterMarchDeploy(rowOf({{"targetIndex", target}, {"soldier", soldiers}}), type, "", 0);
    }
    static MarchInfo* ownMarch() {
        // The pointer leads into the world's collection and is worthless once the march has been
        // removed. Callers therefore ask again instead of keeping it.
        for (auto& [uuid, march] : world()->marches)
            if (march.isOwn()) return &march;
        return nullptr;
    }
    /// Runs the game in long frames until the condition holds, because marches take minutes.
    bool marchOn(const std::function<bool()>& condition) {
        // At most 600 frames of half a second, which is 300 seconds of game time. The condition is
        // evaluated once more at the end, so it must not change anything.
        for (int i = 0; i < 600 && !condition(); ++i) {
            frames(1, 0.5f);
            settle();
        }
        return condition();
    }
    /// Passes a reply with one tile to the map. `time` is the time of the request that it answers; the map ignores replies to old requests.
    static void answer(int time, Dictionary* tile) {
        Array* points = Array::create();
        points->addObject(tile);
        map()->callBackMapInfo(rowOf({{"timeStamp", time}, {"x", 301}, {"y", 302}, {"t", 1}, {"points", points}}));
    }
    static Dictionary* monster(int index, int lives, int leaves) {
        // The monster disappears `leaves` seconds from now, measured by the world's clock.
        return rowOf({{"i", index}, {"t", 5}, {"t1", "700001"}, {"mchp", 1}, {"lifecnt", lives}, {"rt", world()->getTime() + leaves}});
    }
};

TEST_F(WorldMap, ShowsTheCityAndComesBackWithoutLeavingAnything) {
    for (const int part : ways::tilesOfCity(city())) EXPECT_TRUE(isDrawn(part));
    EXPECT_EQ(hud()->m_xCoordText->getString(), std::to_string(static_cast<int>(world()->cityPoint.x)));
    goHomeByKey();
    EXPECT_FALSE(map());
    goToWorld();
    // Counted after one complete round trip, so that whatever is created once and then kept is
    // already included. The 40 leaves room for small differences, not for a map that stays behind.
    const int before = living::count();
    goHomeByKey();
    goToWorld();
    EXPECT_LE(living::count(), before + 40);
}

TEST_F(WorldMap, AsksAgainOnlyAfterFourColumnsOrElevenRows) {
    const Point start = map()->getMap()->getRequestCentre();
    // Steps are measured from the start, but the map compares with the centre of its last request.
    // After (4, 0) has become the centre, (4, 10) is only ten rows away and changes nothing, while
    // (4, 11) is eleven and does.
    const std::pair<Point, Point> stepsAndCentres[] = {{{3, 10}, {}}, {{4, 0}, {4, 0}}, {{4, 10}, {4, 0}}, {{4, 11}, {4, 11}}};
    for (const auto& [step, centre] : stepsAndCentres) {
        map()->gotoTilePoint(DynamicTiledMap::getNewViewPointByTilePoint(start + step), false);
        EXPECT_EQ(map()->getMap()->getRequestCentre(), start + centre);
    }
}

TEST_F(WorldMap, ALongJourneyFillsNoMemoryAndTheArrowLeadsHome) {
    // Twelve jumps of 30 columns lead 360 columns away. The limits below hold only if tiles and
    // nodes left behind are dropped on the way.
    for (int i = 1; i <= 12; ++i) {
        map()->gotoTilePoint(world()->cityPoint + Point(30, 0) * i, false);
        waitForTiles();
    }
    EXPECT_LT(world()->tiles.size(), 3400u);
    EXPECT_LE(map()->state().tileNodes.size(), 501u);
    ASSERT_TRUE(hud()->m_directionBg->isShown());
    tap(hud()->m_directionBg);
    waitForTiles();
    EXPECT_FALSE(hud()->m_directionBg->isShown());
    EXPECT_TRUE(isDrawn(ways::frontTileOf(city())));
}

TEST_F(WorldMap, OlderAnswersDoNotReplaceNewerOnes) {
    const int tile = nearest(OriginTile), time = map()->state().requestTime;
    // The second answer has the same time as the first and replaces it; the third is older and
    // must not. The scale of 0.6 belongs to the 3 lives of the second.
    answer(time, monster(tile, 4, 100));
    answer(time, monster(tile, 3, 100));
    answer(time - 1, monster(tile, 5, 100));
    waitForTiles();
    ASSERT_TRUE(item(HealthBarTag, tile));
    EXPECT_FLOAT_EQ(item(HealthBarTag, tile)->getScaleX(), 0.6f);
}

TEST_F(WorldMap, ACityThatLandsFarAwayDoesNotMoveTheView) {
    // The count has to be taken before the teleport, as it is compared with the count afterwards.
    const int field = nearest(ResourceFieldTile), asked = servers.game().requestCount("DceWorldOpt", op::world::Look);
    map()->doTeleport(1, city() + 200 * WorldController::mapWidth, "Stranger");
    waitForTiles();
    EXPECT_TRUE(isDrawn(field));
    EXPECT_EQ(servers.game().requestCount("DceWorldOpt", op::world::Look), asked) << "a city that lands far away must not reload the view";
    map()->doTilePanelOpen(field);
    seconds(1);
    ASSERT_TRUE(map()->getTilePopup());
    const WorldCityInfo& own = world()->tileAt(ways::frontTileOf(city()));
    // The push concerns the city, whereas the ring is open on the field.
    WorldProtectUpdatePush::handleResponse(rowOf({{"params", rowOf({{"i", city()}, {"t", int{CityTile}}, {"o", own.owner}})}}));
    seconds(1);
    EXPECT_TRUE(map()->getTilePopup()) << "an update of another tile does not close the ring";
}

TEST_F(WorldMap, ATileAtTheLandsEdgeHasItsButtonsBesideTheHud) {
    // The part of the screen that the HUD leaves free: 215 at the bottom and 185 at the top are
    // taken, so y runs from 215 to 667.
    const Rect free(0, 215, 640, 852 - 185 - 215);
    for (const Point corner : {Point(1, 1), Point(WorldController::mapWidth, WorldController::mapHeight)}) {
        map()->gotoTilePoint(corner, false);
        waitForTiles();
        // Sorted by distance from the corner, so the first entry is the free tile closest to the
        // land's edge.
        std::map<float, int> tiles;
        for (const auto& [index, tile] : world()->tiles)
            if (tile.type == OriginTile) tiles[WorldController::getPointByIndex(index).distance(corner)] = index;
        map()->doTilePanelOpen(tiles.begin()->second);
        seconds(1);
        ASSERT_TRUE(map()->getTilePopup()) << corner.x;
        for (const Button* button : allShown<Button>(map()->getTilePopup())) {
            const Size size = button->getContentSize();
            EXPECT_TRUE(free.containsPoint(button->convertToWorldSpace({size.width / 2, size.height / 2}))) << corner.x;
        }
        // Closes the ring, so that the next corner starts without one.
        Director::getInstance()->getKeypadDispatcher()->dispatchBack();
        seconds(1);
    }
}

TEST_F(WorldMap, TheBackKeyClosesTheHintAboutTheMarchLimit) {
    world()->showMarchAlert(1);
    seconds(1);
    ASSERT_TRUE(popups()->getCurrentPopupView());
    Director::getInstance()->getKeypadDispatcher()->dispatchBack();
    seconds(2);
    EXPECT_FALSE(popups()->getCurrentPopupView());
}

TEST_F(WorldMap, TheMarchLimitsHintLeadsToItsResearch) {
    world()->showMarchAlert(1);
    seconds(1);
    tap(middleOf(findText(scene(), lang(texts::goToResearch))));
    ASSERT_TRUE(eventually([] { return popup<ScienceListView>(); }));
    EXPECT_TRUE(popup<ScienceListView>()->getGuideNode("SC2", std::to_string(WorldController::scienceForMoreMarches())));
}

TEST_F(WorldMap, TheBackKeyClosesATilesButtonsFirst) {
    map()->doTilePanelOpen(nearest(ResourceFieldTile));
    seconds(1);
    ASSERT_TRUE(map()->getTilePopup());
    Director::getInstance()->getKeypadDispatcher()->dispatchBack();
    seconds(1);
    ASSERT_TRUE(map() && !SceneTransition::isUnderWay());
    EXPECT_FALSE(map()->getTilePopup());
    // With the ring closed, the same key now leaves the map.
    goHomeByKey();
}

TEST_F(WorldMap, CatchesUpAfterALostConnection) {
    const int field = nearest(ResourceFieldTile);
    deploy(field, MethodGather);
    ASSERT_TRUE(marchOn([] { return ownMarch() && ownMarch()->sType == MarchInfo::AtTarget; }));
    Array* others = Array::create();
    // This foreign march would last another 9000 seconds and is unknown to the server. It can
    // vanish after the 800 seconds below only if the reconnected client replaces its marches with
    // the server's instead of waiting for them to end.
    others->addObject(rowOf({{"uuid", 900}, {"oType", 2}, {"sp", field}, {"dp", city()}, {"et", world()->getTime() + 9000}}));
    world()->initMarchInfo(others);

    NetManager::getInstance()->CloseConnect();
    // The clock may advance only once the server has noticed the loss, so that the gathering ends
    // while the client hears nothing of it.
    ASSERT_TRUE(eventually([this] { return servers.game().connectionCount() == 0; }));
    clock::advance(800);
    NetManager::getInstance()->ReConnect();
    ASSERT_TRUE(eventually([] { return world()->marches.empty(); }));
    waitForTiles();
    EXPECT_EQ(world()->tileAt(field).owner, "");
    EXPECT_TRUE(isDrawn(field));
    EXPECT_TRUE(map()->state().marches.empty());
}

TEST_F(WorldMap, CanBeClosedWhileAWorkerReadsItsAnswer) {
    answer(map()->state().requestTime, monster(nearest(OriginTile), 4, 100));
    // There is deliberately no wait after the answer: settling first would let the worker finish
    // before the map is gone.
    scenes()->clearLastScene(SCENE_ID_CITY);
    scenes()->doInitScene(SCENE_ID_CITY, false, true, true, -1);
    settle();
    EXPECT_FALSE(map());
    EXPECT_TRUE(world()->tiles.empty());
}

TEST_F(WorldMap, MonstersShieldsAndFiresEndByTheClock) {
    const int tile = nearest(OriginTile), front = ways::frontTileOf(city());
    const double time = world()->getTime();
    answer(map()->state().requestTime, monster(tile, 4, 3));
    // Shield and fire end after 3 seconds, the protection of the resources after 99. The latter
    // has no picture while the shield stands and gets one only when the shield is gone.
    answer(map()->state().requestTime,
           rowOf({{"i", city()}, {"t", 1}, {"o", "Ada"}, {"l", 3}, {"pt", time + 3}, {"ft", time + 3}, {"pt_resource", time + 99}}));
    waitForTiles();
    EXPECT_TRUE(isDrawn(tile) && item(ProtectTag, front) && item(FireTag, front) && !item(ResourceProtectTag, front));
    seconds(5);
    EXPECT_FALSE(isDrawn(tile) || item(ProtectTag, front) || item(FireTag, front));
    EXPECT_TRUE(item(ResourceProtectTag, front));
}

TEST_F(WorldMap, ABeatenCityBurnsOnlyUntilItsFireEnds) {
    const int front = ways::frontTileOf(city()), time = static_cast<int>(world()->getTime());
    for (const int fireEnd : {0, time + 3}) {
        // The end of the fire is part of the march's uuid, so the second push is not taken for a
        // repetition of the first. An end of 0 means no fire at all.
        WorldMarchWinPush::handleResponse(rowOf({{"uuid", 900 + fireEnd}, {"oType", 2}, {"tType", 1}, {"dp", city()}, {"ft", fireEnd}}));
        EXPECT_EQ(item(FireTag, front) != nullptr, fireEnd != 0);
    }
    seconds(5);
    EXPECT_FALSE(item(FireTag, front));
}

TEST_F(WorldMap, EveryItemIsDrawnOnceAndGoesWithItsTile) {
    const int front = ways::frontTileOf(city());
    answer(map()->state().requestTime, rowOf({{"i", city()}, {"t", 1}, {"o", "Ada"}, {"l", 3}, {"aic", "Angel"}, {"officer", 216009}}));
    waitForTiles();
    for (const BatchTagType type : {AllianceFlagTag, OfficerTitleTag, OfficerIconTag, OfficerParticleTag})
        EXPECT_TRUE(item(type, front)) << type;

    // A reference, so its size follows the nodes that are added below.
    const std::vector<Ref<Node>>& nodes = map()->state().tileNodes.at(front);
    const std::set<int> withoutPicture = {5, 6, 9, 10, 11, 14, 16, 23, 27, 28, 29, 30, 42};
    for (int number = LevelTag; number <= GuideArrowTag; ++number) {
        const auto type = static_cast<BatchTagType>(number);
        // Adding a type twice must leave one node. The numbers listed above are accepted as well
        // but draw nothing.
        map()->doAddBatchItem(type, front, rowOf({{"x", 0}, {"y", 0}}));
        EXPECT_EQ(item(type, front) == nullptr, withoutPicture.count(number) > 0) << number;
        const std::size_t drawn = nodes.size();
        map()->doAddBatchItem(type, front, rowOf({{"x", 0}, {"y", 0}}));
        EXPECT_EQ(nodes.size(), drawn) << number;
    }
    // This copy holds references, which keep the nodes alive after the map has let them go. Only
    // then can they be asked for their parent.
    const std::vector<Ref<Node>> drawn = nodes;
    map()->delUnderNode(front);
    for (const Node* node : drawn) EXPECT_FALSE(node->getParent());
}

TEST_F(WorldMap, ThePlayersOfficeShowsAboveTheCity) {
    // Taking the office and losing it again are both tested; 0 means no office.
    for (const int office : {int{OfficeInfo::king}, 0}) {
        DsePlayerPush news;
        news.set_officenew(office);
        PlayerPushReceive::handleResponse(news);
        const bool hasOffice = office != 0;
        EXPECT_TRUE(eventually([&] { return (item(OfficerIconTag, ways::frontTileOf(city())) != nullptr) == hasOffice; })) << office;
    }
}

TEST_F(WorldMap, AMonstersPictureReturnsAfterTheFight) {
    const int lair = nearest(FieldMonsterTile);
    for (const BatchTagType type : {MonsterAttackTag, MonsterDeadTag}) {
        map()->doAddBatchItem(type, lair);
        // The animation replaces the monster's picture, which is hidden but not removed, so it can
        // return once the animation's node is gone.
        EXPECT_FALSE(map()->state().findItem(lair)->isVisible());
        ASSERT_TRUE(marchOn([&] { return !item(type, lair); })) << type;
        EXPECT_TRUE(map()->state().findItem(lair)->isVisible());
    }
}

TEST_F(WorldMap, AnAlliancesLandIsFramedOnlyWhereItEnds) {
    const int left = nearest(OriginTile);
    // Consecutive indices are neighbours in a row. Both tiles name all four sides as border, but
    // the side they share is not drawn, which leaves 4 - 1 = 3 pieces.
    for (const int index : {left, left + 1}) {
        world()->tileAt(index).territory.allianceId = "7";
        world()->tileAt(index).territory.border = "1_lrtb";
    }
    map()->onCreateCity(world()->tileAt(left));
    const WorldMapLayers& layers = map()->state().layers;
    ASSERT_TRUE(layers.borders->getChildByTag(left) && layers.areaLabels->getChildByTag(left));
    EXPECT_EQ(layers.borders->getChildByTag(left)->getChildrenCount(), 3u);

    // The range of 3 reaches the neighbour as well, so its land is given up by the same push.
    WorldAllianceAreaCancelPush::handleResponse(rowOf({{"params", rowOf({{"pointId", left}, {"range", 3}})}}));
    EXPECT_FALSE(layers.borders->getChildByTag(left) || layers.areaLabels->getChildByTag(left));
    EXPECT_EQ(world()->tileAt(left + 1).territory.allianceId, "");
}

TEST_F(WorldMap, ShotsAreGoneWhenTheyLandAndRocksLeaveDust) {
    const int target = nearest(OriginTile);
    // The shots get a parent of their own, so its number of children counts nothing but them.
    Node* sky = map()->state().layers.addEffect(Node::create());
    Arrow::create(sky)->attack({}, {200, 0}, 0.5f);
    RockAni::create(sky, 3, target)->attack({}, {200, 0}, 0.5f, true);
    // Both shots fly for 0.5 seconds: after 0.3 they are still in the air, after 0.8 they have
    // landed.
    seconds(0.3f);
    EXPECT_EQ(sky->getChildrenCount(), 2u);
    seconds(0.5f);
    EXPECT_EQ(sky->getChildrenCount(), 0u);
    EXPECT_TRUE(item(ThirdCollapseTag, target));
}

TEST_F(WorldMap, AMarchWalksFightsAndComesHome) {
    const int target = nearest(FieldMonsterTile), stamina = world()->stamina;
    const WorldMapLayers& layers = map()->state().layers;
    deploy(target, -1);
    // A march can exist before it has a place on the map; (-1, -1) means that it has none yet.
    ASSERT_TRUE(eventually([] { return ownMarch() && map()->getMarchPoint(*ownMarch()) != Point(-1, -1); }));
    EXPECT_LT(world()->stamina, stamina);
    const auto wayLeft = [&] { return map()->getMarchPoint(*ownMarch()).distance(DynamicTiledMap::positionOfTile(target)); };
    const float before = wayLeft();
    seconds(1);
    EXPECT_LT(wayLeft(), before);
    EXPECT_TRUE(map()->state().marches.at(ownMarch()->marchTag).line);

    // The fire on the target must last exactly as long as this matters: it is there during the
    // fight and gone when the march is home, along with the soldiers' nodes.
    ASSERT_TRUE(marchOn([] { return ownMarch()->actionMark == MarchInfo::Fighting; }));
    EXPECT_TRUE(item(BattleFireTag, target));
    ASSERT_TRUE(marchOn([] { return !ownMarch(); }));
    EXPECT_FALSE(item(BattleFireTag, target));
    EXPECT_EQ(layers.formations->getChildrenCount(), 0u);
}

TEST_F(WorldMap, AFightThatEndedWithTheMapClosedIsNotPlayed) {
    constexpr int fightSeconds = 10;
    // The lair is at least 12 away, so that the march is still on its way home when the map opens
    // again; the test needs it to exist then.
    deploy(nearest(FieldMonsterTile, 12), -1);
    ASSERT_TRUE(eventually([] { return ownMarch(); }));
    goHomeByKey();
    // Waits until the march has been on its way back for longer than a fight takes. Reopening the
    // map earlier could still find a fight worth showing.
    ASSERT_TRUE(marchOn([] { return ownMarch()->sType == MarchInfo::Back && world()->getTime() > ownMarch()->st + fightSeconds; }));
    goToWorld();
    ASSERT_TRUE(ownMarch());
    EXPECT_EQ(ownMarch()->actionMark, MarchInfo::NoAction);
    EXPECT_FALSE(map()->state().marches.at(ownMarch()->marchTag).isFighting);
}

TEST_F(WorldMap, EachFigureOfAMarchOpensItsPanel) {
    deploy(nearest(FieldMonsterTile, 12), -1);
    ASSERT_TRUE(eventually([] { return ownMarch() && map()->getMarchPoint(*ownMarch()) != Point(-1, -1); }));
    seconds(8);
    int taps = 0;
    for (int arm = 1; arm <= 4; ++arm) {
        const Phalanx* block = map()->state().marches.at(ownMarch()->marchTag).army->getBlock(arm);
        // An arm without soldiers has no block, which ends this loop at once.
        for (std::size_t i = 0; block && i < block->getSoldiers().size(); ++i) {
            tap(block->getSoldiers()[i]->getSprite());
            EXPECT_TRUE(findShown<TroopInfoPanel>(Director::getInstance()->getRunningScene())) << arm << " " << i;
            // The panel has to go before the next tap, or that tap could hit the panel instead of
            // a figure.
            if (findShown<TroopInfoPanel>(Director::getInstance()->getRunningScene())) map()->onPopupViewClear();
            frames(2);
            ++taps;
        }
    }
    // Without this the test would also pass if no figure had been found to tap.
    EXPECT_GT(taps, 2);
}

TEST_F(WorldMap, RecalledSoldiersStandOnTheirWayWhenTheMapReopens) {
    deploy(nearest(FieldMonsterTile, 12), -1);
    ASSERT_TRUE(eventually([] { return ownMarch() && map()->getMarchPoint(*ownMarch()) != Point(-1, -1); }));
    const auto distanceFromHome = [] { return map()->getMarchPoint(*ownMarch()).distance(DynamicTiledMap::positionOfTile(city())); };
    seconds(15);
    map()->doAfterMarchCancel(rowOf({{"marchId", ownMarch()->uuid}, {"goodsId", itemIds::recall}}));
    settle();
    frames(3);
    // Measured right after the recall, when the soldiers have just turned round. The time spent in
    // the city and on both changes of scene must bring them closer; a march drawn from its turning
    // point again would not be.
    const float farthest = distanceFromHome();
    goHomeByKey();
    goToWorld();
    frames(3);
    ASSERT_TRUE(ownMarch());
    EXPECT_LT(distanceFromHome(), farthest);
}

TEST_F(WorldMap, GatherersAreMarkedUntilTheyAreRecalled) {
    const Node* markers = map()->state().layers.markers;
    deploy(nearest(ResourceFieldTile), MethodGather);
    // The marker appears on arrival, so this waits for the whole way to the field.
    ASSERT_TRUE(marchOn([&] { return ownMarch() && markers->getChildByTag(ownMarch()->marchTag); }));
    map()->doAfterMarchCancel(rowOf({{"marchId", ownMarch()->uuid}}));
    settle();
    frames(3);
    EXPECT_FALSE(markers->getChildByTag(ownMarch()->marchTag));
    // The recalled soldiers get a figure on the map again in place of the marker.
    EXPECT_NE(map()->getMarchPoint(*ownMarch()), Point(-1, -1));
}

TEST_F(WorldMap, ARefusedHuntKeepsItsStamina) {
    const int stamina = world()->stamina;
    servers.game().refuseNext("DceWorldOpt", 200185, 21);
    deploy(nearest(FieldMonsterTile), -1);
    // The stamina is taken at once, before the server has answered, and given back when the
    // refusal arrives.
    EXPECT_LT(world()->stamina, stamina);
    settle();
    EXPECT_EQ(world()->stamina, stamina);

    servers.game().refuseNext("DceWorldOpt", 200185, 21);
    deploy(nearest(FieldMonsterTile), -1);
    // The scene changes before settle() lets the refusal in. The check that the stamina is still
    // reduced proves this order, so the refund cannot depend on the map.
    scenes()->clearLastScene(SCENE_ID_CITY);
    scenes()->doInitScene(SCENE_ID_CITY, false, true, true, -1);
    ASSERT_FALSE(map());
    EXPECT_LT(world()->stamina, stamina);
    settle();
    EXPECT_EQ(world()->stamina, stamina) << "the stamina is kept even if the map has been left meanwhile";
}

TEST_F(WorldMap, AMovedCityLeavesAndLands) {
    const int from = city();
    // Starts four columns to the right and moves on by two columns and two rows until a city fits
    // there.
    int to = from + 4;
    while (!world()->isCityCanSettle(WorldController::getPointByIndex(to))) to += 2 + 2 * WorldController::mapWidth;
    // The first argument tells leaving, 0, from landing, 1. The old picture goes at once, while
    // the new one appears only after the landing has been played.
    map()->doTeleport(0, from, data()->playerInfo.name);
    EXPECT_FALSE(isDrawn(ways::frontTileOf(from)));
    map()->doTilePanelOpen(to);
    EXPECT_FALSE(map()->state().isOpeningPopup);
    seconds(4);
    // This move exists only on the client. Keep the map from requesting the tiles, because the server would return the old ones.
    guide()->worldCameraFollow = false;
    map()->doTeleport(1, to, data()->playerInfo.name);
    EXPECT_FALSE(isDrawn(ways::frontTileOf(to)));
    seconds(5);
    EXPECT_TRUE(isDrawn(ways::frontTileOf(to)));
    EXPECT_TRUE(map()->state().movingCities.empty());
}

TEST_F(WorldMap, TheMinimapsLessonWaitsUntilThePlayerStays) {
    tap(hud()->m_miniBG);
    seconds(1.5f);
    ASSERT_TRUE(popup<MinimapView>());
    popup<MinimapView>()->onSingleTouchEnd({400, 400});
    // Long enough to show that the lesson does not start late, after the minimap has been left.
    seconds(3);
    ASSERT_FALSE(popup<MinimapView>());
    EXPECT_FALSE(guide()->isInTutorial());
    tap(hud()->m_miniBG);
    seconds(4);
    EXPECT_TRUE(guide()->isInTutorial());
}

TEST_F(WorldMap, TheMinimapLeadsToACityAndToAnotherKingdom) {
    defaults()->setBoolForKey("isMiniMapOpened", true);
    tap(hud()->m_miniBG);
    seconds(1);
    ASSERT_TRUE(popup<MinimapView>());
    // Column 701 of row 1502, which is the row the HUD has to show after the tap.
    const int member = 701 + 1502 * WorldController::mapWidth;
    post("getMemberPointBack", rowOf({{"memberPointId", numbersOf(std::vector{0, member})}}));
    const Node* icon = popup<MinimapView>()->getCityIcon(member);
    ASSERT_TRUE(icon);
    popup<MinimapView>()->onSingleTouchEnd(icon->getPosition() + Point(55, 70));
    seconds(1.5f);
    EXPECT_FALSE(popup<MinimapView>());
    EXPECT_EQ(hud()->m_yCoordText->getString(), "1502");

    tap(hud()->m_miniBG);
    seconds(1);
    constexpr Point topOfThrone{690, 840};
    popup<MinimapView>()->onSingleTouchEnd(topOfThrone);
    // The tap hits the upper end of the throne, yet the view goes to its middle row, 1000.
    seconds(1.5f);
    EXPECT_EQ(hud()->m_yCoordText->getString(), "1000");

    tap(hud()->m_miniBG);
    seconds(1);
    drag({300, 300}, {300, 700});
    seconds(1);
    tap(Point(windowSize().width / 2, windowSize().height - 40));
    seconds(1.5f);
    ASSERT_TRUE(popup<MinimapView>()) << "a tap on the title does not lead to the place below it";
    tap(Point(50, 180));
    ASSERT_TRUE(eventually([] { return popup<ServerListPopUpView>() && popup<ServerListPopUpView>()->getIsland(2); }));
    const Point place = map()->getMap()->getPosition();
    // Closes the list of kingdoms but not the minimap, whose button opens the list again below.
    // The drag in between must not reach the world map underneath.
    Director::getInstance()->getKeypadDispatcher()->dispatchBack();
    seconds(1);
    drag({300, 400}, {400, 500});
    EXPECT_EQ(map()->getMap()->getPosition(), place);
    tap(Point(50, 180));
    seconds(1);
    tap(popup<ServerListPopUpView>()->getIsland(2));
    seconds(3);
    waitForTiles();
    EXPECT_EQ(data()->playerInfo.currentServerId, 2);
    EXPECT_FALSE(map()->state().drawnTiles.empty());

    // The button works from another kingdom too: it changes back to the player's own and then
    // shows the city.
    tap(hud()->m_goHomeBtn);
    seconds(3);
    waitForTiles();
    EXPECT_TRUE(data()->playerInfo.isInSelfServer());
    EXPECT_TRUE(isDrawn(ways::frontTileOf(city())));
}

}
}
