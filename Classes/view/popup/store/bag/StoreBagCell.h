#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;

/// Row of the bag with four slots. Selecting another item posts "store.bag.show.des".
class StoreBagCell : public TableViewCell, public LayoutOwner, public TouchDelegate {
public:
    static constexpr int slots = 4;
    /// `row` has the item ids, separated by ":". An empty slot has the id −1 or is missing.
    static StoreBagCell* create(const std::string& row, Node* listNode);
    bool init(const std::string& row, Node* listNode);
    void onEnter() override;
    void onExit() override;
    void setData(const std::string& row);
    /// Returns the background of a slot. Slots are counted from 1.
    Node* getSlot(int slot) const { return m_picBGs[slot]; }
    /// Returns the icon of this item; null if the item is not in this row.
    Node* getIconOf(int itemId) const;
    /// Whether a touch on the row is in progress.
    bool isTouched() const { return m_fingers > 0; }

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch*) override { --m_fingers; }

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void showDesByIndex(int index);

    std::string m_row;
    int m_itemIds[slots] = {}, m_fingers = 0;
    Weak<Node> m_listNode;
    CCSafeObject<Node> m_selectSpr;
    std::vector<CCSafeObject<Node>> m_itemNodes, m_picBGs, m_picNodes, m_newNodes;
    std::vector<CCSafeObject<CCLabelZD>> m_numLabels;
};

/// Glow effect for a used item. Unused in the game.
class StoreBagEffect : public Node {
public:
    static StoreBagEffect* create();
    bool init() override;
};

}
