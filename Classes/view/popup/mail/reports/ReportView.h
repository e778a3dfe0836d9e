#pragma once

#include "Classes/model/mail/MailInfo.h"
#include "Classes/net/Outcome.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

/// A full-screen report on the layout "ReportFrame": a list that is filled once the mail's contents are here, and the buttons below it.
class ReportView : public PopupBaseView, public LayoutOwner, public TouchDelegate {
public:
    void onEnter() override;
    void onExit() override;
    /// Fills the list, unless that is done or the contents have not come yet.
    void refreshView(Object* = nullptr);
    ScrollView* getScrollView() const { return m_scrollView; }

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;

protected:
    bool initPage(MailInfo* mail, const std::string& layoutName);
    /// The end of `init`: shows the contents or asks for them.
    void showOrFetch();
    /// What waits for the contents.
    virtual Outcome fetching() { return Outcome(this).wheelOver(m_listContainer); }
    void bindLayout(LayoutBinder& layout) override;
    virtual void addSections() = 0;
    virtual std::string title() const { return m_mail->fromName; }
    /// A steady tap into the list.
    virtual void tapped(Touch*) {}
    /// Puts a block of this height, placed by its lower left corner, below those that are there.
    void append(Node* block, float height, float gap = 0);
    /// A report from a link in chat is not the player's own to save, delete or share.
    void hideButtons();
    void hideSaveButtons();
    /// Empties the list and fills it again, where it was scrolled to.
    void refill();
    /// False, and the player is told why, while the mail has to stay.
    virtual bool mayDelete() const;

    Ref<MailInfo> m_mail;
    const Ref<Node> m_contentNode = Node::create();
    /// The lower end of the list, counted from its top.
    float m_cursorY = 0;
    CCSafeObject<Node> m_listContainer;
    CCSafeObject<Button> m_shareBtn;

private:
    void showSaved(Object* = nullptr);
    void onAddSaveClick(Object* sender, ControlEvent event);
    void onDeleteClick(Object* sender, ControlEvent event);
    void onOkDeleteMail();

    bool m_isFilled = false;
    CCSafeObject<ScrollView> m_scrollView;
    CCSafeObject<Node> m_buildBG, m_bg, m_downNode;
    CCSafeObject<CCLabelZD> m_timeText;
    CCSafeObject<Button> m_addSaveBtn, m_unSaveBtn, m_deleteBtn;
};

}
