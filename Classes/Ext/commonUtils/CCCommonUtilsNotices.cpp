/*
 * Turns short calls from the user interface into notices, button looks, frame animations and tiled
 * backgrounds. Floating texts need a parent node; without one, the call falls back to flyText,
 * which opens a dialog, and does so only while there is no guide. The animation functions share
 * one path: startFrames checks and resets the sprite, and only if it succeeds does an action built
 * by frames run. Backgrounds put the tiles of one image into one batch node.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/CCMathUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/effects/ShaderSprites.h"
#include "Classes/app/scripts/LuaController.h"
#include "Classes/command/quests/GuideRecordCommand.h"
#include "Classes/controller/GameController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/view/guiExt/CCFloatingText.h"
#include "Classes/view/guiExt/FlyHint.h"
#include "Classes/view/popup/YesNoDialog.h"

// Functions that show notices to the player, or change the look of buttons, sprites and backgrounds.

namespace game {

namespace {
// The states are bit flags, so one call with this mask sets a title, colour or background for all
// three states together.
constexpr unsigned allStates = ControlStateNormal | ControlStateHighlighted | ControlStateDisabled;

// The pattern is itself the format string, so it must hold exactly one conversion for an int:
// "fire_%02d.png" with 3 gives "fire_03.png". Names longer than 255 characters are cut.
std::string frameName(const std::string& pattern, int number) {
    char name[256];
    std::snprintf(name, sizeof name, pattern.c_str(), number);
    return name;
}

/// Returns an action that plays the frames `from` to `to` of an animation once.
Action* frames(const std::string& pattern, int from, int to, float delay) {
    Array* list = Array::create();
    for (int number = from; number <= to; ++number) list->addObject(CCLoadSprite::loadResource(frameName(pattern, number)));
    return Animate::create(Animation::createWithSpriteFrames(list, delay));
}

/// Stops the sprite's actions and shows the frame `first` + 1 of an animation. Returns false if there is no sprite or no frame.
bool startFrames(Sprite* sprite, const std::string& pattern, int count, int first) {
    if (!sprite || count < 1) return false;
    sprite->setAnchorPoint(0, 0);
    sprite->setScale(1);
    sprite->stopAllActions();
    // Frames are numbered from 1 but `first` counts from 0, so `first` 0 shows frame 1.
    sprite->setSpriteFrame(CCLoadSprite::loadResource(frameName(pattern, first + 1)));
    return true;
}

Node* addTiles(Node* parent, SpriteFrame* frame, Size size) {
    Node* tiles = SpriteBatch::createWithTexture(frame->getTexture());
    tiles->setContentSize(size);
    parent->addChild(tiles);
    return tiles;
}

// Anchors the tile at its lower left corner, so `place` and any later scaling refer to that
// corner. addViewBgPairs relies on this to mirror a tile.
Sprite* addTile(Node* tiles, SpriteFrame* frame, Point place) {
    Sprite* tile = Sprite::createWithSpriteFrame(frame);
    tile->setAnchorPoint(0, 0);
    tile->setPosition(place);
    tiles->addChild(tile);
    return tile;
}

void startFloating(const std::string& text, Node* parent, Point position, Color3 color, int kind, int fontSize) {
    CCFloatingText* floating = CCFloatingText::create(text, fontSize);
    floating->setColor(color);
    floating->setFloatingType(static_cast<FloatingTypeEnum>(kind));
    floating->setPosition(position);
    parent->addChild(floating);
    floating->startAnimation();
}
}

void CCCommonUtils::flyText(const std::string& text, Color3, float) {
    if (!guide()->hasGuide()) YesNoDialog::showYesDialog(text);
}

void CCCommonUtils::flyTextOnParent(const std::string& text, Node* parent, Point position, Color3 color) {
    if (parent)
        startFloating(text, parent, position, color, 0, 32);
    else
        flyText(text, color);
}

// Lets the caller choose the kind and font size that flyTextOnParent fixes at 0 and 32. `kind` is
// cast to FloatingTypeEnum without a check, so pass only values of that enum. Without a parent,
// position, kind and size have no effect.
void CCCommonUtils::flyUiResText(const std::string& text, Node* parent, Point position, Color3 color, int kind, int fontSize) {
    if (parent)
        startFloating(text, parent, position, color, kind, fontSize);
    else
        flyText(text, color);
}

void CCCommonUtils::flyHint(const std::string& icon, const std::string& title, const std::string& text, float seconds, float y, bool, int) {
    FlyHint::create(icon, title, text, seconds, y, false);
}

void CCCommonUtils::flyHintWithDefault(const std::string& icon, const std::string& title, const std::string& text, float seconds, float y) {
    FlyHint::create(icon, title, text, seconds, y, true);
}

void CCCommonUtils::flySystemUpdateHint(double endTime, bool showNow, const std::string& text, int kind, const std::string& icon) {
    LuaController::getInstance()->addSystemUpdate(endTime, showNow, text, kind, icon);
}

void CCCommonUtils::showHelpShiftFAQ(const std::string& rowId) {
    if (!rowId.empty() && !getPropById(rowId, "help_id").empty()) return;
    const PlayerInfo& player = data()->playerInfo;
    GameController::getInstance()->platformCollectUserInfo(player.uid, player.name, std::to_string(player.level));
}

void CCCommonUtils::setButtonTitle(Button* button, const std::string& title) { button->setTitleForState(title, allStates); }

void CCCommonUtils::setButtonTitleColor(Button* button, Color3 color) { button->setTitleColorForState(color, allStates); }

void CCCommonUtils::setButtonTitlePoint(Button* button, Point point) {
    Node* label = button->getTitleLabel();
    if (!label) return;
    label->setAnchorPoint(0.5f, 0.5f);
    label->setPosition(point);
}

void CCCommonUtils::setButtonSprite(Button* button, const std::string& frameName) {
    if (!button || frameName.empty()) return;
    button->setBackgroundSpriteForState(CCLoadSprite::createScale9Sprite(frameName), allStates);
}

// Uses the smaller of the two ratios, so the sprite keeps its proportions and both sides fit: 200
// x 100 with maximum 50 gets scale 0.25 and appears as 50 x 25. `force` also enlarges small
// sprites, so 20 x 10 gets 2.5. Without it, a sprite that already fits keeps whatever scale it
// had. Empty sprites are skipped, as they would cause a division by zero.
Sprite* CCCommonUtils::setSpriteMaxSize(Sprite* sprite, float maximum, bool force) {
    if (!sprite) return nullptr;
    Size size = sprite->getContentSize();
    if (size.width > 0 && size.height > 0 && (force || size.width > maximum || size.height > maximum))
        sprite->setScale(std::min(maximum / size.width, maximum / size.height));
    return sprite;
}

// Replaces the sprite's whole shader. A FilterSprite therefore loses its filter here, and turning
// grey off does not bring it back; that takes another setParam.
void CCCommonUtils::setSpriteGray(Sprite* sprite, bool gray) {
    if (sprite) sprite->setShader(gray ? Shader::gray() : nullptr);
}

// Despite the name, the sprite is not added to any node; the caller does that. The result is null
// if the frame is missing.
Sprite* CCCommonUtils::addFilterSprite(const std::string& frameName, Color3 color, float brightness, float contrast, float saturation) {
    FilterSprite* sprite = FilterSprite::createWithSpriteFrameName(frameName);
    if (sprite) sprite->setParam(color, brightness, contrast, saturation);
    return sprite;
}

// `first` only chooses the frame shown at once. The loop itself runs from frame 1 to `count`.
void CCCommonUtils::makeEffectSpr(Sprite* sprite, const std::string& pattern, int count, float delay, int first) {
    if (startFrames(sprite, pattern, count, first)) sprite->runAction(RepeatForever::create(frames(pattern, 1, count, delay)));
}

// Frame 1 is already visible during `startDelay`, because startFrames sets it before the sequence
// begins.
void CCCommonUtils::makeOnceEffectSpr(Sprite* sprite, const std::string& pattern, int count, float startDelay, float delay) {
    if (startFrames(sprite, pattern, count, 0))
        sprite->runAction(Sequence::create(DelayTime::create(startDelay), frames(pattern, 1, count, delay)));
}

// Plays frames 1 to `split` several times, then the rest once, then pauses, and starts again. With
// `split` 6 and `delay` 0.1, the first part lasts 0.6 seconds per repetition. Both random numbers
// are drawn once per call, so the rounds of one sprite are alike while different sprites fall out
// of step.
void CCCommonUtils::makeTwoAnimatSpr(Sprite* sprite, const std::string& pattern, int count, int split, float delay, int first) {
    if (!startFrames(sprite, pattern, count, first)) return;
    const int times = CCMathUtils::getRandomInt(4, 23), pause = CCMathUtils::getRandomInt(2, 4);
    sprite->runAction(
        RepeatForever::create(Sequence::create(Repeat::create(frames(pattern, 1, split, delay), times),
                                               frames(pattern, split + 1, count, delay), DelayTime::create(static_cast<float>(pause)))));
}

// Tiling starts at `origin`, but the area's edges are counted from 0. With origin 0, a tile 100
// wide and an area 250 wide, the tiles stand at 0, 100 and 150, so the last overlaps its
// neighbour. The tile's sides must be above 0, since the loops advance by them. The returned node
// has the size `width` x `height` even when the tiles cover the whole window.
Node* CCCommonUtils::addViewBg(Node* parent, const std::string& frameName, bool wholeWindow, Point origin, float width, float height) {
    if (!parent) return nullptr;
    SpriteFrame* frame = CCLoadSprite::loadResource(frameName);
    Node* tiles = addTiles(parent, frame, Size(width, height));
    const Size area = wholeWindow ? windowSize() : Size(width, height), tile = frame->getOriginalSize();
    // Move a tile back if it would extend beyond the area, so that it ends at the area's edge.
    for (float y = origin.y; y < area.height; y += tile.height)
        for (float x = origin.x; x < area.width; x += tile.width)
            addTile(tiles, frame, {std::min(x, area.width - tile.width), std::min(y, area.height - tile.height)});
    return tiles;
}

Node* CCCommonUtils::addViewBgPairs(Node* parent, const std::string& frameName, Point left, Point right, float width, float height,
                                    float stretchWidth) {
    if (!parent) return nullptr;
    SpriteFrame* frame = CCLoadSprite::loadResource(frameName);
    Node* tiles = addTiles(parent, frame, Size(width, height));
    const Size tile = frame->getOriginalSize();
    const float scale = stretchWidth > 0 ? stretchWidth / tile.width : 1;
    for (float y = left.y; y < height; y += tile.height) {
        const float place = std::min(y, height - tile.height);
        addTile(tiles, frame, {left.x, place})->setScaleX(scale);
        // The negative scale mirrors the tile around its left edge, so it extends to the left of
        // `right.x`, which is thus the outer edge of the right column. Both columns take their
        // rows from `left.y`.
        addTile(tiles, frame, {right.x, place})->setScaleX(-scale);
    }
    return tiles;
}

void CCCommonUtils::recordStep(const std::string& step) {
    // The command is not deleted here, because sendAndRelease takes over this reference.
    if (!step.empty()) (new GuideRecordCommand(step))->sendAndRelease();
}

}
