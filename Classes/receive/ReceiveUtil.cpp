/*
 * Copies fields of server messages into rows under the keys that models and screens look up, and
 * applies some values directly to the player's data. The `parse` methods mostly just fill the row
 * they are given, but those for mail and alliance members also change shared data. `takeGold` and
 * `takeResources` apply amounts, and `tell` and `showErrorMsg` inform the rest of the program and
 * the player. The keys are plain text, so the compiler does not notice if a key here no longer
 * matches its reader.
 */
#include "Classes/receive/ReceiveUtil.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/net/request/paidGold.h"
#include "Classes/receive/city/CityPushes.h"
#include "Classes/receive/fillKnown.h"
#include "ExAllianceData.pb.h"
#include "ExBaseData.pb.h"
#include "ExLiteUser.pb.h"

// Converts messages about the city, players, alliances and offers.

namespace game {

void ReceiveUtil::parseQueue(const ExQueue& queue, Dictionary* row) {
    // The queue's id is stored under two keys, so both must change together.
    fill(row, {{"qid", queue.id()},
               {"uuid", queue.id()},
               {"type", queue.type()},
               {"itemId", queue.itemid()},
               {"pos", queue.bldpos()},
               {"bldType", queue.bldtype()},
               {"startTime", queue.updatestarttm()},
               {"endTime", queue.endtm()},
               {"updateTime", queue.updatetm()},
               {"isHelped", queue.hashelp()}});
}

void ReceiveUtil::parseBuildingInfo(const ExBuilding& building, Dictionary* row) {
    // Here `itemId` is the building's type, not its id; the id is stored as `uuid`.
    fill(row, {{"itemId", building.type()},
               {"uuid", building.id()},
               {"type", building.type()},
               {"pos", building.pos()},
               {"level", building.level()},
               {"opType", building.optype()},
               {"store", building.store()},
               {"updateTime", building.updatetime()},
               {"refreshTime", building.producerestime()},
               {"effectTime", building.effecttime()}});
}

void ReceiveUtil::parseArmyInfo(const ExArmy& army, Dictionary* row) {
    fill(row, {{"id", army.id()}, {"free", army.free()}, {"march", army.march()}, {"level", army.level()}, {"train", army.train()}});
}

void ReceiveUtil::parseWounded(const ExArmy& army, Dictionary* row) {
    // The key "dead" holds the wounded soldiers and "heal" those being cured. The same message
    // type also feeds `parseArmyInfo`, which reads its other counts.
    fill(row, {{"id", army.id()}, {"dead", army.hurt()}, {"heal", army.cure()}});
}

void ReceiveUtil::parseFortInfo(const ExWall& trap, Dictionary* row) {
    // Traps get the same keys as soldiers: "free" for those that are ready and "train" for those
    // being built.
    fill(row, {{"id", trap.id()}, {"free", trap.count()}, {"train", trap.build()}});
}

void ReceiveUtil::parseResourceInfo(const Amounts& amounts, Dictionary* row) {
    // All five amounts or none: a shorter list leaves the row untouched, which `takeResources`
    // relies on. The order is fixed, with silver before steel.
    if (amounts.size() < 5) return;
    fill(row, {{"wood", amounts[0]}, {"food", amounts[1]}, {"iron", amounts[2]}, {"silver", amounts[3]}, {"steel", amounts[4]}});
}

void ReceiveUtil::parseMailUnReadCount(const Numbers& counts, bool notify) {
    if (counts.size() < 3) return;
    // Needs room for three counts in `unreadMail`. Further entries of the message are ignored.
    std::copy_n(counts.begin(), 3, data()->unreadMail);
    // Comes after the copy, so that observers read the new counts.
    if (notify) tell("mailListChange");
}

void ReceiveUtil::parsePlayerInfo(const ExLiteUser& user, Dictionary* row) {
    fill(row, {{"uid", user.userid()},
               {"name", user.nickname()},
               {"pic", CCCommonUtils::getPicByIndex(user.pic())},
               {"level", user.level()},
               {"power", user.power()},
               {"lastUpdateTime", user.lastlogontm()},
               {"regCountry", user.lang()},
               {"rank", user.alliancerank()},
               {"online", user.online()}});
    // Position and city level are written only if the message has them. Otherwise the key is
    // missing, instead of holding a default that looks like a real value.
    if (user.has_pos()) fill(row, {{"pointId", user.pos()}});
    if (user.has_citylv()) fill(row, {{"mainCityLv", user.citylv()}});
}

void ReceiveUtil::parseAllianceMemberInfo(const ExLiteUser& user, Dictionary* row) {
    // Unlike `parsePlayerInfo`, this writes position and city level even if the message lacks
    // them; the row then holds protobuf's default values.
    fill(row, {{"rank", user.alliancerank()},
               {"name", user.nickname()},
               {"pic", CCCommonUtils::getPicByIndex(user.pic())},
               {"power", user.power()},
               {"uid", user.userid()},
               {"online", user.online()},
               {"mainCityLv", user.citylv()},
               {"offLineTime", user.lastlogontm()},
               {"pointId", user.pos()}});
    // If the member is the player, the rank is also stored in the player's own alliance data. The
    // check for an empty id prevents a match before the player's id is known, and
    // `has_alliancerank` keeps a missing rank from replacing the stored one.
    PlayerInfo& self = data()->playerInfo;
    // Compare the id, not the name: an alliance search may list a player of the same name.
    if (!self.uid.empty() && user.userid() == self.uid && user.has_alliancerank()) self.allianceInfo->rank = user.alliancerank();
}

void ReceiveUtil::parseAllianceInfo(const ExAlliance& alliance, Dictionary* row) {
    const ExAllianceBase& base = alliance.base();
    fill(row, {{"uid", alliance.id()}});
    // Each field comes with its presence flag, because protobuf returns a default for a missing
    // field, which could not be told from a value that was sent.
    fillKnown(row, {{base.has_recruit(), {"recruit", base.recruit()}},
                    {base.has_name(), {"alliancename", base.name()}},
                    {base.has_abbrname(), {"abbr", base.abbrname()}},
                    {base.has_language(), {"language", CCCommonUtils::getLangeuageByMark(base.language())}},
                    {base.has_icon(), {"icon", CCCommonUtils::getPicByIndex(base.icon(), true)}},
                    {base.has_intro(), {"intro", base.intro()}},
                    {base.has_announce(), {"announce", base.announce()}},
                    {alliance.has_power(), {"fightpower", alliance.power()}},
                    {alliance.has_uesrcnt(), {"curMember", alliance.uesrcnt()}},
                    {alliance.has_maxusercnt(), {"maxMember", alliance.maxusercnt()}},
                    {alliance.has_leadername(), {"learderName", alliance.leadername()}},
                    {alliance.has_leaderid(), {"learderUid", alliance.leaderid()}},
                    {alliance.has_helpcount(), {"helpcount", alliance.helpcount()}},
                    {alliance.has_militarynum(), {"militaryNum", alliance.militarynum()}},
                    {alliance.has_abbrrenamecnt(), {"abbrRename", alliance.abbrrenamecnt()}}});
    // The index is the rank minus 1. At most five names are read and empty ones skipped: {"A", "",
    // "C"} sets "rankone" and "rankthree" and leaves "ranktwo" alone.
    static const char* const ranks[] = {"rankone", "ranktwo", "rankthree", "rankfour", "rankfive"};
    for (int i = 0; i < std::min(5, base.rankname_size()); ++i)
        if (!base.rankname(i).empty()) fill(row, {{ranks[i], base.rankname(i)}});
}

void ReceiveUtil::parsePayData(const ExPay& offer, Dictionary* row) {
    // Some values are stored twice in different forms: the gold as formatted text and as a plain
    // number, the name as translated text and as the id of that text. "gift" and "item" hold the
    // same value. The message has no end time for the offer itself, so "end" is worked out from
    // start and duration.
    fill(row, {{"id", offer.id()},
               {"type", offer.type()},
               {"gold_doller", CC_CMDITOA(offer.gold())},
               {"name_doller", CC_CMDITOA(offer.gold_ext())},
               {"gold_doller_num", offer.gold()},
               {"limitType", offer.limit()},
               {"showCondition", offer.condition()},
               {"start", offer.start()},
               {"end", plus(offer.start(), offer.duration())},
               {"time", offer.duration()},
               {"gift", offer.item()},
               {"item", offer.item()},
               {"percent", offer.percent()},
               {"beforePayId", offer.before()},
               {"popup_image", offer.popup_image()},
               {"name", lang(std::to_string(offer.name()))},
               {"nameId", offer.name()},
               {"popup", offer.popup()},
               {"product_id", offer.marketname()},
               {"canbuycode", offer.canbuycode()},
               {"monthcardend", offer.endtime()},
               {"lasBuyTime", offer.lasbuytime()},
               {"dollarLast", offer.dollarlast()},
               {"dollarTotal", offer.dollartotal()},
               {"ori_dollar", offer.ori_dollar()},
               {"pay_dollar", offer.pay_dollar()},
               {"ori_rmb", offer.ori_rmb()},
               {"pay_rmb", offer.pay_rmb()}});
    if (offer.has_cnttotal()) fill(row, {{"cntTotal", offer.cnttotal()}});
    // The presence of this key is the sign, so it is left out rather than set to "0". A total of 0
    // writes only "cntTotal", a total of 1 writes both.
    if (offer.cnttotal() >= 1) fill(row, {{"bought", "bought"}});
}

bool ReceiveUtil::tellsGold(const Amounts& money, int index) {
    // Called before the condition, because && and || would skip the call if the list is empty or
    // the first amount is not 0.
    const bool hasPaid = request::hasPaidGold(index);
    // A leading 0 counts as a real balance only if the request paid gold, since the player may
    // then have spent the last of it. So {250} gives true, {0} gives true only after paying, and
    // an empty list gives false.
    return !money.empty() && (money[0] || hasPaid);
}

void ReceiveUtil::takeGold(const Amounts& money) {
    // Only an empty list is turned away. This does not ask `tellsGold`, so {0} sets the player's
    // gold to 0; a caller that cannot be sure of a 0 must ask first.
    if (money.empty()) return;
    data()->playerInfo.gold = wholeNumber(static_cast<double>(money[0]));
    tell("city_resources_update");
}

void ReceiveUtil::takeResources(const Amounts& amounts) {
    Dictionary* resources = Dictionary::create();
    parseResourceInfo(amounts, resources);
    // The dictionary is still empty if there were fewer than five amounts. Nothing is passed on
    // then, and the player's resources stay as they are.
    if (resources->count()) ResourcesPush::handleResponse(resources);
}

void ReceiveUtil::tell(const std::string& notification, Object* object) { post(notification, object); }

void ReceiveUtil::showErrorMsg(const std::string&, int, int code) {
    // The error code is also the id of its text. If there is no text for code 1234, the player
    // sees the general message followed by "code=1234".
    const std::string text = lang(std::to_string(code));
    CCCommonUtils::flyText(text.empty() ? lang(texts::somethingWentWrong) + "code=" + std::to_string(code) : text);
}

}
