#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

class AllianceTeamInfo;
class PlayerInfo;

/// What the player knows of alliances beside the record of his own: applications and wars.
class AllianceManager : public Object {
public:
    static AllianceManager* getInstance();
    static void purgeData();

    /// Seconds between two questions for the alliance's news; never below a minute.
    int getAllianceRefresh() const { return m_refresh; }
    void setAllianceRefresh(int seconds) { m_refresh = std::max(60, seconds); }

    /// Ids of the alliances that have not answered the player's application yet.
    std::set<std::string> appliedAlliances;
    bool isApplied(const std::string& allianceId) const { return appliedAlliances.count(allianceId) != 0; }
    /// Who wants to join the player's alliance, by user id.
    std::map<std::string, Ref<PlayerInfo>> applicants;

    /// Helps every member who has asked.
    void sendHelpAllToServer();

    std::vector<Ref<AllianceTeamInfo>> teams;
    /// The marches of the wars that the player has looked at; the device remembers the last hundred.
    bool ifReadByWarReadId(int marchId) const;
    void refreshAliWarReadVec(int marchId);
    void restoreAliWarReadVec() const;

private:
    AllianceManager();
    int m_refresh = 60;
    std::vector<int> m_readWars;
};

}
