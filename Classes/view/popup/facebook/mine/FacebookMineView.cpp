/*
 * Runs the page of a gold mine whose state lives in the SocialController singleton. init builds
 * the friend list and starts two timers, checkMine once a second and showTimes for the clocks;
 * both read the singleton afresh and switch between a digging and an idle look. Taps on m_btnSend
 * and the switch to idle send commands, whose answers come back through afterSelfWork or checkMine
 * and cause a redraw. The row of miners, the mine pictures and the rope are not redrawn by the
 * timers, so code that changes the miners must call showWorkers itself.
 */
#include "Classes/view/popup/facebook/mine/FacebookMineView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/CellList.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/Settings.h"
#include "Classes/app/shell/FBUtilies.h"
#include "Classes/command/facebook/MineCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/facebook/SocialController.h"
#include "Classes/controller/facebook/socialNetwork.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/net/answerOf.h"
#include "Classes/view/guiExt/fractionOf.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/TipsView.h"
#include "Classes/view/popup/facebook/mine/FBHelpRecordView.h"
#include "Classes/view/popup/facebook/mine/MineCells.h"

namespace game {

namespace {
// workerStep is the distance between two cells in the row of miners. addWorker and showArrival
// share it, so that the particles land on the newest cell.
constexpr float mostRopeExtra = 230, workerStep = 70;
constexpr std::size_t fewestPlaces = 5;

SocialController& mine() { return *SocialController::getInstance(); }

// Fills in only the id, name and picture address. The other fields, such as isWorking and
// helpState, keep what FBFriendInfo::create gives them.
FBFriendInfo* entryOf(const std::string& id, const std::string& name) {
    FBFriendInfo* entry = FBFriendInfo::create();
    entry->fbId = id;
    entry->fbName = name;
    entry->picUrl = socialNetwork::pictureAddress(id);
    return entry;
}

FBFriendInfo* emptySlot() {
    FBFriendInfo* entry = FBFriendInfo::create();
    entry->isEmptySlot = true;
    return entry;
}

// The remarks have consecutive numbers as text ids, so a random number picks one. Digging is
// tested first; otherwise a fully staffed mine draws from 107024 on and one that lacks miners from
// 107021 on.
std::string minersRemark() {
    const auto oneOf = [](int first, int last) { return lang(std::to_string(data()->getRand(first, last + 1))); };
    if (mine().isDigging()) return oneOf(107026, 107027);
    return mine().miner == mine().xml_miner ? oneOf(107024, 107025) : oneOf(107021, 107023);
}

void showTip(const char* textId) { popups()->addPopupView(TipsView::create(lang(textId))); }

// Adds nothing if the particle cannot be created, so a caller need not test for it.
void addEffect(Node* parent, const std::string& name, Point place = {}) {
    if (Node* effect = ParticleController::createParticle(name, place)) parent->addChild(effect);
}

void addSmoke(Node* parent) {
    // The particle file of the smoke uses a much smaller unit of length, so enlarge the effect.
    constexpr float scale = 180;
    if (Node* smoke = ParticleController::createParticle("Breath")) {
        smoke->setScale(scale);
        parent->addChild(smoke);
    }
}

void addPicture(Node* parent, const char* name, Point place) {
    Sprite* picture = CCLoadSprite::createSprite(name);
    picture->setPosition(place);
    parent->addChild(picture);
}
}

FacebookMineView* FacebookMineView::create() { return initialised(new FacebookMineView); }

bool FacebookMineView::init() {
    if (!initWithLayout("FacebookMineView")) return false;
    stretchToWindow({}, {m_buttomNode, m_dialogNode});
    // Caps the extra rope on tall windows: 300 of extra height gives 230, while 100 stays 100.
    // This must be set before showWorkers below, because showRope computes the rope's length from
    // it.
    m_ropeExtra = std::min(getExtendHeight(), mostRopeExtra);
    m_bgNode->setPositionY(-m_ropeExtra);
    m_dialogNode->setVisible(false);
    TapArea::addTo(m_dialogArea, [] { showTip(texts::fullMineCanDig); });
    CCCommonUtils::setButtonTitle(m_btnCallHelp, lang("m_btnCallHelp"));
    CCCommonUtils::setButtonTitle(m_btnRecord, lang(texts::mineHelpers));
    // The callbacks read m_friendList whenever the table asks, so a changed list needs only a
    // reload. m_friendNode goes to the cells as the frame outside which they ignore taps.
    m_friendTable = CellList::addTo<FBFriendCell>(
        m_friendNode, {110, 155}, [this] { return m_friendList.size(); },
        [this](auto* cell, int index) { cell->setData(m_friendList[index], m_friendNode); });
    m_friendTable->getTable()->setDirection(ScrollDirection::Horizontal);
    // Must follow the creation of m_friendTable, which showFriends reloads. The null argument
    // makes it use the friends that are already known.
    showFriends(nullptr);
    // Start the idle timeline before the first checkMine. For an idle mine, switchTimeline then
    // finds "Sleep" already running, and showIdle does not send a worker merely because the page
    // was opened.
    getAnimationManager()->runAnimationsForSequenceNamed("Sleep");
    (new FBMineFriendsCommand(""))->sendAndRelease();
    schedule(&FacebookMineView::checkMine, 1);
    schedule(&FacebookMineView::showTimes, countdownInterval);
    // Fill the page now instead of leaving it unset until the first tick a second later.
    checkMine(0);
    showWorkers();
    return true;
}

void FacebookMineView::onEnter() {
    LayoutPopup::onEnter();
    setTitleName(lang(texts::goldMine));
    news()->addObserver(this, &FacebookMineView::showFriends, "MFBFriendsList");
    news()->addObserver(this, &FacebookMineView::showWorkingFriends, "sendSelfToWork");
    // Ask for the friends only if none are known yet.
    if (!socialNetwork::playingFriends()->count()) FBUtilies::getFBFriendList();
}

void FacebookMineView::onExit() {
    // Ends the state that onCallHelpClick began when it opened the feed dialog.
    data()->isInOuterActivity = false;
    LayoutPopup::onExit();
    // Keep observing the list of friends, which may arrive while the page is covered.
    news()->addObserver(this, &FacebookMineView::showFriends, "MFBFriendsList");
}

// Accepts the array sent with the notification. Anything else, including null, falls back to the
// stored list of playing friends.
void FacebookMineView::showFriends(Object* list) {
    const Array* friends = dynamic_cast<Array*>(list);
    if (!friends) friends = socialNetwork::playingFriends();
    m_friendList.clear();
    // There is no separate count: the loop ends at the first index for which dictAt gives null.
    for (long i = 0; friends->dictAt(i); ++i)
        m_friendList.emplace_back(entryOf(friends->dictAt(i)->stringForKey("id"), friends->dictAt(i)->stringForKey("name")));
    // The body runs before the test, so the list ends with at least one empty slot to invite a
    // friend. No friends give 5 empty slots, 3 friends give 2, and 7 friends give 1, which makes 8
    // entries.
    do m_friendList.emplace_back(emptySlot());
    while (m_friendList.size() < fewestPlaces);
    m_friendTable->reload();
}

void FacebookMineView::checkMine(float) {
    const bool isDigging = mine().isDigging();
    showLevel();
    m_workerNum->setString(lang(texts::minerCount, std::to_string(mine().miner), std::to_string(mine().xml_miner)));
    // These parts belong to the idle look. They are hidden while the mine digs and come back on
    // the first check after it ends.
    for (Node* idlePart : std::initializer_list<Node*>{m_btnNode, m_workerNode, m_mineNode, m_workerNum}) idlePart->setVisible(!isDigging);
    showTimes(0);
    chatter();
    if (isDigging)
        showDigging();
    else
        showIdle();
}

// Also runs on its own timer. While idle it refreshes the button, because the miner's rest runs
// out with time and not through a message.
void FacebookMineView::showTimes(float) {
    const bool isDigging = mine().isDigging();
    m_timeTxt->setString(isDigging ? lang(texts::diggingFor, CC_SECTOA(static_cast<int>(mine().mineTime - now()))) : "");
    if (!isDigging) showButton();
}

void FacebookMineView::showLevel() {
    // Show no level above the highest one in the goldmine parameters, even if the stored level is
    // larger.
    m_lvTxt->setString(
        lang(texts::mineLevel, std::to_string(std::min(mine().level, data()->goldmineParams[goldmineParams::HighestLevel]))));
    // A full bar is 250 wide, so a fraction of 0.5 gives 125. The height stays 22.
    m_progress->setContentSize(250 * fractionOf(mine().exp, mine().xml_exp), 22);
    m_goldTxt->setString(lang(texts::goldForEachDig, CC_CMDITOA(mine().xml_gold)));
}

// Counts calls, not time, and relies on checkMine calling it once a second. The bubble first
// appears on the sixth call, about 5 seconds after init, then stays for 5 calls and hides for 60.
// The extra checkMine after a dig counts as a call too.
void FacebookMineView::chatter() {
    if (m_bubbleCountdown <= 0) {
        m_dialogNode->setVisible(!m_dialogNode->isVisible());
        m_dialogTxt->setString(minersRemark());
        m_bubbleCountdown = m_dialogNode->isVisible() ? 5 : 60;
    }
    --m_bubbleCountdown;
}

// Returns true only when the timeline really changes, so callers can hang one-time work on it. It
// empties m_frieNode first, so a fire has to be added after this call.
bool FacebookMineView::switchTimeline(const std::string& name) {
    if (getAnimationManager()->getRunningSequenceName() == name) return false;
    getAnimationManager()->runAnimationsForSequenceNamed(name);
    m_frieNode->removeAllChildren();
    return true;
}

void FacebookMineView::showDigging() {
    if (switchTimeline("WakeUp")) addEffect(m_frieNode, "FlagFire_3");
}

// The worker is sent only on the tick that switches back to "Sleep", for example when a dig has
// ended. Later ticks only drive the smoke.
void FacebookMineView::showIdle() {
    if (switchTimeline("Sleep")) {
        (new FBSendWorkerCommand)->sendAndRelease(Outcome(this).granted(&FacebookMineView::afterSelfWork));
        m_smokeTicks = 0;
    }
    // Smoke is added at ticks 4, 8, 12 and so on. Tick 20 is divisible by both numbers and adds
    // smoke, so the node is emptied at 10, 30, 50. Between 10 and 30 five effects gather, at 12,
    // 16, 20, 24 and 28.
    if (++m_smokeTicks % 4 == 0)
        addSmoke(m_smokingNode);
    else if (m_smokeTicks % 10 == 0)
        m_smokingNode->removeAllChildren();
}

// Picks one of three looks: collect the gold, go to work, or rest with a countdown. A full mine
// wins over the other two, and onBtnSendClick tests in the same order, so the title matches what a
// tap does. While resting, the title is blank and two separate labels take its place.
void FacebookMineView::showButton() {
    const bool waits = !mine().isFull() && !mine().maySelfWork();
    CCCommonUtils::setButtonTitle(m_btnSend, waits ? "" : lang(mine().isFull() ? texts::getMinedGold : texts::goToWork));
    m_btnSendTxt->setString(waits ? lang(texts::minerIsResting) : "");
    m_btnTime->setString(waits ? CC_SECTOA(static_cast<int>(mine().helpTime - now())) : "");
}

void FacebookMineView::showWorkers() {
    m_workerNode->removeAllChildren();
    for (const auto& worker : m_workerList) addWorker(*worker);
    if (mine().miner != mine().xml_miner) addWorker(*emptySlot());
    m_mineNode->removeAllChildren();
    for (int i = 0; i < mine().miner; ++i) {
        addPicture(m_mineNode, "UI_facebook_picture_03.png", Point(37 * i, 0));
        if (i + 1 < mine().miner) addPicture(m_mineNode, "UI_facebook_line_02.png", Point(35 * i + 20, 6));
    }
    if (mine().miner > 0) addPicture(m_mineNode, "UI_facebook_line_03.png", Point(35 * mine().miner + 19, -11));
    showRope();
}

void FacebookMineView::addWorker(const FBFriendInfo& worker) {
    FBWorkderCell* cell = FBWorkderCell::create();
    cell->setData(worker);
    // The place follows from the number of children, so the third cell lands at 140. Callers must
    // empty m_workerNode before the first cell, or old cells and the particles of showArrival
    // would count as places.
    cell->setPositionX(workerStep * m_workerNode->getChildrenCount());
    m_workerNode->addChild(cell);
}

// Draws the row from the friends marked as working, not from m_workerList. The next showWorkers
// replaces it.
void FacebookMineView::showWorkingFriends(Object*) {
    m_workerNode->removeAllChildren();
    for (const auto& entry : m_friendList)
        if (entry->isWorking) addWorker(*entry);
    addWorker(*emptySlot());
}

// The rope gets shorter as miners join. With m_ropeExtra at 230, the slack is 350 at a fraction of
// 0, 175 at one half and 0 for a full crew.
void FacebookMineView::showRope() {
    constexpr float seconds = 0.8f, shortest = 60, hookBelow = 102;
    const float slack = (m_ropeExtra + 120) * (1 - fractionOf(mine().miner, mine().xml_miner));
    // A redraw can come before the last 0.8 seconds are over. Stop the old actions, or they would
    // pull the rope and hook towards the former target at the same time.
    m_goldGouLine->stopAllActions();
    m_gouGlod->stopAllActions();
    // The rope is stretched by scale, so the wanted length is divided by its unscaled height: a
    // length of 235 on a height of 100 gives 2.35. Rope and hook use the same duration to move
    // together.
    m_goldGouLine->runAction(ScaleTo::create(seconds, 1, (slack + shortest) / m_goldGouLine->getContentSize().height));
    m_gouGlod->runAction(MoveTo::create(seconds, Point(m_gouGlod->getPositionX(), m_goldGouLine->getPositionY() - slack - hookBelow)));
}

void FacebookMineView::afterSelfWork(Object* result) {
    const Dictionary* answer = answerOf(result);
    // The answer counts in milliseconds, while helpTime is compared with now() in seconds: 1500000
    // becomes 1500. An answer without the key leaves the old time in place.
    if (answer->has("helpTime")) mine().helpTime = answer->doubleForKey("helpTime") / 1000;
    take(answer, "miner", mine().miner);
    if (answer->has("helpInfo")) takeWorkers(answer->stringForKey("helpInfo"));
    showButton();
    showWorkers();
}

void FacebookMineView::showArrival() {
    if (m_workerList.empty()) return;
    // Aims at the middle of the last cell's step: x is 35 for one worker and 105 for two.
    for (int part = 1; part <= 4; ++part)
        addEffect(m_workerNode, "Appear_" + std::to_string(part), Point(workerStep * (m_workerList.size() - 0.5f), 56));
}

void FacebookMineView::takeWorkers(const std::string& helpInfo) {
    m_workerList.clear();
    // Only the id "0" makes an entry, and that entry is the player's own account. "0|123"
    // therefore gives one worker.
    for (const std::string& id : CCCommonUtils::splitString(helpInfo, "|"))
        if (id == "0") m_workerList.emplace_back(entryOf(socialNetwork::boundId(), socialNetwork::ownName()));
}

// Does nothing while the miner rests. showArrival is registered after afterSelfWork because it
// needs the new m_workerList, and because showWorkers would clear its particles.
void FacebookMineView::onBtnSendClick(Object*, ControlEvent) {
    if (mine().isFull())
        (new FBMineDigCommand)->sendAndRelease(Outcome(this).disabling(m_btnSend).granted([this] { checkMine(0); }));
    else if (mine().maySelfWork())
        (new FBSendWorkerCommand)
            ->sendAndRelease(
                Outcome(this).disabling(m_btnSend).granted(&FacebookMineView::afterSelfWork).granted(&FacebookMineView::showArrival));
}

void FacebookMineView::onCallHelpClick(Object*, ControlEvent) {
    data()->isInOuterActivity = true;
    FBUtilies::fbPublishFeedDialog("name", "caption", "linkDescription", socialNetwork::pageAddress("facebook"),
                                   Settings::get("feedPicture"));
}

void FacebookMineView::onRecordClick(Object*, ControlEvent) { popups()->openPage(FBHelpRecordView::create()); }

void FacebookMineView::onLVInfoBtnClick(Object*, ControlEvent) { showTip(texts::digsGiveExperience); }

void FacebookMineView::onFBInfoBtnClick(Object*, ControlEvent) { showTip(texts::friendsShareMines); }

void FacebookMineView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_lvTxt, m_progress, m_goldTxt, m_goldGouLine, m_gouGlod, m_bgNode, m_frieNode, m_smokingNode, m_dialogNode,
                 m_dialogArea, m_dialogTxt, m_buttomNode, m_workerNum, m_timeTxt, m_mineNode, m_workerNode, m_btnNode, m_btnSend,
                 m_btnSendTxt, m_btnTime, m_btnCallHelp, m_btnRecord, m_friendNode);
    // The strings must equal the handler names in the layout, so renaming a method here does not
    // change them.
    layout.selector("onLVInfoBtnClick", this, &FacebookMineView::onLVInfoBtnClick);
    layout.selector("onBtnSendClick", this, &FacebookMineView::onBtnSendClick);
    layout.selector("onCallHelpClick", this, &FacebookMineView::onCallHelpClick);
    layout.selector("onRecordClick", this, &FacebookMineView::onRecordClick);
    layout.selector("onFBInfoBtnClick", this, &FacebookMineView::onFBInfoBtnClick);
}

}
