/*
 * Declares a node that spreads the wall's pieces over two map layers, tints them on taps and
 * messages, and burns while the defence is below full.
 */
#pragma once

#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

/// The wall around the city. Unused in the game.
class WallBuild : public CCAniNode, public LayoutOwner {
public:
    static WallBuild* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;

    // Call once after create(); x and y are added to the pieces' layout positions.
    void setNamePos(int x, int y, Node* backLayer, Node* frontLayer);
    void doBuildDelete();
    bool isBurning() const { return m_burning; }

    bool ccTouchBegan(Touch* touch);
    void ccTouchEnded(Touch* touch);

    // The unused parameter lets these four serve both as message observers and as plain calls.
    void setGary(Object* = nullptr);
    void setWhite(Object* = nullptr);
    void doPlayShadow(Object* = nullptr);
    void doStopShadow(Object* = nullptr);

private:
    void bindLayout(LayoutBinder& layout) override;
    std::vector<Node*> pieces() const;
    void onEnterFrame(float seconds);
    void onClickThis(float seconds);
    void onCanClick(float seconds);

    std::vector<CCSafeObject<Node>> m_backWalls, m_frontWalls, m_touchNodes;
    CCSafeObject<Node> m_fTouchNode;
    // m_canClick is false from an accepted tap until its grey flash is over.
    bool m_canClick = true, m_burning = false;
};

}
