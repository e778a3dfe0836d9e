#include "Classes/net/DataManager.h"

#include <google/protobuf/message.h>

#include <map>
#include <vector>

#include "Classes/engine.h"
#include "Classes/net/ConnectionDialogs.h"
#include "Classes/net/MessageIds.h"
#include "Classes/net/NetManager.h"
#include "DseHeartbeat.pb.h"

namespace game {

namespace {
constexpr int firstReplyId = 511, lastReplyId = 550;

struct Entry {
    const google::protobuf::Message& (*kind)();
    GrantedBy granted;
    DataManager::Handler handler;
};

/// The message handlers that were registered while the library was loading. Their message ids are not known at that time, so `table` looks
/// them up later.
std::vector<Entry>& entered() {
    static std::vector<Entry> entries;
    return entries;
}

/// Returns true if the server has granted the request. Replies of a kind that has no result code count as granted.
bool isGranted(const google::protobuf::Message& reply, GrantedBy granted) {
    const auto* result = reply.GetDescriptor()->FindFieldByName("ret");
    return !result || reply.GetReflection()->GetInt32(reply, result) == granted.result;
}

std::map<int, Entry>& table() {
    static std::map<int, Entry> entries;
    for (Entry& entry : entered()) entries[messageIds::of(entry.kind().GetTypeName())] = std::move(entry);
    entered().clear();
    return entries;
}
}

// The reply to a heartbeat needs no handling.
static ReplyEntry<DseHeartbeat> s_heartbeat([](const DseHeartbeat&) {});

DataManager* DataManager::getInstance() {
    static DataManager instance;
    return &instance;
}

void DataManager::RegisterHandle() {
    for (int id = firstReplyId; id <= lastReplyId; ++id) NetManager::getInstance()->RegisterHandle(id, &HandleMessage);
}

void DataManager::enter(const google::protobuf::Message& (*kind)(), GrantedBy granted, Handler handler) {
    entered().push_back({kind, granted, std::move(handler)});
}

void DataManager::HandleMessage(int id, int index, unsigned length, const std::string& payload) {
    auto found = table().find(id);
    if (found == table().end()) {
        const std::string name = messageIds::nameOf(id);
        if (!name.empty()) log::warning("Nobody handles %s", name.c_str());
        return;
    }
    std::unique_ptr<google::protobuf::Message> reply(found->second.kind().New());
    // Ignore a damaged message completely. Half a reward or half of the player's state would be worse than none.
    if (!Parse(*reply, payload, id, index, length)) return;
    found->second.handler(*reply, index);
    NetManager::getInstance()->endAnswered(id, index, isGranted(*reply, found->second.granted));
}

bool DataManager::Parse(google::protobuf::Message& message, const std::string& payload, int id, int index, unsigned length) {
    const bool readable = message.ParsePartialFromString(payload);
    if (!readable || !message.IsInitialized())
        ConnectionDialogs::shared()->tell(text::format("MessageError nType:%d nIndex:%d nLength%d", id, index, static_cast<int>(length)));
    return readable;
}

}
