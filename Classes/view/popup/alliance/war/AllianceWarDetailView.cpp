/*
 * Shows one war in detail: its sides and target, the progress and troop counts, and a list with a
 * row for each march. `init` copies the marches of one side into `m_members`, and for a rally it
 * pads that list with free places and a closing note. The table asks the page for a height and a
 * cell per entry, and both go through `AllianceTeamDetailCell`, so its height formula decides the
 * layout. Rows don't act on the war themselves when tapped: they post a message, and the page
 * joins the rally when it receives `joinTapped`. Each row runs its own countdown until its march
 * has arrived.
 */
#include "Classes/view/popup/alliance/war/AllianceWarDetailView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/effects/ParticleFireAni.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/request/world.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/guiExt/fractionOf.h"
#include "Classes/view/guiExt/shortened.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/cooperation/YuanJunDetailView.h"
#include "Classes/view/popup/alliance/cooperation/cooperationScreens.h"
#include "Classes/view/popup/alliance/war/warScreens.h"
#include "Classes/view/popup/store/use/UseCDToolView.h"

namespace game {

namespace {
// Heights of a row in its different states, added up in `heightOf`. `lineHeight` is also the
// vertical distance between lines of soldiers in `showMarch`, so both must use the same value.
constexpr float foldedHeight = 118, unfoldedHeight = 178, lineHeight = 100, buttonsHeight = 80;
}

AllianceWarDetailView* AllianceWarDetailView::create(AllianceTeamInfo* war) { return initialised(new AllianceWarDetailView, war); }

// `load` has to come first, because the later steps use the bound nodes and `m_war`. `m_members`
// is filled before `dropButtonBar`, which reloads the table and so can ask for the sizes of these
// rows.
bool AllianceWarDetailView::init(AllianceTeamInfo* war) {
    if (!load("AllianceWarDetailView", war)) return false;
    m_members = getIsAttackPer() ? war->member : war->reinforce;
    const bool isAttacker = cooperation::isPlayer(war->attackUid);
    // In a rally, only its leader keeps the bar of buttons. In other wars it's the reverse: the
    // attacker and the target lose it, and everyone else keeps it.
    if (isOwnRally() ? !isAttacker : isAttacker || cooperation::isPlayer(war->targetUid)) dropButtonBar();
    for (const auto& place : {m_fireNode1, m_fireNode2}) place->addChild(ParticleFireAni::create());
    fitButtonTitle(m_jieSanBtn, lang(texts::recallRally));
    fitButtonTitle(m_attackBtn, lang(texts::attackTarget));
    fitButtonTitle(m_supportBtn, lang(texts::reinforcements));
    fitButtonTitle(m_goHomeBtn, lang(texts::sendTroopsHome));
    // The area sits on the node from the layout, and a tap on it leads to the target's tile
    // through `targetId`.
    TapArea::addTo(m_posNode1, [this] { warScreens::blinkAndJump(m_posNode1, m_war->targetId); });
    showSides();
    if (isOwnRally()) addFreePlaces();
    startCountdown();
    return true;
}

// The base class binds its nodes first. This class adds its own nodes and the handlers of three
// buttons.
void AllianceWarDetailView::bindLayout(LayoutBinder& layout) {
    WarDetailPage::bindLayout(layout);
    BIND_MEMBERS(layout, m_posNode1, m_attNode, m_defNode, m_clipperNode, m_fireNode1, m_fireNode2, m_progress, m_txtNum1, m_armyNum,
                 m_battleTxt, m_targetTitle, m_teamTargetTxt, m_teamTitle, m_leaderTxt, m_jieSanBtn, m_attackBtn, m_supportBtn,
                 m_goHomeBtn);
    layout.selector("onAttackClick", this, &AllianceWarDetailView::onAttackClick);
    layout.selector("onSupportClick", this, &AllianceWarDetailView::onSupportClick);
    layout.selector("onGoHomeClick", this, &AllianceWarDetailView::onGoHomeClick);
}

// A tap on a free place reaches the page as a `joinTapped` message from the row, which doesn't
// know the page. The observer passes it on to `joinRally`.
void AllianceWarDetailView::onEnter() {
    WarDetailPage::onEnter();
    showTitle(lang(texts::theWar), HudPlainPage);
    news()->addObserver(this, &AllianceWarDetailView::onJoinTapped, warScreens::joinTapped);
}

/// Hides the bar of buttons and gives its space to the list.
void AllianceWarDetailView::dropButtonBar() {
    constexpr float barHeight = 100;
    const Size room = m_infoList->getContentSize();
    m_bottomNode->setVisible(false);
    // Moving the list down by as much as it grows keeps its top edge in place. A list 500 high at
    // y 100 becomes 600 high at y 0, and its top stays at 600.
    m_infoList->setPositionY(m_infoList->getPositionY() - barHeight);
    m_infoList->setContentSize(room.width, room.height + barHeight);
    // The table has a view size of its own, which doesn't follow `m_infoList`. The reload then
    // places the rows for the new height.
    m_table->setViewSize(m_infoList->getContentSize());
    m_table->reloadData();
}

// Chooses texts, colours and the bar's image by `mySide`: 1 means that the alliance attacks, and
// any other value is shown as a defence. The leader named here is the one of the alliance's own
// side, so the attacker in the first case and the target in the second.
void AllianceWarDetailView::showSides() {
    constexpr int longestName = 13, kept = 12;
    const bool isAttacking = m_war->mySide == 1;
    m_attNode->setVisible(isAttacking);
    m_defNode->setVisible(!isAttacking);
    m_battleTxt->setString(lang(isAttacking ? texts::rally : texts::ourDefence));
    for (const auto& label : {m_battleTxt, m_txtNum1}) label->setColor(isAttacking ? Color3{244, 36, 0} : Color3{0, 162, 196});
    m_statusTxt->setColor(isAttacking ? Color3{255, 211, 0} : Color3{117, 211, 255});
    m_progress->setSpriteFrame(CCLoadSprite::loadResource(isAttacking ? "Allance_team_jindutiao01.png" : "Allance_team_jindutiao02.png"));
    m_leaderTxt->setString(lang(texts::leaderOfWar) + (isAttacking ? nameWithAlliance(m_war->attackName, m_war->attackAAbb)
                                                                   : nameWithAlliance(m_war->targetName, m_war->targetAAbbr)));
    m_targetTitle->setString(lang(texts::warTarget));
    m_teamTitle->setString(lang(texts::marches));
    m_teamTargetTxt->setString(shortened(m_war->targetName, longestName, kept));
}

// This can be true only in a rally. In other wars no row gets the leader's buttons, even if the
// player started the attack.
bool AllianceWarDetailView::isLeaderSelf() const { return isOwnRally() && cooperation::isPlayer(m_war->attackUid); }

void AllianceWarDetailView::addFreePlaces() {
    // The leader and players who already have a march here can't take a place, so the free places
    // are greyed for them and a tap only gives a hint.
    const bool canUse = !cooperation::isPlayer(m_war->attackUid) && !playersMarch();
    while (static_cast<int>(m_members.size()) < warScreens::memberLimit()) m_members.emplace_back(freePlace(canUse));
    // The last entry starts as a free place, and its index then turns it into the note about
    // research. With a limit of 5 and 2 marches, the list gets 3 free places and this note, 6 rows
    // in all. If the marches already reach the limit, only the note is added.
    m_members.emplace_back(freePlace(true));
    m_members.back()->index = warScreens::TargetRow;
}

// The bar keeps its full size and only the node around it changes width: a bar 400 wide with
// `passed` at 0.25 shows 100. The rally can be called off only while it's still gathering.
void AllianceWarDetailView::showProgress(bool isGathering, float passed) {
    m_jieSanBtn->setEnabled(isGathering);
    m_clipperNode->setContentSize(m_progress->getContentSize().width * passed, m_progress->getContentSize().height);
}

void AllianceWarDetailView::showCounts() {
    // What counts as a defence here depends on which list is shown, not on `mySide`.
    const bool isDefence = !getIsAttackPer();
    const int room = isDefence ? m_war->reinforceMax : m_war->maxSoldiers;
    int soldiers = isDefence ? m_war->reinfoceCount : m_war->currSoldiers;
    // After the gathering, the total is added up from the marches instead of taken from
    // `currSoldiers`. Marches of 300 and 200 soldiers give 500.
    if (!isDefence && !isGathering()) {
        soldiers = 0;
        for (const auto& march : m_war->member) soldiers += march->num;
    }
    m_armyNum->setString(lang(texts::troops) + ": " + CC_CMDITOA(soldiers) + "/" + CC_CMDITOA(room));
    // Counts from the war's own lists, because `m_members` also holds the free places and the
    // note. A defence shows one more than its reinforcements, so 2 reinforcements give 3 and none
    // give 1.
    m_txtNum1->setString(CC_ITOA(isDefence ? m_war->reinforce.size() + 1 : m_war->member.size()));
    m_attackBtn->setVisible(m_war->battleType == AllianceTeamInfo::Attack);
    m_jieSanBtn->setVisible(isOwnRally());
    // These two buttons exclude each other: a player with a march in this defence can recall it,
    // and one without can send troops. If `dropButtonBar` has hidden the whole bar, none of these
    // settings show.
    m_goHomeBtn->setVisible(isDefence && playersMarch());
    m_supportBtn->setVisible(isDefence && !playersMarch());
}

void AllianceWarDetailView::onAttackClick(Object*, ControlEvent) { alliances()->onAttackView(m_war->targetId, m_war->marchType); }

void AllianceWarDetailView::onSupportClick(Object*, ControlEvent) {
    // The button is hidden once the player has a march here, but that is only updated by
    // `showCounts`, so the tap checks again.
    if (playersMarch()) return flyHintById(texts::alreadySentTroops);
    alliances()->openYuanYunView(m_war->targetId);
}

void AllianceWarDetailView::onGoHomeClick(Object*, ControlEvent) {
    const YuanJunInfo* march = playersMarch();
    // The march may have gone since the button was last updated.
    if (!march) return;
    // The callback keeps a copy of the id rather than the pointer, because the list of marches can
    // change before the server answers.
    const auto recalled = [id = march->uuid] { post(warScreens::memberSentHome, String::create(id)); };
    request::recallMarch(march->uuid, Outcome(this).granted(recalled));
}

// Must pass the same `isLeaderSelf` as `tableCellAtIndex`. Otherwise the space reserved for a row
// would differ from the height it draws.
Size AllianceWarDetailView::tableCellSizeForIndex(TableView*, long index) {
    return {604, AllianceTeamDetailCell::heightOf(*m_members[index], isLeaderSelf())};
}

TableViewCell* AllianceWarDetailView::tableCellAtIndex(TableView*, long index) {
    return rowWith<AllianceTeamDetailCell>(m_members[index].get(), isLeaderSelf());
}

AllianceTeamDetailCell* AllianceTeamDetailCell::create(YuanJunInfo* march, bool isLeaderSelf) {
    return initialised(new AllianceTeamDetailCell, march, isLeaderSelf);
}

// The buttons need an opened march, a player who leads the rally, and a march that belongs neither
// to the leader nor to the player.
bool AllianceTeamDetailCell::hasButtons(const YuanJunInfo& march, bool isLeaderSelf) {
    return march.open && isLeaderSelf && !march.isLeader && !cooperation::isPlayer(march.uid);
}

// An opened march with 2 lines of soldiers is 178 + 2 * 100 = 378 high, or 458 with the buttons.
// The function is static so that the table can ask for the height before a cell exists.
float AllianceTeamDetailCell::heightOf(const YuanJunInfo& march, bool isLeaderSelf) {
    if (!march.open) return foldedHeight;
    return unfoldedHeight + lineHeight * static_cast<float>(troopLines(march)) + (hasButtons(march, isLeaderSelf) ? buttonsHeight : 0);
}

bool AllianceTeamDetailCell::init(YuanJunInfo* march, bool isLeaderSelf) {
    if (!CCBLoadFile("AllianceTeamDetailCell", this, this)) return false;
    fitButtonTitle(m_speedBtn, lang(texts::speedUpMarch));
    fitButtonTitle(m_goHomeBtn, lang(texts::recallTroops));
    fitButtonTitle(m_daJieBtn, lang(texts::recallRally));
    TapArea::addTo(m_renderBg, [this] { onTap(); });
    // Comes last because it writes to nodes that exist only after the layout is loaded.
    setData(march, isLeaderSelf);
    return true;
}

void AllianceTeamDetailCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_renderBg, m_moveNode, m_unUseNode, m_icon, m_arrow, m_funNode, m_progress, m_soldierNode, m_nameTxt, m_armyNum,
                 m_statusTxt, m_tipTxt, m_proTxt, m_scienceTxt, m_speedBtn, m_buttonNode, m_goHomeBtn, m_daJieBtn);
    layout.selector("onSpeedClick", this, &AllianceTeamDetailCell::onSpeedClick);
}

void AllianceTeamDetailCell::setData(YuanJunInfo* march, bool isLeaderSelf) {
    m_march = march;
    const float height = heightOf(*march, isLeaderSelf);
    // The content is placed for a folded row, so an opened one lifts it by the added height to
    // keep it at the top. At a height of 378 it moves up by 260.
    m_moveNode->setPositionY(height - foldedHeight);
    m_buttonNode->setVisible(hasButtons(*march, isLeaderSelf));
    // For a free place, `arrivalTime` serves as the deadline for joining. A deadline equal to the
    // current time already counts as closed.
    const bool isPlace = march->index == warScreens::JoinRow, isClosed = isPlace && march->arrivalTime <= now();
    const bool isGrey = isClosed || march->isFull || !march->canUse;
    m_renderBg->setSpriteFrame(CCLoadSprite::loadResource(isGrey ? "Allance_team_Members_grey.png" : "Allance_team_Members.png"));
    // The background is 4 shorter than the row, which leaves a gap between neighbours.
    m_renderBg->setContentSize(m_renderBg->getContentSize().width, height - 4);
    m_unUseNode->setVisible(isPlace && !isClosed);
    m_tipTxt->setString(lang(march->isFull ? "client.rallyIsFull" : texts::tapToSendTroops));
    m_tipTxt->setColor(isGrey ? Color3{120, 120, 120} : Color3{169, 183, 189});
    // A closed place explains that it's too late, the last row carries the note about research,
    // and other rows clear the text.
    m_scienceTxt->setString(isClosed                                ? lang(texts::tooLateToJoin)
                            : march->index == warScreens::TargetRow ? lang(texts::researchUnlocksSlots)
                                                                    : "");
    // Relies on real marches having indexes below `JoinRow`, and on the note not being below it. A
    // new kind of special row must keep to this order.
    m_moveNode->setVisible(march->index < warScreens::JoinRow);
    if (m_moveNode->isVisible()) showMarch();
}

void AllianceTeamDetailCell::showMarch() {
    m_nameTxt->setString(m_march->name);
    m_armyNum->setString(lang(texts::troops) + ": " + CC_CMDITOA(m_march->num));
    PlayerHead::showIn(m_icon, 78, m_march->pic, m_march->uid, m_march->picVer);
    m_arrow->setRotation(m_march->open ? 270 : 180);
    // Soldiers from an earlier call are removed first, or they would pile up. For a folded march
    // the loop adds none, so the node stays empty.
    m_soldierNode->removeAllChildren();
    for (unsigned i = 0; m_march->open && i < m_march->soldiers->count(); ++i) {
        Node* troop = YuanJunSoldierCell::create(m_march->soldiers->dictAt(i));
        troop->setPosition(i % 2 ? 330 : 20, -lineHeight * static_cast<float>(i / 2));
        m_soldierNode->addChild(troop);
    }
}

void AllianceTeamDetailCell::onEnter() {
    TableViewCell::onEnter();
    // Scheduled before the first update, so that `updateTime` can cancel the timer at once if the
    // march has already arrived. The direct call fills the texts without waiting for the first
    // tick.
    schedule(&AllianceTeamDetailCell::updateTime, countdownInterval);
    updateTime(0);
}

void AllianceTeamDetailCell::updateTime(float) {
    constexpr float barWidth = 340;
    const bool isComing = warScreens::isOnItsWay(*m_march);
    const int left = m_march->arrivalTime - now();
    m_statusTxt->setString(lang(isComing ? texts::rallyingNow : texts::arrived));
    m_funNode->setVisible(isComing && m_march->open);
    // Nothing changes after the arrival, so the timer ends here, before the bar is calculated.
    if (!isComing) return unschedule(&AllianceTeamDetailCell::updateTime);
    m_proTxt->setString(lang(texts::marchingFor, CC_SECTOA(left)));
    // The bar shows the part of the trip that is over: with 30 of 120 seconds left, that is 1 -
    // 0.25 = 0.75.
    cooperation::showProgress(m_progress, barWidth, 1 - fractionOf(left, m_march->arrivalTime - m_march->startTime));
}

// Marches report their id in a message, and the note ignores taps. For a free place, the leader is
// checked before `canUse`, which is false for the leader too and would give the wrong hint. The
// deadline is compared with the clock at the time of the tap, and a tap after it does nothing.
void AllianceTeamDetailCell::onTap() {
    if (m_march->index == warScreens::TargetRow) return;
    if (m_march->index != warScreens::JoinRow) return post(warScreens::rowTapped, String::create(m_march->uuid));
    if (cooperation::isPlayer(m_march->uid)) return flyHintById(texts::youLeadThisMarch);
    if (!m_march->canUse) return flyHintById(texts::alreadyTakingPart);
    if (m_march->isFull) return flyHintById("client.rallyIsFull");
    if (m_march->arrivalTime > now()) post(warScreens::joinTapped);
}

void AllianceTeamDetailCell::onSpeedClick(Object*, ControlEvent) { allianceScreens::open(UseCDToolView::create(m_march->uuid, -1)); }

}
