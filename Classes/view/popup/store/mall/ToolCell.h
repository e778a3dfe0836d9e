/*
 * Declares a list row for one item and the smaller rows for its possible contents. A ToolCell
 * creates its ToolRewardCells in setData and keeps them as children of m_rewardNode.
 */
#pragma once

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;
class ToolRewardInfo;

/// Row in a `ToolCell` for one thing that a chest may contain.
class ToolRewardCell : public Node, public LayoutOwner {
public:
    static ToolRewardCell* create(const ToolRewardInfo& reward);
    bool init(const ToolRewardInfo& reward);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_picNode;
    CCSafeObject<CCLabelZD> m_nameLabel, m_numLabel;
};

/// Wide row for an item. Unused in the game.
class ToolCell : public TableViewCell, public LayoutOwner {
public:
    static ToolCell* create(int itemId);
    bool init(int itemId);
    void onEnter() override;
    void onExit() override;
    void setData(int itemId);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    // The optional parameter lets the method serve both as observer of count changes and as a
    // plain call from setData.
    void showCount(Object* = nullptr);
    void onClickUseBtn(Object* sender, ControlEvent event);
    void onClickBuyBtn(Object* sender, ControlEvent event);
    void onYes();

    // An m_entryId of 0 means that the shop has no entry for the item.
    int m_itemId = 0, m_entryId = 0;
    CCSafeObject<Node> m_picNode, m_rewardNode, m_priceNode;
    CCSafeObject<CCLabelZD> m_nameLabel, m_desLabel, m_numLabel, m_priceLabel;
    CCSafeObject<Button> m_useBtn;
};

}
