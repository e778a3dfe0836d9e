#pragma once

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;

/// One reward of a tier. A touch posts "msg.repay.view.show.des" with the reward's name, description and position.
class RepayItemCell : public Node, public LayoutOwner, public TouchDelegate {
public:
    static RepayItemCell* create(const std::string& value, int type, int num);
    bool init(const std::string& value, int type, int num);
    void onEnter() override;
    void onExit() override;

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    void showResource(int type);
    bool ccTouchBegan(Touch* touch) override;

    std::string m_name, m_description;
    CCSafeObject<Node> m_nodeIcon, m_sprBG;
    CCSafeObject<CCLabelZD> m_lblNum;
};

/// Row for a tier of the repay event, with six rewards per line.
class RepayCell : public TableViewCell, public LayoutOwner {
public:
    static RepayCell* create(int tier, Node* list);
    static float heightOf(int tier);
    void setData(int tier);

private:
    void bindLayout(LayoutBinder& layout) override;
    CCSafeObject<NineSlice> m_sprBG;
    CCSafeObject<CCLabelZD> m_lblTitle;
    CCSafeObject<Node> m_nodeReward;
};

}
