/*
 * Keeps the realm's alliances as lists of lords and answers questions about them. A lord belongs
 * to an alliance if its member list holds an entry with his user id, so most lookups are scans
 * through allianceOf or findMember. admit and dismiss move lords in and out of the member lists
 * and log the event; dismissed neighbours go to a list of loners, while players are found through
 * the realm. Returned pointers lead into these lists and must not be used once their entry is
 * erased. The describe functions and their callers copy the state into protocol messages.
 */
#include "server/alliance/Alliances.h"

#include "Classes/model/city/cityTypes.h"
#include "DseInit.pb.h"
#include "server/Neighbours.h"
#include "server/Refusal.h"
#include "server/Session.h"
#include "server/Tables.h"
#include "server/world/OwnCity.h"
#include "server/worldTime.h"

namespace server::alliances {

namespace {
enum EventKind { Joined = 3, Left = 4 };
// The rows of the table "alliancerights" are numbered from here by rank: an Officer, rank 4, has
// row 7104.
constexpr int rightsOfNoRank = 7100, keptEvents = 30;
/// An alliance's id is the id of its kingdom times this number, plus a running number.
constexpr int idsPerKingdom = 100000;

void note(kept::Alliance& alliance, EventKind kind, const ExLiteUser& lord) {
    // Clients identify events by their time, so it must be unique.
    const int time = std::max(worldTime(), alliance.events().empty() ? 0 : alliance.events().rbegin()->time() + 1);
    // Makes room before adding, so that the list never grows beyond `keptEvents`; the oldest event
    // goes first.
    if (alliance.events_size() == keptEvents) alliance.mutable_events()->erase(alliance.events().begin());
    ExAlnEvent& event = *alliance.add_events();
    event.set_etype(kind);
    event.set_time(time);
    event.set_abbr1(alliance.base().abbrname());
    event.set_name1(lord.nickname());
}

// Without a leader, as in an alliance fresh from add(), this returns the shared default message,
// so callers read an empty id and name and need no null check.
const ExLiteUser& leaderOf(const kept::Alliance& alliance) {
    for (const ExLiteUser& member : alliance.members())
        if (member.alliancerank() == Leader) return member;
    return ExLiteUser::default_instance();
}

void tellAtLogIn(Session& session, DseInit& init) {
    fillMembership(session.realm(), session.player().uid, *init.mutable_alliance());
    init.mutable_alliance()->set_isfirstjoin(session.player().of<kept::Membership>().hasleftone());
    // Must follow fillMembership, which puts the id there; without an alliance the field's default
    // is copied.
    init.set_allianceid(init.alliance().aln().id());
}

/// Updates the player's entry in the member list after changes to his name, power and so on.
void refreshMember(Session& session) {
    kept::Alliance* alliance = own(session);
    if (!alliance) return;
    // findMember cannot return null here, because own() found the alliance by this very entry.
    ExLiteUser& member = *findMember(*alliance, session.player().uid);
    // MergeFrom overwrites only what lordOf sets. The alliance id and the rank are not among it,
    // so they survive; a plain assignment would erase them.
    member.MergeFrom(lordOf(session.player()));
}

const OnLogIn loggingIn(tellAtLogIn);
const OnTick refreshing(refreshMember);
}

kept::Alliance* find(Realm& realm, int id) {
    for (kept::Alliance& alliance : *realm.of<kept::Alliances>().mutable_all())
        if (alliance.id() == id) return &alliance;
    return nullptr;
}

// Scans the members of one alliance after the other and stops at the first match, so it relies on
// a lord being in one alliance at most.
kept::Alliance* allianceOf(Realm& realm, const std::string& uid) {
    for (kept::Alliance& alliance : *realm.of<kept::Alliances>().mutable_all())
        if (findMember(alliance, uid)) return &alliance;
    return nullptr;
}

kept::Alliance* own(Session& session) { return allianceOf(session.realm(), session.player().uid); }

ExLiteUser* findMember(kept::Alliance& alliance, const std::string& uid) {
    for (ExLiteUser& member : *alliance.mutable_members())
        if (member.userid() == uid) return &member;
    return nullptr;
}

int ownRank(Session& session) {
    kept::Alliance* alliance = own(session);
    return alliance ? findMember(*alliance, session.player().uid)->alliancerank() : 0;
}

int checkRight(Session& session, const std::string& right) {
    const int rank = ownRank(session);
    // Rank 0 has to be caught here, as no rank of the enum leads to row 7100.
    if (!rank) return InNone;
    return tables::row("alliancerights", rightsOfNoRank + rank).number(right) == 1 ? int(Granted) : NoRight;
}

// The integer division drops the running number: 300012 / 100000 is kingdom 3.
int kingdomOfAlliance(const kept::Alliance& alliance) { return alliance.id() / idsPerKingdom; }

std::vector<const kept::Alliance*> alliancesIn(const Realm& realm, int kingdom) {
    std::vector<const kept::Alliance*> found;
    for (const kept::Alliance& alliance : realm.of<kept::Alliances>().all())
        if (kingdomOfAlliance(alliance) == kingdom) found.push_back(&alliance);
    return found;
}

// The pointers lead into the list of loners, so admitting one of these lords invalidates his. Copy
// the entry first if it is needed afterwards.
std::vector<const ExLiteUser*> lonersIn(const Realm& realm, int kingdom) {
    std::vector<const ExLiteUser*> found;
    for (const ExLiteUser& lord : realm.of<kept::Alliances>().loners())
        if (kingdomOfNeighbour(lord.userid()) == kingdom) found.push_back(&lord);
    return found;
}

// Collects copies in three steps: loners, members, and last the players. Players are never put
// among the loners, so one without an alliance would otherwise be missing.
std::vector<ExLiteUser> everybodyIn(const Realm& realm, int kingdom) {
    std::vector<ExLiteUser> lords;
    for (const ExLiteUser* lord : lonersIn(realm, kingdom)) lords.push_back(*lord);
    for (const kept::Alliance* alliance : alliancesIn(realm, kingdom))
        lords.insert(lords.end(), alliance->members().begin(), alliance->members().end());
    for (const auto& [uid, player] : realm.players) {
        // The id is captured under a new name because C++17 lambdas cannot capture a structured
        // binding directly.
        const auto isPlayer = [&id = uid](const ExLiteUser& lord) { return lord.userid() == id; };
        // A player who is a member has already been added with his alliance, and must not appear
        // twice.
        if (kingdomOf(player) == kingdom && std::none_of(lords.begin(), lords.end(), isPlayer)) lords.push_back(lordOf(player));
    }
    return lords;
}

kept::Alliance& add(Realm& realm, int kingdom, const ExAllianceBase& base) {
    kept::Alliances& alliances = realm.of<kept::Alliances>();
    // All kingdoms share one running number; only the part for the kingdom is replaced. After
    // 300012, an alliance in kingdom 5 gets 500013.
    alliances.set_lastid(kingdom * idsPerKingdom + alliances.lastid() % idsPerKingdom + 1);
    kept::Alliance& alliance = *alliances.add_all();
    alliance.set_id(alliances.lastid());
    alliance.set_createtime(worldTime());
    alliance.set_lastapplication(worldTime());
    *alliance.mutable_base() = base;
    return alliance;
}

// Covers both applications and invitations. Lists without this lord stay as they are.
void endCandidacies(Realm& realm, const std::string& uid) {
    for (kept::Alliance& alliance : *realm.of<kept::Alliances>().mutable_all()) {
        strike(alliance.mutable_applicants(), uid);
        strike(alliance.mutable_invited(), uid);
    }
}

// Takes the lord by value, because the caller's entry may be in one of the lists that are struck
// here. The caller must make sure that he is in no alliance and that there is room, since neither
// is checked.
void admit(Realm& realm, kept::Alliance& alliance, ExLiteUser lord, int rank) {
    endCandidacies(realm, lord.userid());
    strike(realm.of<kept::Alliances>().mutable_loners(), lord.userid());
    lord.set_allianceid(alliance.id());
    lord.set_alliancerank(rank);
    // Has to come before the move below, which leaves `lord` without a dependable name.
    note(alliance, Joined, lord);
    *alliance.add_members() = std::move(lord);
}

// Exactly a week counts as long; a lord who is online is never away, whatever his last log-in.
bool isLongAway(const ExLiteUser& lord) { return !lord.online() && worldTime() - lord.lastlogontm() >= week; }

// The lord must be a member, because the result of findMember is used unchecked.
void dismiss(Realm& realm, kept::Alliance& alliance, const std::string& uid) {
    // Copy the member, and use only his copy from now on: `uid` may belong to the entry that is deleted.
    ExLiteUser lord = *findMember(alliance, uid);
    strike(alliance.mutable_members(), lord.userid());
    note(alliance, Left, lord);
    // The copy may become a loner's entry, which must not carry the old alliance or rank.
    lord.clear_allianceid();
    lord.clear_alliancerank();
    // A player only gets a mark that he has left an alliance, which tellAtLogIn reports. A
    // neighbour needs an entry among the loners, or else lonersIn would not find him.
    if (realm.players.count(lord.userid()))
        realm.players.at(lord.userid()).of<kept::Membership>().set_hasleftone(true);
    else
        *realm.of<kept::Alliances>().add_loners() = lord;
}

void enlist(google::protobuf::RepeatedPtrField<kept::Candidate>* list, const ExLiteUser& lord) {
    // A repeated request changes nothing, so `since` keeps the time of the first.
    if (entryOf(*list, lord.userid())) return;
    kept::Candidate& candidate = *list->Add();
    *candidate.mutable_lord() = lord;
    candidate.set_since(worldTime());
}

// Leaves alliance and rank unset; refreshMember depends on that, and other callers must add them
// if they need them.
ExLiteUser lordOf(const PlayerState& player) {
    ExLiteUser lord;
    lord.set_userid(player.uid);
    lord.set_nickname(player.name);
    lord.set_pic(player.pic);
    lord.set_level(player.level);
    lord.set_power(int(player.power()));
    lord.set_pos(player.gridId);
    // With this and the next line the entry counts as present, so isLongAway is false for it.
    lord.set_online(true);
    lord.set_lastlogontm(worldTime());
    // The city's level is that of the castle; it stays unset if the player has none.
    for (const auto& [id, building] : player.buildings)
        if (building.type() == game::FUN_BUILD_CASTLE) lord.set_citylv(building.level());
    return lord;
}

ExLiteUser lordWithId(Realm& realm, const std::string& uid) {
    // The member list comes first, because only its entries hold the rank.
    kept::Alliance* alliance = allianceOf(realm, uid);
    if (alliance) return *findMember(*alliance, uid);
    return realm.players.count(uid) ? lordOf(realm.players.at(uid)) : neighbour(uid);
}

// Players are searched first, so a player wins over a neighbour of the same name.
std::string uidOfLordNamed(const Realm& realm, const std::string& name) {
    for (const auto& [uid, player] : realm.players)
        if (player.name == name) return uid;
    return neighbourNamed(name);
}

void describe(const kept::Alliance& alliance, ExAlliance& record) {
    record.set_id(alliance.id());
    *record.mutable_base() = alliance.base();
    record.set_abbrrenamecnt(alliance.tagchanges());
    record.set_uesrcnt(alliance.members_size());
    record.set_maxusercnt(mostMembers);
    record.set_leaderid(leaderOf(alliance).userid());
    record.set_leadername(leaderOf(alliance).nickname());
    // The total is summed up anew from the member entries at each call, so no stored sum has to be
    // kept up to date.
    int power = 0;
    for (const ExLiteUser& member : alliance.members()) power += member.power();
    record.set_power(power);
}

void describe(const kept::Alliance& alliance, ExAllianceLite& record) {
    record.set_id(alliance.id());
    record.set_name(alliance.base().name());
    record.set_abbrname(alliance.base().abbrname());
    record.set_icon(alliance.base().icon());
    // Copied only if set, so that the client can tell a missing language from a chosen one.
    if (alliance.base().has_language()) record.set_language(alliance.base().language());
    record.set_leader(leaderOf(alliance).nickname());
}

void fillMembership(Realm& realm, const std::string& uid, ExUserAlliance& membership) {
    kept::Alliance* alliance = allianceOf(realm, uid);
    if (!alliance) return;
    describe(*alliance, *membership.mutable_aln());
    membership.set_rank(findMember(*alliance, uid)->alliancerank());
}

void markTile(Realm& realm, ExWorldPoint& tile) {
    // A tile that nobody holds is left unchanged, like that of a lord without an alliance.
    kept::Alliance* alliance = tile.has_user() ? allianceOf(realm, tile.user().userid()) : nullptr;
    if (!alliance) return;
    describe(*alliance, *tile.mutable_aln());
    tile.mutable_user()->set_allianceid(alliance->id());
    tile.mutable_user()->set_alliancerank(findMember(*alliance, tile.user().userid())->alliancerank());
}

// Lists only alliances to which the player has applied; invitations are not included.
void fillApplications(Session& session, ExUserAlliance& membership) {
    for (const kept::Alliance& alliance : session.realm().of<kept::Alliances>().all())
        if (entryOf(alliance.applicants(), session.player().uid)) membership.add_applyallianceid(alliance.id());
}

}
