/*
 * Creates labels in several languages and checks their class, measured size, width limits, literal
 * tags, opacity and button titles. speak() changes the static font settings of CCLabelZD, and a
 * label created afterwards gets a bitmap, system-font or rich inner label accordingly. The loops
 * over en, ru and ar thus cover each of the three kinds once. The fixture's destructor selects
 * English again, because these settings outlive a test.
 */
#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/CCLabelBatch.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/view/popup/world/throne/FightInfoCell.h"
#include "engine/text/RichLabel.h"
#include "engine/text/RichText.h"
#include "tests/support/SceneStage.h"

namespace game {
namespace {

class Labels : public SceneStage {
protected:
    // Without this, a test that ends with Arabic would leave rich labels to BitmapFontHasSize30,
    // which relies on English without calling speak().
    ~Labels() override { speak("en"); }
    // Call this before creating a label, because the class of the inner label follows from both
    // settings.
    static void speak(const std::string& language) {
        CCLabelZD::enableBmFont(CCLabelZD::canBeSupportedWithBmpFont(language));
        CCLabelZD::enableRichFont(CCLabelZD::canUseRich(language));
    }
};

TEST_F(Labels, LanguageSelectsTheLabelClass) {
    for (const auto& [language, kind] : std::map<std::string, char>{
             {"en", 'b'}, {"de", 'b'}, {"es", 'b'}, {"no", 'b'}, {"zh_CN", 's'}, {"ja", 's'}, {"ru", 's'}, {"fr", 's'}, {"ar", 'r'}}) {
        SCOPED_TRACE(language);
        speak(language);
        CCLabelZD* label = CCLabelZD::create("Castle", 20);
        Node* inner = label->getFontControl();
        // The letter s only means that neither cast succeeded, so it stands for every other class.
        EXPECT_EQ(kind, dynamic_cast<CCLabelZDBMFont*>(inner) ? 'b' : dynamic_cast<RichLabel*>(inner) ? 'r' : 's');
        // All kinds of labels must meet these requirements, no matter which language uses them.
        EXPECT_EQ(label->getFontSize(), 20);
        EXPECT_EQ(label->getScaleX(), 1);
        const float width = label->getTextSize().width;
        EXPECT_GT(width, 40);
        label->setScale(2);
        // The measured text size includes the scale, so doubling the scale doubles the width.
        EXPECT_NEAR(label->getTextSize().width, 2 * width, 1);
        label->setScale(1);
        // The limit may shrink a label but not stretch it: a limit one above the present width
        // leaves the scale at 1.
        label->setMaxScaleXByWidth(width + 1);
        EXPECT_EQ(label->getScaleX(), 1);
        label->setMaxScaleXByWidth(30);
        EXPECT_NEAR(label->getTextSize().width, 30, 0.5f);
        label->setScale(1);
        // A height of 0 leaves the height free, so the three words wrap. More than 60 is over
        // three times the font size.
        label->setDimensions(60, 0);
        label->setString("Castle Castle Castle");
        EXPECT_LE(label->getTextSize().width, 62);
        EXPECT_GT(label->getTextSize().height, 60);
    }
}

// A template, because CCLabelZD and CCLabelZDTTF are both passed to it.
template <class Text>
void expectMaximumWidth(Text* label) {
    // The limit applies on top of the label's own scale, which must come back as soon as a text
    // fits.
    label->setScale(0.8f);
    label->setMaxWidth(100);
    const auto widthOf = [label](const char* text) {
        label->setString(text);
        return label->getTextSize().width;
    };
    const char *longest = "WWWWWWWWWWWWWWWW", *shorter = "WWWWWWWWWWWW";
    // Each text must be measured afresh. If the factor for 16 letters were kept, the 12 letters
    // would be only 75 wide instead of 100.
    for (const char* text : {longest, shorter, longest}) EXPECT_NEAR(widthOf(text), 100, 0.5f) << text;
    EXPECT_LT(widthOf("Ann"), 60);
    EXPECT_FLOAT_EQ(label->getScaleX(), 0.8f);
    EXPECT_FLOAT_EQ(label->getScaleY(), 0.8f);
    // "Ann" fitted before and is too wide at this size, so a new font size must apply the limit
    // again, as a new text does.
    label->setFontSize(90);
    EXPECT_NEAR(label->getTextSize().width, 100, 0.5f);
    // Zero removes the limit, and the same text takes its full width.
    label->setMaxWidth(0);
    EXPECT_GT(label->getTextSize().width, 100);
}

TEST_F(Labels, MaximumWidthNarrowsOnlyLongTexts) {
    for (const char* language : {"en", "ru", "ar"}) {
        SCOPED_TRACE(language);
        speak(language);
        expectMaximumWidth(CCLabelZD::create("", 20));
    }
    expectMaximumWidth(CCLabelZDTTF::create("", 20));
}

TEST_F(Labels, TypedRichTextTagsAreShownAsText) {
    // Holds complete tag pairs and a doubled bracket, so both reading a tag and shortening the
    // brackets would change the name.
    const std::string name = "[u]Ann[/u] [link]here[/link] [[";
    for (const char* language : {"en", "ru", "ar"}) {
        SCOPED_TRACE(language);
        speak(language);
        CCLabelZD* label = CCLabelZD::create(name);
        EXPECT_EQ(label->getString(), name);
        // Clears the text first, so that setString() has a real change to make after create() has
        // been checked.
        label->setString("");
        label->setString(name);
        EXPECT_EQ(label->getString(), name);
        if (const auto* rich = dynamic_cast<RichLabel*>(label->getFontControl())) EXPECT_EQ(rich->getPlainText(), name);
    }
    // The leading tag could close a colour of the surrounding sentence. After parsing, the name
    // must stand in the plain text and must not have produced a link.
    const FightInfo fight = FightInfo::ofFight(rowOf({{"atkName", "[/color]" + name}, {"type", "0"}}));
    const RichText sentence = RichText::parse(fight.text);
    EXPECT_THAT(sentence.plain, testing::HasSubstr("[/color]" + name));
    EXPECT_TRUE(sentence.links.empty());
}

TEST_F(Labels, BitmapFontHasSize30) {
    CCLabelZD* label = CCLabelZD::create("Castle", 15);
    // 15 / 30 = 0.5. The content size leaves out this scale, so it is twice the text size.
    EXPECT_FLOAT_EQ(label->getOriginScaleX(), 0.5f);
    EXPECT_FLOAT_EQ(label->getScale(), 0.5f);
    EXPECT_FLOAT_EQ(label->getContentSize().width, 2 * label->getTextSize().width);
    // With a font file and -1 as the size, the label reports 24 and stays unscaled.
    label = CCLabelZD::create("Castle", "Arial_Bold.fnt", -1, TextAlign::Left);
    EXPECT_EQ(label->getFontSize(), 24);
    EXPECT_FLOAT_EQ(label->getOriginScaleX(), 1);
}

TEST_F(Labels, TextFadesWithItsParent) {
    for (const char* language : {"en", "ru", "ar"}) {
        speak(language);
        Sprite* parent = Sprite::create();
        CCLabelZD* label = CCLabelZD::create("Castle");
        parent->addChild(label);
        parent->setOpacity(100);
        // Only the parent's opacity was set, so its value must pass through the label to the inner
        // node.
        EXPECT_EQ(label->getFontControl()->getDisplayedOpacity(), 100) << language;
    }
}

TEST_F(Labels, ButtonTitlesFit) {
    struct Case {
        const char *language, *title;
        Size size;
    };
    for (const Case& each :
         {Case{"en", "OK", {180, 64}}, Case{"en", "Finish everything at once", {140, 60}}, Case{"en", "Next snowball in", {240, 60}},
          Case{"ru", "Улучшить замок сейчас", {140, 60}}, Case{"ar", "ترقية القلعة الآن", {120, 50}}}) {
        SCOPED_TRACE(each.title);
        speak(each.language);
        Button* button = Button::create(CCLoadSprite::createScale9Sprite("button_green.png"));
        button->setPreferredSize(each.size);
        fitButtonTitle(button, each.title);
        auto* label = dynamic_cast<CCLabelZD*>(button->getTitleLabel());
        ASSERT_TRUE(label);
        EXPECT_EQ(label->getString(), each.title);
        EXPECT_LE(label->getFontSize(), 26);
        // The title may take 90% of the width, plus one for rounding.
        EXPECT_LE(label->getTextSize().width, 0.9f * each.size.width + 1);
        // Either the font or the width must come near its limit. "OK" passes by a font size above
        // 18.2, a long title on a 140 wide button by a width above 98.
        EXPECT_GT(std::max(label->getFontSize() / 26, label->getTextSize().width / each.size.width), 0.7f) << "smaller than necessary";
        EXPECT_EQ(button->getContentSize(), each.size);
        const float fontSize = label->getFontSize();
        // Fitting must start from the full size. If it started from the fitted size, each call
        // could shrink the title further.
        fitButtonTitle(button, each.title);
        EXPECT_EQ(label->getFontSize(), fontSize) << "setting the same title again changes nothing";
        fitButtonTitle(button, "");
        // The title must also be cleared for the disabled state, not just for the normal one.
        EXPECT_EQ(button->getTitleForState(ControlStateDisabled), "");
    }
}

TEST_F(Labels, BatchContainsItsLabels) {
    CCLabelBatchNode* batch = CCLabelBatchNode::create("Arial_Bold.fnt");
    CCLabelBatch* label = CCLabelBatch::create("25", batch);
    // The batch given to create() becomes the parent without a call of addChild().
    EXPECT_EQ(label->getParent(), batch);
    EXPECT_GT(label->getContentSize().width, 10);
    expectError("missing.fnt");
    EXPECT_FALSE(CCLabelBatchNode::create("missing.fnt"));
}

}
}
