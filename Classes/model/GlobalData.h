#pragma once

#include <cstdint>
#include <ctime>
#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/model/account/quickLogin.h"

namespace game {

class AllianceRankInfo;
class ArmyInfo;
class ChatShieldInfo;
class FirstPayInfo;
class FunBuildInfo;
struct GeneralConfig;
class GeneralInfo;
class GoldExchangeItem;
class MailCountObj;
class MonthCardInfo;
class PlayerInfo;
class PlayerRankInfo;
class PushSettingInfo;
class QueueInfo;
class ResourceInfo;
class SacrificeInfo;
class ScienceInfo;
class ServerInfo;
struct TavernConfig;
class TrainInfo;
class TreatInfo;
struct WorldConfig;

/// A period that ends at `endTime` (world time). GameController reports the remaining time to the observers of this `type`.
struct TimeStamp {
    int type = 0;
    int endTime = 0;
};

/// A timed effect on the player or the city.
struct stateEffect {
    int value = 0;
    int effectId = 0;
    int stateId = 0;
    int startTime = 0;
    int endTime = 0;
};

/// The state of the player, of the log-in and of the device. `data()`, declared in `Shorthand.h`, returns the only instance. A log-out
/// replaces it. The larger groups of data have headers of their own.
class GlobalData : public Object {
public:
    static GlobalData* shared();
    static void purgeData();
    ~GlobalData() override;

    // The server's clock
    void setWorldTime(int serverTime, int utcStamp = 0);
    /// Returns the server's time in seconds.
    int getWorldTime() const;
    int getTimeStamp() const { return getWorldTime(); }
    int getLocalTime() const { return getWorldTime() + timeZoneHours * 3600; }
    /// Adds the device's time zone, in whole hours, to a world time; 0 stays 0.
    std::int64_t changeTime(std::int64_t worldTime) const { return worldTime < 1 ? 0 : worldTime + timeZoneHours * 3600; }
    double renewTime(double localTime) const { return localTime - timeZoneHours * 3600; }
    int getTimeZone() const { return timeZoneHours; }

    void initRand();
    /// Returns a random number that is at least `from` and less than `to`.
    int getRand(int from, int to) const;
    bool isGoogle() const { return publishChannel == channels::googlePlay; }

    // Log-in and device
    bool isMainHudCreated = false;
    bool isLoginStarted = false;
    bool isInitFinish = false;
    bool isPushReady = false;
    bool isInBackground = false;
    int backgroundTime = 0;          // world time at which the game went to the background
    bool isInOuterActivity = false;  // a screen of the shell covers the game
    bool isPaying = false;           // a purchase is under way
    bool isPickingPicture = false;
    bool isXmlDownloadStarted = false;
    bool isNewAccount = false;
    bool isReInit = false;
    bool isTranslationOn = false;
    bool isMailTranslationOn = false;
    /// A payment event that arrived while the game was in the background.
    Ref<Dictionary> storedPush;
    int updateType = 0;  // 0: no update, 1: an update is offered, 2: an update is required
    std::string updateDownloadUrl, updateZipUrl, clientVersion, xmlVersionCode, serverVersion;
    std::string language, platform, platformUid, publishChannel, gcmRegisterId, parseRegisterId;
    std::string analyticID = "common";  // the distribution channel's name
    std::string gaid, gaidState, adReferrer, fromCountry, connectMode, gameUid;

    // The player
    PlayerInfo& playerInfo;
    ResourceInfo& resourceInfo;
    std::map<std::string, Ref<GeneralInfo>>& generals;
    /// The ids of all kinds of generals that the player has had since the log-in. The values have no meaning.
    std::map<std::string, int> obtainedGenerals;
    std::map<std::string, ArmyInfo>& armyList;
    std::map<std::string, ArmyInfo>& fortList;
    std::map<std::string, TreatInfo>& treatList;
    std::map<int, QueueInfo>& queueList;
    std::map<int, FunBuildInfo>& buildingList;
    /// Building id → the record of its next level.
    std::map<int, FunBuildInfo>& nextLevelList;
    ScienceInfo& scienceInfo;
    SacrificeInfo& sacrificeInfo;
    FirstPayInfo& firstPayInfo;
    MailCountObj& mailCount;
    ChatShieldInfo& chatShieldInfo;
    std::map<int, TimeStamp> timeWindows;
    int lastAcceptEnergyTime = 0, buyGeneralTimes = 0;
    std::string medal;
    bool isLoginAward = false;
    int energy = 0, maxEnergy = 0, buyEnergyTimesDaily = 0, energyParams[3] = {};
    double nextEnergyRecoverTime = 0;
    int feedMaxCount = 3, feedCount = 0;
    int lordLevelUp = 0;
    int loginCountry = 0, serverChoice = 0;
    int unreadMail[3] = {};
    int singleRndGenFreeNum = 0;
    std::map<std::string, int> scienceValues, physicalBug, testSwitches;

    // The city on the map
    int cityDefValue = 0;
    double cityFireTime = 0, cityInfoTime = 0, lastCityDefTime = 0;
    int relicState = 0, cityFireParam = 0;

    // Bonuses and timed effects
    std::map<int, float> effectValues;
    std::map<int, double> effectStates;
    std::map<int, stateEffect> statusList;
    std::map<int, int> vipEffects, pushedEffects;
    std::map<std::string, Ref<Dictionary>> vipRows;
    int territoryPositive = 0, territoryOnce = 0, territoryNegative = 0;

    // Offers and lists from the server
    int exchangeLoadTime = 0;
    double tomorrowTime = 0;
    std::map<std::string, Ref<GoldExchangeItem>>& exchangeItems;
    std::map<std::string, Ref<MonthCardInfo>>& monthCards;
    std::map<std::string, Ref<TrainInfo>>& trainList;
    std::map<int, ServerInfo>& serverList;
    std::vector<Ref<PushSettingInfo>>& pushSettings;
    std::map<std::string, Ref<Dictionary>> fbShares;
    std::vector<Ref<AllianceRankInfo>>& allianceRankList;
    std::vector<Ref<PlayerRankInfo>>& playerRankList;
    /// Places of the player's alliance and of the player in these two rankings; 0 if not ranked.
    int selfAllianceRank = 0, selfPlayerRank = 0;
    std::string popupType, popupId;

    // Constants that the server sends at log-in
    GeneralConfig& generalConfig;
    TavernConfig& tavernConfig;
    WorldConfig& worldConfig;
    int mailConfig[3] = {};
    int rankingParam = 0;
    std::vector<int> cdTimes, cdCosts;
    float cdCostParams[4] = {};
    std::map<std::string, double> goldByTimeParams;
    std::map<std::string, float> resourceGoldRates;
    std::vector<std::string> resourceGoldSteps, resourceGoldCosts, hornGoldSteps, hornGoldCosts;
    int essenceParams[3] = {};
    int flushAttrFreeTimes = 0, flushAttrGoldTimes = 0, flushAttrTime = 0;
    int recruitedGeneralCount = 0, quickEndBattle = 0;
    int buildingFreeTime = 0;
    int playerMaxParams[4] = {0, 0, 0, 4};
    int shieldBase = 0;
    int allianceCost[10] = {}, allianceScienceParams[12] = {}, resourcesWeight[7] = {}, worldRallyParams[6] = {};
    int goldmineParams[4] = {}, vipParams[2] = {};
    int inviteCost = 0, kingParam = 0, facebookGift = 0, accountParam = 0, worldBossFire = 0, deviceBindTimes = 0;
    int functionOnK2 = 0, functionOn3K7 = 0, funcSwitch = 0;
    bool functionOnK5 = false, showCountryFlag = false, isScoreSwitch = false, isCrossFight = false;
    std::string harvestSkillId, fortSkillId;
    int languageMarks[13] = {};
    int cityStyle = 0, attentionState = 0;
    float battleAnimScale = 1, battleSpeed = 1;

    // State of the server's clock
    int serverTime = 0, localTimeAtSync = 0, timeZoneHours = 0;

private:
    struct Groups;
    explicit GlobalData(Groups* groups);
    Groups* m_groups;
};

}
