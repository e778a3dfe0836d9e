/*
 * Turns the battle and scouting parts of a protobuf mail into the nested dictionaries and arrays
 * that the mail pages read by text key. Each public function takes the whole mail, picks its own
 * submessage and adds keys to the row it is given. The helpers above them either build a fresh
 * dictionary or list, or add to a row that is passed in. In a scouting report the watchtower level
 * is first turned into codes, and these decide which parts of the report are filled.
 */
#include "Classes/receive/mail/MailReports.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/nameWithAlliance.h"
#include "Classes/Ext/values.h"
#include "Classes/model/city/cityTypes.h"
#include "ExMailData.pb.h"

namespace game::mailReports {

namespace {
using Players = google::protobuf::RepeatedPtrField<ExFightUser>;

std::string portrait(const ExLiteUser& user) { return CCCommonUtils::getPicByIndex(user.pic()); }

// Battle reports

void fillTroop(const ExFightArmy& kind, Dictionary* row) {
    // Used through listOf for the leader's army, the helpers' armies and the defender's traps, so
    // a key changed here changes in all three lists.
    fill(row, {{"armId", kind.armyid()},
               {"kill", kind.killcnt()},
               {"dead", kind.deadcnt()},
               {"hurt", kind.woundedcnt()},
               {"num", kind.leftcnt()}});
}

// The number of units left is stored twice, as "num", the key that fillTroop uses too, and as
// "leftcnt". Each call builds a new dictionary, so fillBattle can add to the defenders' totals
// without touching the attackers'.
Dictionary* totalsOf(const ExFightResult4User& side) {
    return rowOf({{"kill", side.killcnt()},
                  {"dead", side.deadcnt()},
                  {"hurt", side.woundedcnt()},
                  {"num", side.leftcnt()},
                  {"trapcost", side.trapcost()},
                  {"powerlost", side.powerlost()},
                  {"leftcnt", side.leftcnt()}});
}

/// Returns the resources that the attackers have looted. The pages expect them in the reverse order of their types.
Array* lootOf(const ExFightResult4User& attackers) {
    Array* loot = Array::create();
    // The loop reads the indexes 2, 1 and 0, so a shorter list must not reach it. The result is
    // then an empty list, not null and not a partial one.
    if (attackers.res_size() < 3) return loot;
    // Amounts of 10, 20 and 30 become the rows 30 with type 2, 20 with type 1 and 10 with type 0.
    for (int type = 2; type >= 0; --type) loot->addObject(rowOf({{"value", attackers.res(type)}, {"type", type}}));
    return loot;
}

Array* effectsOf(const ExFightUser& player) {
    Array* effects = Array::create();
    // Each effect becomes a dictionary with a single entry whose key is the effect's id: effect 7
    // with value 50 gives "7" = 50. A reader must therefore look at the keys to learn which
    // effects there are.
    for (const ExFightEff& effect : player.addprop())
        effects->addObject(rowOf({{std::to_string(effect.effid()), static_cast<std::int64_t>(effect.value())}}));
    return effects;
}

// The side is a prefix for the keys: "atk" gives "atkUser", "atkAlliance" and "atkReport". All
// three are written even if the alliance message is unset; its fields then have their protobuf
// defaults.
void fillLeader(const std::string& side, const ExFightUser& leader, const ExAllianceLite& alliance, Dictionary* row) {
    fill(row, {{side + "User", rowOf({{"pic", portrait(leader.user())},
                                      {"name", leader.user().nickname()},
                                      {"userLevel", leader.user().level()},
                                      {"uid", leader.user().userid()},
                                      {"alliance", alliance.name()},
                                      {"allianceAbbrName", alliance.abbrname()},
                                      {"pointId", leader.pos()}})},
               {side + "Alliance", rowOf({{"allianceName", alliance.name()},
                                          {"allianceAbbrName", alliance.abbrname()},
                                          {"allianceIcon", CCCommonUtils::getPicByIndex(alliance.icon(), true)}})},
               {side + "Report", listOf(leader.army(), &fillTroop)}});
}

/// Adds one side of a battle. The first player is the leader, the others are helpers.
void fillSide(const std::string& side, const Players& players, const ExAllianceLite& alliance, Dictionary* row) {
    // Without players the leader's keys stay absent, while the two helper lists below are still
    // written, empty.
    if (!players.empty()) fillLeader(side, players[0], alliance, row);
    Array *helpers = Array::create(), *reports = Array::create();
    // Starts at 1 because player 0 is the leader. Both lists grow together, so an entry in one
    // belongs to the entry at the same index in the other: three players give two entries in each.
    for (int i = 1; i < players.size(); ++i) {
        const ExLiteUser& user = players[i].user();
        helpers->addObject(String::create(user.userid()));
        reports->addObject(rowOf({{"name", user.nickname()},
                                  {"userLevel", user.level()},
                                  {"pic", portrait(user)},
                                  {"pointId", players[i].pos()},
                                  {"armyInfo", listOf(players[i].army(), &fillTroop)}}));
    }
    fill(row, {{side + "Helper", helpers}, {side + "HelpReport", reports}});
}

void fillWalls(const ExFightUser& defender, Dictionary* row) {
    const ExFightArmy& turret = defender.turret();
    // The turret is a single message, but it is wrapped in a list with one row, which has no unit
    // id.
    Array* turrets = Array::create();
    turrets->addObject(rowOf({{"kill", turret.killcnt()}, {"dead", turret.deadcnt()}, {"num", turret.leftcnt()}}));
    fill(row, {{"defFortLost", listOf(defender.trap(), &fillTroop)}, {"defTowerKill", turrets}});
}

// The list has one empty dictionary, so a reader that takes the first general finds an entry
// without any facts.
Array* oneUnknownGeneral() {
    Array* generals = Array::create();
    generals->addObject(Dictionary::create());
    return generals;
}

// Scouting reports

enum TileType { City = 1, Throne = 8 };

/// The facts that a watchtower of this level reveals about a scouted target, as a list of codes.
class Sight {
public:
    // There is one record for each watchtower level, and its id is the base number plus the level:
    // level 5 reads the record FUN_BUILD_WATCHTOWER + 5.
    explicit Sight(int watchtowerLevel)
        : m_codes(CCCommonUtils::getPropById(std::to_string(FUN_BUILD_WATCHTOWER + watchtowerLevel), "para2")) {}
    /// Returns whether the codes contain this number, even as a part of a longer one: "12" also counts as 2.
    bool tells(int code) const { return m_codes.find(std::to_string(code)) != std::string::npos; }
    /// Returns how much is revealed: 0 nothing, 1 an approximate total, 2 an approximate number of each type, 3 the exact numbers.
    int depth(int rough, int kinds, int exact) const { return tells(exact) ? 3 : tells(kinds) ? 2 : tells(rough) ? 1 : 0; }

private:
    // Kept as the raw text of the record and searched as text; it is not split into numbers.
    std::string m_codes;
};

/// Returns the number of all units as "total" and, if `withKinds` is set, the number of each type under `listName`.
template <class Kinds>
Dictionary* countOf(const Kinds& kinds, const char* listName, bool withKinds) {
    // Counts of 5, 0 and 7 give a total of 12 and, with kinds, two rows, because types with no
    // units are left out. Without kinds the list is still there, but empty.
    Array* list = Array::create();
    int total = 0;
    for (const ExFightArmy& kind : kinds) {
        total = plus(total, kind.leftcnt());
        if (withKinds && kind.leftcnt()) list->addObject(rowOf({{"id", kind.armyid()}, {"num", kind.leftcnt()}}));
    }
    return rowOf({{"total", total}, {listName, list}});
}

// Reads player 0, so the caller must have checked that the report has one. The level is stored
// under both "lv" and "level".
void fillScoutedPlayer(const ExMail4Detect& report, Dictionary* row) {
    const ExLiteUser& user = report.user(0).user();
    Dictionary* player = rowOf({{"name", user.nickname()},
                                {"pointId", report.grid()},
                                {"pic", portrait(user)},
                                {"uid", user.userid()},
                                {"lv", user.level()},
                                {"level", user.level()},
                                {"citylv", user.citylv()}});
    // An alliance id of 0 means no alliance, and then the key "abbr" is absent rather than empty.
    if (report.aln().id()) fill(player, {{"abbr", report.aln().abbrname()}});
    fill(row, {{"user", player}});
}

Dictionary* storesOf(const ExMail4Detect& report) {
    Dictionary* stores = rowOf({{"cityDefValue", report.citydefvalue()}, {"cityDefMax", report.citymaxdefvalue()}});
    stores->setBool(false, "isResourceShieldState");
    static const char* const names[] = {"wood", "food", "iron"};
    // The limit of 3 keeps the index within the names. With only two amounts, "wood" and "food"
    // are set and "iron" stays absent.
    for (int i = 0; i < std::min(3, report.hasres_size()); ++i) fill(stores, {{names[i], report.hasres(i)}});
    return stores;
}

void fillReinforcements(const ExMail4Detect& report, Dictionary* row) {
    Array* reinforcements = Array::create();
    int total = 0;
    // Player 0 is the scouted player, so the helpers start at 1. Helpers with 3 units and with 4
    // and 0 units give a total of 7, and the second helper's army has one row.
    for (int i = 1; i < report.user_size(); ++i) {
        const ExLiteUser& user = report.user(i).user();
        Array* army = Array::create();
        for (const ExFightArmy& kind : report.user(i).army()) {
            if (!kind.leftcnt()) continue;
            total = plus(total, kind.leftcnt());
            army->addObject(rowOf({{"armyId", kind.armyid()}, {"count", kind.leftcnt()}}));
        }
        // A helper with no units left is still listed, with an empty army.
        reinforcements->addObject(rowOf({{"name", user.nickname()}, {"pic", portrait(user)}, {"lv", user.level()}, {"army", army}}));
    }
    fill(row, {{"reinforce", reinforcements}, {"reinforcetotal", total}});
}
}

// Works without the full report: parseMailInfo calls it for each battle mail, even when the
// contents are not wanted. A side without players leaves its name out.
void fillBattleSummary(const ExMail& mail, Dictionary* row) {
    const ExMail4Battle& battle = mail.battlemail();
    Dictionary* summary = rowOf({{"warPoint", battle.grid()}, {"npcId", ""}, {"win", battle.win()}});
    if (battle.atkplayer_size()) fill(summary, {{"atkName", battle.atkplayer(0).user().nickname()}});
    if (battle.defplayer_size()) fill(summary, {{"defName", battle.defplayer(0).user().nickname()}});
    fill(row, {{"contents", summary}});
}

void fillBattle(const ExMail& mail, Dictionary* row) {
    const ExMail4Battle& battle = mail.battlemail();
    // Kept in a variable because the defenders' totals need one entry more than the attackers'.
    Dictionary* defenders = totalsOf(battle.defrst());
    fill(defenders, {{"defmaxarmy", battle.defmaxarmy()}});
    fill(row, {{"warPoint", battle.grid()},
               {"pointId", battle.grid()},
               {"battleType", battle.fighttype()},
               {"situation", battle.situations()},
               {"ifwin", battle.win()},
               {"ifattack", battle.attackside()},
               {"reward", lootOf(battle.atkrst())},
               {"atkPowerLost", battle.atkrst().powerlost()},
               {"atkArmyTotal", totalsOf(battle.atkrst())},
               {"defPowerLost", battle.defrst().powerlost()},
               {"defArmyTotal", defenders}});
    fillSide("atk", battle.atkplayer(), battle.atkaln(), row);
    fillSide("def", battle.defplayer(), battle.defaln(), row);
    if (battle.defplayer_size()) fillWalls(battle.defplayer(0), row);

    // The winner follows the attackers' own result, and anything but a win there counts for the
    // defenders. If the chosen side has no players, "winner" stays absent.
    const Players& winners = battle.atkrst().win() ? battle.atkplayer() : battle.defplayer();
    if (!winners.empty()) fill(row, {{"winner", winners[0].user().userid()}});
    if (battle.atkplayer_size()) fill(row, {{"atkWarEffect", effectsOf(battle.atkplayer(0))}});
    if (battle.defplayer_size()) fill(row, {{"dfWarEffect", effectsOf(battle.defplayer(0))}});

    // From here on the values are constants, apart from the report's id, which is the mail's id.
    fill(row, {{"level", 1},
               {"reportUid", mail.id()},
               {"pointType", ""},
               {"msReport", 0},
               {"defProtectActivate", 0},
               {"atkGen", oneUnknownGeneral()},
               {"defGen", oneUnknownGeneral()}});
    for (const char* figure : {"userKill", "allKill", "failTimes", "winPercent", "killRound", "userScore", "monsterLevel"})
        fill(row, {{figure, 1}});
}

void fillScouting(const ExMail& mail, Dictionary* row) {
    const ExMail4Detect& report = mail.detectmail();
    const Sight sight(report.watchlv());
    // A city can show every part of the report, a throne only its army and its helpers, and other
    // targets only their army.
    const bool isCity = report.pttype() == City, hasHelpers = isCity || report.pttype() == Throne;
    // For codes that contain 3 and 7 but not 10, the army's depth is 2. A depth of 0 also stands
    // for a part that this kind of target doesn't have.
    const int army = sight.depth(3, 7, 10), traps = isCity ? sight.depth(4, 8, 11) : 0, helpers = hasHelpers ? sight.depth(5, 9, 12) : 0;
    const bool stores = isCity && sight.tells(2), cannons = isCity && sight.tells(13);
    // Written before the check for players, so a report without any still has its depths, place
    // and result.
    fill(row, {{"helpDetLv", helpers},
               {"trapDetLv", traps},
               {"armyDetLv", army},
               {"showResAndDefValue", stores},
               {"showHelperHead", hasHelpers && sight.tells(6)},
               {"showCannonball", cannons},
               {"pointType", report.pttype()},
               {"contents", report.grid()},
               {"targetpos", report.grid()},
               {"result", report.result()}});
    // Everything below reads player 0, which must exist.
    if (!report.user_size()) return;
    fillScoutedPlayer(report, row);
    // Depth 1 gives only the total, and 2 and 3 add the types. The counts are taken the same way
    // at 2 and 3, so only "trapDetLv" and "armyDetLv" tell these two apart.
    if (traps) fill(row, {{"fort", countOf(report.user(0).trap(), "fortsarray", traps > 1)}});
    if (army) fill(row, {{"defence", countOf(report.user(0).army(), "arms", army > 1)}});
    if (stores) fill(row, {{"resource", storesOf(report)}});
    if (cannons) fill(row, {{"canonball", report.cannonball()}});
    // Depends on the number of players alone; the helpers' depth is passed on separately, as
    // "helpDetLv".
    if (report.user_size() > 1) fillReinforcements(report, row);
}

// The title is the number of the target's type, not a text. The scout's details go under "user",
// the key that fillScouting uses for the scouted player.
void fillScouted(const ExMail& mail, Dictionary* row) {
    const ExMail4Detected& scout = mail.detectedmail();
    const std::string& alliance = scout.alnabbrname();
    fill(row, {{"user", rowOf({{"result", scout.result()},
                               {"pic", CCCommonUtils::getPicByIndex(scout.pic())},
                               {"fromUid", scout.userid()},
                               {"name", scout.name()},
                               {"abbr", alliance},
                               {"type", scout.pttype()},
                               {"pointId", scout.grid()}})},
               {"title", scout.pttype()},
               {"contents", nameWithAlliance(scout.name(), alliance)}});
}

}
