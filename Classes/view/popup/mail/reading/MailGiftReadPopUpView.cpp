/*
 * Stacks the sender, the letter and the gift on one page. The button's role follows from
 * hasReward(), which is read both when the page is filled and on each tap: it first claims the
 * gift and afterwards opens a letter to the sender.
 */
#include "Classes/view/popup/mail/reading/MailGiftReadPopUpView.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/mail/writing/MailGiftView.h"
#include "Classes/view/popup/mail/writing/MailWritePopUpView.h"

namespace game {

bool MailGiftReadPopUpView::init(MailInfo* mail) {
    if (!initPage(mail, "MailGiftReadView")) return false;
    for (Node* block : std::initializer_list<Node*>{m_senderNode, m_contentText, m_rewardNode}) block->removeFromParent();
    showOrFetch();
    return true;
}

void MailGiftReadPopUpView::bindLayout(LayoutBinder& layout) {
    ReportView::bindLayout(layout);
    BIND_MEMBERS(layout, m_nameText, m_titleText, m_contentText, m_senderNode, m_userHeadContainer, m_rewardNode, m_giftNode, m_rewardBtn,
                 m_rewardTitle, m_rewardDesc, m_nodeCount, m_numLabel);
    layout.selector("onRewardClick", this, &MailGiftReadPopUpView::onRewardClick);
}

void MailGiftReadPopUpView::addSections() {
    constexpr float leastTextHeight = 120;
    showSender();
    appendBlock(m_senderNode);
    m_contentText->setString(m_mail->showContent);
    // A short letter still takes up 120 units, so the gift below does not move up further.
    appendText(m_contentText, textLeft, leastTextHeight);
    showGift();
    appendBlock(m_rewardNode);
}

void MailGiftReadPopUpView::showSender() {
    constexpr float headSide = 92, lineWidth = 400;
    showCut(m_nameText, nameWithAlliance(m_mail->fromName, m_mail->alliance), lineWidth);
    showCut(m_titleText, m_mail->title, lineWidth);
    // An empty picture or "0" falls back to the player's own portrait.
    PlayerHead::showIn(m_userHeadContainer, headSide, m_mail->pic.empty() || m_mail->pic == "0" ? data()->playerInfo.pic : m_mail->pic);
}

void MailGiftReadPopUpView::showGift() {
    const std::vector<Reward> rewards = rewardsIn(m_mail->rewardId);
    // Only the first reward is shown. An empty list gives a default Reward, so the lines below
    // need no special case.
    const Reward gift = rewards.empty() ? Reward() : rewards[0];
    MailGiftView::addToolIcon(gift.id, m_giftNode, m_rewardTitle, m_rewardDesc);
    m_nodeCount->setVisible(gift.amount > 1);
    m_numLabel->setString(CC_CMDITOA(gift.amount));
    CCCommonUtils::setButtonTitle(m_rewardBtn, lang(m_mail->hasReward() ? texts::tapToClaim : texts::sayThankYou));
    if (m_mail->hasReward()) return;
    CCCommonUtils::setButtonSprite(m_rewardBtn, "Mail_btn05.png");
    // Works only after addToolIcon, which puts the pictures into m_giftNode. The grey marks a gift
    // that has been taken.
    for (Node* picture : m_giftNode->getChildren()) picture->setColor(takenGrey);
    m_rewardTitle->setColor(takenGrey);
    m_rewardDesc->setColor(takenGrey);
}

// A thank-you letter needs no request for the reward, so the two branches exclude each other.
void MailGiftReadPopUpView::onRewardClick(Object*, ControlEvent) {
    if (!m_mail->hasReward())
        popups()->addPopupInViewWithAnim(MailWritePopUpView::create(m_mail->fromName, "", "", m_mail->fromUid));
    else
        askForReward(Outcome(this).blocking(m_rewardBtn));
}

}
