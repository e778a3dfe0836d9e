/*
 * Shows a dialog that explains why an alliance is worth joining and leads on to the list of
 * alliances. The entry in the view table creates it by name. `init` loads the layout, which fills
 * the nodes through `bindLayout`, and then sets the texts.
 */
#include "Classes/view/popup/alliance/Joinalliance.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/view/popup/alliance/allianceScreens.h"

namespace game {

static const ViewEntry<Joinalliance> s_entry(
    "Joinalliance", [] { return Joinalliance::create(); }, true);

Joinalliance* Joinalliance::create() { return initialised(new Joinalliance); }

bool Joinalliance::init() {
    // Must come first: the nodes used below are filled while the layout loads, so a failed load
    // has to end here.
    if (!initWithLayout("Addalliance")) return false;
    onTapBeside(m_mainnode);
    m_miaoshuTxt->setString(lang(texts::findAlliance));
    m_firstjoin->setString(lang(texts::joinAnAlliance));
    m_helplabel->setString(lang(texts::noLordStandsAlone));
    m_describe1->setString(lang(texts::alliesShortenBuilding));
    m_describe2->setString(lang(texts::alliesSendResources));
    m_describe3->setString(lang(texts::alliesRallyTogether));
    return true;
}

void Joinalliance::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_mainnode, m_firstjoin, m_helplabel, m_describe1, m_describe2, m_describe3, m_miaoshuTxt);
    layout.selector("onJoinClick", this, &Joinalliance::onJoinClick);
    layout.selector("onCloseClick", this, &Joinalliance::onCloseClick);
}

void Joinalliance::onExit() {
    post("msg_refreash_tool_data");
    PopupBaseView::onExit();
}

// This dialog closes as well, because `openBrowser` removes all popups before it opens the list.
void Joinalliance::onJoinClick(Object*, ControlEvent) { allianceScreens::openBrowser(); }

}
