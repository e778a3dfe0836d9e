/*
 * Checks the sizes of labels, where their lines break and how they look on screen. The first group
 * of tests only measures, through labels or directly with measureText(), and compares the results
 * with known line heights. The second group puts labels on a canvas, draws a frame and examines
 * the pixels, mostly through the bounding box of everything that is not background. Those tests
 * need a new shoot() after each change and must remove old labels before they look at the next
 * one.
 */
#include "engine/text/Label.h"

#include "engine/base/Utf8.h"
#include "engine/run/Director.h"
#include "engine/scene/Scene.h"
#include "engine/text/TextLayout.h"
#include "tests/support/Canvas.h"

namespace engine {

namespace {

constexpr Color4 black{0, 0, 0, 255};

struct Script {
    const char* name;
    const char* text;
};

const Script scripts[] = {
    {"Latin", "Ünïcode gj"},     {"Cyrillic", "Съешь ещё булок"},  {"Arabic", "مرحبا بالعالم"}, {"Thai", "ที่ยิ่งใหญ่"},
    {"Chinese", "欢迎来到城市"}, {"Japanese", "ようこそカタカナ"}, {"Korean", "위대한 도시"},
};

/// Returns the bounding box of all pixels that differ clearly from the black background.
Rect inked(const Canvas& canvas) {
    // The box starts inside out, so that the first pixel found sets all four sides. If nothing is
    // drawn, the returned size is negative.
    float left = 640, right = 0, bottom = 852, top = 0;
    for (int y = 0; y < 852; ++y) {
        for (int x = 0; x < 640; ++x) {
            // Pixels are sampled at their centres, so the box runs from centre to centre: ink in
            // the columns 10 to 19 gives a width of 9.
            const Point point(static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f);
            if (isNear(canvas.at(point), black, 40)) continue;
            left = std::min(left, point.x), right = std::max(right, point.x);
            bottom = std::min(bottom, point.y), top = std::max(top, point.y);
        }
    }
    return {left, bottom, right - left, top - bottom};
}

// A width of 0 means no wrapping, and a height of 0 lets the height follow the number of lines.
TextStyle boxed(float width, float height = 0, float fontSize = 20) {
    TextStyle style;
    style.fontSize = fontSize;
    style.dimensions = Size(width, height);
    return style;
}

}

/// Tests of label sizes. Screens use these sizes before anything is drawn, so these tests draw nothing.
class Labels : public Stage {};

TEST_F(Labels, LineHeightIsTheSameInEveryScript) {
    for (const Script& script : scripts) {
        // The heights match 1.15 times the font size, rounded: 24 gives 27.6 and so 28. They must
        // not depend on the script, or rows with mixed languages would differ in height.
        for (const auto& [fontSize, height] : {std::pair(20.0f, 23.0f), {21.0f, 24.0f}, {24.0f, 28.0f}, {30.0f, 35.0f}}) {
            const Label* label = Label::create(script.text, "", fontSize);
            EXPECT_EQ(label->getContentSize().height, height) << script.name << " at " << fontSize;
            EXPECT_GT(label->getContentSize().width, fontSize) << script.name;
        }
    }
}

TEST_F(Labels, SizesAreExactBeforeAnythingIsDrawn) {
    const std::string text = "A message that is too long for one line of the bubble";
    Label* label = Label::create();
    // A label without text has no size at all, not even the height of a line.
    EXPECT_EQ(label->getContentSize(), Size());
    label->setString(text);
    const Size line = label->getContentSize();
    EXPECT_EQ(line.height, 23);
    label->setDimensions(Size(290, 0));
    // The width is that of the box rather than of the text, and the height is that of two lines, 2
    // × 23.
    EXPECT_EQ(label->getContentSize(), Size(290, 46));
    EXPECT_EQ(label->getContentSize(), measureText(text, boxed(290)));
    label->setFontSize(24);
    EXPECT_EQ(label->getContentSize(), measureText(text, boxed(290, 0, 24)));
    label->setDimensions(Size(200, 100));
    // With both dimensions given, the box alone decides the size, however much text there is.
    EXPECT_EQ(label->getContentSize(), Size(200, 100));
    // An empty size removes the box. The first size must then come back exactly, with nothing left
    // over from the steps between.
    label->setDimensions(Size());
    label->setFontSize(20);
    EXPECT_EQ(label->getContentSize(), line);

    scene()->addChild(label);
    Director::getInstance()->setFrameSize(1080, 1920);
    frames();
    EXPECT_EQ(label->getContentSize(), line) << "sizes must not depend on stage and pixels";
}

TEST_F(Labels, LinesBreakWhereTheTextAllows) {
    struct Case {
        const char* name;
        const char* text;
        float width;
        int lines;
    };
    const Case cases[] = {
        {"blank line kept", "a\n\nb", 0, 3},
        {"carriage return", "a\r\nb", 0, 2},
        {"no box, no wrapping", "many words that would otherwise need more than only one line", 0, 1},
        {"long word", "Donaudampfschifffahrtsgesellschaft", 100, 4},
        {"Chinese has no blanks", "欢迎来到伟大的城市领主大人", 105, 3},
        {"Thai has no blanks", "ยินดีต้อนรับสู่เมืองที่ยิ่งใหญ่", 150, 2},
    };
    // A word wider than its box is broken inside the word, and a carriage return with a line feed
    // counts as one break.
    for (const Case& c : cases) EXPECT_EQ(measureText(c.text, boxed(c.width)).height, 23 * c.lines) << c.name;
    EXPECT_GT(measureText("    a", boxed(0)).width, measureText("a", boxed(0)).width + 15) << "leading blanks are kept";
}

TEST_F(Labels, LongTextsWithoutBlanksBreakBetweenWords) {
    constexpr int words = 60;
    for (const std::string word : {"ประเทศ", "🇩🇪"}) {
        // The hyphen takes one byte, so words begin at byte 1 plus a multiple of their length. A
        // flag has 8 bytes, so the second one begins at byte 9, and 9 % 8 is 1. A break inside a
        // word or flag gives another remainder.
        std::string text = "-";
        for (int i = 0; i < words; ++i) text += word;
        for (int width = 200; width < 400; width += 10) {
            int line = 0;
            // The exchange stores the current line and returns the previous one, so only the first
            // glyph of a new line is checked.
            for (const TextLayout::Glyph& glyph : TextLayout::of(text, boxed(static_cast<float>(width)))->glyphs)
                if (glyph.line != std::exchange(line, glyph.line)) EXPECT_EQ(glyph.byte % word.size(), 1u) << word << " at width " << width;
        }
    }
}

TEST_F(Labels, OddTextsAndStylesAreHarmless) {
    EXPECT_EQ(measureText("name", boxed(0)).height, 23);
    TextStyle unknown;
    unknown.font = "Helevtica";
    EXPECT_EQ(measureText("name", unknown), measureText("name", TextStyle())) << "an unknown font falls back";
    // These bytes are not valid UTF-8: 0xff never occurs in it, and the other two sequences lack
    // their last byte.
    const std::string broken = "a\xff\xc3 b\xe4\xb8";
    EXPECT_EQ(measureText(broken, boxed(0)).height, 23);
    EXPECT_EQ(measureText(std::string("a\0b", 3), boxed(0)).height, 23);
    // Zero, negative and undefined font sizes give an empty label.
    for (const float fontSize : {0.0f, -5.0f, std::nanf("")}) EXPECT_EQ(Label::create("text", "", fontSize)->getContentSize(), Size());
    // A box narrower than a letter must still take one letter per line, or wrapping could never
    // advance. Four lines are 92 high.
    EXPECT_GT(measureText("text", boxed(1)).height, 80) << "one letter per line";
}

TEST_F(Labels, RepeatedMeasurementsAreCheap) {
    std::vector<std::string> rows;
    for (int i = 0; i < 10000; ++i) rows.push_back("Message " + std::to_string(i));
    const auto measureAll = [&] {
        const auto start = std::chrono::steady_clock::now();
        for (const std::string& row : rows) measureText(row, boxed(290));
        return std::chrono::steady_clock::now() - start;
    };
    const auto first = measureAll(), again = measureAll();
    // This only holds if the results for all 10000 rows are remembered. A smaller memory would
    // make the second round as slow as the first.
    EXPECT_LT(again * 4, first);
}

TEST_F(Labels, ALongWordWrapsAboutAsFastAsATextWithBlanks) {
    constexpr int length = 16000;
    std::string sentence;
    while (sentence.size() < length) sentence += "word ";
    const auto timeFor = [](const std::string& text) {
        const auto start = std::chrono::steady_clock::now();
        measureText(text, boxed(290));
        return std::chrono::steady_clock::now() - start;
    };
    // One-time work of the first measurement would otherwise count towards the usual time and make
    // the limit below too generous.
    timeFor("warm up");
    const auto usual = timeFor(sentence);
    // Both texts have 16000 letters. If the search for a break started anew at the beginning of
    // the word for each line, the time would grow with the square of the length and exceed this
    // limit.
    EXPECT_LT(timeFor(std::string(length, 'x')), 6 * usual);
}

class DrawnLabels : public Canvas {
protected:
    // Adds the label to the scene and draws at once, so the pixels can be read as soon as this
    // returns.
    Label* show(Label* label, Point position = {300, 400}) {
        label->setPosition(position);
        scene()->addChild(label);
        shoot();
        return label;
    }
};

TEST_F(DrawnLabels, EveryScriptIsDrawnInsideItsLine) {
    for (const Script& script : scripts) {
        const Label* label = show(Label::create(script.text, "", 40));
        const Rect ink = inked(*this), box = label->boundingBox();
        // Accents may extend slightly beyond the line.
        EXPECT_GT(ink.getMinY(), box.getMinY() - 8) << script.name;
        EXPECT_LT(ink.getMaxY(), box.getMaxY() + 8) << script.name;
        // The ink must nearly fill the measured width, which fails if letters are missing or the
        // measured size is too large.
        EXPECT_GT(ink.size.width, box.size.width - 12) << script.name;
        EXPECT_GT(ink.size.height, 20) << script.name;
        // Without this, the ink of the next label would include this one.
        scene()->removeAllChildren();
    }
}

TEST_F(DrawnLabels, TextIsAlignedInItsBox) {
    struct Case {
        TextAlign align;
        VerticalAlign verticalAlign;
        Point middle;  // position of the ink in the box, from (0, 0) at the lower left to (1, 1)
    };
    const Case cases[] = {
        {TextAlign::Left, VerticalAlign::Top, {0, 1}},
        {TextAlign::Center, VerticalAlign::Center, {0.5f, 0.5f}},
        {TextAlign::Right, VerticalAlign::Bottom, {1, 0}},
    };
    for (const Case& c : cases) {
        const Rect box = show(Label::create("mmmm", "", 20, Size(400, 300), c.align, c.verticalAlign))->boundingBox();
        const Rect ink = inked(*this);
        // The middle of the ink can move from half its width inside the left edge to half its
        // width inside the right edge.
        EXPECT_NEAR(ink.getMidX(), box.getMinX() + ink.size.width / 2 + c.middle.x * (400 - ink.size.width), 3);
        // Half a line is 11.5, and the line can move by 300 - 23 = 277. At the top its middle is
        // thus 288.5 above the lower edge. The letter m does not fill its line evenly, hence the
        // larger tolerance.
        EXPECT_NEAR(ink.getMidY(), box.getMinY() + 11.5f + c.middle.y * (300 - 23), 5);
        scene()->removeAllChildren();
    }
}

TEST_F(DrawnLabels, LettersAreSharpAtAnyPosition) {
    Label* label = show(Label::create("HHHHHH", "", 40), Point(300, 400));
    const auto blurred = [&] {
        int count = 0;
        // The cast cuts 400.5 to 400, so the same row is examined at both positions.
        const int y = static_cast<int>(label->getPositionY()) + 8;
        for (int x = 200; x < 400; ++x) {
            const int value = at(Point(static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f)).g;
            // Values between black and white belong to pixels that a letter covers only in part.
            count += value > 30 && value < 225;
        }
        return count;
    };
    const int onPixels = blurred();
    // If letters were drawn at this position unchanged, the edges of their strokes would be spread
    // over two pixels and the count would rise.
    label->setPosition(300.5f, 400.5f);
    shoot();
    EXPECT_LE(blurred(), onPixels) << "with an offset of half a pixel";
}

TEST_F(DrawnLabels, OutlineAndShadowHaveTheirOwnColours) {
    Label* label = Label::create("I", "", 100);
    label->setColor(RED);
    label->setOutline(GREEN, 6);
    label->setShadow(BLUE, Point(40, 0));
    show(label);
    const Rect ink = inked(*this);
    const float y = ink.getMidY();
    std::vector<Color4> seen;
    for (float x = ink.getMinX(); x < ink.getMaxX(); ++x) {
        const Color4 color = at(Point(x, y));
        const bool pure = isNear(color, Color4(RED)) || isNear(color, Color4(GREEN)) || isNear(color, Color4(BLUE));
        // Mixed colours at the edges are skipped and repeated ones are merged, which leaves one
        // entry per stripe from left to right.
        if (pure && (seen.empty() || !(seen.back() == color))) seen.push_back(color);
    }
    // The shadow is moved 40 to the right and lies behind the letter, so it shows only after the
    // right outline.
    EXPECT_EQ(seen, (std::vector<Color4>{Color4(GREEN), Color4(RED), Color4(GREEN), Color4(BLUE)}));
    label->setOutline(GREEN, 0);
    label->setShadow(BLUE, Point());
    shoot();
    // The shadow alone added 40 to the width and the outline added more, so the ink must shrink by
    // more than 40 when both are off.
    EXPECT_LT(inked(*this).size.width, ink.size.width - 40);
}

TEST_F(DrawnLabels, TextureRectShowsOnlyAPartOfTheText) {
    Label* label = show(Label::create("MMMM\nMMMM", "", 40));
    const Rect whole = inked(*this);
    // At this font size a line is 46 high, so the rectangle covers just one of the two lines.
    label->setTextureRect(Rect(0, 0, 60, 46));
    EXPECT_EQ(label->getContentSize(), Size(60, 46));
    shoot();
    const Rect part = inked(*this);
    EXPECT_LT(part.size.width, 62);
    EXPECT_LT(part.size.height, whole.size.height * 0.6f);
    // The added blank makes this a different text with the same two lines.
    label->setString("MMMM\nMMMM ");
    EXPECT_EQ(label->getContentSize().height, 92) << "a new text must be shown completely";
}

TEST_F(DrawnLabels, ManyLabelsAreOneDrawCall) {
    for (int i = 0; i < 500; ++i) {
        Label* label = Label::create("Player " + std::to_string(i), "", i % 2 ? 20 : 24);
        label->setPosition(static_cast<float>(i % 5) * 120 + 60, static_cast<float>(i));
        scene()->addChild(label);
    }
    shoot();
    // The labels have two font sizes and many different letters, which must still be drawn
    // together.
    EXPECT_EQ(Director::getInstance()->getRenderer()->statistics().drawCalls, 1);
}

TEST_F(DrawnLabels, LettersAreRestoredAfterALostContext) {
    show(Label::create("Text", "", 40));
    const Rect before = inked(*this);
    loseContext();
    shoot();
    EXPECT_EQ(inked(*this), before);
}

TEST_F(DrawnLabels, MoreLettersThanFitOnThePagesAreHarmless) {
    // Show many letters in slightly different sizes. Each size needs its own glyph images, which fill the glyph pages.
    std::string many;
    for (char32_t c = 0x4e00; c < 0x4e00 + 150; ++c) many += utf8::encode(c);
    Label* label = Label::create("M", "", 60);
    show(label);
    const Rect before = inked(*this);
    // While the label is hidden, its letter is not needed and may lose its place on the glyph
    // pages.
    label->setVisible(false);
    // Eight sizes with 150 characters each need 1200 images, each about 200 pixels high.
    for (int i = 0; i < 8; ++i) {
        Label* large = Label::create(many, "", 200 + static_cast<float>(i), Size(640, 0), TextAlign::Left);
        // This is barely visible but not fully transparent, so the letters still have to be drawn.
        large->setOpacity(1);
        show(large);
        large->removeFromParent();
    }
    label->setVisible(true);
    shoot();
    EXPECT_EQ(inked(*this), before);
}

}
