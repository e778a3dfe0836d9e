#include "Classes/view/popup/store/use/UseCDToolView.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/quests/notifyTutorial.h"
#include "Classes/controller/store/ShopItemController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/world/MarchInfo.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/store/use/ShopEntryListView.h"

namespace game {

namespace {
constexpr int forMarches = 2;
}

UseCDToolView* UseCDToolView::create(const std::string& marchUuid, int kind) { return initialised(new UseCDToolView, marchUuid, kind); }

bool UseCDToolView::init(const std::string& marchUuid, int kind) {
    m_marchUuid = marchUuid;
    m_kind = kind;
    if (!load("UseCDToolView", texts::speedUp)) return false;
    m_nameLabel->setString(lang(texts::untilMarchArrives));
    if (const MarchInfo* march = world()->findMarch(marchUuid)) {
        m_way = march->sType;
        m_totalTime = march->et - march->st;
    }
    return true;
}

void UseCDToolView::bindLayout(LayoutBinder& layout) {
    ShopEntryListView::bindLayout(layout);
    BIND_MEMBERS(layout, m_nameLabel, m_timeLabel, m_bar);
}

void UseCDToolView::onEnter() {
    ShopEntryListView::onEnter();
    showTime();
    refreashData();
    schedule(&UseCDToolView::onEnterFrame, countdownInterval);
    news()->addObserver(this, &UseCDToolView::refreashData, "msg_refreash_tool_data");
}

void UseCDToolView::onExit() {
    ShopEntryListView::onExit();
    notifyTutorial("SU_out");
}

void UseCDToolView::onEnterFrame(float) {
    showTime();
    if (m_remainingTime > 0) return;
    notifyTutorial("SU_" + std::to_string(m_guideId));
    popups()->removeAllPopupView();
}

/// Updates the remaining time. It is 0 once the march has turned: an item offered for the way out must not be used on the way back.
void UseCDToolView::showTime() {
    const MarchInfo* march = world()->findMarch(m_marchUuid);
    m_remainingTime = march && march->sType == m_way ? std::max(0, static_cast<int>(march->et - world()->getTime())) : 0;
    m_bar->setScaleX(1 - std::min(1.0f, static_cast<float>(m_remainingTime) / static_cast<float>(std::max(1, m_totalTime))));
    m_timeLabel->setString(CC_SECTOA(m_remainingTime));
}

/// Lists the items that the player has or can buy. Once the march is over, only the first row can be an item that the player must buy.
void UseCDToolView::refreashData(Object*) {
    std::vector<int> ids;
    bool isCovered = false;
    for (int id : ShopItemController::getInstance()->kindLists[ITEM_SPEED_UP]) {
        const ToolInfo& item = toolInfo(shopEntry(id).shopItemID);
        const bool isOnSale = shopEntry(id).price > 0 && (m_remainingTime > 0 || !isCovered);
        if (item.type2 != forMarches || (item.getCNT() < 1 && !isOnSale)) continue;
        ids.push_back(id);
        isCovered = true;
    }
    showEntries(ids);
}

TableViewCell* UseCDToolView::gridAtIndex(CCMultiColTableView* table, unsigned index) {
    if (index >= m_entryIds.size()) return nullptr;
    auto* cell = static_cast<UseToolCell*>(table->dequeueGrid());
    if (!cell) return UseToolCell::create(m_entryIds[index], m_marchUuid, m_kind);
    cell->setData(m_entryIds[index], m_marchUuid, m_kind);
    return cell;
}

Node* UseCDToolView::getGuideNode(const std::string& name) {
    if (name == "out") return hud()->m_popupReturnBtn;
    const ShopEntryCell* cell = cellOf(text::toInt(name));
    if (!cell) return nullptr;
    m_guideId = cell->getEntryId();
    return cell->getGuideNode();
}

// The row for one item

UseToolCell* UseToolCell::create(int shopId, const std::string& marchUuid, int kind) {
    return initialised(new UseToolCell, shopId, marchUuid, kind);
}

bool UseToolCell::init(int shopId, const std::string& marchUuid, int kind) {
    if (!load()) return false;
    setData(shopId, marchUuid, kind);
    return true;
}

void UseToolCell::setData(int shopId, const std::string& marchUuid, int) {
    m_marchUuid = marchUuid;
    if (const MarchInfo* march = world()->findMarch(marchUuid)) m_way = march->sType;
    showEntry(shopId);
}

void UseToolCell::onClickUseBtn(Object*, ControlEvent) {
    if (item().getCNT() > 0)
        speedUp(false);
    else
        YesNoDialog::show(lang(texts::askToBuyAndUse), Callback::create(this, &UseToolCell::onYes), price());
}

void UseToolCell::onClickBuyBtn(Object*, ControlEvent) {
    if (item().getCNT() > 0)
        onYes();
    else
        askToBuy(texts::askToBuyThisItem);
}

void UseToolCell::onYes() { buyAndUse("UseCDToolView", m_buyBtn); }

/// Uses the item that was just bought, although the player may have closed the page meanwhile.
void UseToolCell::onUseTool() {
    speedUp(true);
    if (isRunning()) notifyTutorial("SU_" + std::to_string(getEntryId()));
}

/// Speeds up the march. If it is a rally on its way out, the request contains the id of the team, and the whole rally is sped up.
/// After a purchase, the request contains the id of the team on the way back, too.
void UseToolCell::speedUp(bool isJustBought) {
    const MarchInfo* march = world()->findMarch(m_marchUuid);
    // Do not use the item if the march has turned or is home.
    if (!march || march->sType != m_way || march->et <= world()->getTime()) return;
    const bool isTeam = march->mType == MethodRally && !march->team.empty() && (isJustBought || march->sType == MarchInfo::Out);
    const int itemId = item().itemId;
    Dictionary* order = rowOf({{"marchId", isTeam ? march->team : m_marchUuid}, {"itemId", itemId}});
    if (item().getCNT() < 1) return;
    const auto used = [itemId] { items()->consume(itemId); };
    WorldMapView::doAfterMarchSpeedUp(order, Outcome(this).blocking(m_useBtn).granted(used));
}

}
