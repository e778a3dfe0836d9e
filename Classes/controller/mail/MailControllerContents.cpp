/*
 * Turns the contents that the server sends for a mail into fields and wording on the client's copy
 * of that mail. Each `refresh…` method looks the mail up by id and does nothing if the client does
 * not have it. Reports and notices are copied field by field from a dictionary. Plain texts go
 * through `refreshMailContent`, which first words them by mail type and then, if `itemIdFlag` is
 * 1, lets `decode` resolve text ids and their arguments. The methods share state only through the
 * `MailInfo`, so a report that the wording needs must be stored before the text is refreshed.
 */
#include "Classes/controller/mail/MailController.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/RomanNumber.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/lord/GeneralInfo.h"
#include "Classes/model/world/MonsterSearchResultInfo.h"
#include "Classes/view/guiExt/PlayerHead.h"

// The contents of reports and notices.

namespace game {

namespace {
// Overwrites all these fields, even where the letter lacks a key. The keys are looked up exactly
// as spelled here, `learderName` included, so correcting one would stop that field from being
// filled.
void takeAlliance(MailInfo& mail, const Dictionary* letter) {
    mail.deal = letter->intForKey("deal");
    mail.curMember = letter->intForKey("curMember");
    mail.maxMember = letter->intForKey("maxMember");
    mail.fightPower = letter->intForKey("fightpower");
    mail.leaderName = letter->stringForKey("learderName");
    mail.allianceName = letter->stringForKey("alliancename");
    mail.iconAlliance = letter->stringForKey("iconAlliance");
    mail.allianceId = letter->stringForKey("allianceId");
    mail.allianceLang = letter->stringForKey("allianceLang");
}

// Texts that the client composes for some types of mail

std::string wordScouted(const std::string& contents) {
    static const std::map<std::string, std::string> byTarget = {
        {"1", texts::playerScoutedYourCity}, {"2", texts::playerScoutedYourCamp}, {"3", texts::playerScoutedYourGatherers}};
    // The contents are a bare name or three parts, of which the first is the name and the second
    // selects the wording. "Bob|2|x" gives the camp text with "Bob"; the third part is not used.
    // With an unknown second part, the general wording is used, and any other number of parts is
    // shown as it came.
    const Array* parts = CCCommonUtils::split(contents, "|");
    if (parts->count() <= 1) return lang(texts::playerHasScoutedYou, contents);
    if (parts->count() != 3) return contents;
    const auto wording = byTarget.find(parts->stringAt(1));
    return lang(wording == byTarget.end() ? texts::playerHasScoutedYou : wording->second, parts->stringAt(0));
}

// Besides returning the text, this changes the mail's sender, title and `itemIdFlag`. With fewer
// than five parts, only the sender changes and the contents are returned as they came.
std::string wordPurchase(MailInfo& mail, const std::string& contents) {
    enum Part { TextId, Name, Tag, Item, Price, PartCount };
    mail.fromName = lang(texts::systemSender);
    const Array* parts = CCCommonUtils::split(contents, "|");
    if (parts->count() < PartCount) return contents;
    // A tag of one space stands for a buyer without an alliance.
    const std::string tag = parts->stringAt(Tag), buyer = nameWithAlliance(parts->stringAt(Name), tag == " " ? "" : tag);
    mail.title = lang(texts::giftFromPlayer, buyer);
    // The text is already complete here. Clearing the flag keeps `refreshMailContent` from passing
    // it to `decode` as a coded text.
    mail.itemIdFlag = 0;
    return lang(parts->stringAt(TextId), buyer, lang(parts->stringAt(Item)), " $" + parts->stringAt(Price));
}

std::string wordByType(MailInfo& mail, const std::string& contents) {
    switch (mail.type) {
        // A coded text must stay as it is, because `decode` splits it at the same "|" afterwards.
        case MailInfo::Scouted: return mail.itemIdFlag == 1 ? contents : wordScouted(contents);
        case MailInfo::Purchase: return wordPurchase(mail, contents);
        case MailInfo::SystemGrant: {
            const Array* parts = CCCommonUtils::split(contents, ",");
            return parts->count() < 2 ? contents : lang(texts::youWereGranted, parts->stringAt(0), parts->stringAt(1));
        }
        case MailInfo::WorldBoss:
            // The leader's name comes from the stored report, so `refreshWorldBossConten` has to
            // run before the text is refreshed. Otherwise the contents stay as received.
            if (!mail.worldBossReport || !mail.worldBossReport->arrayForKey("attList")) return contents;
            return lang(texts::playerLedGiantAttack, MailController::leaderOfBossFight(mail));
        default: return contents;
    }
}

// Coded texts: a text id and its arguments, joined by "|"

std::string signedValue(const std::string& effect, const std::string& value) {
    // For effect 64, "5" becomes "-5" and "-5" becomes "+5"; for others, "5" becomes "+5" and "-5"
    // stays.
    const bool isNegative = value.find('-') != std::string::npos;
    // Effect 64 reduces a value, so its sign is shown inverted.
    if (effect == "64") return isNegative ? "+" + value.substr(1) : "-" + value;
    return isNegative ? value : "+" + value;
}

// Effects are separated by ";", and each is an effect number and a value joined by ",".
// "1010,5;64,-3" gives a line for the infantry bonus with "+5" and one for upkeep with "+3".
// Entries without exactly two fields or with an unknown number are skipped.
std::string effectLines(const std::string& coded) {
    const std::vector<std::string> effects = CCCommonUtils::splitString(coded, ";");
    std::string lines;
    for (const std::string& effect : effects) {
        const std::vector<std::string> fields = CCCommonUtils::splitString(effect, ",");
        const std::string textId = fields.size() == 2 ? MailController::getAddDlgByNum(fields[0]) : "";
        if (textId.empty()) continue;
        lines += "\n" + lang(textId, signedValue(fields[0], fields[1]));
        // The addresses are compared, so an earlier effect with the same text is not taken for the
        // last one. This works only while the loop variable is a reference into `effects`.
        if (&effect == &effects.back()) lines += "\n";
    }
    return lines;
}

// Three parts joined by "@" are a text id, the id of an item whose name is looked up, and a list
// for `effectLines`. Anything else is one text id without arguments.
std::string decodeSingle(const std::string& coded) {
    const Array* parts = CCCommonUtils::split(coded, "@");
    if (parts->count() != 3) return lang(coded);
    return lang(parts->stringAt(0), lang(CCCommonUtils::getPropById(parts->stringAt(1), "name")), effectLines(parts->stringAt(2)));
}

// Numbers from 1 to 29 are converted, so "4" becomes "IV"; others, such as "30", are returned as
// written.
std::string romanNumeral(const std::string& written) {
    constexpr int highest = 29;
    const int number = text::toInt(written);
    return number < 1 || number > highest ? written : romanNumber(number);
}

/// Fills in the title and text of a mail about an alliance's territory. The mail has five parts or, if the territory has a name of its own,
/// six: the second one is then this name.
void decodeTerritory(MailInfo& mail, const Array* parts) {
    // The shift is 1 for six parts and 0 for five, and moves every index after the text id past
    // the territory's own name. The tile index is thus part 3 of six, but part 2 of five.
    const int shift = parts->count() == 6;
    const std::string ownName = shift ? parts->stringAt(1) : "";
    // An own name that is present but empty also falls back to the numbered name.
    const std::string name = ownName.empty() ? lang(texts::numberedFortress, parts->stringAt(4 + shift)) : ownName;
    const Point tile = WorldController::getPointByIndex(parts->intAt(2 + shift));
    const std::string place = text::format(" (X:%.0f Y:%.0f) ", tile.x, tile.y);
    mail.showContent = LocalController::shared()->TextINIManager()->getObjectByKey(texts::playerNeedsYourTroops, "4", name,
                                                                                   parts->stringAt(1 + shift), place, name);
    mail.title = lang(parts->stringAt(3 + shift), name);
}

// The number of parts decides how the text is read. For a number without a case, or five or six
// parts with another text id, `showContent` keeps what `refreshMailContent` put there.
void decode(MailInfo& mail, const std::string& coded) {
    const Array* parts = CCCommonUtils::split(coded, "|");
    // All three are read before the number of parts is known; shorter texts leave the surplus ones
    // unused.
    const std::string id = parts->stringAt(0), first = parts->stringAt(1), second = parts->stringAt(2);
    switch (parts->count()) {
        case 1: mail.showContent = decodeSingle(coded); break;
        case 2:
            // For this text the argument is a time in milliseconds, which is divided by 1000
            // before it is formatted as a date.
            mail.showContent = lang(id, id == texts::lastsUntil ? CCCommonUtils::timeStampToDate(text::toLong(first) / 1000) : first);
            break;
        case 3:
            // A wave is a text within the text: with "4" as the third part, the wave text is
            // filled with "IV", and the result becomes the argument of the outer text.
            mail.showContent = first == texts::numberedWave ? lang(id, lang(first, romanNumeral(second))) : lang(id, first, second);
            break;
        case 5:
        case 6:
            if (id == texts::playerNeedsYourTroops) decodeTerritory(mail, parts);
    }
}
}

std::string MailController::getAddDlgByNum(const std::string& number) {
    static const std::map<std::string, std::string> textIds = {{"1010", texts::infantryAttackBonus}, {"1030", texts::cavalryAttackBonus},
                                                               {"8", texts::troopAttackBonus},       {"50", texts::resourceOutputBonus},
                                                               {"38", texts::troopDefenceBonus},     {"60", texts::marchingSpeedBonus},
                                                               {"64", texts::upkeepBonus},           {"66", texts::trainingSpeedBonus},
                                                               {"68", texts::buildingSpeedBonus},    {"69", texts::researchSpeedBonus}};
    const auto id = textIds.find(number);
    // `effectLines` relies on the empty result to leave out effects that have no text.
    return id == textIds.end() ? "" : id->second;
}

// Returns "" without a report, an attacker list or a leader. If several attackers are marked as
// leader, the last one counts.
std::string MailController::leaderOfBossFight(const MailInfo& mail) {
    const Array* attackers = mail.worldBossReport ? mail.worldBossReport->arrayForKey("attList") : nullptr;
    std::string leader;
    for (long i = 0; attackers && attackers->dictAt(i); ++i)
        if (attackers->dictAt(i)->intForKey("leader") == 1) leader = attackers->dictAt(i)->stringForKey("name");
    return leader;
}

void MailController::refreshMailContent(const std::string& uid, const std::string& contents) {
    MailInfo* mail = find(uid);
    if (!mail) return;
    const std::string worded = wordByType(*mail, contents);
    // Set before decoding, because `decode` does not write a text in every case. The flag is read
    // only after `wordByType`, which may have cleared it.
    mail->showContent = worded;
    if (mail->itemIdFlag == 1) decode(*mail, worded);
}

// Reports

void MailController::refreshMailContent(const std::string& uid, const Dictionary* report) {
    MailInfo* mail = find(uid);
    if (!mail) return;
    mail->takeBattle(report);
    mail->takeBossFigures(report);
    mail->situationTwo = report->intForKey("situation") == 2;
    mail->ifWin = report->boolForKey("ifwin");
    mail->ifAttack = report->boolForKey("ifattack");
    // Without `defGen` in the report, the mail keeps its earlier value.
    if (report->has("defGen")) mail->defProtectActivate = report->boolForKey("defProtectActivate");
}

void MailController::refreshOcupyContnet(const std::string& uid, const Dictionary* report) {
    MailInfo* mail = find(uid);
    if (!mail) return;
    // Troops and occupier are replaced only if the report has them, while the point id is
    // overwritten in any case.
    if (Array* arms = report->arrayForKey("arms")) mail->occupyArms = arms;
    if (Dictionary* user = report->dictForKey("user")) mail->occupyUser = user;
    mail->occupyPointId = report->intForKey("pointId");
    mail->takePointType(report);
}

void MailController::refreshDetectContent(const std::string& uid, Dictionary* report) {
    MailInfo* mail = find(uid);
    if (!mail) return;
    mail->detectReport = report;
    mail->takePointType(report);
    // Here the contents are a text id. If they say that the scouts were turned away, the point
    // type just taken from the report is replaced, and sender, title and text are worded on the
    // client.
    if (report->stringForKey("contents") != texts::yourScoutsWereTurnedAway) return;
    mail->pointType = MailInfo::ScoutTurnedAway;
    mail->fromName = mail->title = lang(texts::scoutingFailedTitle);
    mail->contents = mail->showContent = lang(texts::yourScoutsWereTurnedAway);
}

void MailController::refreshDetectedContent(const std::string& uid, Dictionary* report) {
    MailInfo* mail = find(uid);
    if (!mail) return;
    const Dictionary* scout = CCCommonUtils::castDict(report->objectForKey("user"));
    const std::string name = scout->stringForKey("name");
    mail->detectedReport = report;
    mail->pointType = scout->intForKey("type");
    // `scoutedTarget` receives no arguments, so the report and point type have to be in the mail
    // before this call.
    const std::string target = mail->scoutedTarget();
    mail->showContent = target.empty() ? lang(texts::playerHasScoutedYou, name) : lang(texts::playerScoutedYourPlace, name, target);
}

void MailController::refreshExploreContnet(const std::string& uid, const Dictionary* report) {
    MailInfo* mail = find(uid);
    if (!mail) return;
    // All four fields are overwritten, so nothing from an earlier report is meant to remain.
    mail->explorePoint = report->intForKey("point");
    mail->exploredTime = report->intForKey("exploredTime");
    mail->exploreReward = report->arrayForKey("reward");
    mail->exploreTrap = report->dictForKey("trap");
}

void MailController::refreshDiGongContnet(const std::string& uid, const Dictionary* report) {
    MailInfo* mail = find(uid);
    const Array* finds = report->arrayForKey("explore");
    // A report without finds leaves the present list untouched.
    if (!mail || !finds || !finds->count()) return;
    // A new list is started, so decoding the same report twice does not double the entries.
    mail->exploreList = Array::create();
    for (long i = 0; finds->dictAt(i); ++i) {
        MonsterSearchResultInfo* found = MonsterSearchResultInfo::create();
        found->parse(finds->dictAt(i));
        mail->exploreList->addObject(found);
    }
}

void MailController::refreshGeneralTrainConten(const std::string& uid, const Dictionary* report) {
    MailInfo* mail = find(uid);
    if (!mail) return;
    // Both lists are created anew with one entry each: the experience and the general who gained
    // it.
    mail->trainExpAdd = Array::create();
    mail->trainExpAdd->addObject(Integer::create(report->intForKey("expAdd")));
    mail->trainGenerals = Array::create();
    mail->trainGenerals->addObject(adopt(new GeneralInfo(CCCommonUtils::castDict(report->objectForKey("genneral")))));
}

void MailController::refreshWorldBossConten(const std::string& uid, Dictionary* report) {
    MailInfo* mail = find(uid);
    if (!mail) return;
    // Stored for `wordByType` and `leaderOfBossFight`, which read the attackers from it.
    mail->worldBossReport = report;
    mail->fromName = lang(texts::fightAgainstGiant);
}

void MailController::refreshSysNoticeContent(const std::string& uid, const Dictionary* notice) {
    if (MailInfo* mail = find(uid)) mail->sysDict = notice->dictForKey("sysDict");
}

// Alliances

void MailController::refreshInviteTeleportContent(const std::string& uid, const Dictionary* invitation) {
    MailInfo* mail = find(uid);
    if (!mail) return;
    // The state of this invitation goes to `teleportDeal`, apart from the `deal` that alliance
    // invitations and applications use.
    take(invitation, "deal", mail->teleportDeal);
    take(invitation, "inviteeUid", mail->inviteeUid);
    take(invitation, "inviterUid", mail->inviterUid);
    take(invitation, "inviteeName", mail->inviteeName);
    take(invitation, "inviterName", mail->inviterName);
    take(invitation, "message", mail->inviteMessage);
    take(invitation, "targetPoint", mail->targetPoint);
    take(invitation, "picVer", mail->picVer);
    // The check keeps the present picture if the invitation does not mention one.
    if (invitation->has("pic")) mail->setPicOrDefault(invitation->stringForKey("pic"));
}

void MailController::refreshAllianceInviteContnet(const std::string& uid, const Dictionary* invitation) {
    // The text takes the same path as a plain mail, so the mail's type and `itemIdFlag` decide how
    // it is worded.
    refreshMailContent(uid, invitation->stringForKey("contents"));
    if (MailInfo* mail = find(uid)) takeAlliance(*mail, invitation);
}

void MailController::refreshAllianceApplyContnet(const std::string& uid, const Dictionary* application) {
    MailInfo* mail = find(uid);
    if (!mail) return;
    refreshMailContent(uid, application->stringForKey("contents"));
    // Shares the field `deal` with alliance invitations, which fill it through `takeAlliance`.
    mail->deal = application->intForKey("deal");
    mail->applicantName = application->stringForKey("applicantName");
    mail->applicantPic = application->stringForKey("applicantPic");
    mail->applicantPower = application->intForKey("applicantPower");
    mail->applicantId = application->stringForKey("applicantId");
}

void MailController::refreshAllianceKickOutContent(const std::string& uid, const Dictionary* notice) {
    MailInfo* mail = find(uid);
    if (!mail) return;
    const std::string contents = notice->stringForKey("contents");
    const Array* parts = CCCommonUtils::split(contents, "|");
    // With two or more parts, the first is the title's text id. Its argument is the mail's own
    // `alliance`, not the second part; `takeAlliance` sets `allianceName` and leaves `alliance`
    // alone.
    mail->title = parts->count() < 2 ? contents : lang(parts->stringAt(0), mail->alliance);
    takeAlliance(*mail, notice);
    mail->fromName = notice->stringForKey("kickerName");
    mail->setPicOrDefault(notice->stringForKey("kickerPic"));
    mail->picVer = notice->intForKey("kickerPicVer");
    // The sender must already be the kicker here, since that name is the text's argument. This
    // text is a plain text id and does not go through `decode`.
    mail->showContent = lang(notice->stringForKey("dialog"), mail->fromName);
}

}
