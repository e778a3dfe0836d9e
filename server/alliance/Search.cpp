/*
 * Answers name searches and the member list with rows of JSON. A search walks through the whole
 * kingdom, keeps the entries that `holdsKey` accepts, turns each into a row, and leaves it to
 * `pageOf` to cut out the page asked for. Nothing is remembered between requests, so each further
 * page runs the search again. The member list takes the same lord rows but skips both the filter
 * and the paging.
 */
#include <boost/algorithm/string/predicate.hpp>

#include "Classes/model/languageCodes.h"
#include "Classes/model/pictureNames.h"
#include "engine/base/Dictionary.h"
#include "server/Commands.h"
#include "server/German.h"
#include "server/JsonObject.h"
#include "server/Session.h"
#include "server/alliance/Alliances.h"
#include "server/world/OwnCity.h"

// The search for lords and alliances of the player's kingdom by a part of their name, and the member list of the player's alliance.

namespace server::alliances {

namespace {
// Together they allow five pages of results; later matches are counted but cannot be reached.
constexpr int pageSize = 8, mostListed = 40;

// The caller supplies the tag. "serverId" is the kingdom of the asking player, not one read from
// `lord`, so pass only lords of that kingdom.
JsonObject lordRow(Session& session, const ExLiteUser& lord, const std::string& tag) {
    return {{"uid", lord.userid()},
            {"name", lord.nickname()},
            {"abbr", tag},
            {"pic", game::portraitName(lord.pic())},
            {"power", lord.power()},
            {"rank", lord.alliancerank()},
            {"online", lord.online()},
            {"pointId", lord.pos()},
            {"mainCityLv", lord.citylv()},
            {"serverId", kingdomOf(session.player())}};
}

// Upper and lower case are treated alike and the text may stand anywhere in the name. An empty
// text is part of every name and therefore finds everything.
bool holdsKey(const std::string& name, const engine::Dictionary* params) {
    // The page for inviting lords sends the search text as "name", the other searches as "key".
    return boost::algorithm::icontains(name, params->stringForKey(params->has("name") ? "name" : "key"));
}

std::string pageOf(const std::vector<JsonObject>& rows, const engine::Dictionary* params) {
    // The clamp turns page 0 or a negative one into the first and keeps the product below small
    // for huge numbers. `total` counts all matches, even those beyond `mostListed`.
    const int page = std::clamp(params->intForKey("page"), 1, mostListed), total = int(rows.size());
    JsonList list;
    // The end is the smallest of three limits. With 19 rows, page 3 lists rows 16 to 18; page 6
    // would start at row 40 and so stays empty, however many rows there are.
    for (int i = (page - 1) * pageSize; i < std::min({page * pageSize, total, mostListed}); ++i) list.add(rows[i]);
    return JsonObject{{"key", params->stringForKey("key")}, {"page", page}, {"total", total}, {"max", mostListed}, {"list", list}};
}

std::string findLords(Session& session, engine::Dictionary* params) {
    std::vector<JsonObject> rows;
    for (const ExLiteUser& lord : everybodyIn(session.realm(), kingdomOf(session.player()))) {
        if (!holdsKey(lord.nickname(), params)) continue;
        // Null for a lord without an alliance, who is listed with an empty tag.
        const kept::Alliance* alliance = allianceOf(session.realm(), lord.userid());
        rows.push_back(lordRow(session, lord, alliance ? alliance->base().abbrname() : ""));
    }
    return pageOf(rows, params);
}

std::string findAlliances(Session& session, engine::Dictionary* params) {
    std::vector<JsonObject> rows;
    for (const kept::Alliance* alliance : alliancesIn(session.realm(), kingdomOf(session.player()))) {
        const ExAllianceBase& base = alliance->base();
        // Either the name or the tag may match; an alliance matching in both still gives one row.
        if (!holdsKey(base.name(), params) && !holdsKey(base.abbrname(), params)) continue;
        ExAlliance record;
        describe(*alliance, record);
        // Must come after `describe`, which fills the record, and before the row is built. Name
        // and tag are taken from `base` instead, so the row shows the very words that were
        // searched.
        if (speaksGerman(session)) putIntoGerman(record, session.realm());
        rows.push_back({{"uid", std::to_string(record.id())},
                        {"alliancename", base.name()},
                        {"abbr", base.abbrname()},
                        {"icon", game::flagName(base.icon())},
                        {"intro", record.base().intro()},
                        {"recruit", base.recruit()},
                        {"language", game::languageCode(record.base().language())},
                        {"learderUid", record.leaderid()},
                        {"learderName", record.leadername()},
                        {"curMember", record.uesrcnt()},
                        {"maxMember", record.maxusercnt()},
                        {"fightpower", record.power()},
                        {"serverId", kingdomOf(session.player())}});
    }
    return pageOf(rows, params);
}

// Sends all members at once, in the order in which the alliance holds them.
std::string listMembers(Session& session, engine::Dictionary*) {
    const kept::Alliance* alliance = own(session);
    if (!alliance) return Command::refusal(InNone);
    JsonList list;
    for (const ExLiteUser& member : alliance->members()) list.add(lordRow(session, member, alliance->base().abbrname()));
    return JsonObject{{"list", list}};
}

// `findLords` serves two commands, whose search texts arrive under different keys; `holdsKey`
// copes with both.
const Command invitationSearch("world.search.user", findLords), memberList("al.rank", listMembers);
const Command lordSearch("search.player", findLords), allianceSearch("search.alliance", findAlliances);
}

}
