/*
 * Runs the snowball game on the state in `christmas()->snow`. A throw goes from its button through
 * `sendThrow` to the server, and once granted `startThrow` begins the animation, in which
 * `throwBall` and `ballLanded` call each other until no balls are left. `m_isBusy` holds back
 * `refresh` meanwhile, so the page keeps showing the level from before the throw. `endThrow` then
 * clears the flag and brings the page up to date.
 */
#include "Classes/view/popup/Christmas/SnowBallActivityViewPopUp.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/events/SeasonalCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/events/ChristmasActController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/view/guiExt/holdSheets.h"
#include "Classes/view/popup/Christmas/ChristmasAndNewYearView.h"
#include "Classes/view/popup/TipsView.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "engine/effect/Particles.h"

namespace game {

namespace {
// Levels run from 1 to `topLevel`. `mostBallsShown` limits the animation and has no effect on the
// request.
constexpr int topLevel = 5, lastCheckedResource = 3, mostBallsShown = 20;
constexpr float pauseTime = 1, flightTime = 0.3f, flightStep = flightTime / 20;

const ChristmasActController::SnowBall& snow() { return christmas()->snow; }
// Reads index 4, so `expThresholds` needs at least five entries. The result does not depend on the
// level; the multiplier is shown separately.
int firstGain() { return snow().expThresholds[topLevel - 1]; }

const ViewEntry<SnowBallActivityViewPopUp> s_entry(
    "SnowBallActivityViewPopUp",
    [] {
        christmas()->startGetSnowActData(0);
        return SnowBallActivityViewPopUp::create();
    },
    false, &showChristmasTab);

// Particle names are numbered from 1: "SnowBall_" with a count of 3 adds "SnowBall_1" to
// "SnowBall_3".
void addParticles(Node* node, const std::string& prefix, int count) {
    for (int i = 1; i <= count; ++i) node->addChild(ParticleController::createParticle(prefix + std::to_string(i)));
}

void addBall(Node* node, bool sparkling) {
    node->addChild(CCLoadSprite::createSprite("Christmas_event_snowball.png"));
    if (sparkling) addParticles(node, "SnowBall_", 3);
}

// Days are written separately, and just when there is at least one. 90000 seconds give 1 day and a
// remainder of 3600 seconds for `CC_SECTOA`.
std::string timeText(int seconds) {
    return (seconds >= secondsPerDay ? CC_ITOA(seconds / secondsPerDay) + lang(texts::days) + " " : "") +
           CC_SECTOA(seconds % secondsPerDay);
}

// Returns true if the gold is not enough, after opening the payment hint. The caller must then
// drop its action.
bool askForGold(int price) {
    if (data()->playerInfo.gold >= price) return false;
    YesNoDialog::gotoPayTips();
    return true;
}
}

SnowBallActivityViewPopUp* SnowBallActivityViewPopUp::create() { return initialised(new SnowBallActivityViewPopUp); }

bool SnowBallActivityViewPopUp::init() {
    holdSheets(this, {530});
    Node* root = CCBLoadFile("SnowBallActivityCCB", this, this);
    if (!root) return false;
    setContentSize(root->getContentSize());
    stretchToWindow({m_sky}, {m_lowerNode});
    return true;
}

void SnowBallActivityViewPopUp::bindLayout(LayoutBinder& layout) {
    using View = SnowBallActivityViewPopUp;
    BIND_MEMBERS(layout, m_resThrowBtn, m_throwBtnResNum, m_resThrowBtnName, m_goldThrowBtn, m_throwBtnGoldNum, m_goldThrowBtnName,
                 m_resourceSprite, m_buyBtn, m_buyBtnName, m_buyBtnGoldNum, m_leftTimeTitleLabel, m_leftTimeLabel, m_buyNode,
                 m_expTitleLabel, m_expLabel, m_leftThrowCountLabel, m_throwBallNode, m_targetNode, m_rewardNode, m_daijiNode, m_beijiNode,
                 m_sky, m_lowerNode);
    // Both lists are used with indices from 1: `m_ballNodes` from 1 to 5, so that the index is the
    // level, and `m_rewardTxts` from 1 to 3.
    layout.members("m_ballNode", m_ballNodes).members("m_rewardTxt", m_rewardTxts);
    layout.selector("onResThrowClick", this, &View::onResThrowClick).selector("onGoldThrowClick", this, &View::onGoldThrowClick);
    layout.selector("onClickBuyBtn", this, &View::onClickBuyBtn).selector("onHelpClick", this, &View::onHelpClick);
}

// The data may have changed while the page was off screen and not listening, so it is read again
// here.
void SnowBallActivityViewPopUp::onEnter() {
    CCAniNode::onEnter();
    news()->addObserver(this, &SnowBallActivityViewPopUp::refresh, "christmas.snow.end");
    refresh();
    showSnowMan(false);
}

void SnowBallActivityViewPopUp::onExit() {
    news()->removeAllObservers(this);
    CCAniNode::onExit();
}

// Updating the page

void SnowBallActivityViewPopUp::refresh(Object*) {
    // New data can arrive while a ball is in the air. Changing `m_level` now would make the
    // animation take its ball from another place and show another multiplier. `endThrow` catches
    // up on the update.
    if (m_isBusy) return;
    m_level = snow().level;
    showTexts();
    showStack();
    // Scheduled on each update because `tick` unschedules itself when the countdown has run out.
    schedule(&SnowBallActivityViewPopUp::tick, countdownInterval);
    // `refreshTime` is in milliseconds and `now()` in seconds. The immediate call fills the label
    // without delay; it is skipped for a time already past, where `tick` could send a request
    // straight from this update.
    if (snow().refreshTime / 1000 >= now()) tick();
    const bool canThrow = snow().todayThrowCount < snow().maxThrowCount, free = snow().free == 1;
    m_resThrowBtn->setEnabled(canThrow);
    m_goldThrowBtn->setEnabled(canThrow);
    // A full stack of five has no room for another ball, so buying is off even if throws are left.
    m_buyBtn->setEnabled(canThrow && m_level < topLevel);
    // A free ball has its caption on the button itself. Otherwise the title is empty and
    // `m_buyNode` is shown in its place.
    fitButtonTitle(m_buyBtn, free ? lang(texts::addSnowball) : "");
    m_buyNode->setVisible(!free);
}

void SnowBallActivityViewPopUp::showTexts() {
    const int throws = snow().maxThrowCount;
    // Shows the throws left, not those used: with 3 of 10 thrown the label ends in 7/10.
    m_leftThrowCountLabel->setString(lang(texts::throwsLeft) + " " + CC_ITOA(throws - snow().todayThrowCount) + "/" + CC_ITOA(throws));
    m_leftTimeTitleLabel->setString(lang(texts::nextSnowballIn));
    m_expTitleLabel->setString(lang(texts::gainForEachHit));
    m_expLabel->setString(lang(texts::experiencePoints, CC_CMDITOA(firstGain())));
    m_resThrowBtnName->setString(lang(texts::throwSnowballs, "1"));
    m_throwBtnResNum->setString(CC_CMDITOA(snow().resourceNum));
    m_resourceSprite->setSpriteFrame(CCLoadSprite::loadResource(CCCommonUtils::getResourceIconByType(snow().resourceType)));
    CCCommonUtils::setSpriteMaxSize(m_resourceSprite, 30, true);
    m_goldThrowBtnName->setString(lang(texts::throwSnowballs, CC_ITOA(snow().goldThrowMultiply)));
    m_throwBtnGoldNum->setString(CC_CMDITOA(snow().goldCostThrow));
    m_buyBtnName->setString(lang(texts::addSnowball));
    m_buyBtnGoldNum->setString(CC_CMDITOA(snow().goldCostRecover));
}

// Fills the places from 1 up to the level, with particles on the topmost ball. Level 3 gives balls
// in places 1, 2 and 3, and the third one sparkles. A level above 5 leaves the stack empty.
void SnowBallActivityViewPopUp::showStack() {
    for (int level = 1; level <= topLevel; ++level) {
        m_ballNodes[level]->removeAllChildren();
        if (level <= m_level && m_level <= topLevel) addBall(m_ballNodes[level], level == m_level);
    }
}

void SnowBallActivityViewPopUp::showSnowMan(bool hit) {
    m_daijiNode->setVisible(!hit);
    m_beijiNode->setVisible(hit);
}

void SnowBallActivityViewPopUp::tick(float) {
    // A full stack has nothing to wait for. Its remaining time is fixed at 0, so the label stays
    // at zero and the request below is not reached.
    const int left = m_level == topLevel ? 0 : static_cast<int>(snow().refreshTime / 1000) - now();
    if (left >= 0) return m_leftTimeLabel->setString(timeText(left));
    // While the interval from the last request is still running, the tick stays scheduled and
    // tries again next time.
    if (!m_interval.isOver()) return;
    m_interval.begin();
    // Stops the countdown until the answer arrives. `refresh` schedules it again.
    unschedule(&SnowBallActivityViewPopUp::tick);
    if (m_level < topLevel) christmas()->startGetSnowActData(0);
}

// Handling the buttons

void SnowBallActivityViewPopUp::onHelpClick(Object*, ControlEvent) {
    popups()->addPopupView(
        TipsView::create(lang(texts::hitSnowmanForExperience) + lang(texts::higherStackGivesMore) + lang(texts::throwsRenewDaily)));
}

void SnowBallActivityViewPopUp::onResThrowClick(Object*, ControlEvent) {
    if (m_isBusy) return;
    const int type = snow().resourceType;
    // Types 0 to 3 are compared with the player's stock before sending. For other types the
    // request is sent without this check.
    if (type >= 0 && type <= lastCheckedResource && data()->resourceInfo.amount(static_cast<ResourceType>(type)) < snow().resourceNum)
        return flyHintById(texts::notEnoughResources);
    sendThrow(false);
}

void SnowBallActivityViewPopUp::onGoldThrowClick(Object*, ControlEvent) {
    // The busy check comes first, so a tap during a throw does not open the payment hint.
    if (!m_isBusy && !askForGold(snow().goldCostThrow)) sendThrow(true);
}

void SnowBallActivityViewPopUp::onClickBuyBtn(Object*, ControlEvent) {
    if (m_isBusy) return;
    // A free ball costs nothing, so the question is skipped.
    if (snow().free == 1) return buy();
    YesNoDialog::show(lang(texts::askToBuySnowball), Callback::create(this, &SnowBallActivityViewPopUp::buy));
}

void SnowBallActivityViewPopUp::buy() {
    // Repeats the checks of the button because the player may have left the question open for a
    // while. By then a throw may have begun, or the gold may have been spent.
    if (m_isBusy || (snow().free != 1 && askForGold(snow().goldCostRecover))) return;
    (new SnowBallActivityBuyCommand(snow().goldCostRecover))->sendAndRelease(Outcome(this).raising(m_isBusy).blocking(m_buyBtn));
}

void SnowBallActivityViewPopUp::sendThrow(bool withGold) {
    // Kept in a member because the steps of the animation run later as callbacks without
    // arguments.
    m_withGold = withGold;
    Outcome outcome = Outcome(this).raising(m_isBusy).granted(&SnowBallActivityViewPopUp::startThrow);
    for (Node* button : {m_resThrowBtn.get(), m_goldThrowBtn.get(), m_buyBtn.get()}) outcome.blocking(button);
    (new SnowBallActivityThrowCommand(withGold ? 1 : 0))->sendAndRelease(outcome);
}

// Animating the thrown snowball

void SnowBallActivityViewPopUp::startThrow() {
    // The level is an index into `m_ballNodes` and, in `showMultiplier`, into the captions.
    // Outside 1 to 5 there is no ball to throw.
    if (m_level < 1 || m_level > topLevel) return;
    // Holds back updates and further clicks until `endThrow`.
    m_isBusy = true;
    // A throw for gold animates one ball for each one thrown, within 1 to 20: a multiplier of 10
    // shows ten balls, and 50 would show twenty. A throw for resources shows one.
    m_ballsLeft = m_withGold ? std::clamp(snow().goldThrowMultiply, 1, mostBallsShown) : 1;
    m_gain = firstGain();
    takeBall();
    runAction(Sequence::create(DelayTime::create(pauseTime), Callback::createWeak(this, &SnowBallActivityViewPopUp::throwBall)));
}

// Moves the top ball of the stack into `m_throwBallNode` at the same place and scale. It runs
// again before each flight, because the previous flight left that node at the target.
void SnowBallActivityViewPopUp::takeBall() {
    Node* top = m_ballNodes[m_level];
    top->removeAllChildren();
    m_throwBallNode->removeAllChildren();
    m_throwBallNode->setPosition(top->getPosition());
    m_throwBallNode->setScale(top->getScale());
    addBall(m_throwBallNode, true);
}

void SnowBallActivityViewPopUp::throwBall() {
    takeBall();
    m_throwBallNode->runAction(Sequence::create(JumpTo::create(flightTime, m_targetNode->getPosition(), 90, 1),
                                                Callback::createWeak(this, &SnowBallActivityViewPopUp::ballLanded)));
    // The gain starts to appear with the flight, not with the landing. `showGain` depends on
    // `m_ballsLeft`, which `ballLanded` lowers afterwards.
    showGain();
    // In a throw for gold the hit is shown when three balls are left, not for each ball.
    if (m_withGold && m_ballsLeft != 3) return;
    showSnowMan(true);
    if (m_level > 1)
        runAction(Sequence::create(EaseSineIn::create(ScaleTo::create(0.1f, 1.03f)), EaseSineIn::create(ScaleTo::create(0.1f, 1))));
}

void SnowBallActivityViewPopUp::showGain() {
    struct Showing {
        int label;
        float fadeIn, hold, fadeOut;
    };
    // Balls take turns on three labels. Of ten balls, those with 10 to 4 left use label 3, then
    // come labels 1 and 2, and the last ball uses label 3 again. The labels shown earlier hold
    // longer: 2.56, 2.445 and 2.35 seconds.
    Showing showing{3, 0.1f, 2.35f, 0.6f};
    if (m_ballsLeft == 3) showing = {1, 0.1f, 2.5f + 4 * flightStep, 0.6f};
    if (m_ballsLeft == 2) showing = {2, 0.1f, 2.4f + 3 * flightStep, 0.6f};
    if (!m_withGold) {
        // A single ball uses the middle label. The other two may still have text from an earlier
        // throw for gold.
        showing = {2, 0.2f, 1.8f, 0.5f};
        for (const int other : {1, 3}) m_rewardTxts[other]->setString("");
    }
    BitmapLabel* label = m_rewardTxts[showing.label];
    // Balls follow each other every 0.3 seconds while a label stays for over two, so an earlier
    // fade may still be running on it.
    label->stopAllActions();
    label->setString("EXP:" + CC_CMDITOA(m_gain));
    label->setOpacity(0);
    label->runAction(Sequence::create(DelayTime::create(flightStep), FadeIn::create(showing.fadeIn), DelayTime::create(showing.hold),
                                      FadeOut::create(showing.fadeOut)));
}

void SnowBallActivityViewPopUp::ballLanded() {
    m_throwBallNode->removeAllChildren();
    m_targetNode->removeAllChildren();
    addParticles(m_targetNode, "SnowExplosion_", 7);
    // Starts the next ball as soon as this one has landed. Ten balls therefore take about 3
    // seconds after the first pause.
    if (--m_ballsLeft > 0) return throwBall();
    // Must come before `endThrow`, whose update replaces `m_level` with the level after the throw.
    // Level 1 has no multiplier and so no caption.
    if (m_level > 1) showMultiplier();
    endThrow();
}

void SnowBallActivityViewPopUp::endThrow() {
    // Cleared first, since `refresh` returns at once while the flag is set.
    m_isBusy = false;
    refresh();
}

void SnowBallActivityViewPopUp::showMultiplier() {
    static constexpr const char* captions[] = {"X2", "X3", "X5", "X10"};
    m_rewardNode->removeAllChildren();
    // Level 2 gives "X2", 3 "X3", 4 "X5" and 5 "X10". The index is valid because `startThrow`
    // rejects levels above 5 and `ballLanded` calls this from level 2 on.
    CCLabelZDBMFont* caption = CCLabelZDBMFont::create(captions[m_level - 2], "pve_fnt_boss.fnt", 0, TextAlign::Center);
    // Starts invisible at 15 times its size. Three actions then run side by side: one shrinks the
    // caption and lets its height bounce before it fades out, one fades it in, and one returns the
    // snowman to the pose of `showSnowMan(false)`.
    caption->setScale(15);
    caption->setOpacity(0);
    m_rewardNode->addChild(caption);
    const auto squash = [](float time, float height) { return ScaleTo::create(time, 1, height); };
    caption->runAction(Sequence::create(DelayTime::create(0.01f), squash(0.42f, 1.4f), squash(0.049f, 0.8f), squash(0.042f, 1.3f),
                                        squash(0.105f, 0.7f), squash(0.14f, 1), DelayTime::create(1.1f), FadeOut::create(0.42f)));
    caption->runAction(Sequence::create(DelayTime::create(0.01f), FadeIn::create(0.14f)));
    caption->runAction(
        Sequence::create(DelayTime::create(m_withGold ? 0.626f : 0.43f), Callback::create([this](Object*) { showSnowMan(false); })));
}

}
