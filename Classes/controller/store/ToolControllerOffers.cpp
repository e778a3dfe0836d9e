/*
 * Sends purchases of hot offers, merchant offers and made items to the server, and applies the
 * answers to the item table and the merchant's list. The buying methods first check whether the
 * player can pay in gold or resources, then send a command. The methods that take an answer stop
 * at an `errorCode`; otherwise they update items, gold or offers and tell the player or the
 * screens. The merchant part shares `merchantOffers` and the one-based `selectedOffer`: a new list
 * clears the selection, and a purchase replaces the offer in the selected slot. The shown order is
 * kept in the user defaults, so it survives a reload of the same offers.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/answers.h"
#include "Classes/command/store/ToolCommands.h"
#include "Classes/controller/GameController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "engine/device/UserDefaults.h"

// Hot sales, the travelling merchant and making items. Their requests are named commands.

namespace game {

namespace {
// The value under this key lists the offers in shown order as `itemId:itemNum` pairs joined by
// commas, for example `2:500,1001:3`.
constexpr const char* savedOrderKey = "tool.merchante.save.index";
constexpr int merchantOpen = 2;
/// Ids up to this one stand for resources and currencies.
constexpr int lastCurrency = 7;
// `hintBought` shows nothing for an offer of any other kind.
constexpr int resourceOffer = 0, itemOffer = 1;
// Sort positions of resource offers: id 2 gets 402, while higher ids are capped, so id 6 gives
// min(406, 404) = 404.
constexpr int firstResourceOrder = 400, currencyOrder = 404;
constexpr int rewardLevel = 4;

// The price is not part of the key, so an offer with a new price keeps its place. Two offers of
// the same item and amount share one key.
std::string keyOf(const MerchantToolInfo& offer) { return std::to_string(offer.itemId) + ":" + std::to_string(offer.itemNum); }

// Ids up to `lastCurrency` are forced to the resource kind; for other ids the kind stays as the
// constructor left it. Items bring their own `orderNum`, which is compared on the same scale as
// the resource positions.
MerchantToolInfo offerOf(const Dictionary* row) {
    MerchantToolInfo offer(row);
    const bool isResource = offer.itemId <= lastCurrency;
    if (isResource) offer.kind = resourceOffer;
    offer.order = isResource ? std::min(firstResourceOrder + offer.itemId, currencyOrder) : toolInfo(offer.itemId).orderNum;
    return offer;
}

// Item and amount arrive in one field here: `1001;3` means three pieces of item 1001. With fewer
// than two parts both become 0, so no half-read offer remains.
MerchantToolInfo featuredOfferOf(const Dictionary* row) {
    MerchantToolInfo offer(row);
    const std::vector<std::string> goods = CCCommonUtils::splitString(row->stringForKey("goodsId"), ";");
    offer.itemId = goods.size() < 2 ? 0 : text::toInt(goods[0]);
    offer.itemNum = goods.size() < 2 ? 0 : text::toInt(goods[1]);
    return offer;
}

void hintBought(const MerchantToolInfo& offer) {
    const std::string number = " x" + CC_CMDITOA(offer.itemNum);
    if (offer.kind == resourceOffer)
        CCCommonUtils::flyHint(CCCommonUtils::getResourceIconByType(offer.itemId), "",
                               lang(texts::youHaveBought, CCCommonUtils::getResourceNameByType(offer.itemId) + number));
    else if (offer.kind == itemOffer)
        CCCommonUtils::flyHint(toolInfo(offer.itemId).picture(), "", lang(texts::youHaveBought, toolInfo(offer.itemId).getName() + number));
}

// Builds the picture that `flyToolReward` moves. Children are drawn in the order in which they are
// added, so the particles lie behind the icon and the label in front. Icon and label are anchored
// at the middle of their lower edges and both stand on the node's origin.
Node* heldUp(const ToolInfo& item) {
    Node* node = Node::create();
    for (int i = 1; i <= 3; ++i) node->addChild(ParticleController::createParticle("MallBag_" + std::to_string(i), Point(0, 65)));
    Node* icon = CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(item.picture(), true, CCLoadSpriteType_GOODS), 130);
    for (Node* part : {icon, static_cast<Node*>(CCLabelZD::create("+ 1", 24))}) {
        part->setAnchorPoint(0.5f, 0);
        node->addChild(part);
    }
    return node;
}
}

// Hot sales

bool ToolController::buyHotTool(int itemId, int count, const Outcome& outcome, float totalPrice, const std::string& source) {
    const ToolInfo& item = getToolInfoById(itemId);
    // A positive `totalPrice` takes precedence over the computed one. The product is calculated in
    // double, so a large count cannot overflow an int; 3 pieces at 250 come to 750.
    const double price = totalPrice > 0 ? totalPrice : static_cast<double>(item.hotPrice) * count;
    if (price > data()->playerInfo.gold) {
        YesNoDialog::gotoPayTips();
        return false;
    }
    auto* command = new ToolHotBuyCommand(itemId, count, item.hotPrice);
    command->sendAndRelease(Outcome(outcome).blocking());
    reportPurchase(item, count, static_cast<int>(price), source);
    // True means that the request was sent, not that the server accepted the purchase.
    return true;
}

void ToolController::retBuyTool(Dictionary* answer, bool silent, int count) {
    const Dictionary* bought = answer->dictForKey("item");
    if (answer->has("errorCode") || !bought) return;
    ToolInfo& item = getToolInfoById(bought->intForKey("itemId"));
    // The row goes into the shared item entry, so the hint below already reads the updated item.
    item.SetInfoFromServer(bought, silent);
    post("msg.tool.change");
    // Without `remainGold` the gold stays as it is.
    if (answer->has("remainGold")) setGold(answer->intForKey("remainGold"));
    if (!silent)
        CCCommonUtils::flyHint(item.picture(), "",
                               lang(texts::youHaveBought, item.getName() + (count > 1 ? " x " + CC_CMDITOA(count) : "")));
}

void ToolController::retHotItems(Dictionary* answer) {
    if (answer->has("errorCode")) return;
    const Array* offers = answer->arrayForKey("hotItem");
    // A missing list only skips the loop; the event below is still sent.
    for (unsigned i = 0; offers && i < offers->count(); ++i) {
        const Dictionary* offer = offers->dictAt(i);
        if (!offer) continue;
        ToolInfo& item = getToolInfoById(offer->intForKey("itemId"));
        item.hotNum = offer->intForKey("num");
        item.hotPrice = offer->intForKey("price");
        item.isHot = true;
    }
    post("msg.tool.hotget.return");
}

// The travelling merchant

void ToolController::initMerchanteInfo(Dictionary* merchant) {
    // Any value other than 1 leaves the state untouched.
    if (merchant->intForKey("isOpen") == 1) setMerchante_state(merchantOpen);
}

void ToolController::buyMerchantTool(int itemId, int itemNum, int price, int priceType, const Outcome& outcome, int num) {
    // Positions start at 1, so 0 means that no offer is selected and there is nothing to buy.
    if (selectedOffer <= 0) return;
    // Price types above `lastCurrency` skip this check and go straight to the server.
    if (priceType <= lastCurrency && !CCCommonUtils::isEnoughResourceByType(priceType, price)) {
        YesNoDialog::gotoPayTips();
        return;
    }
    auto* command = new ToolMerchantBuyCommand(itemId, itemNum, price, priceType, num);
    command->sendAndRelease(Outcome(outcome).blocking());
}

void ToolController::retMerchantItems(Dictionary* answer) {
    // The selection is a position in the list that is about to be replaced, so it is cleared
    // first. After an error the list stays empty too.
    selectedOffer = 0;
    merchantOffers.clear();
    if (answer->has("errorCode")) return;
    // The text is tested first, so that an answer without a time keeps the previous one.
    if (!answer->stringForKey("refreshTime").empty()) refreshTime = answer->doubleForKey("refreshTime");
    take(answer, "goldCost", goldCost);
    if (const Dictionary* best = answer->dictForKey("bestItem")) bestItem = featuredOfferOf(best);
    const Array* offers = answer->arrayForKey("hotItem");
    for (unsigned i = 0; offers && i < offers->count(); ++i)
        if (const Dictionary* offer = offers->dictAt(i)) merchantOffers.push_back(offerOf(offer));
    // A saved order that fits these offers exactly wins. Otherwise the offers are sorted, and that
    // order is saved for the next load.
    if (restoreMerchantOrder()) return;
    std::stable_sort(merchantOffers.begin(), merchantOffers.end(), sortMerchantItemsByOder);
    saveMerchanteIndex();
}

/// Restores the order in which the player last saw the offers. Unused in the game.
bool ToolController::restoreMerchantOrder() {
    // Each match is removed from `left`, so two equal offers saved as `5:1,5:1` are matched one by
    // one instead of the first being placed twice.
    std::vector<MerchantToolInfo> left = merchantOffers, placed;
    for (const std::string& key : CCCommonUtils::splitString(defaults()->getStringForKey(savedOrderKey), ",")) {
        const auto offer = std::find_if(left.begin(), left.end(), [&](const MerchantToolInfo& each) { return keyOf(each) == key; });
        // A saved key without an offer means that the merchant has other goods now.
        // `merchantOffers` is still unchanged, so the caller can sort it.
        if (offer == left.end()) return false;
        placed.push_back(*offer);
        left.erase(offer);
    }
    // Offers left over are new since the last save; the saved order says nothing about their
    // place, so it is dropped as a whole.
    if (placed.empty() || !left.empty()) return false;
    merchantOffers = placed;
    return true;
}

// Must run after each change of the list's order or content, or `restoreMerchantOrder` will reject
// the saved keys at the next load.
void ToolController::saveMerchanteIndex() const {
    std::string order;
    for (const MerchantToolInfo& offer : merchantOffers) order += (order.empty() ? "" : ",") + keyOf(offer);
    defaults()->setStringForKey(savedOrderKey, order);
    defaults()->flush();
}

void ToolController::retBuyMerchantTool(Dictionary* answer) {
    if (answer->has("errorCode")) return;
    if (const Dictionary* item = answer->dictForKey("item")) getToolInfoById(item->intForKey("itemId")).SetInfoFromServer(item, false);
    const Dictionary* next = answer->dictForKey("hotItem");
    // The bag was updated above, whatever the state of the list. The slot is replaced only if the
    // selection still points into the list: with 6 offers, positions 1 to 6 pass.
    if (!next || selectedOffer <= 0 || selectedOffer > static_cast<int>(merchantOffers.size())) return;
    MerchantToolInfo& offer = merchantOffers[selectedOffer - 1];
    // The hint and the payment below need the offer that was bought, so both come before
    // `SetInfoFromServer` overwrites the slot.
    hintBought(offer);
    // Here the price type is the id of an item, and `price` is the number of pieces paid, which is
    // taken from the bag locally.
    if (offer.priceType > lastCurrency + 1) {
        ToolInfo& paidWith = getToolInfoById(offer.priceType);
        paidWith.setCNT(paidWith.getCNT() - offer.price);
    }
    offer.SetInfoFromServer(next);
    saveMerchanteIndex();
}

// Making items

bool ToolController::startMakeTool(int itemId) {
    (new ToolCreateCommand(itemId))->sendAndRelease(Outcome().blocking());
    // The result does not depend on the server's answer; it only says that the request was sent.
    return true;
}

bool ToolController::getMakeTool(const std::string& quuid) {
    (new ToolHavestCommand(quuid))->sendAndRelease();
    return true;
}

void ToolController::retMakeTool(Dictionary* answer) {
    if (answer->has("errorCode")) return showError(answer);
    // The event is sent even without a `queue` row, so listeners cannot take it as proof of a new
    // queue entry.
    if (Dictionary* queue = answer->dictForKey("queue")) queues()->addQueueInfo(queue);
    post("mateTool.create.end");
}

void ToolController::retGetMakeTool(Dictionary* answer) {
    if (answer->has("errorCode")) return showError(answer);
    Dictionary* made = answer->dictForKey("add");
    if (!made) return;
    // The bag is updated before the animation and the hint, which only present the result.
    pushAddTool(made);
    flyToolReward(made->intForKey("itemId"));
    showHint(lang(texts::forgedItemIsReady, CCCommonUtils::getNameById(made->stringForKey("itemId"))));
}

void ToolController::pushAddTool(Dictionary* item) {
    const auto found = items.find(item->intForKey("itemId"));
    // An id that is not in `items` is skipped without an event; no entry is created for it.
    if (found == items.end()) return;
    found->second.SetInfoFromServer(item, false);
    post("msg.tool.change");
}

void ToolController::flyToolReward(int itemId) {
    const auto item = items.find(itemId);
    Layer* level = scenes()->getCurrentLayerByLevel(rewardLevel);
    // The animation is optional: with no entry, an item id of 0 or no layer to hold it, the method
    // returns before creating any nodes.
    if (item == items.end() || !item->second.itemId || !level) return;
    constexpr float move = 0.5f, rest = 1.25f;
    const Size window = windowSize();
    const Point centre(window.width / 2, window.height / 2);
    Node* node = heldUp(item->second);
    node->setPosition(centre);
    node->setScale(0);
    // Three phases: grow while rising by 90, rest, then shrink while falling to 80 below the lower
    // edge. They take 0.5 + 1.25 + 0.5 = 2.25 seconds.
    node->runAction(Sequence::create(
        Spawn::create(EaseBackOut::create(ScaleTo::create(move, 1)), EaseBackOut::create(MoveTo::create(move, centre + Point(0, 90)))),
        DelayTime::create(rest),
        Spawn::create(EaseBackIn::create(ScaleTo::create(move, 0)), EaseBackIn::create(MoveTo::create(move, Point(centre.x, -80))))));
    ColorLayer* shade = ColorLayer::create({0, 0, 0, 125});
    shade->addChild(node);
    // The shade owns the picture and lives for 2 * 0.5 + 1.25 = 2.25 seconds, exactly as long as
    // the movement. Removing it removes both, so a change to the phases above must be repeated
    // here.
    shade->runAction(Sequence::create(DelayTime::create(2 * move + rest), RemoveSelf::create()));
    level->addChild(shade);
}

}
