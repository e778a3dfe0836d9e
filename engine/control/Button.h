#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>

#include "engine/control/Control.h"
#include "engine/scene/NineSlice.h"
#include "engine/text/Label.h"

namespace engine {

/// Button whose title, colour, font size and background can differ for each state. What is not set for a state is the same as in the normal
/// state. The parameter `states` is a mask, so that one call can set several states.
///
/// A button without a handler ignores touches. A press is cancelled when the list around the button is dragged.
class Button : public Control {
public:
    static Button* create();
    static Button* create(NineSlice* background);
    static Button* create(const std::string& title, const std::string& font, float fontSize);
    static Button* create(Node* titleLabel, NineSlice* background);
    bool init() override;
    void onEnter() override;
    void onExit() override;

    void setTitleForState(const std::string& title, unsigned states);
    std::string getTitleForState(unsigned state) const;
    void setTitleColorForState(Color3 color, unsigned states);
    Color3 getTitleColorForState(unsigned state) const;
    void setTitleSizeForState(float fontSize, unsigned states);
    /// `label` should be a TextNode: only then are title, colour and font size applied to it.
    void setTitleLabelForState(Node* label, unsigned states);
    Node* getTitleLabelForState(unsigned state) const;
    /// Returns the title label of the current state.
    Node* getTitleLabel() const { return m_titleLabel; }
    std::string getCurrentTitle() const { return getTitleForState(getState()); }
    /// Sets the anchor of the title, which is positioned at the middle of the button.
    void setTitleAnchor(Point anchor);
    void setBackgroundSpriteForState(NineSlice* background, unsigned states);
    void setBackgroundSpriteFrameForState(SpriteFrame* frame, unsigned states);
    NineSlice* getBackgroundSpriteForState(unsigned state) const;
    /// Returns the background of the current state.
    NineSlice* getBackgroundSprite() const { return m_background; }

    /// Sets the minimum size. With (0, 0), the button fits its title and the background's own size.
    void setPreferredSize(Size size);
    Size getPreferredSize() const { return m_preferredSize; }
    /// Sets whether the background is stretched to the size of the button or keeps its own size.
    void setAdjustBackgroundImage(bool adjust);
    void setZoomOnTouchDown(bool zoom) { m_zooms = zoom; }
    /// Sets the sound effect of a click; "" for none.
    void setClickSound(const std::string& name) { m_clickSound = name; }
    std::string getClickSound() const { return m_clickSound; }

    /// Function that creates a title label. The game replaces the engine's default function by its own.
    using LabelFactory = std::function<Node*(const std::string& text, const std::string& font, float fontSize)>;
    static void setLabelFactory(LabelFactory factory);
    /// Installs the function that plays a click sound by its name.
    static void setSoundPlayer(std::function<void(const std::string& name)> player);
    static void playSound(const std::string& name);

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override;
    void setEnabled(bool enabled) override;
    /// Returns the node's transform, enlarged while the button is pressed. The scale property itself does not change, so actions can
    /// animate it.
    Transform nodeToParentTransform() const override;

protected:
    bool canTakeTouch(const Touch* touch) const override;
    void stateChanged() override;

private:
    struct Look {
        std::optional<std::string> title, font;
        std::optional<Color3> color;
        std::optional<float> fontSize;
        Ref<Node> label;
        Ref<NineSlice> background;
    };
    template <class Change>
    void change(unsigned states, Change change);
    template <class T>
    T find(unsigned state, T Look::*part) const;
    void showLook();
    void layOut();
    void endPress();
    float zoomTarget() const;
    void zoom(float seconds);

    std::map<unsigned, Look> m_looks;
    Look m_shown;  // properties that were last applied to the title label
    Node* m_titleLabel = nullptr;
    NineSlice* m_background = nullptr;
    Size m_preferredSize;
    Point m_titleAnchor{0.5f, 0.5f};
    std::string m_clickSound = "ui_confirm";
    Ref<Touch> m_finger;  // the touch that presses the button
    unsigned m_exitFrame = 0;
    float m_zoom = 1;
    bool m_zooms = true, m_adjusts = true;
};

}
