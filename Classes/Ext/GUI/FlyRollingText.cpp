/*
 * Scrolls one line of text, with an optional icon, through a clipped window. create builds and
 * measures the line, then runs a repeating action that jumps to the start, moves across and calls
 * passed, which counts the passes and removes the node after the last one.
 */
#include "Classes/Ext/GUI/FlyRollingText.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/CCClipNode.h"
#include "Classes/Ext/LocalController.h"

namespace game {

namespace {
constexpr float iconSize = 80;
}

FlyRollingText* FlyRollingText::create(const std::string& text, float windowWidth, float fontSize, Color3 color, float speed, int times,
                                       const std::string& icon) {
    auto* rolling = initialised(new FlyRollingText);
    rolling->m_times = times;
    Node* line = rolling->m_line = Node::create();

    std::string oneLine = text;
    // Line breaks are dropped without a space in their place.
    oneLine.erase(std::remove(oneLine.begin(), oneLine.end(), '\n'), oneLine.end());
    auto* label = CCLabelZDTTF::create(oneLine, fontSize);
    label->setColor(color);
    label->setAnchorPoint(0, 0);
    label->setPositionX(icon.empty() ? 0 : iconSize);
    line->addChild(label);
    const Size size(label->getPositionX() + label->getContentSize().width, label->getContentSize().height);
    if (!icon.empty()) {
        Sprite* picture = CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(icon), iconSize);
        picture->setAnchorPoint(0, 0);
        picture->setPosition(0, -4);
        line->addChild(picture);
    }

    CCClipNode* window = CCClipNode::create(Size(windowWidth, size.height));
    window->setPosition(-windowWidth / 2, -size.height / 2);
    window->addChild(line);
    rolling->addChild(window);

    // The line travels its own width besides the window's, so that it starts and ends out of
    // sight: 600 + 300 points at a speed of 100 take 9 seconds. speed must not be 0.
    rolling->m_passTime = (windowWidth + size.width) / speed;
    Point from(windowWidth, 0), to(-size.width, 0);
    // For Arabic, the line enters from the left instead.
    if (LocalController::shared()->getLanguageFileName() == "ar") std::swap(from, to);
    line->setPosition(from);
    line->runAction(RepeatForever::create(Sequence::create(Place::create(from), MoveTo::create(rolling->m_passTime, to),
                                                           Callback::createWeak(rolling, &FlyRollingText::passed))));
    return rolling;
}

void FlyRollingText::passed() {
    // The count is already 1 at the first comparison, so an m_times of 0 does not end the
    // scrolling.
    if (++m_passes != m_times) return;
    m_line->stopAllActions();
    removeFromParent();
}

}
