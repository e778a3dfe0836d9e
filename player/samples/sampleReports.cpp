/*
 * Builds battle, scouting and other reports as the server might send them, and registers the
 * screens and cells that show them. Small helpers make rows for players, troops and rewards; the
 * functions of `sampleReports` assemble them into mails, which `sampleMails.cpp` uses as well.
 * Variants such as `siege` start from a new `battle` and change a few fields. The figures of a
 * report depend on one another, so a change to one count usually means changing its totals too.
 */
#include "player/samples/sampleReports.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/lord/GeneralInfo.h"
#include "Classes/model/mail/MailGroups.h"
#include "Classes/model/quests/Reward.h"
#include "Classes/view/popup/mail/reports/ExplorePopUpView.h"
#include "Classes/view/popup/mail/reports/MonsterAttackPopUpView.h"
#include "Classes/view/popup/mail/reports/OccupyMailPopUpView.h"
#include "Classes/view/popup/mail/reports/battle/BattleReportMailPopUpView.h"
#include "Classes/view/popup/mail/reports/battle/MailBattleDetailView.h"
#include "Classes/view/popup/mail/reports/content/MailContentView.h"
#include "Classes/view/popup/mail/reports/content/MailFightDetailView.h"
#include "Classes/view/popup/mail/reports/scout/DetectCells.h"
#include "Classes/view/popup/mail/reports/scout/DetectMailPopUpView.h"
#include "player/samples/SampleEntry.h"

namespace game {

namespace {
// Shared by the reports, so that they speak of the same kinds of troops and the same place.
constexpr int infantry = 107000, cavalry = 107101, archers = 107200, traps = 107900, monster = 700001, item = 200201, tile = 120470;
constexpr const char* lord = "240000";

// Takes the mail's class as a parameter, because grouped reports need a derived type. The title
// also serves as the sender's name.
template <class Mail = MailInfo>
Mail* mailOf(int type, const char* titleId) {
    Mail* mail = Mail::create();
    mail->type = type;
    mail->fromName = mail->title = lang(titleId);
    mail->createTime = now();
    mail->status = 1;
    mail->contentFetched = true;
    return mail;
}

// Writes the level under both `userLevel` and `lv`, so that one row can stand for an attacker,
// defender, helper or camp owner in different reports.
Dictionary* playerOf(const std::string& uid, const std::string& name, const char* picture) {
    return rowOf(
        {{"uid", uid}, {"name", name}, {"pic", picture}, {"pointId", tile}, {"userLevel", 9}, {"lv", 9}, {"citylv", 12}, {"result", 1}});
}

// The alliance's short name goes under three keys for the same reason: battle and scouting reports
// both use this row.
Dictionary* rival() {
    Dictionary* player = playerOf("2", "Ragnar", "g026");
    fill(player, {{"abbr", "RVN"}, {"alliance", "RVN"}, {"allianceAbbrName", "RVN"}});
    return player;
}

// The number of soldiers left is stored as `num` and as `leftcnt`. Totals use this row too, with 0
// as the id.
Dictionary* troopOf(int id, int left, int dead, int hurt, int kills) {
    return rowOf({{"armId", id}, {"num", left}, {"leftcnt", left}, {"dead", dead}, {"hurt", hurt}, {"kill", kills}});
}

// Repeats the id and the count under several keys, so that armies, forts and camps can share this
// row.
Dictionary* countOf(int id, int count) { return rowOf({{"id", id}, {"armyId", id}, {"num", count}, {"count", count}, {"armyNum", count}}); }

Array* loot() {
    return arrayOf({rowOf({{"type", int{REWARD_IRON}}, {"value", 650}}), rowOf({{"type", int{REWARD_FOOD}}, {"value", 3100}}),
                    rowOf({{"type", int{REWARD_WOOD}}, {"value", 4200}})});
}

// Unlike the other prizes, goods have a nested row as their value, because an item needs an id as
// well as a count.
Array* prizes() {
    return arrayOf({rowOf({{"type", int{REWARD_EXP}}, {"value", 120}}), rowOf({{"type", int{REWARD_GOLD}}, {"value", 100}}),
                    rowOf({{"type", int{REWARD_GOODS}}, {"value", rowOf({{"itemId", item}, {"count", 2}})}})});
}

// At the calls below, the returned `Ref` is a temporary and lives until the expression that
// creates the cell ends.
Ref<GeneralInfo> general() {
    Ref<GeneralInfo> info = adopt(new GeneralInfo);
    info->generalId = lord;
    info->level = 9;
    return info;
}
}

// The player attacks a city and wins. The two sides' figures match: each side's kills equal the
// other side's dead and hurt.
MailInfo* sampleReports::battle() {
    MailInfo* mail = mailOf(MailInfo::Battle, texts::victory);
    mail->battleType = MailContentView::cityBattle;
    mail->ifAttack = mail->ifWin = true;
    mail->winner = data()->playerInfo.uid;
    mail->warPoint = Point(350, 120);
    mail->reward = loot();

    mail->atkUser = playerOf(mail->winner, data()->playerInfo.name, "g044");
    mail->atkGen = Array::create();
    mail->atkReport = arrayOf({troopOf(infantry, 540, 20, 40, 300), troopOf(cavalry, 220, 5, 15, 180)});
    // The helper appears twice: his id in `atkHelper` and his row in `atkHelpReport`. Both must
    // say "3" to belong together.
    Dictionary* helper = playerOf("3", "Isolde", "g024");
    fill(helper, {{"armyInfo", arrayOf({troopOf(archers, 340, 5, 15, 240)})}});
    mail->atkHelper = arrayOf({String::create("3")});
    mail->atkHelpReport = arrayOf({helper});
    // Sums the two own troops and the helper's: 540 + 220 + 340 = 1100 left, 20 + 5 + 5 = 30 dead,
    // 40 + 15 + 15 = 70 hurt, and 300 + 180 + 240 = 720 kills.
    mail->atkArmyTotal = troopOf(0, 1100, 30, 70, 720);
    // Two for each soldier dead or hurt: 2 × (30 + 70) = 200.
    mail->atkPowerLost = 200;
    fill(mail->atkArmyTotal, {{"powerlost", mail->atkPowerLost}});
    mail->atkWarEffect = arrayOf({rowOf({{"10", 12}}), rowOf({{"11", 5}})});

    mail->defUser = rival();
    mail->defAlliance = rowOf({{"allianceName", "Ravens"}, {"allianceAbbrName", "RVN"}});
    mail->defGen = Array::create();
    // The 240 dead and 480 hurt are the attackers' 720 kills.
    mail->defReport = arrayOf({troopOf(infantry, 480, 240, 480, 60)});
    mail->defFortLost = arrayOf({troopOf(traps, 60, 60, 0, 30)});
    // Completes the defenders' kills: 60 by soldiers, 30 by traps and 10 by the tower make 100,
    // the attackers' 30 dead and 70 hurt.
    mail->defTowerKill = arrayOf({rowOf({{"level", 4}, {"kill", 10}, {"num", 1}})});
    mail->defArmyTotal = troopOf(0, 480, 240, 480, 60);
    mail->defPowerLost = 1440;
    // The trap cost repeats the 60 traps lost above, and the largest army is 480 left + 240 dead +
    // 480 hurt = 1200.
    fill(mail->defArmyTotal, {{"powerlost", mail->defPowerLost}, {"trapcost", 60}, {"defmaxarmy", 1200}});
    mail->dfWarEffect = arrayOf({rowOf({{"11", 8}})});
    return mail;
}

// Turns the battle into an attack by monsters on the player. Troops, losses and loot stay those of
// `battle`.
MailInfo* sampleReports::siege() {
    MailInfo* mail = battle();
    mail->battleType = BattleReportMailPopUpView::MonsterSiege;
    // Must precede the new `atkUser` below, or the player's row would be lost and the monster
    // would stand on both sides.
    mail->defUser = mail->atkUser;
    mail->defAlliance = nullptr;
    // The attacker is no lord: the monster's id takes the place of the uid, and a flag marks the
    // row.
    mail->atkUser = rowOf({{"uid", monster}, {"monster", true}, {"pointId", tile}});
    mail->monsterLevel = 3;
    mail->winPercent = 64;
    mail->failTimes = 1;
    mail->userScore = 480;
    return mail;
}

// Fills each section of a scout report, from resources to reinforcements, with totals that match
// the lists: 900 + 300 = 1200 defenders, 120 + 40 = 160 traps and 350 reinforcing archers.
MailInfo* sampleReports::scouting() {
    MailInfo* mail = mailOf(MailInfo::Scouting, texts::scoutReport);
    mail->pointType = MailInfo::CityTarget;
    // Both arrays are used more than once below, so the report's different keys refer to the same
    // objects.
    Array *army = arrayOf({countOf(archers, 350)}), *forts = arrayOf({countOf(traps, 120), countOf(traps + 1, 40)});
    Dictionary* helper = playerOf("3", "Isolde", "g024");
    fill(helper, {{"army", army}});
    mail->detectReport = rowOf({{"result", 1}, {"user", rival()}, {"armyDetLv", 2}, {"helpDetLv", 3}, {"trapDetLv", 3}});
    fill(mail->detectReport,
         {{"resource", rowOf({{"wood", 18400}, {"food", 22150}, {"iron", 3900}, {"cityDefValue", 900}, {"cityDefMax", 1000}})},
          {"defence", rowOf({{"total", 1200}, {"about", true}, {"arms", arrayOf({countOf(infantry, 900), countOf(cavalry, 300)})}})},
          {"fort", rowOf({{"total", 160}, {"forts", forts}, {"fortsarray", forts}})},
          {"tower", rowOf({{"level", 7}})}});
    // The same helper supplies the short and the detailed list of reinforcements.
    fill(mail->detectReport, {{"reinforce", arrayOf({helper})}, {"reinforcetotal", 350}, {"rein_detail", arrayOf({helper})}});
    fill(mail->detectReport, {{"rein_about_detail", arrayOf({army})}, {"canonball", 6}});
    for (const char* shown : {"showResAndDefValue", "showHelperHead", "showCannonball"}) mail->detectReport->setBool(true, shown);
    return mail;
}

// The opposite of `scouting`: here the rival has looked at the player's city.
MailInfo* sampleReports::scouted() {
    MailInfo* mail = mailOf(MailInfo::Scouted, texts::youHaveBeenScouted);
    mail->pointType = MailInfo::CityTarget;
    mail->detectedReport = rowOf({{"user", rival()}});
    // Repeats the uid and picture from `rival`, so that the sender and the scout are the same
    // lord.
    mail->fromUid = "2";
    mail->pic = "g026";
    // Asks the mail for its target, which is why `pointType` is set before.
    mail->showContent = lang(texts::playerScoutedYourPlace, "Ragnar", mail->scoutedTarget());
    return mail;
}

MailInfo* sampleReports::camp() {
    MailInfo* mail = mailOf(MailInfo::Occupation, texts::campReport);
    mail->occupyPointId = tile;
    mail->occupyUser = playerOf(data()->playerInfo.uid, data()->playerInfo.name, "g044");
    // The camp holds 300 + 80 + 150 = 530 soldiers, the number that the entry for
    // `OccupyMailGeneralCell` repeats.
    mail->occupyArms = arrayOf({countOf(infantry, 300), countOf(cavalry, 80), countOf(archers, 150)});
    return mail;
}

// Must go on creating a `MailMonsterCellInfo` with at least one report: `hunts` in
// `sampleMails.cpp` casts the result to that type and reads its first element. The figures agree:
// 480 survivors and 20 dead make 500, and 20 dead cost 40 power.
MailInfo* sampleReports::hunt() {
    auto* mail = mailOf<MailMonsterCellInfo>(MailInfo::Monsters, texts::monsterReport);
    mail->addOlder(rowOf({{"win", 1},
                          {"killmonster", 1},
                          {"xy", tile},
                          {"def", rowOf({{"id", monster}, {"maxcnt", 1}})},
                          {"att", rowOf({{"survived", 480}, {"dead", 20}, {"total", 500}, {"powerLost", 40}})},
                          {"rateReward", prizes()}}));
    return mail;
}

// The mail screens cast this result to `MailResourceHelpCellInfo`, so the type created here must
// not change.
MailInfo* sampleReports::delivery() {
    auto* mail = mailOf<MailResourceHelpCellInfo>(MailInfo::ResourceHelp, texts::helpFromAllies);
    mail->addOlder(rowOf({{"fromName", "Isolde"}, {"pic", "g024"}, {"pointId", tile}, {"createTime", now()}, {"reward", loot()}}));
    return mail;
}

// Announces a new king. The local constant is the subtype of the notice; the title comes from
// `texts::newKing`, which the qualified name keeps apart.
MailInfo* sampleReports::notice() {
    constexpr int newKing = 6;
    MailInfo* mail = mailOf(MailInfo::System, texts::newKing);
    Dictionary* king = rowOf({{"kingName", "Ragnar"}, {"kingIcon", "g026"}, {"allianceName", "Ravens of the North"}});
    fill(king, {{"allianceIcon", CCCommonUtils::getPicByIndex(2, true)}});
    mail->sysDict =
        rowOf({{"subtype", newKing}, {"titleId", 105905}, {"messageId", 105906}, {"throneKingData", king}, {"rewardList", prizes()}});
    return mail;
}

MailInfo* sampleReports::exploration() {
    MailInfo* mail = mailOf(MailInfo::Exploration, texts::explorationReport);
    mail->explorePoint = tile;
    mail->exploredTime = 3725;
    mail->exploreReward = loot();
    // The key is the troop's id as a string, "107000", and the value is the count.
    mail->exploreTrap = rowOf({{CC_ITOA(infantry), 12}});
    return mail;
}

// Entries of the view table

namespace {
using namespace sampleReports;

// `battle` builds a new mail on each call, so this flag does not reach the other entries.
MailInfo* shieldedBattle() {
    MailInfo* mail = battle();
    mail->isResourceShieldState = true;
    return mail;
}

// Shows a defeat: the rival attacks and the player loses his city's goods.
MailInfo* plunderedCity() {
    MailInfo* mail = battle();
    // Exchanges only the lords and alliances; the troops, totals and losses stay on their sides,
    // so the rival now has the winning army.
    std::swap(mail->atkUser, mail->defUser);
    std::swap(mail->atkAlliance, mail->defAlliance);
    mail->ifAttack = mail->ifWin = false;
    // Read after the swap, so this is the rival's uid, "2".
    mail->winner = mail->atkUser->stringForKey("uid");
    return mail;
}

// Adds a monster's id to the defender and removes his alliance, so guards defend the place instead
// of a lord's allies.
MailInfo* battleWithGuards() {
    MailInfo* mail = battle();
    fill(mail->defUser, {{"npcId", monster}});
    mail->defAlliance = nullptr;
    return mail;
}

// Each function builds its report when the entry is opened, not when this table is constructed,
// since the player's data is needed for it. The last entries pass cells their values directly,
// without a mail.
const SampleEntry s_reports[] = {
    {"MailContentView", [] { return MailContentView::create(battle()); }},
    {"MailContentView.defeat", [] { return MailContentView::create(plunderedCity()); }},
    {"MailContentView.scouting", [] { return MailContentView::create(scouting()); }},
    {"MailContentView.scouted", [] { return MailContentView::create(scouted()); }},
    {"MailContentView.camp", [] { return MailContentView::create(camp()); }},
    {"MailContentView.hunt", [] { return MailContentView::create(hunt()); }},
    {"MailContentView.delivery", [] { return MailContentView::create(delivery()); }},
    {"MailContentView.notice", [] { return MailContentView::create(notice()); }},
    {"BattleReportMailPopUpView", [] { return BattleReportMailPopUpView::create(battle()); }},
    {"BattleReportMailPopUpView.shield", [] { return BattleReportMailPopUpView::create(shieldedBattle()); }},
    {"BattleReportMailPopUpView.guards", [] { return BattleReportMailPopUpView::create(battleWithGuards()); }},
    {"BattleReportMailPopUpView.siege", [] { return BattleReportMailPopUpView::create(siege()); }},
    {"DetectMailPopUpView", [] { return DetectMailPopUpView::create(scouting()); }},
    {"DetectMailPopUpView.scouted", [] { return DetectMailPopUpView::create(scouted()); }},
    {"MailFightDetailView", [] { return MailFightDetailView::create(battle()); }, true},
    {"MailBattleDetailView", [] { return MailBattleDetailView::create(battle()); }, true},
    {"OccupyMailPopUpView", [] { return OccupyMailPopUpView::create(camp()); }},
    {"MonsterAttackPopUpView", [] { return MonsterAttackPopUpView::create(hunt()); }},
    {"ExplorePopUpView", [] { return ExplorePopUpView::create(exploration()); }},
    // Entries for list cells that no screen of the game contains
    {"GeneralInfoCell", [] { return GeneralInfoCell::create(general(), troopOf(0, 540, 20, 0, 300), false); }},
    {"GeneralItemCell", [] { return GeneralItemCell::create(general(), 300); }},
    {"ReportNormalRewardCell", [] { return ReportNormalRewardCell::create(REWARD_WOOD, 4200, 0, 0); }},
    {"OccupyMailGeneralCell", [] { return OccupyMailGeneralCell::create(lord, 530, 2, 9); }},
    {"DetectGeneralInfoCell",
     [] {
         return DetectGeneralInfoCell::create(rowOf({{"genId", lord}, {"color", 2}, {"level", 9}, {"num", 1200}}));
     }},
    {"DetectSiceneInfoCell",
     [] {
         return DetectSiceneInfoCell::create(rowOf({{"id", 700100}, {"level", 3}}));
     }},
};
}

}
