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

private:
    void UpdateLastWishes(const Array* goals);
};

}
