#include "Classes/net/operations.h"
#include "DseAlliancePush.pb.h"
#include "server/Neighbours.h"
#include "server/Session.h"
#include "server/alliance/Alliances.h"
#include "server/world/Land.h"
#include "server/worldTime.h"

// The neighbours' alliances, and what neighbours do on their own: answer applications, accept invitations and apply.

namespace server::alliances {

namespace {
constexpr int answerSeconds = 15, secondsBetweenApplications = 30, mostApplicants = 3;
/// Neighbours join an open alliance without being invited only up to this size, so that others remain to be fought and invited.
constexpr int membersUnasked = 10;

const struct Sample {
    const char *name, *tag;
    int members;
    bool isOpen;
    const char* introduction;
    int leaderAwayDays = 0, kingdom = 1;
} samples[] = {
    {"Iron Oath", "IRO", 18, true, "We keep our word and our walls. New lords are welcome."},
    {"Hearthguard", "HAS", 14, false, "A warm fire for friends, a cold gate for foes. Apply, and we answer soon."},
    {"Long Watch", "TLW", 11, true, "Somebody is always awake here."},
    {"Riverfolk", "RIV", 9, true, "Traders and fishers. We share what we gather."},
    {"Red Harvest", "RED", 8, false, "We march every evening."},
    {"Dawn Riders", "DWN", 7, true, "First in the saddle, last to go home."},
    {"Grey Pack", "GRY", 6, false, "We hunt together."},
    {"Lost Banner", "LST", 5, true, "Our leader has not been seen for a week. Whoever joins becomes an officer.", 9},
    {"Stonecutters", "STN", 5, true, "Builders who help builders."},
    {"Quiet Vale", "QVL", 4, true, ""},
    {"Thornwall", "THW", 3, false, "Few, but hard to get past."},
    {"Last Ember", "EMB", 2, true, "Small today. Grow with us."},
    {"Salt Crown", "SLT", 15, true, "Westmere's oldest alliance. Newcomers from the east are welcome.", 0, 2},
    {"Night Ferry", "FER", 10, false, "We bring everybody home. Apply, and we answer soon.", 0, 2},
    {"Tall Reeds", "TRD", 8, true, "We bend, but we do not break.", 0, 2},
    {"White Heron", "HRN", 6, true, "Patient hunters.", 0, 2},
    {"Sunken Bell", "BEL", 4, false, "Listen, and you will hear us.", 0, 2},
    {"Low Tide", "LOW", 3, true, "", 0, 2},
};

/// Returns a neighbour without an alliance. Every third one is online.
ExLiteUser lonerOf(const std::string& uid, int number) {
    ExLiteUser lord = neighbour(uid);
    lord.set_online(number % 3 == 0);
    lord.set_lastlogontm(worldTime() - (lord.online() ? 0 : (1 + number % 40) * hour));
    return lord;
}

int rankOfPlace(int place) { return place == 0 ? Leader : place <= 2 ? Officer : Veteran - place % 3; }

kept::Alliance& unite(Realm& realm, const Sample& sample, int flag) {
    ExAllianceBase base;
    base.set_name(sample.name);
    base.set_abbrname(sample.tag);
    base.set_intro(sample.introduction);
    base.set_recruit(sample.isOpen);
    base.set_icon(flag);
    kept::Alliance& alliance = add(realm, sample.kingdom, base);
    for (int place = 0; place < sample.members; ++place) {
        const std::vector<const ExLiteUser*> loners = lonersIn(realm, sample.kingdom);
        if (loners.empty()) break;
        // Members are picked at intervals from the list, which is sorted by distance. This way, allies and enemies live side by
        // side.
        ExLiteUser lord = *loners[size_t(place) * 5 % loners.size()];
        if (place == 0 && sample.leaderAwayDays) {
            lord.set_online(false);
            lord.set_lastlogontm(worldTime() - sample.leaderAwayDays * day);
        }
        admit(realm, alliance, lord, rankOfPlace(place));
    }
    return alliance;
}

/// Gives the alliance with an absent leader what has piled up since: posts on its message board, a blocked lord, and applications.
void neglect(kept::Alliance& alliance, const std::vector<const ExLiteUser*>& loners) {
    const char* const words[] = {"Has anybody heard from our leader?", "Not for a week. Two lords are waiting for an answer at our gate.",
                                 "Then somebody else must carry the banner."};
    constexpr int posts = int(std::size(words)), strangers = 3;
    if (alliance.members_size() <= posts || loners.size() < strangers) return;
    for (int i = 0; i < posts; ++i) {
        const ExLiteUser& writer = alliance.members(i + 1);
        ExAlnComment& comment = *alliance.add_comments();
        comment.set_userid(writer.userid());
        comment.set_name(writer.nickname());
        comment.set_pic(writer.pic());
        comment.set_time(worldTime() - (posts - i) * hour);
        comment.set_content(words[i]);
        comment.set_alnid(alliance.id());
        comment.set_alnpic(alliance.base().icon());
        comment.set_alnabbr(alliance.base().abbrname());
    }
    *alliance.add_blocked() = *loners[0];
    for (int i = 1; i < strangers; ++i) enlist(alliance.mutable_applicants(), *loners[i]);
}

void settle(Realm& realm, int kingdom) {
    constexpr int flags = 7;
    auto& loners = *realm.of<kept::Alliances>().mutable_loners();
    for (const std::string& uid : neighbours(INT_MAX, kingdom)) loners.Add(lonerOf(uid, loners.size()));
    kept::Alliance* neglected = nullptr;
    int flag = 3;
    for (const Sample& sample : samples) {
        if (sample.kingdom != kingdom) continue;
        kept::Alliance& alliance = unite(realm, sample, 1 + flag++ % flags);
        if (sample.leaderAwayDays) neglected = &alliance;
    }
    // Add the sample applications last, because a lord's applications are deleted when he becomes a member of an alliance.
    if (neglected) neglect(*neglected, lonersIn(realm, kingdom));
}

void settleAll(Realm& realm) {
    for (int kingdom = 1; Land::isKingdom(kingdom); ++kingdom)
        if (alliancesIn(realm, kingdom).empty()) settle(realm, kingdom);
}

void push(Session& session, op::allianceNews::Code kind) {
    DseAlliancePush push;
    push.set_type(kind);
    if (kind != op::allianceNews::HasNews) fillMembership(session.realm(), session.player().uid, *push.mutable_alliance());
    if (kind == op::allianceNews::Changed) push.mutable_alliance()->clear_rank();
    session.pushAfter(push);
}

bool isDue(const kept::Candidate& candidate, const kept::Alliance& alliance) {
    return worldTime() - candidate.since() >= answerSeconds && alliance.members_size() < mostMembers;
}

void answerApplications(Session& session) {
    for (kept::Alliance& alliance : *session.realm().of<kept::Alliances>().mutable_all()) {
        const kept::Candidate* application = entryOf(alliance.applicants(), session.player().uid);
        if (!application || !isDue(*application, alliance)) continue;
        admit(session.realm(), alliance, lordOf(session.player()));
        return push(session, op::allianceNews::Joined);
    }
}

void acceptInvitation(Session& session, kept::Alliance& alliance) {
    if (alliance.invited().empty() || !isDue(alliance.invited(0), alliance)) return;
    admit(session.realm(), alliance, alliance.invited(0).lord());
    push(session, op::allianceNews::Changed);
    push(session, op::allianceNews::HasNews);
}

void apply(Session& session, kept::Alliance& alliance) {
    const bool isOpen = alliance.base().recruit();
    const bool hasRoom = isOpen ? alliance.members_size() < membersUnasked : alliance.applicants_size() < mostApplicants;
    if (!hasRoom || worldTime() - alliance.lastapplication() < secondsBetweenApplications) return;
    const std::vector<const ExLiteUser*> loners = lonersIn(session.realm(), kingdomOfAlliance(alliance));
    if (loners.empty()) return;
    alliance.set_lastapplication(worldTime());
    const ExLiteUser& lord = *loners[size_t(worldTime()) % loners.size()];
    if (isOpen) {
        admit(session.realm(), alliance, lord);
        push(session, op::allianceNews::Changed);
    } else
        enlist(alliance.mutable_applicants(), lord);
    push(session, op::allianceNews::HasNews);
}

void act(Session& session) {
    // Wait until the client receives pushes, so that the player learns which alliance has accepted him.
    if (!session.isReady()) return;
    kept::Alliance* alliance = own(session);
    if (!alliance) return answerApplications(session);
    acceptInvitation(session, *alliance);
    if (ownRank(session) >= Officer) apply(session, *alliance);
}

/// Updates the neighbours' last log-ins, so that nobody seems away for longer than `longestPause`. Only lords who had been away
/// for a week when the realm began stay away.
void letNeighboursLogIn(Session& session) {
    constexpr int longestPause = 40 * hour;
    kept::Alliances& alliances = session.realm().of<kept::Alliances>();
    if (alliances.all().empty()) return;
    const int start = alliances.all(0).createtime();
    const auto logIn = [start](ExLiteUser& lord) {
        const int pause = worldTime() - lord.lastlogontm();
        if (pause >= longestPause && start - lord.lastlogontm() < week) lord.set_lastlogontm(worldTime() - pause % longestPause);
    };
    for (ExLiteUser& lord : *alliances.mutable_loners()) logIn(lord);
    for (kept::Alliance& alliance : *alliances.mutable_all())
        for (ExLiteUser& member : *alliance.mutable_members())
            if (!session.realm().players.count(member.userid())) logIn(member);
}

const OnNewRealm settling(settleAll);
// Saved games can be older than the second kingdom's alliances.
const OnLogIn completing([](Session& session, DseInit&) { settleAll(session.realm()); });
const OnTick acting(act), loggingIn(letNeighboursLogIn);
}

}
