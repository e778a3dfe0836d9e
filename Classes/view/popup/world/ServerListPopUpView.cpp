/*
 * Draws the kingdoms as islands on a scrolling sea and leads a tap on one to its world map. The
 * list comes from world()->kingdoms; if it is empty, init requests it and doWhenDataBack continues
 * on the "serverListBack" news. That function sorts the ids into m_pending, from which update
 * draws a few islands in each frame to spread the work. A kingdom's id is the tag of its island
 * and banner, while m_occupied holds cell numbers, which addLines uses to join neighbours.
 */
#include "Classes/view/popup/world/ServerListPopUpView.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/effects/ShaderSprites.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/popup/world/mapViews.h"

namespace game {

namespace {
// pathTagStep must exceed every cell number; otherwise two paths in addLines could get the same
// tag.
constexpr int touchPriority = 1, islandsInAFrame = 9, pathTagStep = 10000;
constexpr Size cellSize{450, 420};
constexpr float shownMargin = 300, scrollTime = 0.4f, nameIndent = 52, nameMargin = 8;
constexpr Point foreignStart{600, 600};
constexpr Color3 titleColor{255, 234, 0}, nameColor{246, 237, 216}, kingColor{253, 228, 149};

/// The pattern of the islands repeats every three cells, in both directions.
constexpr Point blockSize{900, 840};
constexpr Point placesInBlock[] = {{110, 100}, {400, 180}, {580, 40},  {80, 400}, {340, 370},
                                   {620, 480}, {-90, 610}, {250, 630}, {500, 750}};
// Offsets from an island to the start of its path to the right or upper neighbour, indexed by
// placeInBlock like the places above.
constexpr Point pathsRight[] = {{0, 20}, {50, -80}, {10, 45}, {0, -28}, {40, 50}, {30, -40}, {0, 24}, {40, 45}, {20, -80}};
constexpr Point pathsUp[] = {{-47, 0}, {65, 0}, {30, 5}, {-75, 30}, {-40, 20}, {-30, 20}, {75, 0}, {50, 10}, {30, 25}};

// Cell (4, 5) gives 1 + 2 * 3 = 7. Coordinates must not be negative, because the result is used as
// an array index.
int placeInBlock(Point cell) { return static_cast<int>(cell.x) % 3 + static_cast<int>(cell.y) % 3 * 3; }

// Both labels of a kingdom share one layer, so even tags are for names and odd ones for kings:
// kingdom 7 uses 14 and 15.
int nameTagOf(const ServerListInfo& kingdom) { return 2 * kingdom.id; }
int kingTagOf(const ServerListInfo& kingdom) { return 2 * kingdom.id + 1; }

const std::vector<ServerListInfo>& kingdoms() { return world()->kingdoms; }

// The pointer leads into the shared list, so use it at once and do not keep it across a change of
// that list.
const ServerListInfo* findKingdom(int id) {
    const auto found = std::find_if(kingdoms().begin(), kingdoms().end(), [id](const ServerListInfo& each) { return each.id == id; });
    return found == kingdoms().end() ? nullptr : &*found;
}

const ViewEntry<ServerListPopUpView> s_entry("ServerListPopUpView", ServerListPopUpView::create);
}

ServerListPopUpView* ServerListPopUpView::create() { return initialised(new ServerListPopUpView); }

bool ServerListPopUpView::init() {
    if (!PopupBaseView::init()) return false;
    m_viewport = coverWithMap(this, this, m_content = Node::create(), cellSize * m_gridSize);
    m_viewport->setZoomLimitationMin(0.5f);
    m_viewport->setZoomLimitationMax(1.25f);
    // The order of the layers is the drawing order: poles and banners lie behind the islands,
    // labels and marks in front.
    for (Node** layer : {&m_sea, &m_paths, &m_poles, &m_banners, &m_islands, &m_labels, &m_marks})
        m_content->addChild(*layer = Node::create());
    m_backButton = placeBackButton(this);
    addTitle();
    if (kingdoms().empty()) {
        showBG();
        WorldController::getServerList();
    } else {
        doWhenDataBack();
    }
    return true;
}

void ServerListPopUpView::addTitle() {
    const Size window = windowSize();
    const Point middle(window.width / 2, window.height - 40);
    m_title = placeSprite(this, "fuwuqi_di3.png", middle);
    placeLabel(this, lang(texts::worldMap), middle, 24, titleColor);
}

// The dispatcher swallows the touches that ccTouchBegan accepts, so the map does not get those on
// the title or the back button. The freeze and the delegate set here are undone in onExit.
void ServerListPopUpView::onEnter() {
    PopupBaseView::onEnter();
    freezeWorld(true);
    news()->addObserver(this, &ServerListPopUpView::doWhenDataBack, "serverListBack");
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, touchPriority, true);
    scheduleUpdate();
}

void ServerListPopUpView::onExit() {
    unscheduleUpdate();
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    freezeWorld(false);
    PopupBaseView::onExit();
}

// Placing the islands in a grid

int ServerListPopUpView::gridSizeFor(int kingdoms) {
    // A block of 2 by 2 cells holds nine islands. The side of a square with enough blocks is
    // rounded up to an even number, plus 4 for space: 10 kingdoms need 2 blocks, so √8 becomes 3,
    // and (3 + 5) / 2 * 2 = 8. The result must be even, since a row holds size * 3 / 2 islands.
    return (static_cast<int>(std::ceil(std::sqrt(4 * std::ceil(kingdoms / 9.0)))) + 5) / 2 * 2;
}

// Grid coordinates start at 1, cell numbers at 0. With a grid size of 6 a row has 9 islands, so
// cell (4, 2) is 3 + 9 = 12, and getPointByIndex turns 12 back into (4, 2).
int ServerListPopUpView::getIndexByPt(Point cell) const {
    return static_cast<int>(cell.x - 1) + static_cast<int>(cell.y - 1) * (m_gridSize * 3 / 2);
}

Point ServerListPopUpView::getPointByIndex(int index) const {
    const int row = m_gridSize * 3 / 2;
    return Point(index % row + 1, index / row + 1);
}

// Cell (4, 5) lies in block (1, 1) at place 7, so its island is at (900 + 250, 840 + 630) = (1150,
// 1470).
Point ServerListPopUpView::getRealPt(Point cell) {
    return Point(std::trunc(cell.x / 3) * blockSize.x, std::trunc(cell.y / 3) * blockSize.y) + placesInBlock[placeInBlock(cell)];
}

void ServerListPopUpView::doWhenDataBack(Object*) {
    // Cell numbers depend on the grid size, so keep the size once the first island has been drawn.
    if (m_occupied.empty()) {
        m_gridSize = gridSizeFor(static_cast<int>(kingdoms().size()));
        m_viewport->setWorldBound({{}, cellSize * m_gridSize});
        showBG();
    }
    const ServerListInfo* own = findKingdom(data()->playerInfo.serverId);
    // The distance is the sum of the steps in x and y, counted from (0, 0) if the player's own
    // kingdom is not listed. A multimap keeps kingdoms at equal distances.
    std::multimap<int, int> byDistance;
    for (const ServerListInfo& each : kingdoms())
        byDistance.emplace(std::abs(each.x - (own ? own->x : 0)) + std::abs(each.y - (own ? own->y : 0)), each.id);
    m_pending.clear();
    for (auto each = byDistance.rbegin(); each != byDistance.rend(); ++each) m_pending.push_back(each->second);
    // Draws the first islands at once instead of in the next frame.
    update(0);
}

// Drawing the sea and the islands

void ServerListPopUpView::showBG() {
    m_sea->removeAllChildren();
    const Size sea = cellSize * m_gridSize, tile = CCLoadSprite::createSprite("severlist_bg.png")->getContentSize();
    for (float x = 0; x < sea.width; x += tile.width)
        for (float y = 0; y < sea.height; y += tile.height) placeSprite(m_sea, "severlist_bg.png", {x, y})->setAnchorPoint(0, 0);
}

// The window, widened by 300 on each side, is converted to the coordinates of the content, so
// scrolling and zoom are both covered. The margin is needed because only the position of a label
// or banner is tested: a text that starts left of the window may still reach into it.
void ServerListPopUpView::update(float) {
    refreshServerList(islandsInAFrame);
    const Rect shown({-shownMargin, -shownMargin}, windowSize() + Size(2, 2) * shownMargin);
    const Rect area = m_content->nodeToParentTransform().inverted().apply(shown);
    for (const Node* layer : {m_labels, m_banners})
        for (Node* child : layer->getChildren()) child->setVisible(area.containsPoint(child->getPosition()));
}

// Only newly occupied cells count towards the limit; kingdoms that already have an island just get
// new texts. With 20 new islands, three calls draw 9, 9 and 2. Ids that have left the list are
// skipped.
void ServerListPopUpView::refreshServerList(int count) {
    const std::size_t before = m_occupied.size();
    for (; !m_pending.empty() && m_occupied.size() < before + count; m_pending.pop_back())
        if (const ServerListInfo* kingdom = findKingdom(m_pending.back())) addServerCell(*kingdom);
    if (m_occupied.size() > before) addLines();
}

void ServerListPopUpView::addServerCell(const ServerListInfo& kingdom) {
    if (getIsland(kingdom.id)) return showKing(kingdom);
    const Point cell(kingdom.x, kingdom.y), place = getRealPt(cell);
    m_occupied.insert(getIndexByPt(cell));
    Sprite* island = placeSprite(m_islands, "icon_server_3.png", place);
    // The plates below get no tag, which is how onSingleTouchEnd tells them from islands.
    island->setTag(kingdom.id);

    const Rect plate = placeSprite(m_islands, "fuwuqi_di1.png", place - Point(0, 70), 1)->boundingBox();
    Sprite* kingsPlate = placeSprite(m_islands, "fuwuqi_di2.png", {}, 1);
    kingsPlate->setScaleY(1.3f);
    kingsPlate->setOpacity(127);
    // The scale must be set before this line, because the position depends on the scaled height.
    kingsPlate->setPosition(place.x, plate.getMinY() - 2 - kingsPlate->boundingBox().size.height / 2);
    const float left = plate.getMinX() + nameIndent;
    placeLabel(m_labels, "", {left, plate.getMidY()}, 24, nameColor, 0)->setTag(nameTagOf(kingdom));
    placeLabel(m_labels, "", {left, kingsPlate->getPositionY()}, 24, kingColor, 0)->setTag(kingTagOf(kingdom));
    showKing(kingdom);

    // The own kingdom has distance 0 and is therefore among the first drawn, so the view starts
    // there. A later list does not move it again, since an existing island returns early above.
    if (kingdom.id != data()->playerInfo.serverId) return;
    m_viewport->updatePosition(centring(m_content, place));
    Sprite* mark = placeSprite(m_marks, "biaoji_me.png", {place.x, island->boundingBox().getMaxY() + 5});
    mark->setAnchorPoint(0.5f, 0);
    mark->setScale(0.7f);
}

// The labels must already exist, which is why addServerCell creates them empty. The tag check
// stops a repeated list from adding a second banner.
void ServerListPopUpView::showKing(const ServerListInfo& kingdom) {
    const float room = CCLoadSprite::createSprite("fuwuqi_di1.png")->getContentSize().width - nameIndent - nameMargin;
    const auto write = [&](int tag, const std::string& text) {
        auto* label = m_labels->childByTag<CCLabelZD>(tag);
        label->setString(text);
        label->setMaxWidth(room);
    };
    write(nameTagOf(kingdom), kingdom.name);
    write(kingTagOf(kingdom), kingdom.kingName.empty() ? lang(texts::independent) : lang(texts::kingOfKingdom, kingdom.kingName));
    if (!kingdom.banner.empty() && !kingdom.kingName.empty() && !m_banners->getChildByTag(kingdom.id)) addBanner(kingdom);
}

void ServerListPopUpView::addBanner(const ServerListInfo& kingdom) {
    const Node* island = getIsland(kingdom.id);
    // Half the width leads from the island's centre to its right edge; the pole starts 15 or 25
    // units inside it, depending on the picture.
    const Point top = island->getPosition() + Point(island->getContentSize().width / 2 - (kingdom.picture <= 2 ? 15 : 25), 20);
    placeSprite(m_poles, "flag_banner.png", top)->setAnchorPoint(0, 1);
    Sprite* banner = CCFlagWaveSprite::create(CCLoadSprite::loadResource(loadBanner(kingdom.banner)));
    banner->setAnchorPoint(0, 1);
    banner->setScale(0.25f);
    banner->setPosition(top + Point(0, 3));
    m_banners->addChild(banner, 0, kingdom.id);
}

void ServerListPopUpView::addLines() {
    // Looking only up and right visits each pair of neighbours once. Cell numbers run on into the
    // next row: with 9 islands in a row, the right neighbour of (9, 1) would be (1, 2), and the
    // comparison of x rejects it. Cell 12 and its right neighbour 13 give the tag 120013, by which
    // later calls recognise the path.
    for (const int index : m_occupied) {
        const Point cell = getPointByIndex(index);
        for (const bool isUp : {true, false}) {
            const int neighbour = getIndexByPt(cell + (isUp ? Point(0, 1) : Point(1, 0))), tag = neighbour + index * pathTagStep;
            if (!m_occupied.count(neighbour) || getPointByIndex(neighbour).x < cell.x || m_paths->getChildByTag(tag)) continue;
            const int number = placeInBlock(cell);
            Sprite* path = placeSprite(m_paths, text::format("path_%d.png", number + (isUp ? 10 : 1)),
                                       getRealPt(cell) + (isUp ? pathsUp : pathsRight)[number]);
            path->setAnchorPoint(isUp ? Point(0.5f, 0) : Point(0, 0.5f));
            path->setTag(tag);
        }
    }
}

// Handling taps on islands

void ServerListPopUpView::ccTouchEnded(Touch* touch) {
    if (!isTouchInside(m_backButton, touch)) return;
    playTapSound();
    popups()->goBackPopupView();
}

void ServerListPopUpView::onSingleTouchEnd(Point position) {
    const std::vector<Node*>& parts = m_islands->getChildren();
    const auto hit =
        std::find_if(parts.begin(), parts.end(), [&](const Node* each) { return each->boundingBox().containsPoint(position); });
    // After the first choice m_chosen blocks further taps while the map scrolls.
    if (m_chosen != -1 || hit == parts.end() || (*hit)->getTag() == noTag) return;
    playSound("city_castle");
    m_chosen = (*hit)->getTag();
    if (WorldMapView* scene = WorldMapView::instance()) scene->doAddCover();
    m_viewport->updatePosition(centring(m_content, (*hit)->getPosition()), true, scrollTime);
    // The wait equals the scroll time, so the change of view starts when the island is centred.
    runAction(Sequence::create(DelayTime::create(scrollTime), Callback::createWeak(this, &ServerListPopUpView::gotoWorld)));
}

void ServerListPopUpView::gotoWorld() {
    // Copied first because removing the popups can destroy this view; do not read members after
    // that.
    const int kingdom = m_chosen;
    popups()->removeAllPopupView();
    WorldMapView* scene = WorldMapView::instance();
    if (!scene) return scenes()->gotoSceneById(SCENE_ID_WORLD);
    const bool isOnView = kingdom == data()->playerInfo.currentServerId;
    scene->gotoTilePoint(isOnView ? world()->cityPoint : foreignStart, kingdom, true);
}

}
