#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// The tutorial's pointer: bobs beside a rectangle.
class ArrowAni : public Node {
public:
    enum Direction { Below = 1, Above, Right, Left };
    static ArrowAni* create(float = 0);
    bool init() override;
    /// The point is the rectangle's lower left corner.
    void play(Point point, int width, int height, int direction);
    void stop();

private:
    CCSafeObject<Sprite> m_sprite;
};

/// What the tutorial lays over the game: a dark cover whose hole alone lets touches through, the pointer, and the story.
class GuideView : public Node, public TouchDelegate, public KeypadDelegate {
public:
    static GuideView* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;

    /// With 0 the cover is an unseen wall.
    void setModelLayerOpacity(int opacity);
    void removeModelLayer();
    RenderTexture* getModelLayer() const { return m_cover; }
    /// Any `outline` but 0 lets the hole's edges sparkle.
    void addCover(Rect hole, int outline);
    void removeCover();
    Rect getHole() const { return m_hole; }
    void setArrow(Point point, int width, int height, int direction);
    void setBlockAllTouches(bool blocks) { m_blockAllTouches = blocks; }

    /// A story dialog; a caption.
    void doPlot(const std::string& plotId, bool withCover);
    void doPlot1(const std::string& textId, bool withCover);
    /// The story has been read: on to the next step.
    void playPlotOver();
    /// The story dialog's, if one shows.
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
