#include "Classes/scene/world/WorldMapView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/SoundController.h"
#include "Classes/Ext/effects/ZDSkeleton.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/world/TimeUpMarchProcesser.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/request/world.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapState.h"
#include "Classes/view/guiExt/holdSheets.h"

namespace game {

namespace {
constexpr int touchPriority = 3, flagSheet = 520;
constexpr int tilesInAFrame = 41;
constexpr Rect worldBound{0, 0, 128512, 144144};
/// Extra space around the land, so that the menu of a tile at the edge fits beside the HUD.
constexpr Size margins{160, 350};
constexpr Point fastestCoast{25, 14};

struct Zooms {
    float least, most, first;
};
constexpr Zooms phoneZooms{0.3f, 1.5f, 0.75f}, tabletZooms{0.7f, 1.1f, 0.6f};

WorldMapView* s_instance = nullptr;

const SceneViewEntry<WorldMapView> s_view("WorldMapView", SCENE_ID_WORLD);
const SceneEntry s_scene(SCENE_ID_WORLD, [](int index) {
    return WorldMapView::create(index < 0 ? Point(-1, -1) : WorldController::getPointByIndex(index));
});

/// Returns true if the end time has passed, and then sets it to 0, so that the next call returns false.
bool runsOut(int& end, double now) { return end > 1 && end < now && std::exchange(end, 0); }

/// Returns the lowest zoom that the window's height allows. At this zoom, the window shows fewer rows than one answer of the server covers.
float leastZoomOfWindow() {
    constexpr int mostRowsOnView = 40;
    constexpr float rowHeight = DynamicTiledMap::tileSize.height / 2;
    return windowSize().height / (mostRowsOnView * rowHeight);
}

std::string throneCountdown(const WorldActivityInfo& war, int state, double now) {
    constexpr int longestShown = 432000;
    const int left = std::max(0, (state == WorldActivityInfo::Begun ? war.end : war.start) - static_cast<int>(now));
    return state == WorldActivityInfo::Unknown || (state < WorldActivityInfo::Announced && left > longestShown) ? "" : CC_SECTOA(left);
}
}

WorldMapView* WorldMapView::create(Point start) { return initialised(new WorldMapView, start); }

WorldMapView* WorldMapView::instance() { return s_instance; }

void WorldMapView::setInstance(WorldMapView* view) { s_instance = view; }

WorldMapView::WorldMapView() : m_state(new WorldMapState) { setInstance(this); }

WorldMapView::~WorldMapView() {
    if (instance() == this) unsetInstance();
}

bool WorldMapView::init(Point start) {
    if (start == Point(-1, -1)) start = world()->cityPoint;
    // If the player has been defeated, his city is not on the map: start at the throne.
    if (!WorldController::getIndexByPoint(start)) start = WorldController::getPointByIndex(WorldController::throneIndex);
    m_state->map = DynamicTiledMap::create(mapFile, DynamicTiledMap::getTilePointByNewViewPoint(start));
    if (!Layer::init() || !m_state->map) return false;
    request::enterWorld();
    FrameCache::shared()->addSheet("Battle/Battle_soldier_1.plist");
    holdSheets(this, {flagSheet});
    world()->tiles.clear();
    world()->isWorldShown = true;
    TimeUpMarchProcesser::getInstance()->resetRetryTime();

    addChild(m_state->map);
    m_state->layers.build(m_state->map);
    doAddCover();
    addViewport();
    ParticleController::initParticle();
    world()->initFavoriteInfo();
    gotoTilePoint(start, true);
    return true;
}

void WorldMapView::addViewport() {
    const Zooms zooms = CCCommonUtils::isAdriodPad() ? tabletZooms : phoneZooms;
    m_state->map->setScale(zooms.first);
    HFViewport* viewport = m_state->viewport = HFViewport::create();
    viewport->setViewPortTarget(m_state->map);
    viewport->setSceneSize(DynamicTiledMap::sceneSize.width, DynamicTiledMap::sceneSize.height);
    viewport->setWorldBound(worldBound);
    viewport->setMargins(margins);
    viewport->setTouchDelegate(this);
    viewport->setZoomLimitationMin(std::max(zooms.least, leastZoomOfWindow()));
    viewport->setZoomLimitationMax(zooms.most);
    viewport->setFastestCoast(fastestCoast);
    addChild(viewport);
}

void WorldMapView::onEnter() {
    Layer::onEnter();
    setInstance(this);
    SoundController::sharedSound()->playBGMusic("m_field");
    scheduleUpdate();
    schedule(&WorldMapView::removeLostMarches, 1);
    news()->addObserver(this, &WorldMapView::doGUIShow, "popup_view_out");
    news()->addObserver(this, &WorldMapView::doGUIHide, "popup_view_in");
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, touchPriority, true);
}

void WorldMapView::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    news()->removeAllObservers(this);
    unscheduleAllSelectors();
    data()->playerInfo.currentServerId = data()->playerInfo.serverId;
    guide()->worldCameraFollow = true;
    const WorldMapLayers& layers = m_state->layers;
    for (Node* layer : {layers.notices.get(), layers.popups.get(), layers.cover.get()}) layer->removeFromParent();

    for (auto& [uuid, march] : world()->marches) {
        const bool fights = march.actionMark == MarchInfo::Fight || march.actionMark == MarchInfo::Fighting;
        // Skip other players' marches that do not fight. `onBattleAniFinish` may request the player's troops, which those marches do not
        // change.
        if (fights || (march.isOwn() && march.actionMark == MarchInfo::NoAction)) onBattleAniFinish(String::create(uuid));
    }
    clearOnNextFrame = true;
    doClearAllMarch();
    Layer::onExit();
    // Release the map's data here instead of in the destructor, which may run later: a worker thread can keep the scene alive for a while.
    unsetInstance();
    world()->purge();
    ZDSkeletonDataManager::purge();
}

DynamicTiledMap* WorldMapView::getMap() const { return m_state->map; }

HFViewport* WorldMapView::getViewport() const { return m_state->viewport; }

// Updates in every frame

void WorldMapView::update(float) {
    if (!world()->isClockSet() || !world()->hasTilesArrived) return;
    if (m_state->isCreatingTiles) drawPendingTiles();
    endCityEffects();
    watchTiles();
}

void WorldMapView::drawPendingTiles() {
    if (std::exchange(clearOnNextFrame, false)) clearTiles();
    std::vector<int>& pending = m_state->pendingTiles;
    for (int i = 0; i < tilesInAFrame && !pending.empty(); ++i) {
        if (WorldCityInfo* tile = world()->findTile(pending.back())) onCreateCity(*tile);
        pending.pop_back();
    }
    m_state->isCreatingTiles = !pending.empty();
    m_state->layers.spinner->setVisible(m_state->isCreatingTiles);
    hideWhatIsOffScreen();
}

void WorldMapView::endCityEffects() {
    const double now = world()->getTime();
    for (auto& [name, player] : world()->players) {
        const int front = ways::frontTileOf(player.cityIndex);
        if (runsOut(player.protectEnd, now)) {
            doDelBatchItem(ProtectTag, front);
            if (player.resourceProtectEnd > now) doAddBatchItem(ResourceProtectTag, front);
        }
        if (runsOut(player.resourceProtectEnd, now)) doDelBatchItem(ResourceProtectTag, front);
        if (runsOut(player.fireEnd, now)) doDelBatchItem(FireTag, front);
    }
}

/// Redraws the monsters and the throne if they have changed, and updates the throne's countdown.
void WorldMapView::watchTiles() {
    const double now = world()->getTime();
    const int throneState = world()->getThroneWarState();
    const bool hasThroneChanged = std::exchange(m_state->throneState, throneState) != throneState;

    std::vector<WorldCityInfo*> changed;
    for (const int index : m_state->drawnTiles) {
        WorldCityInfo* tile = world()->findTile(index);
        if (!tile) continue;
        const bool hasLeft = tile->type == FieldMonsterTile && tile->monsterEnd < now;
        const bool isHurt = tile->type == FieldMonsterTile && tile->monsterLifeChanged;
        if (hasLeft) tile->vacate();
        if (hasLeft || isHurt || (tile->type == ThroneSeatTile && hasThroneChanged)) changed.push_back(tile);
    }
    for (WorldCityInfo* tile : changed) {
        onCreateCity(*tile);
        tile->monsterLifeChanged = false;
    }

    const WorldCityInfo* throne = world()->findTile(ways::frontTileOf(WorldController::throneIndex));
    const std::optional<WorldActivityInfo> war = world()->getThroneWar();
    if (!throne || !war) return;
    askForNextWar(*war, throneState);
    if (throne->owner.empty() && throne->throneOpen) return;
    if (auto* countdown = m_state->layers.texts->childByTag<CCLabelZD>(throne->cityIndex))
        countdown->setString(throneCountdown(*war, throneState, now));
}

/// Requests the tiles again, once, when the throne's countdown is over: only the server knows what comes next.
void WorldMapView::askForNextWar(const WorldActivityInfo& war, int state) {
    // The client's clock may be ahead by this many seconds. Until then, the server could still send the old times.
    constexpr int mostDrift = 2;
    const double now = world()->getTime() - mostDrift;
    if (state == WorldActivityInfo::Begun || now <= war.start) return;
    const int over = world()->getTime() > war.end ? std::max(war.start, war.end) : war.start;
    if (now > over && std::exchange(m_state->throneTimeAsked, over) != over) askForTilesSoon();
}

}
