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

/// What every node that shows text can do, so that buttons and layouts take any of them.
class TextNode {
public:
    virtual ~TextNode();
    virtual void setString(const std::string& text) = 0;
    virtual std::string getString() const = 0;
    virtual void setFontSize(float /*size*/) {}
    /// The extent of the text as drawn, in the node's parent.
    virtual Size getTextSize() const = 0;
};

/// What decides the size of system text.
struct TextStyle {
    std::string font;  // empty or unknown: the default font
    float fontSize = 20;
    Size dimensions;  // (0, 0): as wide as the text; (w, 0): wraps at w, as high as need be
    TextAlign align = TextAlign::Center;
    VerticalAlign verticalAlign = VerticalAlign::Top;
    bool bold = false;
    bool operator==(const TextStyle& other) const;
};

/// The size that a label with this text has; cheap when asked again. A line is round(1.15 × font size) high in
/// every script.
Size measureText(const std::string& text, const TextStyle& style);

/// System text in any script. It is a sprite, so a part of it can be cut out by its texture rectangle.
///
/// The size is right as soon as text, font or box is set; the letters are painted at the first drawing.
class Label : public Sprite, public TextNode {
public:
    static Label* create();
    static Label* create(const std::string& text, const std::string& font, float fontSize);
    static Label* create(const std::string& text, const std::string& font, float fontSize, Size dimensions, TextAlign align,
                         VerticalAlign verticalAlign = VerticalAlign::Top);
    Label();
    ~Label() override;
    /// The same text again costs nothing.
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
    /// A rim around the letters; width 0 takes it away.
    void setOutline(Color3 color, float width);
    void setShadow(Color3 color, Point offset);
    /// All that decides the size, at once.
    void setStyle(const TextStyle& style);
    const TextStyle& getStyle() const { return m_style; }
    /// Shows only this part and takes its size, until text, font or box change: points from the upper left corner.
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

/// A font made of pictures (.fnt): letters with their places and kernings. Shared by all who use the file.
class BitmapFont : public Object {
public:
    /// Null, with one error line for each file, when it is missing or damaged.
    static BitmapFont* load(const std::string& file);
    /// Reads files anew from now on; fonts in use stay.
    static void forgetAll();
    struct Letter {
        Rect rect;     // in the texture
        Point offset;  // from the upper left corner of its place in the line, y downwards
        float advance = 0;
    };
    /// Null when the font lacks it.
    const Letter* letter(char32_t character) const;
    float kerning(char32_t first, char32_t second) const;
    float getLineHeight() const { return m_lineHeight; }
    /// The size that it was painted at.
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

/// Text from a bitmap font. One that holds a sign which the font lacks is system text of the same size instead, so that
/// a name in another script can be read. The size is that of the lines, not of the width at which they wrap.
class BitmapLabel : public Node, public TextNode {
public:
    static BitmapLabel* create(const std::string& text, const std::string& fontFile, float width = -1, TextAlign align = TextAlign::Left);
    BitmapLabel();
    bool init() override;
    virtual bool init(const std::string& text, const std::string& fontFile, float width = -1, TextAlign align = TextAlign::Left);
    void setString(const std::string& text) override;
    std::string getString() const override { return m_text; }
    Size getTextSize() const override { return boundingBox().size; }
    /// A font that cannot be read leaves the old one.
    virtual void setFntFile(const std::string& file);
    std::string getFntFile() const { return m_file; }
    /// As drawn, so the label's own scale counts; −1 or 0: no wrapping.
    void setWidth(float width);
    virtual void setAlignment(TextAlign align);
    /// Wraps at any letter instead of at blanks.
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
