/*
 * Shows the whole kingdom as a small map with icons for cities, optional bands for the resource
 * zones, and an arrow. On opening, the map shrinks from a close view of the player's city to
 * normal size. A tap sends the world map to the chosen tile, centres that place, enlarges the map
 * again and closes the view. Icons carry their tile index as tag, which links drawing, tapping and
 * hiding. Positions inside `m_frame` are relative to the picture's corner, while touches arrive
 * relative to the map node.
 */
#include "Classes/view/popup/world/MinimapView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/net/request/world.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/popup/world/mapViews.h"

namespace game {

namespace {
constexpr Size pictureSize{1280, 1440}, mapSize{1380, 1602};
constexpr Point pictureMiddle{640, 720}, pictureCorner{50, 61}, bandsMiddle = pictureMiddle + Point(200, 200);
// `lastIndex` is not below any tile index, so drawing orders above it put an icon in front of
// those that use their own index as order.
constexpr int touchPriority = 1, throneTag = 1, lastIndex = WorldController::mapWidth * WorldController::mapHeight;
constexpr float closeZoom = 6, zoomTime = 0.4f, scrollTime = 0.4f;
constexpr int bandCount = 6, innermostBandText = 200276, bandOpacity = 178;
constexpr const char *openedKey = "isMiniMapOpened", *lessonAboutMap = "3000100";

/// Returns the position that the map needs when it is enlarged to `closeZoom`, so that the middle of the window shows the same place.
Point zoomedFrom(const Node* map) {
    // Position at which the map's origin is in the middle of the window. If the map is 100 to the
    // left of that, the place shown is 100 from the origin; enlarged six times it is 600 away, so
    // the map must be 600 to the left.
    const Point middle = centring(map, {});
    return (map->getPosition() - middle) * closeZoom + middle;
}

// An unset key reads as false, so this is true until `showFirstOpenGuide` has stored the key.
bool isFirstOpening() { return !defaults()->getBoolForKey(openedKey); }

const ViewEntry<MinimapView> s_entry("MinimapView", MinimapView::create);
}

MinimapView* MinimapView::create() { return initialised(new MinimapView); }

bool MinimapView::init() {
    if (!PopupBaseView::init()) return false;
    // Set first, because `showSelfCity` centres the map on this index.
    m_info.ownCity = WorldController::getIndexByPoint(world()->cityPoint);
    initMap();
    addButtons();
    addMenu();
    showSelfCity();
    addChild(m_heading = Node::create());
    addLegend();
    return true;
}

void MinimapView::initMap() {
    m_viewport = coverWithMap(this, this, m_mapNode = Node::create(), mapSize);
    // The map changes its scale only through the opening and closing animations;
    // `onSingleTouchEnd` relies on a scale of exactly 1.
    m_viewport->setZoomEnabled(false);
    if (const Node* picture = CCBLoadFile("MiniMapView", m_mapNode)) m_throne = picture->getChildByTag(throneTag);
    m_mapNode->addChild(m_frame = Node::create(), 1);
    // Shifts the frame by the margin around the picture, so that its children can use the
    // positions from `getMiniMapPosByWorldNewPos` directly.
    m_frame->setPosition(pictureCorner);
    m_frame->addChild(m_icons = Node::create(), 6);
    m_frame->addChild(m_bands = Node::create(), 8);
    m_frame->addChild(m_arrow = Node::create(), 100);
    m_arrow->setPosition(pictureMiddle);
    CCBLoadFile("UIMAPArrow", m_arrow);
}

void MinimapView::onEnter() {
    PopupBaseView::onEnter();
    news()->addObserver(this, &MinimapView::onMemberDataBack, "getMemberPointBack");
    news()->addObserver(this, &MinimapView::showTitle, "serverListBack");
    showTitle();
    // Swallows the touches, so they do not also reach receivers with a later priority.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, touchPriority, true);
    freezeWorld(true);
    // Request the data again if the answer was lost because another page covered this one.
    if (m_info.marks.empty()) getData();
}

void MinimapView::onExit() {
    freezeWorld(false);
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    PopupBaseView::onExit();
}

void MinimapView::closeSelf() {
    if (WorldMapView* scene = WorldMapView::instance()) scene->updateDirection();
    popups()->goBackPopupView();
}

Point MinimapView::getMiniMapPosByWorldNewPos(Point tile) {
    // Tile rows count downwards but picture positions count upwards, hence the reversed y: tile
    // (0, 0) is at (0, 1440), the top left corner.
    return {tile.x / WorldController::mapWidth * pictureSize.width, (1 - tile.y / WorldController::mapHeight) * pictureSize.height};
}

Point MinimapView::getWorldMapNewViewPosByMiniMapPos(Point position) {
    // Reverses `getMiniMapPosByWorldNewPos` and drops the fraction, so any position within a tile
    // gives that tile. The right edge, x = 1280, gives `mapWidth`, which `onSingleTouchEnd`
    // rejects as out of range.
    return {std::trunc(position.x / pictureSize.width * WorldController::mapWidth),
            std::trunc((pictureSize.height - position.y) / pictureSize.height * WorldController::mapHeight)};
}

// Moving the world map to the tapped place

void MinimapView::scrollTo(Point position) { m_viewport->updatePosition(centring(m_mapNode, position), true, scrollTime); }

void MinimapView::scaleBack() {
    // Runs at the end of the opening animation. Only the first opening goes on to present the
    // resource zones, and not if the player has already tapped a place.
    if (!isFirstOpening() || m_isLeaving) return;
    scrollTo(bandsMiddle);
    showResource(false);
}

Point MinimapView::tileAt(Point position) const {
    const std::vector<Node*>& icons = m_icons->getChildren();
    // Searches from the last child to the first, so where icons overlap the one drawn later wins.
    // An icon takes precedence over the throne, and both over the plain tile below.
    const auto icon =
        std::find_if(icons.rbegin(), icons.rend(), [&](const Node* each) { return each->boundingBox().containsPoint(position); });
    if (icon != icons.rend()) return WorldController::getPointByIndex((*icon)->getTag());
    // The throne belongs to the picture's layout, which lies outside `m_frame`, so the corner is
    // added back before the comparison.
    if (m_throne && m_throne->boundingBox().containsPoint(position + pictureCorner))
        return WorldController::getPointByIndex(WorldController::throneIndex);
    return getWorldMapNewViewPosByMiniMapPos(position);
}

void MinimapView::onSingleTouchEnd(Point position) {
    // Ignores taps during the opening animation and after a place has been chosen, so the view
    // leaves only once.
    if (m_isLeaving || m_mapNode->getScale() != 1) return;
    playTapSound();
    position -= pictureCorner;
    const Point tile = tileAt(position);
    // A tap on the margin ends here, before `m_isLeaving` is set, so the map stays usable.
    if (tile.x < 0 || tile.y < 0 || tile.x >= WorldController::mapWidth || tile.y >= WorldController::mapHeight) return;
    m_isLeaving = true;
    if (WorldMapView* scene = WorldMapView::instance()) scene->gotoTilePoint(tile, false);
    m_arrow->setPosition(position);
    m_viewport->setMovable(false);
    // Also cancels the tail of the opening animation, which would otherwise call `scaleBack` after
    // its short delay.
    m_mapNode->stopAllActions();
    scrollTo(position);
    // Runs on the view instead of the map node, whose actions are stopped in `moveBack`. The delay
    // lets the scrolling finish first.
    runAction(Sequence::create(DelayTime::create(scrollTime), Callback::createWeak(this, &MinimapView::moveBack)));
}

void MinimapView::moveBack() {
    m_mapNode->stopAllActions();
    // The target is computed from the position after scrolling, so the tapped place stays in the
    // middle while the map grows.
    m_mapNode->runAction(
        Sequence::create(Spawn::create(MoveTo::create(zoomTime, zoomedFrom(m_mapNode)), ScaleTo::create(zoomTime, closeZoom)),
                         Callback::createWeak(this, &MinimapView::closeSelf)));
}

// Showing the cities of the player and the alliance

void MinimapView::showSelfCity() {
    // In another kingdom the player's city gets no icon, though the map still opens at its
    // position.
    if (data()->playerInfo.isInSelfServer()) addCity(m_info.ownCity, OwnCity);
    m_viewport->updatePosition(centring(m_mapNode, getMiniMapPosByWorldNewPos(WorldController::getPointByIndex(m_info.ownCity))));
    // Keep the final place before the map is moved to its enlarged position. The animation then
    // returns to it while the scale falls from 6 to 1; as both change together, the city stays in
    // the middle throughout.
    const Point place = m_mapNode->getPosition();
    m_mapNode->setPosition(zoomedFrom(m_mapNode));
    m_mapNode->setScale(closeZoom);
    m_mapNode->runAction(Sequence::create(Spawn::create(MoveTo::create(zoomTime, place), ScaleTo::create(zoomTime, 1)),
                                          DelayTime::create(0.2f), Callback::createWeak(this, &MinimapView::scaleBack)));
}

void MinimapView::addCity(int index, CityType type) {
    constexpr const char* pictures[] = {"word_ico_wode.png", "word_ico_mengzhu.png", "word_ico_chengyuan.png", "relic_city.png",
                                        "position_territory.png"};
    // Indexed by `type` like `pictures`, so both lists must follow the order of the `CityType`
    // values.
    const int orders[] = {lastIndex + 3, lastIndex + 1, index, index, lastIndex + 2};
    // Index 0 stands for no city.
    if (!index) return;
    // Replaces an earlier icon on the same tile, so the icons can be refreshed without duplicates.
    m_icons->removeChildByTag(index);
    Sprite* icon = placeSprite(m_icons, pictures[type], getMiniMapPosByWorldNewPos(WorldController::getPointByIndex(index)), orders[type]);
    // Icons stand on their tile with the bottom edge, except a relic, which is centred on it.
    icon->setAnchorPoint(0.5f, type == Relic ? 0.5f : 0);
    icon->setTag(index);
}

void MinimapView::getData() {
    // Alliance cities are requested only for a member of an alliance who is in the home kingdom.
    if (data()->playerInfo.isInAlliance() && data()->playerInfo.isInSelfServer()) request::allianceCities();
}

void MinimapView::onMemberDataBack(Object* answer) {
    const Dictionary* cities = CCCommonUtils::castDict(answer);
    if (data()->playerInfo.allianceInfo->leaderUid == data()->playerInfo.uid) m_info.leaderCity = m_info.ownCity;
    // A leader's city given in the answer overrides the one assumed above. An index of 0 becomes
    // -1, which the next line does not mark.
    if (cities->has("pointId")) m_info.leaderCity = cities->intForKey("pointId") ? cities->intForKey("pointId") : -1;
    if (m_info.leaderCity > 0 && m_info.leaderCity != m_info.ownCity) m_info.marks[m_info.leaderCity] = MinimapInfo::City;
    const Array* members = cities->arrayForKey("memberPointId");
    // A missing list is skipped, as are invalid indexes. Repeated indexes share one entry in
    // `marks`.
    for (unsigned i = 0; members && i < members->count(); ++i)
        if (WorldController::isIndex(members->intAt(i))) m_info.marks[members->intAt(i)] = MinimapInfo::City;
    showAllianceMember();
}

void MinimapView::showAllianceMember() {
    for (const auto& [index, mark] : m_info.marks) {
        // The own city is tested first, so a player who leads the alliance still sees the icon of
        // the own city.
        const CityType city = index == m_info.ownCity ? OwnCity : index == m_info.leaderCity ? LeaderCity : MemberCity;
        addCity(index, mark == MinimapInfo::Territory ? AllianceTerritory : city);
    }
    // New icons start visible, so they must be hidden again if the player has switched the members
    // off.
    if (!m_showsMembers) setAllianceMemeberVisible(false);
}

void MinimapView::setAllianceMemeberVisible(bool visible) {
    for (Node* icon : m_icons->getChildren()) {
        const int index = icon->getTag();
        // Hides ordinary members and territories, but keeps the player's city, the leader's city
        // and the throne.
        icon->setVisible(visible || index == m_info.ownCity || index == m_info.leaderCity || index == WorldController::throneIndex);
    }
    if (m_allianceOff) m_allianceOff->setVisible(!visible);
    showLegendEffect();
}

// Showing the resource zones

void MinimapView::showResource(bool animated) {
    const bool isFirst = isFirstOpening();
    // Removes the bands of an earlier call, so they do not pile up.
    m_bands->removeAllChildren();
    m_resourceOff->setVisible(false);
    for (int i = 0; i < bandCount; ++i) {
        // The bands climb to the upper right, from (810, 870) to (910, 1345), while their text ids
        // fall from 200276 to 200271.
        const Point place = Point(810, 870) + Point(20, 95) * i;
        NineSlice* plate = placePlate(m_bands, "word_img_04.png", place, {250, 60});
        CCLabelZD* label = placeLabel(m_bands, lang(CC_ITOA(innermostBandText - i)), place, 20, WHITE);
        label->setMaxScaleXByWidth(300);
        if (!animated && !isFirst) continue;
        for (Node* part : std::initializer_list<Node*>{plate, label}) {
            part->setOpacity(0);
            // The last band starts to fade in at once and the first after 1.0 s, so all are
            // visible after 1.3 s.
            part->runAction(Sequence::create(DelayTime::create((bandCount - 1 - i) * 0.2f), FadeTo::create(0.3f, bandOpacity)));
        }
    }
    // Waits until half a second after the last fade before the guide starts.
    if (isFirst) runAction(Sequence::create(DelayTime::create(1.8f), Callback::createWeak(this, &MinimapView::showFirstOpenGuide)));
}

void MinimapView::hideResource() {
    m_resourceOff->setVisible(true);
    m_bands->removeAllChildren();
}

void MinimapView::openResourceWithAnimation() {
    scrollTo(bandsMiddle);
    showResource(true);
}

void MinimapView::showFirstOpenGuide() {
    // After the player has tapped a place, the guide would open above the world map. Show it at the next opening instead.
    if (m_isLeaving || !isFirstOpening()) return;
    // Stored before the guide starts, so a second pending call finds the key set and does nothing.
    // The flush writes it to storage at once.
    defaults()->setBoolForKey(openedKey, true);
    defaults()->flush();
    guide()->setGuide(lessonAboutMap);
}

}
