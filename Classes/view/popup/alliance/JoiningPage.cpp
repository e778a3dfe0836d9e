/*
 * Runs the buttons of a page about one alliance: joining, applying, withdrawing, and opening the
 * mail, the members or the board. A change of membership goes to the server first, and only a
 * granted answer updates the page. The handlers of the answer then read the new state from the
 * player's data and the alliance manager, and `chooseButton` picks the visible button again. A
 * subclass must set `m_alliance` before these methods run.
 */
#include "Classes/view/popup/alliance/JoiningPage.h"

#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/world/EnemyInfoController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/popup/alliance/allianceScreens.h"

namespace game {

void JoiningPage::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_joinAlliance, m_applyBtn, m_rovkeBtn, m_btnMail, m_btnMember, m_btnComment);
    layout.selector("joinAlliacne", this, &JoiningPage::joinAlliacne);
    layout.selector("applyAlliacne", this, &JoiningPage::applyAlliacne);
    layout.selector("revokeAlliacne", this, &JoiningPage::revokeAlliacne);
    layout.selector("onMailClick", this, &JoiningPage::onMailClick);
    layout.selector("onMemberClick", this, &JoiningPage::onMemberClick);
    layout.selector("onCommentClick", this, &JoiningPage::onCommentClick);
}

/// Updates the buttons to join and apply: an application may have succeeded although its answer was lost.
void JoiningPage::askServer() { request::allianceState(Outcome(this).granted(&JoiningPage::chooseButton)); }

// A server id of -1 counts as the player's own kingdom, so such an alliance can be joined and its
// members can be listed.
bool JoiningPage::isOfOwnKingdom() const { return m_alliance->serverId == -1 || m_alliance->serverId == data()->playerInfo.serverId; }

// Shows at most one of the three buttons. After an application, only withdrawing is offered;
// otherwise `recruit` decides, with 1 for joining and any other value for applying. For example,
// an open alliance shows none of them while `isInSelfServer` is false.
void JoiningPage::chooseButton() {
    const PlayerInfo& player = data()->playerInfo;
    const bool mayAsk = !player.isInAlliance() && isOfOwnKingdom();
    const bool hasApplied = alliances()->isApplied(m_alliance->uid), isOpen = m_alliance->recruit == 1;
    m_rovkeBtn->setVisible(mayAsk && hasApplied);
    m_joinAlliance->setVisible(mayAsk && !hasApplied && isOpen && player.isInSelfServer());
    m_applyBtn->setVisible(mayAsk && !hasApplied && !isOpen);
}

// Joining the alliance

bool JoiningPage::mayJoin() {
    if (!watchtower()->ifBeingAttack()) return true;
    flyHintById(texts::cannotJoinUnderAttack);
    return false;
}

// Sends the same request as the button to apply. Only this path checks for an attack first.
void JoiningPage::joinAlliacne(Object* sender, ControlEvent event) {
    if (mayJoin()) applyAlliacne(sender, event);
}

/// The server decides whether the player joins or applies.
void JoiningPage::applyAlliacne(Object*, ControlEvent) {
    request::joinAlliance(m_alliance->uid, Outcome(this).disabling(m_joinAlliance).disabling(m_applyBtn).granted(&JoiningPage::onAnswered));
}

void JoiningPage::revokeAlliacne(Object*, ControlEvent) {
    request::withdrawApplication(m_alliance->uid, Outcome(this).disabling(m_rovkeBtn).granted(&JoiningPage::onApplicationChanged));
}

// The answer can mean membership or a mere application, so the buttons are updated in both cases,
// and the player's data tells whether to go on to the alliance.
void JoiningPage::onAnswered() {
    onApplicationChanged();
    // Open the alliance only if the player is still on this page.
    if (data()->playerInfo.isInAlliance() && popups()->isOnTop(this)) openOwnAlliance();
}

// Also runs after a withdrawal. It copies the manager's state into this page's alliance before the
// buttons are chosen, and marks the browser's list as out of date.
void JoiningPage::onApplicationChanged() {
    m_alliance->applied = alliances()->isApplied(m_alliance->uid);
    alliances()->browserNeedsReload = true;
    chooseButton();
    post(targetsMoved);
}

// Buttons for the leader's mail, the members and the message board

void JoiningPage::onMailClick(Object*, ControlEvent) { mailbox()->openConversationWith(m_alliance->leaderName, m_alliance->leaderUid); }

void JoiningPage::onMemberClick(Object*, ControlEvent) {
    if (isOfOwnKingdom()) allianceScreens::openMembers(m_alliance->uid);
}

void JoiningPage::onCommentClick(Object*, ControlEvent) { allianceScreens::openBoard(*m_alliance, this, m_btnComment); }

}
