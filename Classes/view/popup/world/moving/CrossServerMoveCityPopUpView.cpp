/*
 * Puts a warning between the tap on the move button and the move to another kingdom. The tap only
 * opens the warning; its OK button posts a message, and the view underneath answers with the
 * inherited `doClick`, which checks the place and asks for the item or the gold. Both ways of
 * paying end in one order to the world map.
 */
#include "Classes/view/popup/world/moving/CrossServerMoveCityPopUpView.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/world/moving/MoveCityPopUpView.h"
#include "Classes/view/popup/world/worldScreens.h"

namespace game {

using namespace worldScreens;

namespace {
const ViewEntry<CrossServerAlertPopUpView> s_alert("CrossServerAlertPopUpView", CrossServerAlertPopUpView::create, true);
}

void CrossServerMoveCityPopUpView::onEnter() {
    MoveCityPopUpView::onEnter();
    news()->addObserver(this, &CrossServerMoveCityPopUpView::doClick, "crossServerConfirm");
}

void CrossServerMoveCityPopUpView::onMoveCityClick(Object*, ControlEvent) {
    if (!isNewcomer()) return flyHintById(texts::onlySmallCitiesMove);
    popups()->addPopupView(CrossServerAlertPopUpView::create());
}

// If the world map has closed in the meantime, the order is dropped and the view just closes.
void CrossServerMoveCityPopUpView::doWhenHasItem(Dictionary* order) {
    if (WorldMapView* map = WorldMapView::instance()) map->doAfterCrossCityMove(order);
    closeSelf();
}

void CrossServerMoveCityPopUpView::doWhenUseMoney(Dictionary* order) {
    // This flag takes the place of `goodsId`, which only `useTool` adds, so an order names either
    // an item or gold.
    fill(order, {{"useGold", "1"}});
    doWhenHasItem(order);
}

bool CrossServerAlertPopUpView::init() {
    if (!initWithLayout("crossserveralert")) return false;
    m_title->setString(lang("client.moveToKingdom"));
    m_hintText->setString(lang(texts::askToChangeKingdom));
    m_cancelBtnLabel->setString(lang(texts::cancel));
    m_confirmBtnLabel->setString(lang(texts::ok));
    return true;
}

void CrossServerAlertPopUpView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_title, m_hintText, m_cancelBtnLabel, m_confirmBtnLabel);
    layout.selector("onClickOKBtn", this, &CrossServerAlertPopUpView::onClickOKBtn);
    layout.selector("onClickCancelBtn", this, &CrossServerAlertPopUpView::onClickCancelBtn);
    layout.selector("keyPressedBtnCancel", this, &CrossServerAlertPopUpView::onClickCancelBtn);
}

void CrossServerAlertPopUpView::onClickOKBtn(Object*, ControlEvent) {
    // Close the warning first, because the message can make the view underneath open a dialog of
    // its own.
    closeSelf();
    post("crossServerConfirm");
}

}
