#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// System text that answers the same calls as the game's other labels.
class CCLabelZDTTF : public Label {
public:
    static CCLabelZDTTF* create();
    static CCLabelZDTTF* create(const std::string& text, float size = 24);
    static CCLabelZDTTF* create(const std::string& text, const std::string& font, float size);
    static CCLabelZDTTF* create(const std::string& text, float size, Size dimensions, TextAlign align, VerticalAlign verticalAlign);
    void setFntFile(const std::string&) {}
    void setAlignment(TextAlign align) { setHorizontalAlignment(align); }
    float getOriginScaleX() const { return getScaleX(); }
    float getOriginScaleY() const { return getScaleY(); }
};

/// Bitmap text with a font size: the font is painted for size 30, so its drawn scale is the logical one × size / 30.
class CCLabelZDBMFont : public BitmapLabel {
public:
    static CCLabelZDBMFont* create();
    static CCLabelZDBMFont* create(const std::string& text, float size = 24);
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
    void setDimensions(Size dimensions) { setWidth(m_logicalX * dimensions.width); }
    void setHorizontalAlignment(TextAlign align) { setAlignment(align); }

private:
    float m_fontSize = 24, m_logicalX = 1, m_logicalY = 1;
};

/// The label of every screen: bitmap text where the language has a font for it, rich or system text elsewhere.
///
/// Its own size stays zero and its place is where the text's anchor point lies; `getContentSize` and `boundingBox`
/// tell the text's.
class CCLabelZD : public Node, public TextNode {
public:
    static CCLabelZD* create();
    static CCLabelZD* create(const std::string& text, float size = 24);
    static CCLabelZD* create(const std::string& text, const std::string& font, float size);
    static CCLabelZD* create(const std::string& text, const std::string& fontFile, float width, TextAlign align);
    static CCLabelZD* create(const std::string& text, float size, Size dimensions, TextAlign align, VerticalAlign verticalAlign);

    /// Chooses the kind of text for the current language; later labels follow.
    static void initFont();
    static bool canBeSupportedWithBmpFont(const std::string& language);
    static bool canUseRich(const std::string& language);
    static void enableBmFont(bool enable) { m_useBMFont = enable; }
    static void enableRichFont(bool enable) { m_useRichFont = enable; }

    void setString(const std::string& text) override;
    std::string getString() const override;
    Size getTextSize() const override;
    void setFontSize(float size) override;
    float getFontSize() const;
    void setColor(Color3 color) override;
    Color3 getColor() const override;
    void setOpacity(int opacity) override;
    int getOpacity() const override;
    void setAlignment(TextAlign align);
    void setHorizontalAlignment(TextAlign align) { setAlignment(align); }
    void setVerticalAlignment(VerticalAlign align);
    void setDimensions(Size dimensions);
    void setDimensions(float width, float height) { setDimensions(Size(width, height)); }
    void enableStroke(Color3 color, float size);
    void setFntFile(const std::string& file);
    void setAnchorPoint(Point anchor) override;
    using Node::setAnchorPoint;
    void setScale(float scale) override;
    void setScaleX(float scale) override;
    void setScaleY(float scale) override;
    float getScale() const override;
    float getScaleX() const override;
    float getScaleY() const override;
    /// What the text is drawn at: size × this = the extent on the screen.
    float getOriginScaleX() const;
    float getOriginScaleY() const;
    Size getContentSize() const;
    Rect boundingBox() const;
    /// Squeezes text that is wider than this.
    void setMaxScaleXByWidth(float width);
    /// The label inside.
    Node* getFontControl() const;

    static bool m_useBMFont;
    static bool m_useRichFont;

private:
    CCLabelZDBMFont* m_bitmap = nullptr;
    CCLabelZDTTF* m_system = nullptr;
    class RichLabelZD* m_rich = nullptr;
};

}
