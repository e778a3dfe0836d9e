/*
 * Draws a reward as layers on a square: the background, the picture, then the amount on a plate.
 * The measures are shares of the side, so the same constants serve icons of different sizes.
 * `rewardsOf` prepares the `Reward` values that `createRewardIcon` takes one at a time.
 */
#include "Classes/view/guiExt/RewardIcon.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/controller/quests/RewardController.h"

namespace game {

namespace {
constexpr float pictureShare = 0.8f, amountShare = 0.28f;
constexpr Color3 ivory{255, 243, 214};

std::string pictureOf(const Reward& reward) {
    if (reward.type == REWARD_EQUIP) return CCCommonUtils::getIcon(std::to_string(reward.id));
    return prizes()->getPicByType(reward.type, reward.id);
}

std::string backgroundOf(const Reward& reward) {
    // Only goods and equipment get a background by quality; for other types, the id is not looked
    // up here.
    if (reward.type != REWARD_GOODS && reward.type != REWARD_EQUIP) return "slot.png";
    return CCCommonUtils::getToolBgByColor(text::toInt(CCCommonUtils::getPropById(std::to_string(reward.id), "color")));
}

void addCentred(Node* square, Sprite* sprite, float share) {
    const float side = square->getContentSize().width;
    CCCommonUtils::setSpriteMaxSize(sprite, side * share, true)->setPosition(side / 2, side / 2);
    square->addChild(sprite);
}

// For a side of 80, the inset is 4 and the plate is 72 wide and 22.4 high. The label ends at x =
// 72, 4 points inside the plate's right edge at 76. Its maximum width of 64 keeps the same
// distance at the left.
void addAmount(Node* square, const std::string& amount) {
    const float side = square->getContentSize().width, height = side * amountShare, inset = side * 0.05f;
    NineSlice* plate = CCLoadSprite::createScale9Sprite("count_back.png");
    plate->setContentSize(side - 2 * inset, height);
    plate->setPosition(side / 2, inset + height / 2);
    square->addChild(plate);
    CCLabelZD* label = CCLabelZD::create(amount, std::round(height * 0.8f));
    label->setColor(ivory);
    label->setAnchorPoint(1, 0.5f);
    label->setPosition(side - 2 * inset, plate->getPositionY());
    label->setMaxScaleXByWidth(side - 4 * inset);
    square->addChild(label);
}
}

Node* createRewardIcon(const Reward& reward, float side) {
    Node* square = Node::create();
    square->setContentSize(side, side);
    square->setAnchorPoint(0.5f, 0.5f);
    square->setCascade(true);
    addCentred(square, CCLoadSprite::createSprite(backgroundOf(reward)), 1);
    addCentred(square, CCLoadSprite::createSprite(pictureOf(reward), true, CCLoadSpriteType_GOODS), pictureShare);
    if (reward.amount != 0) addAmount(square, CC_CMDITOA(reward.amount));
    return square;
}

std::vector<Reward> rewardsOf(const Array* list) {
    std::vector<Reward> rewards;
    // A null list ends the loop at once, and entries for which `dictAt` gives null are skipped.
    for (unsigned i = 0; list && i < list->count(); ++i)
        if (const Dictionary* entry = list->dictAt(i)) rewards.push_back(Reward::of(entry));
    return rewards;
}

}
