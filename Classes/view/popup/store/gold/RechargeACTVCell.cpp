/*
 * Shows the panel of the advertised offer in a popup as large as the window. showAtCityStart
 * decides whether the popup may open unasked, and a flag in the events controller, cleared both
 * there and in init, keeps it from doing so again. Once entered, the popup closes on the
 * "recharge_open_mail" message.
 */
#include "Classes/view/popup/store/gold/RechargeACTVCell.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/controller/store/PayController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/view/guiExt/DoubleTapGuard.h"
#include "Classes/view/popup/store/gold/GoldExchangeSaleView.h"

namespace game {

RechargeACTVCell* RechargeACTVCell::create(int) { return initialised(new RechargeACTVCell); }

void RechargeACTVCell::showAtCityStart() {
    const std::string offerId = events()->getPayIdToPopup();
    if (offerId.empty() || !events()->ifShowPopupInfo() || payments()->mayHaveBought(offerId) ||
        ViewTable::isA(popups()->getCurrentPopupView(), "UserUpgradeView"))
        return;
    // Cleared before the channel is checked, so on the "common" channel the offer counts as shown
    // although no popup opens.
    events()->setShowPopupInfo(false);
    if (data()->publishChannel == "common") return;
    popups()->addPopupView(create(CityStart));
    DoubleTapGuard::protectDialog();
}

bool RechargeACTVCell::init() {
    if (!PopupBaseView::init()) return false;
    setContentSize(windowSize());
    setModelLayerOpacity(180);
    // A player who opens the offer while the camera is still moving has seen it, even if it is closed again when the camera stops.
    events()->setShowPopupInfo(false);
    initRechargeACTVCell();
    return true;
}

void RechargeACTVCell::initRechargeACTVCell() {
    events()->showMonthCard();
    Node* panel = GoldExchangeSaleView::create(GoldExchangeItem::find(events()->getPayIdToPopup()), GoldExchangeSaleView::StandAlone);
    // Without a panel there is nothing to show, so the popup dismisses itself as if the player had
    // tapped beside it.
    if (!panel) return onTapBeside(nullptr);
    constexpr float lowWindow = 900, tallWindow = 961, lowered = 60;
    const Size window = getContentSize();
    // A height of 900 or at least 961 moves the panel down by 60 points, while 930 does not. Below
    // 900, the panel is centred exactly.
    const bool isLowered = window.height == lowWindow || window.height >= tallWindow;
    panel->setAnchorPoint(0.5f, window.height < lowWindow ? 0.5f : 0.6f);
    panel->setPosition(window.width / 2, window.height / 2 - (isLowered ? lowered : 0));
    addChild(panel);
}

void RechargeACTVCell::onEnter() {
    PopupBaseView::onEnter();
    news()->addObserver(this, &RechargeACTVCell::closeView, "recharge_open_mail");
}

}
