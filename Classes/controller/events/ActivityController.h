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

/// Controller for limited-time events: events with points and rankings, and the goals of a new player's first days.
class ActivityController : public Object {
public:
    static ActivityController* getInstance();
    static void purgeData();

    /// Called when the city is loaded. Claims the reward for a followed link, and requests the current event if it is missing.
    void loginEventData();
    /// Opens the list of events, unless it is already on top.
    void openActivityView();
    bool activityIsOpen() const { return true; }

    // Events. `sortActivityArr` puts the current ones first, then the future ones, then the past ones
    std::vector<Ref<ActivityEventObj>> eventList;
    ActivityEventObj* getEventObjFromArray(const std::string& id) const;
    void sortActivityArr();
    /// Replaces the list of events.
    void paraseEventObj(const Array* events);
    /// Updates the events with known ids, and appends the others.
    void addEventObjToArray(const Array* events);
    /// Returns a text about a random event. Unused in the game.
    std::string getActivityInfo() const;
    ActivityEventInfo currentEvent;
    void updateCurrentEvent(const Dictionary* event) { currentEvent.parse(event); }

    // Current events by type, in ActivityControllerTimed.cpp. No screen shows them
    std::map<int, Ref<ActivityInfo>> timedEvents;
    /// Replaces the event of the same type. An event that has already ended is ignored.
    void addActivity(const Dictionary* event);
    void addActivity(const Array* events);
    void removeActivity(const ActivityInfo* row);
    bool isActivityTimeOver(const ActivityInfo* row) const;
    bool hasActivity(int type) const;
    void updateCurrentScore(int type, int score);
    /// Removes the events that have ended, and schedules the next call for the next end.
    void doWhenTimeOver(float);

    // The event in which monsters besiege the alliance. The lists have rows with "rank" and "reward"; they are empty until
    // a screen requests them
    AllianceActivityInfo siege;
    Ref<Array> allianceRewards = Array::create(), siegeGoals = Array::create(), memberRewards = Array::create();

    // The event in which kingdoms fight each other
    std::array<int, 3> wbCondition{};  // only the last value is used: the number of tickets needed to enter

    // Goals of a new player's first days
    bool lastWishOpen = false;
    int lastWishEndTime = 0;
    int lastWishClaimable = 0;  // number of rewards that can be claimed
    std::map<std::string, Ref<ThreeDaysInfo>> lastWishQuests;
    /// Updates the goals. `state` has the keys "open" (whether the player can see the goals), "endtime", and "quest" (a list with the state
    /// of each goal).
    void UpdateLastWishesData(const Dictionary* state);
    /// Creates all goals from their table, then sets their states.
    void InitLastWishArray(const Array* goals);
    void UpdateLastWishes(const Array* goals);

    // Advertised offers and the social network, in ActivityControllerOffers.cpp
    /// Returns whether this start of the game should advertise the monthly card. Marks the day on the device. The game ignores the result.
    bool showMonthCard();
    /// Returns the id of the offer to advertise: a limited offer that the player can buy now, or a monthly card if the player has no valid
    /// one. "" if there is none.
    std::string getPayIdToPopup() const;
    std::string getMonthCardId() const;
    /// Whether the pack `beforePayId`, which must be bought before this one, was bought; true if that field is empty.
    bool ifExchangeGoldValid(const std::string& id) const;
    /// Whether the advertised offer may still open as a popup over the city in this session.
    bool ifShowPopupInfo() const { return m_showPopupInfo; }
    void setShowPopupInfo(bool show) { m_showPopupInfo = show; }
    /// Posts the player's action to the social network, if that is possible now. The arguments replace {0}, {1} and so on in the template
    /// of the post.
    void facebookPostMethod(const std::string& kind, const Array* arguments);
    /// Claims the reward for the link through which the player started the game.
    void rewardRecordHandle();
    bool isAskedFor = false;  // the player started the game through a friend's request for help

private:
    bool m_monthCardShown = false, m_showPopupInfo = true;
};

inline ActivityController* events() { return ActivityController::getInstance(); }

}
