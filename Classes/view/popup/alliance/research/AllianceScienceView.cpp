/*
 * Shows the alliance's research as a table of foldable floors, with one cell for each research of
 * an open floor. The page owns the fold state: a tapped row only posts its floor number, and the
 * page flips that floor's flag and reloads the table, which builds the rows again from the list.
 * Research cells keep just an id and read everything else from the shared research controller, so
 * they redraw themselves when a push names their id. From a cell, a tap opens the donation dialog,
 * and the button asks the controller to start the research.
 */
#include "Classes/view/popup/alliance/research/AllianceScienceView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/CCStarBar.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/alliance/RankType.h"
#include "Classes/model/lord/AllianceScienceInfo.h"
#include "Classes/view/guiExt/fractionOf.h"
#include "Classes/view/popup/alliance/cooperation/cooperationScreens.h"
#include "Classes/view/popup/alliance/research/AllianceScienceDonateView.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
constexpr float headHeight = 90, itemHeight = 175, steady = 20;
// Rows post this message and the page observes it, with the floor number as its payload.
constexpr const char* folded = "msg_update_all_sc_da";

const std::vector<int>& itemsOn(int floor) { return research()->allianceFloors[floor]; }
// The first research stands for the whole floor, so a floor must have at least one item.
int levelsNeededFor(int floor) { return research()->allianceSciences[itemsOn(floor).front()].points; }
// A folded floor adds nothing, which leaves just the header in the row's height.
float itemsHeight(const AllianceScienceView::Floor& floor) {
    return floor.isOpen ? itemHeight * static_cast<float>(itemsOn(floor.number).size()) : 0;
}
}

AllianceScienceView* AllianceScienceView::create() { return initialised(new AllianceScienceView); }

bool AllianceScienceView::init() {
    // The floors are collected before the layout loads, because the table callbacks count and
    // index `m_floors`.
    findFloors();
    if (!load("AllianceScienceView")) return false;
    m_contrNameLabel->setString(lang(texts::yourHonour));
    return true;
}

void AllianceScienceView::bindLayout(LayoutBinder& layout) {
    AllianceListPage::bindLayout(layout);
    BIND_MEMBERS(layout, m_contrNameLabel, m_contrLabel);
}

/// Lists the unlocked floors, and the first locked one.
void AllianceScienceView::findFloors() {
    // Unlocked floors start open. With 50 points and floors that need 0, 30 and 80, floors 1 and 2
    // are added here and floor 3 follows below, locked and closed.
    for (const auto& [floor, items] : research()->allianceFloors)
        if (research()->getTotalAllScPoints() >= levelsNeededFor(floor)) m_floors.push_back({floor, true, false});
    // This relies on consecutive floor numbers, visited in ascending order, so that the last entry
    // is the highest unlocked floor. With nothing unlocked, floor 1 becomes the locked one; with
    // everything unlocked, the lookup below finds no next floor and adds none.
    const int next = m_floors.empty() ? 1 : m_floors.back().number + 1;
    if (research()->allianceFloors.count(next)) m_floors.push_back({next, false, true});
}

void AllianceScienceView::onEnter() {
    AllianceListPage::onEnter();
    showTitle(lang(texts::allianceResearch), HudPlainPage);
    news()->addObserver(this, &AllianceScienceView::updatePoint, "msg_al_science_point");
    news()->addObserver(this, &AllianceScienceView::updateInfo, folded);
    updatePoint();
}

void AllianceScienceView::updatePoint(Object*) { m_contrLabel->setString(CC_CMDITOA(ownAlliance().accPoint)); }

// Flips the floor named in the message and reloads. A message without an integer flips no floor
// but still reloads the table.
void AllianceScienceView::updateInfo(Object* foldedFloor) {
    const auto* number = dynamic_cast<Integer*>(foldedFloor);
    for (Floor& floor : m_floors) {
        floor.isTurning = number && floor.number == number->getValue();
        if (floor.isTurning) floor.isOpen = !floor.isOpen;
    }
    reloadInPlace(m_table);
    // The flag has to last through the reload, where `setData` reads it to animate the arrow. It
    // is cleared afterwards so that a row built later, for example by scrolling, does not turn its
    // arrow again.
    for (Floor& floor : m_floors) floor.isTurning = false;
}

// An open floor with three items is 90 + 3 * 175 = 615 high, a folded one 90. This must agree with
// the offsets that `setData` gives to the header and the items.
Size AllianceScienceView::tableCellSizeForIndex(TableView*, long index) { return {600, headHeight + itemsHeight(m_floors[index])}; }

TableViewCell* AllianceScienceView::tableCellAtIndex(TableView*, long index) { return rowWith<AllScienceBigCell>(m_floors[index]); }

AllScienceBigCell* AllScienceBigCell::create(const AllianceScienceView::Floor& floor) { return initialised(new AllScienceBigCell, floor); }

bool AllScienceBigCell::init(const AllianceScienceView::Floor& floor) {
    if (!CCBLoadFile("AllScienceTCell", this, this)) return false;
    // The handler reads `m_floor` at the time of the tap, so it follows whatever floor `setData`
    // stored last.
    TapArea::addTo(
        m_myTouchNode, [this] { post(folded, Integer::create(m_floor)); }, steady);
    setData(floor);
    return true;
}

void AllScienceBigCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_titleLabel, m_floorLabel, m_myTouchNode, m_jiantouSpr, m_listNode, m_mainNode);
}

void AllScienceBigCell::setData(const AllianceScienceView::Floor& floor) {
    m_floor = floor.number;
    m_floorLabel->setString(CC_ITOA(m_floor));
    m_titleLabel->setString(
        floor.isLocked ? lang(texts::unlocksAtResearchLevels, CC_ITOA(research()->getTotalAllScPoints()), CC_ITOA(levelsNeededFor(m_floor)))
                       : "");
    // A rotation still under way would overwrite the angle set next.
    m_jiantouSpr->stopAllActions();
    // At rest the arrow is at 90 when open and 0 when folded. While turning it starts from the
    // opposite angle: a floor that has just opened starts at 0, and the action below takes it to
    // 90.
    m_jiantouSpr->setRotation(floor.isOpen != floor.isTurning ? 90 : 0);
    if (floor.isTurning) m_jiantouSpr->runAction(RotateTo::create(0.2f, floor.isOpen ? 90 : 0));
    // The vertical axis points up, so the header part is raised by the height of the items beneath
    // it. For three items that is 525, and the items go to -175, -350 and -525 in the list node.
    m_mainNode->setPositionY(itemsHeight(floor));
    m_listNode->removeAllChildren();
    if (!floor.isOpen) return;
    float y = 0;
    for (const int id : itemsOn(m_floor)) {
        Node* item = AllScienceCell::create(id, floor.isLocked);
        item->setPositionY(y -= itemHeight);
        m_listNode->addChild(item);
    }
}

AllScienceCell* AllScienceCell::create(int scienceId, bool isLocked) { return initialised(new AllScienceCell, scienceId, isLocked); }

bool AllScienceCell::init(int scienceId, bool isLocked) {
    if (!CCBLoadFile("AllScienceCell", this, this)) return false;
    // The id must be stored before the first call of `science()`, which looks the research up by
    // it.
    m_scienceId = scienceId;
    m_isLocked = isLocked;
    m_nameLabel->setString(lang(science().name));
    m_masterLabel->setString("Master");
    fitButtonTitle(m_yesTouchNode, lang(texts::startAllianceResearch));
    m_picture = showPictureIn(m_iconNode, science().icon + ".png", 130);
    m_starBar = CCStarBar::createStarBar(science().donate);
    m_starNode->addChild(m_starBar);
    TapArea::addTo(
        m_touchNode, [this] { onTap(); }, steady);
    return true;
}

void AllScienceCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_nameLabel, m_lvLabel, m_curLvLabel, m_nextLvLabel, m_timeLabel, m_masterLabel, m_iconNode, m_touchNode,
                 m_starNode, m_timeBarNode, m_bar, m_yesTouchNode, m_timeRotationBGSpr1, m_timeRotationBGSpr2, m_particleNode);
    layout.selector("onResearchClick", this, &AllScienceCell::onResearchClick);
}

void AllScienceCell::onEnter() {
    Node::onEnter();
    news()->addObserver(this, &AllScienceCell::onRefreshData, "msg_al_science_push");
    // Pushes are observed only while the cell is on stage, so entering catches up on earlier
    // changes, without animation.
    onUpdateInfo(false);
}

void AllScienceCell::onExit() {
    news()->removeAllObservers(this);
    Node::onExit();
}

// The entry is looked up on each call, so the cell shows the controller's current values.
const AllianceScienceInfo& AllScienceCell::science() const { return research()->allianceSciences[m_scienceId]; }

void AllScienceCell::onRefreshData(Object* scienceId) {
    if (const auto* id = dynamic_cast<Integer*>(scienceId); id && id->getValue() == m_scienceId) onUpdateInfo(true);
}

// Derives the cell's state from the research data. Mastered takes precedence over running, and the
// stars show only when neither applies.
void AllScienceCell::onUpdateInfo(bool animated) {
    const AllianceScienceInfo& item = science();
    const bool isMastered = item.level == item.maxLevel, isRunning = !isMastered && item.finishTime > now();
    // A full bar alone is not enough: all stars must be earned too.
    const bool isFull = item.currentProgress >= item.neededProgress && item.star == item.donate;
    // The lock is only ever lifted here. A cell created as locked opens once the alliance's total
    // reaches `points`.
    if (research()->getTotalAllScPoints() >= item.points) m_isLocked = false;
    CCCommonUtils::setSpriteGray(m_picture, m_isLocked);
    m_lvLabel->setString(isRunning ? "" : lang(texts::levelText, CC_ITOA(item.level)));
    m_masterLabel->setVisible(isMastered);
    m_starNode->setVisible(!isMastered && !isRunning);
    m_starBar->setProgress(item.star, static_cast<float>(item.currentProgress), isFull);
    // While the button is disabled, leave it alone: it is playing its press animation, which ends by hiding it.
    if (m_yesTouchNode->isEnabled()) m_yesTouchNode->setVisible(isFull && !isMastered && !isRunning && ownAlliance().rank >= RANK_OFFICER);
    m_nameLabel->setVisible(!isRunning);
    for (const auto& part : {m_timeBarNode, m_timeRotationBGSpr1, m_timeRotationBGSpr2}) part->setVisible(isRunning);
    // Particles and timer are cleared on each update before they are set up again, so repeated
    // pushes do not pile up sparks.
    m_particleNode->removeAllChildren();
    unschedule(&AllScienceCell::onEnterFrame);
    if (isRunning) showResearching(animated);
}

void AllScienceCell::showResearching(bool animated) {
    m_curLvLabel->setString(lang(texts::levelText, CC_ITOA(science().level)));
    m_nextLvLabel->setString(lang(texts::levelText, CC_ITOA(science().level + 1)));
    for (const char* name : {"line_vertick_1", "line_vertick_2"}) m_particleNode->addChild(ParticleController::createParticle(name));
    schedule(&AllScienceCell::onEnterFrame, countdownInterval);
    // The first tick is run by hand so that time, bar and sparks are right at once, not one
    // interval later.
    onEnterFrame(0);
    if (!animated) return;
    // The background swings into place in 0.3 seconds, and the bar waits just as long before it
    // fades in.
    m_timeRotationBGSpr1->setRotation(-90);
    m_timeRotationBGSpr1->runAction(RotateTo::create(0.3f, 0));
    m_timeBarNode->setOpacity(0);
    m_timeBarNode->runAction(Sequence::create(DelayTime::create(0.3f), FadeIn::create(0.2f)));
}

void AllScienceCell::onEnterFrame(float) {
    constexpr float barWidth = 400;
    const int left = std::max(0, science().finishTime - now());
    m_timeLabel->setString(CC_SECTOA(left));
    // The bar is fed the remaining time, not the elapsed time: 150 seconds left of 600 counts as
    // 150 of 600.
    cooperation::showProgress(m_bar, barWidth, fractionOf(left, science().finishTime - science().startTime));
    // Position and variance are both half the bar's width, so the sparks cover the bar exactly: at
    // a width of 200 they spread 100 to each side of 100. The cast below requires that this node
    // holds nothing but particle systems.
    const float middle = m_bar->getContentSize().width / 2;
    for (Node* child : m_particleNode->getChildren()) {
        child->setPositionX(middle);
        static_cast<ParticleSystem*>(child)->setPosVar({middle, 0});
    }
    if (left > 0) return;
    // At the end of the research, only stop the animation: the new level arrives with a push from the server.
    unschedule(&AllScienceCell::onEnterFrame);
    m_particleNode->removeAllChildren();
}

void AllScienceCell::onTap() {
    if (m_isLocked) return flyHintById(texts::researchStillLocked);
    popups()->addPopupView(AllianceScienceDonateView::create(m_scienceId));
    if (science().lowNum < 1) research()->startDonateRefresh(m_scienceId);
}

void AllScienceCell::onResearchClick(Object*, ControlEvent) {
    if (m_isLocked) return flyHintById(texts::researchStillLocked);
    // If the controller turns the start down, the button stays as it is.
    if (research()->doResearchAllSc(m_scienceId)) shrinkButton();
}

void AllScienceCell::shrinkButton() {
    constexpr int sparksOrder = 99, sparksTag = 1000;
    // Disabling blocks a second press and also tells `onUpdateInfo` to leave the button's
    // visibility alone until the animation ends.
    m_yesTouchNode->setEnabled(false);
    m_yesTouchNode->addChild(ParticleController::createParticle("click", {25, 25}), sparksOrder, sparksTag);
    // Once hidden, the button gets its scale and enabled state back, ready for the next time
    // `onUpdateInfo` shows it.
    Callback* hide = Callback::create([button = m_yesTouchNode.get()](Object*) {
        button->removeChildByTag(sparksTag);
        button->setVisible(false);
        button->setScale(1);
        button->setEnabled(true);
    });
    m_yesTouchNode->runAction(Sequence::create(ScaleTo::create(0.2f, 0.1f), hide));
}

}
