/*
 * Founds alliances and changes their names, tags, texts, flags and rank titles. Both paths
 * validate the whole request first, then take the gold through pay, and only then touch the
 * alliance, so a refusal leaves gold and records as they were. Names and tags share the same rules
 * for letters and for being unique in the realm. The prices are constants read through cost, which
 * other alliance code calls too.
 */
#include <boost/algorithm/string/predicate.hpp>

#include "Classes/model/pictureNames.h"
#include "Classes/model/rules/limits.h"
#include "Classes/net/operations.h"
#include "DceAllianceOpt.pb.h"
#include "DseAllianceOpt.pb.h"
#include "server/Answers.h"
#include "server/Constants.h"
#include "server/Refusal.h"
#include "server/Session.h"
#include "server/alliance/Cooperation.h"
#include "server/world/OwnCity.h"

// Founding an alliance, its names and its settings.

namespace server::alliances {

namespace {
using Request = DceAllianceOpt;
using Reply = DseAllianceOpt;
constexpr size_t longestText = 800, tagLength = 3;
constexpr int ranks = 5;

// Allows ASCII letters, digits and inner spaces, so the size in bytes equals the number of
// letters. "admin" is refused anywhere and in any case, which also rules out "Badminton".
// `shortest` must be at least 1, because front() and back() need a name that is not empty.
bool isFit(const std::string& name, size_t shortest, size_t longest) {
    const auto isAllowed = [](unsigned char letter) { return letter == ' ' || (letter < 128 && std::isalnum(letter)); };
    if (name.size() < shortest || name.size() > longest || name.front() == ' ' || name.back() == ' ') return false;
    return std::all_of(name.begin(), name.end(), isAllowed) && !boost::algorithm::icontains(name, "admin");
}

// Compares one text field, chosen by its getter, over all alliances of the realm and without
// regard to case. The player's own alliance is included, so its present name counts as taken, even
// with other capitals.
bool isTaken(Session& session, const std::string& text, const std::string& (ExAllianceBase::*field)() const) {
    const auto& all = session.realm().of<kept::Alliances>().all();
    return std::any_of(all.begin(), all.end(),
                       [&](const kept::Alliance& each) { return boost::algorithm::iequals((each.base().*field)(), text); });
}

int checkName(Session& session, const std::string& name) {
    if (!isFit(name, rules::shortestAllianceName, rules::longestAllianceName)) return UnfitName;
    return isTaken(session, name, &ExAllianceBase::name) ? NameTaken : Granted;
}

int checkTag(Session& session, const std::string& tag) {
    if (!isFit(tag, 1, rules::longestAllianceTag)) return UnfitName;
    return isTaken(session, tag, &ExAllianceBase::abbrname) ? NameTaken : Granted;
}

// The request itself is always granted; the verdict is in namecheckret, which is set to true when
// the name or tag is not usable.
int check(Session& session, const Request& request, Reply& reply) {
    const ExAllianceBase& base = request.base();
    reply.set_namecheckret(
        (request.type() == op::alliance::CheckName ? checkName(session, base.name()) : checkTag(session, base.abbrname())) != Granted);
    return Granted;
}

/// Returns the name's first letters, or a number if another alliance already uses those.
std::string freeTag(Session& session, const std::string& name) {
    // "Red Wolves" gives "RED". If that is taken, the numbers 100, 101 and so on are tried until
    // one is free.
    std::string tag;
    for (const unsigned char letter : name)
        if (letter != ' ' && tag.size() < tagLength) tag += char(std::toupper(letter));
    for (int number = 100; isTaken(session, tag, &ExAllianceBase::abbrname); ++number) tag = std::to_string(number);
    return tag;
}

// Must be the last check before a change, since it takes the gold at once. A price of 0 passes and
// adds no money to the reply.
int pay(Session& session, int price, Reply& reply) {
    if (session.player().gold < price) return TooLittleGold;
    if (price) reply.add_money(session.player().gold -= price);
    return Granted;
}

int found(Session& session, const Request& request, Reply& reply) {
    if (own(session)) return InOneAlready;
    if (const int refusal = checkName(session, request.base().name())) return refusal;
    if (request.base().intro().size() > longestText) return NotNow;
    const ExLiteUser founder = lordOf(session.player());
    // Below the free level the founder pays: with a level of 10, a city of level 9 pays and one of
    // level 10 does not.
    const int price = founder.citylv() < cost(FreeFoundingLevel) ? cost(FoundingPrice) : 0;
    // The request carries the amount the client expects to pay. A higher price is refused rather
    // than charged.
    if (request.gold() < price) return PriceChanged;
    if (const int refusal = pay(session, price, reply)) return refusal;
    // Copies chosen fields instead of the whole request, so the tag and the icon are set here,
    // whatever the client sent.
    ExAllianceBase base;
    base.set_name(request.base().name());
    base.set_abbrname(freeTag(session, base.name()));
    base.set_intro(request.base().intro());
    base.set_language(request.base().language());
    base.set_icon(1);
    kept::Alliance& alliance = add(session.realm(), kingdomOf(session.player()), base);
    alliance.set_isintrotyped(true);
    admit(session.realm(), alliance, founder, Leader);
    fillMembership(session.realm(), founder.userid(), *reply.mutable_selfaln());
    return Granted;
}

// Each field present in the change needs its own right, and the first one missing refuses the
// whole request. Fields that are absent are not checked, and absent texts count as empty.
int checkChange(Session& session, const ExAllianceBase& change) {
    const std::pair<bool, const char*> needs[] = {{change.has_name(), "name"},
                                                  {change.has_abbrname(), "briefname"},
                                                  {change.has_intro(), "slogan"},
                                                  {change.has_announce(), "announcement"},
                                                  {change.has_icon(), "flag"},
                                                  {change.has_recruit(), "recruitment"},
                                                  {change.has_language(), "alliancelanguage"},
                                                  {change.rankname_size() > 0, "rankname"}};
    for (const auto& [isChanged, right] : needs)
        if (const int refusal = isChanged ? checkRight(session, right) : Granted) return refusal;
    if (const int refusal = change.has_name() ? checkName(session, change.name()) : Granted) return refusal;
    if (const int refusal = change.has_abbrname() ? checkTag(session, change.abbrname()) : Granted) return refusal;
    if (change.has_icon() && (change.icon() < 1 || change.icon() > game::flagCount)) return NotNow;
    for (const std::string& title : change.rankname())
        if (title.size() > rules::longestTitle) return UnfitName;
    return std::max(change.intro().size(), change.announce().size()) > longestText ? NotNow : Granted;
}

/// Changes the ranks' titles. An empty title leaves the present one.
void takeTitles(ExAllianceBase& base, const ExAllianceBase& change) {
    for (int rank = 0; rank < std::min(ranks, change.rankname_size()); ++rank) {
        // Adds an empty title where the alliance has none yet, so set_rankname always finds an
        // entry at this index.
        if (rank == base.rankname_size()) base.add_rankname();
        if (!change.rankname(rank).empty()) base.set_rankname(rank, change.rankname(rank));
    }
}

int changeSettings(Session& session, const Request& request, Reply& reply) {
    kept::Alliance* alliance = own(session);
    if (!alliance) return InNone;
    ExAllianceBase change = request.base();
    if (const int refusal = checkChange(session, change)) return refusal;
    // The first change of the tag is free: tagchanges is 0 then and becomes 1 below, so the second
    // one costs TagPrice.
    const bool isTagPaid = change.has_abbrname() && alliance->tagchanges() > 0;
    // A bool counts as 0 or 1, so the prices of all changed parts add up.
    const int price = change.has_name() * cost(NamePrice) + isTagPaid * cost(TagPrice) + change.has_icon() * cost(FlagPrice);
    if (const int refusal = pay(session, price, reply)) return refusal;
    alliance->set_tagchanges(alliance->tagchanges() + change.has_abbrname());
    takeTitles(*alliance->mutable_base(), change);
    // MergeFrom appends repeated fields, so titles left in here would be added again behind those
    // that takeTitles has set. The town name is dropped because checkChange does not cover it.
    change.clear_rankname();
    change.clear_townname();
    // A copy, because the merge overwrites the tag and retagResults needs the old one.
    const std::string oldTag = alliance->base().abbrname();
    // Overwrites only the fields set in the change and keeps the others.
    alliance->mutable_base()->MergeFrom(change);
    if (change.has_intro()) alliance->set_isintrotyped(true);
    if (change.has_abbrname()) retagResults(session.realm(), *alliance, oldTag);
    describe(*alliance, *reply.mutable_selfaln()->mutable_aln());
    return Granted;
}

const Constants freeFounding("alliance_cost", FreeFoundingLevel, "10"), offeredFlags("player_max", OfferedFlags, "7");
const Operations<Request, Reply> founding({op::alliance::Found}, found), checking({op::alliance::CheckName, op::alliance::CheckTag}, check),
    changing({op::alliance::ChangeSettings}, changeSettings);
}

// The enumerator's number selects the value within "alliance_cost".
int cost(Cost which) { return int(constant("alliance_cost", which)); }

}
