/*
 * Runs the game's one-second clock and reactions that belong to no single screen. onTime walks
 * through the time windows in GlobalData and passes running and ended stamps on to the observers
 * of their type; midnight is such a stamp, set up again after each new day. Notifications and
 * timers drive much of the rest, such as the return from the background, the check for purchases
 * and the level-up window. They are tied to the single instance, so its destructor has to take
 * them down. The clock copies keys and observers before it calls out, because callbacks may change
 * both.
 */
#include "Classes/controller/GameController.h"

#include <cstdlib>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/app/shell/FBUtilies.h"
#include "Classes/app/updates/UpdateManager.h"
#include "Classes/command/account/SessionCommands.h"
#include "Classes/command/quests/PushRecordCommand.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/quests/DailyActiveController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/store/PayController.h"
#include "Classes/controller/troops/BattleManager.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/store/MonthCardInfo.h"
#include "Classes/net/NetController.h"
#include "Classes/net/NetManager.h"
#include "Classes/net/PushBase.h"
#include "Classes/net/request/account.h"
#include "Classes/net/request/city.h"
#include "Classes/receive/account/InitDataParse.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/WaitInterface.h"
#include "Classes/view/popup/lord/profile/UserUpgradeView.h"
#include "Classes/view/popup/world/march/BattleView.h"
#include "engine/run/Calendar.h"

namespace game {

namespace {
// Both are seconds spent in the background: more than 60 can log the player out, more than 5 can
// make an unfinished log-in start over.
constexpr int longestAbsence = 60, longestGlance = 5;
constexpr float quickAnswer = 0.4f, longestGoodbye = 5, purchaseCheckSeconds = 5;
// One fixed key, so a new midnight stamp replaces the last one in timeWindows instead of joining
// it.
constexpr int midnightKey = 1;

GameController* s_instance = nullptr;

/// Whether an absence has interrupted a log-in, and none has been completed since.
bool s_hasDroppedLogIn = false;
constexpr int lastLogInStep = 48;
// Clears the flag as a step of the log-in itself, so the strict limit for absences applies again
// to the next log-in.
const InitStepEntry s_loggedIn(lastLogInStep, [](Dictionary*) { s_hasDroppedLogIn = false; });

// A pending battle counts too, even while another scene is running.
bool inBattle() { return scenes()->getCurrentSceneId() == SCENE_ID_REPLAY || BattleManager::shared()->isPending; }
}

GameController* GameController::getInstance() {
    if (!s_instance) s_instance = new GameController;
    return s_instance;
}

void GameController::purgeData() {
    if (!s_instance) return;
    // The indicator hangs on the running scene but its time limit on this object, so it must go
    // first, or no timer would be left to remove it.
    s_instance->removeWaitInterface();
    s_instance->setUpdateManager(nullptr);
    s_instance->release();
    s_instance = nullptr;
}

GameController::GameController() {
    m_loadingLogTime = clock::now();
    scheduler()->schedule(this, &GameController::onTime, 1);
    news()->addObserver(this, &GameController::doUserLevelUp, "PlayerLevelup");
    news()->addObserver(this, &GameController::doFlyText, "msg_fly_text");
    news()->addObserver(this, &GameController::doAppForegroundEvent, "applicationWillEnterForeground");
}

GameController::~GameController() {
    news()->removeAllObservers(this);
    scheduler()->unscheduleAllForTarget(this);
}

// Update of the game's data

void GameController::setUpdateManager(UpdateManager* manager) { m_updateManager.reset(manager); }

void GameController::onError(UMErrorCode code) {
    log::info("$update error code:%d", static_cast<int>(code));
    log::info("$xml version:%s", data()->xmlVersionCode.c_str());
    // This deletes the manager that reports the error, so the manager must not touch its own
    // members after the call returns. The same holds for onSuccess.
    m_updateManager.reset();
}

void GameController::onSuccess() {
    log::info("$xml version:%s", data()->xmlVersionCode.c_str());
    m_updateManager.reset();
}

// Clock

void TimeStampObserver::doTimeTick(int remaining) const {
    // The strong reference keeps the target alive until the callback returns, even if the callback
    // gives up the last other one. A target that is already gone yields null and is skipped.
    const Ref<Object> held = target.get();
    if (held && tick) (held.get()->*tick)(tickObject, remaining);
}

void TimeStampObserver::doTimeFinish() const {
    const Ref<Object> held = target.get();
    if (held && finish) (held.get()->*finish)(finishObject);
}

void GameController::addTimeObserver(int type, Object* target, Tick tick, Finish finish, Object* tickObject, Object* finishObject) {
    if (!timeObserverExisted(type, target)) m_observers.emplace(type, TimeStampObserver{target, tick, finish, tickObject, finishObject});
}

bool GameController::timeObserverExisted(int type, const Object* target) const {
    auto range = m_observers.equal_range(type);
    return std::any_of(range.first, range.second, [target](const auto& entry) { return entry.second.target.get() == target; });
}

// addTimeObserver admits a target only once per type, so erasing the first match removes it
// completely.
void GameController::removeTimeObserver(int type, const Object* target) {
    auto range = m_observers.equal_range(type);
    auto found = std::find_if(range.first, range.second, [target](const auto& entry) { return entry.second.target.get() == target; });
    if (found != range.second) m_observers.erase(found);
}

void GameController::onTime(float) {
    int now = data()->getWorldTime();
    // Works on a copy of the keys and looks each one up again, because a callback may add or erase
    // time windows, which would break a direct iteration.
    std::vector<int> keys;
    for (auto& entry : data()->timeWindows) keys.push_back(entry.first);
    for (int key : keys) {
        auto found = data()->timeWindows.find(key);
        if (found == data()->timeWindows.end()) continue;
        TimeStamp stamp = found->second;
        // A stamp still ticks in its last second: with endTime 100, the clock at 100 reports 0
        // seconds left, and at 101 the stamp finishes. A stamp whose endTime is 0 or less is
        // dropped below without a call to anyone.
        if (stamp.endTime > 0 && stamp.endTime >= now) {
            timeStampTick(stamp, stamp.endTime - now);
            continue;
        }
        // Erase before the call, so that a finish callback can store a new stamp under the same
        // key without losing it.
        data()->timeWindows.erase(found);
        if (stamp.endTime > 0) timeStampFinish(stamp);
    }
}

void GameController::timeStampTick(const TimeStamp& stamp, int remaining) {
    auto range = m_observers.equal_range(stamp.type);
    // Copied because a tick may add or remove observers. One that is removed during the round
    // still gets this tick if its target is alive.
    std::vector<TimeStampObserver> observers;
    for (auto it = range.first; it != range.second; ++it) observers.push_back(it->second);
    for (const TimeStampObserver& observer : observers) observer.doTimeTick(remaining);
}

void GameController::timeStampFinish(const TimeStamp& stamp) {
    auto range = m_observers.equal_range(stamp.type);
    std::vector<TimeStampObserver> observers;
    for (auto it = range.first; it != range.second;) {
        // Observers leave the map before they are called, so a finish callback can register again
        // for the same type; addTimeObserver would refuse that while the old entry stood. Those
        // without a finish stay for later stamps.
        if (it->second.target && it->second.finish) {
            observers.push_back(it->second);
            it = m_observers.erase(it);
        } else {
            ++it;
        }
    }
    for (const TimeStampObserver& observer : observers) observer.doTimeFinish();
}

void GameController::addMidnightObserver(float) {
    data()->tomorrowTime = calendar::nextMidnight(data()->getWorldTime());
    // onTime finishes a stamp only once the clock is past endTime, hence the second less: for a
    // midnight at 86400 the stamp ends at 86399, and midnightUpdate runs at 86400.
    data()->timeWindows[midnightKey] = {TimeStampType_Midnight, static_cast<int>(data()->tomorrowTime) - 1};
    addTimeObserver(TimeStampType_Midnight, this, nullptr, static_cast<Finish>(&GameController::midnightUpdate));
}

// Resets at once what the client can work out by itself, and leaves the server requests and the
// notification to tellOfNewDay.
void GameController::midnightUpdate(Object*) {
    data()->singleRndGenFreeNum = data()->generalConfig.flushHero[GeneralConfig::FreeTimes];
    data()->feedCount = 0;
    for (const auto& [id, card] : data()->monthCards) card->resetCard();
    // Wait a few seconds before reporting the new day, because the server's clock may be a little behind.
    scheduler()->schedule(this, &GameController::tellOfNewDay, 0, 0, 3);
}

void GameController::tellOfNewDay(float) {
    // The finished stamp and its observer are both gone by now, so without this call no later
    // midnight would be noticed.
    addMidnightObserver(0);
    request::wishes();
    DailyActiveController::shared()->getDataFormServer();
    post("msg_new_day");
}

// Wait indicator

void GameController::showWaitInterface() {
    Scene* scene = Director::getInstance()->getRunningScene();
    // A second call while the indicator is up changes nothing and does not extend its time limit
    // either.
    if (m_wait || !scene) return;
    Size window = windowSize();
    m_wait = WaitInterface::show(scene, Point(window.width / 2, window.height / 2), window, 64, 0);
    // An answer within 0.4 seconds removes the indicator before the player sees it.
    m_wait->hideAtFirst(quickAnswer);
    scheduler()->schedule(this, &GameController::onTimer_remove, 0, 0, WaitInterface::longestWait);
}

void GameController::removeWaitInterface() {
    if (!m_wait) return;
    m_wait->remove();
    m_wait = nullptr;
    // Without this, the time limit of the removed indicator could cut short the next one: removed
    // at 10 seconds and shown again at 50, it would vanish at 60.
    scheduler()->unschedule(this, &GameController::onTimer_remove);
}

void GameController::onTimer_remove(float) { removeWaitInterface(); }

WaitInterface* GameController::showWaitInterface(Node* node, int maskOpacity) {
    // The indicator becomes a sibling of the node, so a node without a parent gets none and the
    // caller receives null.
    if (!node || !node->getParent()) return nullptr;
    Node* parent = node->getParent();
    // A sprite batch is meant for sprites only, so the indicator goes one level higher.
    if (dynamic_cast<SpriteBatch*>(parent)) parent = parent->getParent();
    const Rect area = node->boundingBox();
    return WaitInterface::show(parent, Point(area.getMidX(), area.getMidY()), area.size, maskOpacity, 0);
}

// Return from the background

void GameController::doAppForegroundEvent(Object*) {
    // Read the flags now: they decide several steps below and are cleared near the end, so that
    // the next return is judged afresh.
    bool away = data()->isInOuterActivity, paying = data()->isPaying;
    bool playing = scenes()->getCurrentSceneId() != SCENE_ID_LOADING;
    const int secondsAway = data()->getWorldTime() - data()->backgroundTime;
    // The questions of the loading scene must stay open: the log-in goes on only when they are answered.
    const bool keepsPopups = !playing || away || data()->isPickingPicture || guide()->isInTutorial();
    if (keepsPopups)
        BattleView::forgetChoice();
    else
        popups()->removeAllPopupView();
    // After 61 seconds away the player is logged out; after 60, the player's state is only
    // requested again. An outer activity, a payment and the picture picker are exempt, since they
    // keep the player outside the game on purpose.
    if (!away && !paying && !data()->isPickingPicture && playing && secondsAway > longestAbsence) {
        logOut();
    } else if (!data()->playerInfo.uid.empty() && !paying) {
        // Clear the queue before sending, or the new command could be discarded with the old ones.
        NetController::shared()->clearRequestQueue();
        (new InitCommand)->sendAndRelease();
        recordPushData();
    }
    if (data()->isGoogle()) payments()->initGoogle();
    if (paying) payments()->awaitResult();
    // The player's state also sets the clock. If it was on its way during the absence, its time is outdated: log in again, without asking.
    // After a short absence, do so only once, or a player who keeps leaving the game would never get in on a slow connection. The next job
    // or march then corrects the clock.
    if (InitDataParse::isExpected() && secondsAway > (s_hasDroppedLogIn ? WorldController::mostLag : longestGlance)) {
        // From here until a log-in is completed, the limit for an absence is
        // WorldController::mostLag instead of 5 seconds.
        s_hasDroppedLogIn = true;
        NetManager::getInstance()->dropConnection();
    }
    NetManager::getInstance()->expectLoss();
    data()->isInOuterActivity = false;
    data()->isPaying = false;
    if (data()->storedPush) scheduler()->schedule(this, &GameController::redoPushData, 5, 1);
    // This local name hides the function popups() for the rest of the block.
    Layer* popups = scenes()->findLayerByLevel(2);
    if (popups && popups->getPositionY() != 0) {
        popups->setPositionY(0);
        post("InputFieldMultiLine.close");
    }
}

void GameController::recordPushData() {
    // One of the two records is enough for a report; if both are empty, nothing is sent.
    const std::string shown = CCDevice::getPushRecordData(), tapped = CCDevice::getPushClickData();
    if (!shown.empty() || !tapped.empty()) (new PushRecordCommand(shown, tapped))->sendAndRelease();
}

void GameController::redoPushData(float) {
    // Emptying the storage before handling the push makes sure it is handled once, even if the
    // timer fires again, and keeps a push that is stored in the meantime.
    const Ref<Dictionary> push = std::exchange(data()->storedPush, nullptr);
    if (push) PushBase::handleResponse(push);
}

// Purchases

void GameController::enableQueryHistoryPurchase() {
    // The exchange returns the old flag, so calls during a running wait do not start a second
    // timer. The timer then tries every 5 seconds until there is a connection.
    if (!std::exchange(m_checksPurchases, true)) scheduler()->schedule(this, &GameController::checkPurchaseInfoList, purchaseCheckSeconds);
}

void GameController::checkPurchaseInfoList(float) {
    if (!NetController::shared()->isConnected()) return;
    scheduler()->unschedule(this, &GameController::checkPurchaseInfoList);
    payments()->checkPurchaseInfoList();
    // The flag falls only after the check, so a call of enableQueryHistoryPurchase from within it
    // does nothing.
    m_checksPurchases = false;
}

// The lord's new level

void GameController::doUserLevelUp(Object*) {
    // PopupViewController also posts "PlayerLevelup" when it closes a level-up window by force, so
    // this can run several times for one level.
    if (inBattle())
        news()->addObserver(this, &GameController::delayLevelUp, "scene_changed");
    else
        delayLevelUp(nullptr);
}

void GameController::delayLevelUp(Object*) {
    // Returning before the observer is removed keeps it registered, so the next scene change tries
    // again until the battle is over.
    if (inBattle()) return;
    news()->removeObserver(this, "scene_changed");
    // Show one level-up window at a time. When the player has claimed its reward, the window for the next level opens.
    if (UserUpgradeView::exists() || data()->lordLevelUp >= data()->playerInfo.level) return;
    // Reached only while lordLevelUp is below the player's level, such as 7 at level 8. With 8 at
    // level 8, a repeated notification opens nothing.
    UserUpgradeView* view = UserUpgradeView::create();
    if (!view) return;
    // In the tutorial the guide takes charge of the window. Otherwise pushPop returns true only if
    // it may open now; on false it has kept the view for later, and adding it here as well would
    // show it twice.
    if (guide()->isInTutorial())
        guide()->addLevelUpPop(view);
    else if (popups()->pushPop(view))
        popups()->addPopupView(view);
}

void GameController::doFlyText(Object* object) {
    auto* text = dynamic_cast<String*>(object);
    Layer* layer = scenes()->getCurrentLayerByLevel(4);
    // A notification without a String, or a scene without this layer, is ignored.
    if (!text || !layer) return;
    Size window = windowSize();
    CCCommonUtils::flyTextOnParent(text->text(), layer, Point(window.width / 2, window.height / 2), Color3(255, 0, 0));
}

// Quitting and logging out

void GameController::quitGame(Object*) {
    // Channel 1006 leaves through its platform's exit alone, channel 1043 and builds where
    // isGoogle() holds through the director alone, and the others through both.
    CCDevice::finishGame();
    const std::string channel = data()->publishChannel;
    // Don't end the game here: this channel's platform first shows its own question, and then ends the game.
    if (channel == "1006") return FBUtilies::doYingYongBaoExit();
    Director::getInstance()->end();
    if (!data()->isGoogle() && channel != "1043") FBUtilies::doYingYongBaoExit();
}

void GameController::platformQuit() { CCDevice::doPlatformQuit(); }

void GameController::logOut() {
    if (NetManager::getInstance()->isConnected()) request::logout();
    // The qualifier selects the free function; without it, this method would call itself
    // endlessly.
    game::logOut();
}

// The timer fires once and belongs to this object, so purging the controller within the five
// seconds cancels it through the destructor.
void GameController::logOutSoon() { scheduler()->schedule(this, &GameController::onGoodbyeMissed, 0, 0, longestGoodbye); }

void GameController::onGoodbyeMissed(float) { game::logOut(); }

// Log-in timing and calls of the shell

void GameController::setLoadingLog(const std::string& tag, const std::string& step) {
    // Each entry gives the milliseconds since the previous one, not since the start: tag "a" and
    // step "b" after 0.25 seconds add "a:b=250; ".
    double now = clock::now();
    m_loadingLog += tag + ":" + step + "=" + std::to_string(static_cast<long>((now - m_loadingLogTime) * 1000)) + "; ";
    m_loadingLogTime = now;
}

void GameController::updateVersion(Object*) { CCDevice::updateVersion(data()->updateDownloadUrl); }

// Uses the same shell call as updateVersion, but with the caller's address instead of the stored
// download address.
void GameController::goTurntoUrl(const std::string& url) { CCDevice::updateVersion(url); }

void GameController::platformCollectUserInfo(const std::string& userId, const std::string& name, const std::string& extra) {
    CCDevice::doPlatformCollectUserInfo(userId, name, extra);
}

}
