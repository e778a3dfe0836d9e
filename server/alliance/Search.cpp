#include <boost/algorithm/string/predicate.hpp>

#include "Classes/model/languageCodes.h"
#include "engine/base/Dictionary.h"
#include "engine/device/Json.h"
#include "server/Commands.h"
#include "server/German.h"
#include "server/Session.h"
#include "server/alliance/Alliances.h"
#include "server/portraits.h"
#include "server/world/OwnCity.h"

// The search for lords and alliances of the player's kingdom by a part of their name, and the member list of the player's alliance.

namespace server::alliances {

namespace {
using engine::Json;
constexpr int pageSize = 8, mostListed = 40;

// Names of the alliance flags, in the order of their numbers. Answers to named commands contain the name; the binary protocol uses the
// number.
constexpr const char* flags[] = {"", "Angel", "Blood", "Death", "Fire", "Snow", "Sun", "Wolf"};

std::string field(const char* key, const std::string& value) { return Json::quote(key) + ": " + Json::quote(value) + ", "; }
std::string field(const char* key, std::int64_t value) { return field(key, std::to_string(value)); }
std::string row(Session& session, const std::string& fields) {
    return "{" + fields + R"("serverId": )" + std::to_string(kingdomOf(session.player())) + "}";
}

std::string lordRow(Session& session, const ExLiteUser& lord, const std::string& tag) {
    return row(session, field("uid", lord.userid()) + field("name", lord.nickname()) + field("abbr", tag) +
                            field("pic", portraitName(lord.pic())) + field("power", lord.power()) + field("rank", lord.alliancerank()) +
                            field("online", lord.online()) + field("pointId", lord.pos()) + field("mainCityLv", lord.citylv()));
}

bool holdsKey(const std::string& name, const engine::Dictionary* params) {
    // The page for inviting lords sends the search text as "name", the other searches as "key".
    return boost::algorithm::icontains(name, params->stringForKey(params->has("name") ? "name" : "key"));
}

std::string pageOf(const std::vector<std::string>& rows, const engine::Dictionary* params) {
    const int page = std::clamp(params->intForKey("page"), 1, mostListed), total = int(rows.size());
    std::string list;
    for (int i = (page - 1) * pageSize; i < std::min({page * pageSize, total, mostListed}); ++i)
        list += (list.empty() ? "" : ", ") + rows[i];
    return "{" + field("key", params->stringForKey("key")) + field("page", page) + field("total", total) + field("max", mostListed) +
           R"("list": [)" + list + "]}";
}

std::string findLords(Session& session, engine::Dictionary* params) {
    std::vector<std::string> rows;
    for (const ExLiteUser& lord : everybodyIn(session.realm(), kingdomOf(session.player()))) {
        if (!holdsKey(lord.nickname(), params)) continue;
        const kept::Alliance* alliance = allianceOf(session.realm(), lord.userid());
        rows.push_back(lordRow(session, lord, alliance ? alliance->base().abbrname() : ""));
    }
    return pageOf(rows, params);
}

std::string findAlliances(Session& session, engine::Dictionary* params) {
    std::vector<std::string> rows;
    for (const kept::Alliance* alliance : alliancesIn(session.realm(), kingdomOf(session.player()))) {
        const ExAllianceBase& base = alliance->base();
        if (!holdsKey(base.name(), params) && !holdsKey(base.abbrname(), params)) continue;
        ExAlliance record;
        describe(*alliance, record);
        if (speaksGerman(session)) putIntoGerman(record, session.realm());
        std::string fields = field("uid", record.id()) + field("alliancename", base.name()) + field("abbr", base.abbrname());
        fields +=
            field("icon", flags[base.icon() % std::size(flags)]) + field("intro", record.base().intro()) + field("recruit", base.recruit());
        fields += field("language", game::languageCode(record.base().language()));
        fields += field("learderUid", record.leaderid()) + field("learderName", record.leadername());
        fields += field("curMember", record.uesrcnt()) + field("maxMember", record.maxusercnt()) + field("fightpower", record.power());
        rows.push_back(row(session, fields));
    }
    return pageOf(rows, params);
}

std::string listMembers(Session& session, engine::Dictionary*) {
    const kept::Alliance* alliance = own(session);
    if (!alliance) return Command::refusal(InNone);
    std::string list;
    for (const ExLiteUser& member : alliance->members())
        list += (list.empty() ? "" : ", ") + lordRow(session, member, alliance->base().abbrname());
    return R"({"list": [)" + list + "]}";
}

const Command invitationSearch("world.search.user", findLords), memberList("al.rank", listMembers);
const Command lordSearch("search.player", findLords), allianceSearch("search.alliance", findAlliances);
}

}
