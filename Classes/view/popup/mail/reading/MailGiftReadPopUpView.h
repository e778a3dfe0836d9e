#pragma once

#include "Classes/Ext/texts.h"
#include "Classes/view/popup/mail/reading/RewardMailView.h"

namespace game {

/// Page for a received gift: the letter, the item, and a button that first collects the item and then opens a letter of thanks.
class MailGiftReadPopUpView : public RewardMailView {
public:
    static MailGiftReadPopUpView* create(MailInfo* mail) { return initialised(new MailGiftReadPopUpView, mail); }
    bool init(MailInfo* mail);

private:
    void bindLayout(LayoutBinder& layout) override;
    std::string title() const override { return lang(texts::mailTitle); }
    void addSections() override;
    void showSender();
    void showGift();
    void onRewardClick(Object* sender, ControlEvent event);

    CCSafeObject<Label> m_nameText, m_titleText, m_contentText;
    CCSafeObject<CCLabelZD> m_rewardTitle, m_rewardDesc, m_numLabel;
    CCSafeObject<Node> m_senderNode, m_userHeadContainer, m_rewardNode, m_giftNode, m_nodeCount;
    CCSafeObject<Button> m_rewardBtn;
};

}
