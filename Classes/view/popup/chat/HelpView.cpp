/*
 * Shows a web page inside a popup. The layout supplies the frame and the container m_infoList,
 * whose size the web view takes, so init must have stretched it before onEnter runs.
 */
#include "Classes/view/popup/chat/HelpView.h"

#include "Classes/Ext/GUI/CCWebView.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/Settings.h"
#include "Classes/app/ViewTable.h"

namespace game {

static const ViewEntry<HelpView> s_entry("HelpView", &HelpView::create);

HelpView* HelpView::create() { return initialised(new HelpView); }

bool HelpView::init() {
    if (!initWithLayout("HelpView")) return false;
    stretchToWindow({m_buildBG, m_infoList});
    return true;
}

// The web view cannot be moved or hidden, so it exists only while this page is shown.
void HelpView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::helpPages));
    // The address under "news" takes precedence; without one, "/news" is appended to the "web"
    // address.
    CCWebView::create(Point(), m_infoList->getContentSize(), m_infoList)->loadUrl(Settings::get("news", Settings::get("web") + "/news"));
}

void HelpView::onExit() {
    PopupBaseView::onExit();
    m_infoList->removeAllChildren();
}

}
