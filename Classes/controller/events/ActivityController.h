#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

class ActivityEventObj;
class ThreeDaysInfo;

/// Events for a limited time: those with points and rankings, and the goals of a new player's first days.
class ActivityController : public Object {
public:
    static ActivityController* getInstance();
    static void purgeData();

    // Events; running ones first, then those to come, then the ended
    std::vector<Ref<ActivityEventObj>> eventList;
    ActivityEventObj* getEventObjFromArray(const std::string& id) const;
    void sortActivityArr();
    /// Replaces the list.
    void paraseEventObj(const Array* events);
    /// Updates the events by id; new ones come last.
    void addEventObjToArray(const Array* events);

    // The first days
    bool lastWishOpen = false;
    int lastWishEndTime = 0;
    int lastWishClaimable = 0;  // rewards that wait
    std::map<std::string, Ref<ThreeDaysInfo>> lastWishQuests;
    /// "open", "endtime" and "quest", rows with the state of each goal.
    void UpdateLastWishesData(const Dictionary* state);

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
    void UpdateLastWishes(const Array* goals);
};

}
