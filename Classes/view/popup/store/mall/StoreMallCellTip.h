#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// Tile for one thing in a chest: picture, name and number.
class StoreMallCellTipReward : public Node, public LayoutOwner {
public:
    /// `type` is a reward type; `id` is that of an item or a general.
    static StoreMallCellTipReward* create(int type, int id, int count, int spare, bool grey);
    bool init(int type, int id, int count, bool grey);
    Node* getPicNode() const { return m_picNode; }

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_picNode;
    CCSafeObject<CCLabelZD> m_nameText, m_numText;
};

/// Tooltip with the contents of a chest. The view that shows the tooltip also removes it.
class StoreMallCellTip : public PopupBaseView, public LayoutOwner {
public:
    /// `contents` lists the item ids with their counts, as "id;count|id;count".
    static StoreMallCellTip* create(const std::string& contents, const std::string& title, float width, TextAlign align);
    bool init(const std::string& contents, const std::string& title);
    /// Puts the tooltip's upper left corner as close to `point` as the window allows.
    void placeNear(Point point);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<CCLabelZD> m_titleName;
    CCSafeObject<Node> m_rewardList, m_rewardBG;
};

}
