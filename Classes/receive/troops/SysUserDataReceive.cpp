/*
 * Sorts messages about the player's state by type and applies them to the client's data. An answer
 * ends in the callback of its request, while a push ends in the handlers for soldiers and for the
 * city. Both ways fill one `result` dictionary through `takeArmy` and correct the army power
 * through `takeArmyPower`. Each compares the total power around these calls, so their order
 * decides whether the power message is posted.
 */
#include "Classes/receive/troops/SysUserDataReceive.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/city/wallDefence.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/net/DataManager.h"
#include "Classes/net/NetManager.h"
#include "Classes/receive/ReceiveUtil.h"
#include "Classes/receive/troops/ArmyPushes.h"
#include "Classes/receive/world/OwnCityPushes.h"
#include "DseSynUserData.pb.h"

namespace game {

namespace {
enum Kind { Answer = 1, Push = 2 };

const ReplyEntry<DseSynUserData> s_entry(&SysUserDataReceive::handleResponse);

/// Returns whether the message contains the player's resources. Only then does its field `res` have more than five entries.
bool hasResources(const DseSynUserData& news) { return news.res_size() > 5; }

bool tellsPower(const DseSynUserData& news) { return news.has_power() && news.has_armypower(); }
bool isPowerOff(const DseSynUserData& news) { return tellsPower(news) && news.power() != data()->playerInfo.getTotalPower(); }

// Stores the server's army power only if the totals differ, but calls `forgetAdvances` even if
// they agree. A message that lacks either number changes nothing.
void takeArmyPower(const DseSynUserData& news) {
    if (isPowerOff(news)) data()->playerInfo.armyPower = news.armypower();
    if (tellsPower(news)) armies()->forgetAdvances(data()->armyList);
}

// Lists every kind under "soldiers", but only kinds with `hurt` or `cure` above 0 under
// "hospital". With hurt/cure of 0/0, 5/0 and 0/2, "soldiers" gets three rows and "hospital" the
// last two.
void takeArmy(const DseSynUserData& news, Dictionary* result) {
    fill(result, {{"soldiers", listOf(news.army(), &ReceiveUtil::parseArmyInfo)}});
    std::vector<ExArmy> wounded;
    for (const ExArmy& kind : news.army())
        if (kind.hurt() > 0 || kind.cure() > 0) wounded.push_back(kind);
    // Without wounded, `result` gets no "hospital" key and the hospital's handler does not run.
    if (wounded.empty()) return;
    fill(result, {{"hospital", listOf(wounded, &ReceiveUtil::parseWounded)}});
    HospitalReceivePush::handleResponse(result);
}
}

void SysUserDataReceive::handleResponse(const DseSynUserData& news, int index) {
    if (news.type() == Answer) handleNomalResponse(news, index);
    if (news.type() == Push) handlePushResponse(news, index);
}

void SysUserDataReceive::handleNomalResponse(const DseSynUserData& news, int index) {
    Dictionary* result = Dictionary::create();
    if (ReceiveUtil::tellsGold(news.money(), index)) {
        fill(result, {{"gold", news.money(0)}});
        ReceiveUtil::takeGold(news.money());
    }
    if (hasResources(news)) ReceiveUtil::takeResources(news.res());
    // Ask before `takeArmyPower`: once the server's army power is stored, the totals may agree and
    // the difference would go unnoticed.
    const bool wasPowerOff = isPowerOff(news);
    takeArmyPower(news);
    if (wasPowerOff) post("msg_collect_soldier_add_power");
    takeArmy(news, result);
    // Run the callback last, so that it finds gold, resources and power already updated.
    NetManager::getInstance()->executeCallbackFunc(index, result);
}

void SysUserDataReceive::handlePushResponse(const DseSynUserData& news, int) {
    // Ignore a push about another player, because everything below writes to this player's data.
    if (news.userid() != data()->playerInfo.uid) return;
    const double powerBefore = data()->playerInfo.getTotalPower();
    Dictionary* result = Dictionary::create();
    if (hasResources(news)) ReceiveUtil::takeResources(news.res());
    if (news.army_size()) {
        takeArmy(news, result);
        takeArmyPower(news);
    }
    if (news.wall_size()) fill(result, {{"fort", listOf(news.wall(), &ReceiveUtil::parseFortInfo)}});
    ArmyInfoPush::handleResponse(result);
    // A level of 0 means that the push has no city data.
    if (const ExWPUserCity& city = news.userworld().city(); city.citylv() > 0) {
        // Fill a missing value with the client's own, because `BeenAttackedPush` ignores a row
        // that lacks either key.
        fill(result, {{"cityDefValue", city.has_citydefvalue() ? city.citydefvalue() : presentWallDefence()},
                      {"ft", city.has_firetime() ? city.firetime() : data()->cityFireTime}});
        BeenAttackedPush::handleResponse(result);
    }
    // The first test also covers a push without soldiers, for which `takeArmyPower` has not run.
    // The second finds a change made by this push: if the total went from 5000 to the server's
    // 5200, only the second is true.
    if (isPowerOff(news) || data()->playerInfo.getTotalPower() != powerBefore) post("msg_collect_soldier_add_power");
}

}
