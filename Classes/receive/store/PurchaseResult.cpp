/*
 * Applies the result of a purchase to the player's data, the stored packs and the screen.
 * `payParseData` chooses the path by status. A refusal drops the cached order, and a repeated
 * delivery only records the order id. A new delivery updates the totals, shows the goods, reports
 * the payment and ends with a dialog. A pack bought as a gift is not marked as bought, and its
 * receiver is told instead.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/scripts/LuaController.h"
#include "Classes/app/shell/AppLibHelper.h"
#include "Classes/command/store/PayCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/events/RepayController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/controller/store/PayController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/store/GoldExchangeItem.h"
#include "Classes/model/store/MonthCardInfo.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/store/gold/FreeListView.h"
#include "Classes/view/transition/SceneTransition.h"

// Handles the server's result of a purchase, which arrives as an answer or as a push.

namespace game {

namespace {
/// Updates the player's gold and total payment. Returns whether this was the first purchase.
bool takeTotals(Dictionary* result) {
    PlayerInfo& player = data()->playerInfo;
    // Read this before `take` overwrites the total. A change from 0 to 5 is a first purchase, a
    // change from 5 to 10 is not.
    const bool hadPaid = player.payTotal > 0;
    take(result, "gold", player.gold);
    take(result, "payTotal", player.payTotal);
    if (UIComponent::exists()) hud()->updateGold(player.gold);
    return !hadPaid && player.payTotal > 0;
}

void markBought(GoldExchangeItem& pack) {
    pack.bought = true;
    if (pack.type != "5") return;
    // The subscript adds an empty entry if there is no card for this pack yet. Because `card` is a
    // reference, the assignment below fills that entry in the map.
    Ref<MonthCardInfo>& card = data()->monthCards[pack.id];
    if (!card) card = adopt(new MonthCardInfo(rowOf({{"itemId", pack.id}})));
    card->buyCard();
}

// Shows the rewards and announces the purchase. `closesPopups` makes `endPurchase` run even if the
// result has no rewards.
void showGoods(Dictionary* result, const std::string& itemId, bool closesPopups) {
    Array* rewards = result->arrayForKey("reward");
    if (rewards || closesPopups) popups()->endPurchase();
    if (rewards) {
        // The view is created now but shown only after the transition. The `Ref` in the lambda
        // holds it until then.
        SceneTransition::showAfterwards([goods = Ref<PopupBaseView>(FreeListView::create(itemId))] {
            // A dialog of a map tile would cover the pack's contents, so show them only after that dialog has been closed.
            if (WorldMapView::hasTileDialog())
                popups()->pushPop(goods);
            else
                popups()->addPopupView(goods);
        });
        prizes()->retReward(rewards, true);
    }
    post("pay_return", String::create(itemId));
    // The result may bring another offer. Store it before the notification, so that listeners find
    // it.
    if (Dictionary* next = result->dictForKey("exchange")) GoldExchangeItem::store(next);
    post("GoldExchange.Change");
}

void showDialog(const char* textId) {
    // The text is looked up now and kept in the lambda, because the dialog may appear later.
    SceneTransition::showAfterwards([text = lang(textId)] { YesNoDialog::showYesDialog(text); });
}

void report(Dictionary* result, const std::string& itemId) {
    // Report the payment to analytics. If the server delivers by mail, the result has no cost; the report is then sent when the player
    // takes the items from that mail.
    if (result->has("cost")) AppLibHelper::sendPayLog(result->stringForKey("cost"), itemId);
    for (const char* event : {"first_pay", "first_pay_today"})
        if (result->has(event)) AppLibHelper::sendAdjustTrack(event);
    if (result->has("repay_add")) repay()->addPoint(result->intForKey("repay_add"));
}

// The mail needs the receiver's name and the update in Lua needs the id and a send time, so each
// is checked separately. The time is divided by 1000: 5000 is passed on as 5.
void tellReceiver(const Dictionary* gift, const std::string& itemId, const std::string& packName) {
    constexpr int giftMail = 10;
    if (gift->has("receiverName"))
        mailbox()->sendMail(gift->stringForKey("receiverName"), "", lang(texts::iSentYouGift, packName), "", "", false, giftMail);
    if (gift->longForKey("sendTime") > 0 && gift->has("receiverId"))
        LuaController::getInstance()->updateExchangeGiftInfo(gift->stringForKey("receiverId"), itemId,
                                                             gift->doubleForKey("sendTime") / 1000);
    LuaController::toSelectUser(itemId, false, 0);
}
}

bool CCCommonUtils::payParseData(Dictionary* result) {
    PayController* pay = payments();
    const int status = result->intForKey("status");
    const std::string orderId = result->stringForKey("orderId"), itemId = result->stringForKey("itemId");
    if (status == PayCommand::Refused) {
        pay->removeOrderCache(orderId);
        // The pack may no longer be stored, so there may be no flag to clear.
        if (GoldExchangeItem* pack = GoldExchangeItem::find(itemId)) pack->saleBought = false;
        showDialog(texts::purchaseNotConfirmed);
        return true;
    }
    // Any other status changes nothing, and the false result tells the caller that it was not
    // handled.
    if (status != PayCommand::Delivered && status != PayCommand::DeliveredBefore) return false;
    pay->addToPurchaseIdList(orderId);
    // Stop before the totals, the goods and the report, so that a delivery that arrives twice is
    // not shown or reported twice.
    if (status == PayCommand::DeliveredBefore) return true;

    // The totals come first because `showGoods` needs to know whether this was the first purchase.
    const bool isFirst = takeTotals(result), isGift = result->boolForKey("exchangegift");
    if (!isGift) pay->setGoldExchangeSaleBoughtFlag(itemId);
    std::string packName;
    // If the pack is not found, `packName` stays empty. The goods and the message to a gift's
    // receiver are then skipped, but the payment is still reported.
    if (GoldExchangeItem* pack = GoldExchangeItem::find(itemId)) {
        packName = pack->title();
        if (!isGift) markBought(*pack);
        // Only a first purchase for the player's own use closes the popups without rewards.
        showGoods(result, itemId, isFirst && !isGift);
    }
    report(result, itemId);
    if (isGift && !packName.empty()) tellReceiver(castDict(result->objectForKey("exchangeto")), itemId, packName);
    // A gift always gets its dialog. For the player's own purchase, a "google_code" in the result
    // suppresses it.
    if (isGift || !result->has("google_code")) showDialog(isGift ? texts::boughtGiftSent : texts::thankYou);
    return true;
}

}
