/*
 * Builds a nested dictionary from the server's protobuf message. `makeDictionary` starts with the
 * single values and then adds one section after another; most helpers above it return one section,
 * while `fillArmy` writes three lists straight into the result. Some sections depend on the
 * message: "alliance", "headpic" and "exchange" are left out if there is nothing to put in them,
 * so a reader must expect them to be absent. The steps of the log-in then read the dictionary and
 * never see the message itself.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/receive/ReceiveUtil.h"
#include "Classes/receive/account/InitDataParse.h"
#include "Classes/receive/events/ActivityReceives.h"
#include "Classes/receive/quests/TaskReceive.h"
#include "DseInit.pb.h"
#include "engine/run/Calendar.h"

// Converts the server's message with the initial state to one dictionary, with the keys that the log-in steps read.

namespace game {

namespace {
// Returns the player's own data. The gold is the first entry of the `money` list, or 0 if that
// list is empty. "picType" keeps the number of the portrait, and "pic" is what `getPicByIndex`
// finds for the same number.
Dictionary* userOf(const DseInit& state) {
    return rowOf({{"name", state.name()},
                  {"nickName", state.username()},
                  {"pic", CCCommonUtils::getPicByIndex(state.pic())},
                  {"picType", state.pic()},
                  {"level", state.level()},
                  {"exp", state.exp()},
                  {"maxExp", state.expmax()},
                  {"allianceId", state.allianceid()},
                  {"gold", state.money_size() ? state.money(0) : 0},
                  {"inviCode", state.invicode()},
                  {"chNameCount", state.chnamecount()},
                  {"payTotal", state.paytotal()},
                  {"serverId", state.region()},
                  {"officer", state.lord().officeid()},
                  {"openedPos", numbersOf(state.openedpos())},
                  {"uid", state.userid()},
                  {"isfirstJoin", state.alliance().isfirstjoin()}});
}

// Returns the player's city on the world map together with the stamina, the enemies and the
// marches. `initWorld` later takes the city's defence and fire time from here.
Dictionary* worldOf(const DseInit& state) {
    const ExWorldPoint& city = state.userworld();
    return rowOf({{"point", city.gridid()},
                  {"cityDefValue", city.city().citydefvalue()},
                  {"stamina", state.energy().energy()},
                  {"gridType", city.pttype()},
                  {"lastStaminaTime", state.energy().lastenergytime()},
                  {"lastCityDefTime", city.city().lastcitydeftime()},
                  {"ft", city.city().firetime()},
                  {"enemy", listOf(state.tower(), &ReceiveUtil::parseEnemyInfo)},
                  {"m", listOf(state.march(), &ReceiveUtil::parseMarchInfo)}});
}

/// Returns the player's bonuses from research: the id of each effect and the sum of its bonuses.
Dictionary* effectsOf(const DseInit& state) {
    // A missing id starts at 0 in the map, so the bonuses of several sciences with the same effect
    // add up: bonuses of 5 and 3 for one effect leave 8.
    std::map<std::string, int> sums;
    for (const ExScience& science : state.science()) {
        const Dictionary* row = rowOfLevel(science.id(), science.level());
        std::vector<std::string> ids, values;
        CCCommonUtils::splitString(row->stringForKey("para1"), "|", ids);
        CCCommonUtils::splitString(row->stringForKey("para2"), "|", values);
        // The loop below reads `values[0]`, so a science without a value must be skipped here.
        if (values.empty()) continue;
        // Each id in "para1" gets the first value of "para2". With "101|102" and "5", both effects
        // 101 and 102 grow by 5. An id that is not a positive number is ignored.
        for (const std::string& id : ids)
            if (text::toInt(id) > 0) sums[id] = plus(sums[id], text::toInt(values[0]));
    }
    Dictionary* effects = Dictionary::create();
    for (const auto& [id, sum] : sums) fill(effects, {{id, sum}});
    return effects;
}

// Returns the server's constants as one row per set, stored under the key of the set.
Dictionary* constantsOf(const DseInit& state) {
    Dictionary* sets = Dictionary::create();
    for (const ExGameConstantSet& set : state.datacfg())
        sets->setObject(rowOf({{"k1", set.k1()},
                               {"k2", set.k2()},
                               {"k3", set.k3()},
                               {"k4", set.k4()},
                               {"k5", set.k5()},
                               {"k6", set.k6()},
                               {"k7", set.k7()},
                               {"k8", set.k8()},
                               {"k9", set.k9()},
                               {"k10", set.k10()},
                               {"k11", set.k11()},
                               {"k12", set.k12()}}),
                        set.key());
    // The speed comes from the energy part of the message, not from `datacfg`. It is stored as a
    // plain text instead of a row with "k1" to "k12": a speed of 30 gives "1;30".
    fill(sets, {{"monster_interval", "1;" + std::to_string(state.energy().speed())}});
    return sets;
}

/// Adds three lists to `result`: the soldiers as "army", the wounded as "hospital", and the traps as "fort".
void fillArmy(const DseInit& state, Dictionary* result) {
    Array *army = Array::create(), *hospital = Array::create();
    for (const ExArmy& kind : state.army()) {
        // Id 0 is what protobuf returns for a field that was not set, so such an entry names no
        // kind of soldier and gets no row.
        if (!kind.id()) continue;
        Dictionary* row = Dictionary::create();
        ReceiveUtil::parseArmyInfo(kind, row);
        army->addObject(row);
        // A kind can be in both lists. With `hurt` = 5 and `cure` = 0 it gets a hospital row with
        // "dead" 5 and "heal" 0; with both at 0 it gets none, and `initTreat` then creates no
        // record for it.
        if (kind.hurt() > 0 || kind.cure() > 0)
            hospital->addObject(rowOf({{"id", kind.id()}, {"dead", kind.hurt()}, {"heal", kind.cure()}}));
    }
    // The traps use the keys "free" and "train" because `takeKinds` hands soldiers and traps to
    // the same `setArmyInfo`.
    Array* traps = Array::create();
    for (const ExWall& trap : state.wall())
        if (trap.id())
            traps->addObject(rowOf({{"id", trap.id()}, {"level", trap.level()}, {"free", trap.count()}, {"train", trap.build()}}));
    fill(result, {{"army", army}, {"hospital", hospital}, {"fort", traps}});
}

/// Returns the list of generals. It contains only the lord. All values except the talents are constant.
Array* generalsOf(const DseInit& state) {
    Dictionary* talents = Dictionary::create();
    for (const ExTalent& talent : state.talent()) fill(talents, {{std::to_string(talent.id()), talent.level()}});
    Array *ability = Array::create(), *generals = Array::create();
    // "ability" is a list, so the talents are wrapped in one. Its single entry maps the id of each
    // talent to its level: talent 7 at level 3 becomes "7" with the value 3.
    ability->addObject(talents);
    generals->addObject(rowOf({{"generalId", 12345},
                               {"level", 100},
                               {"att", 100},
                               {"defence", 100},
                               {"exp", 100},
                               {"maxExp", 200},
                               {"status", 100},
                               {"uuid", 100},
                               {"maxForces", 100},
                               {"pos", 0},
                               {"hp", 100},
                               {"num", 100},
                               {"rank", 100},
                               {"ability", ability}}));
    return generals;
}

// Returns the event with its goals. It counts as open only if the message has exactly seven goals;
// with 0 or 6, for example, the result contains just "open" = 0. The check also guarantees that
// the first goal, which supplies the end time, exists.
Dictionary* threeDaysOf(const DseInit& state) {
    constexpr int goals = 7;
    if (state.threedays_size() != goals) return rowOf({{"open", 0}});
    return rowOf(
        {{"open", 1}, {"endtime", state.threedays(0).endtm()}, {"quest", listOf(state.threedays(), &ActivityThreeDaysReceive::parseGoal)}});
}

/// Returns the step at which the tutorial continues; "" if there is none.
std::string guideStepOf(const DseInit& state) {
    constexpr int lastStep = 3079999;
    const std::string step = std::to_string(state.guidestep());
    // The order of the checks matters: the table is searched only for a step that is neither 0 nor
    // the last one. A step whose row names no next step ends the tutorial too.
    const bool goesOn = state.guidestep() && state.guidestep() != lastStep && !CCCommonUtils::getPropById(step, "next").empty();
    return goesOn ? step : "";
}
}

/// Returns the server's time, or the device's time if the server's is out of range.
static int serverTimeOf(const DseInit& state) {
    // The limit leaves room for a year below `INT_MAX`, so that later code can add up to 365 days
    // to the time without an overflow. The largest time accepted is 2147483647 - 31536000 =
    // 2115947647.
    constexpr int year = 365 * secondsPerDay;
    return state.srvtime() >= 0 && state.srvtime() <= INT_MAX - year ? int(state.srvtime()) : int(clock::seconds());
}

Dictionary* InitDataParse::makeDictionary(const DseInit& state) {
    // "db_timezone_offset" holds the full time in seconds here, not an offset. `initTime` passes
    // it to `setWorldTime` together with the 0 from "db_utc_timestamp", so the two values must be
    // changed together.
    Dictionary* result = rowOf({{"db_timezone_offset", serverTimeOf(state)},
                                {"db_utc_timestamp", 0},
                                {"mail_translation", 0},
                                {"translation", 0},
                                {"gaid", ""},
                                {"tomorrow", calendar::nextMidnight(serverTimeOf(state))},
                                {"serverStoptime", 0},
                                {"guideStep", guideStepOf(state)},
                                {"user", userOf(state)},
                                {"playerInfo", rowOf({{"playerPower", state.playerpower()},
                                                      {"armyPower", state.armypower()},
                                                      {"buildingPower", state.buildingpower()},
                                                      {"sciencePower", state.sciencepower()},
                                                      {"fortPower", state.fortpower()}})},
                                {"vip", rowOf({{"score", state.vip().score()}, {"vipEndTime", state.vip().vipendtime()}})}});
    // An id of 0 means that the player has no alliance. The key is then left out altogether
    // instead of holding an empty alliance.
    if (state.alliance().aln().id()) {
        Dictionary* alliance = Dictionary::create();
        ReceiveUtil::parseAllianceInfo(state.alliance().aln(), alliance);
        // The rank belongs to the player's membership and is stored next to `aln` in the message,
        // not inside it, so `parseAllianceInfo` cannot supply it.
        fill(alliance, {{"rank", state.alliance().rank()}});
        fill(result, {{"alliance", alliance}});
    }
    Dictionary* resources = Dictionary::create();
    ReceiveUtil::parseResourceInfo(state.res(), resources);
    fill(result, {{"resource", resources}, {"building", listOf(state.building(), &ReceiveUtil::parseBuildingInfo)}});
    fillArmy(state, result);
    fill(result,
         {{"lord", rowOf({{"levelUp", state.levelup()}, {"pveLevel", state.lord().pvelevel()}})},
          {"effect", effectsOf(state)},
          {"world", worldOf(state)},
          {"status", listOf(state.state(),
                            [](const ExState& effect, Dictionary* row) {
                                // Mind the names: the message's `id` is the number of the effect,
                                // and its `type` becomes "stateId".
                                fill(row, {{"effNum", effect.id()},
                                           {"effVal", effect.val()},
                                           {"stateId", effect.type()},
                                           {"startTime", effect.starttime()},
                                           {"endTime", effect.endtime()}});
                            })},
          {"pray", rowOf({{"prayCount", 8}, {"prayCountFree", state.freepraycnt()}, {"freeFromItem", 0}, {"prayCountMax", 200}})},
          {"dataConfig", constantsOf(state)},
          {"mine", rowOf({{"mineTime", 0}, {"call", 0}, {"miner", 0}, {"level", 0}, {"exp", 0}, {"xml_exp", 0}, {"xml_miner", 0}})},
          {"queue", listOf(state.queue(),
                           [](const ExQueue& queue, Dictionary* row) {
                               // The item gets a dictionary of its own within the row, so readers
                               // find "itemId" under "itemObj" and not in the row itself.
                               ReceiveUtil::parseQueue(queue, row);
                               fill(row, {{"itemObj", rowOf({{"itemId", queue.itemid()}})}});
                           })},
          {"finishedQueue", Array::create()},
          {"userGenerals", generalsOf(state)},
          {"userBanList",
           listOf(state.banuserlist(),
                  [](const ExLiteUser& user, Dictionary* row) {
                      fill(row, {{"uid", user.userid()}, {"name", user.nickname()}, {"pic", CCCommonUtils::getPicByIndex(user.pic())}});
                  })},
          {"task", listOf(state.tasks(), &TaskReceive::makeExTaskInfoDic)},
          {"pushSetting", listOf(state.pushsetting(),
                                 [](const ExSetting& setting, Dictionary* row) {
                                     fill(row, {{"type", setting.id()}, {"status", setting.val()}, {"audio", 0}});
                                 })},
          {"popupinfo", rowOf({{"type", state.popup().type()}, {"id", state.popup().id()}})},
          {"threeday", threeDaysOf(state)}});
    if (state.headpiclst_size()) fill(result, {{"headpic", numbersOf(state.headpiclst())}});
    // `initExchange` replaces the known offers only if this key exists. If the message has no
    // offers, leaving the key out keeps the old ones instead of clearing the shop.
    if (state.pay_size()) fill(result, {{"exchange", listOf(state.pay(), &ReceiveUtil::parsePayData)}});
    return result;
}

}
