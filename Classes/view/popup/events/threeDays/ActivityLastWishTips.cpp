/*
 * Builds a popup whose height follows its hints. init() starts below the heading, lets addHint()
 * place each text with its question mark, and adds up the heights that it returns. Only then can
 * the background be resized and m_topNode moved, since both depend on the total.
 */
#include "Classes/view/popup/events/threeDays/ActivityLastWishTips.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/model/events/ThreeDaysInfo.h"
#include "Classes/view/popup/events/EventLook.h"
#include "Classes/view/popup/events/threeDays/GoalPanel.h"

namespace game {

namespace {
constexpr float headHeight = 80, footHeight = 30, lineHeight = 30, lineGap = 10;
constexpr float textX = -130, textWidth = 310, signX = -160, signSide = 30, fontSize = 24;
constexpr Color3 ivory{255, 243, 214};

const ViewEntry<ActivityLastWishTips> s_entry(
    "ActivityLastWishTips", [] { return ActivityLastWishTips::create(GoalPanel::find("1")); }, true);
}

ActivityLastWishTips* ActivityLastWishTips::create(const ThreeDaysInfo* goal) { return initialised(new ActivityLastWishTips, goal); }

bool ActivityLastWishTips::init(const ThreeDaysInfo* goal) {
    if (!goal || !loadEventDialog(this, "ActivityLastWishTips")) return false;
    m_titleLabel->setString(lang(texts::howToGetThere));
    float height = headHeight;
    // The running height is also the depth of the next hint. Two hints of up to 30 each give 80 +
    // 40 + 40, and the foot makes 190, so m_topNode goes to 95.
    for (const std::string& hint : goal->dialogTexts) height += addHint(hint, height);
    height += footHeight;
    m_bg9Spr->setContentSize(m_bg9Spr->getContentSize().width, height);
    m_topNode->setPositionY(height / 2);
    setModelLayerOpacity(0);
    onTapBeside(nullptr);
    return true;
}

void ActivityLastWishTips::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_bg9Spr, m_topNode, m_titleLabel); }

float ActivityLastWishTips::addHint(const std::string& text, float depth) {
    // The height of 0 leaves the label free to grow downwards as the text wraps at textWidth.
    CCLabelZD* label = CCLabelZD::create(text, fontSize, Size(textWidth, 0), TextAlign::Left, VerticalAlign::Top);
    label->setAnchorPoint(0, 1);
    label->setPosition(textX, -depth);
    label->setColor(ivory);
    m_topNode->addChild(label);
    Sprite* sign = CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite("question.png"), signSide);
    sign->setPosition(signX, -depth - lineHeight / 2);
    m_topNode->addChild(sign);
    // A short hint still takes a full line, so that its sign, 30 high, can't run into the next
    // one.
    return std::max(lineHeight, label->boundingBox().size.height) + lineGap;
}

}
