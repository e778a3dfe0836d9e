#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// One thing in a chest: picture, name and number.
class StoreMallCellTipReward : public Node, public LayoutOwner {
public:
    /// `type` is a reward type; `id` that of an item or a general.
    static StoreMallCellTipReward* create(int type, int id, int count, int spare, bool grey);
    bool init(int type, int id, int count, bool grey);
    Node* getPicNode() const { return m_picNode; }

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_picNode;
    CCSafeObject<CCLabelZD> m_nameText, m_numText;
};

/// What a chest holds, while a finger rests on it. Who shows it takes it away.
class StoreMallCellTip : public PopupBaseView, public LayoutOwner {
public:
    /// `contents`: "item;count|item;count".
    static StoreMallCellTip* create(const std::string& contents, const std::string& title, float width, TextAlign align);
    bool init(const std::string& contents, const std::string& title);
    /// Its upper left corner as near to the point as the window allows.
    void placeNear(Point point);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<CCLabelZD> m_titleName;
    CCSafeObject<Node> m_rewardList, m_rewardBG;
};

}
