#pragma once

#include "Classes/model/mail/MailDialogInfo.h"
#include "Classes/model/mail/MailInfo.h"
#include "Classes/net/Outcome.h"
#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

/// One message of a conversation in a speech bubble. Received invitations and applications have buttons to accept and refuse.
class MailDialogCell : public TableViewCell, public LayoutOwner {
public:
    /// If `message` is null, the cell stands for older messages that have not been loaded yet.
    static MailDialogCell* create(MailDialogInfo* message, MailInfo* conversation, int index);
    void setData(MailDialogInfo* message, MailInfo* conversation, int index);
    /// Sets the text of a cell without a message: how to load older messages or, if the list is pulled far enough, that they are loading.
    void showPull(bool isFarEnough);

    static bool isOwn(const MailDialogInfo& message);
    /// Returns the text that is currently shown: the original or its translation.
    static const std::string& shownText(const MailDialogInfo& message);
    /// Sets the label's text, wrapped if it is too wide for a bubble, and returns its size.
    static Size fitText(Label* label, const std::string& text);
    static float rowHeight(const MailDialogInfo& message, float textHeight);
    static bool checkSameLangBySystem(const std::string& language);

    /// Deletes the message, despite the function's name. Unused in the game.
    void onTranslateClick(Object* sender, ControlEvent event);
    void onAgreeClick(Object* sender, ControlEvent event);
    void onRefuseBtn(Object* sender, ControlEvent event);
    void joinSuccess();

private:
    /// The nodes that exist twice: for the player's messages and for the partner's.
    struct Side {
        CCSafeObject<Node> node, head, bubble, arrow, cardBubble, cardArrow;
        CCSafeObject<Label> text;
    };

    void bindLayout(LayoutBinder& layout) override;
    void showHead(Node* slot) const;
    void showBubble(const Side& side);
    void setAllianceInfo();
    void showSwitch(float y);
    void toggleTranslation();
    void openPartner() const;
    void showButtons() const;
    Outcome answering();

    Ref<MailDialogInfo> m_message;
    Ref<MailInfo> m_conversation;
    Side m_own, m_partner;
    CCSafeObject<Node> m_totalNode, m_timeNode, m_headBGSpr2, m_translateNode2, m_langNode2, m_allianceNode, m_allianceFlag, m_btnNode;
    CCSafeObject<CCLabelZD> m_loadLabel, m_timeText1, m_translateLabel2, m_allianPowerTTF, m_memberNumTTF;
    CCSafeObject<Label> m_allianNameTTF;
    CCSafeObject<Button> m_agreeBtn, m_refuseBtn;
};

}
