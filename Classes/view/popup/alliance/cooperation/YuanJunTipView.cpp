/*
 * Shows how many allied soldiers a tile holds and how many it can take, then leads on to choosing
 * the troops. The dialog opens with the send button disabled and asks the server. `getData` stores
 * the free room, fills in the numbers and enables the button if there is room. `onSendClick`
 * checks the distance and passes tile and room on to the march screen.
 */
#include "Classes/view/popup/alliance/cooperation/YuanJunTipView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/titleRow.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/world/WorldCityInfo.h"
#include "Classes/net/request/world.h"
#include "Classes/view/guiExt/fractionOf.h"
#include "Classes/view/popup/alliance/cooperation/cooperationScreens.h"

namespace game {

YuanJunTipView* YuanJunTipView::create(int tile) { return initialised(new YuanJunTipView, tile); }

bool YuanJunTipView::init(int tile) {
    if (!initWithLayout("YuanJunTipViewNew")) return false;
    onTapBeside(m_touchNode);
    // The tile must be set before `askServer` below, which puts it into the request.
    m_tile = tile;
    m_titleText->setString(lang(texts::reinforcements));
    m_tipTxt1->setString(lang(texts::troopsGuardUntilRecalled));
    // Remember the layout's colour now, because `getData` may turn the text red and must be able
    // to turn it back.
    m_tipColor = m_tipTxt1->getColor();
    setRowOfTitles({{m_cancelBtn, lang(texts::cancel)}, {m_sendBtn, lang(texts::sendTroops)}});
    CCCommonUtils::setButtonTitleColor(m_cancelBtn, {255, 235, 142});
    CCCommonUtils::setButtonTitleColor(m_sendBtn, {151, 253, 253});
    // Take the full width before `showProgress` changes the bar's size. Measured later, it would
    // already be the shortened width.
    m_barWidth = m_progress->getContentSize().width;
    m_numNode->setVisible(false);
    m_sendBtn->setEnabled(false);
    askServer();
    return true;
}

void YuanJunTipView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_titleText, m_tipTxt1, m_numTxt0, m_numTxt, m_cancelBtn, m_sendBtn, m_numNode, m_progress, m_touchNode);
    layout.selector("onCloseClick", this, &YuanJunTipView::onCloseClick);
    layout.selector("onSendClick", this, &YuanJunTipView::onSendClick);
}

/// The answer goes to a callback, not to an observer: an observer would also receive answers about other places, which earlier dialogs have
/// requested.
void YuanJunTipView::askServer() {
    if (data()->playerInfo.isInAlliance()) request::reinforcementRoom(m_tile, Outcome(this).granted(&YuanJunTipView::getData));
}

void YuanJunTipView::getData(Object* object) {
    constexpr float leastShare = 0.1f;
    const auto* answer = dynamic_cast<Dictionary*>(object);
    if (!answer) return;
    const int forces = answer->intForKey("forces"), most = answer->intForKey("max");
    // With 800 soldiers and a maximum of 1000, the room is 200. A full place gives 0, which keeps
    // the button disabled.
    m_room = most - forces;
    m_numTxt0->setString(CC_CMDITOA(forces) + "/");
    m_numTxt->setString(CC_CMDITOA(most));
    m_numNode->setVisible(most > 0);
    const float filled = fractionOf(forces, most);
    // A share below a tenth is passed as 0, which hides the bar: 50 of 1000 is 0.05 and shows no
    // bar, while 100 of 1000 shows a tenth.
    cooperation::showProgress(m_progress, m_barWidth, filled < leastShare ? 0 : filled);
    m_sendBtn->setEnabled(m_room > 0);
    // A maximum of 0 means that the place can't take allies at all, so the text explains this in
    // red. A place that is merely full keeps the normal text.
    m_tipTxt1->setString(lang(most > 0 ? texts::troopsGuardUntilRecalled : texts::noRoomForAllies));
    m_tipTxt1->setColor(most > 0 ? m_tipColor : Color3{255, 0, 0});
}

void YuanJunTipView::onSendClick(Object*, ControlEvent) {
    // The distance is measured to the main tile of whatever stands there, if the map knows it, and
    // otherwise to the tile itself. If it is too far, the dialog stays open.
    const WorldCityInfo* target = world()->findTile(m_tile);
    if (!cooperation::checkDistance(target ? target->mainIndex() : m_tile)) return;
    closeSelf();
    // The throne's tile is sent with method 0, and all other tiles with `MethodReinforce`.
    world()->openMarchDeploy(m_tile, 1, m_room, m_tile == WorldController::throneIndex ? 0 : MethodReinforce);
}

}
