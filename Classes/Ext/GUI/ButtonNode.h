#pragma once

#include <functional>

#include "Classes/engine.h"

namespace game {

/// Touch area without an image, centred on the node's position.
///
/// If `touchBegan` is set, it also receives touches outside the area, and returns whether this node handles the touch. Otherwise, the node
/// handles all touches that begin inside the area. The functions whose names begin with `do` receive whether the touch is inside the area.
class ButtonNode : public Node, public TouchDelegate {
public:
    using TouchBegan = std::function<bool(ButtonNode*, Touch*)>;
    using TouchFunction = std::function<void(ButtonNode*, Touch*)>;
    using InsideFunction = std::function<void(bool isInside)>;

    static ButtonNode* create(Size touchSize);
    void onEnter() override;
    void onExit() override;

    void setTouchSize(Size size) { m_touchSize = size; }
    Size getTouchSize() const { return m_touchSize; }
    void setPriority(int priority);
    int getPriority() const { return m_priority; }
    void setSwallow(bool swallow);
    bool getSwallow() const { return m_swallow; }
    bool isTouchInNode(const Touch* touch) const;

    TouchBegan touchBegan;
    TouchFunction touchMoved, touchEnded, touchCancelled;
    InsideFunction doBegin, doMove, doEnd, doCancel;

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override { tell(touch, touchMoved, doMove); }
    void ccTouchEnded(Touch* touch) override { tell(touch, touchEnded, doEnd); }
    void ccTouchCancelled(Touch* touch) override { tell(touch, touchCancelled, doCancel); }

private:
    void listen();
    void tell(Touch* touch, TouchFunction function, InsideFunction plain);
    Size m_touchSize;
    int m_priority = 1;
    bool m_swallow = false;
};

}
