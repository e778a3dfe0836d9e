#pragma once

#include "Classes/view/popup/mail/reading/RewardMailView.h"

namespace game {

/// Page for mails that have no page of their own: sender, text, reward and buttons. The player can also answer invitations and applications
/// on this page.
class MailReadPopUpView : public TextMailView {
public:
    static MailReadPopUpView* create(MailInfo* mail) { return initialised(new MailReadPopUpView, mail); }
    bool init(MailInfo* mail);

    void onJoinAllianceBtnClick(Object* sender, ControlEvent event);
    void onRefuseAllianceBtnClick(Object* sender, ControlEvent event);

private:
    void bindLayout(LayoutBinder& layout) override;
    std::string title() const override;
    void showSender();
    void addBody() override;
    void addBlocks() override;
    std::vector<Button*> createButtons() override;
    bool isAllianceMail() const;
    /// Whether the mail is from a player whom the page offers to answer and to block.
    bool isFromPlayer() const;
    Outcome answering();

    void onBlockClick(Object* sender, ControlEvent event);
    void blockAction();
    void onReplyClick(Object* sender, ControlEvent event);
    void onFbLikeClick(Object* sender, ControlEvent event);

    CCSafeObject<Label> m_nameText, m_titleText;
    CCSafeObject<Node> m_senderNode, m_userHeadContainer, m_guideNode;
};

}
