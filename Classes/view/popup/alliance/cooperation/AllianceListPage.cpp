/*
 * Loads the layout of a page with one list and fits it with a background, a stretched list area
 * and a table that takes its rows from the page itself. A page calls requireAlliance to learn
 * whether the player belongs to an alliance; if he does not, a panel appears instead, from which
 * he can open the alliance browser.
 */
#include "Classes/view/popup/alliance/cooperation/AllianceListPage.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/view/popup/alliance/allianceScreens.h"

namespace game {

bool AllianceListPage::load(const std::string& layoutName) {
    if (!initWithLayout(layoutName)) return false;
    addTiledBackground(this, "tongyong_di.png");
    stretchToWindow({m_infoList});
    if (m_bottomNode) stretchToWindow({}, {m_bottomNode});
    // The table is built on the list area, so this has to follow the stretching above.
    m_table = addTable(m_infoList, this);
    return true;
}

void AllianceListPage::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_infoList, m_bottomNode, m_noAllianeNode, m_noAllianceTip, m_noAllianceTip1, m_btnJoinTitle);
    layout.selector("openJoinAlliance", this, &AllianceListPage::openJoinAlliance);
}

bool AllianceListPage::requireAlliance(const std::string& tipId) {
    const bool isMember = data()->playerInfo.isInAlliance();
    m_noAllianeNode->setVisible(!isMember);
    if (isMember) return true;
    m_noAllianeNode->setPositionY(-getExtendHeight() / 2);
    m_noAllianceTip->setString(lang(texts::notInAnAlliance));
    m_noAllianceTip1->setString(lang(tipId));
    m_btnJoinTitle->setString(lang(texts::findAlliance));
    return false;
}

void AllianceListPage::openJoinAlliance(Object*, ControlEvent) { allianceScreens::openBrowser(); }

}
