#pragma once

#include <map>
#include <memory>
#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/app/updates/UpdateManagerDelegateProtocol.h"
#include "Classes/engine.h"

namespace game {

class UpdateManager;
class WaitInterface;
struct TimeStamp;

/// Types of time stamps (`TimeStamp`). Each second, the game clock reports a stamp's remaining time to the observers of its type.
enum TimeStampType { TimeStampType_Default = 0, TimeStampType_Midnight = 1 };

/// Callbacks for the time stamps of one type: `tick` runs each second while a stamp lasts, `finish` at its end. The target is not kept
/// alive.
struct TimeStampObserver {
    using Tick = void (Object::*)(Object* object, int remaining);
    using Finish = void (Object::*)(Object* object);
    void doTimeTick(int remaining) const;
    void doTimeFinish() const;

    Weak<Object> target;
    Tick tick;
    Finish finish;
    Ref<Object> tickObject, finishObject;
};

/// The game-wide clock with its observers, the wait indicator, the return from the background, and quitting.
class GameController : public Object, public UpdateManagerDelegateProtocol {
public:
    using Tick = TimeStampObserver::Tick;
    using Finish = TimeStampObserver::Finish;

    static GameController* getInstance();
    static void purgeData();
    ~GameController() override;

    // Clock
    /// Calls `tick` each second while a stamp of the type lasts. If there is a `finish`, the stamp's end calls it and removes the observer.
    /// Does nothing if the target already observes this type.
    void addTimeObserver(int type, Object* target, Tick tick, Finish finish, Object* tickObject = nullptr, Object* finishObject = nullptr);
    bool timeObserverExisted(int type, const Object* target) const;
    void removeTimeObserver(int type, const Object* target);
    int timeObserverCount() const { return static_cast<int>(m_observers.size()); }
    void onTime(float seconds);
    /// Starts to post "msg_new_day" a few seconds after each midnight of the server.
    void addMidnightObserver(float seconds);

    // Wait indicator
    /// Covers the whole window with a wait indicator, which disappears by itself after a minute.
    void showWaitInterface();
    void removeWaitInterface();
    bool isWaitShown() const { return m_wait; }
    /// Covers one node with a wait indicator, which the caller removes.
    WaitInterface* showWaitInterface(Node* node, int maskOpacity);

    // Quitting and logging out
    void quitGame(Object* = nullptr);
    void platformQuit();
    /// Logs out at once. Reports the log-out to the server without waiting for an answer: the server may have closed the connection
    /// already.
    void logOut();
    /// Logs out after a few seconds, unless the player has been logged out by then.
    void logOutSoon();

    // Log-in timing
    void setLoadingLog(const std::string& tag, const std::string& step);
    const std::string& getLoadingLogString() const { return m_loadingLog; }
    void setLoadingLogString(const std::string& text) { m_loadingLog = text; }

    /// Reports to the server which device notifications were shown and tapped.
    void recordPushData();
    /// Looks for purchases that were paid but never confirmed, as soon as the game is connected.
    void enableQueryHistoryPurchase();

    // Update of the game's data
    /// Takes ownership of the manager, and deletes it when it reports success or an error.
    void setUpdateManager(UpdateManager* manager);
    void onError(UMErrorCode code) override;
    void onSuccess() override;

    void updateVersion(Object* object = nullptr);
    void goTurntoUrl(const std::string& url);
    void platformCollectUserInfo(const std::string& userId, const std::string& name, const std::string& extra);

private:
    GameController();
    void timeStampTick(const TimeStamp& stamp, int remaining);
    void timeStampFinish(const TimeStamp& stamp);
    void midnightUpdate(Object* object);
    void tellOfNewDay(float seconds);
    void onTimer_remove(float seconds);
    void onGoodbyeMissed(float seconds);
    void doAppForegroundEvent(Object* object);
    void checkPurchaseInfoList(float seconds);
    void redoPushData(float seconds);
    void doUserLevelUp(Object* object);
    void delayLevelUp(Object* object);
    void doFlyText(Object* object);

    std::multimap<int, TimeStampObserver> m_observers;
    CCSafeObject<WaitInterface> m_wait;
    std::unique_ptr<UpdateManager> m_updateManager;
    std::string m_loadingLog;
    double m_loadingLogTime = 0;
    bool m_checksPurchases = false;
};

}
