#pragma once

#include <vector>

#include "engine/run/Keypad.h"
#include "engine/scene/Node.h"
#include "engine/touch/Touch.h"

namespace engine {

/// Node that can receive touches and keys, by default as large as the window. Its position is that of its lower left corner.
class Layer : public Node, public TouchDelegate, public KeypadDelegate {
public:
    static Layer* create();
    Layer();
    ~Layer() override;
    bool init() override;

    /// Sets whether the layer receives touches. The layer registers for them at once if it is in the running scene, and otherwise in
    /// `onEnter`, before its children enter.
    virtual void setTouchEnabled(bool enabled);
    virtual bool isTouchEnabled() const { return m_touchEnabled; }
    enum class TouchMode { AllAtOnce, OneByOne };
    void setTouchMode(TouchMode mode);
    TouchMode getTouchMode() const { return m_touchMode; }
    void setTouchPriority(int priority);
    int getTouchPriority() const { return m_touchPriority; }
    /// Registers for touches. Override this to register in another way.
    virtual void registerWithTouchDispatcher();
    void setKeypadEnabled(bool enabled);

    void onEnter() override;
    void onExit() override;

private:
    bool m_touchEnabled = false;
    bool m_keypadEnabled = false;
    TouchMode m_touchMode = TouchMode::AllAtOnce;
    int m_touchPriority = 0;
};

/// Layer filled with one colour. With a suitable blend function, it erases what is drawn below.
class ColorLayer : public Layer {
public:
    static ColorLayer* create(Color4 color);
    static ColorLayer* create(Color4 color, float width, float height);
    bool init() override;
    bool init(Color4 color, float width, float height);
    void setBlendFunc(BlendFunc blend) { m_blend = blend; }
    BlendFunc getBlendFunc() const { return m_blend; }
    void draw(Renderer& renderer) override;

private:
    BlendFunc m_blend;
};

}
