#include "Classes/receive/kingdom/KingdomReceives.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/DataManager.h"
#include "Classes/net/NetManager.h"
#include "Classes/receive/ReceiveUtil.h"
#include "Classes/receive/world/LordPushes.h"
#include "DseRegionLst.pb.h"
#include "DseSynUserData.pb.h"

namespace game {

static EnterReply<DseRegionLst> s_kingdoms(&RegionLstReceive::handleResponse);
static EnterReply<DseSynUserData> s_troops(&SysUserDataReceive::handleResponse);

void RegionLstReceive::handleResponse(const DseRegionLst& reply) {
    const auto decode = [](const ExRegion& kingdom, Dictionary* row) {
        fill(row, {{"name", kingdom.regionname()}, {"id", kingdom.regionid()}, {"hot", kingdom.hot()}});
    };
    Dictionary* list = rowOf({{"list", listOf(reply.region(), decode)}});
    WorldController::getInstance()->parseServerList(list);
    ReceiveUtil::tell("serverListBack", list);
}

namespace {
using News = DseSynUserData;

void takeWounded(const News& news) {
    for (const ExArmy& kind : news.army())
        if (kind.hurt() > 0 || kind.cure() > 0)
            ArmyController::getInstance()->refreshTreatDeadNum(rowOf({{"id", kind.id()}, {"dead", kind.hurt()}, {"heal", kind.cure()}}));
}

void takePower(const News& news) {
    PlayerInfo& player = GlobalData::shared()->playerInfo;
    if (!news.has_power() || news.power() == player.getTotalPower()) return;
    player.armyPower = news.armypower();
    ReceiveUtil::tell("msg_collect_soldier_add_power");
}

void takeTraps(const News& news) {
    if (!news.wall_size()) return;
    ArmyController* army = ArmyController::getInstance();
    for (const ExWall& trap : news.wall()) {
        Dictionary* row = Dictionary::create();
        ReceiveUtil::parseFortInfo(trap, row);
        army->refreshFortFreeNum(row);
    }
    army->resetFortPower();
}

void takeDefence(const ExWPUserCity& city) {
    if (city.citylv() > 0) BeenAttackedPush::handleResponse(rowOf({{"cityDefValue", city.citydefvalue()}, {"ft", city.firetime()}}));
}
}

void SysUserDataReceive::handleResponse(const DseSynUserData& news, int index) {
    enum Kind { Answer = 1, Push = 2 };
    const bool isPush = news.type() == Push;
    if (!isPush && news.type() != Answer) return;
    if (isPush && news.userid() != GlobalData::shared()->playerInfo.uid) return;
    // With five amounts or fewer the message tells of something else.
    if (news.res_size() > 5) ReceiveUtil::takeResources(news.res());
    takeWounded(news);
    Dictionary* troops = rowOf({{"soldiers", listOf(news.army(), &ReceiveUtil::parseArmyInfo)}});
    if (isPush) {
        WorldController::getInstance()->onTroopBack(troops);
        takeTraps(news);
        takeDefence(news.userworld().city());
    } else {
        ReceiveUtil::takeGold(news.money());
    }
    takePower(news);
    if (!isPush) NetManager::getInstance()->executeCallbackFunc(index, troops);
}

}
