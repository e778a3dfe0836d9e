/*
 * Puts together the page for ordinary mails by filling in the steps that TextMailView runs in
 * order: the body, then the reward, then a cell for special types, then the buttons. The mail's
 * type decides almost everything, such as whose face is shown, whether the text is added here or
 * by a cell, and which buttons appear. Invitations and applications are normally answered through
 * MailAllianceInviteCell, which records the answer in the same MailInfo.
 */
#include "Classes/view/popup/mail/reading/MailReadPopUpView.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/shell/FBUtilies.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/chat/ChatShieldInfo.h"
#include "Classes/net/request/alliance.h"
#include "Classes/net/request/chat.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/guiExt/shortened.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/RankWatch.h"
#include "Classes/view/popup/chat/QuestionReview.h"
#include "Classes/view/popup/mail/reading/MailAllianceCells.h"

namespace game {

namespace {
constexpr float headSide = 92, lineWidth = 450;

void goBack() { popups()->goBackPopupView(); }
}

bool MailReadPopUpView::init(MailInfo* mail) {
    if (!initPage(mail, "MailReadView")) return false;
    // Both nodes are detached first, because addBody puts back just one of them, depending on the
    // type.
    m_senderNode->removeFromParent();
    m_guideNode->removeFromParent();
    if (mail->type == MailInfo::Letter || mail->type == MailInfo::AllianceConversation) hideSaveButtons();
    showOrFetch();
    // Only officers may answer an application, so update the page when the player's rank changes.
    if (mail->type == MailInfo::AllianceApplication) RankWatch::addTo(this, [this] { refill(); });
    return true;
}

void MailReadPopUpView::bindLayout(LayoutBinder& layout) {
    ReportView::bindLayout(layout);
    BIND_MEMBERS(layout, m_nameText, m_titleText, m_senderNode, m_userHeadContainer, m_guideNode);
}

// Relies on the order of the enumerators in MailInfo: a type inserted between these two counts as
// alliance mail, with effects on the title, the face and the text.
bool MailReadPopUpView::isAllianceMail() const {
    return m_mail->type >= MailInfo::AllianceApplication && m_mail->type <= MailInfo::AllianceInvitation;
}

bool MailReadPopUpView::isFromPlayer() const {
    return m_mail->type == MailInfo::AllianceLetter || m_mail->type == MailInfo::AllianceInvitation;
}

std::string MailReadPopUpView::title() const { return shortened(isAllianceMail() ? m_mail->title : m_mail->fromName, 28); }

// Showing the mail

void MailReadPopUpView::showSender() {
    const MailInfo& mail = *m_mail;
    const PlayerInfo& player = data()->playerInfo;
    showCut(m_nameText,
            nameWithAlliance(mail.fromName, mail.alliance) + (mail.type == MailInfo::AllianceLetter ? lang(texts::toAllPrefix) : ""),
            lineWidth);
    // Mails without a face of their own get the guide's picture. For the others, an empty picture
    // or "0" means the player's own portrait. Applications are the exception: they go to the last
    // branch even without a picture, so that the applicant is not shown with the reader's face.
    const bool hasFace = isAllianceMail() || mail.isPrivateLetter() || mail.type == MailInfo::AllianceConversation;
    if (!hasFace)
        PlayerHead::showIn(m_userHeadContainer, headSide, "guidePlayerIcon.png");
    else if ((mail.pic.empty() || mail.pic == "0") && mail.type != MailInfo::AllianceApplication)
        PlayerHead::showIn(m_userHeadContainer, headSide, player.pic, player.uid, player.picVer);
    else
        PlayerHead::showIn(m_userHeadContainer, headSide, mail.pic, mail.fromUid, mail.picVer);
    appendBlock(m_senderNode);
}

void MailReadPopUpView::addBody() {
    constexpr float besideGuide = 245, guideTextWidth = 350, titleWidth = 400;
    showCut(m_titleText, m_mail->type == MailInfo::TeleportInvitation ? "" : m_mail->title, titleWidth);
    if (m_mail->type == MailInfo::Announcement || m_mail->type == MailInfo::Underground) {
        // The guide is placed one gap below the top and does not move m_cursorY. appendText makes
        // up for this by taking the guide's height as the least height, so that later blocks start
        // below the picture even if the text is short.
        m_guideNode->setPositionY(-m_guideNode->getContentSize().height - blockGap);
        m_contentNode->addChild(m_guideNode);
        return appendText(createText(guideTextWidth), besideGuide, m_guideNode->getContentSize().height);
    }
    showSender();
    // The cells for invitations, applications and expulsions set showContent themselves, so adding
    // it here would show it twice.
    if (!isAllianceMail()) appendText(createText(textWidth));
}

void MailReadPopUpView::addBlocks() {
    constexpr float gap = 20;
    // Types that are not listed get no extra block.
    switch (m_mail->type) {
        case MailInfo::AllianceApplication:
        case MailInfo::AllianceInvitation: return appendBlock(MailAllianceInviteCell::create(m_mail), gap);
        case MailInfo::TeleportInvitation: return appendBlock(MailInviteTeleCell::create(m_mail), gap);
        case MailInfo::AllianceKickOut: return appendBlock(MailAllianceKickCell::create(m_mail), gap);
    }
}

// The order here is the order on the page: block, collect, like, reply. With all four, the first
// three share a row and the reply button stands alone in the next one. setAllBtnPosition swaps
// them if there are exactly two.
std::vector<Button*> MailReadPopUpView::createButtons() {
    std::vector<Button*> buttons = TextMailView::createButtons();
    if (isFromPlayer()) {
        const bool isBlocked = data()->chatShieldInfo.isShield(m_mail->fromUid);
        Button* block = createButton("Mail_btn04.png", isBlocked ? texts::blockedPlayers : texts::blockPlayer,
                                     static_cast<ControlMethod>(&MailReadPopUpView::onBlockClick));
        // A player who is already blocked keeps the button, but with another title and without
        // effect.
        block->setEnabled(!isBlocked);
        buttons.insert(buttons.begin(), block);
    }
    if (m_mail->like == 1) {
        Button* like = createButton("Mail_btn03.png", texts::likeOnFacebook, static_cast<ControlMethod>(&MailReadPopUpView::onFbLikeClick));
        like->setTitleAnchor({0.12f, 0.5f});
        Sprite* icon = addPicture(like, "quest_facebook_icon1.png");
        icon->setPosition(33, 33.5f);
        icon->setScale(0.78f);
        buttons.push_back(like);
    }
    if (isFromPlayer() || (m_mail->type == MailInfo::Studio && m_mail->reply == 1))
        buttons.push_back(createButton("Mail_btn05.png", texts::reply, static_cast<ControlMethod>(&MailReadPopUpView::onReplyClick)));
    return buttons;
}

// Handlers of the buttons

void MailReadPopUpView::onBlockClick(Object*, ControlEvent) {
    // Nothing is sent yet; blockAction is handed to the dialog as its callback.
    YesNoDialog::show(lang(texts::askToBlockPlayer, m_mail->fromName), Callback::create(this, &MailReadPopUpView::blockAction));
}

// Does not wait for the request: the mail list is told to update and the page closes immediately.
void MailReadPopUpView::blockAction() {
    request::blockInChat(m_mail->fromUid);
    post("mailListChange");
    goBack();
}

void MailReadPopUpView::onReplyClick(Object*, ControlEvent) {
    if (isFromPlayer()) return mailbox()->openConversationWith(m_mail->fromName, m_mail->fromUid);
    // Replies to the studio are written on the page for questions to the game masters.
    popups()->openPage(QuestionReview::create());
}

void MailReadPopUpView::onFbLikeClick(Object*, ControlEvent) {
    // Set before the call that leads out of the game, as onShareBtnClick does too.
    data()->isInOuterActivity = true;
    FBUtilies::fbLike();
}

void MailReadPopUpView::onJoinAllianceBtnClick(Object*, ControlEvent) {
    if (data()->playerInfo.isInAlliance()) return flyHintById(texts::declineInvitation);
    request::acceptInvitation(m_mail->uid, "", answering());
    goBack();
}

void MailReadPopUpView::onRefuseAllianceBtnClick(Object*, ControlEvent) {
    request::refuseInvitation(m_mail->uid, "", answering());
    goBack();
}

/// Marks the mail as answered, and returns the outcome for the request. Unused in the game.
Outcome MailReadPopUpView::answering() {
    m_mail->deal = 1;
    // Holds the mail and not the page, since both callers close the page right after sending.
    return Outcome(this).failed([mail = m_mail] { mail->deal = 0; });
}

}
