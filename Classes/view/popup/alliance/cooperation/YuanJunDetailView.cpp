/*
 * Shows which allied marches are stationed in the city, how many soldiers they have together and
 * how much of the capacity they fill. The server's answer replaces `m_marches`, and `showList`
 * then derives the totals, the bar and the table from that list. A row doesn't change the list
 * itself: its button posts the march's uuid, and the page removes the march at once, asks the
 * server to send it home and restores it if the request fails. Capacity and list arrive
 * independently, so either one redraws everything.
 */
#include "Classes/view/popup/alliance/cooperation/YuanJunDetailView.h"

#include <algorithm>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/rules/amounts.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/guiExt/fractionOf.h"
#include "Classes/view/popup/alliance/cooperation/cooperationScreens.h"

namespace game {

namespace {
// A row is `headHeight` plus one `lineHeight` for each line of soldiers. The row's size, its
// background and the positions of the soldiers all use these values and must stay in step.
constexpr float lineHeight = 130, headHeight = 150;
// Message from a row to the page. Its object is a `String` with the march's uuid.
constexpr const char* sentHome = "msg_remove_one_yuan_jun_cell";
}

// Adding one before halving rounds up: 3 types give (3 + 1) / 2 = 2 lines, and 4 types give 5 / 2
// = 2. A march without a soldier array has 0 lines.
int troopLines(const YuanJunInfo& march) { return march.soldiers ? static_cast<int>(march.soldiers->count() + 1) / 2 : 0; }

YuanJunDetailView* YuanJunDetailView::create() { return initialised(new YuanJunDetailView); }

bool YuanJunDetailView::init() {
    if (!load("YuanJunDetailViewNew")) return false;
    m_currentCntTitle1->setString(lang(texts::alliedTroopsInCity));
    m_currentCntTitle->setString(lang(texts::stationedLabel));
    m_tip->setString(lang(texts::noAlliedTroopsHere));
    requireAlliance(texts::alliesGuardYourCity);
    return true;
}

void YuanJunDetailView::bindLayout(LayoutBinder& layout) {
    AllianceListPage::bindLayout(layout);
    BIND_MEMBERS(layout, m_tip, m_currentCntTitle1, m_numTxt, m_totalTxt, m_currentCntTitle, m_currentCntTxt, m_progrossBar,
                 m_currentCntNode);
}

void YuanJunDetailView::onEnter() {
    AllianceListPage::onEnter();
    showTitle(lang(texts::sendReinforcements), HudPlainPage);
    // Update the capacity and the list: the embassy's level or the soldiers may have changed while another page covered this one.
    showCapacity();
    askForList();
    news()->addObserver(this, &YuanJunDetailView::removeOneCell, sentHome);
    // Reload the list after an attack on the city, which can also kill allied soldiers.
    news()->addObserver(this, &YuanJunDetailView::askForList, "msg_show_city_fire");
    // Without an alliance these two messages are not observed, just as `askForList` sends no
    // request then.
    if (data()->playerInfo.isInAlliance())
        for (const char* name : {"msg_collect_soldier_add_power", "msg_effects_change"})
            news()->addObserver(this, &YuanJunDetailView::showCapacity, name);
}

/// Updates how many allied soldiers the city can take, which depends on the embassy's level and on effects.
void YuanJunDetailView::showCapacity(Object*) {
    m_capacity = rules::roomForAllies(text::toInt(cooperation::embassyValue("para3")), effectValue);
    m_totalTxt->setString("/" + CC_CMDITOA(m_capacity));
    // The bar shows soldiers as a share of the capacity, so it must be redrawn when only the
    // capacity changes.
    showList();
}

void YuanJunDetailView::askServer() {
    showCapacity();
    askForList();
}

void YuanJunDetailView::askForList(Object*) {
    // Outside an alliance nothing is requested, so this call never leads to `m_isAnswered` being
    // set, and the text about an empty list stays hidden.
    if (data()->playerInfo.isInAlliance()) request::reinforcements(Outcome(this).granted(&YuanJunDetailView::getServerData));
}

void YuanJunDetailView::getServerData(Object* answer) {
    // Set this before `showList`, which shows the text about missing troops only after an answer.
    // Otherwise the text would appear while the first request is still running.
    m_isAnswered = true;
    const Array* rows = CCCommonUtils::castDict(answer)->arrayForKey("list");
    m_marches.clear();
    // An answer without "list" leaves `m_marches` empty, which is shown as a city without allied
    // troops.
    for (unsigned i = 0; rows && i < rows->count(); ++i) {
        m_marches.emplace_back(YuanJunInfo::create());
        m_marches.back()->parseInfo(rows->dictAt(i));
    }
    showList();
}

// Removes the march from the list before the server has answered, so that the row disappears
// immediately. An object that isn't a `String`, or a uuid that is no longer listed, changes
// nothing and sends no request.
void YuanJunDetailView::removeOneCell(Object* object) {
    const auto* uuid = dynamic_cast<String*>(object);
    const auto march =
        std::find_if(m_marches.begin(), m_marches.end(), [&](const auto& each) { return uuid && each->uuid == uuid->getCString(); });
    if (march == m_marches.end()) return;
    // The callback captures its own `Ref` to the march, not the iterator, because the march leaves
    // the vector below. It comes back at the end of the list, until the reload brings the server's
    // order.
    const auto takeBack = [this, march = *march] {
        m_marches.push_back(march);
        showList();
        // The refusal may mean that the soldiers have already left, so reload the list.
        askForList();
    };
    // When the server has confirmed, remove the march a second time: an older list may have arrived meanwhile and restored it.
    const auto gone = [this, id = (*march)->uuid] {
        // Compare by uuid, not by pointer: `getServerData` creates new objects for each answer, so
        // the same march may now be a different object.
        const auto isGone = [&](const auto& each) { return each->uuid == id; };
        m_marches.erase(std::remove_if(m_marches.begin(), m_marches.end(), isGone), m_marches.end());
        showList();
    };
    // Send the request before erasing, because `erase` invalidates the iterator that supplies the
    // uuid.
    request::sendReinforcementHome((*march)->uuid, Outcome(this).granted(gone).failed(takeBack));
    m_marches.erase(march);
    showList();
}

void YuanJunDetailView::showList() {
    constexpr float barWidth = 500, leastWidth = 15;
    int forces = 0;
    for (const auto& march : m_marches) forces = plus(forces, march->num);
    m_numTxt->setString(CC_CMDITOA(forces));
    m_currentCntTxt->setString(CC_CMDITOA(forces));
    m_currentCntNode->setVisible(forces > 0);
    m_tip->setVisible(m_isAnswered && m_marches.empty());
    // The bar gets at least 15 / 500 = 0.03 of its width, so `showProgress` doesn't hide it even
    // when there are no soldiers. A share of 0.25 gives a width of 125.
    cooperation::showProgress(m_progrossBar, barWidth, std::max(leastWidth / barWidth, fractionOf(forces, m_capacity)));
    reloadInPlace(m_table);
}

Size YuanJunDetailView::tableCellSizeForIndex(TableView*, long index) {
    // A march with 3 types of soldiers needs 2 lines, so its row is 150 + 130 * 2 = 410 high.
    return {620, headHeight + lineHeight * static_cast<float>(troopLines(*m_marches[index]))};
}

TableViewCell* YuanJunDetailView::tableCellAtIndex(TableView*, long index) { return rowWith<YuanJunDetailCell>(m_marches[index].get()); }

YuanJunDetailCell* YuanJunDetailCell::create(YuanJunInfo* march) { return initialised(new YuanJunDetailCell, march); }

bool YuanJunDetailCell::init(YuanJunInfo* march) {
    if (!CCBLoadFile("YuanJunDetailCellNew", this, this)) return false;
    fitButtonTitle(m_sendHomeBtn, lang(texts::sendTroopsHome));
    setData(march);
    return true;
}

void YuanJunDetailCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_icon, m_bg, m_soldierNode, m_rootNode, m_playerName, m_powerTxt, m_numTxt, m_sendHomeBtn);
    layout.selector("onSendHomeClick", this, &YuanJunDetailCell::onSendHomeClick);
}

// Fills the row from the march. Everything that depends on the number of soldiers is set again
// here, so the method can also be called on a row that showed another march.
void YuanJunDetailCell::setData(YuanJunInfo* march) {
    // The row holds a `Ref`, so the uuid remains available to the button even after the page has
    // dropped the march from its list.
    m_march = march;
    m_playerName->setString(march->name);
    m_powerTxt->setString(lang(texts::powerOfPlayer, CC_CMDITOA(march->power)));
    m_numTxt->setString(lang(texts::troopCount, CC_CMDITOA(march->num)));
    PlayerHead::showIn(m_icon, 100, march->pic, march->uid, march->picVer);
    // Without this, the soldiers from an earlier call would stay under the new ones.
    m_soldierNode->removeAllChildren();
    for (unsigned i = 0; i < march->soldiers->count(); ++i) {
        Node* troop = YuanJunSoldierCell::create(march->soldiers->dictAt(i));
        // Even indexes go to the left column and odd ones to the right, and the integer division
        // gives the line. Index 3 is placed at x = 320, y = -130 * 1 - 10 = -140.
        troop->setPosition(i % 2 ? 320 : 30, -lineHeight * static_cast<float>(i / 2) - 10);
        m_soldierNode->addChild(troop);
    }
    const float troopsHeight = lineHeight * static_cast<float>(troopLines(*march));
    // The background is 8 shorter than the row. For 2 lines of soldiers it is 150 - 8 + 260 = 402
    // high in a row of 410.
    m_bg->setContentSize(m_bg->getContentSize().width, headHeight - 8 + troopsHeight);
    // Positions count upwards from the row's bottom, so the content moves up by the height of the
    // soldiers, which hang below the head of the row.
    m_rootNode->setPositionY(troopsHeight);
    m_sendHomeBtn->setVisible(troopsHeight > 0);
}

void YuanJunDetailCell::onSendHomeClick(Object*, ControlEvent) { post(sentHome, String::create(m_march->uuid)); }

YuanJunSoldierCell* YuanJunSoldierCell::create(const Dictionary* troop) { return initialised(new YuanJunSoldierCell, troop); }

bool YuanJunSoldierCell::init(const Dictionary* troop) {
    if (!CCBLoadFile("YuanJunSoldierCellNew", this, this)) return false;
    const std::string id = troop->stringForKey("armyId");
    // A long name has to fit a width of 160, so that it stays within its column.
    m_nameTxt->setFittingString(CCCommonUtils::getNameById(id), 20, {160, 0});
    m_lvTxt->setString(lang(texts::levelNumber, CC_ITOA(cooperation::troopLevel(id))));
    m_numTxt->setString(CC_CMDITOA(troop->intForKey("count")));
    cooperation::showTroopHead(m_icon, id, 86);
    return true;
}

void YuanJunSoldierCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_icon, m_nameTxt, m_numTxt, m_lvTxt); }

}
