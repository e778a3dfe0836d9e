#pragma once

#include <map>
#include <string>

#include "Classes/Ext/values.h"
#include "Classes/engine.h"

namespace game {

/// An alliance: the player's own, or one that a screen shows.
class AllianceInfo : public Object {
public:
    static AllianceInfo* create(Dictionary* data);
    /// The alliance of this name in a list that the server has sent; null when it is not there.
    static AllianceInfo* findIn(Object* answer, const std::string& name);
    /// Takes every present key.
    void updateAllianceInfo(Dictionary* data);
    /// The player has left it.
    void reset();
    /// The flag's picture.
    std::string getAllianceIcon() const { return flagPicture(icon); }
    static std::string flagPicture(const std::string& icon) { return icon.empty() ? "Allance_flay.png" : icon + ".png"; }
    /// How many members it can have; for the player's own alliance with what research adds.
    int getSelfAllianceNum() const;
    /// Whether the player is a member.
    bool isOwn() const;
    /// This one, or the player's own record in place of a copy of it: only that one follows the server.
    AllianceInfo* living();
    /// What awaits the player there, as all its badges count it.
    int newsCount() const { return plus(plus(helpCount, militaryNum), applicantCount); }

    std::string name, abbr, language, uid, icon, country, leaderUid, leaderName, intro, announce;
    int curMember = 0, maxMember = 0;
    unsigned fightpower = 0;
    bool applied = false;
    int recruit = 0;  // 1: anyone may join at once
    int rank = 0;     // of the player, 1 to 5, the leader; 0 for other alliances
    int giftExp[6] = {}, giftLevel = 0, currentLevel = 0, nextLevel = 1000;
    int iconChangeCount = 0, abbrRename = 0;
    int helpCount = 0;  // members' requests that the player can still answer
    std::string rankNames[5];
    std::map<int, std::pair<std::string, std::string>> territoryTitles;  // number → uid and title
    /// Wars that the player has not looked at, and applicants whom he may answer.
    int militaryNum = 0, applicantCount = 0;
    int serverId = -1;
    int point = 0, accPoint = 0, alliancePoint = 0;
    int donateAvailable = 1, donateCDTime = 0, joinTime = 0;
    int firstSeenTime = 0;  // world time at which the record first got data

private:
    void takeTerritories(Array* territories);
};

/// The record of the player's alliance; empty while he has none.
AllianceInfo& ownAlliance();
/// Replaces a score by the number under the key, if there is one, cut to what a score can hold.
void takeScore(const Dictionary* data, const std::string& key, unsigned& score);

}
