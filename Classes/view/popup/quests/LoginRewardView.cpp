/*
 * Runs a slot machine with four reels of five cells, one reel for each reward type. A press of the
 * button sends the log-in reward command while `isLoginAward` is set. The answer gives each reel
 * its target, and only then does the spin start. `update()` moves the reels frame by frame until
 * all have stopped, and `lotteryFinish()` then turns the button into one that closes the view.
 * During a spin, touches are switched off for the whole game through the shared dispatcher, so
 * each way out of a spin has to go through `setSpinning(false)`.
 */
#include "Classes/view/popup/quests/LoginRewardView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/quests/QuestCommands.h"
#include "Classes/model/GlobalData.h"
#include "Classes/net/NetResult.h"
#include "Classes/net/answerOf.h"
#include "Classes/view/guiExt/CCFloatingText.h"

namespace game {

namespace {
constexpr int viewTag = 5489;
constexpr Size cellSize{150, 188};
// Speeds are in points per second. With cells 188 points high, full speed is 564 / 188 = 3 cells
// per second and slow speed is 1. From rest, a reel reaches full speed after one second.
constexpr float reelSpacing = 160, fullSpeed = 564, slowSpeed = 188, acceleration = 564;
/// A reel begins to slow down when it has moved this many cells past its target.
constexpr int fastCells = 12;

Node* makeSample() {
    data()->isLoginAward = true;
    return LoginRewardView::create();
}
const ViewEntry<LoginRewardView> s_entry("LoginRewardView", &makeSample, true, [](Node*) {});
}

// The cell of a reel

LotteryItem* LotteryItem::create(int type, int color) { return initialised(new LotteryItem, type, color); }

bool LotteryItem::init(int type, int color) {
    constexpr Point middle{75, 110}, labelPlace{75, 25};
    constexpr float coinHeight = 118, fontSize = 20;
    const char* const pictures[] = {"login_reward_gold_%d.png", "login_reward_silver_%d.png", "login_reward_card_%d.png",
                                    "loginReward_multiple_%d.png"};
    // `type` is later an index into `pictures` here and into `textIds` in `kindText()`, so both
    // arrays need an entry for each value that passes this check.
    if (type < Gold || type > Multiplier) return false;
    m_type = type;
    setContentSize(cellSize);
    Sprite* ground = CCLoadSprite::createSprite("loginReward_bg_item.png");
    ground->setAnchorPoint(0, 0);
    addChild(ground);
    Sprite* frame = CCLoadSprite::createSprite(String::createWithFormat("loginReward_color_%d.png", color)->text());
    // The multiplier pictures are numbered from 0 like the frames, the others from 1: `color` 2
    // gives "login_reward_gold_3.png" but "loginReward_multiple_2.png".
    Sprite* picture = CCLoadSprite::createSprite(String::createWithFormat(pictures[type], type == Multiplier ? color : color + 1)->text());
    // Coin pictures are scaled to a common height, for example by 0.5 if the picture is 236 points
    // high. Cards and multipliers keep their own size.
    if (type == Gold || type == Silver) picture->setScale(coinHeight / picture->getContentSize().height);
    for (Sprite* sprite : {frame, picture}) {
        sprite->setPosition(middle);
        addChild(sprite);
    }
    // Needs `m_type`, which `kindText()` reads.
    m_label = CCLabelZD::create(kindText(), fontSize);
    m_label->setPosition(labelPlace);
    m_label->setColor({255, 222, 0});
    addChild(m_label);
    return true;
}

std::string LotteryItem::kindText() const {
    const char* const textIds[] = {texts::lotteryGold, texts::silver, texts::lotteryCard, "client.times"};
    // The leading space separates the word from the number that `showAmount()` puts before it.
    return " " + lang(textIds[m_type]);
}

CCLabelZD* LotteryItem::getLabel() const { return m_label; }

void LotteryItem::showAmount(int amount) {
    m_label->setString(CC_CMDITOA(amount) + kindText());
    m_label->setMaxWidth(cellSize.width);
    m_label->setVisible(true);
}

// Opening and closing the view

LoginRewardView* LoginRewardView::create() { return initialised(new LoginRewardView); }

bool LoginRewardView::init() {
    if (!CCBLoadFile("LoginRewardView", this, this)) return false;
    m_title->setString(lang(texts::treasures));
    CCCommonUtils::setButtonTitle(m_btnLottery, lang("client.spin"));
    initItemArray();
    TouchDispatcher::markView(this);
    // The view adds itself to the running scene, so a caller of `create()` must not add it to a
    // parent again.
    Director::getInstance()->getRunningScene()->addChild(this, 0, viewTag);
    return true;
}

void LoginRewardView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_nodeLotteryView, m_nodeLotteryCell, m_btnLottery, m_title);
    layout.selector("keypressedBtnLottery", this, &LoginRewardView::keypressedBtnLottery);
}

void LoginRewardView::onEnter() {
    // Register this view before its button. The last delegate to register receives touches first, and that must be the button.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 1, true);
    Node::onEnter();
    Director::getInstance()->getKeypadDispatcher()->addDelegate(this);
    scheduleUpdate();
}

void LoginRewardView::onExit() {
    // If the view leaves in the middle of a spin, touches must be switched on again here.
    // Otherwise the whole game would stay without them.
    if (m_isSpinning) setSpinning(false);
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    Director::getInstance()->getKeypadDispatcher()->removeDelegate(this);
    unscheduleUpdate();
    Node::onExit();
}

void LoginRewardView::closeSelf() { removeFromParent(); }

void LoginRewardView::afterGetReward() { post("city_resources_update"); }

bool LoginRewardView::ccTouchBegan(Touch* touch) {
    // A bounding box is in the parent's coordinates, so the touch is converted to the parent's
    // space and not to the node's own.
    if (m_nodeLotteryView->boundingBox().containsPoint(m_nodeLotteryView->getParent()->convertTouchToNodeSpace(touch))) return true;
    closeSelf();
    return true;
}

void LoginRewardView::keyBackClicked() {
    // The spin switches off only the touch dispatcher. The back key arrives through the keypad
    // dispatcher and needs its own check.
    if (!m_isSpinning) closeSelf();
}

// Moving the reels

void LoginRewardView::initItemArray() {
    // Width of the four reels: three steps of 160 plus one cell of 150 make 630. `left` centres
    // them in the node.
    constexpr float allReels = 630, delayStep = 0.05f;
    const float left = (m_nodeLotteryCell->getContentSize().width - allReels) / 2;
    for (int type = 0; type < static_cast<int>(m_reels.size()); ++type) {
        Reel& reel = m_reels[type];
        for (int color = 0; color < cellCount; ++color) {
            reel.cells[color] = LotteryItem::create(type, color);
            // The amounts are known only after the server has answered, so `showAmount()` makes
            // the label visible later.
            reel.cells[color]->getLabel()->setVisible(false);
            reel.cells[color]->setPositionX(left + reelSpacing * type);
            m_nodeLotteryCell->addChild(reel.cells[color]);
        }
        // Starts with the last cell at the bottom and the first one directly above it.
        reel.distance = (cellCount - 1) * cellSize.height;
        reel.delay = delayStep * data()->getRand(0, 4);
        placeCells(reel);
    }
}

// Stacks the cells upwards from the one that `distance` has reached, and wraps round after the
// last. For a distance of 846, `passed` is 4 and `offset` is 94: cell 4 lies at -94, cell 0 at 94,
// cell 1 at 282. A growing distance thus moves the cells down.
void LoginRewardView::placeCells(Reel& reel) {
    const int passed = static_cast<int>(reel.distance / cellSize.height);
    const float offset = reel.distance - passed * cellSize.height;
    for (int above = 0; above < cellCount; ++above)
        reel.cells[(passed + above) % cellCount]->setPositionY(above * cellSize.height - offset);
}

void LoginRewardView::update(float seconds) {
    if (!m_isSpinning) return;
    for (Reel& reel : m_reels) {
        // The delay uses up the first part of the frame and the reel moves for the rest. With a
        // delay of 0.05 and a frame of 0.06 seconds, it moves for 0.01 seconds.
        const float waited = std::min(reel.delay, seconds);
        reel.delay -= waited;
        if (reel.isRunning && waited < seconds) updateSingle(reel, seconds - waited);
    }
    if (std::none_of(m_reels.begin(), m_reels.end(), [](const Reel& reel) { return reel.isRunning; })) lotteryFinish();
}

// Moves one reel by a time step. For target 2, the reel speeds up or holds its speed until it has
// passed 14 cells, then slows down, and ends at (2 + 15) cells. 17 % 5 is 2, so the target lies at
// the bottom.
void LoginRewardView::updateSingle(Reel& reel, float seconds) {
    constexpr float snap = 20;
    // The reel stops when its target appears again after the reel has begun to slow down.
    const float end = (reel.target + (fastCells / cellCount + 1) * cellCount) * cellSize.height;
    const bool isFast = reel.distance < (reel.target + fastCells) * cellSize.height;
    const float speed =
        isFast ? std::min(fullSpeed, reel.speed + acceleration * seconds) : std::max(slowSpeed, reel.speed - acceleration * seconds);
    // Uses the mean of the old and the new speed, which is exact while the speed changes evenly.
    reel.distance += (reel.speed + speed) / 2 * seconds;
    reel.speed = speed;
    // Within 20 points of the end, the reel jumps to the exact position, so no rounding remains in
    // the final picture.
    reel.isRunning = reel.distance < end - snap;
    if (!reel.isRunning) reel.distance = end;
    placeCells(reel);
}

// Starting a spin and showing its result

void LoginRewardView::keypressedBtnLottery(Object*, ControlEvent) {
    // The button has three roles: it asks for the reward, tells that no spin is possible if no
    // target has been stored, and closes the view after a spin.
    if (data()->isLoginAward) {
        (new LoginRewardCommand)
            ->sendAndRelease(
                Outcome(this).disabling(m_btnLottery).granted(&LoginRewardView::onLotteryCallback).failed(&LoginRewardView::tellRefusal));
    } else if (m_reels.front().target < 0) {
        floatText("You can not lottery now!");
    } else {
        closeSelf();
    }
}

void LoginRewardView::onLotteryCallback(Object* object) {
    // Cleared first, whatever the answer contains, so that another press does not send the command
    // again.
    data()->isLoginAward = false;
    const Dictionary* answer = answerOf(object);
    // The view may have been closed while the request was under way. Without a spin, no reel will
    // stop later to update the HUD, so that happens at once.
    if (answer && isRunning() && takeResult(*answer))
        setSpinning(true);
    else
        afterGetReward();
}

bool LoginRewardView::takeResult(const Dictionary& answer) {
    for (size_t i = 0; i < m_reels.size(); ++i) {
        // The answer has the keys "1" to "4" for the reels, and its "type" also counts from 1:
        // type 3 selects cell 2.
        const Dictionary* outcome = CCCommonUtils::castDict(answer.objectForKey(std::to_string(i + 1)));
        const int target = outcome->intForKey("type") - 1;
        if (target < 0 || target >= cellCount) return false;
        m_reels[i].target = target;
        const Array* amounts = outcome->arrayForKey("values");
        // Cells without a value keep their labels hidden.
        for (unsigned cell = 0; amounts && cell < cellCount && cell < amounts->count(); ++cell)
            m_reels[i].cells[cell]->showAmount(amounts->intAt(cell));
    }
    return true;
}

void LoginRewardView::tellRefusal(Object* object) {
    const auto* result = dynamic_cast<NetResult*>(object);
    const auto* reason = result ? dynamic_cast<String*>(result->getData()) : nullptr;
    if (reason && isRunning()) floatText(reason->text());
}

void LoginRewardView::setSpinning(bool spins) {
    m_isSpinning = spins;
    m_btnLottery->setEnabled(!spins);
    Director::getInstance()->getTouchDispatcher()->setDispatchEvents(!spins);
    // The HUD must not show the gain before the reels have stopped.
    if (!spins) afterGetReward();
}

void LoginRewardView::lotteryFinish() {
    // Also clears `m_isSpinning`, so `update()` returns early from now on and this method is not
    // called each frame.
    setSpinning(false);
    CCCommonUtils::setButtonTitle(m_btnLottery, lang(texts::claimReward));
}

void LoginRewardView::floatText(const std::string& text) {
    const Size window = windowSize();
    CCCommonUtils::flyTextOnParent(text, this, {window.width / 2, window.height / 2}, {255, 255, 255});
}

}
