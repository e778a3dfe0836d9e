/*
 * Limits each reply to the fields listed for its operation and logs what it had to remove.
 * `removeUnspecifiedFields` picks the pool by the reply's type name and asks `isSpecified` about
 * each field that is set. Fields that are not listed are cleared, with an error message unless
 * they are mere totals. Whoever lets an operation send a new field must add it to the table here,
 * or clients will not receive it.
 */
#include "ReplyFields.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

#include <map>
#include <set>
#include <string>
#include <vector>

#include "Classes/net/operations.h"
#include "engine/device/Log.h"

namespace server {

namespace {
using Fields = std::set<std::string>;

// One row of a pool: each of the operations may bring each of the fields. An operation that needs
// one field more than its neighbours gets a row of its own, as `TrainAtOnce` and `Train` show.
struct FieldsOfOperations {
    std::set<int> operations;
    Fields fields;
};

/// The fields that a type of reply may have: `common` in every reply, and those of `byOperation` only in replies to the operations
/// that are named there.
struct Pool {
    // Also what remains for an operation without a row.
    Fields common;
    // Rows add up if several name the same operation, and their order does not matter.
    std::vector<FieldsOfOperations> byOperation;
};

// The table is built by a function called on the spot, so that `using namespace` ends with it. The
// pools share names such as `List` and `CheckName`, which would be ambiguous if the namespaces
// were open for the whole file.
const Pool city = [] {
    using namespace op::city;
    // The first braces hold the common fields, the second the rows. A reply to `Move` may thus
    // have "type", "ret" and "money"; a "building" in it would be removed and logged.
    return Pool{{"type", "ret"},
                {
                    {{Train, BuildTraps}, {"money", "res", "army", "armyType", "queue"}},
                    {{TrainAtOnce}, {"money", "res", "army", "queue"}},
                    {{CollectSoldiers, DismissSoldiers}, {"armyType", "army"}},
                    {{DismissWounded}, {"army"}},
                    {{Build, BuildAtOnce, Upgrade, UpgradeAtOnce, Demolish}, {"money", "res", "building", "queue"}},
                    {{Move}, {"money"}},
                    {{Collect}, {"res", "building"}},
                    {{Boost}, {"money", "res", "building"}},
                    {{OpenLand}, {"money", "res"}},
                    {{RentQueue}, {"money", "res", "queue"}},
                    {{SpeedUpForFree, SpeedUpWithItem, SpeedUpWithGold}, {"money", "queue", "science", "cureArmy"}},
                    {{Cancel}, {"res", "queue"}},
                    {{Research}, {"money", "res", "queue", "science"}},
                    {{ResearchAtOnce}, {"money", "res", "science"}},
                    {{Researched}, {"science"}},
                    {{Heal}, {"money", "res", "queue", "cureArmy"}},
                    {{HealAtOnce, CollectHealed}, {"money", "res", "cureArmy"}},
                    {{BuildTrapsAtOnce}, {"money", "res", "armyType", "queue"}},
                    {{CollectTraps}, {"money", "res", "armyType", "wall"}},
                    {{DismissTraps}, {"armyType", "wall"}},
                    {{ListWishes}, {"res", "pray"}},
                    {{Wish}, {"money", "res", "pray"}},
                    {{ListBuildings}, {"money", "res", "bldList"}},
                }};
}();

// `CheckName` here is the one of `op::alliance`, answered with "nameCheckRet"; the one of
// `op::player` further down brings "nameCanUse".
const Pool alliance = [] {
    using namespace op::alliance;
    return Pool{{"type", "ret"},
                {
                    {{State}, {"selfAln", "helpcount", "applycount", "fightInfo"}},
                    {{List, Search}, {"alnLst", "totalCnt"}},
                    {{Members, ListBlocked}, {"liteUser", "alnLst"}},
                    {{Log}, {"alnEvt"}},
                    {{Found, ChangeSettings, ReplaceLeader}, {"selfAln", "money"}},
                    {{CheckName, CheckTag}, {"nameCheckRet"}},
                    {{Join, Withdraw, AcceptInvitation, HandOver}, {"selfAln"}},
                    {{Applicants, RecommendLords, SearchLords}, {"liteUser"}},
                    {{ChangeRank}, {"tarUserID", "tarRank"}},
                    {{ListHelp}, {"selfAln", "help"}},
                    {{MayPost}, {"enable"}},
                    {{ReadBoard}, {"comment"}},
                    {{ListWars}, {"fightInfo"}},
                    {{ListResults}, {"record"}},
                    {{ListGuards}, {"reinforceInfo"}},
                }};
}();

// The totals are common fields here, so they stay in replies to all operations of this pool.
// "serverID" is likewise allowed everywhere.
const Pool world = [] {
    using namespace op::world;
    return Pool{{"type", "ret", "serverID", "money", "res"},
                {
                    {{Enter, MarchDetails, ThroneGarrison}, {"march"}},
                    {{Look}, {"gridID", "timeStamp", "march", "worldPT"}},
                    {{TileDetails}, {"worldPT", "march"}},
                    {{Rebuild}, {"worldPT"}},
                    {{StartMarch}, {"fightInfo"}},
                    {{ScoutingCost}, {"scoutNeed"}},
                    {{ListMarches}, {"army", "march"}},
                    {{RoomForGuards}, {"curReinforceArmyCnt", "maxReinforceArmyCnt"}},
                    {{MoveWithItem, MoveForGold}, {"gridID"}},
                    {{EmigrateWithItem, EmigrateForGold}, {"crossMoveCity"}},
                    {{ListFavourites, AddFavourite, RemoveFavourite, ChangeFavourite}, {"fPoint"}},
                    {{PutOutFire, Repair}, {"cityDefValue", "lastCityDefTime"}},
                    {{AllianceCities}, {"alnGrids"}},
                    {{ThroneBattles}, {"kingBtlRecord"}},
                    {{PastKings}, {"totalPage", "kingHistory"}},
                    {{ListOfficers}, {"regionName", "office"}},
                }};
}();

// `CheckName` may not bring totals: if the server has added "money" to such a reply, it is taken
// out silently.
const Pool lord = [] {
    using namespace op::player;
    return Pool{{"type", "ret"},
                {
                    {{Rename}, {"money", "nickName"}},
                    {{ChangePortrait}, {"money", "pic"}},
                    {{CheckName}, {"nameCanUse"}},
                    {{TakeLevelReward}, {"reward"}},
                    {{ResetTalents}, {"money", "item"}},
                    {{ListStatuses}, {"state"}},
                }};
}();

// Seven operations share the first row, so a field added there is allowed for all of them. For a
// field that only one of them needs, add a separate row.
const Pool mail = [] {
    using namespace op::mail;
    return Pool{{"type", "ret"},
                {
                    {{Write, WriteToAlliance, Read, OpenAllianceConversation, OpenConversation, ReadShared, TakeReward}, {"mail"}},
                    {{List}, {"mail", "unread", "total", "page", "mailGroup"}},
                    {{MarkRead}, {"unread"}},
                }};
}();

// Connects the full type name of a message with its table. A new pool has no effect until it is
// entered here.
const std::map<std::string, const Pool*> pools = {
    {"DseBaseModify", &city}, {"DseAllianceOpt", &alliance}, {"DseWorldOpt", &world}, {"DsePlayerModify", &lord}, {"DseMailOpt", &mail}};

/// Totals of gold and resources. The server adds them to many replies, so `removeUnspecifiedFields` removes them without an error message
/// where they are not listed.
const Fields totals{"money", "res"};

// The field passes if a row names both it and the operation, or if it is common. The comparison is
// exact, so a misspelt name in a table means that the real field is removed.
bool isSpecified(const Pool& pool, int operation, const std::string& field) {
    for (const FieldsOfOperations& entry : pool.byOperation)
        if (entry.operations.count(operation) && entry.fields.count(field)) return true;
    return pool.common.count(field) > 0;
}
}

void removeUnspecifiedFields(google::protobuf::Message& reply, int operation) {
    const auto pool = pools.find(reply.GetTypeName());
    // A type without a pool is not checked at all: its reply keeps its fields and nothing is
    // logged.
    if (pool == pools.end()) return;
    std::vector<const google::protobuf::FieldDescriptor*> fields;
    // Collects the fields that are set before any is cleared, so the loop does not walk over
    // something it changes. Unset fields and empty lists do not appear and so cause no messages.
    reply.GetReflection()->ListFields(reply, &fields);
    for (const auto* field : fields) {
        if (isSpecified(*pool->second, operation, field->name())) continue;
        // Totals are cleared like other fields; the test below decides only about the message.
        reply.GetReflection()->ClearField(&reply, field);
        // For `ChangeRank`, an unlisted "money" goes without a word, while an unlisted "help" is
        // logged with the type, the field and the operation's number. The descriptor outlives the
        // cleared value, so its name can still be read here.
        if (!totals.count(field->name()))
            engine::log::error("%s is sent without '%s', because ReplyFields.cpp does not list this field for operation %d",
                               reply.GetTypeName().c_str(), field->name().c_str(), operation);
    }
}

}
