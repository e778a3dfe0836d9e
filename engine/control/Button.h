#pragma once

#include <functional>
#include <map>
#include <string>

#include "engine/control/Control.h"
#include "engine/scene/NineSlice.h"
#include "engine/text/Label.h"

namespace engine {

/// A button with title, colour, font size and background for each state. The normal state fills in for the others.
///
/// A button without a handler takes no touch, and a press ends when the list around it starts to drag.
class Button : public Control {
public:
    static Button* create();
    static Button* create(NineSlice* background);
    static Button* create(const std::string& title, const std::string& font, float fontSize);
    static Button* create(Node* titleLabel, NineSlice* background);
    bool init() override;

    void setTitleForState(const std::string& title, unsigned state);
    std::string getTitleForState(unsigned state) const;
    void setTitleColorForState(Color3 color, unsigned state);
    Color3 getTitleColorForState(unsigned state) const;
    void setTitleSizeForState(float fontSize, unsigned state);
    void setTitleFontForState(const std::string& font, unsigned state);
    /// A node that is a TextNode.
    void setTitleLabelForState(Node* label, unsigned state);
    Node* getTitleLabelForState(unsigned state) const;
    /// The label that shows now.
    Node* getTitleLabel() const { return m_titleLabel; }
    std::string getCurrentTitle() const;
    void setTitleAnchor(Point anchor);
    void setBackgroundSpriteForState(NineSlice* background, unsigned state);
    void setBackgroundSpriteFrameForState(SpriteFrame* frame, unsigned state);
    NineSlice* getBackgroundSpriteForState(unsigned state) const;
    NineSlice* getBackgroundSprite() const { return m_background; }

    /// At least this large; (0, 0) fits the title.
    void setPreferredSize(Size size);
    Size getPreferredSize() const { return m_preferredSize; }
    /// Whether the background follows the title's size.
    void setAdjustBackgroundImage(bool adjust);
    void setZoomOnTouchDown(bool zoom) { m_zooms = zoom; }
    bool getZoomOnTouchDown() const { return m_zooms; }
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

protected:
    bool canTakeTouch(const Touch* touch) const override;
    void stateChanged() override;

private:
    struct Look {
        std::string title;
        bool hasTitle = false, hasColor = false;
        Color3 color;
        Ref<Node> label;
        Ref<NineSlice> background;
    };
    void layOut();
    Look& look(unsigned state) { return m_looks[state]; }
    std::map<unsigned, Look> m_looks;
    Node* m_titleLabel = nullptr;
    NineSlice* m_background = nullptr;
    Size m_preferredSize;
    Point m_titleAnchor{0.5f, 0.5f};
    std::string m_clickSound = "ui_confirm";
    bool m_zooms = true, m_adjusts = true, m_pushed = false;
};

}
