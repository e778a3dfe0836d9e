#pragma once

#include <string>

#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class DynamicTiledMap;

/// Frame over the world map that previews an object at its future place, with a button to confirm and one to cancel.
class PlacementView : public PopupBaseView, public TouchDelegate {
public:
    void onEnter() override;
    void onExit() override;
    Button* getMoveButton() const { return m_moveBtn; }
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;

protected:
    static constexpr Size fourTiles{512, 288};

    /// Creates the frame in this size. Returns false if the world map is closed.
    bool initFrame(Size size);
    static DynamicTiledMap* getMapNode();
    /// Draws the building with the image set `skin` in a frame of four tiles. If `skin` is -1, draws a city of this level or, with
    /// `isKing`, the king's city.
    void drawQuarters(int level, bool isKing, int skin);
    Button* addButton(const std::string& picture, Size size, Point position);
    /// Returns the offset that moves the frame back into the window.
    Point getMovePoint() const;
    /// Moves the frame back into the window, and scrolls the map in the same direction. With `immediate`, scrolls at once, by at most 15
    /// points. Otherwise, an animation scrolls the whole distance.
    void refreshShowNode(bool immediate);
    virtual void reDraw() = 0;
    void onLandChanged(Object*);
    void onCancelClick(Object*, ControlEvent) { closeSelf(); }

    CCSafeObject<Node> m_moveNode, m_controls, m_drawNode;
    CCSafeObject<Button> m_cancelBtn, m_moveBtn;
    Point m_touchBeginPos;
    /// The kingdom that the map showed when the frame opened. If the map changes to another kingdom, the frame closes.
    int m_kingdom = 0;
    /// Space that must stay free between the frame and the left and right edges of the window, in points.
    float m_sideMargin = 0;
    bool m_touchInFrame = false;
};

}
