#include "Classes/net/DataManager.h"

#include <google/protobuf/message.h>

#include <map>
#include <vector>

#include "Classes/engine.h"
#include "Classes/net/ConnectionDialogs.h"
#include "Classes/net/MessageIds.h"

namespace game {

namespace {
struct Entry {
    const google::protobuf::Message& (*kind)();
    DataManager::Handler handler;
};

/// What features entered at load, when the messages' own tables may not be there yet.
std::vector<Entry>& entered() {
    static std::vector<Entry> entries;
    return entries;
}

std::map<int, Entry>& table() {
    static std::map<int, Entry> entries;
    for (Entry& entry : entered()) entries[messageIds::of(entry.kind().GetTypeName())] = std::move(entry);
    entered().clear();
    return entries;
}

const google::protobuf::Message* prototypeOf(int id) {
    const std::string name = messageIds::nameOf(id);
    if (name.compare(0, 3, "Dse") != 0) return nullptr;
    const auto* type = google::protobuf::DescriptorPool::generated_pool()->FindMessageTypeByName(name);
    return google::protobuf::MessageFactory::generated_factory()->GetPrototype(type);
}
}

DataManager* DataManager::getInstance() {
    static DataManager instance;
    return &instance;
}

void DataManager::enter(const google::protobuf::Message& (*kind)(), Handler handler) { entered().push_back({kind, std::move(handler)}); }

void DataManager::HandleMessage(int id, int index, unsigned length, const std::string& payload) {
    auto found = table().find(id);
    const google::protobuf::Message* kind = found == table().end() ? prototypeOf(id) : &found->second.kind();
    if (!kind) return;
    std::unique_ptr<google::protobuf::Message> reply(kind->New());
    // Half a reward or half a log-in state is worse than none.
    if (!Parse(*reply, payload, id, index, length)) return;
    if (found != table().end()) found->second.handler(*reply, index);
}

bool DataManager::Parse(google::protobuf::Message& message, const std::string& payload, int id, int index, unsigned length) {
    const bool readable = message.ParsePartialFromString(payload);
    if (!readable || !message.IsInitialized())
        ConnectionDialogs::shared()->tell(text::format("MessageError nType:%d nIndex:%d nLength%d", id, index, static_cast<int>(length)));
    return readable;
}

}
