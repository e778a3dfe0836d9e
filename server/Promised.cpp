/*
 * Clears every field of a reply that its operation is not listed for. `keepPromised` finds the
 * pool by the name of the reply's message type, goes through the fields that are set and asks
 * `isPromised` about each. The tables are constants built at program start and matched by number
 * and by field name, so a field that a handler newly sends reaches the client only once it is
 * listed here.
 */
#include "Promised.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

#include <map>
#include <set>
#include <string>
#include <vector>

namespace server {

namespace {
using Fields = std::set<std::string>;

// Every field of an entry holds for every operation of the same entry. Operations that differ in a
// single field therefore need separate entries, like 1 and 2 of the city, where only 1 has
// "armyType".
struct Promise {
    std::set<int> operations;
    Fields fields;
};

/// Of a reply whose fields are a pool for many operations. An operation without a promise brings only the common fields.
struct Pool {
    // Allowed whatever the operation is, even for a number that no entry names.
    Fields common;
    // The order has no meaning. If two entries named the same operation, it would be allowed the
    // fields of both.
    std::vector<Promise> promises;
};

// Operation 6 keeps "type", "ret" and "army"; "money" set in the same reply would be cleared.
// Operation 3 has no entry and keeps only "type" and "ret".
const Pool city = {{"type", "ret"},
                   {
                       {{1, 61}, {"money", "res", "army", "armyType", "queue"}},
                       {{2}, {"money", "res", "army", "queue"}},
                       {{4, 5}, {"armyType", "army"}},
                       {{6}, {"army"}},
                       {{11, 12, 14, 15, 16}, {"money", "res", "building", "queue"}},
                       {{17}, {"money"}},
                       {{21}, {"res", "building"}},
                       {{22}, {"money", "res", "building"}},
                       {{23}, {"money", "res"}},
                       {{24}, {"money", "res", "queue"}},
                       {{32, 33, 34}, {"money", "queue", "science", "cureArmy"}},
                       {{35}, {"res", "queue"}},
                       {{41}, {"money", "res", "queue", "science"}},
                       {{42}, {"money", "res", "science"}},
                       {{43}, {"science"}},
                       {{51}, {"money", "res", "queue", "cureArmy"}},
                       {{52, 53}, {"money", "res", "cureArmy"}},
                       {{62}, {"money", "res", "armyType", "queue"}},
                       {{63}, {"money", "res", "armyType", "wall"}},
                       {{64}, {"armyType", "wall"}},
                       {{71}, {"res", "pray"}},
                       {{72}, {"money", "res", "pray"}},
                       {{81}, {"money", "res", "bldList"}},
                   }};

// The numbers count only within their pool: 1 here has nothing to do with 1 of the city. The names
// must be spelled exactly as in the message definition, since they are compared as text.
const Pool alliance = {{"type", "ret"},
                       {
                           {{1}, {"selfAln", "helpcount", "applycount", "fightInfo"}},
                           {{2, 3}, {"alnLst", "totalCnt"}},
                           {{4, 61}, {"liteUser", "alnLst"}},
                           {{5}, {"alnEvt"}},
                           {{11, 16, 44}, {"selfAln", "money"}},
                           {{12, 13}, {"nameCheckRet"}},
                           {{21, 22, 28, 43}, {"selfAln"}},
                           {{25, 31, 32}, {"liteUser"}},
                           {{42}, {"tarUserID", "tarRank"}},
                           {{51}, {"selfAln", "help"}},
                           {{64}, {"enable"}},
                           {{66}, {"comment"}},
                           {{71}, {"fightInfo"}},
                           {{75}, {"record"}},
                           {{76}, {"reinforceInfo"}},
                       }};

// The totals "money" and "res" are common here, so they pass for each operation and the entries
// need not repeat them. In the other pools they have to stand in the entry.
const Pool world = {{"type", "ret", "serverID", "money", "res"},
                    {
                        {{1, 22, 84}, {"march"}},
                        {{3}, {"gridID", "timeStamp", "march", "worldPT"}},
                        {{4}, {"worldPT", "march"}},
                        {{5}, {"worldPT"}},
                        {{21}, {"fightInfo"}},
                        {{27}, {"scoutNeed"}},
                        {{28}, {"army", "march"}},
                        {{29}, {"curReinforceArmyCnt", "maxReinforceArmyCnt"}},
                        {{41, 42}, {"gridID"}},
                        {{43, 44}, {"crossMoveCity"}},
                        {{51, 52, 53, 54}, {"fPoint"}},
                        {{61, 62}, {"cityDefValue", "lastCityDefTime"}},
                        {{71}, {"alnGrids"}},
                        {{82}, {"kingBtlRecord"}},
                        {{83}, {"totalPage", "kingHistory"}},
                        {{86}, {"regionName", "office"}},
                    }};

// Only operations 1, 2 and 32 may bring "money", and none may bring "res".
const Pool lord = {{"type", "ret"},
                   {
                       {{1}, {"money", "nickName"}},
                       {{2}, {"money", "pic"}},
                       {{4}, {"nameCanUse"}},
                       {{21}, {"reward"}},
                       {{32}, {"money", "item"}},
                       {{41}, {"state"}},
                   }};

// Operation 11 alone may bring the page and the counts together with the mails; 23 brings just the
// number of unread ones.
const Pool mail = {{"type", "ret"},
                   {
                       {{1, 2, 12, 13, 14, 15, 25}, {"mail"}},
                       {{11}, {"mail", "unread", "total", "page", "mailGroup"}},
                       {{23}, {"unread"}},
                   }};

// The keys must equal what `GetTypeName` returns, which for a message in a package includes the
// package. A type that is absent here is left unfiltered.
const std::map<std::string, const Pool*> pools = {
    {"DseBaseModify", &city}, {"DseAllianceOpt", &alliance}, {"DseWorldOpt", &world}, {"DsePlayerModify", &lord}, {"DseMailOpt", &mail}};

// Looks through the entries first and falls back on the common fields, so an unknown operation
// still gets those.
bool isPromised(const Pool& pool, int operation, const std::string& field) {
    for (const Promise& promise : pool.promises)
        if (promise.operations.count(operation) && promise.fields.count(field)) return true;
    return pool.common.count(field) > 0;
}
}

void keepPromised(google::protobuf::Message& reply, int operation) {
    const auto pool = pools.find(reply.GetTypeName());
    // Replies of other types have no pool and go out unchanged.
    if (pool == pools.end()) return;
    std::vector<const google::protobuf::FieldDescriptor*> fields;
    // Lists only the fields that are set, and repeated ones only if they are not empty. The list
    // is a copy, so clearing fields in the loop below does not disturb it.
    reply.GetReflection()->ListFields(reply, &fields);
    for (const auto* field : fields)
        if (!isPromised(*pool->second, operation, field->name())) reply.GetReflection()->ClearField(&reply, field);
}

}
