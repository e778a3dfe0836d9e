/*
 * Turns the server's data for a mail into what the inbox shows, and reads battle reports into the
 * same object. The parse method first copies the raw values, then replaces title, sender and
 * contents by texts in the player's language, builds the message list of a conversation and
 * finally clears the report. These steps share the object's members and depend on their order,
 * because some compare raw text ids that later steps overwrite. Battle data comes in separately
 * through takeBattle, which keeps the dictionaries and lists it already has if a report lacks
 * them.
 */
#include "Classes/model/mail/MailInfo.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/nameWithAlliance.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/lord/GeneralInfo.h"
#include "Classes/model/mail/MailDialogInfo.h"
#include "Classes/model/pictureNames.h"

namespace game {

namespace {
// Types without a case of their own go to SystemTab. Among them are the grouped reports: Monsters,
// Gathered and ResourceHelp.
MailInfo::Tab tabOf(int type) {
    switch (type) {
        case MailInfo::Occupation:
        case MailInfo::Battle:
        case MailInfo::Scouting:
        case MailInfo::Scouted:
        case MailInfo::WorldBoss: return MailInfo::ReportTab;
        case MailInfo::Studio: return MailInfo::StudioTab;
        case MailInfo::Announcement:
        case MailInfo::ServerNotice:
        case MailInfo::UpdateNotice: return MailInfo::AnnounceTab;
        case MailInfo::AllianceLetter:
        case MailInfo::AllianceConversation:
        case MailInfo::AllianceInvitation:
        case MailInfo::ChatRoom: return MailInfo::PersonalTab;
        case MailInfo::Letter:
        case MailInfo::Moderator: {
            // The tab of these letters depends on the player, too: a gmFlag of 2 or 5 moves them
            // to ModeratorTab. That is why takeConversation cannot recognise conversations by
            // PersonalTab alone.
            const int office = data()->playerInfo.gmFlag;
            return office == 2 || office == 5 ? MailInfo::ModeratorTab : MailInfo::PersonalTab;
        }
        default: return MailInfo::SystemTab;
    }
}

// Null rows give an empty array, not null. The loop ends at the first element that is not a
// dictionary, so rows after a gap are not read.
Array* createGeneralInfoArray(const Array* rows) {
    Array* generals = Array::create();
    for (long i = 0; rows && rows->dictAt(i); ++i) generals->addObject(adopt(new GeneralInfo(rows->dictAt(i))));
    return generals;
}

// Replaces the member only if the report has a value of the right class under this key. Otherwise
// the earlier value stays, so a report with fewer parts does not erase what another one has
// delivered.
template <class T>
void keep(const Dictionary* report, const char* key, Ref<T>& member) {
    if (T* part = report->get<T>(key)) member = part;
}

/// Returns the rewards in a report, which are given as a list or as a text, see `RewardController::getBossReward`.
Array* rewardOf(const Dictionary* report) {
    // A list takes precedence over an id. Null means that the report names no reward, and then
    // takeBattle keeps the one it has.
    if (Array* list = report->arrayForKey("reward")) return list;
    const std::string id = report->stringForKey("reward");
    return id.empty() ? nullptr : prizes()->getBossReward(id);
}
}

MailInfo* MailInfo::create() { return static_cast<MailInfo*>((new MailInfo)->autorelease()); }

// Can run again on the same object: the header is overwritten, the messages are rebuilt and the
// report is cleared. It does not read "pointType", so the texts about the throne depend on the
// value that the member had before.
void MailInfo::parse(const Dictionary* mail) {
    takeHeader(mail);
    // Needs the type from the header, and title and contents as the server sent them. It must
    // precede the lookup of text ids, because localiseScouting compares the contents with an id,
    // and localisePurchase resets itemIdFlag to prevent a second lookup.
    localiseByType(mail);
    if (itemIdFlag == 1) localiseTextIds();
    // Comes after localiseTextIds, which could otherwise replace this name by the text for
    // senderName.
    if (type == Announcement) fromName = lang(texts::heraldOfAnnouncements);
    takeConversation(mail);
    // Must follow takeConversation: an invitation to an alliance belongs to PersonalTab, so that
    // step sets its title to the contents, and this one puts the proper title in place.
    localiseAllianceMail();
    forgetReport();
}

void MailInfo::takeHeader(const Dictionary* mail) {
    // Mind the crossed names: the key "oldName" fills fromName, while the key "fromName" fills
    // senderName.
    const std::pair<const char*, std::string*> texts[] = {
        {"uid", &uid},     {"fromUid", &fromUid},   {"oldName", &fromName}, {"fromName", &senderName},     {"pic", &pic},
        {"title", &title}, {"rewardId", &rewardId}, {"version", &version},  {"modLanguage", &modLanguage}, {"alliance", &alliance}};
    const std::pair<const char*, int*> numbers[] = {{"type", &type},
                                                    {"createTime", &createTime},
                                                    {"status", &status},
                                                    {"rewardStatus", &rewardStatus},
                                                    {"save", &save},
                                                    {"picVer", &picVer},
                                                    {"unread", &unread},
                                                    {"totalNum", &totalNum},
                                                    {"reply", &reply},
                                                    {"like", &like},
                                                    {"battleType", &battleType},
                                                    {"itemIdFlag", &itemIdFlag}};
    for (const auto& [key, text] : texts) *text = mail->stringForKey(key);
    for (const auto& [key, number] : numbers) *number = mail->intForKey(key);
    take(mail, "contents", contents);
    takeBossFigures(mail);
    // Works only after the loop over the numbers has set the type. The tab is not determined again
    // if localiseTextIds changes the type later.
    tabType = tabOf(type);
    // The inbox shows fromName, so the other name steps in if the server sent no "oldName".
    if (fromName.empty()) fromName = senderName;
    share = mail->boolForKey("share");
    highlight = false;
    showContent.clear();
    allianceLang.clear();
}

void MailInfo::takeBossFigures(const Dictionary* report) {
    const std::pair<const char*, int*> figures[] = {{"userKill", &userKill},   {"allKill", &allKill},          {"msReport", &msReport},
                                                    {"failTimes", &failTimes}, {"winPercent", &winPercent},    {"killRound", &killRound},
                                                    {"userScore", &userScore}, {"monsterLevel", &monsterLevel}};
    for (const auto& [key, figure] : figures) *figure = report->intForKey(key);
}

void MailInfo::takePointType(const Dictionary* report) {
    // A report without this text leaves the marker ScoutTurnedAway in place, which
    // localiseScouting may have set.
    if (const String* kind = report->get<String>("pointType")) pointType = kind->intValue();
}

void MailInfo::setPicOrDefault(const std::string& name) { pic = portraitOrFirst(name); }

// A new conversation has its partner's id as uid, so equal ids exclude it even though the number
// is positive.
bool MailInfo::isOnServer() const { return type != ChatRoom && uid != fromUid && text::toInt(uid) > 0; }

std::string MailInfo::scoutedTarget() const {
    switch (pointType) {
        case CityTarget: return lang(texts::scoutedCity);
        case CampTarget: return lang(texts::scoutedCamp);
        case MineTarget: return lang(texts::scoutedMine);
        default: return "";
    }
}

// Title, sender and contents, by type of mail

void MailInfo::localiseByType(const Dictionary* mail) {
    switch (type) {
        case Letter:
        case AllianceLetter:
        case AllianceConversation:
        case Moderator:
        case ChatRoom:
        case Gift: break;
        case ResourceHelp: fromName = lang(texts::helpFromAllies); break;
        case Monsters: fromName = lang(texts::monsterReport); break;
        case Occupation:
            fromName = lang(texts::campReport);
            title = lang(pointType == ThroneTarget ? texts::atTheThrone : texts::campPitched);
            break;
        case SystemGrant:
            fromName = lang(texts::systemSender);
            title = lang(texts::grantForYourCity);
            break;
        case Underground:
        case Exploration: title = lang(texts::explorationReport); break;
        case Gathered: return localiseGathering();
        case Scouting: return localiseScouting();
        case Scouted: return localiseScouted();
        case Battle: return localiseBattle(mail->dictForKey("contents"));
        case Purchase: return localisePurchase();
        default: fromName = lang(texts::systemSender);
    }
}

void MailInfo::localiseGathering() {
    // The title holds a level and a resource type. For example, "3,2" becomes the text for level
    // 3, a space and the product of type 2. An empty title counts as "1,1"; one with a single part
    // counts as 0 and 0.
    std::vector<std::string> mine = CCCommonUtils::splitString(title.empty() ? "1,1" : title, ",");
    if (mine.size() < 2) mine = {"0", "0"};
    fromName = lang(texts::gatheringReport);
    title = lang(texts::levelNumber, std::to_string(text::toInt(mine[0]))) + " " +
            CCCommonUtils::getResourceProductByType(text::toInt(mine[1]));
    // Uses the finished title, so it must come after the line that builds it.
    contents = lang(texts::troopsAreBackFrom, title);
}

void MailInfo::localiseScouting() {
    fromName = lang(texts::scoutsSender);
    // The contents still hold the raw text id here and serve as the sign of failure. Both branches
    // then overwrite them.
    if (contents != texts::yourScoutsWereTurnedAway) {
        contents = lang(pointType == ThroneTarget ? texts::throneScouted : texts::scoutingSucceeded);
        return;
    }
    // From now on isScoutingWithoutReport returns true for this mail.
    pointType = ScoutTurnedAway;
    title = lang(texts::scoutingFailedTitle);
    contents = lang(texts::yourScoutsWereTurnedAway);
}

void MailInfo::localiseScouted() {
    constexpr std::size_t idLength = 6;
    if (itemIdFlag != 1) {
        // Without text ids, the title is the number of a target. "2" (camp) and "3" (mine) give
        // the title about troops, other numbers the one about the city.
        const int target = text::toInt(title);
        fromName = lang(texts::scoutsSender);
        title = lang(target == CampTarget || target == MineTarget ? texts::yourTroopsWereScouted : texts::yourCityWasScouted);
    } else if (contents.size() > idLength && contents.substr(idLength) == "105554") {
        fromName = lang(texts::yourCityWasScouted);
        title = contents;
    }
}

void MailInfo::localiseBattle(const Dictionary* summary) {
    // Without a dictionary under "contents", title, sender and contents stay as the header set
    // them.
    if (!summary) return;
    const std::string attacker = summary->stringForKey("atkName"), monster = summary->stringForKey("npcId");
    // A nonempty "npcId" means that the opponent is a monster, whose name comes from its id
    // instead of "defName".
    const std::string defender = monster.empty() ? summary->stringForKey("defName") : CCCommonUtils::getNameById(monster);
    // The comparison by name decides the point of view: if the player attacked, the title is "you"
    // against the defender, otherwise the attacker against the player's city.
    title = attacker == data()->playerInfo.name ? lang(texts::attackerVersusDefender, lang(texts::you), defender)
                                                : lang(texts::attackerVersusDefender, attacker, lang(texts::myCity));
    // 1 is a victory, 0 a defeat and any other number, such as 2, a draw. The word serves as the
    // sender and is also inserted into the contents.
    const int outcome = summary->intForKey("win");
    fromName = lang(outcome == 1 ? texts::victory : outcome ? texts::draw : texts::defeat);
    contents = lang(texts::battleOutcome, fromName);
}

void MailInfo::localisePurchase() {
    enum Part { TextId, Name, Tag, Item, Price, PartCount };
    fromName = lang(texts::systemSender);
    const Array* parts = CCCommonUtils::split(contents, "|");
    // The contents need at least five parts separated by "|", in the order of the enum. With
    // fewer, only the sender changes and itemIdFlag keeps its value.
    if (parts->count() < PartCount) return;
    const std::string buyer = nameWithAlliance(parts->stringAt(Name), parts->stringAt(Tag));
    title = lang(texts::giftFromPlayer, buyer);
    showContent = contents = lang(parts->stringAt(TextId), buyer, parts->stringAt(Item), parts->stringAt(Price));
    // The title and contents are finished texts now. With the flag still at 1, parse would look
    // them up as ids.
    itemIdFlag = 0;
}

void MailInfo::localiseTextIds() {
    // The title alone identifies this report, so the comparison must happen before the title is
    // translated.
    if (title == texts::spoilsOfGiant) type = WorldBoss;
    title = lang(title);
    // If there is no text for senderName, the name chosen earlier stays.
    if (const std::string sender = lang(senderName); !sender.empty()) fromName = sender;
    if (!contents.empty()) contents = lang(contents);
}

void MailInfo::localiseAllianceMail() {
    // Relies on the numbers of the enum: the range covers the types 12 to 15.
    if (type < AllianceApplication || type > AllianceInvitation) return;
    // Undoes the system sender that localiseByType has set for the types without a case there.
    fromName = senderName;
    if (type == AllianceInvitation) title = lang(texts::playerInvitesYou, alliance.empty() ? fromName : alliance);
    if (type == AllianceApplication) title = lang(texts::playerAsksToJoin, fromName);
    if (type == TeleportInvitation || type == AllianceKickOut) setPicOrDefault(pic);
    // Translate the title only if it is a text id: titles from wire messages are already translated.
    if (type == AllianceKickOut && !lang(title).empty()) title = lang(title);
}

void MailInfo::takeConversation(const Dictionary* mail) {
    dialogs = nullptr;
    if (tabType != PersonalTab && !isPrivateLetter()) return;
    // From here on the list is not null, even without messages. isEmptyConversation depends on
    // this to tell a new conversation from other mails.
    dialogs = Array::create();
    showContent = title = contents;
    const Array* lines = mail->arrayForKey("chats");
    for (long i = 0; lines && lines->dictAt(i); ++i) {
        MailDialogInfo* message = MailDialogInfo::create(lines->dictAt(i));
        dialogs->addObject(message);
        // Each message overwrites the title, so the last one, which is the newest, remains.
        // Without messages the title stays equal to the contents.
        title = message->contents;
    }
}

// Drops the details of an earlier report and marks the contents as not fetched. It leaves
// pointType alone, because the result of localiseScouting must survive the end of parse.
void MailInfo::forgetReport() {
    for (std::string* text : {&winner, &shareSource}) text->clear();
    for (Ref<Dictionary>* part : {&atkUser, &defUser, &atkArmyTotal, &defArmyTotal, &atkAlliance, &defAlliance, &detectReport, &exploreTrap,
                                  &worldBossReport, &sysDict})
        *part = nullptr;
    for (Ref<Array>* list : {&atkHelpReport, &defHelpReport, &atkHelper, &defHelper, &atkGen, &defGen, &atkWarEffect, &dfWarEffect, &reward,
                             &atkReport, &defReport, &trainGenerals, &trainExpAdd, &occupyArms, &exploreList, &exploreReward})
        *list = nullptr;
    level = 0;
    deal = -1;
    contentFetched = battleParsed = fromChat = defProtectActivate = false;
}

// Battle reports

void MailInfo::takeBattle(const Dictionary* report) {
    const std::pair<const char*, Ref<Dictionary>*> sides[] = {{"atkUser", &atkUser},           {"defUser", &defUser},
                                                              {"atkArmyTotal", &atkArmyTotal}, {"defArmyTotal", &defArmyTotal},
                                                              {"atkAlliance", &atkAlliance},   {"defAlliance", &defAlliance}};
    const std::pair<const char*, Ref<Array>*> lists[] = {{"atkHelpReport", &atkHelpReport}, {"defHelpReport", &defHelpReport},
                                                         {"atkHelper", &atkHelper},         {"defHelper", &defHelper},
                                                         {"atkWarEffect", &atkWarEffect},   {"dfWarEffect", &dfWarEffect},
                                                         {"defFortLost", &defFortLost},     {"defTowerKill", &defTowerKill},
                                                         {"atkGenKill", &atkGenKill},       {"defGenKill", &defGenKill}};
    const std::pair<const char*, int*> numbers[] = {{"atkPowerLost", &atkPowerLost},
                                                    {"defPowerLost", &defPowerLost},
                                                    {"level", &level},
                                                    {"pointId", &pointId},
                                                    {"battleType", &battleType}};
    for (const auto& [key, side] : sides) keep(report, key, *side);
    for (const auto& [key, list] : lists) keep(report, key, *list);
    for (const auto& [key, number] : numbers) take(report, key, *number);
    // The key "defGen" decides about the whole group: without it, the generals of both sides and
    // the two lists of reports stay unchanged.
    if (report->has("defGen")) {
        defGen = createGeneralInfoArray(report->arrayForKey("defGen"));
        atkGen = createGeneralInfoArray(report->arrayForKey("atkGen"));
        keep(report, "atkReport", atkReport);
        keep(report, "defReport", defReport);
    }
    if (Array* loot = rewardOf(report)) reward = loot;
    // After this line the reward is not null: it is the new one, an earlier one or an empty list.
    if (!reward) reward = Array::create();
    isResourceShieldState = report->boolForKey("isResourceShieldState");
    warPoint = WorldController::getPointByIndex(report->intForKey("warPoint"));
    take(report, "winner", winner);
    take(report, "reportUid", reportUid);
    takePointType(report);
}

void MailInfo::parseBattleMail(const Dictionary* report) {
    battleParsed = true;
    // Fresh dictionaries drop the users of an earlier report and ensure that both members are not
    // null even if this report lacks a side.
    atkUser = Dictionary::create();
    defUser = Dictionary::create();
    takeBattle(report);
    take(report, "createTime", createTime);
    take(report, "ifwin", ifWin);
    take(report, "ifattack", ifAttack);
    situationTwo = report->intForKey("situation") == 2;
}

}
