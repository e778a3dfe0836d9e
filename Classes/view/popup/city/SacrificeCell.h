#pragma once

#include <vector>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;

/// The wish for one resource: what it brings and costs. A tap makes it.
class SacrificeOneCell : public Node, public LayoutOwner, public TouchDelegate {
public:
    /// By resource code.
    static SacrificeOneCell* create(int kind);
    bool init(int kind);
    ~SacrificeOneCell() override;
    void onEnter() override;
    void onExit() override;
    /// Shows what the record of wishes says now.
    void setData();

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override;

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    /// Of the main building.
    int neededLevel() const;
    void buyPray();

    int m_kind = 0;
    float m_touchY = 0;
    double m_lastWishTime = 0;
    CCSafeObject<Node> m_picNode, m_openNode, m_totalNode, m_goldSpr, m_cellSuoLian;
    CCSafeObject<Sprite> m_cellBg;
    CCSafeObject<CCLabelZD> m_closeDesText, m_costNumText, m_getNumText;
};

/// The row of the four wishes.
class SacrificeCell : public Node {
public:
    static constexpr int foodTag = 100;
    static SacrificeCell* create();
    bool init() override;
    void setData();

private:
    std::vector<CCSafeObject<SacrificeOneCell>> m_wishes;
};

}
