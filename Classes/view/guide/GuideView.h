#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// Arrow of the tutorial, which points at a rectangle and moves back and forth.
class ArrowAni : public Node {
public:
    enum Direction { Below = 1, Above, Right, Left };
    static ArrowAni* create(float = 0);
    bool init() override;
    /// `point` is the lower left corner of the rectangle at which the arrow points.
    void play(Point point, int width, int height, int direction);
    void stop();

private:
    CCSafeObject<Sprite> m_sprite;
};

/// Overlay of the tutorial: a dark cover whose hole lets taps through, the arrow, and the dialogs and captions of the story.
class GuideView : public Node, public TouchDelegate, public KeypadDelegate {
public:
    static GuideView* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;

    /// Shows the cover with this opacity. With 0, it is invisible but still blocks touches.
    void setModelLayerOpacity(int opacity);
    void removeModelLayer();
    RenderTexture* getModelLayer() const { return m_cover; }
    /// Shows the cover with this hole. If `outline` is not 0, particles mark the edges of the hole.
    void addCover(Rect hole, int outline);
    void removeCover();
    Rect getHole() const { return m_hole; }
    void setArrow(Point point, int width, int height, int direction);
    void setBlockAllTouches(bool blocks) { m_blockAllTouches = blocks; }

    /// `doPlot` shows a dialog of the story, `doPlot1` shows a caption.
    void doPlot(const std::string& plotId, bool withCover);
    void doPlot1(const std::string& textId, bool withCover);
    /// Called at the end of a story dialog. Removes the overlay and completes the current step of the tutorial.
    void playPlotOver();
    /// Returns the node in the open story dialog that the player is to tap; null if there is none.
    Node* getGuideNode() const;

    void addToFlyContainer(Node* node) { m_flyContainer->addChild(node); }
    void clearFlyContainer() { m_flyContainer->removeAllChildren(); }

    bool ccTouchBegan(Touch* touch) override;
    void keyBackClicked() override;
    bool isClickSwallowed() override;

private:
    void showCover();
    void restoreCover();
    void drawCover(Object* = nullptr);
    void addOutline();
    void addSparks(const std::string& name, Point middle, Point reach);
    void removeGuideView(Object* = nullptr);

    CCSafeObject<RenderTexture> m_cover;
    CCSafeObject<Node> m_content, m_flyContainer, m_particleContainer;
    CCSafeObject<ArrowAni> m_arrow;
    Rect m_hole;
    bool m_blockAllTouches = false;
};

}
