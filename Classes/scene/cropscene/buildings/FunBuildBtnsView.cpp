/*
 * Fills a tapped building's ring with up to five buttons, places them and keeps them current while
 * the ring is open. doShow stores the building's id, and setUp then chooses the buttons in steps
 * and hands the visible ones to layOut. From then on a timer runs onEnterFrame, which updates the
 * price, the boost and the item, and closes the ring when its job ends or the building is gone.
 * The building is looked up anew by m_id each time, so info() has to be checked before isBusy,
 * type or queue are used. m_isReady is true only from the end of the fade-in until closing starts.
 */
#include "Classes/scene/cropscene/buildings/FunBuildBtnsView.h"

#include <algorithm>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/city/findBuilding.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/controller/quests/notifyTutorial.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/rules/boosts.h"
#include "Classes/model/rules/buildings.h"
#include "Classes/model/rules/jobs.h"
#include "Classes/model/rules/prices.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/scene/cropscene/buildings/isField.h"
#include "Classes/view/popup/store/PropSpeedupView.h"

// Choice and position of the buttons in a building's ring. Their actions are in FunBuildBtnsViewActions.cpp.

namespace game {

namespace {
// The touch dispatcher serves lower numbers first, so a button gets a touch before the ring behind
// it can claim it.
constexpr int ringPriority = 5, buttonPriority = 4;
constexpr float iconSize = 62, captionSize = 18;
constexpr Size captionRoom{98, 0};
constexpr float buttonRoom = 100, namePlateWidth = 210;
constexpr int greyOpacity = 200;
constexpr int boostSeconds = secondsPerDay;

struct Look {
    const char *picture, *caption;
};
/// Buttons 3 and 4 of the building types, except those of fields. Most types have only button 3.
const std::map<int, std::vector<Look>> s_own{
    {FUN_BUILD_CASTLE, {{"button_city.png", texts::cityOverview}, {"tile_pop_icon20.png", texts::cityBoosts}}},
    {FUN_BUILD_EMBASSY, {{"button_help.png", texts::helpAllies}, {"button_alliancearmy.png", texts::reinforcements}}},
    {FUN_BUILD_COLLEGE, {{"button_research.png", texts::research}}},
    {FUN_BUILD_MARKET, {{"item501.png", ""}}},
    {FUN_BUILD_HALL_OF_WAR, {{"button_alliancebattle.png", texts::allianceWars}}},
    {FUN_BUILD_HOSPITAL, {{"button_heal.png", texts::heal}}},
    {FUN_BUILD_WATCHTOWER, {{"button_battlemessage.png", texts::warReports}}},
    {FUN_BUILD_WALL, {{"button_defance.png", texts::defenceOfCity}, {"button_trap.png", texts::trapsCaption}}},
    {FUN_BUILD_BARRACKS, {{"button_training.png", texts::train}}},
    {FUN_BUILD_STABLE, {{"button_training.png", texts::train}}},
    {FUN_BUILD_ARCHERY_RANGE, {{"button_training.png", texts::train}}},
    {FUN_BUILD_SIEGE_YARD, {{"button_training.png", texts::train}}},
    {FUN_BUILD_WELL, {{"button_bless.png", texts::wishes}}},
    {FUN_BUILD_FORGE, {{"icon_forging01.png", texts::forge}, {"glft003.png", texts::treasures}}},
};

/// The positions of the buttons from left to right, indexed by the number of visible buttons.
const std::vector<std::vector<Point>> s_places{
    {},
    {{0, -16}},
    {{-52, -10}, {52, -10}},
    {{-107, 6}, {0, -16}, {107, 6}},
    {{-156, 30}, {-52, -10}, {52, -10}, {156, 30}},
    {{-200, 60}, {-107, 6}, {0, -16}, {107, 6}, {200, 60}},
};

bool hasQueue(int buildingType) { return CCCommonUtils::getQueueTypeByBuildType(buildingType) > 0; }

// Dereferences the result of productOf without a check, so call it only for a type that has a
// product.
std::string pictureOf(int buildingType) { return CCCommonUtils::getResourceIconByType(static_cast<int>(*productOf(buildingType))); }
}

FunBuildBtnsView* FunBuildBtnsView::create() { return initialised(new FunBuildBtnsView); }

// Neither number is checked: `count` can be 5 at most, and `index` must be below it. For example,
// the first of three buttons is at (-107, 6).
Point FunBuildBtnsView::placeOf(std::size_t index, std::size_t count) { return s_places[count][index]; }

// The places are symmetrical about x = 0, so twice the last x plus the room for one button spans
// them all. Three buttons need 2 * 107 + 100 = 314. A single button needs only 100, so the name
// plate's 210 is used instead.
void FunBuildBtnsView::fitTouchArea(Node* area, std::size_t count) {
    const float buttons = count ? 2 * s_places[count].back().x + buttonRoom : 0;
    const float width = std::max(buttons, namePlateWidth);
    area->setContentSize({width, area->getContentSize().height});
    area->setPositionX(-width / 2);
}

// Returns the caption of the work that is unavailable during the building's upgrade. It is empty
// for a type without a queue or without buttons of its own.
std::string FunBuildBtnsView::workThatRests(int buildingType) {
    const auto own = s_own.find(buildingType);
    if (!hasQueue(buildingType) || own == s_own.end()) return "";
    // During an upgrade of the wall, the player can still choose its defenders. Only the work of the second button, the traps, is
    // unavailable.
    return lang(own->second[buildingType == FUN_BUILD_WALL ? 1 : 0].caption);
}

// Depends on the number of visible buttons, so it is up to date only after layOut.
float FunBuildBtnsView::getWidth() const { return m_touchNode->getContentSize().width; }

// The buttons must be bound by the time CCBLoadFile returns, because the loop uses them at once.
// The ring starts hidden and waits for doShow.
bool FunBuildBtnsView::init() {
    if (!CCBLoadFile("BuildBtnViewNew", this, this)) return false;
    for (int number = 1; number <= lastButton; ++number) m_btns[number]->setTouchPriority(buttonPriority);
    getAnimationManager()->setAnimationCompletedCallback(this, &FunBuildBtnsView::animationFunc);
    setVisible(false);
    return true;
}

void FunBuildBtnsView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_nameLabel, m_toolNode, m_touchNode, m_spdNode, m_goldLabel);
    layout.members("m_btn", m_btns).members("m_icon", m_icons).members("m_name", m_names).members("m_note", m_notes);
    layout.selector("onBtnClick", this, &FunBuildBtnsView::onBtnClick);
}

void FunBuildBtnsView::onEnter() {
    CCAniNode::onEnter();
    schedule(&FunBuildBtnsView::onEnterFrame, countdownInterval);
    // Without an interval this runs in every frame, so the ring follows a zoom of the city
    // smoothly. The countdown above needs fewer updates.
    schedule(&FunBuildBtnsView::keepSize);
    for (const char* name : {"msg.tool.change", "msg_build_function_effect"}) news()->addObserver(this, &FunBuildBtnsView::followBag, name);
    // With `true`, a touch that ccTouchBegan claims is swallowed and does not reach delegates with
    // a higher number.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, ringPriority, true);
}

// Undoes each registration of onEnter, so that no timer, notification or touch reaches the node
// after it has left the scene.
void FunBuildBtnsView::onExit() {
    unschedule(&FunBuildBtnsView::onEnterFrame);
    unschedule(&FunBuildBtnsView::keepSize);
    news()->removeAllObservers(this);
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    CCAniNode::onExit();
}

// Stricter than ccTouchBegan, which also claims touches in the gaps between the buttons.
bool FunBuildBtnsView::covers(Touch* touch) const {
    return std::any_of(m_btns.begin(), m_btns.end(),
                       [touch](const auto& button) { return button && button->isShown() && button->isTouchInside(touch); });
}

// The ring stays registered while it is hidden, so without the check for visibility it would
// swallow taps meant for the city.
bool FunBuildBtnsView::ccTouchBegan(Touch* touch) { return isVisible() && isTouchInside(m_touchNode, touch); }

// Cancels the city's zoom: at a zoom of 2 the ring gets half of shownScale, and the product stays
// the same.
void FunBuildBtnsView::keepSize(float) {
    if (!isVisible()) return;
    if (const ImperialScene* city = ImperialScene::current()) setScale(shownScale / city->getTouchLayerScale());
}

// Opening and closing of the ring

void FunBuildBtnsView::doShow(int buildingId) {
    // Must come first, because all that follows finds the building through this id. If the model
    // has no such building, the method ends before it shows anything.
    m_id = buildingId;
    m_guidedButton = 0;
    m_isReady = false;
    if (!info()) return;
    setVisible(true);
    // Must follow setVisible, since keepSize does nothing while the ring is hidden. Otherwise the
    // ring could appear with the scale of an earlier zoom.
    keepSize(0);
    // Remembers that there was a job on opening. Without this, onEnterFrame could not tell a job
    // that has ended from a building that had none, and would close the ring of an idle building.
    m_showsJob = isBusy() || queue();
    if (!isBusy()) quests()->explainBuilding(type());
    setUp();
    getAnimationManager()->runAnimationsForSequenceNamed("FadeIn");
    post(targetsMoved);
}

// The node stays visible until animationFunc hears that the fade-out has ended. Clearing m_isReady
// at once keeps the timer from closing the ring again in the meantime.
void FunBuildBtnsView::doHide() {
    if (!isVisible()) return;
    m_isReady = false;
    getAnimationManager()->runAnimationsForSequenceNamed("FadeOut");
}

void FunBuildBtnsView::animationFunc() {
    const std::string ended = getAnimationManager()->getLastCompletedSequenceName();
    if (ended == "FadeOut") setVisible(false);
    if (ended == "FadeIn") m_isReady = true;
}

// Closes without a fade. onEnterFrame uses this when the building has disappeared from the model.
void FunBuildBtnsView::doHideShadow() {
    m_isReady = false;
    setVisible(false);
    letGo();
}

void FunBuildBtnsView::endWithJob() {
    doHide();
    letGo();
}

void FunBuildBtnsView::letGo() {
    if (ImperialScene* city = ImperialScene::current()) {
        city->doStopShadow(m_id);
        city->onResetLastBuildId();
    }
}

// "up" and "cd" both mean button 1, which either upgrades or finishes a job. Returns null until
// the fade-in is over, so that the tutorial does not point at a moving button.
Node* FunBuildBtnsView::getGuideNode(const std::string& key) {
    static const std::map<std::string, int> numbers{{"up", 1}, {"cd", 1}, {"detail", 2}, {"soldier", 3}, {"science", 3}, {"forge", 3}};
    const auto number = numbers.find(key);
    if (!m_isReady || !isVisible() || number == numbers.end() || !isShown(number->second)) return nullptr;
    m_guidedButton = number->second;
    return m_btns[number->second];
}

// State of the tapped building

const FunBuildInfo* FunBuildBtnsView::info() const { return findBuilding(m_id); }

bool FunBuildBtnsView::isBusy() const { return info()->state != BUILD_STATE_NORMAL; }

bool FunBuildBtnsView::isHighest() const { return info()->level >= data()->playerMaxParams[playerMaxParams::BuildingLevel]; }

// During a construction or upgrade, this is the queue filed under the building's id; otherwise it
// is one of the queues for the type's own work. Null if there is none.
const QueueInfo* FunBuildBtnsView::queue() const {
    if (isBusy()) return QueueController::find(queues()->getQueueQidByKey(std::to_string(m_id)));
    const int queueType = CCCommonUtils::getQueueTypeByBuildType(type());
    return queueType > 0 ? QueueController::find(queues()->getMinTimeQidByType(queueType, "")) : nullptr;
}

// Choice and position of the buttons

void FunBuildBtnsView::setUp() {
    // The steps below only show the buttons they need, so all are hidden first. layOut comes after
    // them because the places depend on how many buttons are visible.
    m_item = 0;
    m_showsBoost = false;
    m_nameLabel->setString(lang(info()->name));
    for (int number = 1; number <= lastButton; ++number) m_btns[number]->setVisible(false);
    setUpFirst();
    show(2, "button_info.png", lang(texts::showDetails));
    setUpOwn();
    setUpItem();
    layOut();
    // Fills in the price now instead of at the next tick of the timer.
    onEnterFrame(0);
}

void FunBuildBtnsView::setUpFirst() {
    // A running job comes before everything else. At the highest level button 1 stays hidden,
    // except for a turret, and layOut then uses an order without it.
    const bool finishes = isBusy() || queue();
    m_spdNode->setVisible(finishes);
    if (finishes)
        show(1, "icon_time.png", lang(texts::speedUp));
    else if (type() == FUN_BUILD_TURRET)
        show(1, "button_bomb.png", lang(texts::ammunition));
    else if (!isHighest())
        show(1, "button_upgrade.png", lang(texts::upgradeBuilding));
}

void FunBuildBtnsView::setUpOwn() {
    if (isField(type())) {
        if (isBusy()) return;
        setUpBoost();
        show(4, pictureOf(type()), lang(texts::collect));
        // The button stays disabled until onEnterFrame finds some output to collect.
        m_btns[4]->setEnabled(false);
        setGrey(4, true);
        return;
    }
    const auto own = s_own.find(type());
    if (own == s_own.end()) return;
    const bool isWall = type() == FUN_BUILD_WALL;
    // Hide the buttons for the building's own work during its construction or upgrade. The hospital hides its button also while it is
    // healing.
    const bool isClosed = hasQueue(type()) && !isWall && (isBusy() || (type() == FUN_BUILD_HOSPITAL && queue()));
    if (isClosed) return;
    for (std::size_t i = 0; i < own->second.size(); ++i) {
        if (i == 1 && isWall && isBusy()) break;
        const Look& look = own->second[i];
        show(3 + static_cast<int>(i), look.picture, *look.caption ? lang(look.caption) : "");
    }
}

/// Shows the button that boosts the output for a day. While the boost is active, the button shows the remaining time.
void FunBuildBtnsView::setUpBoost() {
    // Seconds until the boost ends; zero or less means that none is active. While m_showsBoost is
    // set, onEnterFrame refreshes this button at every tick, which makes the time count down.
    const int left = static_cast<int>(info()->effectTime - data()->getWorldTime());
    show(3, "button_gold_up.png", left > 0 ? CCCommonUtils::changeTimeAddUnit(left) : lang(texts::boostOutput));
    setGrey(3, left > 0);
    m_showsBoost = left > 0;
    if (left <= 0) m_notes[3]->setString(CCCommonUtils::changeTimeAddUnit(boostSeconds));
}

void FunBuildBtnsView::setUpItem() {
    // Also runs while the ring is open, so it first clears its own earlier choice. m_item stays 0
    // unless button 5 uses an item, and onEnterFrame watches the stock of that item.
    m_item = 0;
    m_btns[5]->setVisible(false);
    const int boost = rules::boostOf(type());
    if (isBusy() || queue()) {
        const int queueType = isBusy() ? static_cast<int>(QUEUE_BUILDING) : queue()->type;
        const int item = items()->getSPDItem(rules::speedUpKind(queueType));
        if (item <= 0) return;
        m_item = item;
        show(5, "button_speedbuild.png", lang("client.useSpeedUp"));
    } else if (type() == FUN_BUILD_EMBASSY) {
        show(5, "button_trade.png", lang(texts::trade));
    } else if (boost && info()->effectTime <= data()->getWorldTime()) {
        const int count = items()->getToolInfoById(boost).getCNT();
        if (count < 1) return;
        m_item = boost;
        show(5, pictureOf(type()), lang(texts::boostOutput), "button_up.png");
        m_notes[5]->setString(lang(texts::ownedCount, std::to_string(count)));
    }
}

// Resets the button completely: enabled, not grey and without a note. Callers must therefore
// disable it, grey it or set its note after this call.
void FunBuildBtnsView::show(int number, const std::string& picture, const std::string& caption, const std::string& sign) {
    Button* button = m_btns[number];
    button->setVisible(true);
    button->setEnabled(true);
    Node* icons = m_icons[number];
    icons->removeAllChildren();
    icons->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(picture), iconSize, true));
    if (!sign.empty()) {
        Sprite* small = CCLoadSprite::createSprite(sign);
        small->setPosition(18, -14);
        icons->addChild(small);
    }
    m_names[number]->setFittingString(caption, captionSize, captionRoom);
    m_notes[number]->setString("");
    setGrey(number, false);
}

// Changes only the look. A grey button can still be tapped unless it is also disabled.
void FunBuildBtnsView::setGrey(int number, bool grey) {
    for (Node* icon : m_icons[number]->getChildren()) CCCommonUtils::setSpriteGray(dynamic_cast<Sprite*>(icon), grey);
    m_btns[number]->setOpacity(grey ? greyOpacity : 255);
}

// Reads the button's own flag, which can be true while the whole ring is hidden. That is why
// getGuideNode checks both.
bool FunBuildBtnsView::isShown(int number) const { return m_btns[number]->isVisible(); }

void FunBuildBtnsView::layOut() {
    const bool finishes = isBusy() || queue();
    const bool isQuarters = hasQueue(type()) && type() != FUN_BUILD_FORGE;
    const std::vector<int> order = finishes            ? std::vector<int>{2, 1, 5, 3, 4}
                                   : !isShown(1)       ? (isQuarters ? std::vector<int>{2, 3, 4} : std::vector<int>{3, 2, 5, 4})
                                   : productOf(type()) ? std::vector<int>{5, 3, 2, 1, 4}
                                                       : std::vector<int>{2, 1, 3, 4, 5};
    // Keeps the chosen order but leaves no gaps. For a field under upgrade with a speed-up item,
    // buttons 2, 1 and 5 are visible and get x = -107, 0 and 107. Without the item, 2 and 1 get
    // -52 and 52.
    std::vector<int> shown;
    std::copy_if(order.begin(), order.end(), std::back_inserter(shown), [this](int number) { return isShown(number); });
    for (std::size_t i = 0; i < shown.size(); ++i) m_btns[shown[i]]->setPosition(placeOf(i, shown.size()));
    fitTouchArea(m_touchNode, shown.size());
    // Show the price at the upper edge of button 1, which finishes the job for gold.
    m_spdNode->setPosition(m_btns[1]->getPosition() + Point(0, 40));
}

// Updates while the ring is open

void FunBuildBtnsView::onEnterFrame(float) {
    // The timer also runs while the ring is hidden. The check for the building must stay ahead of
    // queue and isBusy, which dereference it.
    if (!isVisible()) return;
    if (!info()) return doHideShadow();
    if (queue() || isBusy())
        updatePrice();
    else if (m_showsJob && m_isReady)
        return endWithJob();
    if (isField(type()) && isShown(4) && !m_btns[4]->isEnabled() && buildings()->getOutPut(m_id, true) > 0) {
        m_btns[4]->setEnabled(true);
        setGrey(4, false);
    }
    // If the last item of this kind has been used, followBag offers another one or removes the
    // button and closes the gap.
    if (m_showsBoost || (m_item && items()->getToolInfoById(m_item).getCNT() < 1)) followBag();
}

/// Updates the buttons for items and boosts, because both can change while the ring is open.
void FunBuildBtnsView::followBag(Object*) {
    if (!isVisible() || !info()) return;
    if (isField(type()) && !isBusy()) setUpBoost();
    setUpItem();
    layOut();
}

void FunBuildBtnsView::updatePrice() {
    const QueueInfo* queue = this->queue();
    // The building's own end time is used during an upgrade, so a missing queue does no harm
    // there. Otherwise the caller has made sure that there is a queue.
    const double end = isBusy() ? info()->updateTime : queue->updateTime;
    // Drops fractions: with 0.6 seconds left this is 0, and the job counts as over below. The
    // price is computed from at least 0 seconds, as the end may already have passed.
    const int remaining = static_cast<int>(end - data()->getWorldTime());
    m_price = CCCommonUtils::getGoldByTime(std::max(0, remaining), rules::waitingIn(isBusy() ? QUEUE_BUILDING : queue->type));
    if (isBusy() && info()->hasFreeEnd() && rules::endsForFree(remaining, data()->buildingFreeTime)) {
        // Close the ring when the badge offers to finish the job free of charge.
        m_price = 0;
        if (m_isReady) endWithJob();
    } else if (remaining < 1 && m_isReady) {
        if (ImperialScene* city = ImperialScene::current()) city->setUnMoveScence(false);
        notifyTutorial("BU_%d_cd", type());
        endWithJob();
    }
    m_goldLabel->setString(CC_CMDITOA(m_price));
}

}
