/*
 * Sets up the frame that the moderator pages share: initPage loads the layout and keeps the
 * title's id, and onEnter turns that id into the visible title.
 */
#include "Classes/view/popup/chat/moderators/ModeratorPage.h"

#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/LocalController.h"

namespace game {

bool ModeratorPage::initPage(const char* layoutName, const char* titleId) {
    if (!initWithLayout(layoutName)) return false;
    // Keeps the pointer without copying the text, so the id must outlive the page.
    m_titleId = titleId;
    stretchToWindow({}, {m_bgContainer});
    if (m_bottomNode) stretchToWindow({}, {m_bottomNode});
    return true;
}

void ModeratorPage::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(m_titleId));
}

}
