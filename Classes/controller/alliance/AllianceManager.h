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

/// What the player knows of alliances beside the record of his own: rights, applications, wars and events; and the
/// ways into the alliance's dialogs.
class AllianceManager : public Object {
public:
    static AllianceManager* getInstance();
    static void purgeData();
    ~AllianceManager() override;

    // Membership
    /// The player belongs to this alliance now; the dictionary holds his "rank" too.
    void enterAlliance(Dictionary* alliance);
    /// He has none any more, and nothing of it stays.
    void forgetAlliance();
    /// A line of the game's own in the alliance's chat, or with `channel` in another one.
    static void sendNotice(const std::string& text, int kind, int channel = 2);
    /// What the player's game does once he has joined, wherever he asked to.
    static void greetAllies();
    /// The text with the mark that the game wrote it.
    static std::string asNotice(const std::string& text);
    /// Gold that founding costs this player; 0 from the free level of the castle on.
    static int getFoundingPrice();
    static int getFreeFoundingLevel();

    // Ranks
    bool checkRight(RankType right, int rank) const;
    /// Of the player in his own alliance.
    bool hasRight(RankType right) const;
    /// Notes whether rank 3 or 4 is full with so many members.
    void setRankCount(int rank, int count);
    int getLimitForR4() const { return m_limitR4; }
    void setLimitForR4(int members) { m_limitR4 = members; }
    bool getIfR4wasOverLimit() const { return m_isR4Full; }
    void setIfR4wasOverLimit(bool isFull) { m_isR4Full = isFull; }
    int getLimitForR3() const { return m_limitR3; }
    void setLimitForR3(int members) { m_limitR3 = members; }
    bool getIfR3wasOverLimit() const { return m_isR3Full; }
    void setIfR3wasOverLimit(bool isFull) { m_isR3Full = isFull; }

    /// Seconds between two questions for the alliance's news; never below a minute.
    int getAllianceRefresh() const { return m_refresh; }
    void setAllianceRefresh(int seconds) { m_refresh = std::max(shortestRefresh, seconds); }

    // Applications
    bool isApplied(const std::string& allianceId) const { return appliedAlliances.count(allianceId) != 0; }
    void eraseAppliedId(const std::string& allianceId) { appliedAlliances.erase(allianceId); }
    /// Ids of the alliances that have not answered the player's application yet.
    std::set<std::string> appliedAlliances;
    /// Who wants to join the player's alliance, by user id.
    std::map<std::string, Ref<PlayerInfo>> applicants;
    /// An application has changed since the list of alliances was opened.
    bool browserNeedsReload = false;

    // Events
    static constexpr const char* announcementKey = "notice_0123456789";
    /// Keeps the announcement among the events.
    void addAnnounceEvent();
    /// Keeps an event of the server; one that is known is read anew.
    void addEvent(const Dictionary* row);
    void clearEvents();
    std::map<std::string, Ref<AllianceEventInfo>> events;

    // Wars. The device remembers the marches of the last hundred that the player has looked at
    bool ifReadByWarReadId(int marchId) const;
    void refreshAliWarReadVec(int marchId);
    /// Of those listed.
    int countUnseenWars() const;
    void restoreAliWarReadVec() const;
    std::vector<Ref<AllianceTeamInfo>> teams;

    // Help, moving and dialogs, in AllianceManagerActions.cpp
    void callHelp(int queueKey);
    /// Helps every member who has asked.
    void sendHelpAllToServer(Outcome outcome = {});
    void expel(const std::string& userId, const std::string& name);
    /// For a refused action: another officer may have changed the open list's members or applicants.
    static void askForMembersAgain();
    /// Tile −1 is the player's own city.
    void startInviteTeleport(const std::string& targetUid, const std::string& allianceId, int tile);
    void endInviteTeleport();
    void endTeleport(const std::string& mailId);
    void openYuanYunView(int tile);
    void openAllianceTradeView(const std::string& userId, int cityLevel, int tile, const std::string& name);
    void openAllianceMassView(int tile);
    void openMarketView();
    void onAttackView(int tile, int ownerType);

    // Handed from one screen to another
    int tradeLoad = 0, tradeLoadOthers = 0, tradeCapacity = 0;
    float tradeTaxRate = 0;
    int inviteTileIndex = 0;
    int pendingMoveInvite = 0;  // 1: the map is to open the move to which a mail has invited
    std::string pendingMoveInviteMailId;

    // What named commands bring, by id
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
