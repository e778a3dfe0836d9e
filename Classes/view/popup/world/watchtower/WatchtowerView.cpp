/*
 * Lists the marches known to the watchtower in a grid with reusable cells. The view turns a grid
 * index into a cell, and the cell stores the march's uid; from then on it finds its march by uid,
 * since positions shift when marches come and go. Each cell runs its own countdown, and at zero it
 * posts a message that the view observes and answers by checking the data and reloading the grid.
 * A tap on a cell opens the detail page for its march.
 */
#include "Classes/view/popup/world/watchtower/WatchtowerView.h"

#include <algorithm>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/world/EnemyInfoController.h"
#include "Classes/model/world/EnemyInfo.h"
#include "Classes/model/world/WorldTypes.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/city/BuildMoreInfoView.h"
#include "Classes/view/popup/troops/troopScreens.h"
#include "Classes/view/popup/world/watchtower/NewEnemyInfoMoreView.h"
#include "Classes/view/popup/world/watchtower/warnings.h"
#include "Classes/view/popup/world/worldScreens.h"

namespace game {

using namespace worldScreens;

namespace {
constexpr float barTextWidth = 550;
constexpr Color3 hostileColor{255, 122, 92}, peacefulColor{207, 144, 75};

const char* kindText(int type) {
    switch (type) {
        case MethodScout: return texts::scouting;
        case MethodTrade: return texts::delivery;
        case MethodRally: return texts::rallying;
        case MethodJoinRally: return texts::rally;
        case MethodReinforce: return texts::reinforcement;
        // A siege counts as an incoming attack here, although it is tested apart from isAttack.
        default: return warnings::isAttack(type) || type == warnings::siege ? texts::incomingAttack : texts::onTheWay;
    }
}
}

// The row for one march

bool EnemyInfoCell::init(int index, int buildingId) {
    const Node* root = CCBLoadFile("EnemyInfoCell", this, this);
    if (!root) return false;
    setContentSize(root->getContentSize());
    // The button's title is the same for all marches, so it is set once here and not again when
    // the cell is reused.
    fitButtonTitle(m_watchBtn, lang(texts::showDetails));
    setData(index, buildingId);
    return true;
}

void EnemyInfoCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_watchBtn, m_nameLabel, m_timeLabel, m_picNode, m_node1, m_node2, m_bar, m_bar0, m_bar1, m_barLabel, m_barLabel0,
                 m_barLabel1, m_titleLabel0, m_titleLabel1);
    layout.selector("onClickWatchBtn", this, &EnemyInfoCell::onClickWatchBtn);
    layout.selector("onMoreClick", this, &EnemyInfoCell::onMoreClick);
}

void EnemyInfoCell::onEnter() {
    TableViewCell::onEnter();
    // The timer runs only while the cell is on stage, and onExit removes it again.
    schedule(&EnemyInfoCell::onEnterFrame, countdownInterval);
}

void EnemyInfoCell::onExit() {
    unschedule(&EnemyInfoCell::onEnterFrame);
    TableViewCell::onExit();
}

// Fills new cells and reused ones alike. Whatever depends on the march must therefore be set in
// every case, or a reused cell would keep the value of its previous march.
void EnemyInfoCell::setData(int index, int buildingId) {
    m_buildingId = buildingId;
    // The list can be shorter than the caller assumed; the cell then keeps its earlier contents.
    if (static_cast<std::size_t>(index) >= watchtower()->enemies.size()) return;
    const EnemyInfo& enemy = watchtower()->enemies[index];
    const bool isHostile = warnings::isAttack(enemy.type) || enemy.type == MethodScout || enemy.type == warnings::siege;
    m_marchId = enemy.uid;
    m_nameLabel->setString(nameWithAlliance(enemy.name, enemy.abbr));
    m_timeLabel->setString(lang(kindText(enemy.type)));
    m_timeLabel->setColor(isHostile ? hostileColor : peacefulColor);
    m_titleLabel0->setString(lang(kindText(enemy.type)));
    m_titleLabel1->setString(lang(texts::stillMarching));
    // Exactly one of the two nodes is visible: m_node2 for a rally, m_node1 for other marches.
    // Both are set each time, because a reused cell may come from either case.
    m_node1->setVisible(enemy.type != MethodRally);
    m_node2->setVisible(enemy.type == MethodRally);
    PlayerHead::showIn(m_picNode, 98, enemy.pic, enemy.uuid, enemy.picVer);
    showCountdown(enemy);
}

bool EnemyInfoCell::knowsTime(const EnemyInfo& enemy) const {
    return enemy.type == warnings::siege || warnings::reveals(m_buildingId, warnings::Arrival);
}

void EnemyInfoCell::onEnterFrame(float) {
    const EnemyInfo* enemy = watchtower()->find(m_marchId);
    // A march that has left the list keeps its last countdown until the grid is reloaded.
    if (!enemy) return;
    showCountdown(*enemy);
    // Only a cell that shows the time reports its end. The message can reload the grid and bind
    // this cell to another march, so it is posted last, when `enemy` is no longer needed.
    if (knowsTime(*enemy) && !warnings::secondsLeft(*enemy)) post("msg_watch_tower");
}

void EnemyInfoCell::showCountdown(const EnemyInfo& enemy) {
    const bool isRevealed = knowsTime(enemy);
    // A rally has two phases with a bar and a label for each, so it does not use the single bar
    // below.
    if (enemy.type == MethodRally) return showRally(enemy, isRevealed);
    m_barLabel->setString(isRevealed ? warnings::countdownText(enemy) : warnings::vagueText(enemy));
    m_barLabel->setMaxWidth(barTextWidth);
    m_bar->setColor(isRevealed ? WHITE : BLACK);
    m_bar->setScaleX(isRevealed ? warnings::progress(enemy) : 1);
}

void EnemyInfoCell::showRally(const EnemyInfo& enemy, bool isRevealed) {
    // The time left covers the wait for the start and the march itself. With 500 seconds left and
    // a march of 300, the wait is 200. With 250 left the difference is negative, so the wait is 0
    // and all 250 belong to the march.
    const int left = warnings::secondsLeft(enemy), waiting = std::max(0, left - enemy.marchTime);
    m_barLabel0->setString(isRevealed ? CC_SECTOA(waiting) : lang(texts::arrivalUnknown));
    m_barLabel1->setString(isRevealed ? CC_SECTOA(left - waiting) : lang(texts::arrivalUnknown));
    // The bar fills as the wait shrinks: with a march of 300 it stands at 0.6 when 500 seconds are
    // left, at 0.75 when 400 are left, and is full from 300 on. Testing `waiting` first also
    // avoids a division by zero once no time is left.
    m_bar0->setScaleX(!isRevealed ? 0 : waiting ? 1 - static_cast<float>(waiting) / left : 1);
    m_bar1->setScaleX(isRevealed ? warnings::progress(enemy) : 0);
}

void EnemyInfoCell::cellTouchEnded(Touch*) {
    // The uid and the type go to the detail page together, because it needs both to find the
    // record. If the march is gone, the tap does nothing.
    if (const EnemyInfo* enemy = watchtower()->find(m_marchId))
        popups()->openPage(NewEnemyInfoMoreView::create(enemy->uid, m_buildingId, enemy->type));
}

void EnemyInfoCell::onMoreClick(Object*, ControlEvent) { popups()->addPopupView(BuildMoreInfoView::create(m_buildingId, false, -1)); }

// The list of marches

bool WatchtowerView::init(int buildingId) {
    if (!initWithLayout("WatchtowerView")) return false;
    setShowUItype(HudPage);
    m_buildingId = buildingId;
    addTiledBackground(this);
    stretchToWindow({m_infoList});
    m_table = addGrid(m_infoList, this);
    m_table->setMultiColTableViewDelegate(this);
    // The text is set once; updateInfo only shows or hides it.
    m_msgLabel->setString(lang(texts::noMarchesInSight));
    return true;
}

void WatchtowerView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_infoList, m_msgLabel); }

void WatchtowerView::onEnter() {
    PopupBaseView::onEnter();
    showBuildingTitle(this, m_buildingId);
    // The list may have changed while the view was off stage, and no observer has been added yet,
    // so the grid is refreshed here directly.
    updateInfo();
    // Both messages lead to the same refresh. The first comes from countdowns that end and from
    // detail pages that close themselves, the second from requests that failed and restored a
    // march or its flag.
    news()->addObserver(this, &WatchtowerView::updateInfo, "msg_watch_tower");
    news()->addObserver(this, &WatchtowerView::updateInfo, "enemy_info_list_change");
}

void WatchtowerView::updateInfo(Object*) {
    // The check comes first, so that the grid and the message for an empty list both use the data
    // as it leaves them.
    watchtower()->checkEnemyData();
    reloadInPlace(m_table);
    m_msgLabel->setVisible(watchtower()->enemies.empty());
}

unsigned WatchtowerView::numberOfCellsInTableView(CCMultiColTableView*) { return watchtower()->enemies.size(); }

TableViewCell* WatchtowerView::gridAtIndex(CCMultiColTableView* table, unsigned index) {
    // The list may have shrunk since the grid asked for the number of cells.
    if (index >= watchtower()->enemies.size()) return nullptr;
    // The cast relies on this method handing out nothing but EnemyInfoCell objects to the table. A
    // null result means that no cell is free for reuse, and a new one is created.
    auto* cell = static_cast<EnemyInfoCell*>(table->dequeueGrid());
    if (!cell) return EnemyInfoCell::create(index, m_buildingId);
    cell->setData(index, m_buildingId);
    return cell;
}

}
