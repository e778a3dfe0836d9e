/*
 * Maps message names to ids and back with one table, and derives from it which reply belongs to a
 * request. NetManager stores the results of answerTo and operationIn for a request that has
 * callbacks, and compares them with an arriving message to tell the real reply from a push that
 * carries the same index.
 */
#include "Classes/net/MessageIds.h"

#include <google/protobuf/unknown_field_set.h>

#include <set>
#include <unordered_map>

namespace game::messageIds {

namespace {
struct Row {
    int id;
    const char* name;
};

// A request and its reply are paired only by the part of the name after the first three letters,
// so both rows must spell it alike.
const Row rows[] = {
    // Ids of requests
    {1024, "DceAllianceOpt"},
    {1026, "DceBaseModify"},
    {1027, "DceBuyItem"},
    {1028, "DceChat"},
    {1029, "DceChatRecord"},
    {1031, "DceGetUserInfo"},
    {1032, "DceHeartbeat"},
    {1033, "DceInit"},
    {1035, "DceLogout"},
    {1036, "DceMailOpt"},
    {1037, "DcePlayerModify"},
    {1038, "DceRegionLst"},
    {1039, "DceScienceLst"},
    {1041, "DceSynUserData"},
    {1042, "DceUseItem"},
    {1043, "DceWorldOpt"},
    {1044, "DceTaskReward"},
    {1045, "DceSimpleRank"},
    {1046, "DceVersion"},
    {1047, "DceActivityRank"},
    {1048, "DceBanUserChat"},
    {1049, "DceWorldPush"},
    {1050, "DceGMMail"},
    {1051, "DceActivityThreeDays"},
    // Ids of replies and pushes
    {513, "DseAllianceOpt"},
    {514, "DseAlliancePush"},
    {515, "DseAuthState"},
    {516, "DseBagItemLst"},
    {517, "DseBaseModify"},
    {519, "DseBuyItem"},
    {520, "DseChatRecord"},
    {522, "DseGetUserInfo"},
    {523, "DseHeartbeat"},
    {524, "DseInit"},
    {525, "DseLoad"},
    {526, "DseLogout"},
    {527, "DseMailOpt"},
    {528, "DseMailPush"},
    {529, "DsePlayerModify"},
    {530, "DsePushChat"},
    {531, "DseRegionLst"},
    {532, "DseScienceLst"},
    {534, "DseSynUserData"},
    {535, "DseUseItem"},
    {537, "DseWorldOpt"},
    {538, "DseWorldPush"},
    {539, "DsePlayerPush"},
    {540, "DseSimpleRank"},
    {541, "DseTaskReward"},
    {542, "DseTaskPush"},
    {543, "DseVersion"},
    {544, "DseActivityRank"},
    {545, "DseBanUserChat"},
    {546, "DsePayPush"},
    {547, "DseGMMail"},
    {548, "DseExceptionPush"},
    {549, "DseActivityThreeDays"},
};
}

int of(const std::string& messageName) {
    // Built at the first call and never destroyed, so it can also be used while static objects are
    // being constructed or destroyed.
    static const auto* ids = [] {
        auto* map = new std::unordered_map<std::string, int>;
        for (const Row& row : rows) map->emplace(row.name, row.id);
        return map;
    }();
    auto found = ids->find(messageName);
    return found == ids->end() ? 0 : found->second;
}

std::string nameOf(int id) {
    for (const Row& row : rows)
        if (row.id == id) return row.name;
    return "";
}

// 1032 is "DceHeartbeat", which becomes "DseHeartbeat" and gives 523. 1028 becomes "DseChat",
// which has no row, so the result is 0. NetManager grants such a request once the reply to a later
// one arrives.
int answerTo(int requestId) {
    const std::string request = nameOf(requestId);
    return request.empty() ? 0 : of("Dse" + request.substr(3));
}

int operationIn(int id, const std::string& payload) {
    // These messages serve many operations, so a reply's message id alone does not show which request it answers. The operation code does:
    // it is in field 1, `type`. The names are without the prefix "Dce" or "Dse".
    static const std::set<std::string> kinds = {"AllianceOpt", "BaseModify", "MailOpt", "PlayerModify", "WorldOpt"};
    constexpr int typeField = 1;
    const std::string name = nameOf(id);
    // Parsing into unknown fields needs no message type, so one loop serves requests and replies
    // alike.
    google::protobuf::UnknownFieldSet fields;
    // The check for an empty name must come first, because substr(3) throws on an empty string.
    if (name.empty() || !kinds.count(name.substr(3)) || !fields.ParseFromString(payload)) return 0;
    int operation = 0;
    // There is no break: if the field occurs more than once, the last value counts, as in
    // protobuf's own parsing of a singular field.
    for (int i = 0; i < fields.field_count(); ++i)
        if (fields.field(i).number() == typeField && fields.field(i).type() == google::protobuf::UnknownField::TYPE_VARINT)
            operation = static_cast<int>(fields.field(i).varint());
    return operation;
}

}
