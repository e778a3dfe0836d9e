/*
 * Compares a building's present level with the next one, lists what the next level requires, and
 * starts the work. One dialog serves two cases, told apart by m_plot: an existing building found
 * by its id, or a new one whose levels 0 and 1 are read from the tables. updateInfo finds the two
 * records for either case and hands them to showBuilding, which fills the labels, the gains and
 * the requirements. A null next record means that there is nothing more to start. UpgradeResUpItem
 * is the row for a single gain.
 */
#include "Classes/view/popup/city/BuildUpgradeView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/findBuilding.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/city/beginners.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/scene/cropscene/buildings/FunBuildBtnsView.h"
#include "Classes/view/popup/city/BuildingFigures.h"
#include "Classes/view/popup/city/UpgradeCell.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
constexpr Size titleRoom{470, 0};
constexpr int sampleFieldPlot = 109;
constexpr float largestPicture = 210, gainGap = 2, wordHeight = 52;

const ViewEntry<BuildUpgradeView> s_entry(
    "BuildUpgradeView", [] { return BuildUpgradeView::create(FUN_BUILD_CASTLE_ID); }, true);
const ViewEntry<BuildUpgradeView> s_creation(
    "BuildUpgradeViewOnPlot", [] { return BuildUpgradeView::create(FUN_BUILD_WOOD, sampleFieldPlot); }, true);

/// Returns a sentence about what the next level brings.
std::string promiseOf(const FunBuildInfo& building) {
    switch (building.type) {
        case FUN_BUILD_CASTLE: return lang(texts::whyUpgradeCastle);
        case FUN_BUILD_COLLEGE: return lang(texts::whyUpgradeCollege);
        case FUN_BUILD_WATCHTOWER: return lang(texts::whyUpgradeWatchtower);
        case FUN_BUILD_WELL: return lang(texts::whyUpgradeWishingWell);
        default: return lang(building.tip);
    }
}

/// Returns the record of the next level; null if the tables have none or the server does not allow it.
const FunBuildInfo* levelAfter(const FunBuildInfo& building) {
    // The result points into `nextLevelList`, so it is valid only as long as that entry exists.
    // The limit itself is the last level to reach: with a limit of 30, level 29 still has a next
    // level and level 30 has none.
    const auto& levels = data()->nextLevelList;
    const auto found = levels.find(building.itemId);
    return found == levels.end() || building.level >= data()->playerMaxParams[playerMaxParams::BuildingLevel] ? nullptr : &found->second;
}
}

BuildUpgradeView* BuildUpgradeView::create(int buildingId, int plot) { return initialised(new BuildUpgradeView, buildingId, plot); }

bool BuildUpgradeView::init(int buildingId, int plot) {
    m_id = buildingId;
    m_plot = plot;
    // isCreation reads m_plot, so both members are set before this line. A new building needs a
    // row for level 1 in the tables, an existing one an entry in `buildingList`; otherwise init
    // fails before the layout is loaded.
    const bool isKnown = isCreation() ? rowOfLevel(m_id, 1)->count() : data()->buildingList.count(m_id);
    if (!isKnown || !PopupBaseView::init()) return false;
    setContentSize(windowSize());
    if (!CCBLoadFile("Upgrade", this, this)) return false;
    onTapBeside(m_touchNode);
    // For an upgrade, words() looks the building up by m_id, so it may be called only after the
    // check above.
    setCaptions(words().start, lang(isCreation() ? texts::buildNow : texts::upgradeNow));
    m_demandLabel->setString(lang(texts::upgradeRequirements));
    m_afterUpgradeLabel->setString(lang(texts::afterUpgrade));
    m_list = RowList::create(m_infoList->getContentSize());
    m_infoList->addChild(m_list);
    return true;
}

void BuildUpgradeView::bindLayout(LayoutBinder& layout) {
    BuildingJobView::bindLayout(layout);
    BIND_MEMBERS(layout, m_infoList, m_buildNode, m_gainNode, m_touchNode, m_nameLabel, m_lvLabel, m_nextLvLabel, m_arrowSprite,
                 m_meanwhileLabel, m_nextMsgLabel, m_demandLabel, m_panel, m_detailNode, m_afterUpgradeLabel);
    layout.selector("onClickCloseBtn", this, &BuildUpgradeView::onClickCloseBtn);
}

void BuildUpgradeView::updateInfo(Object*) {
    if (isCreation()) {
        const FunBuildInfo first(rowOfLevel(m_id, 1));
        // Both records are temporary and end with this call, so showBuilding must not keep
        // pointers to them.
        return showBuilding(FunBuildInfo(rowOfLevel(m_id, 0)), &first);
    }
    const FunBuildInfo* building = findBuilding(m_id);
    // The building may have been demolished or moved while the dialog was open.
    if (!building) return closeSelf();
    showBuilding(*building, levelAfter(*building));
}

void BuildUpgradeView::showBuilding(const FunBuildInfo& building, const FunBuildInfo* next) {
    m_nameLabel->setFittingString(lang(building.name), 28, titleRoom);
    m_lvLabel->setString(levelTitle(building));
    m_nextLvLabel->setString(next ? std::to_string(next->level) : "");
    // Without a next level, the arrow, the caption of the gains, the buttons and the requirements
    // disappear, and the description replaces the promise.
    m_arrowSprite->setVisible(next);
    m_afterUpgradeLabel->setVisible(next);
    // The positions depend on the width of the level's text, so that text must be set first. If it
    // starts at 100 and is 80 wide, the arrow stands at 200 and the next level at 220.
    m_arrowSprite->setPositionX(m_lvLabel->getPositionX() + m_lvLabel->getTextSize().width + 20);
    m_nextLvLabel->setPositionX(m_arrowSprite->getPositionX() + 20);
    m_nextMsgLabel->setString(next ? promiseOf(building) : lang(building.description));
    // A building that is yet to be built has no work that could rest, so the note appears only for
    // upgrades.
    const std::string resting = next && !isCreation() ? FunBuildBtnsView::workThatRests(building.type) : "";
    m_meanwhileLabel->setString(resting.empty() ? "" : lang("client.restsMeanwhile", resting));
    // This runs again at every update, and without the removal the pictures would pile up.
    m_buildNode->removeAllChildren();
    m_buildNode->addChild(
        CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(buildingPicture(building.type)), largestPicture, true));
    showGains(building, next);

    // At the last level there is no upgrade to ask for, so showJob gets an empty job.
    const BuildingJob job = next ? findJob() : BuildingJob();
    showJob(job);
    m_btnNode->setVisible(next);
    m_inBtnNode->setVisible(next);
    m_demandLabel->setVisible(next);
    m_list->setRows(next ? makeRows(job, m_infoList, m_id, UpgradeCell::OfUpgrade) : std::vector<Node*>());
    // The spare height depends on the rows, so this has to follow setRows.
    shortenBody(m_touchNode, m_panel, m_detailNode, m_list->getSpareHeight());
}

// The two lists are matched by position, so both levels must give the same figures in the same
// order. Power is appended to both and forms the last row. Without a next level, `then` is a copy
// that only keeps the lengths equal, and the rows show a single value.
void BuildUpgradeView::showGains(const FunBuildInfo& building, const FunBuildInfo* next) {
    m_gainNode->removeAllChildren();
    std::vector<BuildingFigure> now = upgradeFiguresOf(building), then = next ? upgradeFiguresOf(*next) : now;
    const auto power = [](const FunBuildInfo& level) {
        return BuildingFigure{lang(texts::power), "icon_power.png", CC_CMDITOA(level.power), ""};
    };
    now.push_back(power(building));
    then.push_back(power(next ? *next : building));
    // If the list has only a few rows, there is room for a sentence about the next level.
    const bool isShort = now.size() <= 4;
    m_nextMsgLabel->setVisible(isShort);
    // The rows are placed from the top downwards, below the sentence if it is visible. In a node
    // 300 high with few rows of 30, the first row is at 300 − 52 − 30 = 218 and the second, after
    // a gap of 2, at 186.
    float y = m_gainNode->getContentSize().height - (isShort ? wordHeight : 0);
    for (std::size_t i = 0; i < std::min(now.size(), then.size()); ++i) {
        Node* row = UpgradeResUpItem::create(now[i].picture, now[i].name, now[i].value, next ? then[i].value : "");
        y -= row->getContentSize().height + (i ? gainGap : 0);
        row->setPosition(0, y);
        m_gainNode->addChild(row);
    }
}

// Starting the upgrade

BuildingJob BuildUpgradeView::findJob() const { return isCreation() ? buildings()->constructionJob(m_id) : buildings()->upgradeJob(m_id); }

BuildingJobView::Words BuildUpgradeView::words() const {
    if (isCreation()) return wordsOfConstruction(m_id);
    const std::string name = lang(buildings()->getFunbuildById(m_id).name);
    return {name, lang(texts::upgradeBuilding), lang(texts::missingForUpgrade), lang(texts::upgradingTakes, name)};
}

// Both warnings are about the level that the upgrade leads to. With a `shieldBase` of 8, the
// second one appears at level 7 and names level 8. If both conditions hold, the list contains
// both.
std::vector<std::string> BuildUpgradeView::warnings() const {
    std::vector<std::string> list;
    if (m_id != FUN_BUILD_CASTLE_ID) return list;
    const int level = buildings()->getFunbuildById(m_id).level;
    if (level == lastLevelOfBeginners) list.push_back(lang(texts::askToLoseProtectionAtLevelSix));
    if (level + 1 == data()->shieldBase) list.push_back(lang(texts::askToLoseBeginnerProtection, std::to_string(level + 1)));
    return list;
}

bool BuildUpgradeView::start(int gold, bool goldPaysShortfall) {
    if (isCreation()) return startConstruction(m_id, m_plot, gold, goldPaysShortfall);
    if (buildings()->getFunbuildById(m_id).state != BUILD_STATE_NORMAL) {
        CCCommonUtils::flyText(lang(texts::notPossibleNow));
        return false;
    }
    if (!buildings()->startUpFunBuild(m_id, gold, goldPaysShortfall)) return false;
    // Gold that only pays for missing resources leaves the building time as it is. So 0 gold, or
    // 50 gold for a shortfall, takes time, whereas 50 gold without a shortfall completes the work,
    // and the building's buttons are not opened.
    const bool takesTime = gold <= 0 || goldPaysShortfall;
    // Removing the popups can destroy this dialog, so the id is copied first and no member is used
    // afterwards.
    const int id = m_id;
    popups()->removeAllPopupView();
    if (takesTime && ImperialScene::current()) ImperialScene::current()->showBuildBtns(id);
    return true;
}

std::function<void()> BuildUpgradeView::getReopening() const {
    // The function holds copies of the id and the plot instead of `this`, so it can be called
    // after the dialog has gone.
    return [id = m_id, plot = m_plot] { popups()->addPopupView(create(id, plot)); };
}

void BuildUpgradeView::onClickCloseBtn(Object*, ControlEvent) { closeSelf(); }

Node* BuildUpgradeView::getGuideNode(int id, const std::string& key) const {
    if (id == 0 && key == "UF_resource") {
        // The container may hold rows of other classes, hence the cast. The first cell that offers
        // a node wins.
        for (Node* row : m_list->getContainer()->getChildren())
            if (const auto* cell = dynamic_cast<UpgradeCell*>(row); cell && cell->getGuideNode()) return cell->getGuideNode();
        return nullptr;
    }
    // An existing building matches by its id or its type: 123000004 also answers to 123000. For a
    // new building, m_id already is the type.
    return (id == m_id || id == m_id / 1000) && m_upBtn->isEnabled() ? m_upBtn.get() : nullptr;
}

// The row for one gain of the upgrade

UpgradeResUpItem* UpgradeResUpItem::create(const std::string& picture, const std::string& name, const std::string& before,
                                           const std::string& after) {
    return initialised(new UpgradeResUpItem, picture, name, before, after);
}

// The row is laid out from right to left, because each position depends on the width of the text
// to its right. With the new value at 400 and 50 wide, the arrow is at 336 and the old value at
// 322. If that one is 60 wide, the name must end at 254, and it is fitted into the room up to
// there. Without a new value, the old one takes its place and the arrow is hidden.
bool UpgradeResUpItem::init(const std::string& picture, const std::string& name, const std::string& before, const std::string& after) {
    constexpr float pictureSize = 26, gap = 8;
    Node* root = Node::init() ? CCBLoadFile("UpgradeResUpItem", this, this) : nullptr;
    if (!root) return false;
    setContentSize(root->getContentSize());
    if (!picture.empty()) m_picNode->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(picture), pictureSize));
    m_afterLabel->setString(after);
    m_beforeLabel->setString(before);
    m_arrowSprite->setVisible(!after.empty());
    m_arrowSprite->setPositionX(m_afterLabel->getPositionX() - m_afterLabel->getTextSize().width - gap - 6);
    m_beforeLabel->setPositionX(after.empty() ? m_afterLabel->getPositionX() : m_arrowSprite->getPositionX() - gap - 6);
    const float end = m_beforeLabel->getPositionX() - m_beforeLabel->getTextSize().width - gap;
    m_desLabel->setFittingString(name, 18, Size(end - m_desLabel->getPositionX(), 0));
    return true;
}

void UpgradeResUpItem::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_picNode, m_arrowSprite, m_desLabel, m_beforeLabel, m_afterLabel);
}

}
