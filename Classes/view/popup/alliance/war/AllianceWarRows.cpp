/*
 * Draws two kinds of rows for a war in progress and keeps their countdowns running. The base class
 * drives the clock: on each tick it lets the subclass draw through `showTime`, and when
 * `warScreens::phaseOf` reports the end, it stops and posts `rowEnded`. Both subclasses load their
 * layout first and then call `setData`, which stores the war and fills the nodes. `m_war` must be
 * set before the row enters the scene, because the tick and the helpers for the two parties
 * dereference it without a check.
 */
#include "Classes/view/popup/alliance/war/AllianceWarRows.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/guiExt/jumpToTile.h"
#include "Classes/view/popup/alliance/war/AllianceWarDetailPopupView.h"
#include "Classes/view/popup/alliance/war/warScreens.h"

namespace game {

// The direct call fills the time at once instead of after the first interval. It must follow
// `schedule`: if the war is already over, it also stops the timer, which would otherwise start
// afterwards and post the message again.
void AllianceWarRow::onEnter() {
    TableViewCell::onEnter();
    schedule(&AllianceWarRow::updateTime, countdownInterval);
    updateTime(0);
}

void AllianceWarRow::updateTime(float) {
    showTime();
    if (warScreens::phaseOf(*m_war).kind != warScreens::Phase::Over) return;
    // Stopping before posting makes the row report its end only once per entry. The post comes
    // last because an observer may reload the list and drop this row.
    unschedule(&AllianceWarRow::updateTime);
    post(warScreens::rowEnded);
}

// The values must follow the order of the fields in `Party`. The first four are all strings, so a
// swap would compile unnoticed.
AllianceWarRow::Party AllianceWarRow::attacker() const {
    return {m_war->attackUid, m_war->attackAAbb, m_war->attackName, m_war->attackPic, m_war->attackPicVer, m_war->attackId};
}

AllianceWarRow::Party AllianceWarRow::target() const {
    return {m_war->targetUid, m_war->targetAAbbr, m_war->targetName, m_war->targetPic, m_war->targetPicVer, m_war->targetId};
}

std::string AllianceWarRow::Party::place() const {
    const Point point = WorldController::getPointByIndex(tile);
    return "X:" + CC_ITOA(point.x) + " Y:" + CC_ITOA(point.y);
}

AllianceWarViewCell* AllianceWarViewCell::create(AllianceTeamInfo* war) { return initialised(new AllianceWarViewCell, war); }

bool AllianceWarViewCell::init(AllianceTeamInfo* war) {
    const Node* layout = CCBLoadFile("AllianceWarViewCell", this, this);
    if (!layout) return false;
    setContentSize(layout->getContentSize());
    m_atkWalkLabel->setString(lang(texts::attackerIsMarching));
    // The tap handlers read `m_war` at the moment of the tap, so they stay correct if `setData`
    // later assigns another war.
    TapArea::addTo(m_signClick2, [this] { jumpToTile(m_war->attackId); });
    TapArea::addTo(m_signClick4, [this] { jumpToTile(m_war->targetId); });
    setData(war);
    return true;
}

void AllianceWarViewCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_atkWalkLabel, m_atkWalkTimeLabel, m_selfAbbrLabel, m_selfNameLabel, m_selfPosLabel, m_enemyAbbrLabel,
                 m_enemyNameLabel, m_enemyPosLabel, m_head1, m_head2, m_signClick2, m_signClick4);
}

// Here the "self" nodes hold the attacker and the "enemy" nodes the target, whichever side the
// player is on. `AllianceWarViewGatherCell` instead puts the player's side into them.
void AllianceWarViewCell::setData(AllianceTeamInfo* war) {
    const auto show = [](const Party& party, CCLabelZD* abbr, CCLabelZD* name, CCLabelZD* place, Node* head) {
        abbr->setString(party.abbr.empty() ? "" : "(" + party.abbr + ")");
        name->setFittingString(party.name, 20, {134, 0});
        place->setString(party.place());
        PlayerHead::showIn(head, 95, party.pic);
    };
    m_war = war;
    show(attacker(), m_selfAbbrLabel, m_selfNameLabel, m_selfPosLabel, m_head1);
    show(target(), m_enemyAbbrLabel, m_enemyNameLabel, m_enemyPosLabel, m_head2);
    // A negative scale mirrors the right portrait.
    m_head2->setScaleX(-1);
}

// The remaining time is clamped, so a late tick shows zero and not a negative time.
void AllianceWarViewCell::showTime() { m_atkWalkTimeLabel->setString(CC_SECTOA(std::max(0, warScreens::phaseOf(*m_war).left))); }

AllianceWarViewGatherCell* AllianceWarViewGatherCell::create(AllianceTeamInfo* war) {
    return initialised(new AllianceWarViewGatherCell, war);
}

bool AllianceWarViewGatherCell::init(AllianceTeamInfo* war) {
    const Node* layout = CCBLoadFile("AllianceWarViewGatherCell", this, this);
    if (!layout) return false;
    setContentSize(layout->getContentSize());
    // Only rows in which the player's side attacks react to a tap on the whole row. In defence,
    // just the button opens the details.
    TapArea::addTo(m_clickNode, [this] {
        if (isAttacking()) onHelpClick(this, {});
    });
    setData(war);
    return true;
}

// Both sides are bound into the same `Half` structure, so that `setMember` can fill either. For
// each side the layout needs as many frames as faces, since one index serves both lists, and the
// enemy needs at least one face, because `setData` accesses the first without a check.
void AllianceWarViewGatherCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_atkNode, m_atkArrSpr, m_atkWalkLabel, m_defNode, m_defArrSpr, m_defWalkLabel, m_clickNode, m_helpBtn);
    layout.member("m_selfNameLabel", m_self.name).member("m_enemyNameLabel", m_enemy.name);
    layout.member("m_selfPosLabel", m_self.place).member("m_enemyPosLabel", m_enemy.place);
    layout.member("m_selfCountLabel", m_self.count).member("m_enemyCountLabel", m_enemy.count);
    layout.member("m_selfLeaderPicNode", m_self.leader).member("m_enemyLeaderPicNode", m_enemy.leader);
    layout.member("m_selfIconSpr", m_self.icon).member("m_enemyIconSpr", m_enemy.icon);
    layout.list("m_selfPicNode", m_self.faces).list("m_enemyPicNode", m_enemy.faces);
    layout.list("m_selfHeadBGSpr", m_self.frames).list("m_enemyHeadBGSpr", m_enemy.frames);
    layout.selector("onHelpClick", this, &AllianceWarViewGatherCell::onHelpClick);
}

void AllianceWarViewGatherCell::setData(AllianceTeamInfo* war) {
    constexpr float step = 73.5f;
    // Must come first: `isAttacking` and `setMember` read the stored war.
    m_war = war;
    m_atkNode->setVisible(isAttacking());
    m_defNode->setVisible(!isAttacking());
    const int allies = setMember(m_self, isAttacking()), enemies = setMember(m_enemy, !isAttacking());
    m_enemy.leader->setScaleX(-1);
    // A lone enemy portrait is mirrored like the leader's. The other branch resets the scale from
    // an earlier filling.
    m_enemy.faces[0]->setScaleX(enemies == 1 ? -1 : 1);
    // The button stands one step to the right of the last ally: with three allies, 73.5 beyond
    // `faces[2]`, and with none, 73.5 beyond the leader.
    m_helpBtn->setPositionX((allies ? m_self.faces[allies - 1] : m_self.leader)->getPositionX() + step);
    // This is the final state for defence only. For attacks, `showTime` sets the visibility again
    // on each tick.
    m_helpBtn->setVisible(isAttacking() || war->reinforceMax != 0);
}

int AllianceWarViewGatherCell::setMember(Half& half, bool isAttacker) {
    const Party party = isAttacker ? attacker() : target();
    half.name->setFittingString(nameWithAlliance(party.name, party.abbr), 20, {270, 0});
    half.place->setString(party.place());
    half.icon->setDisplayFrame(CCLoadSprite::loadResource(isAttacker ? "mail_icon_gongji.png" : "mail_icon_fangyu.png"));
    PlayerHead::showIn(half.leader, 69, party.pic);
    const auto& marches = isAttacker ? m_war->member : m_war->reinforce;
    // The attacker's list starts with the leader, who has a separate portrait, so it is read from
    // index 1. The reinforcements do not include the target. With enough faces, four attackers
    // give three faces and the count 4, while two reinforcements give two faces and the count 3.
    const std::size_t first = isAttacker ? 1 : 0;
    int shown = 0;
    for (std::size_t i = 0; i < half.faces.size(); ++i) {
        const bool isThere = first + i < marches.size();
        half.frames[i]->setVisible(isThere);
        half.faces[i]->setVisible(isThere);
        if (isThere) PlayerHead::showIn(half.faces[i], 57, marches[first + i]->pic);
        shown += isThere;
    }
    half.count->setString(CC_ITOA(isAttacker ? static_cast<int>(marches.size()) : 1 + shown));
    return shown;
}

void AllianceWarViewGatherCell::showTime() {
    constexpr float gap = 16;
    CCLabelZD* label = isAttacking() ? m_atkWalkLabel : m_defWalkLabel;
    const warScreens::Phase phase = warScreens::phaseOf(*m_war);
    label->setString(phase.text());
    // Hide the button to join once the rally has set off.
    if (isAttacking()) m_helpBtn->setVisible(phase.kind == warScreens::Phase::Gathering);
    // Measured after the text is set, because the width depends on it. A label 100 wide puts the
    // arrows 66 from its position, one on either side.
    const float reach = label->boundingBox().size.width / 2 + gap;
    m_atkArrSpr->setPositionX(label->getPositionX() + reach);
    m_defArrSpr->setPositionX(label->getPositionX() - reach);
}

// The button and the tap on the row both end here, and the latter passes an empty event, so the
// arguments must stay unused.
void AllianceWarViewGatherCell::onHelpClick(Object*, ControlEvent) {
    popups()->addPopupInViewWithAnim(AllianceWarDetailPopupView::create(m_war, false));
}

}
