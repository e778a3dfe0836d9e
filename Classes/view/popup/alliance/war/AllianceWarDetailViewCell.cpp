/*
 * Draws one entry in a list of marches, either a march with its player, troops and state, or a
 * free place that invites the player to join. `setData` fills the row from a `YuanJunInfo` and
 * keeps a reference to it, which the timer, the taps and the buttons read later. `heightOf` gives
 * the list the same height that `setData` uses for drawing. Taps are posted as messages for the
 * page to handle, while speeding up and sending a march home start from the row itself. The
 * smaller cell at the end shows one type of soldier with its count.
 */
#include "Classes/view/popup/alliance/war/AllianceWarDetailViewCell.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/world/EnemyInfoController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/guiExt/jumpToTile.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/cooperation/YuanJunDetailView.h"
#include "Classes/view/popup/alliance/cooperation/cooperationScreens.h"
#include "Classes/view/popup/alliance/war/warScreens.h"
#include "Classes/view/popup/store/use/UseCDToolView.h"

namespace game {

namespace {
// `lineHeight` is used both for the height of the row and for the distance between lines of
// soldiers, so the two stay in step.
constexpr float foldedHeight = 135, unfoldedHeight = 168, lineHeight = 110;
}

AllianceWarDetailViewCell* AllianceWarDetailViewCell::create(YuanJunInfo* march, Node*, bool isLeaderSelf, int, const std::string&, int) {
    return initialised(new AllianceWarDetailViewCell, march, isLeaderSelf);
}

// An opened march with 2 lines of soldiers is 168 + 2 * 110 = 388 high. A folded march and a free
// place that isn't open take 135.
float AllianceWarDetailViewCell::heightOf(const YuanJunInfo& march) {
    return march.open ? unfoldedHeight + lineHeight * static_cast<float>(troopLines(march)) : foldedHeight;
}

bool AllianceWarDetailViewCell::init(YuanJunInfo* march, bool isLeaderSelf) {
    if (!CCBLoadFile("AllianceTeamDetailCellEx", this, this)) return false;
    m_armyLabel->setString(lang(texts::troopsLabel));
    m_hasGatherLabel->setString(lang(texts::arrived));
    // Placed after the caption is set, because the width of the caption depends on the language. A
    // caption at x 50 that is 80 wide puts the count at 135.
    m_armyCountLabel->setPositionX(m_armyLabel->getPositionX() + m_armyLabel->boundingBox().size.width + 5);
    fitButtonTitle(m_dismissBtn, lang(texts::sendTroopsHome));
    fitButtonTitle(m_speedupBtn, lang(texts::speedUp));
    TapArea::addTo(m_bg9Spr, [this] { onTap(); });
    // Reads `m_march` at the time of the tap, so it goes to the tile of the march that `setData`
    // stored last.
    TapArea::addTo(m_clickHeadNode, [this] { jumpToTile(m_march->gridId); });
    setData(march, isLeaderSelf);
    return true;
}

void AllianceWarDetailViewCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_TopNode, m_baseNode, m_normalNode, m_addNode, m_headNode, m_leaderHeadBg, m_arrowSpr, m_clickHeadNode, m_bg9Spr,
                 m_leaderNameLabel, m_armyLabel, m_armyCountLabel, m_hasGatherLabel, m_gatheringLabel, m_addLabel, m_addSpr, m_dismissBtn,
                 m_speedupBtn);
    layout.selector("onSpeedupClick", this, &AllianceWarDetailViewCell::onSpeedupClick);
    layout.selector("onDismissClick", this, &AllianceWarDetailViewCell::onDismissClick);
}

void AllianceWarDetailViewCell::setData(YuanJunInfo* march, bool isLeaderSelf) {
    constexpr float gap = 6;
    // Both fields are stored before anything else: `isTooLate` and `showSoldiers` read the march,
    // and `updateTime` needs `m_isLeaderSelf` later.
    m_march = march;
    m_isLeaderSelf = isLeaderSelf;
    const bool isFreePlace = march->index == warScreens::JoinRow;
    m_addNode->setVisible(isFreePlace);
    m_addSpr->setVisible(!isTooLate() && !march->isFull);
    // A passed deadline takes precedence over a full rally, the same order as in `onTap`.
    m_addLabel->setString(lang(isTooLate() ? texts::tooLateToJoin : march->isFull ? "client.rallyIsFull" : texts::tapToSendTroops));
    m_normalNode->setVisible(!isFreePlace);
    // Lifts the content by the height that opening adds, so that it stays at the top of the row:
    // 388 - 135 = 253 for 2 lines of soldiers.
    m_TopNode->setPositionY(heightOf(*march) - foldedHeight);
    m_bg9Spr->setContentSize(m_bg9Spr->getContentSize().width, heightOf(*march) - gap);
    // Runs for free places too, before the return below, so that soldiers of a march shown earlier
    // in this row are removed.
    showSoldiers();
    // The labels below keep their old values for a free place, which doesn't matter because
    // `m_normalNode` is hidden.
    if (isFreePlace) return;
    m_leaderNameLabel->setString(march->name);
    m_armyCountLabel->setString(CC_CMDITOA(march->num));
    PlayerHead::showIn(m_headNode, 80, march->pic, march->uid, march->picVer);
    m_leaderHeadBg->setVisible(march->isLeader);
    m_arrowSpr->setRotation(march->open ? 90 : 0);
}

void AllianceWarDetailViewCell::showSoldiers() {
    constexpr float columnWidth = 270;
    m_baseNode->removeAllChildren();
    for (unsigned i = 0; m_march->open && i < m_march->soldiers->count(); ++i) {
        const Dictionary* troop = m_march->soldiers->dictAt(i);
        Node* entry = AllianceSoldierCell::create(troop->stringForKey("armyId"), troop->intForKey("count"));
        // Even entries go to the left column and odd ones to the right. Entry 2 is placed at -270,
        // -110 and entry 3 at 0, -110.
        entry->setPosition(i % 2 ? 0 : -columnWidth, -lineHeight * static_cast<float>(i / 2));
        m_baseNode->addChild(entry);
    }
}

void AllianceWarDetailViewCell::onEnter() {
    TableViewCell::onEnter();
    // The timer starts before the direct update, which can then stop it at once for a march that
    // isn't on its way.
    schedule(&AllianceWarDetailViewCell::updateTime, countdownInterval);
    updateTime(0);
}

void AllianceWarDetailViewCell::updateTime(float) {
    const bool isComing = warScreens::isOnItsWay(*m_march);
    m_gatheringLabel->setString(isComing ? lang(texts::marchingFor, CC_SECTOA(m_march->arrivalTime - now())) : "");
    m_hasGatherLabel->setVisible(!isComing);
    // Players can speed up only their own marches.
    m_speedupBtn->setVisible(isComing && cooperation::isPlayer(m_march->uid));
    // The leader can send an ally home only after the ally has arrived, and never the leader's own
    // march. This is decided on each tick, so the button appears as soon as the countdown ends.
    m_dismissBtn->setVisible(!isComing && m_isLeaderSelf && !m_march->isLeader);
    if (!isComing) unschedule(&AllianceWarDetailViewCell::updateTime);
}

// The second of the deadline itself is already too late: with both values at 100, the place is
// closed.
bool AllianceWarDetailViewCell::isTooLate() const { return m_march->deadLine <= now(); }

// The leader is checked before `canUse`, so that a leader gets the hint about leading even if the
// place isn't usable. The deadline is checked again here because the label was set in `setData`
// and may be out of date by now.
void AllianceWarDetailViewCell::onTap() {
    if (m_march->index != warScreens::JoinRow) return post(warScreens::rowTapped, String::create(m_march->uuid));
    if (cooperation::isPlayer(m_march->uid)) return flyHintById(texts::youLeadThisMarch);
    if (!m_march->canUse) return flyHintById(texts::alreadyTakingPart);
    if (isTooLate()) return flyHintById(texts::tooLateToJoin);
    if (m_march->isFull) return flyHintById("client.rallyIsFull");
    post(warScreens::joinTapped);
}

void AllianceWarDetailViewCell::onSpeedupClick(Object*, ControlEvent) { allianceScreens::open(UseCDToolView::create(m_march->uuid, -1)); }

void AllianceWarDetailViewCell::onDismissClick(Object*, ControlEvent) {
    // The callback holds its own reference to the march, so the march outlives the row or a change
    // of its data until the server answers.
    const auto granted = [march = m_march] {
        auto& enemies = watchtower()->enemies;
        // `find` gives a pointer into `enemies`, and its distance from the start of the data is
        // the index to erase. After the erase, `seen` must not be used.
        if (const auto* seen = watchtower()->find(march->uuid)) enemies.erase(enemies.begin() + (seen - enemies.data()));
        // Marks the list of wars as outdated, so that the page with all wars asks for it again
        // when it opens. This is set before the message, so observers already see the new state.
        world()->allianceWarDirty = true;
        post(warScreens::memberSentHome, String::create(march->uuid));
    };
    request::sendRallyMemberHome(m_march->uuid, Outcome(this).blocking().granted(granted));
}

AllianceSoldierCell* AllianceSoldierCell::create(const std::string& armyId, int count) {
    return initialised(new AllianceSoldierCell, armyId, count);
}

bool AllianceSoldierCell::init(const std::string& armyId, int count) {
    if (!load("AllianceSoldierCell")) return false;
    // A negative count is shown as 0.
    m_countLabel->setString(CC_CMDITOA(std::max(0, count)));
    m_nameLabel->setFittingString(CCCommonUtils::getNameById(armyId), 20, {150, 0});
    cooperation::showTroopHead(m_picNode, armyId, 95);
    return true;
}

}
