/*
 * Runs the frame that report pages share: a scrolling list and the buttons to save and delete the
 * mail. `initPage` prepares the frame, and the subclass ends its `init` with `showOrFetch`, which
 * fills the list at once or requests the contents. When the "mailContentRead" notice arrives,
 * `refreshView` calls the subclass's `addSections`, whose blocks go downwards from `m_cursorY`.
 * The final cursor position gives the height of the list.
 */
#include "Classes/view/popup/mail/reports/ReportView.h"

#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/view/guiExt/holdSheets.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/mail/mailButtons.h"

namespace game {

bool ReportView::initPage(MailInfo* mail, const std::string& layoutName) {
    if (!mail || !initWithLayout(layoutName)) return false;
    m_mail = mail;
    holdSheets(this, {205, 207, 503});
    // Has to come before `addScrollView`, which builds the scroll view from the stretched
    // container.
    stretchToWindow({m_buildBG, m_bg, m_listContainer}, {m_downNode});
    m_scrollView = addScrollView(m_listContainer);
    m_scrollView->addChild(m_contentNode);
    m_timeText->setString(CCCommonUtils::timeStampToDate(mail->createTime));
    showSaved();
    return true;
}

void ReportView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_buildBG, m_bg, m_downNode, m_listContainer, m_timeText, m_addSaveBtn, m_unSaveBtn, m_deleteBtn, m_shareBtn);
    layout.selector("onAddSaveClick", this, &ReportView::onAddSaveClick);
    layout.selector("onDeleteClick", this, &ReportView::onDeleteClick);
}

void ReportView::onEnter() {
    PopupBaseView::onEnter();
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 1, false);
    news()->addObserver(this, &ReportView::refreshView, "mailContentRead");
    news()->addObserver(this, &ReportView::showSaved, "mailsaveListChange");
    // Catches contents that arrived after `init` but before the observer above was registered.
    refreshView();
    setTitleName(title());
}

void ReportView::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    PopupBaseView::onExit();
}

// Filling the list

void ReportView::showOrFetch() {
    showFromTop(m_scrollView, m_contentNode, -m_cursorY);
    refreshView();
    if (!m_isFilled) mailbox()->readMailFromServer(m_mail->uid, CC_ITOA(m_mail->type), fetching());
}

void ReportView::refreshView(Object*) {
    const bool hasContents = m_mail->contentFetched || m_mail->battleParsed || m_mail->fromChat;
    if (m_isFilled || !hasContents) return;
    // Set before filling, so that a further notice cannot append the same blocks again.
    m_isFilled = true;
    addSections();
    showFromTop(m_scrollView, m_contentNode, -m_cursorY);
    // During `init` the page is not running yet; `onEnter` sets the title then.
    if (isRunning()) setTitleName(title());
}

void ReportView::refill() {
    // The distance scrolled down from the top. With a view of 600 and a list of 1000, the top is
    // at offset -400, so an offset of -250 gives 150. If the new list is 1200 high, its top is at
    // -600 and the offset becomes -450. The limits below stop at the end of a list that has become
    // shorter, and keep a list smaller than the view at its top.
    const float scrolled = m_scrollView->getContentOffset().y - m_scrollView->minContainerOffset().y;
    m_contentNode->removeAllChildren();
    m_cursorY = 0;
    m_isFilled = false;
    refreshView();
    const float top = m_scrollView->minContainerOffset().y;
    m_scrollView->setContentOffset(Point(0, std::max(top, std::min(top + scrolled, 0.0f))));
}

void ReportView::append(Node* block, float height, float gap) {
    // From a cursor of -300, a block of height 100 with a gap of 8 is placed at -408 and reaches
    // up to -308.
    m_cursorY -= gap + height;
    block->setPosition(0, m_cursorY);
    m_contentNode->addChild(block);
}

bool ReportView::ccTouchBegan(Touch* touch) { return isTouchInside(m_listContainer, touch); }

void ReportView::ccTouchEnded(Touch* touch) {
    constexpr float tolerance = 20;
    if (isTouchInside(m_listContainer, touch) && isTap(touch, tolerance)) tapped(touch);
}

// The report's buttons

void ReportView::hideButtons() {
    for (Button* button : {m_addSaveBtn, m_unSaveBtn, m_deleteBtn, m_shareBtn}) button->setVisible(false);
}

void ReportView::hideSaveButtons() {
    for (Button* button : {m_addSaveBtn, m_unSaveBtn}) button->setVisible(false);
}

void ReportView::showSaved(Object*) { mailButtons::showSaved(*m_mail, m_addSaveBtn, m_unSaveBtn); }

bool ReportView::mayDelete() const { return mailButtons::mayDelete(*m_mail); }

void ReportView::onAddSaveClick(Object*, ControlEvent) { mailButtons::toggleSaved(m_mail, m_addSaveBtn, m_unSaveBtn); }

void ReportView::onDeleteClick(Object*, ControlEvent) {
    if (mayDelete())
        YesNoDialog::showYesDialog(lang(texts::askToDeleteMail), false, Callback::create(this, &ReportView::onOkDeleteMail), true);
}

void ReportView::onOkDeleteMail() { mailButtons::deleteAndGoBack(m_mail); }

}
