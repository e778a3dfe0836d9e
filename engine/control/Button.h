#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>

#include "engine/control/Control.h"
#include "engine/scene/NineSlice.h"
#include "engine/text/Label.h"

namespace engine {

/// A button with title, colour, font size and background for each state. The normal state fills in for the others.
/// States combine into a mask, so that one call serves several.
///
/// A button without a handler takes no touch, and a press ends when the list around it starts to drag.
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
    /// A node that is a TextNode.
    void setTitleLabelForState(Node* label, unsigned states);
    Node* getTitleLabelForState(unsigned state) const;
    /// The label that shows now.
    Node* getTitleLabel() const { return m_titleLabel; }
    std::string getCurrentTitle() const { return getTitleForState(getState()); }
    /// The title's own anchor; it stands in the button's middle with it.
    void setTitleAnchor(Point anchor);
    void setBackgroundSpriteForState(NineSlice* background, unsigned states);
    void setBackgroundSpriteFrameForState(SpriteFrame* frame, unsigned states);
    NineSlice* getBackgroundSpriteForState(unsigned state) const;
    /// The background that shows now.
    NineSlice* getBackgroundSprite() const { return m_background; }

    /// At least this large; (0, 0) fits the title and the background's own size.
    void setPreferredSize(Size size);
    Size getPreferredSize() const { return m_preferredSize; }
    /// Whether the background takes the button's size, or keeps its own.
    void setAdjustBackgroundImage(bool adjust);
    void setZoomOnTouchDown(bool zoom) { m_zooms = zoom; }
    /// An effect's name; "" is silent.
    void setClickSound(const std::string& name) { m_clickSound = name; }
    std::string getClickSound() const { return m_clickSound; }

    /// Makes title labels; the game installs its own.
    using LabelFactory = std::function<Node*(const std::string& text, const std::string& font, float fontSize)>;
    static void setLabelFactory(LabelFactory factory);
    /// Plays the click sound of that name.
    static void setSoundPlayer(std::function<void(const std::string& name)> player);
    static void playSound(const std::string& name);

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override;
    void setEnabled(bool enabled) override;
    /// Grows about its middle while it is pressed; its own scale stays free for actions.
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
    Look m_shown;  // what the label got last
    Node* m_titleLabel = nullptr;
    NineSlice* m_background = nullptr;
    Size m_preferredSize;
    Point m_titleAnchor{0.5f, 0.5f};
    std::string m_clickSound = "ui_confirm";
    Ref<Touch> m_finger;  // that presses it
    unsigned m_exitFrame = 0;
    float m_zoom = 1;
    bool m_zooms = true, m_adjusts = true;
};

}
