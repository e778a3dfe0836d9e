#pragma once

#include <string>

#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class DynamicTiledMap;

/// A frame over the world map that shows something where it would stand, with a button that agrees and one that does not.
class PlacementView : public PopupBaseView, public TouchDelegate {
public:
    void onEnter() override;
    void onExit() override;
    Button* getMoveButton() const { return m_moveBtn; }
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;

protected:
    static constexpr Size fourTiles{512, 288};

    /// False without a map.
    bool initFrame(Size size);
    static DynamicTiledMap* getMapNode();
    /// A city's look, or that of another picture row, in a frame of four tiles.
    void drawQuarters(int level, bool isKing, int skin);
    Button* addButton(const std::string& picture, const std::string& textId, Size size, Point position);
    /// What brings the frame back into the window.
    Point getMovePoint() const;
    /// The map goes along with the frame: a step at once, or all the way in a glide.
    void refreshShowNode(bool immediate);
    virtual void reDraw() = 0;
    void onLandChanged(Object*);
    void onCancelClick(Object*, ControlEvent) { closeSelf(); }

    CCSafeObject<Node> m_moveNode, m_controls, m_drawNode;
    CCSafeObject<Button> m_cancelBtn, m_moveBtn;
    Point m_touchBeginPos;
    /// Whose land lies under the frame. The map may go home by itself.
    int m_kingdom = 0;
    /// Kept free at the left and the right of the frame.
    float m_sideMargin = 0;
    bool m_touchInFrame = false;
};

}
