#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/drafts.h"
#include "Classes/net/Outcome.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;
class InputFieldMultiLine;
class MailGiftCell;

/// Page for writing a new mail, with or without a gift.
class MailWritePopUpView : public PopupBaseView, public LayoutOwner {
public:
    static MailWritePopUpView* create(const std::string& toName = "", const std::string& = "", const std::string& allianceId = "",
                                      const std::string& targetUid = "");
    /// `giftItem` is the item that is used up by sending a gift. `initialItem` is the gift, if it is already chosen; in the game, it never
    /// is.
    static MailWritePopUpView* createWithGift(const std::string& toName, int initialItem, int giftItem);
    void onEnter() override;
    void onExit() override;

    void onSendClick(Object* sender, ControlEvent event);
    InputFieldMultiLine* getNameField() const { return m_nameField; }
    InputFieldMultiLine* getContentField() const { return m_contentField; }

private:
    bool initPage(const std::string& toName, float nameWidth, int longestName);
    bool initPlain(const std::string& toName);
    virtual bool initWithGift(const std::string& toName, int initialItem, int giftItem);
    void bindLayout(LayoutBinder& layout) override;

    bool isComplete() const;
    void enableSending(bool enabled);
    void updateBtnStatus(Object* = nullptr);
    void sendLetter();
    /// Returns the outcome for sending the letter that is now in the input fields.
    Outcome outcomeOfSending(const std::string& receiver);
    struct Letter {
        std::string to, words;
    };
    static Letter kept(const std::string& draft);
    static void keep(const std::string& draft, const Letter& letter);
    Letter typed() const;
    /// Whether the input field still begins with the text that was sent last.
    bool holdsSent() const;
    /// Returns what the player has typed since the last letter was sent, without the text of that letter.
    Letter typedSince() const;
    /// Whether a letter is being sent, so that its text is no draft.
    bool isUnderWay() const { return m_isSending || m_openRequests; }
    void keepDraft(Object* = nullptr);
    void showDraft(Object* = nullptr);
    void restoreDraft(const drafts::Unanswered& sent) const;
    void closeIfArrived(Object* page);
    /// Returns how many of the chosen gifts the player can send.
    int giftsLeft() const;
    void confirmGift();
    void onSendGift();
    void onSent();
    void onCloseClick(Object* sender, ControlEvent event);

    void onInvitePlayer(Object* sender, ControlEvent event);
    void onChooseName(Object* sender, ControlEvent event);
    void showChooseView();
    void onChoosePlayer(Object* choice);
    void onRefreshName(Object* = nullptr);

    std::string m_allianceId, m_targetUid, m_chosenUids, m_draft;
    /// `m_given` is the initial contents of the input fields, `m_sent` the letter that was sent last.
    Letter m_given, m_sent;
    int m_giftItem = 0, m_chosenCount = 0;
    /// The number of sent letters without a reply. `m_isSending` becomes false after a minute, so that the player can try again.
    int m_openRequests = 0;
    bool m_isSending = false, m_wasLeft = false;
    CCSafeObject<InputFieldMultiLine> m_nameField, m_contentField;
    CCSafeObject<MailGiftCell> m_giftCell;
    CCSafeObject<Button> m_sendBtn, m_inviteBtn;
    CCSafeObject<CCLabelZD> m_nameText, m_contentText;
    CCSafeObject<Node> m_nameContainer, m_contentContainer, m_searchNode, m_listNode, m_downNode, m_bg, m_sprMailIcon;
};

}
