/*
 * Shows the items that bring one resource or stamina, with tabs to switch between the resources.
 * m_resType drives the page: a click on a tab changes it, and updateInfo then restyles the tabs
 * and lists the matching entries. Messages about changed items or buildings lead to refreashData,
 * which also places the tabs again, while messages about changed amounts update only the numbers.
 * Each row asks before it buys, then uses the item directly or opens a dialog for the number. The
 * page and its rows share m_infoList as the node that is covered during requests.
 */
#include "Classes/view/popup/store/use/UseResToolView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/store/ShopItemController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/city/cityTypes.h"
#include "Classes/view/popup/store/bag/ToolNumSelectView.h"
#include "Classes/view/popup/store/use/ShopEntryListView.h"

namespace game {

namespace {
// These codes are indexes into m_tabs, and the lists of names and sources below follow the same
// order. A change here must be made there too. The code for stamina, 13, lies outside this range
// and has to be handled before any such lookup.
constexpr int wood = 0, food = 1, iron = 2, stone = 3;
constexpr Color3 normalColour{93, 74, 54}, chosenColour{254, 220, 165};

const ViewEntry<UseResToolView> s_entry("UseResToolView", [] { return UseResToolView::create(wood); });
}

UseResToolView* UseResToolView::create(int resType, const std::string& returnId, const std::string& origin) {
    return initialised(new UseResToolView, resType, returnId, origin);
}

bool UseResToolView::init(int resType, const std::string& returnId, const std::string& origin) {
    m_resType = resType;
    leadBackToCity(origin, text::toInt(returnId));
    if (!load("UseResToolView", texts::resources)) return false;
    // This needs the bound tabs and the table, so it can run only after load has succeeded.
    updateInfo();
    return true;
}

void UseResToolView::bindLayout(LayoutBinder& layout) {
    ShopEntryListView::bindLayout(layout);
    // The names are in the order of the resource codes. Code 2, for example, binds m_ironNode,
    // m_ironInfoNode, m_ironBtn and m_ironLabel to m_tabs[2].
    const std::string names[] = {"m_wood", "m_food", "m_iron", "m_stone"};
    for (int type = wood; type <= stone; ++type) {
        layout.member((names[type] + "Node").c_str(), m_tabs[type].node).member((names[type] + "InfoNode").c_str(), m_tabs[type].info);
        layout.member((names[type] + "Btn").c_str(), m_tabs[type].button).member((names[type] + "Label").c_str(), m_tabs[type].amount);
    }
    BIND_MEMBERS(layout, m_itemIcon, m_sourceLabel);
    // All four buttons share one handler, which finds the resource by comparing the sender with
    // the buttons in m_tabs.
    for (const char* name : {"onClickWoodBtn", "onClickFoodBtn", "onClickIronBtn", "onClickStoneBtn"})
        layout.selector(name, this, &UseResToolView::onClickTab);
}

void UseResToolView::onEnter() {
    ShopEntryListView::onEnter();
    for (const char* name : {"city_resources_update", "msg_currentStamine"})
        news()->addObserver(this, &UseResToolView::updateResInfo, name);
    for (const char* name : {"msg_refreash_tool_data", "msg_funbuild_open"}) news()->addObserver(this, &UseResToolView::refreashData, name);
    refreashData();
}

void UseResToolView::onExit() {
    ShopEntryListView::onExit();
    post("guide_index_change", String::create("RL_out"));
}

// The tabs for the resources

/// Shows one tab for each resource that the player has unlocked, or a single tab for stamina. The tabs share the width of the row.
void UseResToolView::placeTabs() {
    // The wood tab is always shown, because on the stamina page it serves as the single tab, with
    // another icon.
    std::vector<int> shown{wood};
    if (m_resType == stamina) {
        m_itemIcon->setSpriteFrame(CCLoadSprite::loadResource("icon_tili.png"));
        m_itemIcon->setScale(0.65f);
    } else {
        shown.push_back(food);
        if (buildings()->isUnlocked(ResourceType::Iron)) shown.push_back(iron);
        if (buildings()->isUnlocked(ResourceType::Stone)) shown.push_back(stone);
    }
    // The row at index n - 1 holds the positions for n tabs. If stone is unlocked but iron is not,
    // shown is {0, 1, 3}, and these tabs stand at -213, 0 and 213.
    static const std::vector<float> places[] = {{0}, {-160, 160}, {-213, 0, 213}, {-234, -78, 78, 234}};
    for (Tab& tab : m_tabs) tab.node->setVisible(false);
    for (std::size_t i = 0; i < shown.size(); ++i) {
        m_tabs[shown[i]].node->setVisible(true);
        m_tabs[shown[i]].node->setPositionX(places[shown.size() - 1][i]);
    }
}

void UseResToolView::onClickTab(Object* sender, ControlEvent) {
    for (int type = wood; type <= stone; ++type)
        if (m_tabs[type].button == sender) m_resType = type;
    updateInfo();
}

void UseResToolView::updateInfo() {
    for (int type = wood; type <= stone; ++type) {
        // Stamina has no tab of its own, so the wood tab counts as chosen. It is therefore
        // disabled as well, and a click cannot turn the stamina page into the wood page.
        const bool isChosen = type == (m_resType == stamina ? wood : m_resType);
        m_tabs[type].button->setEnabled(!isChosen);
        m_tabs[type].button->setPreferredSize(Size(151, isChosen ? 60 : 50));
        m_tabs[type].info->setPositionY(isChosen ? 5 : 0);
        m_tabs[type].amount->setColor(isChosen ? chosenColour : normalColour);
    }
    m_sourceLabel->setString(sourceText());
    // A newly chosen resource starts at the top of its list. If the ids are the same as before,
    // showEntries leaves the table alone.
    showEntries(offeredEntries(), true);
}

/// Returns a text about how to get the resource without items.
std::string UseResToolView::sourceText() const {
    static constexpr int sources[] = {FUN_BUILD_WOOD, FUN_BUILD_FOOD, FUN_BUILD_IRON, FUN_BUILD_STONE};
    if (m_resType == stamina) return lang("client.staminaReturns", std::to_string(WorldController::getStatmineIntervalTime() / 60));
    // This keeps the lookup in sources within its four elements. It must follow the test for
    // stamina, whose code is also greater than stone.
    if (m_resType > stone) return "";
    return lang("client.whereFrom", CCCommonUtils::getResourceNameByType(m_resType),
                CCCommonUtils::getNameById(std::to_string(sources[m_resType])));
}

void UseResToolView::updateResInfo(Object*) {
    for (int type = wood; type <= stone; ++type) m_tabs[type].amount->setString(CC_ITOA_K(CCCommonUtils::getCurResourceByType(type)));
    // This must come after the loop, because it replaces the amount of wood that the loop has just
    // written to the same label.
    if (m_resType == stamina) m_tabs[wood].amount->setString(CC_ITOA(world()->stamina) + "/" + CC_ITOA(data()->worldConfig.monsterCount));
}

// The list of items

std::vector<int> UseResToolView::offeredEntries() const {
    // An entry that is not on sale is still listed while the player holds its item. With a main
    // city of level 5, an entry with buyLV 8 appears only if the count is above 0.
    const int level = buildings()->getMainCityLv();
    std::vector<int> ids;
    for (int id : ShopItemController::getInstance()->kindLists[ITEM_SUPPLIES]) {
        const ShopItemLiteInfo& entry = shopEntry(id);
        const bool isOnSale = entry.price > 0 && level >= entry.buyLV;
        if (entry.type2 == m_resType && (isOnSale || toolInfo(entry.shopItemID).getCNT() > 0)) ids.push_back(id);
    }
    return ids;
}

void UseResToolView::refreashData(Object*) {
    // The tabs are placed again because a building that has just opened may have unlocked iron or
    // stone.
    placeTabs();
    showEntries(offeredEntries());
    updateResInfo();
}

TableViewCell* UseResToolView::gridAtIndex(CCMultiColTableView* table, unsigned index) {
    if (index >= m_entryIds.size()) return nullptr;
    auto* cell = static_cast<UseResToolCell*>(table->dequeueGrid());
    // The table has no row to reuse yet. Only a new row needs m_infoList, since a reused one
    // already has it from its creation.
    if (!cell) return UseResToolCell::create(m_resType, m_entryIds[index], m_infoList);
    cell->setData(m_resType, m_entryIds[index]);
    return cell;
}

Node* UseResToolView::getGuideNode(const std::string& name) const {
    // The ids are looked up only while the food tab is chosen. On the other tabs the result is
    // null, even if the entry is visible.
    const ShopEntryCell* cell = m_resType == food ? cellOf(text::toInt(name)) : nullptr;
    return cell ? cell->getGuideNode() : nullptr;
}

// The row for one item

UseResToolCell* UseResToolCell::create(int resType, int entryId, Node* listNode) {
    return initialised(new UseResToolCell, resType, entryId, listNode);
}

bool UseResToolCell::init(int resType, int entryId, Node* listNode) {
    if (!load()) return false;
    m_listNode = listNode;
    setData(resType, entryId);
    return true;
}

void UseResToolCell::setData(int, int entryId) { showEntry(entryId); }

void UseResToolCell::showCount() {
    m_numLabel->setString(lang(texts::ownedLabel) + CC_CMDITOA(item().getCNT()));
    // The use button appears only when the player holds the full amount of the entry. With an
    // amount of 10, 9 items still show the buy button. An amount of 0 counts as 1, so that an
    // empty stock never offers use.
    offerUse(item().getCNT() >= std::max(1, shopEntry(getEntryId()).amount));
}

void UseResToolCell::onClickBuyBtn(Object*, ControlEvent) { askToBuy(texts::askToBuySupplies); }

void UseResToolCell::onYes() {
    // The check comes before the purchase, so that the player does not pay for an item that is not
    // needed.
    if (!ToolController::warnIfNotNeeded(item())) buyAndUse("UseResToolView", m_listNode);
}

/// Uses the item although the player may have closed the page since buying it. Then no dialog for the number opens.
void UseResToolCell::onUseTool() {
    post("guide_index_change", String::create("RL_use_" + std::to_string(getEntryId())));
    if (ToolController::warnIfNotNeeded(item())) return;
    // With 3 items held and the page open, the player chooses how many to use. A single item is
    // used at once.
    if (isRunning() && item().getCNT() > 1)
        popups()->addPopupView(ToolNumSelectView::create(item().itemId, ToolNumSelectView::Use, m_listNode));
    else
        sendUse(m_listNode);
}

}
