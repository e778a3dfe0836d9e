/*
 * Shows short notices and changes how buttons, sprites and backgrounds look. Texts that float need
 * a parent node; without one, they end up in the dialog that `flyText` opens. The button functions
 * repeat a setting for the three control states, and the sprite functions load their images
 * through `CCLoadSprite`. At the end, a command reports a named step to the server.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/command/GuideRecordCommand.h"
#include "Classes/view/guiExt/CCFloatingText.h"
#include "Classes/view/guiExt/FlyHint.h"
#include "Classes/view/popup/YesNoDialog.h"

// Notices to the player, and what dresses buttons, sprites and backgrounds.

namespace game {

namespace {
constexpr unsigned allStates[] = {ControlStateNormal, ControlStateHighlighted, ControlStateDisabled};

// `pattern` is a `printf` format and must hold exactly one placeholder for an `int`. With
// "fire_%d.png" and 3, the result is "fire_3.png". Results longer than 255 characters are cut off.
std::string frameName(const std::string& pattern, int number) {
    char name[256];
    std::snprintf(name, sizeof name, pattern.c_str(), number);
    return name;
}

// The animation starts last, when the text already has its position and its parent.
void startFloating(const std::string& text, Node* parent, Point position, Color3 color, int kind, int fontSize) {
    CCFloatingText* floating = CCFloatingText::create(text, fontSize);
    floating->setColor(color);
    floating->setFloatingType(kind);
    floating->setPosition(position);
    parent->addChild(floating);
    floating->startAnimation();
}
}

void CCCommonUtils::flyText(const std::string& text, Color3, float) { YesNoDialog::showYesDialog(text); }

// Without a parent, the text goes to the dialog, where `position` and `color` have no effect.
void CCCommonUtils::flyTextOnParent(const std::string& text, Node* parent, Point position, Color3 color) {
    if (parent) startFloating(text, parent, position, color, 0, 32);
    else flyText(text, color);
}

void CCCommonUtils::flyUiResText(const std::string& text, Node* parent, Point position, Color3 color, int kind, int fontSize) {
    if (parent) startFloating(text, parent, position, color, kind, fontSize);
    else flyText(text, color);
}

void CCCommonUtils::flyHint(const std::string&, const std::string& title, const std::string& text, float, float, bool) { FlyHint::create(title, text); }

// The button must not be null here, unlike in `setButtonSprite`.
void CCCommonUtils::setButtonTitle(Button* button, const std::string& title) {
    for (unsigned state : allStates) button->setTitleForState(title, state);
}

void CCCommonUtils::setButtonTitleColor(Button* button, Color3 color) {
    for (unsigned state : allStates) button->setTitleColorForState(color, state);
}

void CCCommonUtils::setButtonSprite(Button* button, const std::string& frameName) {
    if (!button || frameName.empty()) return;
    // A new sprite is created for each state, so that no node is shared between the states.
    for (unsigned state : allStates) button->setBackgroundSpriteForState(CCLoadSprite::createScale9Sprite(frameName), state);
}

Sprite* CCCommonUtils::setSpriteMaxSize(Sprite* sprite, float maximum, bool force) {
    if (!sprite) return nullptr;
    Size size = sprite->getContentSize();
    // The smaller ratio wins, so the proportions are kept: a sprite of 200 × 100 with a maximum of
    // 50 gets min(0.25, 0.5) = 0.25. An empty sprite is skipped, because its size is a divisor. A
    // sprite that is small enough keeps its present scale unless `force` is set.
    if (size.width > 0 && size.height > 0 && (force || size.width > maximum || size.height > maximum))
        sprite->setScale(std::min(maximum / size.width, maximum / size.height));
    return sprite;
}

void CCCommonUtils::setSpriteGray(Sprite* sprite, bool gray) {
    if (sprite) sprite->setShader(gray ? Shader::gray() : nullptr);
}

void CCCommonUtils::makeEffectSpr(Sprite* sprite, const std::string& pattern, int count, float delay, int first) {
    if (!sprite || count < 1) return;
    Array* frames = Array::create();
    for (int number = 1; number <= count; ++number) frames->addObject(CCLoadSprite::loadResource(frameName(pattern, number)));
    sprite->setAnchorPoint(0, 0);
    sprite->setScale(1);
    // Ends the loop of an earlier call, which would otherwise run alongside the new one. Other
    // actions on the sprite end too.
    sprite->stopAllActions();
    sprite->setSpriteFrame(CCLoadSprite::loadResource(frameName(pattern, first + 1)));
    sprite->runAction(RepeatForever::create(Animate::create(Animation::createWithSpriteFrames(frames, delay))));
}

Node* CCCommonUtils::addViewBg(Node* parent, const std::string& frameName, bool wholeWindow, Point origin, float width, float height) {
    if (!parent) return nullptr;
    SpriteFrame* frame = CCLoadSprite::loadResource(frameName);
    // One batch can draw all tiles because they share the texture of a single frame.
    SpriteBatch* tiles = SpriteBatch::createWithTexture(frame->getTexture());
    tiles->setContentSize(width, height);
    if (wholeWindow) {
        width = Director::getInstance()->getWinSize().width;
        height = Director::getInstance()->getWinSize().height;
    }
    // The loops advance by this size, so both of its sides must be above 0, or they would not end.
    Size tile = frame->getOriginalSize();
    // A tile that would stick out is pulled back to end at the edge.
    for (float y = origin.y; y < height; y += tile.height)
        for (float x = origin.x; x < width; x += tile.width) {
            Sprite* sprite = Sprite::createWithSpriteFrame(frame);
            sprite->setAnchorPoint(0, 0);
            // With tiles 100 wide, `origin.x` 0 and `width` 250, the tiles start at 0, 100 and
            // 150. The last one overlaps its neighbour instead of passing the edge.
            sprite->setPosition(std::min(x, width - tile.width), std::min(y, height - tile.height));
            tiles->addChild(sprite);
        }
    parent->addChild(tiles);
    return tiles;
}

// An empty step sends nothing. `sendAndRelease` gives up the reference from `new`, so the command
// must not be used after this call.
void CCCommonUtils::recordStep(const std::string& step) {
    if (!step.empty()) (new GuideRecordCommand(step))->sendAndRelease();
}

}
