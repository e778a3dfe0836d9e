#pragma once

#include <array>
#include <bitset>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/model/alliance/RankType.h"
#include "Classes/net/Outcome.h"

namespace game {

class AllianceDonateInfo;
class AllianceEventInfo;
class AllianceGiftInfo;
class AllianceInfo;
class AllianceTeamInfo;
class PlayerInfo;

/// Data about alliances beyond the record `ownAlliance()`, such as rights, applications, wars and events. Also opens some of the
/// alliance's dialogs.
class AllianceManager : public Object {
public:
    static AllianceManager* getInstance();
    static void purgeData();
    ~AllianceManager() override;

    // Membership
    /// Makes this alliance the player's own. The dictionary also has the player's "rank".
    void enterAlliance(Dictionary* alliance);
    /// Clears the data of the player's alliance after the membership has ended.
    void forgetAlliance();
    /// Sends an automatic message to the alliance's chat, or to the chat given by `channel`.
    static void sendNotice(const std::string& text, int kind, int channel = 2);
    /// Announces in the alliance's chat that the player has joined. Called when the player joins an open alliance or accepts an invitation.
    static void greetAllies();
    /// Appends the remark that marks a text as an automatic message.
    static std::string asNotice(const std::string& text);
    /// Gold that founding an alliance costs this player; 0 once the castle has the level `getFreeFoundingLevel()`.
    static int getFoundingPrice();
    static int getFreeFoundingLevel();

    // Ranks
    bool checkRight(RankType right, int rank) const;
    /// Whether the player's rank in the alliance includes this right.
    bool hasRight(RankType right) const;
    /// Records whether a rank with `count` members is full. Only ranks 3 and 4 have a limit.
    void setRankCount(int rank, int count);
    int getLimitForR4() const { return m_limitR4; }
    void setLimitForR4(int members) { m_limitR4 = members; }
    bool getIfR4wasOverLimit() const { return m_isR4Full; }
    void setIfR4wasOverLimit(bool isFull) { m_isR4Full = isFull; }
    int getLimitForR3() const { return m_limitR3; }
    void setLimitForR3(int members) { m_limitR3 = members; }
    bool getIfR3wasOverLimit() const { return m_isR3Full; }
    void setIfR3wasOverLimit(bool isFull) { m_isR3Full = isFull; }

    /// Seconds between two periodic requests for the alliance's state; at least 60.
    int getAllianceRefresh() const { return m_refresh; }
    void setAllianceRefresh(int seconds) { m_refresh = std::max(shortestRefresh, seconds); }

    // Applications for membership
    bool isApplied(const std::string& allianceId) const { return appliedAlliances.count(allianceId) != 0; }
    void eraseAppliedId(const std::string& allianceId) { appliedAlliances.erase(allianceId); }
    /// Ids of the alliances that have not answered the player's application yet.
    std::set<std::string> appliedAlliances;
    /// The latest list of players who have applied to the player's alliance, by user id.
    std::map<std::string, Ref<PlayerInfo>> applicants;
    /// True if the player has joined, applied or withdrawn an application on an alliance's page since the list of alliances was loaded.
    bool browserNeedsReload = false;

    // Events
    static constexpr const char* announcementKey = "notice_0123456789";
    /// Adds the alliance's announcement to the events, or updates it there.
    void addAnnounceEvent();
    /// Adds an event from the server, or updates it if its key is known.
    void addEvent(const Dictionary* row);
    void clearEvents();
    std::map<std::string, Ref<AllianceEventInfo>> events;

    // Wars. The device stores the ids of the last 100 marches that the player has viewed
    bool ifReadByWarReadId(int marchId) const;
    void refreshAliWarReadVec(int marchId);
    /// Number of wars in `teams` that the player has not viewed.
    int countUnseenWars() const;
    void restoreAliWarReadVec() const;
    std::vector<Ref<AllianceTeamInfo>> teams;

    // Help, invitations to move, and dialogs; defined in AllianceManagerActions.cpp
    void callHelp(int queueKey);
    /// Grants all open help requests of the other members.
    void sendHelpAllToServer(Outcome outcome = {});
    void expel(const std::string& userId, const std::string& name);
    /// Reloads the open list of members or applicants after a refused action: another officer may have changed it.
    static void askForMembersAgain();
    /// Invites a member to move the city to `tile`. With −1, the invitation contains the tile of the player's own city.
    void startInviteTeleport(const std::string& targetUid, const std::string& allianceId, int tile);
    void endInviteTeleport();
    void endTeleport(const std::string& mailId);
    void openYuanYunView(int tile);
    void openAllianceTradeView(const std::string& userId, int cityLevel, int tile, const std::string& name);
    void openAllianceMassView(int tile);
    void openMarketView();
    void onAttackView(int tile, int ownerType);

    // Values that one screen stores for another
    int tradeLoad = 0, tradeLoadOthers = 0, tradeCapacity = 0;
    float tradeTaxRate = 0;
    int inviteTileIndex = 0;
    int pendingMoveInvite = 0;  // 1: when the map opens, it offers to move the player's city to the place in an invitation mail
    std::string pendingMoveInviteMailId;

    // Data from the answers to named commands, by id
    std::map<std::string, Ref<AllianceInfo>> listedAlliances, invitingAlliances;
    int invitingPages = 0;
    std::map<std::string, Ref<PlayerInfo>> members, invitedPlayers;
    std::map<std::string, Ref<AllianceGiftInfo>> gifts;
    enum DonationSpan { DonatedEver, DonatedToday, DonatedThisWeek };
    std::array<std::vector<Ref<AllianceDonateInfo>>, 3> donations;

private:
    static constexpr int shortestRefresh = 60;
    AllianceManager();
    void readRights();
    void initAllianceWarReadVec();

    std::array<std::bitset<RIGHT_COUNT>, RANK_LEADER> m_rights;
    int m_limitR4 = 4, m_limitR3 = 30;
    bool m_isR4Full = false, m_isR3Full = false;
    int m_refresh = shortestRefresh;
    std::vector<int> m_readWars;
};

inline AllianceManager* alliances() { return AllianceManager::getInstance(); }

}
