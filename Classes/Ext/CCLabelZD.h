#pragma once

#include <string>

#include "Classes/engine.h"

namespace engine {
class RichLabel;
}

namespace game {

/// Label in the system font. `CCLabelZD` uses it for most languages without a bitmap font.
class CCLabelZDTTF : public Label {
public:
    static CCLabelZDTTF* create();
    static CCLabelZDTTF* create(const std::string& text, float size = 30);
    static CCLabelZDTTF* create(const std::string& text, const std::string& font, float size);
    static CCLabelZDTTF* create(const std::string& text, float size, Size dimensions, TextAlign align, VerticalAlign verticalAlign);
    void setString(const std::string& text) override;
    void setFontSize(float size) override;
    void setScaleX(float scale) override;
    /// Compresses the current and each later text horizontally if it would be wider than this. 0 removes the limit.
    void setMaxWidth(float width);
    void setFntFile(const std::string&) {}
    void setAlignment(TextAlign align) { setHorizontalAlignment(align); }
    /// Does nothing. Bitmap fonts have no vertical alignment, and a text should have the same position in both kinds of fonts.
    void setVerticalAlignment(VerticalAlign) {}
    float getOriginScaleX() const { return getScaleX(); }
    float getOriginScaleY() const { return getScaleY(); }

private:
    void applyMaxWidth();
    float m_maxWidth = 0, m_fullScaleX = 1;
};

/// Label in a bitmap font. At font size 30, the images in the font have their original size. For another size, the label scales them.
class CCLabelZDBMFont : public BitmapLabel {
public:
    static CCLabelZDBMFont* create();
    static CCLabelZDBMFont* create(const std::string& text, float size = 24);
    /// Creates a label. The text has the font's original size until a font size or a scale is set.
    static CCLabelZDBMFont* create(const std::string& text, const std::string& fontFile, float width, TextAlign align);
    void setFontSize(float size) override;
    float getFontSize() const { return m_fontSize; }
    void setScale(float scale) override;
    void setScaleX(float scale) override;
    void setScaleY(float scale) override;
    float getScaleX() const override { return m_logicalX; }
    float getScaleY() const override { return m_logicalY; }
    /// Returns half of the scale that was set. The core's fixed interface demands this.
    float getScale() const override { return m_logicalX / 2; }
    float getOriginScaleX() const { return Node::getScaleX(); }
    float getOriginScaleY() const { return Node::getScaleY(); }
    /// Wraps the text at the width of `dimensions`. The height has no effect.
    void setDimensions(Size dimensions) { setWidth(m_logicalX * dimensions.width); }
    void setHorizontalAlignment(TextAlign align) { setAlignment(align); }

private:
    float m_fontSize = 24, m_logicalX = 1, m_logicalY = 1;
};

/// The standard label of all screens. It uses a bitmap font if the language has one, rich text for Arabic, and the system font otherwise.
///
/// The node's own size stays zero, and its position is that of the text's anchor point. `getContentSize` and `boundingBox` return the
/// values of the text.
class CCLabelZD : public Node, public TextNode {
public:
    static CCLabelZD* create();
    static CCLabelZD* create(const std::string& text, float size = 24);
    /// Creates a label. `font` has no effect, because the font depends on the language.
    static CCLabelZD* create(const std::string& text, const std::string& font, float size);
    static CCLabelZD* create(const std::string& text, const std::string& fontFile, float width, TextAlign align);
    static CCLabelZD* create(const std::string& text, float size, Size dimensions, TextAlign align, VerticalAlign verticalAlign);

    /// Selects the kind of font for the player's language. Labels that already exist keep their font.
    static void initFont();
    static bool canBeSupportedWithBmpFont(const std::string& language);
    static bool canUseRich(const std::string& language);
    static void enableBmFont(bool enable) { m_useBMFont = enable; }
    static void enableRichFont(bool enable) { m_useRichFont = enable; }

    /// Sets the text. Markup in it is shown as it is, because texts can contain something that players have written.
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
    /// Has no visible effect on any label.
    void setVerticalAlignment(VerticalAlign align);
    /// Has an effect only on rich text, which is used for Arabic.
    void enableStroke(Color3 color, float size);
    void setDimensions(Size dimensions);
    void setDimensions(float width, float height) { setDimensions(Size(width, height)); }
    /// Sets the file of the bitmap font. Has no effect if the language uses another kind of font.
    void setFntFile(const std::string& file);
    void setAnchorPoint(Point anchor) override { m_label->setAnchorPoint(anchor); }
    using Node::setAnchorPoint;
    void setScale(float scale) override;
    void setScaleX(float scale) override;
    void setScaleY(float scale) override { m_label->setScaleY(scale); }
    float getScale() const override { return m_label->getScale(); }
    float getScaleX() const override { return m_label->getScaleX(); }
    float getScaleY() const override { return m_label->getScaleY(); }
    /// Returns the horizontal scale at which the text is drawn. The width of `getContentSize()` times this scale is the text's width on the
    /// screen.
    float getOriginScaleX() const { return m_bitmap ? m_bitmap->getOriginScaleX() : getScaleX(); }
    float getOriginScaleY() const { return m_bitmap ? m_bitmap->getOriginScaleY() : getScaleY(); }
    Size getContentSize() const { return m_label->getContentSize(); }
    Rect boundingBox() const { return m_label->boundingBox(); }
    /// Compresses the current text horizontally if it is wider than this. Later texts are drawn with the same compression, whatever their
    /// width.
    void setMaxScaleXByWidth(float width);
    /// Compresses the current and each later text horizontally if it would be wider than this. 0 removes the limit.
    void setMaxWidth(float width);
    /// Shows the text in this font size, or in a smaller one if it would not fit into `room`. The size does not fall below 11. A width or
    /// height of 0 means no limit.
    void setFittingString(const std::string& text, float fontSize, Size room);
    /// Returns the label that this node wraps.
    Node* getFontControl() const { return m_label; }

    static bool m_useBMFont;
    static bool m_useRichFont;

private:
    template <class T>
    T* hold(T* label);
    void applyMaxWidth();
    // `m_label` is the label that this node wraps. One of `m_bitmap`, `m_system` and `m_rich` refers to the same label, depending on its
    // class. The other two are null
    Node* m_label = nullptr;
    TextNode* m_text = nullptr;
    CCLabelZDBMFont* m_bitmap = nullptr;
    CCLabelZDTTF* m_system = nullptr;
    RichLabel* m_rich = nullptr;
    float m_maxWidth = 0;
    /// The horizontal scale of text that fits into `m_maxWidth`. Longer text gets a smaller one.
    float m_fullScaleX = 1;
};

}
