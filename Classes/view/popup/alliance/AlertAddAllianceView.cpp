/*
 * Fills a dialog with three fixed texts and a join button. The button only closes the dialog, and
 * onExit() posts a message, so a listener hears of the closing but not of whether the player
 * pressed the button.
 */
#include "Classes/view/popup/alliance/AlertAddAllianceView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"

namespace game {

static const ViewEntry<AlertAddAllianceView> s_entry(
    "AlertAddAllianceView", [] { return AlertAddAllianceView::create(); }, true);

AlertAddAllianceView* AlertAddAllianceView::create() { return initialised(new AlertAddAllianceView); }

bool AlertAddAllianceView::init() {
    if (!initWithLayout("AlertAddAllianceView")) return false;
    onTapBeside(m_clickNode);
    m_txt1->setString(lang(texts::strongerTogether));
    // The amount of gold is a fixed text here and isn't read from the game's data.
    m_txt2->setString(lang(texts::joinAllianceForGold, "200"));
    m_txt3->setString(lang(texts::whyJoinAnAlliance));
    fitButtonTitle(m_btnJoin, lang(texts::joinAllianceNow));
    return true;
}

void AlertAddAllianceView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_clickNode, m_btnJoin, m_txt1, m_txt2, m_txt3);
    layout.selector("onJoinClick", this, &AlertAddAllianceView::onJoinClick);
}

void AlertAddAllianceView::onExit() {
    // Posted from onExit(), so that it is sent however the dialog is closed.
    post("msg_alert_alliance_view_close");
    PopupBaseView::onExit();
}

void AlertAddAllianceView::onJoinClick(Object*, ControlEvent) { closeSelf(); }

}
