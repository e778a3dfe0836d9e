#pragma once

#include "Classes/model/mail/MailInfo.h"
#include "Classes/net/Outcome.h"
#include "Classes/view/guiExt/LayoutPopup.h"
#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

/// Base class of full-screen reports with the layout "ReportFrame": a list, which is filled once the mail's contents have been fetched, and
/// buttons below it.
class ReportView : public LayoutPopup, public TouchDelegate {
public:
    void onEnter() override;
    void onExit() override;
    /// Fills the list, unless it is already filled or the contents have not been fetched yet.
    void refreshView(Object* = nullptr);
    ScrollView* getScrollView() const { return m_scrollView; }

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;

protected:
    bool initPage(MailInfo* mail, const std::string& layoutName);
    /// Call this at the end of `init`: shows the mail's contents, or requests them first.
    void showOrFetch();
    /// Returns the outcome for the request that fetches the mail's contents.
    virtual Outcome fetching() { return Outcome(this).spinnerOver(m_listContainer); }
    void bindLayout(LayoutBinder& layout) override;
    virtual void addSections() = 0;
    virtual std::string title() const { return m_mail->fromName; }
    /// Called after a tap on the list that was not a drag.
    virtual void tapped(Touch*) {}
    /// Appends a block of this height to the list. The block's origin has to be its lower left corner.
    void append(Node* block, float height, float gap = 0);
    /// Hides all buttons. Unused in the game.
    void hideButtons();
    void hideSaveButtons();
    /// Fills the list again, and keeps its scroll position.
    void refill();
    /// Whether the mail may be deleted. If not, shows the reason in a hint.
    virtual bool mayDelete() const;

    Ref<MailInfo> m_mail;
    const Ref<Node> m_contentNode = Node::create();
    /// The y coordinate below which the next block is appended. The top of the list is at 0.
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
