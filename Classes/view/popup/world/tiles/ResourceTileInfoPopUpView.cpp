/*
 * Shows a field's stock, gathering speed and progress, and on the player's own field also a grid
 * of the soldiers. init copies the tile, and refreshView fills the labels and creates the grid
 * only for the owner, so a null m_grid marks a field of someone else. On each frame, update takes
 * over changed gathering data and counts the gathered amount up. The soldiers arrive separately:
 * askServer requests the march, troopDataBack stores its rows and reloads the grid, and
 * gridAtIndex then builds or reuses a cell for each of them.
 */
#include "Classes/view/popup/world/tiles/ResourceTileInfoPopUpView.h"

#include <algorithm>
#include <cmath>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/rowsUnder.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/world/WorldCityInfo.h"
#include "Classes/net/request/world.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/guiExt/labelRows.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/store/effects/UseItemStatusView.h"
#include "Classes/view/popup/troops/troopScreens.h"
#include "Classes/view/popup/world/worldScreens.h"

namespace game {

using namespace worldScreens;

namespace {
constexpr int gatheringBoost = 8, secondsPerHour = 3600;
constexpr float troopsHeight = 300;

// Builds the cell from a fixed sample row, so it can be created without an answer from the server.
const ViewEntry<ResourceTroopInfo> s_troop("ResourceTroopInfo", [] {
    return ResourceTroopInfo::create(rowOf({{"armyId", "107000"}, {"count", 1200}}));
});

float bonusOf(int resourceType) {
    // A wood field (type 0) uses the bonus with number 1, and a food field (type 1) the bonus with number 0.
    constexpr int kinds[] = {1, 0, 2, 3};
    // The cast turns a negative type into a very large number, so this one comparison rejects both
    // ends of the range. Types below 0 or above 3 have no bonus.
    return static_cast<unsigned>(resourceType) < std::size(kinds) ? CCCommonUtils::getDigResourceAddByType(kinds[resourceType]) : 0;
}
}

bool ResourceTroopInfo::init(Dictionary* troop) {
    const Node* root = CCBLoadFile("TroopArmyCellNew", this, this);
    if (!root) return false;
    setContentSize(root->getContentSize());
    setData(troop);
    return true;
}

void ResourceTroopInfo::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_nameTxt, m_numTxt, m_iconNode, m_levelNode); }

// Reused cells also pass through here, so each part has to be replaced completely.
void ResourceTroopInfo::setData(Dictionary* troop) {
    const std::string id = troop->stringForKey("armyId");
    m_nameTxt->setString(CCCommonUtils::getNameById(id));
    m_numTxt->setString(CC_CMDITOA(troop->intForKey("count")));
    showPictureIn(m_iconNode, "ico" + id + "_small.png", 96);
    // Without this, a reused cell would stack the new numeral on the old one.
    m_levelNode->removeAllChildren();
    m_levelNode->addChild(CCCommonUtils::getRomanSprite(tierOf(id)));
}

bool ResourceTileInfoPopUpView::init(const WorldCityInfo& tile) {
    if (!initWithLayout("TipsViewNew")) return false;
    // The copy has to be in place before refreshView, which reads all its values from it.
    m_tile = tile;
    onTapBeside(m_buildBG);
    refreshView();
    return true;
}

void ResourceTileInfoPopUpView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_buildBG, m_icon, m_totalNode, m_listContainer, m_nameTTF, m_levelTTF, m_capText, m_speedText, m_speedAddText,
                 m_speedTimeText, m_alreadyGetText, m_troopTitleText, m_toolUseBtn);
    layout.selector("onToolUseBtnClick", this, &ResourceTileInfoPopUpView::onToolUseBtnClick);
    layout.selector("onClickClose", this, &ResourceTileInfoPopUpView::onClickClose);
}

void ResourceTileInfoPopUpView::onEnter() {
    PopupBaseView::onEnter();
    scheduleUpdate();
}

void ResourceTileInfoPopUpView::onExit() {
    unscheduleUpdate();
    // The world map may no longer exist when the popup closes.
    if (WorldMapView* map = WorldMapView::instance()) map->updateDirection();
    PopupBaseView::onExit();
}

bool ResourceTileInfoPopUpView::isGold() const { return m_tile.resourceType == static_cast<int>(ResourceType::Gold); }

void ResourceTileInfoPopUpView::refreshView() {
    const Point point = WorldController::getPointByIndex(m_tile.cityIndex);
    showPictureIn(m_icon, CCCommonUtils::getResourceIconByType(m_tile.resourceType), 80);
    m_nameTTF->setString(CCCommonUtils::getWorldResourceProductByType(m_tile.resourceType));
    m_levelTTF->setString(lang(texts::levelPrefix) + CC_ITOA(m_tile.resourceLevel) + "(" + CC_ITOA(point.x) + "," + CC_ITOA(point.y) + ")");
    m_capText->setString(lang(texts::stockOfField, CC_CMDITOA(m_tile.resourceAmount)));
    showSpeed();
    m_toolUseBtn->setVisible(!isGold());
    fitButtonTitle(m_toolUseBtn, lang(texts::boostGathering));
    if (m_tile.owner == player().name) {
        m_troopTitleText->setString(lang(texts::troopsTitle));
        m_grid = addGrid(m_listContainer, this);
        // The grid must exist by now, because askServer does nothing without one.
        askServer();
    } else {
        // Without soldiers to list, the background loses the 300 units of the troop area and the
        // content moves by half of that, 150.
        m_buildBG->setContentSize(m_buildBG->getContentSize().width, m_buildBG->getContentSize().height - troopsHeight);
        m_totalNode->setPositionY(m_totalNode->getPositionY() - troopsHeight / 2);
    }
    // Fills in the texts that depend on the time, so they aren't blank until the first frame.
    update(0);
}

// The stored speed already includes the bonus, so the basic speed is calculated back from it. At
// 0.5 per second and a bonus of 0.25, the hourly amount is 1800 and the basic one 1800 / 1.25 =
// 1440, shown as 1440 and "+ 360/h".
void ResourceTileInfoPopUpView::showSpeed() {
    const long hourly = std::lround(m_tile.gathering.speed * secondsPerHour);
    const long bonus = std::lround(hourly - hourly / (bonusOf(m_tile.resourceType) + 1.0));
    m_speedText->setString(lang(texts::gatheringSpeed, CC_CMDITOA(hourly - bonus)));
    m_speedAddText->setString(bonus ? "+ " + CC_CMDITOA(bonus) + "/h" : "");
    placeAfter(m_speedAddText, m_speedText, 10);
}

void ResourceTileInfoPopUpView::update(float) {
    // The speed is remembered because takeOwnGathering may change it, and the speed labels are
    // only rewritten if it did.
    const double pace = m_tile.gathering.speed;
    // Only the player's own field is followed this way. Once takeOwnGathering finds no gathering
    // any more, the popup closes.
    if (m_grid && !takeOwnGathering(m_tile)) return closeSelf();
    if (m_tile.gathering.speed != pace) showSpeed();
    // The estimate is kept between 0 and the load. With a load of 500, -2 becomes 0 and 512.3
    // becomes 500.
    const double gathered = std::min<double>(std::max(0.0, m_tile.gathering.gatheredBy(world()->getTime())), m_tile.gathering.load);
    m_alreadyGetText->setString(lang(texts::gatheredSoFar, CC_CMDITOA(static_cast<int>(gathered))));
    const bool isBoosted = CCCommonUtils::hasSpeedEffect(gatheringBoost);
    const std::string left = isBoosted ? CCCommonUtils::timeLeftToCountDown(CCCommonUtils::getSpeedEffectTime(gatheringBoost)) : "00:00:00";
    // The remaining time belongs to the second choice only, so gold shows its text without a
    // countdown.
    m_speedTimeText->setString(isGold() ? lang(texts::cannotSpeedUpGold) : lang(texts::fasterGatheringFor) + left);
}

void ResourceTileInfoPopUpView::askServer() {
    // Nothing is sent for other players' fields, or again once the soldiers have arrived.
    if (m_grid && m_troops.empty()) getTroopData();
}

void ResourceTileInfoPopUpView::getTroopData() {
    const MarchInfo* march = world()->findStationed(static_cast<int>(m_tile.cityIndex));
    request::marchDetails(march ? march->uuid : "", Outcome(this).granted(&ResourceTileInfoPopUpView::troopDataBack));
}

void ResourceTileInfoPopUpView::troopDataBack(Object* marches) {
    // A repeated answer replaces the soldiers instead of adding them a second time.
    m_troops.clear();
    const std::vector<Dictionary*> rows = rowsOf(dynamic_cast<Array*>(marches));
    // Only the first march counts, and only if it has a uuid. Otherwise the list stays empty and
    // the grid is reloaded without cells.
    if (!rows.empty() && rows.front()->has("uuid"))
        for (Dictionary* troop : rowsOf(rows.front()->arrayForKey("soldiers"))) m_troops.emplace_back(troop);
    // The grid exists here, because askServer, the only caller of getTroopData, requires it.
    m_grid->reloadData();
}

TableViewCell* ResourceTileInfoPopUpView::gridAtIndex(CCMultiColTableView* table, unsigned index) {
    // Rows have two places, so an odd number of soldiers leaves the last place empty: with 3
    // soldiers, index 3 gets no cell.
    if (index >= m_troops.size()) return nullptr;
    // This method creates nothing but ResourceTroopInfo cells for the table, so the static cast
    // holds for a reused one.
    auto* cell = static_cast<ResourceTroopInfo*>(table->dequeueGrid());
    if (!cell) return ResourceTroopInfo::create(m_troops[index]);
    cell->setData(m_troops[index]);
    return cell;
}

void ResourceTileInfoPopUpView::onToolUseBtnClick(Object*, ControlEvent) {
    closeSelf();
    popups()->openPage(UseItemStatusView::create(gatheringBoost, lang(texts::fasterGathering), lang(texts::boostFillsCartsSooner)));
}

}
