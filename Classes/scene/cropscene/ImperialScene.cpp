/*
 * Builds the city map as a stack of layers and keeps the nodes on its plots in step with the
 * model's building list. The layers, button rings, arrow and camera are made once in init; onEnter
 * registers observers and timers and requests the pictures, whose callback queues m_steps, and
 * buildOn works through that queue until finishCity marks the city as built. onExit takes the
 * buildings, land and animals away again but keeps the layers, so the same scene can be entered
 * again. A building's node is a child of its plot, tagged with the plot's number, and is also
 * listed in m_buildings by id; place, settle and clearPlot keep the two in agreement.
 */
#include "Classes/scene/cropscene/ImperialScene.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/SoundController.h"
#include "Classes/app/ViewTable.h"
#include "Classes/app/updates/UpdateManager.h"
#include "Classes/command/account/UserBindGaidCommand.h"
#include "Classes/controller/GameController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/controller/events/PortActController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/account/ServerChoice.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/lord/ScienceInfo.h"
#include "Classes/model/rules/buildings.h"
#include "Classes/net/request/lord.h"
#include "Classes/scene/cropscene/CityCamera.h"
#include "Classes/scene/cropscene/buildings/FunBuild.h"
#include "Classes/scene/cropscene/buildings/FunBuildBtnsView.h"
#include "Classes/scene/cropscene/effects/GuideArrow.h"
#include "Classes/scene/cropscene/life/Animal.h"
#include "Classes/scene/cropscene/life/CityAir.h"
#include "Classes/scene/cropscene/places/SpeBuild.h"
#include "Classes/scene/cropscene/places/SpeBuildBtnsView.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/hud/UIComponent.h"
#include "engine/map/TiledMapFile.h"

// The scene's layers, its opening and closing, and the buildings on their plots.

namespace game {

namespace {
// Seconds between init and downloadXML.
constexpr float dataUpdateDelay = 3;
const SceneViewEntry<ImperialScene> s_view("ImperialScene", SCENE_ID_CITY);
const SceneEntry s_main(SCENE_ID_CITY, [](int) { return ImperialScene::create(); });
// Both scene ids open the same class, so a change to ImperialScene affects both.
const SceneEntry s_imperial(SCENE_ID_IMPERIAL, [](int) { return ImperialScene::create(); });

// Start loading the large pictures of the ground while the rest of the player's state is applied.
const InitStepEntry s_pictures(14, [](Dictionary*) { CCLoadSprite::prepareScene(SCENE_ID_CITY); });

// Size of the map in its own points. Each layer from addLayer has this size too.
constexpr Size mapSize{3000, 2972};
/// Background colour, visible where the camera leaves the map.
constexpr Color4 meadow{98, 138, 54, 255};
constexpr float portViewX = -1547;
// Plots 19 to 23 are valid but lie beyond lastOfferedPlot, so they get a node only when the model
// has a building there.
constexpr int lastInnerPlot = 23, lastOuterPlot = 129;
constexpr int smithyPlot = rules::ownPlotOf(FUN_BUILD_FORGE), workshopPlot = rules::ownPlotOf(FUN_BUILD_WORKSHOP);
// Drawing order of the children of m_touchLayer: a higher value covers a lower one. The forest
// uses GroundOrder - 1 to stay beneath the ground.
enum MapOrder {
    GroundOrder = 90,
    GlowOrder = 1180,
    PlateOrder = 2003,
    LevelOrder = 2004,
    EffectOrder = 2006,
    BadgeOrder = 2008,
    ArrowOrder = 2012,
    RingOrder = 2015,
    TopOrder = 3000
};

// Buildings of these two types get no node. A free plot passes, because its id is the plot's
// number and its type is therefore 0.
bool isOnMap(int type) { return type != 401000 && type != FUN_BUILD_SILVER; }

/// Returns whether the plot is reserved for a certain building: the castle, the gate, a tower, or a smithy or workshop that has not been
/// built.
bool isReserved(int plot) {
    // Once a smithy exists, its plot counts as an ordinary one and can be offered if the smithy
    // stands elsewhere. The same holds for the workshop below.
    if (plot == smithyPlot) return !buildings()->getBuildNumByType(FUN_BUILD_FORGE);
    if (plot == workshopPlot) return !buildings()->getBuildNumByType(FUN_BUILD_WORKSHOP);
    return plot <= 4;
}
}

ImperialScene* ImperialScene::create() { return initialised(new ImperialScene); }

// The cast yields null when the layer at level 0 is another scene or when there is none, so
// callers must check the result.
ImperialScene* ImperialScene::current() { return dynamic_cast<ImperialScene*>(scenes()->findLayerByLevel(0)); }

// Defined here because the header only forward-declares the classes that the smart pointers hold,
// while here they are complete.
ImperialScene::~ImperialScene() = default;

// Layers of the scene

bool ImperialScene::init() {
    if (!Layer::init()) return false;
    GameController::getInstance()->setLoadingLog("ImperialScene", "init");
    ParticleController::initParticle();
    // Added before the map, so that the map is drawn over it.
    addChild(ColorLayer::create(meadow));
    m_touchLayer = Layer::create();
    m_touchLayer->setContentSize(mapSize);
    // With the anchor in the lower left corner, the layer's position is the place of the map's
    // origin, whatever the scale.
    m_touchLayer->setAnchorPoint(0, 0);
    addChild(m_touchLayer);

    // Style 0 loads the layout "ImperialCities", style 2 loads "ImperialCitiesNew_2".
    const std::string style = data()->cityStyle ? "New_" + std::to_string(data()->cityStyle) : "";
    // The scene is passed as the layout's owner, so that bindLayout can connect the plots and the
    // other named nodes to its members.
    Node* ground = CCBLoadFile("ImperialCities" + style, m_touchLayer, this);
    if (!ground) return false;
    ground->setZOrder(GroundOrder);

    m_glowNode = addLayer(GlowOrder);
    m_layers.plates = addLayer(PlateOrder);
    m_layers.levels = addLayer(LevelOrder);
    m_layers.effects = addLayer(EffectOrder);
    m_layers.badges = addLayer(BadgeOrder);
    m_arrow = GuideArrow::create();
    m_touchLayer->addChild(m_arrow, ArrowOrder);
    m_ring = FunBuildBtnsView::create();
    // Both rings share one layer. Their positions are points of the map, which isRingBelow relies
    // on when it converts them.
    addLayer(RingOrder)->addChild(m_ring);
    m_speRing = SpeBuildBtnsView::create();
    m_ring->getParent()->addChild(m_speRing);
    m_topLayer = addLayer(TopOrder);
    m_camera = CityCamera::create(m_touchLayer);
    m_camera->setTouchDelegate(this);
    // The vertical value is the window's height minus the map's: a window 1136 high gives 1136 −
    // 2972 = −1836, which aligns the upper edges at scale 1.
    if (opensAtPort()) m_camera->updatePosition({portViewX, windowSize().height - mapSize.height});
    addChild(m_camera);
    followMovedServer();
    // The flag is set when the timer fires, not here. If the scene closes within the delay, onExit
    // cancels the timer and a scene created later can schedule it again.
    if (!data()->isXmlDownloadStarted) scheduleOnce(&ImperialScene::downloadXML, dataUpdateDelay);
    return true;
}

void ImperialScene::downloadXML(float) {
    data()->isXmlDownloadStarted = true;
    auto* manager = new UpdateManager;
    GameController::getInstance()->setUpdateManager(manager);
    // The delegate must be set before update starts the work that reports to it.
    manager->setDelegate(GameController::getInstance());
    manager->update();
}

// The layer lies at the map's origin, so its children are placed with the map's own coordinates.
Node* ImperialScene::addLayer(int zOrder) {
    Node* layer = Node::create();
    layer->setContentSize(mapSize);
    m_touchLayer->addChild(layer, zOrder);
    return layer;
}

/// Adds a forest below the map, for camera movements beyond the map's edge.
void ImperialScene::initBgTree() {
    constexpr int rows = 14, treesInRow = 14, treeWidth = 256, rowHeight = 60, top = 40;
    m_forest = addLayer(GroundOrder - 1);
    for (int row = 0; row < rows; ++row) {
        // Even rows have one tree more and start half a tree further left, so that the gaps do not
        // line up. Row 0 has 15 trees from x = −128 to 3456, row 1 has 14 from 0 to 3328. The rows
        // go down from y = 40 to −740.
        const int shifted = row % 2 == 0 ? 1 : 0;
        for (int i = 0; i < treesInRow + shifted; ++i) {
            Sprite* trees = CCLoadSprite::createSprite("fill_trees.png");
            trees->setPosition(static_cast<float>(treeWidth * i - shifted * treeWidth / 2), static_cast<float>(top - rowHeight * row));
            m_forest->addChild(trees);
        }
    }
}

// The index in m_plots is the plot's number. Inner and outer plots leave a gap between them, so
// code must expect entries without a node.
void ImperialScene::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_flagNode, m_flagNode1, m_hdNode, m_desNode1, m_FountainTouchNode, m_soldierNode, m_squareNode, m_roadNode);
    layout.members("m_node", m_plots).members("m_bigTileNode", m_landNodes).members("m_animalNode", m_animalNodes);
}

// Asked both in init and in showFirst, so that the starting position and the opening movement
// agree on the port.
bool ImperialScene::opensAtPort() {
    const bool isNewPlayer = data()->playerInfo.level == 1 && data()->playerInfo.exp == 0;
    return port()->isCanRwd() && !guide()->isInTutorial() && !isNewPlayer;
}

// Opening and closing of the scene

void ImperialScene::onEnter() {
    // Must come first: it sets the running state that buildingCallBack checks, and that callback
    // can run before onEnter returns.
    Layer::onEnter();
    // Messages and their handlers. onExit removes all of them together, so a new entry here needs
    // no counterpart there.
    const std::pair<const char*, void (ImperialScene::*)(Object*)> observed[] = {
        {"msg_funbuild_open", &ImperialScene::onOpenNewBuild},
        {"msg_main_scence_goback", &ImperialScene::goBackOldPos},
        {"msg_main_scence_savePos", &ImperialScene::saveCurPos},
        {"msg_main_scence_remove_tmpbuild", &ImperialScene::onRemoveTmpBuild},
        {"msg_unlock_tile", &ImperialScene::unLockTile},
        {"msg_move_to_position", &ImperialScene::moveMapToPosition},
        {"msg_troops_change", &ImperialScene::refreshSoldiers},
        {"guide_end", &ImperialScene::guideEnd},
        {"msg_science_power_add", &ImperialScene::onPowerADD},
        {"questStateUpdate", &ImperialScene::checkTileGlow},
        {"msg_init_activity_event", &ImperialScene::createActiveBd},
        {"msg.talk.open", &ImperialScene::onShowTalkView},
        {"msg_change_scence_and_show_harvest", &ImperialScene::showHarvestEffect},
        {"msg_finish_move_build", &ImperialScene::onFinishMoveBuild},
    };
    for (const auto& [name, handler] : observed) news()->addObserver(this, handler, name);

    if (UIComponent::exists()) hud()->createCropSceneUI();
    if (data()->lordLevelUp < data()->playerInfo.level) post("PlayerLevelup");
    // Despite its name, onEnterFrame is called once a second, not in each frame.
    schedule(&ImperialScene::onEnterFrame, 1);
    schedule(&ImperialScene::askNextBuilding, 0.1f);
    scheduleOnce(&ImperialScene::scheduleHarvestEffect, 0.45f);
    // The buildings are added when their pictures have been loaded. If they are already loaded, the callback runs at once.
    CCLoadSprite::doLoadResourceAsync(IMPERIAL_PATH, Callback::create(this, &ImperialScene::buildingCallBack), data()->cityStyle * 10 + 2);
}

// Reverses onEnter and the building steps. What init created stays, and so do m_forest and m_air,
// which the steps therefore create only if they are missing.
void ImperialScene::onExit() {
    if (UIComponent::exists()) hud()->updateBuildState(false);
    // Store the view while the camera still shows it, for the next opening of the city.
    m_camera->rememberView();
    news()->removeAllObservers(this);
    // This also stops buildOn, so the steps that remain can be dropped below.
    unscheduleAllSelectors();
    m_ring->setVisible(false);
    // Go through the plots, not through m_buildings: free plots have nodes that are not listed
    // there, and clearPlot erases entries, which would disturb a loop over the map.
    for (int number = 0; number < static_cast<int>(m_plots.size()); ++number) clearPlot(number);
    m_buildings.clear();
    for (auto& [id, land] : m_lands) removeSpecial(land);
    m_lands.clear();
    for (auto& flag : m_flags) removeSpecial(flag);
    removeSpecial(m_hall);
    for (auto& [number, animal] : m_animals) {
        animal->onAnimalDelete();
        animal->removeFromParent();
    }
    m_animals.clear();
    m_steps.clear();
    // Together with the empty queue, this lets buildingCallBack build the city again at the next
    // entry.
    m_isBuilt = false;
    Layer::onExit();
}

void ImperialScene::buildingCallBack() {
    GameController::getInstance()->setLoadingLog("ImperialScene", "buildingCallBack");
    // The pictures may arrive after the player has left the scene, and the callback may come
    // again. Starting over while steps wait or after the city is built would queue the work twice.
    if (!isRunning() || m_isBuilt || !m_steps.empty() || !data()->isInitFinish) return;
    // The order matters: these steps come first, then those that doUpdateInfo appends for the
    // plots, then land and forest. finishCity must stay last, because it works on all the nodes
    // added before it.
    m_steps = {[] { SoundController::sharedSound()->playBGMusic("m_city"); },
               // Prepare the world map now, so that the player need not wait for its million cells later.
               [] { TiledMapFile::prepare(WorldMapView::mapFile); },
               [this] {
                   guide()->openSciencePanel();
                   if (!m_air) addChild(m_air = CityAir::create(m_touchLayer));
               }};
    doUpdateInfo();
    m_steps.insert(m_steps.end(), {[this] { initBigTile(); },
                                   [this] {
                                       if (!m_forest) initBgTree();
                                   },
                                   [this] { finishCity(); }});
    // Without an interval the timer fires in each frame, which gives one step per frame.
    schedule(&ImperialScene::buildOn);
}

void ImperialScene::buildOn(float) {
    // Take the step out of the queue before running it. A step that clears m_steps, for instance
    // by closing the scene, would otherwise destroy the function while it runs.
    const std::function<void()> step = std::move(m_steps.front());
    m_steps.pop_front();
    // Stop with the last step, since front() must not be called on an empty queue.
    if (m_steps.empty()) unschedule(&ImperialScene::buildOn);
    step();
}

void ImperialScene::finishCity() {
    checkTileGlow();
    m_isBuilt = true;
    // Run the periodic update at once instead of waiting up to a second for its timer.
    onEnterFrame(0);
    createActiveBd();
    onOpenNewBuild();
    // The people are loaded after the buildings, so that their pictures do not delay the city.
    CCLoadSprite::doLoadResourceAsync("Battle/Battle_soldier_%d.plist", Callback::create(this, &ImperialScene::peopleLoaded), 1);
    if (UIComponent::exists()) hud()->updateBuildState(true);
    showFirst();
    askAfterEntry();
}

void ImperialScene::askAfterEntry() {
    quests()->resumeInCity();
    // Show the arrow for the harvest if its tutorial step began while the player was on the world map.
    if (guide()->getStepAttribute(guide()->getCurrentId(), "cartoon") == "fengshou1") makeCanPlayArrowPoint();
    getScienceData();
    GameController::getInstance()->enableQueryHistoryPurchase();
}

// Covers more than research: it also requests the event data, sends the advertising id and records
// the push data. Research is requested only if its state is unknown.
void ImperialScene::getScienceData() {
    // Request the state of all research again if the answer to the first request, made at log-in, was lost.
    if (!data()->scienceInfo.isStateKnown) request::researchStates();
    events()->loginEventData();
    recordGaid();
    GameController::getInstance()->recordPushData();
}

/// Sends the device's advertising id. If the device has not provided it yet, marks it as missed, so that it is sent later.
void ImperialScene::recordGaid() {
    // A filled gaid means that the id has been taken over already, so it is not sent again.
    if (!data()->gaid.empty()) return;
    if (data()->gaidState.empty() || data()->gaidState == "missed") {
        data()->gaidState = "missed";
        return;
    }
    // Here gaidState is neither empty nor "missed", so it holds the id itself.
    data()->gaid = data()->gaidState;
    (new UserBindGaidCommand(data()->gaid))->sendAndRelease();
}

/// Adds the soldiers on the parade ground and the people in the streets, as soon as their pictures have been loaded.
void ImperialScene::peopleLoaded() {
    // The player may have left the city while the pictures were loading.
    if (!isRunning()) return;
    refreshSoldiers();
    // The layouts stay when the scene closes. The check of the children keeps a second entry from
    // adding the same people again.
    for (const auto& [name, place] : {std::pair("CitySquare", m_squareNode), std::pair("CityRoad", m_roadNode)})
        if (place && !place->getChildrenCount()) CCBLoadFile(name, place);
}

// Buildings on their plots

bool ImperialScene::isPlot(int number) {
    // The numbers between the two ranges, 24 to 99, belong to no plot.
    return (number >= 0 && number <= lastInnerPlot) || (number >= rules::firstOuterPlot && number <= lastOuterPlot);
}

// Plot 3 is refused as reserved and plot 20 because it is above 18. Outer numbers have no upper
// limit here, so callers test isPlot first.
bool ImperialScene::isOffered(int number) { return number >= rules::firstOuterPlot || (number <= lastOfferedPlot && !isReserved(number)); }

// Accepts any number, including the −1 of findCanBuildTile, and returns null outside the layout.
Node* ImperialScene::plot(int number) const {
    return number >= 0 && number < static_cast<int>(m_plots.size()) ? m_plots[number].get() : nullptr;
}

// Finds the node by the tag that place has set. Unlike building, it also returns the node of a
// free plot.
FunBuild* ImperialScene::buildingOn(int number) const {
    const Node* place = plot(number);
    return place ? place->childByTag<FunBuild>(number) : nullptr;
}

// Free plots are not listed in m_buildings, so a plot's number or an id of 0 gives null.
FunBuild* ImperialScene::building(int id) const {
    const auto found = m_buildings.find(id);
    return found == m_buildings.end() ? nullptr : found->second.get();
}

void ImperialScene::clearPlot(int number) {
    FunBuild* node = buildingOn(number);
    if (!node) return;
    // The plot still holds the node after this, so it can be used until removeFromParent, which
    // must come last because it may free the node. For a free plot nothing is erased.
    m_buildings.erase(node->getId());
    node->doBuildDelete();
    node->removeFromParent();
}

FunBuild* ImperialScene::place(int number, int id) {
    Node* place = plot(number);
    // Return before clearPlot, so that a refused id leaves the present node in place. Callers must
    // expect null.
    if (!place || !isOnMap(id / 1000)) return nullptr;
    clearPlot(number);
    FunBuild* node = FunBuild::create(id);
    node->setTag(number);
    node->setLayers(m_layers);
    place->addChild(node);
    // Only after addChild, because settle needs the node's parent.
    settle(node);
    return node;
}

// Registers a node after its id is set. Buildings enter m_buildings, free plots do not. In both
// cases the plot takes over the node's size.
void ImperialScene::settle(FunBuild* node) {
    if (node->isFreePlot()) {
        node->setTileBatch();
    } else {
        m_buildings[node->getId()] = node;
        node->setNamePos();
    }
    node->getParent()->setContentSize(node->getContentSize());
}

void ImperialScene::doCreateBuild(int buildingId) {
    // Building 408000007 is of type 408000 and stands on plot 7.
    const int number = buildingId % 1000;
    FunBuild* node = buildingOn(number);
    // Reuse the free plot's node: it gets the new id in place and settle then lists it. It had no
    // entry before, so no old one is left behind. Otherwise place builds a new node.
    if (node && node->isFreePlot() && isOnMap(buildingId / 1000)) {
        node->initFunBuild(buildingId);
        settle(node);
    } else {
        place(number, buildingId);
    }
}

void ImperialScene::doOpenBuildEnd(int buildingId) {
    if (!building(buildingId)) doCreateBuild(buildingId);
    // Look the building up again, because doCreateBuild adds nothing for a type that is not shown
    // on the map or a plot that the layout lacks.
    if (FunBuild* node = building(buildingId)) node->doChangeBg();
}

void ImperialScene::onUpgradeNewBuild(int buildingId) { place(buildingId % 1000, buildingId); }

// Queues the plots in groups of three. With 130 entries in the layout, 24 inner and 30 outer plots
// make 18 steps: 0 to 2 first, 127 to 129 last.
void ImperialScene::doUpdateInfo() {
    constexpr std::size_t plotsInAStep = 3;
    std::vector<int> plots;
    for (int number = 0; number < static_cast<int>(m_plots.size()); ++number) {
        if (isPlot(number)) plots.push_back(number);
        // Numbers that are no plots add nothing to the group. The last number always ends the
        // group, so an incomplete one is not lost.
        if (plots.size() < plotsInAStep && number + 1 < static_cast<int>(m_plots.size())) continue;
        // The step holds its own copy of the group, since the list is cleared for the next one.
        m_steps.emplace_back([this, plots] { std::for_each(plots.begin(), plots.end(), [this](int each) { fill(each); }); });
        plots.clear();
    }
}

void ImperialScene::fill(int number) {
    for (auto& [id, info] : data()->buildingList) {
        if (id <= 0 || info.pos != number || info.state == BUILD_STATE_INIT) continue;
        // This writes through the reference into the model, so level 0 becomes 1 there too, not
        // only in the picture.
        info.level = std::max(info.level, 1);
        place(number, id);
    }
    // An id equal to the plot's number stands for a free plot. This is also reached when the
    // building found has a type that gets no node.
    if (!buildingOn(number) && isOffered(number)) place(number, number);
}

void ImperialScene::doResetBuild(int buildingId) {
    FunBuild* node = building(buildingId);
    if (!node) return;
    node->setTime(0, true);
    node->onPlayUpEnd(false);
}

void ImperialScene::onFinishMoveBuild(Object* object) {
    const auto* move = dynamic_cast<Dictionary*>(object);
    if (!move) return;
    // Each pair is a plot and what stands there afterwards: newBuild1 goes to pos2, newBuild2 to
    // pos1.
    const std::pair<int, int> moved[] = {{move->intForKey("pos2"), move->intForKey("newBuild1")},
                                         {move->intForKey("pos1"), move->intForKey("newBuild2")}};
    // Clear both plots before filling either. If a building keeps its id, clearing its old plot
    // later would erase the entry of its new node.
    for (const auto& [number, id] : moved) clearPlot(number);
    // An id of 0 or less leaves the plot free: with pos1 = 7 and newBuild2 = 0, place gets 7 as
    // the id, and onPlayUpEnd is not called.
    for (const auto& [number, id] : moved)
        if (FunBuild* node = place(number, id > 0 ? id : number); node && id > 0) node->onPlayUpEnd(true);
    checkTileGlow();
}

void ImperialScene::onOpenNewBuild(Object*) {
    for (const auto& [id, node] : m_buildings) node->onOpenLock();
    refreashTile();
}

// Access to buildings and free plots for other screens

Node* ImperialScene::getBuildById(int typeOrPlot) const {
    // Until the first building has been added, free plots are not returned either.
    if (m_buildings.empty()) return nullptr;
    const FunBuild* node = building(buildings()->getMaxLvBuildByType(typeOrPlot));
    // A plot's number that matches no type ends here. The node is returned only if the model also
    // has no building on that plot.
    if (!node && isPlot(typeOrPlot) && !buildings()->getBuildIdByPos(typeOrPlot)) node = buildingOn(typeOrPlot);
    return node ? node->getTouchNode() : nullptr;
}

Node* ImperialScene::getBuildNameById(int type, const std::string& key) {
    // Null while the camera is held, so a null result can be temporary.
    if (m_camera->isHeld()) return nullptr;
    FunBuild* node = building(buildings()->getMaxLvBuildByType(type));
    if (key == "cd" && type == FUN_BUILD_WOOD) {
        // For "cd" on the wood building, one under construction is preferred to the highest one,
        // as it is the one with a job running.
        const auto isRising = [type](const auto& each) {
            const FunBuildInfo* info = each.second->getInfo();
            return info && info->type == type && info->state == BUILD_STATE_CREATE;
        };
        if (const auto rising = std::find_if(m_buildings.begin(), m_buildings.end(), isRising); rising != m_buildings.end())
            node = rising->second;
    }
    // Only these three keys are looked up in the badge. For the others, or if the badge has no
    // such button, the open ring is asked.
    Node* badge = node && (key == "cd" || key == "troop" || key == "collect") ? node->getGuideNode(key) : nullptr;
    // For the castle, the tutorial highlights only the badge's button that finishes the job free of charge, never the ring's button that
    // costs gold.
    if (key == "cd" && type == FUN_BUILD_CASTLE) return badge;
    return badge ? badge : m_ring->getGuideNode(key);
}

int ImperialScene::findCanBuildTile(int number) const {
    if (!isPlot(number)) return -1;
    // An inner plot only has to be free. An outer plot must also be unlocked and not hidden,
    // because it has a node even while its land is locked.
    const auto isFree = [this](int each) {
        const FunBuild* node = buildingOn(each);
        const TileInfo& tile = buildings()->tiles[each];
        return node && node->isFreePlot() && (each < rules::firstOuterPlot || (tile.state != TILE_LOCKED && !tile.hide));
    };
    if (isFree(number)) return number;
    const bool isOuter = number >= rules::firstOuterPlot;
    // Search only the side of the wall that was asked for: 0 to 18 or 100 to 129. The smithy's and
    // the workshop's plots are skipped here, though they are accepted above when asked for
    // directly.
    for (int each = isOuter ? rules::firstOuterPlot : 0; each <= (isOuter ? lastOuterPlot : lastOfferedPlot); ++each)
        if (each != smithyPlot && each != workshopPlot && isFree(each)) return each;
    return -1;
}

void ImperialScene::showBuildBtns(int buildingId) {
    FunBuild* node = building(buildingId);
    if (!node) return;
    // Otherwise a tap on the plot noted there would only close the ring.
    m_lastId = -1;
    node->doSetClickType();
    node->onClickThis();
}

void ImperialScene::doShowTmpBuild(int number, int itemId) {
    // Remembered for onRemoveTmpBuild, which takes the plot from here and not from its message.
    m_previewPlot = number;
    if (FunBuild* node = buildingOn(number)) node->doShowTmpBuild(itemId);
}

void ImperialScene::doHideTmpBuild(int number) {
    if (FunBuild* node = buildingOn(number)) node->doHideTmpBuild();
}

void ImperialScene::onRemoveTmpBuild(Object*) { doHideTmpBuild(m_previewPlot); }

// Rings of buttons, highlights and other nodes on the map

void ImperialScene::addToMovingLayer(Node* node, int zOrder) { m_touchLayer->addChild(node, zOrder); }

void ImperialScene::closeRing() {
    if (m_ring->isVisible()) m_ring->doHideShadow();
}

bool ImperialScene::isRingBelow(float height) const {
    // Assumed extent of a ring below its centre, in window points. For a height of 400, a ring
    // centred at 500 counts, since 500 < 550, but one at 600 does not.
    constexpr float depth = 150;
    const std::initializer_list<const Node*> rings{m_ring, m_speRing};
    return std::any_of(rings.begin(), rings.end(), [&](const Node* ring) {
        return ring && ring->isVisible() && getSceenPt(ring->getPositionX(), ring->getPositionY()).y < height + depth;
    });
}

bool ImperialScene::isOnRing(Touch* touch) const { return m_ring->covers(touch); }

void ImperialScene::hideFlyArrow() { m_arrow->hide(); }

void ImperialScene::onResetLastBuildId() { m_lastId = -1; }

void ImperialScene::doStopShadow(int buildingId) {
    if (FunBuild* node = building(buildingId)) node->doStopShadow();
}

}
