#pragma once

#include <vector>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;

/// Button for a wish for one resource, with its amount and its price.
class SacrificeOneCell : public Node, public LayoutOwner, public TouchDelegate {
public:
    /// `kind` is a resource code.
    static SacrificeOneCell* create(int kind);
    bool init(int kind);
    ~SacrificeOneCell() override;
    void onEnter() override;
    void onExit() override;
    /// Updates the texts from the model's record of wishes.
    void setData();

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override;

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    void buyPray();

    int m_kind = 0;
    float m_touchY = 0;
    double m_lastWishTime = 0;
    CCSafeObject<Node> m_picNode, m_openNode, m_totalNode, m_goldSpr, m_cellSuoLian;
    CCSafeObject<Sprite> m_cellBg;
    CCSafeObject<CCLabelZD> m_closeDesText, m_costNumText, m_getNumText;
};

/// Row with the four wishes.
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
