/*
 * Dialogs about single buildings in an alliance's territory. The shared `load` keeps a tile, and
 * the button for abandoning the building works through `siteName` and `withdrawal`, which the
 * derived classes supply. The resource dialogs compute their figures from that tile and the
 * current time in `refreshView`, which runs once while loading and then on a schedule. The dialog
 * with the soldiers also asks the server about the player's march; until the answer arrives, its
 * speed and gathered amount are zero.
 */
#include "Classes/view/popup/alliance/territory/TerritoryResourceViews.h"

#include <algorithm>
#include <cmath>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/world/MarchCommands.h"
#include "Classes/command/world/TerritoryCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/alliance/RankType.h"
#include "Classes/model/effects.h"
#include "Classes/net/answerOf.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/RankWatch.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/cooperation/cooperationScreens.h"
#include "Classes/view/popup/store/effects/UseItemStatusView.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
const ViewEntry<TerritoryResourceTroopInfo> s_troop("TerritoryResourceTroopInfo", [] {
    return TerritoryResourceTroopInfo::create(rowOf({{"armyId", "107000"}, {"count", 1200}}));
});
}

// Must succeed before `siteName` or `withdrawal` is called, as these read `m_tile`.
bool TerritorySiteView::load(const std::string& layoutName, const WorldCityInfo& tile) {
    if (!initWithLayout(layoutName)) return false;
    onTapBeside(m_buildBG);
    m_tile = tile;
    m_withdrawLabel->setString(lang(texts::abandonSite));
    m_withdrawLabel->setColor({219, 207, 197});
    const auto followRank = [this] { m_withdrawBtn->setEnabled(ownAlliance().rank >= RANK_OFFICER); };
    // A disabled button does not react to taps, so a separate tap area gives the reason. The state
    // is tested at the time of the tap, which keeps the hint from officers.
    const auto explain = [this] {
        if (!m_withdrawBtn->isEnabled()) flyHintById(texts::needsOfficerRank);
    };
    // Sets the button for the current rank at once; `RankWatch` gets the same function for later
    // changes.
    followRank();
    RankWatch::addTo(this, followRank);
    TapArea::addTo(m_withdrawBtn, explain, steadyFinger, 1, false);
    return true;
}

void TerritorySiteView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_buildBG, m_withdrawBtn, m_withdrawLabel);
    layout.selector("onWithdrawBtnClick", this, &TerritorySiteView::onWithdrawBtnClick);
}

void TerritorySiteView::onExit() {
    // There may be no world map at this moment, hence the test.
    if (WorldMapView* map = WorldMapView::instance()) map->updateDirection();
    PopupBaseView::onExit();
}

// Closes the dialog, then asks twice. The first confirmation only opens the second question, and
// the second one sends the command and removes all popups. The callbacks still use this object
// after `closeSelf`, so it has to live until the last answer.
void TerritorySiteView::onWithdrawBtnClick(Object*, ControlEvent) {
    const auto withdraw = [this](Object*) {
        // `withdrawal` makes a new command on each call, and the sender has to release it.
        withdrawal()->sendAndRelease(Outcome().blocking());
        popups()->removeAllPopupView();
    };
    const auto askAgain = [this, withdraw](Object*) {
        YesNoDialog::marchAlertShow(lang(texts::askToConfirmAbandoning), Callback::create(withdraw, this), nullptr);
    };
    closeSelf();
    YesNoDialog::marchAlertShow(lang(texts::askToAbandonSite, siteName()), Callback::create(askAgain, this), nullptr);
}

TerritoryTowerTipsView* TerritoryTowerTipsView::create(const WorldCityInfo& tile, bool showWithdraw) {
    return initialised(new TerritoryTowerTipsView, tile, showWithdraw);
}

bool TerritoryTowerTipsView::init(const WorldCityInfo& tile, bool showWithdraw) {
    if (!load("TerritoryTowerTipsView", tile)) return false;
    m_withdrawBtn->setVisible(showWithdraw);
    m_withdrawLabel->setVisible(showWithdraw);
    return true;
}

CommandBase* TerritoryTowerTipsView::withdrawal() const {
    return new WorldTowerCancelCommand(m_tile.areaOwner.uid, static_cast<int>(m_tile.cityIndex));
}

TerritoryResourceInfoView* TerritoryResourceInfoView::create(const WorldCityInfo& tile) {
    return initialised(new TerritoryResourceInfoView, tile);
}

bool TerritoryResourceInfoView::load(const std::string& layoutName, const WorldCityInfo& tile) {
    if (!TerritorySiteView::load(layoutName, tile)) return false;
    m_nameAndLevelText->setString("(" + tile.areaOwner.abbr + ") " + siteName() + " (" +
                                  cooperation::coordinatesOf(static_cast<int>(tile.cityIndex)) + ")");
    showPictureIn(m_icon, CCCommonUtils::getResourceIconByType(tile.resourceType), 30);
    m_capLabel->setString(lang(texts::leftInMine));
    m_smalIntoTxt->setString(lang(texts::everyMemberCanGather));
    // Speed and gathered amount start at zero here, before `refreshView`, because the override in
    // the derived class writes its own values into the same labels.
    m_speedText->setString(lang(texts::gatheringSpeed, "0"));
    m_alreadyGetText->setString(lang(texts::gatheredSoFar, "0"));
    refreshView();
    // `refreshView` is virtual, so this schedule also runs the override of the derived class.
    schedule(&TerritoryResourceInfoView::refreshView);
    return true;
}

void TerritoryResourceInfoView::bindLayout(LayoutBinder& layout) {
    TerritorySiteView::bindLayout(layout);
    BIND_MEMBERS(layout, m_resourceNode, m_icon, m_nameAndLevelText, m_capLabel, m_capText, m_speedText, m_alreadyGetText, m_defLabel,
                 m_timeLabel, m_smalIntoTxt);
}

std::string TerritoryResourceInfoView::siteName() const {
    constexpr const char* names[] = {texts::territorySawmill, texts::territoryFarm, texts::territoryIronMine, texts::territorySilverMine};
    // Types outside the table take the nearest entry: −1 counts as a sawmill and 5 as a silver
    // mine.
    return lang(names[std::clamp(m_tile.resourceType, 0, 3)]);
}

CommandBase* TerritoryResourceInfoView::withdrawal() const {
    return new WorldTerritoryResCancelCommand(m_tile.areaOwner.uid, static_cast<int>(m_tile.cityIndex), m_tile.resourceType);
}

void TerritoryResourceInfoView::refreshView(float) {
    const TerritoryTileInfo& site = m_tile.territory;
    m_resourceNode->setVisible(site.state == Gathering || (tellsOfRest() && (site.state == Idle || site.state == Manned)));
    // The amount left is worked out from the start of gathering: 10,000 at a speed of 2.5 gives
    // 7,500 after 1,000 seconds. From 4,000 seconds on it stays at 0 instead of going negative.
    m_capText->setString(CC_CMDITOA(std::max(0LL, std::llround(site.totalAmount - (now() - site.mineStartTime) * site.mineSpeed))));
    // During construction the defence grows with time: 500 at a speed of 2 is 620 after 60
    // seconds. States not handled in these branches leave both labels as they are.
    if (site.state == Building) {
        m_defLabel->setString(lang(texts::defenceOfSite, CC_CMDITOA(site.defence + (now() - site.startTime) * site.buildSpeed)));
        m_timeLabel->setString(lang(texts::underConstruction) + ": " +
                               CCCommonUtils::timeLeftToCountDown(std::max(0, static_cast<int>(site.updateTime) - now())));
    } else if (site.state == Unmanned && tellsOfRest()) {
        m_defLabel->setString(lang(texts::defenceOfSite, CC_CMDITOA(site.defence)));
        m_timeLabel->setString(lang(texts::notManned));
    }
}

TerritoryResourceDetailView* TerritoryResourceDetailView::create(const WorldCityInfo& tile) {
    return initialised(new TerritoryResourceDetailView, tile);
}

bool TerritoryResourceDetailView::init(const WorldCityInfo& tile) {
    if (!load("TerritoryResourceDetailView", tile)) return false;
    m_speedAddLabel->setString(lang(texts::addMore));
    // The list must exist before the server is asked, since `onTroops` fills it.
    m_list = RowList::create(m_listContainer->getContentSize());
    m_listContainer->addChild(m_list);
    askServer();
    return true;
}

void TerritoryResourceDetailView::askServer() {
    // Without a stationed march on this tile nothing is requested, and the list stays empty.
    if (const MarchInfo* march = world()->findStationed(static_cast<int>(m_tile.cityIndex)))
        (new WorldMarchDetailUpdateCommand(march->uuid))->sendAndRelease(Outcome(this).granted(&TerritoryResourceDetailView::onTroops));
}

void TerritoryResourceDetailView::bindLayout(LayoutBinder& layout) {
    TerritoryResourceInfoView::bindLayout(layout);
    BIND_MEMBERS(layout, m_listContainer, m_speedAddText, m_speedAddLabel);
    layout.selector("onSpeedAddBtnClick", this, &TerritoryResourceDetailView::onSpeedAddBtnClick);
}

void TerritoryResourceDetailView::onTroops(Object* object) {
    constexpr Size gridSize{250, 150};
    const Dictionary* march = answerOf(object);
    if (!march) return;
    m_speed = march->doubleForKey("actionSpeed");
    // The server's time is in milliseconds, while `now()` counts seconds.
    m_startTime = march->doubleForKey("territoryStartTime") / 1000;
    m_most = march->doubleForKey("actionMax");
    std::vector<Node*> rows;
    const Array* soldiers = march->arrayForKey("soldiers");
    // Two troops share a row, the even index on the left and the odd one at 250. Five troops give
    // three rows, the last one half empty. A missing array gives no rows at all.
    for (unsigned i = 0; soldiers && soldiers->dictAt(i); ++i) {
        if (i % 2 == 0) rows.emplace_back(Node::create())->setContentSize(gridSize.width * 2, gridSize.height);
        Node* troop = TerritoryResourceTroopInfo::create(soldiers->dictAt(i));
        troop->setPositionX(i % 2 ? gridSize.width : 0);
        rows.back()->addChild(troop);
    }
    m_list->setRows(rows);
    refreshView();
}

void TerritoryResourceDetailView::refreshView(float) {
    constexpr int lastCommon = 2;
    // Comes first because it sets the visibility of `m_resourceNode`, which decides below whether
    // the bonus shows.
    TerritoryResourceInfoView::refreshView();
    // Types 0 to 2 get both effects, type 3 only the first.
    const float percent = CCCommonUtils::getEffectValueByNum(effects::Gathering) +
                          (m_tile.resourceType <= lastCommon ? CCCommonUtils::getEffectValueByNum(effects::CommonGathering) : 0);
    // `m_speed` is per second and already contains the bonus, which is taken out again here. A
    // speed of 0.5 gives 1,800 per hour; with 20 percent, 1,500 of that is the base and 300 the
    // bonus. Subtracting the rounded bonus makes both shown numbers add up to the total.
    const double hourly = std::round(m_speed * 3600), bonus = std::round(hourly - hourly / (1 + percent / 100));
    m_speedText->setString(lang(texts::gatheringSpeed, CC_CMDITOA(hourly - bonus)));
    m_speedAddText->setString(bonus > 0 && m_resourceNode->isVisible() ? "+ " + CC_CMDITOA(bonus) + "/h" : "");
    // Needs the new text of `m_speedText`, as its width decides where the bonus begins.
    m_speedAddText->setPositionX(m_speedText->getPositionX() + m_speedText->boundingBox().size.width + 10);
    // Kept between 0 and the march's limit: 1,000 seconds at 0.5 make 500, but a limit of 400
    // shows 400.
    m_alreadyGetText->setString(lang(texts::gatheredSoFar, CC_CMDITOA(std::min(m_most, std::max(0.0, (now() - m_startTime) * m_speed)))));
}

void TerritoryResourceDetailView::onSpeedAddBtnClick(Object*, ControlEvent) {
    constexpr int gatheringBoosts = 8;
    closeSelf();
    allianceScreens::open(UseItemStatusView::create(gatheringBoosts, lang(texts::fasterGathering), lang(texts::boostFillsCartsSooner)));
}

TerritoryResourceTroopInfo* TerritoryResourceTroopInfo::create(const Dictionary* troop) {
    return initialised(new TerritoryResourceTroopInfo, troop);
}

bool TerritoryResourceTroopInfo::init(const Dictionary* troop) {
    if (!CCBLoadFile("TerritoryTroopCell", this, this)) return false;
    const std::string id = troop->stringForKey("armyId");
    m_nameTxt->setString(CCCommonUtils::getNameById(id));
    m_numTxt->setString(CC_CMDITOA(troop->intForKey("count")));
    cooperation::showTroopHead(m_iconNode, id, 110);
    // Without a sprite for the level, the node stays empty.
    if (Sprite* level = CCCommonUtils::getRomanSprite(cooperation::troopLevel(id))) m_levelNode->addChild(level);
    return true;
}

void TerritoryResourceTroopInfo::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_nameTxt, m_numTxt, m_iconNode, m_levelNode); }

}
