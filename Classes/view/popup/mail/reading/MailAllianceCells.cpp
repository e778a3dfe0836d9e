/*
 * Builds the cells for alliance invitations, applications, expulsions and calls to move a city.
 * Each init loads the layout first, then stores the mail and fills the labels from it. Answering
 * an alliance mail or refusing a move sets a mark in the MailInfo (deal or teleportDeal) before
 * the request is sent, and a failed request clears it again. The state thus lives in the mail and
 * not in the cell, which may be closed before the reply arrives.
 */
#include "Classes/view/popup/mail/reading/MailAllianceCells.h"

#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/pictureNames.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/popup/alliance/AllianceInfoPopupView.h"
#include "Classes/view/popup/alliance/CheckAllianceInfoView.h"
#include "Classes/view/popup/alliance/JoinAllianceView.h"
#include "Classes/view/popup/alliance/JoiningPage.h"
#include "Classes/view/popup/lord/GeneralsPopupView.h"
#include "Classes/view/popup/mail/reading/mailParts.h"

namespace game {

namespace {
constexpr float lineWidth = 330;

}

bool MailAllianceCard::initCard(MailInfo* mail, const std::string& layoutName) {
    if (!mail || !load(layoutName)) return false;
    m_mail = mail;
    // The text has to be set before the height is measured below, because the label's content size
    // depends on it.
    m_allianceDesText->setString(mail->showContent);
    // The text is the uppermost part of the cell, so its upper edge determines the cell's height.
    setHeight(this, m_allianceDesText->getPositionY() + m_allianceDesText->getContentSize().height);
    return true;
}

void MailAllianceCard::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_alliancenameText, m_allianceLeaderText, m_allianceDesText, m_powerText, m_allianceNumText, m_langText,
                 m_flagNode, m_inviteNode);
}

void MailAllianceCard::showAlliance() {
    const MailInfo& mail = *m_mail;
    // Without an alliance name the whole block is hidden. The labels below are filled all the
    // same.
    m_inviteNode->setVisible(!mail.allianceName.empty());
    showCut(m_alliancenameText, mail.allianceName, lineWidth);
    showCut(m_allianceLeaderText, mail.leaderName, lineWidth);
    m_allianceNumText->setString(CC_ITOA(mail.curMember) + "/" + CC_ITOA(mail.maxMember));
    m_powerText->setString(CC_CMDITOA(mail.fightPower));
    m_langText->setString(lang(mail.allianceLang.empty() ? texts::allLanguages : mail.allianceLang));
    // The flag is scaled to the height of its node and centred in it: in a node of 80 x 60 it is
    // placed at (40, 30).
    const Size room = m_flagNode->getContentSize();
    Sprite* flag = addPicture(m_flagNode, mail.iconAlliance.empty() ? "Allance_flay.png" : mail.iconAlliance + ".png", room.height);
    flag->setPosition(room.width / 2, room.height / 2);
    TapArea::addTo(
        m_flagNode, [this] { openAlliance(); }, steadyFinger, 1, false);
}

// Runs on each tap, so opensAlliance() is judged by the player's state at that moment and not when
// the cell was built. The test against end() has to come first, since the other branches read the
// entry found. The player's own alliance gets its own page, but only if it is among the listed
// ones.
void MailAllianceCard::openAlliance() const {
    if (!opensAlliance()) return;
    const auto& known = alliances()->listedAlliances;
    const auto alliance = known.find(m_mail->allianceId);
    if (alliance == known.end())
        popups()->openPage(JoinAllianceView::create(11));
    else if (alliance->first == data()->playerInfo.getAllianceId())
        popups()->openPage(AllianceInfoPopupView::create(data()->playerInfo.allianceInfo));
    else
        popups()->openPage(CheckAllianceInfoView::create(alliance->second));
}

bool MailAllianceKickCell::init(MailInfo* mail) {
    if (!initCard(mail, "MailAllianceKick")) return false;
    showAlliance();
    return true;
}

bool MailAllianceInviteCell::init(MailInfo* mail) {
    if (!initCard(mail, "MailAllianceInvite")) return false;
    setData();
    return true;
}

// The base class binds the labels that initCard and showAlliance fill, so its call must stay.
void MailAllianceInviteCell::bindLayout(LayoutBinder& layout) {
    MailAllianceCard::bindLayout(layout);
    BIND_MEMBERS(layout, m_joinAllianceBtn, m_refuseAllianceBtn, m_applyNode, m_headIcon, m_bg, m_powerTxt, m_powerValue, m_playerNameTxt);
    layout.selector("onJoinAllianceBtnClick", this, &MailAllianceInviteCell::onJoinAllianceBtnClick);
    layout.selector("onRefuseAllianceBtnClick", this, &MailAllianceInviteCell::onRefuseAllianceBtnClick);
}

// Only invitations are affected: for an application, setData calls showApplicant instead of
// showAlliance, and the flag gets no tap area.
bool MailAllianceInviteCell::opensAlliance() const { return !data()->playerInfo.isInAlliance(); }

void MailAllianceInviteCell::setData() {
    constexpr int lowestToDecide = 4;
    const PlayerInfo& player = data()->playerInfo;
    if (isInvitation())
        showAlliance();
    else
        showApplicant();
    CCCommonUtils::setButtonTitle(m_refuseAllianceBtn, lang(isInvitation() ? texts::declineInvitation : texts::declineRequest));
    CCCommonUtils::setButtonTitle(m_joinAllianceBtn, lang(isInvitation() ? texts::joinByInvitation : texts::acceptRequest));
    // The invited player may always answer, but an application needs rank 4 or higher: a member of
    // rank 3 sees no buttons. isInAlliance() is tested before allianceInfo is read. Once deal is
    // set, the buttons are hidden for everybody.
    const bool mayAnswer = isInvitation() || (player.isInAlliance() && player.allianceInfo->rank >= lowestToDecide);
    for (Button* button : {m_joinAllianceBtn, m_refuseAllianceBtn}) button->setVisible(m_mail->deal == 0 && mayAnswer);
}

void MailAllianceInviteCell::showApplicant() {
    constexpr float headSide = 150;
    m_applyNode->setVisible(!m_mail->applicantName.empty());
    m_powerTxt->setString(lang(texts::power));
    m_powerValue->setString(CC_CMDITOA(m_mail->applicantPower));
    // Wire messages do not contain the applicant's power.
    for (Node* label : {m_powerTxt.get(), m_powerValue.get()}) label->setVisible(m_mail->applicantPower > 0);
    showCut(m_playerNameTxt, m_mail->applicantName, lineWidth);
    addPicture(m_headIcon, portraitOrFirst(m_mail->applicantPic) + "_middle.png", headSide);
    // Without an id there is no player to open, so the background gets no tap area. The lambda
    // copies the id and therefore needs neither the cell nor the mail later.
    if (!m_mail->applicantId.empty())
        TapArea::addTo(
            m_bg, [id = m_mail->applicantId] { GeneralsPopupView::create(id); }, steadyFinger, 1, false);
}

// The checks come before answering(), because that call sets deal; a player who is turned away can
// still answer the mail later. An accepted invitation returns without closing the page, as
// joinSuccess runs when the request is granted. An accepted application closes the page at once,
// without waiting for the reply.
void MailAllianceInviteCell::onJoinAllianceBtnClick(Object*, ControlEvent) {
    if (isInvitation() && data()->playerInfo.isInAlliance()) return flyHintById(texts::alreadyInAnAlliance);
    if (isInvitation() && !JoiningPage::mayJoin()) return;
    if (isInvitation()) return request::acceptInvitation(m_mail->uid, "", answering().granted(&MailAllianceInviteCell::joinSuccess));
    request::acceptApplicant(m_mail->applicantId, m_mail->uid, "", answering());
    popups()->goBackPopupView();
}

void MailAllianceInviteCell::onRefuseAllianceBtnClick(Object*, ControlEvent) {
    // answering() disables only the join button, so this test stops a refusal while an acceptance
    // is still under way. After a failed request deal is 0 again and the player can retry.
    if (m_mail->deal != 0) return;
    if (isInvitation())
        request::refuseInvitation(m_mail->uid, "", answering());
    else
        request::refuseApplicant(m_mail->applicantId, m_mail->uid, "", answering());
    popups()->goBackPopupView();
}

/// Marks the mail as answered, and returns the outcome for the request to accept or refuse. If the request fails, the mark is removed.
Outcome MailAllianceInviteCell::answering() {
    m_mail->deal = 1;
    // The handler captures the mail instead of the cell, because a refusal closes the page right
    // after sending.
    return Outcome(this).disabling(m_joinAllianceBtn).failed([mail = m_mail] { mail->deal = 0; });
}

void MailAllianceInviteCell::joinSuccess() {
    // The player may have left the page before the reply came. In that case nothing is opened.
    if (isRunning()) enterInvitingAlliance();
}

bool MailInviteTeleCell::init(MailInfo* mail) {
    if (!mail || !load("MailInviteTeleport")) return false;
    m_mail = mail;
    setData();
    return true;
}

// The cell listens only between onEnter and onExit, so a nearest point reported while it is off
// the stage is not handled here.
void MailInviteTeleCell::onEnter() {
    ReportCell::onEnter();
    news()->addObserver(this, &MailInviteTeleCell::afterGetNearestPoint, "msg.get.nearest.point.end");
}

void MailInviteTeleCell::onExit() {
    news()->removeAllObservers(this);
    ReportCell::onExit();
}

void MailInviteTeleCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_refuseBtn, m_acceptBtn, m_desText);
    layout.selector("onAcceptBtnClick", this, &MailInviteTeleCell::onAcceptBtnClick);
    layout.selector("onRefuseBtnClick", this, &MailInviteTeleCell::onRefuseBtnClick);
}

void MailInviteTeleCell::setData() {
    // inviteMessage is a text id that takes the inviter's name. If it is empty, the mail's ready
    // text is shown. The height in the next line is measured from whichever text was set.
    m_desText->setString(m_mail->inviteMessage.empty() ? m_mail->showContent : lang(m_mail->inviteMessage, m_mail->inviterName));
    setHeight(this, m_desText->getPositionY() + m_desText->getContentSize().height);
    CCCommonUtils::setButtonTitle(m_refuseBtn, lang(texts::declineInvitation));
    CCCommonUtils::setButtonTitle(m_acceptBtn, lang(texts::goToInviter));
    // Unlike the buttons of an alliance invitation, these stay visible and are only disabled. Both
    // need an unanswered mail and a target above 0, so a targetPoint of 0 blocks the refusal as
    // well.
    for (Button* button : {m_refuseBtn, m_acceptBtn}) button->setEnabled(m_mail->teleportDeal == 0 && m_mail->targetPoint > 0);
}

void MailInviteTeleCell::onAcceptBtnClick(Object*, ControlEvent) { followMoveInvitation(m_mail->uid, m_mail->targetPoint); }

void MailInviteTeleCell::onRefuseBtnClick(Object*, ControlEvent) {
    Outcome outcome(this);
    outcome.granted([] { flyHintById(texts::invitationDeclined); }).failed([mail = m_mail] { mail->teleportDeal = 0; });
    // Set before sending, so that the mail counts as answered while the request runs. The page
    // closes without waiting, which is why the result is reported by a floating hint.
    m_mail->teleportDeal = 1;
    request::refuseToMove(m_mail->uid, m_mail->fromUid, m_mail->targetPoint, outcome);
    popups()->goBackPopupView();
}

void MailInviteTeleCell::afterGetNearestPoint(Object* object) {
    // A missing "params" is replaced by an empty dictionary, which has neither an error code nor a
    // point; the code then falls back to the mail's own targetPoint.
    const Dictionary *answer = CCCommonUtils::castDict(object), *params = orEmpty(answer->dictForKey("params"));
    // The notification reaches every listening cell, so answers that belong to another mail are
    // ignored.
    if (answer->stringForKey("mailUid") != m_mail->uid) return;
    if (const std::string error = params->stringForKey("errorCode"); !error.empty()) return CCCommonUtils::flyText(lang(error));
    followMoveInvitation(m_mail->uid, params->has("point") ? params->intForKey("point") : m_mail->targetPoint, false);
}

}
