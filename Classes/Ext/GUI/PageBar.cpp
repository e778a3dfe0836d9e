/*
 * Turns clicks on the buttons of a loaded layout into page numbers. The click handlers ask turnTo
 * for a page, which stores a valid number, redraws the label and then tells the listener.
 */
#include "Classes/Ext/GUI/PageBar.h"

#include <algorithm>
#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/app/ViewTable.h"

namespace game {

namespace {
const EnterView<PageBar> s_entry("PageBar", [] { return PageBar::create(12); });
}

PageBar* PageBar::create(int pageCount, Listener listener) { return initialised(new PageBar, pageCount, std::move(listener)); }

bool PageBar::init(int pageCount, Listener listener) {
    Node* root = Node::init() ? CCBLoadFile("PageBar", this, this) : nullptr;
    if (!root) return false;
    setContentSize(root->getContentSize());
    // At least one page, so that the label cannot read "page 1/0".
    m_pageCount = std::max(1, pageCount);
    m_listener = std::move(listener);
    CCCommonUtils::setButtonTitle(m_firstBtn, "<<");
    CCCommonUtils::setButtonTitle(m_previousBtn, "<");
    CCCommonUtils::setButtonTitle(m_nextBtn, ">");
    CCCommonUtils::setButtonTitle(m_lastBtn, ">>");
    showPage();
    return true;
}

void PageBar::bindLayout(LayoutBinder& layout) {
    layout.member("m_pageLabel", m_pageLabel).member("m_firstBtn", m_firstBtn).member("m_previousBtn", m_previousBtn);
    layout.member("m_nextBtn", m_nextBtn).member("m_lastBtn", m_lastBtn);
    layout.selector("onFirstClick", this, &PageBar::onFirstClick);
    layout.selector("onPreviousClick", this, &PageBar::onPreviousClick);
    layout.selector("onNextClick", this, &PageBar::onNextClick);
    layout.selector("onLastClick", this, &PageBar::onLastClick);
}

void PageBar::turnTo(int page) {
    // The handlers do not check the range: on page 1, the previous button asks for page 0, which
    // is refused here without telling the listener.
    if (page < 1 || page > m_pageCount || page == m_page) return;
    m_page = page;
    showPage();
    // Called last, so that getPage and the label already give the new page.
    if (m_listener) m_listener(page);
}

void PageBar::showPage() { m_pageLabel->setString("page " + std::to_string(m_page) + "/" + std::to_string(m_pageCount)); }

}
