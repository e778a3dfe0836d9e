/*
 * Shows up to four items in one row of the bag and turns taps into a selection. setData parses the
 * row text and fills the slots, both for a new row and for a reused one. The row takes its own
 * touches while it is on screen and counts those in progress, which the bag checks before it
 * rebuilds the list. A tap on another item changes the shared bagSelection and posts the row text,
 * from which the bag updates itself.
 */
#include "Classes/view/popup/store/bag/StoreBagCell.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/store/ToolController.h"

namespace game {

namespace {
constexpr int touchPriority = 3;
constexpr float tapTolerance = 10, iconSide = 110;

const ViewEntry<StoreBagEffect> s_effectEntry("StoreBagEffect", &StoreBagEffect::create);
}

StoreBagCell* StoreBagCell::create(const std::string& row, Node* listNode) { return initialised(new StoreBagCell, row, listNode); }

bool StoreBagCell::init(const std::string& row, Node* listNode) {
    Node* layout = TableViewCell::init() ? CCBLoadFile("StoreBagCell", this, this) : nullptr;
    if (!layout) return false;
    setContentSize(layout->getContentSize());
    m_listNode = listNode;
    setData(row);
    return true;
}

void StoreBagCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_selectSpr);
    // These vectors are indexed by slot number from 1, while m_itemIds starts at 0.
    layout.members("m_itemNode", m_itemNodes).members("m_picBG", m_picBGs);
    layout.members("m_picNode", m_picNodes).members("m_numLabel", m_numLabels).members("m_newNode", m_newNodes);
}

void StoreBagCell::onEnter() {
    TableViewCell::onEnter();
    // The last argument leaves touches unswallowed, so the table can still scroll when a drag
    // starts on a row.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, touchPriority, false);
}

void StoreBagCell::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    // Once the delegate is removed, a touch in progress no longer reports its end. A count left
    // above zero would make the bag keep putting off its refresh.
    m_fingers = 0;
    TableViewCell::onExit();
}

void StoreBagCell::setData(const std::string& row) {
    const std::vector<std::string> ids = CCCommonUtils::splitString(row, ":");
    m_row = row;
    m_selectSpr->setVisible(false);
    for (int slot = 1; slot <= slots; ++slot) {
        // Ids missing at the end become −1: a row "7:9" fills slots 1 and 2 and leaves 3 and 4
        // empty.
        const int itemId = m_itemIds[slot - 1] = slot <= static_cast<int>(ids.size()) ? text::toInt(ids[slot - 1]) : -1;
        m_picNodes[slot]->removeAllChildren();
        // The bag hides the icon of a used item during its animation; this shows it again.
        m_picNodes[slot]->setVisible(true);
        m_itemNodes[slot]->setVisible(itemId > 0);
        if (itemId <= 0) continue;
        CCCommonUtils::createGoodsIcon(itemId, m_picNodes[slot], Size(iconSide, iconSide), m_numLabels[slot]);
        m_newNodes[slot]->setVisible(std::find(items()->newItems.begin(), items()->newItems.end(), itemId) != items()->newItems.end());
        if (itemId != items()->bagSelection) continue;
        m_selectSpr->setVisible(true);
        // The row has one selection frame for all slots, so it is moved to the slot of the
        // selected item.
        m_selectSpr->setPosition(convertToNodeSpace(m_picBGs[slot]->convertToWorldSpaceAR(Point())));
    }
}

Node* StoreBagCell::getIconOf(int itemId) const {
    const int* found = std::find(std::begin(m_itemIds), std::end(m_itemIds), itemId);
    // The offset in m_itemIds counts from 0, so an item at index 2 has its icon in m_picNodes[3].
    return found == std::end(m_itemIds) ? nullptr : m_picNodes[found - m_itemIds + 1].get();
}

bool StoreBagCell::ccTouchBegan(Touch* touch) {
    // The list is tested too, because a row that is partly scrolled out still extends beyond the
    // visible window.
    const bool isHit = isTouchInside(m_listNode, touch) && isTouchInside(this, touch);
    m_fingers += isHit;
    return isHit;
}

void StoreBagCell::ccTouchEnded(Touch* touch) {
    // Comes before the tap test so that drags are counted down as well.
    --m_fingers;
    if (!isTap(touch, tapTolerance)) return;
    for (int index = 0; index < slots; ++index)
        if (m_itemIds[index] > 0 && isTouchInside(getSlot(index + 1), touch)) return showDesByIndex(index);
}

void StoreBagCell::showDesByIndex(int index) {
    playTapSound();
    post("guide_index_change", String::create("GD_first"));
    // Stores the new selection and compares the old one with it, so a second tap on the same item
    // posts nothing.
    if (std::exchange(items()->bagSelection, m_itemIds[index]) == m_itemIds[index]) return;
    Array* place = Array::create();
    place->addObject(String::create(m_row));
    place->addObject(Integer::create(index));
    post("store.bag.show.des", place);
}

StoreBagEffect* StoreBagEffect::create() { return initialised(new StoreBagEffect); }

bool StoreBagEffect::init() {
    Node* layout = Node::init() ? CCBLoadFile("StoreBagEffect", this, this) : nullptr;
    if (layout) setContentSize(layout->getContentSize());
    return layout;
}

}
