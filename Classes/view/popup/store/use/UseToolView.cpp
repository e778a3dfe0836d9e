/*
 * Offers the items for one action, named by a string such as "march.cancel" or "use.vip".
 * entriesFor turns the action into shop entries, and standing gives the text for VIP and lottery
 * pages, which a timer keeps current. The same timer closes a recall page once the march is no
 * longer on its way. The page hands the action and its dictionary of arguments to each row, and
 * the row's onUseTool chooses the request that fits the action, both for an item already held and
 * for one just bought.
 */
#include "Classes/view/popup/store/use/UseToolView.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/store/ShopItemController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/model/world/MarchInfo.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/store/bag/ToolNumSelectView.h"
#include "Classes/view/popup/store/use/ShopEntryListView.h"
#include "Classes/view/popup/store/vip/VipDetailView.h"

namespace game {

namespace {
constexpr int recallEntry = 1003;
/// Values of `type2` for items that bring VIP points, VIP time, or the chips and diamonds that the lottery costs.
constexpr int vipPoints = 11, vipTime = 12, chips = 15, diamonds = 16;
// The list moves up by standingHeight on pages where the text from standing stays empty.
constexpr float standingHeight = 56, portraitSide = 66;

const ViewEntry<UseToolView> s_entry("UseToolView",
                                     [] { return UseToolView::create("use.vip", Dictionary::create(), texts::vipPointsTitle); });

bool isRecall(const std::string& action) { return action == "march.cancel" || action == "march.cancel.rally"; }
// A march that cannot be found, is not on its way out or has reached its arrival time gives false.
// With et at 500, the result is true at 499 and false at 500.
bool isOnItsWay(const std::string& marchUuid) {
    const MarchInfo* march = world()->findMarch(marchUuid);
    return march && march->sType == MarchInfo::Out && march->et > world()->getTime();
}
bool isVip(const std::string& action) { return action == "use.vip" || action == "use.vip.activity"; }
bool isLottery(const std::string& action) { return action == "lottery.buy1" || action == "lottery.buy2"; }

// Searches all shop entries for supplies of this kind. An entry without a price is listed only
// while the player holds its item.
std::vector<int> vipEntries(int kind) {
    std::vector<int> ids;
    for (const auto& [id, entry] : ShopItemController::getInstance()->entries)
        if (entry.type == ITEM_SUPPLIES && entry.type2 == kind && (entry.price > 0 || toolInfo(entry.shopItemID).getCNT() > 0))
            ids.push_back(id);
    return ids;
}

/// Returns the shop entries with chips or diamonds for the lottery. These entries have the same ids as their items.
std::vector<int> ticketEntries(int kind) {
    std::vector<int> ids;
    for (int id : items()->typeLists[ITEM_SUPPLIES])
        if (const ToolInfo& item = toolInfo(id); item.type2 == kind && (item.price > 0 || item.getCNT() > 0)) ids.push_back(id);
    return ids;
}

std::vector<int> entriesFor(const std::string& action) {
    if (isVip(action)) return vipEntries(action == "use.vip" ? vipPoints : vipTime);
    if (isLottery(action)) return ticketEntries(action == "lottery.buy1" ? chips : diamonds);
    // This must come before the lookup in the map. While the player has a free move, both kinds of
    // move are listed, the free one first; otherwise the map gives only the chosen move.
    if (action == "city.move" && toolInfo(itemIds::freeMove).getCNT() > 0) return {itemIds::freeMove, itemIds::chosenMove};
    static const std::map<std::string, int> fixed{{"march.cancel", recallEntry},      {"march.cancel.rally", itemIds::rallyRecall},
                                                  {"city.move", itemIds::chosenMove}, {"change.nickName", itemIds::rename},
                                                  {"change.pic", itemIds::portrait},  {"use.mate.box", itemIds::materialBox}};
    const auto entry = fixed.find(action);
    // An unknown action gives an empty list, so the page opens without rows.
    return entry == fixed.end() ? std::vector<int>() : std::vector<int>{entry->second};
}

std::string titleFor(const std::string& action) {
    if (action == "march.cancel") return texts::recallMarch;
    return action == "march.cancel.rally" ? texts::recallRally : texts::speedUp;
}
}

UseToolView* UseToolView::create(const std::string& actionType, Dictionary* actionData, const std::string& titleTextId) {
    return initialised(new UseToolView, actionType, actionData, titleTextId);
}

bool UseToolView::init(const std::string& actionType, Dictionary* actionData, const std::string& titleTextId) {
    m_actionType = actionType;
    // The timer reads "marchId" from this dictionary and the rows write "goodsId" to it, so null
    // is replaced by an empty one.
    m_actionData = actionData ? actionData : Dictionary::create();
    if (!load("UseToolView", titleTextId.empty() ? titleFor(actionType) : titleTextId)) return false;
    // The position can be changed only after load, which binds m_infoList.
    if (!isVip(actionType) && !isLottery(actionType)) m_infoList->setPositionY(m_infoList->getPositionY() + standingHeight);
    return true;
}

void UseToolView::bindLayout(LayoutBinder& layout) {
    ShopEntryListView::bindLayout(layout);
    BIND_MEMBERS(layout, m_numTTF);
}

void UseToolView::onEnter() {
    ShopEntryListView::onEnter();
    updateInfo();
    news()->addObserver(this, &UseToolView::refreashData, "msg_refreash_tool_data");
    schedule(&UseToolView::onTimer, 0.1f);
}

void UseToolView::updateInfo() {
    showEntries(entriesFor(m_actionType));
    // This fills in the text at once instead of leaving it until the timer first fires. On a
    // recall page it can also close the page straight away.
    onTimer(0);
}

void UseToolView::onTimer(float) {
    m_numTTF->setString(standing());
    // Close the page when the march has arrived: a recall would be too late, but the player would still pay for it.
    if (isRecall(m_actionType) && !isOnItsWay(m_actionData->stringForKey("marchId"))) popups()->removeAllPopupView();
}

std::string UseToolView::standing() const {
    if (m_actionType == "lottery.buy1") return lang(texts::chips) + ":" + CC_CMDITOA(data()->resourceInfo.chip);
    if (m_actionType == "lottery.buy2") return lang(texts::diamonds) + ":" + CC_CMDITOA(data()->resourceInfo.diamond);
    if (m_actionType == "use.vip") return lang(texts::yourVipPoints) + CC_CMDITOA(data()->playerInfo.vipScore);
    // The time left is worked out anew on each call. With vipEndTime at 1000 and now() at 940, 60
    // remains; from 1000 on, the text is empty.
    const int left = data()->playerInfo.vipEndTime - now();
    return m_actionType == "use.vip.activity" && left > 0 ? lang(texts::timeLeftLabel) + VipDetailView::getTimeStr(left) : "";
}

TableViewCell* UseToolView::gridAtIndex(CCMultiColTableView* table, unsigned index) {
    if (index >= m_entryIds.size()) return nullptr;
    auto* cell = static_cast<OneToolCell*>(table->dequeueGrid());
    if (!cell) return OneToolCell::create(m_entryIds[index], m_actionType, m_actionData, m_infoList);
    // A reused row may come from another entry, so it gets everything that depends on the entry
    // again. The page and its rows work on the same dictionary.
    cell->setData(m_entryIds[index], m_actionType, m_actionData);
    return cell;
}

// The row for one item

OneToolCell* OneToolCell::create(int entryId, const std::string& actionType, Dictionary* actionData, Node* listNode) {
    return initialised(new OneToolCell, entryId, actionType, actionData, listNode);
}

bool OneToolCell::init(int entryId, const std::string& actionType, Dictionary* actionData, Node* listNode) {
    if (!load()) return false;
    m_listNode = listNode;
    setData(entryId, actionType, actionData);
    return true;
}

void OneToolCell::setData(int entryId, const std::string& actionType, Dictionary* actionData) {
    m_actionType = actionType;
    m_actionData = actionData;
    showEntry(entryId);
    // This must follow showEntry, which empties m_picNode and writes the item's own description.
    // In the other order the chosen portrait would be lost.
    if (actionType == "change.pic") showChosenPortrait();
}

void OneToolCell::showChosenPortrait() {
    PlayerHead::showIn(m_picNode, portraitSide, m_actionData->stringForKey("pic"));
    m_desLabel->setString(lang("client.chosenPortrait"));
}

void OneToolCell::showCount() {
    // Unlike the base class, this row also shows the number when it is 0.
    m_numLabel->setString(lang(texts::ownedLabel) + CC_CMDITOA(item().getCNT()));
    offerUse(item().getCNT() > 0);
}

void OneToolCell::onClickBuyBtn(Object*, ControlEvent) {
    // The path straight to onYes does not pass through askToBuy, so a running request has to be
    // checked here as well. An item that is not needed is stopped before the player pays.
    if (m_isWaiting || ToolController::warnIfNotNeeded(item())) return;
    // VIP, lottery and recall purchases ask first and show the price. Other actions, such as
    // "change.nickName", go straight to the purchase.
    if (isVip(m_actionType) || isLottery(m_actionType) || (isRecall(m_actionType) && item().getCNT() < 1))
        askToBuy(texts::askToBuyThisItem);
    else
        onYes();
}

void OneToolCell::onYes() { buyAndUse("UseToolView", m_listNode); }

/// Uses the item although the player may have closed the page since buying it. Then no dialog for the number opens, and no page closes.
void OneToolCell::onUseTool() {
    const bool isOpen = isRunning();
    // The world map functions receive this dictionary, so the item's uuid must be in it before
    // actOnWorldMap runs. The rows share the dictionary, so each use overwrites the value of the
    // previous one.
    m_actionData->setString(item().uuid, "goodsId");
    if (isRecall(m_actionType) || m_actionType == "city.move") {
        actOnWorldMap();
    } else if (m_actionType == "change.nickName") {
        items()->useItemChnageName(item().itemId, m_actionData->stringForKey("nickName"), 0);
    } else if (m_actionType == "change.pic") {
        items()->useItemChangePic(item().itemId, m_actionData->stringForKey("pic"));
        // If the page has already been closed, going back would affect whatever popup is open now.
        if (isOpen) popups()->goBackPopupView();
    } else if (isOpen && isVip(m_actionType) && item().useAll == 1 && item().getCNT() > 1) {
        if (!ToolController::warnIfNotNeeded(item()))
            popups()->addPopupView(ToolNumSelectView::create(item().itemId, ToolNumSelectView::Use, m_listNode));
    } else {
        // Lottery items, the material box and the remaining VIP cases end here and use one item.
        sendUse(m_listNode);
    }
}

void OneToolCell::actOnWorldMap() {
    // The calls below can close the page and release its rows. This reference keeps the row alive
    // until the function ends.
    const Ref<Node> self = this;
    if (isRecall(m_actionType)) {
        // The page closes when the march arrives, and then it is too late.
        if (!isOnItsWay(m_actionData->stringForKey("marchId"))) return;
        // The callback copies the item id and does not refer to the row, which may be gone when
        // the reply arrives. The item is taken from the bag only if the recall is granted.
        const auto used = [id = item().itemId] { items()->consume(id); };
        WorldMapView::doAfterMarchCancel(m_actionData, Outcome().granted(used));
    } else {
        // Do not remove the item from the bag here: the handler of the server's reply does so.
        WorldMapView::doAfterCityMove(m_actionData);
    }
    // Goes back only while the row is still on screen, since after a purchase the player may
    // already have left the page.
    if (isRunning()) popups()->goBackPopupView();
}

}
