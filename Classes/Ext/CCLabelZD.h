#pragma once

#include <string>

#include "Classes/engine.h"

namespace engine {
class RichLabel;
}

namespace game {

/// System text that answers the same calls as the game's other labels.
class CCLabelZDTTF : public Label {
public:
    static CCLabelZDTTF* create();
    static CCLabelZDTTF* create(const std::string& text, float size = 30);
    static CCLabelZDTTF* create(const std::string& text, const std::string& font, float size);
    static CCLabelZDTTF* create(const std::string& text, float size, Size dimensions, TextAlign align, VerticalAlign verticalAlign);
    void setString(const std::string& text) override;
    void setFontSize(float size) override;
    void setScaleX(float scale) override;
    /// As in `CCLabelZD`.
    void setMaxWidth(float width);
    void setFntFile(const std::string&) {}
    void setAlignment(TextAlign align) { setHorizontalAlignment(align); }
    /// Stays as it was made, so that a box looks the same as with bitmap text.
    void setVerticalAlignment(VerticalAlign) {}
    float getOriginScaleX() const { return getScaleX(); }
    float getOriginScaleY() const { return getScaleY(); }

private:
    void applyMaxWidth();
    float m_maxWidth = 0, m_fullScaleX = 1;
};

/// Bitmap text with a font size: the font is painted for size 30, so its drawn scale is the logical one × size / 30.
class CCLabelZDBMFont : public BitmapLabel {
public:
    static CCLabelZDBMFont* create();
    static CCLabelZDBMFont* create(const std::string& text, float size = 24);
    /// At the font's own size until a size or scale is set.
    static CCLabelZDBMFont* create(const std::string& text, const std::string& fontFile, float width, TextAlign align);
    void setFontSize(float size) override;
    float getFontSize() const { return m_fontSize; }
    void setScale(float scale) override;
    void setScaleX(float scale) override;
    void setScaleY(float scale) override;
    float getScaleX() const override { return m_logicalX; }
    float getScaleY() const override { return m_logicalY; }
    /// Half the logical scale, as layouts that measure with it expect.
    float getScale() const override { return m_logicalX / 2; }
    float getOriginScaleX() const { return Node::getScaleX(); }
    float getOriginScaleY() const { return Node::getScaleY(); }
    /// Only the width counts: the text wraps there.
    void setDimensions(Size dimensions) { setWidth(m_logicalX * dimensions.width); }
    void setHorizontalAlignment(TextAlign align) { setAlignment(align); }

private:
    float m_fontSize = 24, m_logicalX = 1, m_logicalY = 1;
};

/// The label of every screen: bitmap text where the language has a font for it, rich text in Arabic, system text elsewhere.
///
/// Its own size stays zero and its place is where the text's anchor point lies; `getContentSize` and `boundingBox`
/// tell the text's.
class CCLabelZD : public Node, public TextNode {
public:
    static CCLabelZD* create();
    static CCLabelZD* create(const std::string& text, float size = 24);
    /// The language chooses the font, not the caller.
    static CCLabelZD* create(const std::string& text, const std::string& font, float size);
    static CCLabelZD* create(const std::string& text, const std::string& fontFile, float width, TextAlign align);
    static CCLabelZD* create(const std::string& text, float size, Size dimensions, TextAlign align, VerticalAlign verticalAlign);

    /// Chooses the kind of text for the current language; later labels follow.
    static void initFont();
    static bool canBeSupportedWithBmpFont(const std::string& language);
    static bool canUseRich(const std::string& language);
    static void enableBmFont(bool enable) { m_useBMFont = enable; }
    static void enableRichFont(bool enable) { m_useRichFont = enable; }

    /// Shown as it stands, whatever marks it holds: most texts hold what a player typed.
    void setString(const std::string& text) override;
    std::string getString() const override;
    Size getTextSize() const override { return m_text->getTextSize(); }
    void setFontSize(float size) override;
    float getFontSize() const;
    void setColor(Color3 color) override { m_label->setColor(color); }
    Color3 getColor() const override { return m_label->getColor(); }
    void setOpacity(int opacity) override { m_label->setOpacity(opacity); }
    int getOpacity() const override { return m_label->getOpacity(); }
    void setAlignment(TextAlign align);
    void setHorizontalAlignment(TextAlign align) { setAlignment(align); }
    /// Of rich text only, like the stroke.
    void setVerticalAlignment(VerticalAlign align);
    void enableStroke(Color3 color, float size);
    void setDimensions(Size dimensions);
    void setDimensions(float width, float height) { setDimensions(Size(width, height)); }
    /// Of bitmap text only.
    void setFntFile(const std::string& file);
    void setAnchorPoint(Point anchor) override { m_label->setAnchorPoint(anchor); }
    using Node::setAnchorPoint;
    void setScale(float scale) override;
    void setScaleX(float scale) override;
    void setScaleY(float scale) override { m_label->setScaleY(scale); }
    float getScale() const override { return m_label->getScale(); }
    float getScaleX() const override { return m_label->getScaleX(); }
    float getScaleY() const override { return m_label->getScaleY(); }
    /// What the text is drawn at: size × this = the extent on the screen.
    float getOriginScaleX() const { return m_bitmap ? m_bitmap->getOriginScaleX() : getScaleX(); }
    float getOriginScaleY() const { return m_bitmap ? m_bitmap->getOriginScaleY() : getScaleY(); }
    Size getContentSize() const { return m_label->getContentSize(); }
    Rect boundingBox() const { return m_label->boundingBox(); }
    /// Narrows the present text if it is drawn wider than this. Later texts keep that scale: see `setMaxWidth`.
    void setMaxScaleXByWidth(float width);
    /// Narrows every text that would be drawn wider than this, and only those. 0 removes the limit.
    void setMaxWidth(float width);
    /// Shows the text in this font size, or in a smaller one when it would not fit. A width or height of 0 is free.
    void setFittingString(const std::string& text, float fontSize, Size room);
    /// The label inside.
    Node* getFontControl() const { return m_label; }

    static bool m_useBMFont;
    static bool m_useRichFont;

private:
    template <class T>
    T* hold(T* label);
    void applyMaxWidth();
    // One label, seen in its ways; of the last three, one is there
    Node* m_label = nullptr;
    TextNode* m_text = nullptr;
    CCLabelZDBMFont* m_bitmap = nullptr;
    CCLabelZDTTF* m_system = nullptr;
    RichLabel* m_rich = nullptr;
    float m_maxWidth = 0;
    /// The horizontal scale of text that is not narrowed.
    float m_fullScaleX = 1;
};

}
