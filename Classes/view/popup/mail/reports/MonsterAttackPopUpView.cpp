/*
 * Fills a report's list with a banner, a reward block and a block of troop captions, and runs the
 * chest that holds the reward. A tap on the chest hides it and requests the reward; success sets
 * off a short particle burst, and failure lets the chest come back. Whether the chest shows
 * depends on the mail's `rewardStatus`, which is read again on entering and at each
 * "mailGetRewardRefresh" notice.
 */
#include "Classes/view/popup/mail/reports/MonsterAttackPopUpView.h"

#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "engine/effect/Particles.h"

namespace game {

bool MonsterAttackPopUpView::init(MailInfo* mail) {
    if (!initPage(mail, "MonsterAttackReportCCB")) return false;
    // Takes the blocks out of the layout, because `append` gives them a new parent and a node can
    // have only one. This has to precede `showOrFetch`, which may run `addSections` at once.
    for (Node* block : {m_upNode, m_firstNode, m_playerNode}) block->removeFromParent(false);
    m_firstKillHint->setString(lang(texts::firstKill));
    m_battleBtn->setVisible(data()->playerInfo.gmFlag == 1);
    showOrFetch();
    return true;
}

void MonsterAttackPopUpView::bindLayout(LayoutBinder& layout) {
    ReportView::bindLayout(layout);
    BIND_MEMBERS(layout, m_upNode, m_firstNode, m_playerNode, m_title1, m_firstKillHint, m_chest1, m_particleNode, m_picNode1, m_selfCoord,
                 m_totalText, m_loseText, m_battleBtn, m_woundedText, m_surplusText);
}

void MonsterAttackPopUpView::onEnter() {
    ReportView::onEnter();
    news()->addObserver(this, &MonsterAttackPopUpView::showChest, "mailGetRewardRefresh");
    showChest();
}

void MonsterAttackPopUpView::addSections() {
    constexpr float bannerHeight = 300, gap = 8, lowerHeight = 300, headSide = 90;
    append(m_upNode, bannerHeight);
    // The next two blocks have their origin at the top, not at the bottom. So append them with height 0, and move `m_cursorY` below them
    // afterwards.
    append(m_firstNode, 0, gap);
    append(m_playerNode, 0);
    // The cursor was at -300 after the banner and at -308 after the gap, where both blocks have
    // their origin. This moves it to -608, so the list becomes 608 high.
    m_cursorY -= lowerHeight;
    m_title1->setString(lang(texts::monsterRewards));
    m_totalText->setString(lang(texts::totalTroops, ""));
    m_loseText->setString(lang(texts::losses));
    m_woundedText->setString(lang(texts::wounded));
    m_surplusText->setString(lang(texts::survivors));
    PlayerHead::showIn(m_picNode1, headSide, data()->playerInfo.pic);
    if (Timelines* timelines = getAnimationManager()) timelines->runAnimationsForSequenceNamed("Loop");
}

void MonsterAttackPopUpView::showChest(Object*) { m_chest1->setVisible(!m_mail->rewardStatus); }

void MonsterAttackPopUpView::tapped(Touch* touch) {
    if (isTouchOnShown(m_chest1, touch)) return openChest();
    if (!isTouchOnShown(m_selfCoord, touch)) return;
    popups()->removeAllPopupView();
    scenes()->gotoSceneById(SCENE_ID_WORLD);
}

void MonsterAttackPopUpView::openChest() {
    // Hidden before the request goes out, not after the reply. On failure `showChest` brings it
    // back, provided that `rewardStatus` is still unset.
    m_chest1->setVisible(false);
    Outcome outcome(this);
    outcome.granted(&MonsterAttackPopUpView::showBurst).failed([this] { showChest(); });
    mailbox()->getMailReward(text::toInt(m_mail->uid), outcome);
}

void MonsterAttackPopUpView::showBurst() {
    constexpr int sparkKinds = 5;
    constexpr float burstTime = 0.4f;
    ParticleBatch* burst = ParticleController::createParticleBatch();
    if (!burst) return;
    for (int kind = 1; kind <= sparkKinds; ++kind) burst->addChild(ParticleController::createParticle("Capacity_" + CC_ITOA(kind)));
    m_particleNode->addChild(burst);
    // `removeParticle` empties the whole of `m_particleNode`, so keep nothing lasting in that
    // node.
    scheduleOnce(&MonsterAttackPopUpView::removeParticle, burstTime);
}

}
