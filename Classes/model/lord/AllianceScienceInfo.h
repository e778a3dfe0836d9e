#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// One research of the alliance: its progress through the members' donations, and the three donations on offer. No screen of the game shows
/// it, but its effects apply.
class AllianceScienceInfo : public Object {
public:
    static constexpr int noResource = -1;
    AllianceScienceInfo() = default;
    explicit AllianceScienceInfo(Dictionary* row);

    void SetInfoFromServer(Dictionary* data, bool onlyDonation);
    /// Reads the new state from the server. If the research's bonus has changed, also updates the alliance's effects.
    void UpdatePushInfo(Dictionary* data);
    /// Adds `value` to each alliance effect that this research raises.
    void addToEffects(float value) const;
    void clearDonations();
    /// Resets the research to the state before the player joined an alliance.
    void clearProgress();

    int id = -1;
    std::string name, description, icon;
    int floor = 0, star = 0, donate = 0, points = 0, level = 0, maxLevel = 1;
    int currentProgress = 0, neededProgress = 0, startTime = 0, finishTime = 0;
    std::string para1;  // ids of the effects: "id;id"
    std::string para2, nextPara2;
    // The three donations on offer: the resource, its amount, and the contribution and progress that the donation earns
    int highRes = 0, highNum = 0, highContribute = 0, highProgress = 0;
    int midRes = 0, midNum = 0, midContribute = 0, midProgress = 0;
    int lowRes = 0, lowNum = 0, lowContribute = 0, lowProgress = 0;
    int midAvailable = 0, highAvailable = 0;
    int hide = 0;

private:
    void takeProgress(const Dictionary* data);
};

}
