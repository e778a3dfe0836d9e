/*
 * Shows texts side by side in a clipped line and moves them to the left if they are too wide for
 * it. A scheduled tick first lays out one label for each text, and on later ticks moves the labels
 * by a step, removes those that have left the window and appends the next text at the right. The
 * window's children are the labels on show, and `m_next` counts on through the texts.
 */
#include "Classes/Ext/GUI/RollingText.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/CCClipNode.h"

namespace game {

namespace {
constexpr int lineHeight = 25, fontSize = 20;
/// Height in points by which letters such as "g" extend below their label.
constexpr int overhang = 4;
constexpr int gapAtRest = 5, gapWhileRolling = 70;
// Two points every 0.02 seconds make 100 points per second, if the ticks come on time.
constexpr float stepTime = 0.02f, stepWay = 2;
}

RollRender* RollRender::create(const std::string& text, Color3 color) {
    auto* render = initialised(new RollRender);
    render->m_label = CCLabelZD::create(text, fontSize);
    render->m_label->setColor(color);
    render->m_label->setAnchorPoint(Point());
    render->addChild(render->m_label);
    return render;
}

int RollRender::getW() const { return static_cast<int>(m_label->getContentSize().width * m_label->getOriginScaleX()); }

RollingText* RollingText::create(Array* texts, int width, Color3 color) { return initialised(new RollingText, texts, width, color); }

bool RollingText::init(Array* texts, int width, Color3 color) {
    if (!Node::init()) return false;
    m_texts = texts;
    m_width = width;
    m_color = color;
    m_window = CCClipNode::create(width, lineHeight + 2 * overhang);
    m_window->setAnchorPoint(0, 0.5f);
    addChild(m_window);
    // Lays out the texts at once, without waiting for the first tick. If the array is still empty,
    // each later tick tries again.
    enterFrame(0);
    return true;
}

void RollingText::onEnter() {
    Node::onEnter();
    schedule(&RollingText::enterFrame, stepTime);
}

void RollingText::onExit() {
    unschedule(&RollingText::enterFrame);
    Node::onExit();
}

void RollingText::enterFrame(float) {
    if (!m_texts || m_texts->count() == 0) return;
    if (m_window->getChildrenCount() == 0)
        layOut();
    else if (m_rolls)
        roll();
}

RollRender* RollingText::addNext(int x) {
    RollRender* text = RollRender::create(m_texts->stringAt(m_next++ % m_texts->count()), m_color);
    // Raised by the overhang, because the window would otherwise clip the letters that extend
    // below the label.
    text->setPosition(static_cast<float>(x), overhang);
    m_window->addChild(text);
    return text;
}

void RollingText::layOut() {
    int x = 0;
    while (m_next < m_texts->count()) x += addNext(x)->getW() + gapAtRest;
    // `x` includes the gap after the last text. Three texts of 60 points give 3 * (60 + 5) = 195,
    // so they roll in a width of 190, although the last one ends exactly there.
    m_rolls = x > m_width;
}

void RollingText::roll() {
    // Loops over a copy, because `removeFromParent` changes the window's list of children.
    std::vector<Ref<Node>> texts(m_window->getChildren().begin(), m_window->getChildren().end());
    for (Node* text : texts) {
        text->setPositionX(text->getPositionX() - stepWay);
        if (text->getPositionX() < -static_cast<float>(static_cast<RollRender*>(text)->getW())) text->removeFromParent();
    }
    // `back()` below needs at least one child.
    if (m_window->getChildrenCount() == 0) {
        addNext(m_width);
        return;
    }
    auto* last = static_cast<RollRender*>(m_window->getChildren().back());
    int end = static_cast<int>(last->getPositionX()) + last->getW();
    // Appends a text once the end of the last one is inside the window. With a width of 200 and an
    // end at 198, the next text starts at 268, still out of view.
    if (end < m_width) addNext(end + gapWhileRolling);
}

}
