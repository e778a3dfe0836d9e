/*
 * Owns the single GlobalData object and keeps its clock and random numbers. The larger groups of
 * data live in one Groups block on the heap, and the public references of GlobalData are bound to
 * the members of that block, so its headers are needed here but not in GlobalData.h. shared()
 * builds the object on first use, and purgeData() gives it up, after which the next shared()
 * starts again with default values.
 */
#include "Classes/model/GlobalData.h"

#include <cstdlib>

#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/account/PlayerListInfo.h"
#include "Classes/model/account/PushSettingInfo.h"
#include "Classes/model/account/ServerInfo.h"
#include "Classes/model/alliance/AllianceRankInfo.h"
#include "Classes/model/chat/ChatShieldInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/city/QueueInfo.h"
#include "Classes/model/city/SacrificeInfo.h"
#include "Classes/model/lord/GeneralInfo.h"
#include "Classes/model/lord/ScienceInfo.h"
#include "Classes/model/lord/TavernInfo.h"
#include "Classes/model/lord/TrainInfo.h"
#include "Classes/model/mail/MailCountObj.h"
#include "Classes/model/store/FirstPayInfo.h"
#include "Classes/model/store/GoldExchangeItem.h"
#include "Classes/model/store/MonthCardInfo.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/model/troops/TreatInfo.h"
#include "engine/run/Calendar.h"

namespace game {

/// Holds the groups of data, so that GlobalData.h need not include their headers.
struct GlobalData::Groups {
    PlayerInfo player;
    ResourceInfo resources;
    std::map<std::string, Ref<GeneralInfo>> generals;
    std::map<std::string, ArmyInfo> armies, forts;
    std::map<std::string, TreatInfo> wounded;
    std::map<int, QueueInfo> queues;
    std::map<int, FunBuildInfo> buildings, nextLevels;
    ScienceInfo science;
    SacrificeInfo sacrifice;
    FirstPayInfo firstPay;
    MailCountObj mailCount;
    ChatShieldInfo chatShield;
    std::map<std::string, Ref<GoldExchangeItem>> exchangeItems;
    std::map<std::string, Ref<MonthCardInfo>> monthCards;
    std::map<std::string, Ref<TrainInfo>> trainList;
    std::map<int, ServerInfo> servers;
    std::vector<Ref<PushSettingInfo>> pushSettings;
    std::vector<Ref<AllianceRankInfo>> allianceRanks;
    std::vector<Ref<PlayerRankInfo>> playerRanks;
    GeneralConfig generalConfig;
    TavernConfig tavernConfig;
    WorldConfig worldConfig;
};

namespace {
GlobalData* s_instance = nullptr;
}

// Holds the reference that purgeData() releases. Pointers and references taken from the instance
// must not be kept across a purge.
GlobalData* GlobalData::shared() {
    if (!s_instance) {
        s_instance = new GlobalData(new Groups);
        s_instance->initRand();
    }
    return s_instance;
}

void GlobalData::purgeData() {
    if (s_instance) s_instance->release();
    s_instance = nullptr;
}

// The initialisers read the parameter and not m_groups, because m_groups is declared last and is
// therefore set last. References cannot be bound again, so the block stays the same for the life
// of the object.
GlobalData::GlobalData(Groups* groups)
    : playerInfo(groups->player),
      resourceInfo(groups->resources),
      generals(groups->generals),
      armyList(groups->armies),
      fortList(groups->forts),
      treatList(groups->wounded),
      queueList(groups->queues),
      buildingList(groups->buildings),
      nextLevelList(groups->nextLevels),
      scienceInfo(groups->science),
      sacrificeInfo(groups->sacrifice),
      firstPayInfo(groups->firstPay),
      mailCount(groups->mailCount),
      chatShieldInfo(groups->chatShield),
      exchangeItems(groups->exchangeItems),
      monthCards(groups->monthCards),
      trainList(groups->trainList),
      serverList(groups->servers),
      pushSettings(groups->pushSettings),
      allianceRankList(groups->allianceRanks),
      playerRankList(groups->playerRanks),
      generalConfig(groups->generalConfig),
      tavernConfig(groups->tavernConfig),
      worldConfig(groups->worldConfig),
      m_groups(groups) {}

// Must stand in this file, where Groups is a complete type.
GlobalData::~GlobalData() { delete m_groups; }

// Stores the server's time and the device's time as a pair that getWorldTime() relies on, so both
// must be set together. The second argument is ignored.
void GlobalData::setWorldTime(int time, int) {
    serverTime = time;
    localTimeAtSync = static_cast<int>(clock::seconds());
    // The integer division drops part hours: an offset of 19800 seconds becomes 5.
    timeZoneHours = static_cast<int>(calendar::local(clock::seconds()).tm_gmtoff / 3600);
}

// Adds the device seconds since the last setWorldTime(). With a server time of 1000 stored at
// device time 5000, the result at device time 5030 is 1030.
int GlobalData::getWorldTime() const { return serverTime + static_cast<int>(clock::seconds() - localTimeAtSync); }

void GlobalData::initRand() { srand48(clock::seconds() + 11); }

// getRand(3, 6) returns 3, 4 or 5. An empty or reversed range returns `from`, which also avoids a
// division by zero.
int GlobalData::getRand(int from, int to) const { return to > from ? from + static_cast<int>(lrand48() % (to - from)) : from; }

}
