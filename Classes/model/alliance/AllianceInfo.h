#pragma once

#include <map>
#include <string>

#include "Classes/Ext/values.h"
#include "Classes/engine.h"

namespace game {

/// An alliance: the player's own, or another one that a screen shows.
class AllianceInfo : public Object {
public:
    static AllianceInfo* create(Dictionary* data);
    /// Returns the alliance with this name from the "list" of a server's answer, or null.
    static AllianceInfo* findIn(Object* answer, const std::string& name);
    /// Updates the fields whose keys are present, but `donateCDTime` and `joinTime` only if they become 0.
    void updateAllianceInfo(Dictionary* data);
    /// Only for `ownAlliance()`: also clears the alliance's research and chat.
    void reset();
    /// Returns the file name of the flag's icon.
    std::string getAllianceIcon() const { return flagPicture(icon); }
    static std::string flagPicture(const std::string& icon) { return icon.empty() ? "Allance_flay.png" : icon + ".png"; }
    /// Maximum number of members. For the player's own alliance, this includes the bonuses.
    int getSelfAllianceNum() const;
    /// Whether the player is a member.
    bool isOwn() const;
    /// Returns `ownAlliance()` if this is another record of the player's alliance, otherwise this object. Screens use the result, because
    /// only `ownAlliance()` is kept up to date.
    AllianceInfo* living();
    /// The number on the badge of the alliance's button: help requests, new wars and applicants.
    int newsCount() const { return plus(plus(helpCount, militaryNum), applicantCount); }

    std::string name, abbr, language, uid, icon, country, leaderUid, leaderName, intro, announce;
    int curMember = 0, maxMember = 0;
    unsigned fightpower = 0;
    bool applied = false;
    int recruit = 0;  // 1: anyone may join at once, 0: officers decide on applications
    int rank = 0;     // the player's rank, 1 to 5 (leader); 0 for other alliances
    int giftExp[6] = {}, giftLevel = 0, currentLevel = 0, nextLevel = 1000;
    int iconChangeCount = 0, abbrRename = 0;
    int helpCount = 0;  // help requests of members that the player can still answer
    std::string rankNames[5];
    std::map<int, std::pair<std::string, std::string>> territoryTitles;  // territory number → uid and title
    /// `militaryNum`: wars that the player has not viewed. `applicantCount`: applicants that the player may accept or refuse.
    int militaryNum = 0, applicantCount = 0;
    int serverId = -1;
    int point = 0, accPoint = 0, alliancePoint = 0;
    int donateAvailable = 1, donateCDTime = 0, joinTime = 0;
    int firstSeenTime = 0;  // world time at which the record was first filled

private:
    void takeTerritories(Array* territories);
};

/// Returns the record of the player's alliance. Its `uid` is empty while the player has none.
AllianceInfo& ownAlliance();
/// Sets `score` to the value of `key`, clamped to the range of `unsigned`. Does nothing if the key is missing.
void takeScore(const Dictionary* data, const std::string& key, unsigned& score);

}
