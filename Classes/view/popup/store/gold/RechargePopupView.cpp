/*
 * Lists the payment methods and starts the payment with the one that is tapped. The rows come from
 * the shared map returned by channels(), which has to be filled before the page is created. Each
 * row remembers its channel, and tableCellTouched passes that on together with the pack and the
 * source given to create.
 */
#include "Classes/view/popup/store/gold/RechargePopupView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/store/PayController.h"
#include "Classes/view/popup/store/gold/OfferNode.h"

namespace game {

namespace {
// Returns the node with its own type, so that the caller can go on setting it up in the same
// expression.
template <class T>
T* place(Node* parent, T* node, Point position) {
    node->setPosition(position);
    parent->addChild(node);
    return node;
}
}

Recharge* Recharge::create(const std::string& channel, const std::string& name) {
    auto* cell = initialised(new Recharge);
    cell->m_channel = channel;
    cell->setContentSize(Size(640, 159));
    Sprite* picture = place(cell, CCLoadSprite::createSprite(channel + ".png", true), Point(110, 80));
    picture->setScaleX(channel == "Ycoin" ? 0.576f : 1.2f);
    picture->setScaleY(channel == "Ycoin" ? 0.9f : 1.2f);
    CCLabelZD* label = place(cell, CCLabelZD::create(name, 30), Point(230, 80));
    label->setFntFile("pve_fnt_title.fnt");
    label->setAnchorPoint(Point(0, 0.5f));
    place(cell, CCLoadSprite::createScale9Sprite("mail_separate3.png"), Point(320, 3))->setPreferredSize(Size(640, 4));
    place(cell, CCLoadSprite::createSprite("UI_world_Arrow.png"), Point(580, 80));
    return cell;
}

// The map is created on the first call and handed out by reference, so what a caller changes in it
// is seen by the page.
std::map<int, std::string>& RechargePopupView::channels() {
    static std::map<int, std::string> list;
    return list;
}

RechargePopupView* RechargePopupView::create(GoldExchangeItem* pack, const std::string& source) {
    return initialised(new RechargePopupView, pack, source);
}

bool RechargePopupView::init(GoldExchangeItem* pack, const std::string& source) {
    if (!pack || !initWithLayout("RechargeViewCCB")) return false;
    m_pack = pack;
    m_source = source;
    TableView* table = addTable(m_listContainer, this);
    table->setTableDelegate(this);
    return true;
}

void RechargePopupView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::goldTitle));
}

TableViewCell* RechargePopupView::tableCellAtIndex(TableView* table, long index) {
    // The dequeued cell is not refilled; each row is built anew from the map.
    table->dequeueCell();
    // The table counts from 0 and the map from 1, so row 0 shows the entry with key 1.
    const auto entry = channels().find(static_cast<int>(index) + 1);
    const auto parts = CCCommonUtils::splitString(entry == channels().end() ? "" : entry->second, ",");
    // An entry that is missing or has no comma yields no cell. Fields after the second are
    // ignored.
    return parts.size() < 2 ? nullptr : Recharge::create(parts[0], parts[1]);
}

void RechargePopupView::tableCellTouched(TableView*, TableViewCell* cell) {
    // The cast holds because tableCellAtIndex creates no other type of cell.
    payments()->payNorrow(m_pack->id, m_pack->dollar, m_pack->gold_doller, m_source, static_cast<Recharge*>(cell)->getChannel());
}

}
