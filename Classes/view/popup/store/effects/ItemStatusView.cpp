/*
 * Lists kinds of effects with their remaining time, and opens a page of items when a row is
 * touched. The kinds are chosen once, in init, which also fills the shared cache from which the
 * rows take their icons; later updates only redraw the rows. Each table cell wraps a content node
 * that is switched to another kind when the cell is reused. A kind is an index into s_texts,
 * whereas the cache, the times and the messages use the kind plus one.
 */
#include "Classes/view/popup/store/effects/ItemStatusView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/GameController.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/net/request/lord.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/store/effects/StatusTime.h"
#include "Classes/view/popup/store/effects/UseItemStatusView.h"

namespace game {

namespace {
// The order here is the order of the rows. Kinds 4 and 8 to 12 have texts but are not listed.
constexpr int kindsOfItems[] = {0, 1, 2, 3, 5, 6, 7, 13};
/// Kinds of effects that no item starts, with their status ids. The page lists those that are running when it opens.
const std::map<int, int> s_grantedKinds{{14, 501051}, {15, 501050}};

// Text ids for one kind: the row shows the name and the summary, and the page opened from it gets
// the name and the description.
struct Texts {
    const char *name, *summary, *description;
};
// Indexed by kind, so entries must keep their places: kind 13 is larger marches, and 14 and 15 are
// the granted kinds. The description is empty exactly for the kinds whose rows open no page or
// that are not listed.
constexpr Texts s_texts[] = {{texts::peaceTreaty, texts::againstAttacksOnCity, texts::whatPeaceTreatyDoes},
                             {texts::attackBoost, texts::troopsStrikeHarder, texts::whatAttackBoostDoes},
                             {texts::defenceBoost, texts::troopsHoldOutLonger, texts::whatDefenceBoostDoes},
                             {texts::antiScoutBoost, texts::againstEnemyScouts, texts::whatAntiScoutDoes},
                             {texts::outputBoost, texts::fieldsYieldMore, ""},
                             {texts::lessUpkeep, texts::troopsEatLess, texts::whatLessUpkeepDoes},
                             {texts::decoyArmy, texts::armyLooksLarger, texts::whatDecoyArmyDoes},
                             {texts::fasterGathering, texts::forGatherersInWorld, texts::whatGatheringBoostDoes},
                             {texts::fasterGathering, texts::gatherersWorkFaster, ""},
                             {texts::woodOutput, texts::sawmillsYieldMore, ""},
                             {texts::foodOutput, texts::farmsYieldMore, ""},
                             {texts::ironOutput, texts::ironMinesYieldMore, ""},
                             {texts::stoneOutput, texts::quarriesYieldMore, ""},
                             {texts::largerMarches, texts::moreTroopsEachMarch, texts::whatLargerMarchesDo},
                             {texts::guardedStores, texts::nobodyPlundersStores, ""},
                             {texts::warFever, texts::troopsEagerForBattle, ""}};

const ViewEntry<ItemStatusView> s_entry("ItemStatusView", [] { return ItemStatusView::create(); });
}

ItemStatusView* ItemStatusView::create() { return initialised(new ItemStatusView); }

bool ItemStatusView::init() {
    if (!initWithLayout("ItemStatusView02")) return false;
    setShowUItype(HudPage);
    setCleanFunction([] { CCLoadSprite::releaseDynamicResourceByType(CCLoadSpriteType_GOODS); });
    // Must run before the table is added, because the cells are built from m_kinds.
    chooseKinds();
    m_table = addTable(m_infoList, this);
    m_table->setTableDelegate(this);
    // Comes after the table exists, because updateInfo reloads it. Until the answer arrives, the
    // rows show the times already known.
    request::activeStatuses(Outcome(this).blocking().granted(&ItemStatusView::updateInfo));
    return true;
}

void ItemStatusView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_infoList); }

void ItemStatusView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::cityBoosts));
}

// Sends no request; it redraws the rows from the data at hand.
void ItemStatusView::askServer() { reloadInPlace(m_table); }

Array* ItemStatusView::getTypeArray(int kindKey) { return CCCommonUtils::getTypeArray(kindKey); }

// Rebuilds the cache under keys of kind plus one, so kind 13 is stored under 14. An empty list is
// cached too, but its kind gets no row. Granted kinds follow the item kinds, and only if their end
// time is still ahead. The method appends to m_kinds, so a second call would duplicate rows.
void ItemStatusView::chooseKinds() {
    auto& lists = items()->kindCache;
    lists.clear();
    for (int kind : kindsOfItems) {
        lists[kind + 1] = getTypeArray(kind + 1);
        if (lists[kind + 1]->count() > 0) m_kinds.push_back(kind);
    }
    for (const auto& [kind, status] : s_grantedKinds) {
        const auto end = data()->effectStates.find(status);
        if (end != data()->effectStates.end() && end->second > now()) m_kinds.push_back(kind);
    }
}

void ItemStatusView::updateInfo(Object*) {
    // The answer may arrive while the page is not on the stage; it is then ignored.
    if (isRunning()) reloadInPlace(m_table);
}

TableViewCell* ItemStatusView::tableCellAtIndex(TableView* table, long index) {
    // The cast holds because this method gives the table no other type of cell.
    auto* cell = static_cast<NewItemStatusTypeCell*>(table->dequeueCell());
    if (!cell) return NewItemStatusTypeCell::create(m_kinds[index], m_infoList);
    cell->setData(m_kinds[index], m_infoList);
    return cell;
}

void ItemStatusView::tableCellTouched(TableView*, TableViewCell* cell) {
    const int kind = m_kinds[cell->getIdx()];
    // No item starts these effects, so there is no page to open.
    if (s_grantedKinds.count(kind)) return;
    const Texts& effect = s_texts[kind];
    // The page expects the key, not the index: kind 5 is passed as 6, while its texts come from
    // entry 5.
    popups()->openPage(UseItemStatusView::create(kind + 1, lang(effect.name), lang(effect.description)));
}

// The row for one kind of effect

NewItemStatusTypeCell* NewItemStatusTypeCell::create(int kind, Node* listNode) {
    NewItemStatusTypeCell* cell = initialised(new NewItemStatusTypeCell);
    if (cell) cell->setData(kind, listNode);
    return cell;
}

void NewItemStatusTypeCell::setData(int kind, Node* listNode) {
    // A reused cell already has its content and only changes the kind, so the layout is loaded
    // once for each cell.
    if (m_content) return m_content->setType(kind);
    m_content = ItemStatusTypeCell::create(kind, listNode);
    addChild(m_content);
}

ItemStatusTypeCell* ItemStatusTypeCell::create(int kind, Node* listNode) { return initialised(new ItemStatusTypeCell, kind, listNode); }

bool ItemStatusTypeCell::init(int kind, Node*) {
    // The layout must be loaded before setType, which writes to the nodes bound from it.
    if (!CCAniNode::init() || !CCBLoadFile("ItemStatusTypeCell02", this, this)) return false;
    setType(kind);
    return true;
}

void ItemStatusTypeCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_nameTxt, m_descTxt, m_timeTxt, m_iconNode, m_barNode, m_progress, m_sprArrow);
}

void ItemStatusTypeCell::onEnter() {
    CCAniNode::onEnter();
    news()->addObserver(this, &ItemStatusTypeCell::resetTime, "msg.item.status.time.change");
    // Brings the time up to date on entering, since the timer does not tick while the row is off
    // the stage.
    freshData();
}

void ItemStatusTypeCell::onExit() {
    // Pairs with onEnter, so a row outside the stage gets no messages and does not register twice
    // when it returns.
    news()->removeAllObservers(this);
    CCAniNode::onExit();
}

void ItemStatusTypeCell::setType(int kind) {
    // Set first, because showIcon and freshData read it. The arrow appears only for kinds that
    // react to a touch.
    m_kind = kind;
    m_nameTxt->setString(lang(s_texts[kind].name));
    m_descTxt->setString(lang(s_texts[kind].summary));
    m_sprArrow->setVisible(!s_grantedKinds.count(kind));
    showIcon();
    freshData();
}

// A granted kind gets a background and a picture named after its status id, such as
// "501051_status.png" for kind 14, each fitted to 92. Other kinds borrow the icon of the first
// item in their cached list, and stay without one if there is no such item.
void ItemStatusTypeCell::showIcon() {
    // Without this, a reused row would pile the new icon on the old one.
    m_iconNode->removeAllChildren();
    if (const auto granted = s_grantedKinds.find(m_kind); granted != s_grantedKinds.end()) {
        for (const std::string& picture : {std::string("item_bg_green.png"), std::to_string(granted->second) + "_status.png"})
            m_iconNode->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(picture), 92));
        return;
    }
    const Array* rows = items()->kindCache[m_kind + 1];
    if (const Dictionary* first = rows ? rows->dictAt(0) : nullptr)
        CCCommonUtils::createGoodsIcon(first->intForKey("shopItemID"), m_iconNode, Size(116, 116));
}

// Shows the current time and keeps the timer in step with it: it runs only while the effect does.
// The isScheduled check leaves a running timer alone, since this method is called repeatedly. A
// share of 0.25 scales the bar to a quarter of its width.
void ItemStatusTypeCell::freshData() {
    const StatusTime time = StatusTime::of(m_kind + 1);
    m_barNode->setVisible(time.isRunning());
    m_progress->setScaleX(time.share);
    m_timeTxt->setString(lang(texts::timeLeft, CC_SECTOA(time.remaining)));
    if (!time.isRunning())
        unschedule(&ItemStatusTypeCell::updateTime);
    else if (!isScheduled(&ItemStatusTypeCell::updateTime))
        schedule(&ItemStatusTypeCell::updateTime, countdownInterval);
}

void ItemStatusTypeCell::resetTime(Object* kindKey) {
    // The message carries the key, so 6 refreshes only the row of kind 5. A null or non-integer
    // object is ignored.
    if (const auto* key = dynamic_cast<Integer*>(kindKey); key && key->intValue() == m_kind + 1) freshData();
}

}
