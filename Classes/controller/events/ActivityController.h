#pragma once

#include <array>
#include <map>
#include <string>
#include <vector>

#include "Classes/model/events/ActivityEventInfo.h"
#include "Classes/model/events/AllianceActivityInfo.h"

namespace game {

class ActivityEventObj;
class ActivityInfo;
class ThreeDaysInfo;

/// Events for a limited time: those with points and rankings, and the goals of a new player's first days.
class ActivityController : public Object {
public:
    static ActivityController* getInstance();
    static void purgeData();

    /// When the city starts.
    void loginEventData();
    /// Opens the event hall, unless it is open.
    void openActivityView();
    bool activityIsOpen() const { return true; }

    // Events; running ones first, then those to come, then the ended
    std::vector<Ref<ActivityEventObj>> eventList;
    ActivityEventObj* getEventObjFromArray(const std::string& id) const;
    void sortActivityArr();
    /// Replaces the list.
    void paraseEventObj(const Array* events);
    /// Updates the events by id; new ones come last.
    void addEventObjToArray(const Array* events);
    /// A line about one of them, picked by chance.
    std::string getActivityInfo() const;
    ActivityEventInfo currentEvent;
    void updateCurrentEvent(const Dictionary* event) { currentEvent.parse(event); }

    // Running events by type, in ActivityControllerTimed.cpp
    std::map<int, Ref<ActivityInfo>> timedEvents;
    /// In place of the one of its type; one that has ended is dropped.
    void addActivity(const Dictionary* event);
    void addActivity(const Array* events);
    void removeActivity(const ActivityInfo* row);
    bool isActivityTimeOver(const ActivityInfo* row) const;
    bool hasActivity(int type) const;
    void updateCurrentScore(int type, int score);
    /// Removes those that have ended, and waits for the next end.
    void doWhenTimeOver(float);

    // The monsters' siege; its lists have rows with "rank" and "reward", and are empty until a screen asks for them
    AllianceActivityInfo siege;
    Ref<Array> allianceRewards = Array::create(), siegeGoals = Array::create(), memberRewards = Array::create();

    // The fight between kingdoms
    std::array<int, 3> wbCondition{};  // the last counts the tickets that entering takes

    // The first days
    bool lastWishOpen = false;
    int lastWishEndTime = 0;
    int lastWishClaimable = 0;  // rewards that wait
    std::map<std::string, Ref<ThreeDaysInfo>> lastWishQuests;
    /// "open", "endtime" and "quest", rows with the state of each goal.
    void UpdateLastWishesData(const Dictionary* state);
    /// Makes the goals anew from their table, then takes their states.
    void InitLastWishArray(const Array* goals);
    void UpdateLastWishes(const Array* goals);

    // Offers and the social network, in ActivityControllerOffers.cpp
    /// Whether the monthly card is advertised today.
    bool showMonthCard();
    /// The offer that the server advertises, while it can be bought; else "".
    std::string getPayIdToPopup() const;
    std::string getMonthCardId() const;
    /// False until the pack that comes before this one has been bought.
    bool ifExchangeGoldValid(const std::string& id) const;
    /// The offer may still pop up over the city in this log-in.
    bool ifShowPopupInfo() const { return m_showPopupInfo; }
    void setShowPopupInfo(bool show) { m_showPopupInfo = show; }
    /// Posts the deed, as often as the server allows for its kind. The arguments fill {0}, {1} and so on.
    void facebookPostMethod(const std::string& kind, const Array* arguments);
    /// Redeems the link through which the player came.
    void rewardRecordHandle();
    bool isAskedFor = false;  // that link was a friend's request for help

private:
    bool m_monthCardShown = false, m_showPopupInfo = true;
};

inline ActivityController* events() { return ActivityController::getInstance(); }

}
