/*
 * Draws a speech bubble from a background, an arrow and a text, in one of two ways. Given a
 * direction, it creates the three nodes itself and arrange() places them around the node's origin;
 * otherwise they come from a layout file, and only the arrow is turned and moved. Blinking runs as
 * one endless action on each of the three parts, while the change of texts is a separate endless
 * action on the bubble node itself, so both must have the same period.
 */
#include "Classes/view/popup/alliance/AllianceIntroTip.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/CCMathUtils.h"
#include "Classes/Ext/LocalController.h"

namespace game {

namespace {
constexpr float fadeSeconds = 0.3f, padding = 45, wrapMargin = 30, wrappedPadding = 20, corner = 30;
}

AllianceIntroTip* AllianceIntroTip::createAutoAdjust(AllianceIntroTip_Direction direction, const std::string& text, int width,
                                                     int arrowOffset) {
    return initialised(new AllianceIntroTip, direction, text, width, arrowOffset);
}

AllianceIntroTip* AllianceIntroTip::create(bool pointsLeft, Point arrowPosition, const std::string& text) {
    return initialised(new AllianceIntroTip, pointsLeft, arrowPosition, text);
}

bool AllianceIntroTip::init(AllianceIntroTip_Direction direction, const std::string& text, int width, int arrowOffset) {
    m_direction = direction;
    m_fitsText = true;
    m_bg = CCLoadSprite::createScale9Sprite("feedback_head.png");
    // Keeps a border of 30 on each side out of the stretching, so that the corners hold their
    // shape at any bubble size.
    for (const auto setInset : {&NineSlice::setInsetLeft, &NineSlice::setInsetTop, &NineSlice::setInsetRight, &NineSlice::setInsetBottom})
        (m_bg.get()->*setInset)(corner);
    m_arrow = CCLoadSprite::createSprite("feedback_head1.png");
    m_tip = CCLabelZD::create(text);
    m_tip->setColor({233, 212, 77});
    m_tip->setAnchorPoint(0.5f, 0.5f);
    m_tip->setAlignment(TextAlign::Center);
    // Siblings of equal z-order are drawn in the order in which they were added, so the text ends
    // up on top of the background.
    for (Node* part : parts()) addChild(part);
    const auto offset = static_cast<float>(arrowOffset), fixedWidth = static_cast<float>(width);
    // The arrow slides vertically when the bubble is beside the point, otherwise horizontally.
    // arrange() changes its rotation and scale but not its position, so the offset survives later
    // changes of the text.
    m_arrow->setPosition(direction == TIP_LEFT || direction == TIP_RIGHT ? Point(0, offset) : Point(offset, 0));
    if (width > 0) {
        // The wrapping width must be set before textSize() is read, because the height depends on
        // the line breaks. A width of 300 wraps the text at 270 and gives a bubble 300 wide and 20
        // higher than the text.
        m_tip->setDimensions(fixedWidth - wrapMargin, 0);
        arrange({fixedWidth, textSize().height + wrappedPadding});
    } else {
        setText(text);
    }
    return true;
}

// m_fitsText stays false here, so a later setText() replaces the words and leaves the size from
// the layout alone.
bool AllianceIntroTip::init(bool pointsLeft, Point arrowPosition, const std::string& text) {
    if (!CCBLoadFile("AllianceIntroTip", this, this)) return false;
    m_tip->setString(text);
    m_arrow->setRotation(pointsLeft ? 90 : -90);
    m_arrow->setPosition(arrowPosition);
    return true;
}

void AllianceIntroTip::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_bg, m_arrow, m_tip); }

// Leaving the scene ends the blinking for good: the parts lose their actions, and without ids
// changeText() does nothing. A bubble that is shown again needs its animation set up anew.
void AllianceIntroTip::onExit() {
    m_textIds.clear();
    for (Node* part : parts()) part->stopAllActions();
    Node::onExit();
}

std::vector<Node*> AllianceIntroTip::parts() const { return {m_bg, m_arrow, m_tip}; }

// The bounding box, unlike the content size, includes the label's scale.
Size AllianceIntroTip::textSize() const { return m_tip->boundingBox().size; }

void AllianceIntroTip::setText(const std::string& text) {
    m_tip->setString(text);
    // A text of 100 by 20 gives a bubble of 145 by 65.
    if (m_fitsText) arrange({textSize().width + padding, textSize().height + padding});
}

void AllianceIntroTip::arrange(Size bubble) {
    const Size arrow = m_arrow->getContentSize();
    // The factor 0.35 lets the bubble overlap the arrow. With a bubble 60 high and an arrow 20
    // high, the middle lies at 30 + 7 = 37 and the lower edge at 7, while the centred arrow
    // reaches up to 10.
    const float up = bubble.height / 2 + arrow.height * 0.35f;
    // The rows are indexed by AllianceIntroTip_Direction and must keep its order: above, below,
    // left, right.
    const struct {
        Point middle;
        float rotation, scaleX, scaleY;
    } sides[] = {{{0, up}, 0, 1, 1},
                 {{0, -up}, 180, -1, 1},
                 {{-(bubble.width + arrow.width) / 2, 0}, 90, -1, 1},
                 {{bubble.width / 2 + arrow.width * 0.3f, 0}, -90, 1, -1}};
    // As an unsigned number a negative direction becomes huge, so this one comparison catches
    // values on both sides of the range and falls back to TIP_ABOVE.
    const auto& side = sides[static_cast<unsigned>(m_direction) < std::size(sides) ? m_direction : TIP_ABOVE];
    m_bg->setContentSize(bubble);
    m_bg->setPosition(side.middle);
    m_tip->setPosition(side.middle);
    m_arrow->setRotation(side.rotation);
    m_arrow->setScaleX(side.scaleX);
    m_arrow->setScaleY(side.scaleY);
    const bool isBeside = m_direction == TIP_LEFT || m_direction == TIP_RIGHT;
    setContentSize(bubble.width + (isBeside ? arrow.width : 0), bubble.height + (isBeside ? 0 : arrow.height));
}

// Each part fades by itself, because in cocos2d a node's opacity reaches its children only if
// cascading is switched on.
void AllianceIntroTip::setAnimationAndPlay(int hiddenSeconds, int shownSeconds) {
    for (Node* part : parts())
        part->runAction(
            RepeatForever::create(Sequence::create(DelayTime::create(static_cast<float>(shownSeconds)), FadeOut::create(fadeSeconds),
                                                   DelayTime::create(static_cast<float>(hiddenSeconds)), FadeIn::create(fadeSeconds))));
}

// Both cycles last shownSeconds + hiddenSeconds + 0.6. With 5 shown and 3 hidden, the bubble is
// gone at 5.3, the text changes at 6.3, fading in starts at 8.3 and both start over at 8.6. This
// needs hiddenSeconds of at least 1, or the change would no longer fall into the hidden phase.
void AllianceIntroTip::setAutoChangeText(const std::vector<std::string>& textIds, int hiddenSeconds, int shownSeconds) {
    m_textIds = textIds;
    changeText();
    setAnimationAndPlay(hiddenSeconds, shownSeconds);
    // Change the text one second after the bubble has faded out.
    runAction(RepeatForever::create(Sequence::create(DelayTime::create(static_cast<float>(shownSeconds + 1) + fadeSeconds),
                                                     Callback::createWeak(this, &AllianceIntroTip::changeText),
                                                     DelayTime::create(static_cast<float>(hiddenSeconds - 1) + fadeSeconds))));
}

void AllianceIntroTip::changeText() {
    // An empty list has to be skipped, because the upper bound would be -1.
    if (!m_textIds.empty()) setText(lang(m_textIds[CCMathUtils::getRandomInt(0, static_cast<int>(m_textIds.size()) - 1)]));
}

}
