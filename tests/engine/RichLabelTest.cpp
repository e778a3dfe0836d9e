/*
 * Checks labels whose text contains marks for colour, underline and links. Some tests compare the
 * plain text and size that remain without the marks. Others draw the label and count pixels of a
 * colour, since the exact shape of letters is not fixed. The link tests send touches to the areas
 * that the label reports, and a small handler notes the number of each tapped link.
 */
#include "engine/text/RichLabel.h"

#include "engine/action/Callback.h"
#include "engine/base/Values.h"
#include "engine/control/ScrollView.h"
#include "engine/scene/Scene.h"
#include "tests/support/Canvas.h"

namespace engine {

namespace {

/// Handler that records the index of each tapped link.
class Reader : public Node {
public:
    // The label passes the link's index wrapped in an Integer object.
    void onLink(Object* number) { taps.push_back(dynamic_cast<Integer*>(number)->intValue()); }
    std::vector<int> taps;
};

// Returns the middle of the link's first area, in world coordinates. A link that wraps has one
// area per line, so the middle of all of them could miss the text.
Point middleOf(const RichLabel* label, int link) {
    const Rect area = label->getLinkAreas(link).front();
    return label->convertToWorldSpace({area.getMidX(), area.getMidY()});
}

}

class RichLabels : public Canvas {
protected:
    RichLabel* show(const std::string& text, Size dimensions = {}) {
        RichLabel* label = RichLabel::create(text, "Helvetica", 40, dimensions);
        label->setPosition(320, 400);
        scene()->addChild(label);
        return label;
    }
    /// Returns the number of pixels around the label with about this colour.
    int count(Color4 color) {
        shoot();
        int count = 0;
        // Covers 640 x 200 pixels, 100 above and below the label's position. Adding 0.5 aims at
        // the middle of each pixel.
        for (float y = 300; y < 500; ++y)
            for (float x = 0; x < 640; ++x) count += isNear(at({x + 0.5f, y + 0.5f}), color);
        return count;
    }
};

TEST_F(RichLabels, ValidMarksAreRemovedFromTheText) {
    // Unknown marks, such as [b] or a colour that is not a number, stay in the text, and so does a
    // closing mark without an opening one. "[[]" stands for a single bracket: "[[]u]" becomes
    // "[u]".
    const std::pair<const char*, const char*> cases[] = {
        {"plain", "plain"},
        {"[color=ff158599](Wolves)Ann[/color] has won", "(Wolves)Ann has won"},
        {"[u][color=ff0000ff][link bg=00000000 bg_click=00000000]here[/link][/color][/u]\n", "here\n"},
        {"[u]open to the end", "open to the end"},
        {"a [b]c[/b] [color=red]d [", "a [b]c[/b] [color=red]d ["},
        {"[/u]not open", "[/u]not open"},
        {"[[u]x[/u]]", "[x]"},
        {"[[]u]x[[]/u] [u][[][[][/u]", "[u]x[/u] [["},
        {"[u]crossed [color=ff00ff00]marks[/u] are fine[/color]", "crossed marks are fine"},
    };
    for (const auto& [text, plain] : cases) {
        RichLabel* label = RichLabel::create(text, "", 20, Size(480, 0));
        EXPECT_EQ(label->getPlainText(), plain);
        EXPECT_EQ(label->getString(), text);
        // The size is compared with that of the plain text in the default style, which must match
        // the font and size 20 given above.
        TextStyle style;
        style.dimensions = Size(480, 0);
        EXPECT_EQ(label->getContentSize(), measureText(plain, style))
            << "the size must be exact at once, because rows are laid out from it";
    }
}

TEST_F(RichLabels, ColourMarksOverrideTheLabelsColour) {
    // Colours in marks start with the opacity: ffff0000 is red and ff0000ff is blue. The first
    // word has no mark and takes the label's own colour.
    RichLabel* label = show("MMM [color=ffff0000]MMM[/color] [color=ff0000ff][u]MMM");
    label->setColor(GREEN);
    EXPECT_GT(count(Color4(GREEN)), 200);
    EXPECT_GT(count(Color4(RED)), 200);
    const int underlined = count(Color4(BLUE));
    label->setString("MMM [color=ffff0000]MMM[/color] [color=ff0000ff]MMM");
    EXPECT_LT(count(Color4(BLUE)), underlined - 100) << "there must be less blue without the underline";
    label->setOpacity(0);
    // All 128000 pixels must be black, so opacity also applies to marked text and to the
    // underline.
    EXPECT_EQ(count(Color4(0, 0, 0, 255)), 640 * 200);
}

TEST_F(RichLabels, ColourMarksFitTheTextAfterALongWord) {
    const std::string dots(150, '.');
    // The dots are too wide for one line of 600 points and must be broken. The mark must still
    // colour the right letters, whether or not a blank lies at the break.
    for (const char* blank : {"", " "}) {
        show(dots + blank + "[color=ffff0000]MMM[/color]", {600, 0});
        EXPECT_GT(count(Color4(RED)), 200);
        // Red letters of the first round would otherwise be counted in the second.
        scene()->removeAllChildren();
    }
}

TEST_F(RichLabels, LinksCallTheirTargetWithTheirNumber) {
    Ref<Reader> own = adopt(new Reader), common = adopt(new Reader);
    RichLabel* label = show("[link]one[/link] and [link bg_click=ffff0000]two [/link] and [link]three[/link]", Size(250, 0));
    label->setLinkTarget(Callback::create(common.get(), &Reader::onLink));
    // A target for a single link replaces the common one, so link 1 calls `own`, and links 0 and 2
    // call `common`.
    label->setLinkTarget(1, Callback::create(own.get(), &Reader::onLink));
    ASSERT_EQ(label->getLinkCount(), 3);
    for (int link : {0, 1, 2}) tap(middleOf(label, link));
    EXPECT_EQ(own->taps, std::vector<int>{1});
    EXPECT_EQ(common->taps, (std::vector<int>{0, 2}));

    touchDown(middleOf(label, 1));
    EXPECT_GT(count(Color4(RED)), 200) << "the pressed link has its background";
    // Leaving the link ends the press for good. The finger is lifted over the link again, but that
    // must not count as a tap.
    touchMove({10, 10});
    touchUp(middleOf(label, 1));
    EXPECT_EQ(count(Color4(RED)), 0);
    label->setVisible(false);
    tap(middleOf(label, 0));
    EXPECT_EQ(own->taps.size() + common->taps.size(), 3u) << "no call after the touch has left the link, or while the label is hidden";
    // The only reference is the test's own. The view must therefore clear the target or outlive
    // the label.
    EXPECT_EQ(own->retainCount(), 1) << "a label in a view must not keep the view alive";
}

TEST_F(RichLabels, DraggingTheListTapsNoLink) {
    Ref<Reader> reader = adopt(new Reader);
    ScrollView* list = ScrollView::create(Size(640, 400));
    list->setContentSize(Size(640, 2000));
    scene()->addChild(list);
    RichLabel* label = RichLabel::create("[link]a link[/link]", "", 40);
    label->setPosition(320, 200);
    label->setLinkTarget(Callback::create(reader.get(), &Reader::onLink));
    list->addChild(label);
    const Point start = middleOf(label, 0);
    // The touch starts on the link but moves 80 points, so the list takes it over for scrolling.
    drag(start, start + Point(0, 80));
    EXPECT_TRUE(reader->taps.empty());
    // The list may still glide after the drag. It must stand still, and the link's position is
    // computed anew, for the tap to hit.
    list->stopScrolling();
    tap(middleOf(label, 0));
    EXPECT_EQ(reader->taps.size(), 1u);
}

}
