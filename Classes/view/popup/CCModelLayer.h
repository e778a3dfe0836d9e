#pragma once

#include <functional>

#include "Classes/engine.h"

namespace game {

/// Invisible layer. Touches inside its area do not reach the nodes below it, except handlers with a lower priority number, such as text
/// fields. After `setRestraintTouchInside(false)`, this also applies to touches outside its area.
class CCModelLayer : public Layer {
public:
    static CCModelLayer* create();
    bool init() override;
    void setTouchPriority(int priority);
    void setRestraintTouchInside(bool restrict) { m_inside = restrict; }
    bool getRestraintTouchInside() const { return m_inside; }
    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(Touch* touch) override;

private:
    bool m_inside = true;
};

/// `CCModelLayer` with a colour that dims what is below. Calls a function of its owner when a touch on it ends.
class CCModelLayerColor : public ColorLayer {
public:
    static CCModelLayerColor* create();
    bool init() override;
    void setTouchPriority(int priority);
    void setRestraintTouchInside(bool restrict) { m_inside = restrict; }
    bool getRestraintTouchInside() const { return m_inside; }
    void setTouchFunction(std::function<void(Touch*)> function) { m_function = std::move(function); }
    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;

private:
    std::function<void(Touch*)> m_function;
    bool m_inside = true;
};

}
