/*
 * Shows what scouting a tile costs and how long it takes, and sends the scouts. init fills in what
 * the client knows and keeps the button disabled while askServer requests the price;
 * onDetailCallback then shows the price and enables the button. A press checks the number of
 * marches and the stone before it sends the request. The price is deducted at once, without
 * waiting for the answer, and refunded if the request fails.
 */
#include "Classes/view/popup/world/tiles/ScoutInfo.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/net/request/world.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/world/tiles/BaseTileInfo.h"
#include "Classes/view/popup/world/worldScreens.h"

namespace game {

using namespace worldScreens;

bool ScoutInfo::init() {
    if (!loadDialog("ScoutInfoNew")) return false;
    // Has to be set before askServer, which sends it.
    m_target = tile().mainIndex();
    const Point point = WorldController::getPointByIndex(m_target);
    m_titleNew->setString(lang(texts::scoutPlace));
    m_owner->setString(lang(texts::scoutTarget));
    m_buttonName->setString(lang(texts::scoutPlace));
    m_tilePoint->setString(lang(texts::coordinates, CC_ITOA(point.x), CC_ITOA(point.y)));
    m_hideNode->setVisible(false);
    m_name->setString(nameWithAlliance(tile().owner, tile().allianceShortName));
    m_scoutTime->setString(lang(texts::scoutingTime) + ":");
    m_btnScout->setEnabled(false);
    askServer();
    return true;
}

void ScoutInfo::askServer() { request::scoutingCost(m_target, Outcome(this).granted(&ScoutInfo::onDetailCallback)); }

void ScoutInfo::bindLayout(LayoutBinder& layout) {
    BaseTileInfo::bindLayout(layout);
    BIND_MEMBERS(layout, m_owner, m_time, m_tilePoint, m_cost, m_buttonName, m_scoutTime, m_titleNew, m_name, m_hideNode, m_picContainer,
                 m_btnScout);
    layout.selector("onClickButtonScout", this, &ScoutInfo::onClickButtonScout);
}

void ScoutInfo::onDetailCallback(Object* answer) {
    const auto* need = dynamic_cast<Dictionary*>(answer);
    // Without a usable answer the button stays disabled, so the player can't scout at an unknown
    // price.
    if (!need) return;
    const std::string picture = need->stringForKey("pic");
    PlayerHead::showIn(m_picContainer, 90, picture.empty() ? "g026" : picture);
    m_price = need->intForKey("scoutCost");
    m_hideNode->setVisible(true);
    m_btnScout->setEnabled(true);
    m_cost->setString(CC_CMDITOA(m_price));
    m_time->setString(CCCommonUtils::timeLeftToCountDown(need->intForKey("scoutTime")));
}

void ScoutInfo::onClickButtonScout(Object*, ControlEvent) {
    // Prevents a second press from sending and paying twice while the dialog closes.
    m_btnScout->setEnabled(false);
    // With a limit of 3, a third march may still start, but not a fourth.
    if (world()->getCurrentMarchCount() >= WorldController::getMaxMarchCount()) {
        world()->showMarchAlert(WorldController::getMaxMarchCount());
    } else if (data()->resourceInfo.amount(ResourceType::Stone) < m_price) {
        CCCommonUtils::flyText(lang(texts::cannotAffordScouting));
    } else {
        // This outcome isn't tied to the dialog, unlike the one in askServer, because the refund
        // must also happen after the dialog has closed. The handler therefore works with copies:
        // the price, and the value of news from before the spending below.
        request::scout(m_target, Outcome().failed([price = m_price, spentAt = data()->resourceInfo.news] {
            data()->resourceInfo.refund(ResourceType::Stone, price, spentAt);
            post("city_resources_update");
        }));
        data()->resourceInfo.spend(ResourceType::Stone, m_price);
        post("city_resources_update");
    }
    // The dialog closes in all three cases, also when no scouts were sent.
    closeThis();
}

}
