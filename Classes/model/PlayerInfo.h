#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

class AllianceInfo;

/// The player of this client, or another player.
class PlayerInfo : public Object {
public:
    /// The table row of lord level n has the id `levelRows` + n.
    static constexpr int levelRows = 100100;

    PlayerInfo();
    PlayerInfo(const PlayerInfo&) = delete;  // not copyable, because a copy would share `allianceInfo`

    bool isInAlliance() const;
    virtual std::string getAllianceId() const { return m_allianceId; }
    virtual void setAllianceId(const std::string& id) { m_allianceId = id; }
    virtual int getAllianceRank() const { return m_allianceRank; }
    virtual void setAllianceRank(int rank) { m_allianceRank = rank; }
    /// Unused in the game. The generals of this client's player are in `GlobalData::generals`.
    virtual Array* getGenerals() const { return m_generals; }
    virtual void setGenerals(Array* generals) { m_generals = generals; }
    void parseGenerals(Array* generals);

    double getTotalPower() const;
    bool isInSelfServer() const { return currentServerId == serverId; }
    bool isMOD() const { return gmFlag == 2 || gmFlag == 4 || gmFlag == 5; }
    std::string getCustomPicUrl() const;
    bool isUseCustomPic() const;
    std::string getPic() const;
    std::string getRoundPic() const;
    std::string getBodyPic() const;
    /// Updates the fields whose keys `data` contains.
    void updateInfo(Dictionary* data);
    /// Loads the effects of the player's VIP level; with `withRows`, also the table of all levels.
    void updateVipEffect(bool withRows);
    /// Returns one of the player's figures by its key in the profile, such as "war_win"; −1 for an unknown key. Capacities, such as
    /// "61;60", are those of this client's player.
    int getAttributeByKey(const std::string& key) const;

    int level = 0, picType = 0, country = 0, gold = 0, exp = 0, maxExp = 0, gmFlag = 0, chNameCount = 0;
    std::int64_t payTotal = 0;
    std::string name, nickName, uid, pic, roomName, openedSystem, officer, serverName, regCountry, inviCode;
    double protectEndTime = 0, protectParam = 0;
    int vipScore = 0, vipEndTime = 0, isFirstJoin = 0;
    double sciencePower = 0, armyPower = 0, fortPower = 0, questPower = 0, playerPower = 0, buildingPower = 0, heroPower = 0, power = 0;
    double lastTotalPower = 0, curTotalPower = 0;
    int battleLose = 0, battleWin = 0, attackLose = 0, attackWin = 0, defenseWin = 0, armyDead = 0, armyCure = 0, armyKill = 0;
    int detectCnt = 0, cityDes = 0;
    bool isApplied = false, invited = false, bindFlag = false, relinquishFlag = false;
    double relinquishEndTime = 0;
    const Ref<AllianceInfo> allianceInfo;
    int rank = 0, pointId = 0, mainCityLv = 0, picVer = 0, lastUpdateTime = 0;
    int serverId = -1, currentServerId = -1, crossFightSrcServerId = -1, srcServerPointId = -1;

private:
    std::string m_allianceId;
    int m_allianceRank = 0;
    Ref<Array> m_generals;
};

}
