/*
 * Marks special places with signs that follow the state of their events; `addSigns` picks the sign
 * by id. A place has at most one bubble, and `setBubble` is where it is replaced or removed. The
 * mine, the tavern and the cargo box refresh theirs with one-second timers. Those of the mine and
 * the tavern need a bubble while they run, so they must not outlive it. The tavern and the cargo
 * box also react to messages that `SpeBuild::onEnter` subscribes to.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/events/LotteryController.h"
#include "Classes/controller/events/PortActController.h"
#include "Classes/controller/facebook/SocialController.h"
#include "Classes/controller/facebook/socialNetwork.h"
#include "Classes/controller/quests/DailyActiveController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/scene/cropscene/places/SpeBuild.h"
#include "Classes/scene/cropscene/places/SpeBuildBtnsView.h"
#include "Classes/view/popup/alliance/AllianceIntroTip.h"

// Names, bubbles and countdowns above the special places.

namespace game {

namespace {
constexpr Color3 nameColor{255, 198, 0};
constexpr float iconSize = 64, plateMargin = 18;
// For the tavern's bubble; `showMerchant` has its own constants with the same names.
constexpr int shownSeconds = 5, hiddenSeconds = 30;
constexpr int merchantTipLevel = 4, merchantTipWidth = 300;
enum MerchantState { Arriving, Present, Gone };

CCLabelZD* nameLabel(const std::string& text, float size) {
    CCLabelZD* label = CCLabelZD::create(text, size);
    label->setFntFile("Arial_Bold_Border.fnt");
    label->setColor(nameColor);
    label->setAnchorPoint(0.5f, 0.5f);
    return label;
}

Node* plate(const char* frame, CCLabelZD* label) {
    const Size text = label->getTextSize();
    NineSlice* ground = CCLoadSprite::createScale9Sprite(frame);
    // A text of 100 by 24 gets a plate of 136 by 42: the margin counts twice across, but once in
    // height.
    ground->setPreferredSize(Size(text.width + 2 * plateMargin, text.height + plateMargin));
    label->setPosition(ground->getContentSize().width / 2, ground->getContentSize().height / 2);
    ground->addChild(label);
    return ground;
}

Node* withIcon(Node* frame, const char* picture) {
    Sprite* icon = CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(picture), iconSize);
    icon->setPosition(frame->getContentSize().width / 2, frame->getContentSize().height / 2);
    frame->addChild(icon);
    return frame;
}

Node* wobbling(const char* frame, const char* picture, float pause) {
    std::vector<Action*> steps;
    // The turns add up to 0 degrees (15 - 30 + 22 - 14 + 7), so the bubble does not tilt further
    // with each round. They take half a second before the pause.
    for (float degrees : {15.0f, -30.0f, 22.0f, -14.0f, 7.0f}) steps.push_back(RotateBy::create(0.1f, degrees));
    steps.push_back(DelayTime::create(pause));
    Node* bubble = withIcon(CCLoadSprite::createSprite(frame), picture);
    bubble->runAction(RepeatForever::create(Sequence::createWithList(steps)));
    return bubble;
}

Node* speechBubble(const char* picture) {
    NineSlice* frame = CCLoadSprite::createScale9Sprite("feedback_head.png");
    frame->setPreferredSize(Size(100, 100));
    Sprite* tail = CCLoadSprite::createSprite("feedback_head1.png");
    tail->setAnchorPoint(0.5f, 1);
    // With its anchor at its top, the tail hangs below the frame and overlaps it by 2.
    tail->setPosition(frame->getContentSize().width / 2, 2);
    frame->addChild(tail);
    return withIcon(frame, picture);
}
}

void SpeBuild::addSigns() {
    switch (m_id) {
        case EventHall: return setBubble(plate("biaotikuangHD.png", nameLabel(lang(texts::eventsSign), 20)));
        case Tavern: return dailyQuestCallBack();
        case Merchant: return showMerchant();
        case CargoBox: return addSpeBuildState();
        case GoldMine: {
            CCLabelZD* name = nameLabel(lang(texts::goldMine), 24);
            name->setPosition(getContentSize().width / 2, 0);
            effects()->addChild(name);
            if (data()->playerInfo.gmFlag != 1) return;
            setBubble(wobbling("res_btn.png", "icon_gold.png", 5));
            m_lockSprite = CCLoadSprite::createSprite("build_lock.png");
            m_lockSprite->setScale(2);
            m_lockSprite->setPosition(getCentre() - getOrigin());
            effects()->addChild(m_lockSprite);
            // Uses the bubble and the lock, so both must exist by now. The direct call sets their
            // visibility at once rather than a second later.
            checkMine(0);
            return schedule(&SpeBuild::checkMine, 1);
        }
        default: return;
    }
}

/// Shows this bubble in place of the previous one. With null, only removes the previous bubble.
void SpeBuild::setBubble(Node* bubble) {
    if (m_bubble) m_bubble->removeFromParent();
    m_bubble = bubble;
    if (!bubble) return;
    bubble->setPosition(getTop() - getOrigin());
    effects()->addChild(bubble, 1);
}

// Signs of the gold mine

void SpeBuild::checkMine(float) {
    const SocialController* mine = SocialController::getInstance();
    const bool isBound = !socialNetwork::boundId().empty();
    // The bubble needs a bound id, a full mine and a `mineTime` that has passed. The lock shows
    // only without a bound id, so the two are never visible together.
    m_bubble->setVisible(isBound && mine->isFull() && mine->mineTime <= now());
    m_lockSprite->setVisible(!isBound);
}

// Signs of the tavern

void SpeBuild::dailyQuestCallBack(Object*) {
    // A message can call this method again, and the old timer must not run on if no bubble
    // follows.
    unschedule(&SpeBuild::onShowTextAni2);
    const bool canDraw = SpeBuildBtnsView::hasLottery() && LotteryController::shared()->isFirstTime();
    if (!canDraw && !DailyActiveController::shared()->isOn()) return setBubble(nullptr);
    // The lottery's picture wins if both offers are available.
    setBubble(speechBubble(canDraw ? "icon_roulette_s.png" : "item302.png"));
    m_bubble->setVisible(false);
    // One short of the limit, so the bubble can appear after the first second instead of after 31.
    m_bubbleCounter = hiddenSeconds;
    schedule(&SpeBuild::onShowTextAni2, 1);
}

void SpeBuild::onShowTextAni2(float) {
    ++m_bubbleCounter;
    // A visible bubble hides on the fifth tick; a hidden one is due when the counter reaches 31.
    if (m_bubbleCounter < (m_bubble->isVisible() ? shownSeconds : hiddenSeconds + 1)) return;
    m_bubbleCounter = 0;
    // The timer ends with the bubble hidden; `dailyQuestCallBack` can start it again.
    if (!m_bubble->isVisible() && !DailyActiveController::shared()->needShow()) return unschedule(&SpeBuild::onShowTextAni2);
    m_bubble->setVisible(!m_bubble->isVisible());
}

// Sign of the travelling merchant

void SpeBuild::showMerchant() {
    setVisible(items()->getMerchante_state() != Gone);
    if (items()->getMerchante_state() != Arriving) return;
    // Makes the arrival happen once: a later call finds `Present` and only sets the visibility.
    items()->setMerchante_state(Present);
    runTimeline("1");
    addParticles(m_sparks, "BaoZangGlow_", 1, 2, getCentre() - getOrigin());
    if (buildings()->getMainCityLv() <= merchantTipLevel) return;
    constexpr int hiddenSeconds = 3, shownSeconds = 5;
    AllianceIntroTip* tip = AllianceIntroTip::createAutoAdjust(TIP_ABOVE, "", merchantTipWidth, 0);
    tip->setText(lang(texts::rareGoodsMyLord));
    tip->setAnimationAndPlay(hiddenSeconds, shownSeconds);
    setBubble(tip);
}

// Sign of the port's cargo

void SpeBuild::addSpeBuildState() {
    const int due = port()->cargoTime;
    port()->addPush();
    if (due > now()) {
        CCLabelZD* countdown = nameLabel("00:00:00", 20);
        setBubble(plate("UI_biaotikuang.png", countdown));
        Countdown::show(countdown, due);
    }
    // Also starts when the cargo is already due; the first tick then puts up the tappable bubble
    // if `isCanRwd` allows it.
    schedule(&SpeBuild::checkLeftTime, 1);
}

void SpeBuild::removeSpeBuildState(Object*) {
    unschedule(&SpeBuild::checkLeftTime);
    setBubble(nullptr);
}

void SpeBuild::checkLeftTime(float) {
    if (port()->cargoTime > now()) return;
    // Must precede the new bubble, which it would otherwise remove. It also stops this timer, so
    // the change happens once.
    removeSpeBuildState();
    if (!port()->isCanRwd()) return;
    setBubble(wobbling("but_03.png", "icon_cargoOk.png", 2));
    // The weak reference keeps a tap from using a box that no longer exists, and does not prolong
    // the box's life.
    TapArea::addTo(m_bubble, [self = Weak<SpeBuild>(this)] {
        if (SpeBuild* box = self) box->onClickRecBtn();
    });
}

void SpeBuild::onClickRecBtn() {
    const int due = port()->cargoTime;
    if (due > now()) flyHintById(texts::cargoNotArrivedYet);
    if (due <= 0) removeSpeBuildState();
}

}
