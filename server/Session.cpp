#include "Session.h"

#include <algorithm>

#include "Classes/net/MessageIds.h"
#include "DseAuthState.pb.h"
#include "DsePlayerPush.pb.h"
#include "DseTaskPush.pb.h"
#include "engine/device/Log.h"
#include "server/Answers.h"
#include "server/city/City.h"
#include "server/quests/Quests.h"

namespace server {

using google::protobuf::Message;

namespace {
constexpr std::uint32_t unaskedIndex = 0xFFFFFFFF;

std::uint32_t readNumber(const std::string& bytes, size_t at, int count) {
    std::uint32_t value = 0;
    for (int i = 0; i < count; ++i) value = value << 8 | std::uint8_t(bytes[at + i]);
    return value;
}

void writeNumber(std::string& bytes, std::uint32_t value, int count) {
    for (int i = count - 1; i >= 0; --i) bytes += char(value >> (8 * i));
}

const google::protobuf::FieldDescriptor* wholeNumber(const Message& message, const char* field) {
    const auto* found = message.GetDescriptor()->FindFieldByName(field);
    return found && found->cpp_type() == found->CPPTYPE_INT32 && !found->is_repeated() ? found : nullptr;
}

int operationOf(const Message& request) {
    const auto* field = wholeNumber(request, "type");
    return field ? request.GetReflection()->GetInt32(request, field) : 0;
}

void set(Message& reply, const char* field, int value) {
    if (const auto* found = wholeNumber(reply, field)) reply.GetReflection()->SetInt32(&reply, found, value);
}
}

void Session::push(const Message& message) { sendFrame(message.GetTypeName(), unaskedIndex, message.SerializeAsString()); }

void Session::pushAfter(const Message& message) { m_afterwards.emplace_back(message.GetTypeName(), message.SerializeAsString()); }

void Session::readFrames() {
    if (!m_player) {
        if (in.size() < 2 || in.size() < 2 + readNumber(in, 0, 2)) return;
        const size_t length = readNumber(in, 0, 2);
        const std::string line = in.substr(2, length);
        in.erase(0, 2 + length);
        logIn(line);
    }
    while (m_player && in.size() >= 8) {
        const size_t length = readNumber(in, 0, 2);
        if (length < 6) return drop();
        if (in.size() < 2 + length) return;
        const int id = int(readNumber(in, 2, 2));
        const std::uint32_t index = readNumber(in, 4, 4);
        const std::string payload = in.substr(8, length - 6);
        in.erase(0, 2 + length);
        answer(id, index, payload);
    }
}

void Session::logIn(const std::string& line) {
    const size_t first = line.find(','), last = line.rfind(',');
    DseAuthState state;
    const bool known =
        first != std::string::npos && first != last && line.substr(0, first) == "a" && line.substr(last + 1) == m_server.m_token;
    const auto player = known ? m_server.m_players.find(line.substr(first + 1, last - first - 1)) : m_server.m_players.end();
    state.set_pass(player != m_server.m_players.end());
    state.set_type(state.pass() ? 0 : 1);
    state.set_leftmin(0);
    state.set_todayfirstlogin(false);
    sendFrame("DseAuthState", unaskedIndex, state.SerializeAsString());
    if (state.pass()) {
        m_player = &player->second;
    } else {
        close();
    }
}

void Session::answer(int id, std::uint32_t index, const std::string& payload) {
    const std::string name = game::messageIds::nameOf(id);
    const Answer* answer = findAnswer(name);
    if (!answer) {
        engine::log::warning("The local server has no answer to request %d %s", id, name.c_str());
        return;
    }
    const std::unique_ptr<Message> request(answer->request->New());
    if (!request->ParseFromString(payload)) return drop();

    const int operation = operationOf(*request);
    ++m_server.m_counts[{name, 0}];
    if (operation) ++m_server.m_counts[{name, operation}];
    const GameServer::Trouble trouble = m_server.takeTrouble(name, operation);
    const DsePlayerPush known = m_player->lordNews();
    const DseTaskPush knownQuests = questsOf(*m_player);
    City::settle(*m_player);
    if (!answer->reply) {
        answer->function(*this, *request, *request);
        return;
    }

    std::unique_ptr<Message> reply(answer->reply->New());
    set(*reply, "type", operation);
    int result = trouble.refusal;
    if (!result) {
        const PlayerState before = *m_player;
        result = answer->function(*this, *request, *reply);
        if (result) *m_player = before;
        tellLord(known);
        tellQuests(knownQuests);
    }
    if (result) {
        reply.reset(answer->reply->New());
        set(*reply, "type", operation);
    }
    set(*reply, "ret", result);
    if (trouble.closes) return drop();
    // A field that ends before its length does.
    const std::string broken("\x0a\x7f?");
    sendFrame(reply->GetTypeName(), index, trouble.broken ? broken : reply->SerializeAsString(), trouble.late);
    for (const auto& [type, bytes] : std::exchange(m_afterwards, {})) sendFrame(type, unaskedIndex, bytes, trouble.late);
}

void Session::tellLord(const DsePlayerPush& known) {
    const DsePlayerPush news = m_player->lordNews();
    if (m_ready && news.SerializeAsString() != known.SerializeAsString()) pushAfter(news);
}

void Session::tellQuests(const DseTaskPush& known) {
    const DseTaskPush news = questNews(known, *m_player);
    if (m_ready && news.task_size()) pushAfter(news);
}

void Session::sendFrame(const std::string& name, std::uint32_t index, const std::string& payload, double afterSeconds) {
    std::string frame;
    writeNumber(frame, std::uint32_t(payload.size() + 6), 4);
    writeNumber(frame, std::uint32_t(game::messageIds::of(name)), 2);
    writeNumber(frame, index, 4);
    frame += payload;
    m_held.push_back(std::move(frame));
    if (int(m_held.size()) < m_server.m_joined) return;
    std::string joined;
    for (const std::string& each : m_held) joined += each;
    m_held.clear();
    send(std::move(joined), afterSeconds);
}

}
