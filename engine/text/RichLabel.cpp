/*
 * Shows marked text with colours, underlines and links that can be tapped. The text is parsed into
 * plain text and spans, the plain text is laid out, and each glyph finds its span through its byte
 * position. Marked glyphs are joined to stretches, which serve both as underlines and as touch
 * areas of links. A touch stores the number of the pressed link until it ends, leaves the link or
 * is cancelled. After a new parse or layout, `changed` must run before stretches are used again.
 */
#include "engine/text/RichLabel.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <utility>

#include "engine/base/Values.h"
#include "engine/control/ScrollView.h"
#include "engine/run/Director.h"
#include "engine/text/RichText.h"
#include "engine/text/TextPicture.h"

namespace engine {

namespace {

TouchDispatcher* dispatcher() { return Director::getInstance()->getTouchDispatcher(); }

/// Consecutive letters of a line with the same marks. Positions are in points from the upper left corner of the text, y downwards.
struct Stretch {
    // Points into `State::rich`, so it is valid only until the next text is parsed.
    const RichText::Span* span;
    std::uint16_t line;
    float left, right, baseline;
};

// Tint and opacity both scale the mark's colour: a red of 200 under a tint of 128 becomes about
// 100, and an alpha of 128 at opacity 128 becomes about 64.
Color4 tinted(Color4 color, Color3 tint, int opacity) {
    return premultiplied({color.r * tint.r / 255, color.g * tint.g / 255, color.b * tint.b / 255}, color.a * opacity / 255);
}

}

struct RichLabel::State {
    std::string text;
    RichText rich = RichText::parse("");
    TextStyle style;
    std::shared_ptr<const TextLayout> layout;
    std::vector<Stretch> stretches;
    // One colour for each glyph, refilled by each `draw`; kept here to reuse its memory.
    std::vector<Color4> colors;
    Color3 outlineColor;
    float outline = 0;
    // Handlers by link number. They stay when the text changes, and then apply to the links with
    // the same numbers in the new text.
    std::map<int, Ref<Callback>> targets;
    Ref<Callback> commonTarget;
    // Number of the link under the current touch, or −1.
    int pressed = -1;

    void findStretches();
};

/// Finds the letters that belong to links or are underlined, and joins neighbours to stretches. Letters are in visual order, so one mark
/// can have several stretches in a line if the text mixes writing directions.
void RichLabel::State::findStretches() {
    stretches.clear();
    for (const TextLayout::Glyph& glyph : layout->glyphs) {
        const RichText::Span& span = rich.spanAt(glyph.byte);
        if (span.link < 0 && !span.underlined) continue;
        const float right = glyph.x + glyph.width;
        Stretch* last = stretches.empty() ? nullptr : &stretches.back();
        // Spans are compared by address, so two adjacent links stay apart, and a link with a
        // coloured word in its middle gives three stretches. The gap of less than 1 point allows
        // for rounding: a glyph at 40.3 continues a stretch that ends at 40, one at 55 starts
        // another.
        if (last && last->span == &span && last->line == glyph.line && std::abs(last->right - glyph.x) < 1)
            last->right = right;
        else
            stretches.push_back({&span, glyph.line, glyph.x, right, glyph.y});
    }
}

RichLabel* RichLabel::create(const std::string& text, const std::string& font, float fontSize, Size dimensions) {
    RichLabel* label = initialised(new RichLabel);
    TextStyle& style = label->m_state->style;
    style.font = font;
    style.fontSize = fontSize;
    // Height 0 lets the layout keep all lines and fit its height to them.
    style.dimensions = Size(dimensions.width, 0);
    label->setString(text);
    return label;
}

RichLabel::RichLabel() : m_state(new State) {
    m_state->style.align = TextAlign::Left;
    setAnchorPoint(Point(0.5f, 0.5f));
    setCascade(true);
}

RichLabel::~RichLabel() = default;

void RichLabel::onEnter() {
    Node::onEnter();
    listen();
}

void RichLabel::onExit() {
    dispatcher()->removeDelegate(this);
    m_state->pressed = -1;
    Node::onExit();
}

/// Registers for touches, but only if the label has links.
void RichLabel::listen() {
    // Outside a running scene nothing is registered; `onEnter` calls this again.
    if (!isRunning()) return;
    if (getLinkCount() > 0)
        dispatcher()->addTargetedDelegate(this, 1, true);
    else
        dispatcher()->removeDelegate(this);
}

// Text and style

void RichLabel::setString(const std::string& text) {
    if (m_state->text == text) return;
    m_state->text = text;
    m_state->rich = RichText::parse(text);
    // The number refers to the links of the old text. `listen` comes last because the new text may
    // have gained its first link or lost its last.
    m_state->pressed = -1;
    changed();
    listen();
}

std::string RichLabel::getString() const { return m_state->text; }
std::string RichLabel::getPlainText() const { return m_state->rich.plain; }

void RichLabel::setDimensions(Size dimensions) {
    m_state->style.dimensions = Size(dimensions.width, 0);
    changed();
}

void RichLabel::setFontSize(float size) {
    m_state->style.fontSize = size;
    changed();
}

float RichLabel::getFontSize() const { return m_state->style.fontSize; }

void RichLabel::setAlignment(TextAlign align) {
    m_state->style.align = align;
    changed();
}

void RichLabel::setVerticalAlignment(VerticalAlign align) {
    m_state->style.verticalAlign = align;
    changed();
}

void RichLabel::setOutline(Color3 color, float width) {
    m_state->outlineColor = color;
    m_state->outline = width;
}

void RichLabel::changed() {
    m_state->layout = TextLayout::of(m_state->rich.plain, m_state->style);
    m_state->findStretches();
    setContentSize(m_state->layout->size);
}

// Links

void RichLabel::setLinkTarget(int link, Callback* callback) { m_state->targets[link] = callback ? callback->weakCopy() : nullptr; }
void RichLabel::setLinkTarget(Callback* callback) { m_state->commonTarget = callback ? callback->weakCopy() : nullptr; }
int RichLabel::getLinkCount() const { return static_cast<int>(m_state->rich.links.size()); }

std::vector<Rect> RichLabel::getLinkAreas(int link) const {
    std::vector<Rect> areas;
    const float height = std::round(1.15f * m_state->style.fontSize);
    for (const Stretch& stretch : m_state->stretches) {
        if (stretch.span->link != link) continue;
        // Turns the baseline, measured downwards, into the middle of the line, measured upwards,
        // by going up half the height of a capital letter. At font size 20 a single line is 23
        // high with its baseline at 18.6, so the middle is 23 − 18.6 + 7.1 = 11.5 and the area
        // covers 0 to 23.
        const float middle = getContentSize().height - stretch.baseline + 0.355f * m_state->style.fontSize;
        areas.emplace_back(stretch.left, middle - height / 2, stretch.right - stretch.left, height);
    }
    return areas;
}

int RichLabel::linkAt(const Touch* touch) const {
    const Point point = convertTouchToNodeSpace(touch);
    for (int link = 0; link < getLinkCount(); ++link) {
        for (const Rect& area : getLinkAreas(link)) {
            if (area.containsPoint(point)) return link;
        }
    }
    return -1;
}

bool RichLabel::ccTouchBegan(Touch* touch) {
    // A link that is hidden or scrolled out of its clip must not react. Touches beside the links
    // are declined too.
    if (!isShown() || !Renderer::isInsideClips(this, touch->getLocation())) return false;
    m_state->pressed = linkAt(touch);
    return m_state->pressed >= 0;
}

void RichLabel::ccTouchMoved(Touch* touch) {
    // Once the finger has left the link, the press is lost for good: −1 differs from the number of
    // the link if the finger returns.
    if (m_state->pressed != linkAt(touch) || ScrollView::isMovedAround(this)) m_state->pressed = -1;
}

void RichLabel::ccTouchEnded(Touch* touch) {
    // Cleared before the handler runs, so that the link no longer looks pressed whatever the
    // handler does.
    const int link = std::exchange(m_state->pressed, -1);
    if (link < 0 || link != linkAt(touch) || ScrollView::isMovedAround(this)) return;
    const auto own = m_state->targets.find(link);
    Ref<Callback> callback = own != m_state->targets.end() && own->second ? own->second : m_state->commonTarget;
    if (!callback) return;
    // The handler may remove this label or replace its own entry, so both objects are held until
    // it returns.
    Ref<RichLabel> self(this);
    callback->setObject(Integer::create(link));
    callback->execute();
}

void RichLabel::ccTouchCancelled(Touch*) { m_state->pressed = -1; }

// Drawing

void RichLabel::draw(Renderer& renderer) {
    const int opacity = getDisplayedOpacity();
    const TextLayout* layout = m_state->layout.get();
    // There is no layout before the first change, for example after `create` with an empty text.
    if (!opacity || !layout || layout->glyphs.empty()) return;
    const RichText& rich = m_state->rich;
    // Text with a colour mark ignores the label's own colour, but not the colour that cascades from its parent.
    const Color3 above = getParent() && getParent()->isCascade() ? getParent()->getDisplayedColor() : WHITE;
    const Color4 plain = premultiplied(getDisplayedColor(), opacity);
    const auto colorOf = [&](const RichText::Span& span) { return span.color ? tinted(*span.color, above, opacity) : plain; };

    // Backgrounds come first, so that the letters lie on top of them.
    for (int link = 0; link < getLinkCount(); ++link) {
        const auto& look = rich.links[static_cast<std::size_t>(link)];
        const Color4 back = link == m_state->pressed ? look.pressed : look.background;
        if (!back.a) continue;
        for (const Rect& area : getLinkAreas(link)) renderer.drawRect(area, Color4({back.r, back.g, back.b}, back.a * opacity / 255));
    }

    std::vector<Color4>& colors = m_state->colors;
    colors.clear();
    for (const TextLayout::Glyph& glyph : layout->glyphs) colors.push_back(colorOf(rich.spanAt(glyph.byte)));
    const Point upperLeft(0, getContentSize().height);
    TextPaint paint;
    paint.colors = &colors;
    paint.rim = m_state->outline;
    paint.rimColor = premultiplied(m_state->outlineColor, opacity);
    drawText(renderer, *layout, upperLeft, paint);

    const Point at = upperLeft + toWholePixels(renderer, upperLeft);
    const float pixel = 1 / Director::getInstance()->getScaleFactor();
    // An eighteenth of the font size in whole pixels, but at least one. With 2 pixels per point,
    // size 36 gives 2 points, which are 4 pixels.
    const float thickness = std::max(pixel, std::round(layout->fontSize / 18 / pixel) * pixel);
    for (const Stretch& stretch : m_state->stretches) {
        if (!stretch.span->underlined) continue;
        // A tenth of the font size below the baseline, rounded to whole pixels so that the line
        // has sharp edges.
        const float top = at.y - std::round((stretch.baseline + 0.1f * layout->fontSize) / pixel) * pixel;
        const Color4 color = colorOf(*stretch.span);
        const Vertex corner{at.x + stretch.left, top, 0, 0, color};
        // Corners are upper left, lower left, upper right, lower right; the steps below move the
        // lower and then the right ones.
        Quad line{corner, corner, corner, corner};
        line[1].y = line[3].y = top - thickness;
        line[2].x = line[3].x = at.x + stretch.right;
        renderer.draw(line, nullptr);
    }
}

}
