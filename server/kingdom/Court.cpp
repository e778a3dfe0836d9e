// The king, his officers and his gifts. At first, the king and the officers are neighbours. A player who wins the battle for the throne
// becomes king, and can replace the officers.
#include "server/kingdom/Court.h"

#include <algorithm>
#include <array>

#include "Classes/model/pictureNames.h"
#include "Classes/net/operations.h"
#include "DceWorldOpt.pb.h"
#include "DseInit.pb.h"
#include "DseWorldOpt.pb.h"
#include "ExMailData.pb.h"
#include "engine/base/Dictionary.h"
#include "server/Answers.h"
#include "server/Commands.h"
#include "server/Hooks.h"
#include "server/JsonObject.h"
#include "server/Neighbours.h"
#include "server/Refusal.h"
#include "server/Session.h"
#include "server/Tables.h"
#include "server/alliance/Alliances.h"
#include "server/kingdom/Court.pb.h"
#include "server/mail/Mail.h"
#include "server/world/Land.h"
#include "server/world/OwnCity.h"
#include "server/world/Throne.h"
#include "server/worldTime.h"

namespace server {

namespace {
using alliances::lordWithId;
using engine::Dictionary;

// Keeps a court for each kingdom in the realm: who holds which office, since when, and which gifts
// the king has given. Courts are filled with neighbours when courtIn is first called for them,
// whereas storedCourt gives them as they are. The king's commands check his office and then change
// the court of the kingdom where he lives, through install and unseat, which also tell the client.
// Other code changes the throne with enthrone, crown and leaveCourt. Officers' bonuses are read
// from the office table, by way of an office id noted with the player.
enum Act { Appoint = 0, Dismiss = 1, ChangeBanner = 2, Rename = 3, ChangePalace = 5 };
enum Refused { NotKing = 110924, NotPossible = 110925, HasGift = 110117 };
constexpr int kingsOffice = 1800, firstKingdom = 1;

constexpr int giftMessage = 110934, goldReward = 5;

// `total` is how many of this package a king may give in his reign, as the record of gifts is
// cleared when the throne changes hands. The position in `resources` is the resource code.
struct Package {
    int id, nameId, total, gold;
    std::array<int, 4> resources;
};
// The ids must run from 1 without gaps, because findPackage uses them as positions. Amounts left
// out are 0.
constexpr Package packages[] = {
    {1, 110931, 1, 2000, {500000, 500000, 80000, 20000}}, {2, 110932, 10, 500, {100000, 100000}}, {3, 110933, 50, 0, {20000, 20000}}};

// Returns null for an unknown id, which can come from a request; 1 to 3 are valid.
const Package* findPackage(int id) { return id >= 1 && id <= int(std::size(packages)) ? &packages[id - 1] : nullptr; }

// Only appends. The caller must first remove the office's former holder and any other office of
// this lord, or there would be two entries.
void seat(kept::Court& court, int office, const ExLiteUser& lord) {
    kept::Holder& holder = *court.add_holders();
    holder.set_office(office);
    *holder.mutable_lord() = lord;
    holder.set_since(worldTime());
}

kept::Court neighboursCourt(Realm& realm, int kingdom) {
    const int offices[] = {216001, 216002, 216004, 216009};
    kept::Court court;
    // Marks the court as filled, so that courtIn doesn't build it again and overwrite later
    // changes.
    court.set_is_seated(true);
    seat(court, kingsOffice, firstKing(kingdom));
    // Get one neighbour more than there are offices: the king may be among them, and is skipped.
    const auto lords = neighbours(int(std::size(offices)) + 1, kingdom);
    // The king is entry 0, so with n holders the next office is number n - 1: the first officer is
    // seated when there is 1 holder and gets offices[0]. The loop ends with 5 holders, the king
    // and four officers.
    for (size_t i = 0; court.holders_size() <= int(std::size(offices)); ++i)
        if (lords[i] != court.holders(0).lord().userid()) seat(court, offices[court.holders_size() - 1], lordWithId(realm, lords[i]));
    // The record starts with one gift to the first officer, so one of the ten packages of this
    // kind is already used.
    kept::KingsGift& gift = *court.add_gifts();
    gift.set_id(packages[1].id);
    *gift.mutable_receiver() = court.holders(1).lord();
    gift.set_time(worldTime());
    return court;
}

/// Returns the kingdom's court, which is empty until `courtIn` has been called for it.
kept::Court& storedCourt(Realm& realm, int kingdom) {
    // The first kingdom has a place of its own in the realm; the others are in a map, where
    // looking one up adds an empty court if there is none.
    return kingdom == firstKingdom ? realm.of<kept::Court>() : (*realm.of<kept::OtherCourts>().mutable_by_kingdom())[kingdom];
}

// Returns the stored court, so changes made through the reference are kept. Use this and not
// storedCourt where the neighbours must be in their places.
kept::Court& courtIn(Realm& realm, int kingdom) {
    kept::Court& court = storedCourt(realm, kingdom);
    if (!court.is_seated()) court = neighboursCourt(realm, kingdom);
    return court;
}

/// Returns the court of the kingdom in which the player lives.
kept::Court& ownCourt(Session& session) { return courtIn(session.realm(), kingdomOf(session.player())); }

/// Returns a copy of the kingdom's court with the present names of its members.
kept::Court courtOf(Realm& realm, int kingdom) {
    kept::Court court = courtIn(realm, kingdom);
    // Update the players' entries: their names and portraits may have changed since they took office.
    for (kept::Holder& holder : *court.mutable_holders())
        if (const auto player = realm.players.find(holder.lord().userid()); player != realm.players.end())
            *holder.mutable_lord() = alliances::lordOf(player->second);
    return court;
}

// Searches all kingdoms and returns 0 for a lord without an office. It doesn't fill courts, so a
// neighbour's office is found only after courtIn has been called for his kingdom.
int officeOf(Realm& realm, const std::string& uid) {
    for (int kingdom = firstKingdom; Land::isKingdom(kingdom); ++kingdom)
        for (const kept::Holder& holder : storedCourt(realm, kingdom).holders())
            if (holder.lord().userid() == uid) return holder.office();
    return 0;
}

double effectOf(int office, int effect) {
    const Row& row = tables::row("office", office);
    // The two columns are parallel lists. With "50;51" and "10;20", for example, effect 51 has the
    // value 20. If one list is longer, its surplus is ignored, and an effect that isn't listed
    // gives 0.
    const std::vector<std::string> effects = split(row.text("para1"), ';'), values = split(row.text("para2"), ';');
    for (size_t i = 0; i < std::min(effects.size(), values.size()); ++i)
        if (std::atoi(effects[i].c_str()) == effect) return std::atof(values[i].c_str());
    return 0;
}

// True for the king of any kingdom. The commands then change ownCourt, so they rely on the king
// living in the kingdom he rules, which is where enthrone seats him.
bool isKing(Session& session) { return officeOf(session.realm(), session.player().uid) == kingsOffice; }

// For a lord without an alliance the result is left empty, and describe then sends it like any
// other.
ExAllianceLite allianceOf(Realm& realm, const ExLiteUser& lord) {
    ExAllianceLite described;
    if (const kept::Alliance* alliance = alliances::allianceOf(realm, lord.userid())) alliances::describe(*alliance, described);
    return described;
}

JsonObject describe(Realm& realm, const ExLiteUser& lord) {
    const ExAllianceLite alliance = allianceOf(realm, lord);
    return {{"uid", lord.userid()},
            {"name", lord.nickname()},
            {"pic", game::portraitName(lord.pic())},
            {"abbr", alliance.abbrname()},
            {"alliancename", alliance.name()}};
}

/// Clears this office, and any other office that the lord with this user id holds.
void unseat(Session& session, int office, const std::string& uid) {
    auto& holders = *ownCourt(session).mutable_holders();
    // Step forward only past entries that stay, because erase already returns the next one.
    for (auto holder = holders.begin(); holder != holders.end();) {
        if (holder->office() != office && holder->lord().userid() != uid) {
            ++holder;
            continue;
        }
        // Tell the client before erasing, while the entry still has the name and the id.
        session.pushNamed("push.kingdom.officer.cls", JsonObject{{"o", holder->lord().nickname()}, {"uid", holder->lord().userid()}});
        holder = holders.erase(holder);
    }
}

void install(Session& session, int office, const ExLiteUser& lord) {
    // Clears the office and the lord's former one, so that in this court an office has one holder
    // and a lord one office. `lord` must not refer to an entry of the court, because that entry
    // may be erased here before it is seated.
    unseat(session, office, lord.userid());
    seat(ownCourt(session), office, lord);
    session.pushNamed("push.kingdom.officer.add", JsonObject{{"o", lord.nickname()}, {"officer", office}});
}

int listOfficers(Session& session, const DceWorldOpt& request, DseWorldOpt& reply) {
    // The check comes first, since a court and a name are looked up by this number.
    if (!Land::isKingdom(request.serverid())) return NotNow;
    reply.set_serverid(request.serverid());
    reply.set_regionname(nameOfKingdom(session.realm(), request.serverid()));
    // A copy with refreshed names, so nothing done to it here is stored.
    const kept::Court court = courtOf(session.realm(), request.serverid());
    for (const kept::Holder& holder : court.holders()) {
        ExOfficeData& office = *reply.add_office();
        office.set_officeid(holder.office());
        office.set_time(holder.since());
        *office.mutable_user() = holder.lord();
        *office.mutable_aln() = allianceOf(session.realm(), holder.lord());
    }
    return Granted;
}

std::string tellOfficers(Session& session, Dictionary* params) {
    // Without a kingdom in the request, the answer is about the player's own.
    const int kingdom = params->has("serverId") ? params->intForKey("serverId") : kingdomOf(session.player());
    if (!Land::isKingdom(kingdom)) return Command::refusal(NotPossible);
    const kept::Court court = courtOf(session.realm(), kingdom);
    JsonList officers;
    for (const kept::Holder& holder : court.holders())
        officers.add(describe(session.realm(), holder.lord()).add("positionId", holder.office()));
    return JsonObject{{"kingdomName", nameOfKingdom(session.realm(), kingdom)}, {"officers", officers}};
}

// Compares with the present name of every kingdom, the king's own included, so renaming to the
// same name is refused. An empty name is refused too. Upper and lower case count as different.
bool isFreeName(Realm& realm, const std::string& name) {
    for (int kingdom = firstKingdom; Land::isKingdom(kingdom); ++kingdom)
        if (nameOfKingdom(realm, kingdom) == name) return false;
    return !name.empty();
}

std::string changeOffice(Session& session, int act, int office, const std::string& uid) {
    const ExLiteUser lord = lordWithId(session.realm(), uid);
    // The throne changes hands only through handOver. An empty nickname means that no lord was
    // found. The king can't name himself, because unseat would remove him from the throne along
    // with his other entries.
    if (office == kingsOffice || !tables::row("office", office) || lord.nickname().empty() || uid == session.player().uid)
        return Command::refusal(NotPossible);
    // unseat clears both the office and the lord. If they didn't belong together, one request
    // would dismiss two officers.
    if (act == Dismiss && officeOf(session.realm(), uid) != office) return Command::refusal(NotPossible);
    if (act == Appoint)
        install(session, office, lord);
    else
        unseat(session, office, uid);
    return describe(session.realm(), lord).add("posId", office);
}

std::string execute(Session& session, Dictionary* params) {
    // Every act needs the king's office, so it is checked once, before the kind of act is read.
    if (!isKing(session)) return Command::refusal(NotKing);
    kept::Court& court = ownCourt(session);
    // The part that the announcements of banner, name and palace have in common.
    JsonObject news{{"kingName", session.player().name}, {"serverId", kingdomOf(session.player())}};
    switch (const int act = params->intForKey("type")) {
        case Appoint:
        case Dismiss: return changeOffice(session, act, params->intForKey("posId"), params->stringForKey("uid"));
        case ChangeBanner:
            court.set_banner(params->stringForKey("banner"));
            session.pushNamed("push.kingdom.banner", news.add("banner", court.banner()));
            return "{}";
        case Rename:
            // The same test as for "kingdom.check.name", repeated because the name may have been
            // taken since, or never checked.
            if (!isFreeName(session.realm(), params->stringForKey("name"))) return Command::refusal(NotPossible);
            court.set_name(params->stringForKey("name"));
            session.pushNamed("push.kingdom.name", news.add("name", court.name()));
            return "{}";
        case ChangePalace:
            court.set_palace(params->stringForKey("palace"));
            session.pushNamed("push.kingdom.throne.pic", news);
            return "{}";
        default: return Command::refusal(NotPossible);
    }
}

std::string handOver(Session& session, Dictionary* params) {
    const ExLiteUser heir = lordWithId(session.realm(), params->stringForKey("uid"));
    if (!isKing(session) || heir.nickname().empty()) return Command::refusal(NotKing);
    // If the king chooses himself, crown returns at once and nothing changes, not even the record
    // of gifts.
    crown(session, heir);
    return "{}";
}

// Counts the entries in the record; no separate counter is kept, so clearing the record makes all
// packages available again.
int givenOf(const kept::Court& court, int id) {
    return int(std::count_if(court.gifts().begin(), court.gifts().end(), [id](const kept::KingsGift& gift) { return gift.id() == id; }));
}

JsonList rewardsOf(const Package& package) {
    JsonList rewards;
    const auto add = [&rewards](size_t type, int amount) {
        // Amounts of 0 are left out. Package 3 has no gold, so its list has just the two
        // resources, 20000 each.
        if (amount) rewards.add(JsonObject{{"type", type}, {"value", amount}});
    };
    add(goldReward, package.gold);
    for (size_t type = 0; type < package.resources.size(); ++type) add(type, package.resources[type]);
    return rewards;
}

/// Sends the king's gift. A player receives it by mail; a neighbour writes a letter of thanks.
void sendPackage(Session& session, const Package& package, const std::string& uid) {
    if (session.realm().players.count(uid)) {
        ExMail mail = noticeOf(package.nameId, giftMessage);
        if (package.gold) mail.mutable_reward()->add_money(package.gold);
        // Zeros are added here, unlike in rewardsOf, because an amount in the mail has no type
        // beside it and only its position tells which resource it is.
        for (const int amount : package.resources) mail.mutable_reward()->add_res(amount);
        fileMail(session.realm().players.at(uid), mail);
    } else if (ExMail letter = letterFrom(uid); !letter.senderid().empty()) {
        addLine(letter, uid, "Your gift has arrived, my liege. Thank you!");
        deliverMail(session, letter);
    }
}

std::string tellPackages(Session& session, Dictionary*) {
    JsonList list;
    for (const Package& package : packages)
        list.add(JsonObject{{"presentId", package.id},
                            {"pDialogId", package.nameId},
                            {"total", package.total},
                            {"usedCount", givenOf(ownCourt(session), package.id)},
                            {"reward", rewardsOf(package)}});
    return JsonObject{{"List", list}};
}

std::string give(Session& session, Dictionary* params) {
    if (!isKing(session)) return Command::refusal(NotKing);
    kept::Court& court = ownCourt(session);
    const Package* package = findPackage(params->intForKey("presentId"));
    const ExLiteUser receiver = lordWithId(session.realm(), params->stringForKey("toUserId"));
    // The null check must come first, as the next condition uses the package. The first package
    // has a total of 1, so it is refused once one entry with its id is recorded.
    if (!package || givenOf(court, package->id) >= package->total || receiver.nickname().empty()) return Command::refusal(NotPossible);
    if (receiver.userid() == session.player().uid) return Command::refusal(NotPossible);
    // A lord can get one gift in a reign, whatever the package.
    for (const kept::KingsGift& gift : court.gifts())
        if (gift.receiver().userid() == receiver.userid()) return Command::refusal(HasGift);
    kept::KingsGift& gift = *court.add_gifts();
    gift.set_id(package->id);
    *gift.mutable_receiver() = receiver;
    gift.set_time(worldTime());
    sendPackage(session, *package, receiver.userid());
    return "{}";
}

std::string tellGifts(Session& session, Dictionary*) {
    const kept::Court& court = ownCourt(session);
    std::string king;
    // The name stays empty if nobody holds the throne.
    for (const kept::Holder& holder : court.holders())
        if (holder.office() == kingsOffice) king = holder.lord().nickname();
    JsonList list;
    // The package is used without a null check, so the record must only hold ids from `packages`,
    // as give and neighboursCourt ensure.
    for (const kept::KingsGift& gift : court.gifts())
        list.add(JsonObject{
            {"toUserName", gift.receiver().nickname()}, {"pDialogId", findPackage(gift.id())->nameId}, {"sendTime", gift.time()}});
    return JsonObject{{"kingName", king}, {"list", list}};
}

/// In games saved by earlier versions, a player who had won the throne of another kingdom than the first is king of the first one. Makes
/// him king of the kingdom in which he lives.
void correctThrone(Session& session) {
    Realm& realm = session.realm();
    const std::string uid = session.player().uid;
    const kept::Holder* king = crownedKing(realm, firstKingdom);
    // Leave the first kingdom alone if a neighbour or another player rules it, or if the player
    // really lives there.
    if (!king || king->lord().userid() != uid || kingdomOf(session.player()) == firstKingdom) return;
    // Must come before enthrone, which does nothing for someone who is already king anywhere.
    // Clearing also removes the mark that the court is filled, so neighbours take their places
    // again at the next courtIn. The name, banner, palace and gifts go as well.
    storedCourt(realm, firstKingdom).Clear();
    enthrone(realm, uid);
}

void tellOwnOffice(Session& session, DseInit& state) {
    // First, so that the office sent below is the one he holds after the correction.
    correctThrone(session);
    if (const int office = officeOf(session.realm(), session.player().uid)) state.mutable_lord()->set_officeid(office);
}

const Operations<DceWorldOpt, DseWorldOpt> listing({op::world::ListOfficers}, listOfficers);
const OnLogIn ownOffice(tellOwnOffice);
// Store the office with the player, because his effects are calculated without access to the realm.
const OnChange noting([](Session& session) {
    PlayerState& player = session.player();
    player.of<kept::Office>().set_id(officeOf(session.realm(), player.uid));
});
// Adds to the sum, so bonuses from other sources are kept.
const OnEffect bonuses([](const PlayerState& player, int id, double& sum) { sum += effectOf(player.of<kept::Office>().id(), id); });
const Command officers("kingdom.officers", tellOfficers);
const Command acts("kingdom.king.exec", execute);
const Command heir("kingdom.king.choose", handOver);
const Command banner("kingdom.banner", [](Session& session, Dictionary*) { return JsonObject{{"banner", ownCourt(session).banner()}}; });
const Command nameCheck("kingdom.check.name", [](Session& session, Dictionary* params) -> std::string {
    return isFreeName(session.realm(), params->stringForKey("name")) ? R"({"success": true})" : R"({"success": false})";
});
const Command gifts("Get.King.Present.Info", tellPackages);
const Command giving("Send.King.Present", give);
const Command given("Get.King.Present.Record", tellGifts);
}

std::string nameOfKingdom(Realm& realm, int kingdom) {
    // Uses the stored court as it is, so that asking for names, as isFreeName does for all
    // kingdoms, doesn't fill courts.
    const kept::Court& court = storedCourt(realm, kingdom);
    // Kingdoms count from 1 and the list from 0. The number must be that of an existing kingdom,
    // since it isn't checked here.
    return court.has_name() ? court.name() : Land::kingdoms()[size_t(kingdom - 1)];
}

// Returns null while the first king, a neighbour, still rules or the court is empty. The pointer
// leads into the stored court and must not be used after its holders change.
const kept::Holder* crownedKing(Realm& realm, int kingdom) {
    for (const kept::Holder& holder : storedCourt(realm, kingdom).holders())
        if (holder.office() == kingsOffice && holder.lord().userid() != firstKing(kingdom).userid()) return &holder;
    return nullptr;
}

// Works without a session, so the client isn't told. Someone who isn't a player, or who is already
// king, changes nothing.
void enthrone(Realm& realm, const std::string& uid) {
    if (!realm.players.count(uid) || officeOf(realm, uid) == kingsOffice) return;
    kept::Court& court = courtIn(realm, kingdomOf(realm.players.at(uid)));
    auto& holders = *court.mutable_holders();
    // Both the old king and any other office of the new one in this court go, so that he is seated
    // just once.
    const auto makesWay = [&uid](const kept::Holder& holder) { return holder.office() == kingsOffice || holder.lord().userid() == uid; };
    holders.erase(std::remove_if(holders.begin(), holders.end(), makesWay), holders.end());
    seat(court, kingsOffice, lordWithId(realm, uid));
    // A new king starts with an empty record and can give every package again.
    court.clear_gifts();
}

void crown(Session& session, const ExLiteUser& lord) {
    // Return before anything is cleared, or a king crowned again would get a new supply of gifts.
    if (officeOf(session.realm(), lord.userid()) == kingsOffice) return;
    // This is the court where the session's player lives, even if the new king is another lord.
    install(session, kingsOffice, lord);
    ownCourt(session).clear_gifts();
    const int kingdom = kingdomOf(session.player());
    session.pushNamed("push.kingdom.king", JsonObject{{"kingName", lord.nickname()},
                                                      {"allianceName", allianceOf(session.realm(), lord).name()},
                                                      {"serverId", kingdom},
                                                      {"kingdomName", nameOfKingdom(session.realm(), kingdom)}});
}

void leaveCourt(Realm& realm, const std::string& uid) {
    const int office = officeOf(realm, uid);
    if (!office) return;
    // The kingdom is taken from where the player lives now, so this must be called while he still
    // lives in the one whose court he leaves. A holder of an office who isn't among the players
    // makes `at` throw.
    const int kingdom = kingdomOf(realm.players.at(uid));
    kept::Court& court = courtIn(realm, kingdom);
    // The first king gets the throne back when a player gives it up. An officer's place simply
    // stays empty.
    const ExLiteUser heir = office == kingsOffice ? firstKing(kingdom) : ExLiteUser();
    auto& holders = *court.mutable_holders();
    const auto leaves = [&](const kept::Holder& holder) {
        // The returning king also leaves any office he was given meanwhile, as otherwise he would
        // be seated twice.
        return holder.lord().userid() == uid || holder.lord().userid() == heir.userid();
    };
    holders.erase(std::remove_if(holders.begin(), holders.end(), leaves), holders.end());
    if (office != kingsOffice) return;
    seat(court, kingsOffice, heir);
    court.clear_gifts();
}

double officeEffect(Realm& realm, const std::string& uid, int effect) {
    // Fill all courts first, because officeOf looks only at what is stored and would miss
    // neighbours in kingdoms not used so far.
    for (int kingdom = firstKingdom; Land::isKingdom(kingdom); ++kingdom) courtIn(realm, kingdom);
    return effectOf(officeOf(realm, uid), effect);
}

}
