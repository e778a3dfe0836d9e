#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/scene/Sprite.h"

namespace engine {

struct TextLayout;

enum class TextAlign { Left, Center, Right };
enum class VerticalAlign { Top, Center, Bottom };

/// Interface of all kinds of labels, so that a button accepts any of them as its title.
class TextNode {
public:
    virtual ~TextNode();
    virtual void setString(const std::string& text) = 0;
    virtual std::string getString() const = 0;
    virtual void setFontSize(float /*size*/) {}
    /// Returns the size of the text or its box as drawn, in the space of the node's parent.
    virtual Size getTextSize() const = 0;
};

/// Font, size, box and alignment of a system text: everything that determines the size of the drawn text.
struct TextStyle {
    std::string font;  // empty or unknown: the default font
    float fontSize = 20;
    Size dimensions;  // box of the text: (0, 0) fits the text, (w, 0) wraps at width w and fits the height, (w, h) is fixed
    TextAlign align = TextAlign::Center;
    VerticalAlign verticalAlign = VerticalAlign::Top;
    bool bold = false;
    bool operator==(const TextStyle& other) const;
};

/// Returns the size that a label with this text has. Repeated calls are cheap. A line is round(1.15 × font size) high, whatever the font.
Size measureText(const std::string& text, const TextStyle& style);

/// Label with system text, in any language. As a sprite, it can show only a part of the text: see `setTextureRect`.
///
/// The size is exact as soon as text, font or box is set; the letters are painted when the label is first drawn.
class Label : public Sprite, public TextNode {
public:
    static Label* create();
    static Label* create(const std::string& text, const std::string& font, float fontSize);
    static Label* create(const std::string& text, const std::string& font, float fontSize, Size dimensions, TextAlign align,
                         VerticalAlign verticalAlign = VerticalAlign::Top);
    Label();
    ~Label() override;
    /// Sets the text. Setting the same text again costs nothing.
    void setString(const std::string& text) override;
    std::string getString() const override { return m_text; }
    Size getTextSize() const override { return boundingBox().size; }
    virtual void setFontName(const std::string& font);
    std::string getFontName() const { return m_style.font; }
    void setFontSize(float size) override;
    float getFontSize() const { return m_style.fontSize; }
    void setDimensions(Size dimensions);
    Size getDimensions() const { return m_style.dimensions; }
    void setHorizontalAlignment(TextAlign align);
    TextAlign getHorizontalAlignment() const { return m_style.align; }
    void setVerticalAlignment(VerticalAlign align);
    VerticalAlign getVerticalAlignment() const { return m_style.verticalAlign; }
    /// Sets an outline around the letters; width 0 removes it.
    void setOutline(Color3 color, float width);
    void setShadow(Color3 color, Point offset);
    /// Sets everything that determines the size, at once.
    void setStyle(const TextStyle& style);
    const TextStyle& getStyle() const { return m_style; }
    /// Shows only a part of the text, and gives the label the size of that part. `part` is in points from the upper left corner, y
    /// downwards. A change of text or style shows the whole text again.
    void setTextureRect(Rect part);
    void draw(Renderer& renderer) override;

private:
    void changed();
    struct Extras;
    std::string m_text;
    TextStyle m_style;
    std::shared_ptr<const TextLayout> m_layout;
    std::unique_ptr<Extras> m_extras;  // most labels have none
};

/// Bitmap font (.fnt): images, positions and kerning of letters. Shared by all users of the file.
class BitmapFont : public Object {
public:
    /// Returns the font of a file, or null if the file is missing or damaged. Logs only one error for each such file.
    static BitmapFont* load(const std::string& file);
    /// Clears the cache, so that files are read again. Fonts in use stay valid.
    static void forgetAll();
    struct Letter {
        Rect rect;     // in the texture
        Point offset;  // from the upper left corner of the letter's place in the line, y downwards
        float advance = 0;
    };
    /// Returns the letter for a character; null if the font lacks the character.
    const Letter* letter(char32_t character) const;
    float kerning(char32_t first, char32_t second) const;
    float getLineHeight() const { return m_lineHeight; }
    /// Returns the font size at which the letters were painted.
    float getSize() const { return m_size; }
    bool isBold() const { return m_isBold; }
    Texture* getTexture() const { return m_texture; }

private:
    BitmapFont() = default;
    bool read(const std::string& file);
    std::unordered_map<char32_t, Letter> m_letters;
    std::unordered_map<std::uint64_t, float> m_kernings;
    Ref<Texture> m_texture;
    float m_lineHeight = 0, m_size = 0;
    bool m_isBold = false;
};

/// Label with text in a bitmap font. If the font lacks one of the characters, the whole text is shown as system text of the same size, so
/// that names in other languages can be read. The label is as wide as its longest line; only wrapped system text is as wide as the width at
/// which it wraps.
class BitmapLabel : public Node, public TextNode {
public:
    static BitmapLabel* create(const std::string& text, const std::string& fontFile, float width = -1, TextAlign align = TextAlign::Left);
    BitmapLabel();
    bool init() override;
    virtual bool init(const std::string& text, const std::string& fontFile, float width = -1, TextAlign align = TextAlign::Left);
    void setString(const std::string& text) override;
    std::string getString() const override { return m_text; }
    Size getTextSize() const override { return boundingBox().size; }
    /// Sets the font file. The old font is kept if the new one cannot be read.
    virtual void setFntFile(const std::string& file);
    std::string getFntFile() const { return m_file; }
    /// Sets the width at which lines wrap; −1 or 0 for no wrapping. The width is in the parent's space: a label that is scaled up has fewer
    /// letters in a line.
    void setWidth(float width);
    virtual void setAlignment(TextAlign align);
    /// Sets whether lines may break at any letter instead of only at spaces.
    void setLineBreakWithoutSpace(bool breaks);
    void setScale(float scale) override;
    void setScaleX(float scale) override;
    void setShader(Shader* shader) { m_shader = shader; }
    void draw(Renderer& renderer) override;

private:
    struct Glyph {
        const BitmapFont::Letter* letter;
        float x;
        int line;
    };
    void layOut();
    void layOutAsSystemText();
    void wrap(std::vector<char32_t>& characters) const;
    std::string m_text, m_file;
    std::vector<Glyph> m_glyphs;
    std::shared_ptr<const TextLayout> m_systemText;
    Ref<BitmapFont> m_font;
    Ref<Shader> m_shader;
    float m_width = -1;
    TextAlign m_align = TextAlign::Left;
    bool m_breakAnywhere = false;
};

}
