/*
 * Serves one client's connection to the game: it cuts the arriving bytes into frames, logs the
 * player in with the first one and answers each later one. A request's function runs in `attempt`,
 * which undoes its changes if it refuses. `attempt` in turn runs in `watch`, which compares the
 * lord and the quests before and after. Pushes gather in `m_afterwards` meanwhile, and
 * `sendPushes` sends them behind the reply, so that the client has the answer before the news that
 * it caused. Everything bound for the client as a frame leaves through `sendFrame`.
 */
#include "Session.h"

#include <algorithm>

#include "Classes/net/Frames.h"
#include "Classes/net/MessageIds.h"
#include "DseAuthState.pb.h"
#include "DsePlayerPush.pb.h"
#include "DseTaskPush.pb.h"
#include "engine/base/Dictionary.h"
#include "engine/device/Json.h"
#include "engine/device/Log.h"
#include "server/Answers.h"
#include "server/Commands.h"
#include "server/German.h"
#include "server/Hooks.h"
#include "server/ReplyFields.h"
#include "server/city/City.h"
#include "server/lord/Research.h"
#include "server/quests/Quests.h"
#include "server/worldTime.h"

namespace server {

using google::protobuf::Message;
using namespace game::frames;

namespace {
// The index of frames that answer no numbered request: pushes and the log-in state. A reply
// repeats the index of its request instead.
constexpr std::uint32_t unaskedIndex = 0xFFFFFFFF;

// Returns null unless the message has a single int32 field of this name. Callers can thus try
// "type" or "ret" on any message; protobuf's reflection would abort the program on a field of
// another type.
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

/// Serializes a message, with its texts in the language of the client's log-in.
std::string worded(Session& session, const Message& message) {
    if (!speaksGerman(session)) return message.SerializeAsString();
    const std::unique_ptr<Message> translated(message.New());
    translated->CopyFrom(message);
    putIntoGerman(*translated, session.realm());
    return translated->SerializeAsString();
}
}

// Goes past `m_afterwards` and `m_ready`, so it overtakes pushes that are still waiting and also
// reaches a client that is not ready.
void Session::push(const Message& message) { sendFrame(message.GetTypeName(), unaskedIndex, worded(*this, message)); }

// The text is fixed here, so later changes to the message or the player do not alter a waiting
// push.
void Session::pushAfter(const Message& message) {
    if (m_ready) m_afterwards.push_back({message.GetTypeName(), worded(*this, message), false});
}

void Session::pushNamed(const std::string& name, const std::string& json) {
    if (m_ready) m_afterwards.push_back({name, fillMarks(json, *this), true});
}

// The flag must be set first, or `pushAfter` would ignore the pushes of the hooks.
void Session::setReady() {
    m_ready = true;
    OnReady::run(*this);
}

// Handles every complete frame in `in` and leaves an incomplete rest for the next call. The log-in
// line has only its length in front; later frames also carry an id and an index. If the log-in
// fails, `m_player` stays null and the loop does not start.
void Session::readFrames() {
    if (!m_player) {
        if (in.size() < requestLengthSize) return;
        const size_t length = readNumber(in.data(), requestLengthSize);
        if (in.size() < requestLengthSize + length) return;
        const std::string line = in.substr(requestLengthSize, length);
        in.erase(0, requestLengthSize + length);
        logIn(line);
    }
    constexpr int headerSize = requestLengthSize + countedHeaderSize;
    while (m_player && in.size() >= headerSize) {
        const size_t length = readNumber(in.data(), requestLengthSize);
        // The length includes the id and the index. A smaller one would make the subtraction for
        // the payload wrap around; an equal one means an empty payload.
        if (length < countedHeaderSize) return drop();
        if (in.size() < requestLengthSize + length) return;
        const int id = int(readNumber(in.data() + requestLengthSize, idSize));
        const std::uint32_t index = readNumber(in.data() + requestLengthSize + idSize, indexSize);
        const std::string payload = in.substr(headerSize, length - countedHeaderSize);
        in.erase(0, requestLengthSize + length);
        answer(id, index, payload);
    }
}

// Expects "a", the player's key and the token, separated by commas. In "a,200001,t" the commas are
// at 1 and 8, so the key is the 6 characters from position 2. A line with fewer than two commas is
// refused.
void Session::logIn(const std::string& line) {
    const size_t first = line.find(','), last = line.rfind(',');
    DseAuthState state;
    const bool known =
        first != std::string::npos && first != last && line.substr(0, first) == "a" && line.substr(last + 1) == m_server.m_token;
    const auto player = known ? realm().players.find(line.substr(first + 1, last - first - 1)) : realm().players.end();
    state.set_pass(player != realm().players.end());
    state.set_type(state.pass() ? 0 : 1);
    state.set_leftmin(0);
    state.set_todayfirstlogin(false);
    sendFrame("DseAuthState", unaskedIndex, state.SerializeAsString());
    if (state.pass()) {
        // Points into the realm's own records, so what the requests change is changed there.
        m_player = &player->second;
    } else {
        // Not `drop`, which would discard the queued refusal.
        close();
    }
}

// The name alone decides the types of the request and the reply. The operation is known only after
// parsing, and then selects the function.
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
    // A request with operation 3 counts under both {name, 0} and {name, 3}, so the entry with 0 is
    // the total for the name.
    ++m_server.m_counts[{name, 0}];
    if (operation) ++m_server.m_counts[{name, operation}];
    const GameServer::SimulatedFault fault = m_server.takeFault(name, operation);
    if (fault.isLost) return hangUp();
    const Answer::Function& function = findAnswer(name, operation)->function;
    if (!answer->reply) {
        // Without a type of reply, the request stands in for it to fit the function's signature. A
        // result other than 0 still undoes the changes.
        attempt([&] { return function(*this, *request, *request) == 0; });
        return fault.closes ? hangUp() : sendPushes();
    }

    std::unique_ptr<Message> reply(answer->reply->New());
    set(*reply, "type", operation);
    // A simulated refusal skips the function but still passes through `attempt`, so what is due
    // happens as with a real one.
    int result = fault.refusal;
    attempt([&] {
        if (!result) result = function(*this, *request, *reply);
        return result == 0;
    });
    // The function may have filled in part of the reply before it refused, so start again with an
    // empty one.
    if (result) {
        reply.reset(answer->reply->New());
        set(*reply, "type", operation);
    }
    // Done before `sendReply` fills in `ret`, which therefore needs no listing when it is set
    // there.
    removeUnspecifiedFields(*reply, operation);
    sendReply(*reply, index, result, fault);
}

void Session::sendReply(Message& reply, std::uint32_t index, int result, const GameServer::SimulatedFault& fault) {
    if (const auto* leftOut = reply.GetDescriptor()->FindFieldByName(fault.leftOut)) reply.GetReflection()->ClearField(&reply, leftOut);
    // Keep a `ret` that the answer has set itself: some replies report success by another number than 0.
    const auto* ret = reply.GetDescriptor()->FindFieldByName("ret");
    if (!ret || !reply.GetReflection()->HasField(reply, ret)) set(reply, "ret", result);
    // The function has already run: if it granted the request, its changes stay although the
    // client never hears of them.
    if (fault.closes) return hangUp();
    // Unreadable payload for tests: a field whose declared length is greater than the rest of the message.
    const std::string broken("\x0a\x7f?");
    sendFrame(reply.GetTypeName(), index, fault.broken ? broken : worded(*this, reply), fault.late);
    // The same delay keeps the pushes from overtaking the reply.
    sendPushes(fault.late);
}

// Emptying `in` also ends the loop in `readFrames`.
void Session::hangUp() {
    in.clear();
    m_afterwards.clear();
    drop();
}

// Answers a command by name with a parsed JSON dictionary, or null if nobody is logged in or the
// command is unknown. A simulated refusal also works for a command that has no function.
engine::Dictionary* Session::answerCommand(const std::string& name, engine::Dictionary* params) {
    const Command::Function* function = Command::find(name);
    const int refusal = m_server.takeFault(name, 0).refusal;
    if (!m_player || (!function && !refusal)) return nullptr;
    engine::Dictionary* answer = nullptr;
    attempt([&] {
        const std::string json = refusal ? Command::refusal(refusal) : (*function)(*this, params);
        answer = dynamic_cast<engine::Dictionary*>(engine::Json::parse(fillMarks(json, *this), name).toObject());
        // An "errorCode" undoes the changes, but the dictionary is still returned, so the caller
        // can see the error.
        return answer && answer->stringForKey("errorCode").empty();
    });
    sendPushes();
    return answer;
}

void Session::tick() {
    if (!m_ready) return;
    watch([this] {
        endDays();
        OnTick::run(*this);
    });
    sendPushes();
}

// `ending` refers to the player's own record, so each day ends once. With 5 stored and today being
// 8, days 5, 6 and 7 end and 8 remains. A stored 0 means that no day has been noted yet: counting
// starts today and nothing ends.
void Session::endDays() {
    int& ending = m_player->currentDay;
    if (!ending) ending = worldDay();
    for (; ending < worldDay(); ++ending) {
        // For day 5 this is 6 * day - 1, the last second before day 6. The object lives only for
        // one pass, so the loop's condition is evaluated outside it.
        const AtTime lastSecond((ending + 1) * day - 1);
        City::settle(*m_player);
        if (!m_ready) endDueResearch(*m_player);
        OnDayEnd::run(*this);
    }
}

void Session::watch(const std::function<void()>& work) {
    const DsePlayerPush knownLord = m_player->lordNews();
    const DseTaskPush knownQuests = questsOf(*m_player);
    work();
    // Runs before the comparison, so that what these hooks change is pushed, too.
    OnChange::run(*this);
    const DsePlayerPush lord = m_player->lordNews();
    if (lord.SerializeAsString() != knownLord.SerializeAsString()) pushAfter(lord);
    const DseTaskPush quests = questNews(knownQuests, *m_player);
    if (quests.task_size()) pushAfter(quests);
}

void Session::attempt(const std::function<bool()>& work) {
    watch([&] {
        // Run no ticks while the client is loading its state, because it would miss their pushes.
        const bool mayAct = m_ready || !m_isLogInSent;
        if (mayAct) endDays();
        City::settle(*m_player);
        if (mayAct) OnTick::run(*this);
        // Send pushes about earlier events before the answer.
        sendPushes();
        // Copied after everything due has happened, so a refusal undoes only what `work` did and
        // not the passing of time.
        const PlayerState player = *m_player;
        const Records common = realm();
        if (work()) return;
        *m_player = player;
        // The cast limits the assignment to the shared records; other parts of the realm, such as
        // its players, are not replaced. The pushes cleared next would tell of changes that no
        // longer exist.
        static_cast<Records&>(realm()) = common;
        m_afterwards.clear();
    });
    // Set even after a refusal, because settling and ticks may have changed the player.
    m_server.m_isChanged = true;
}

void Session::sendPushes(double afterSeconds) {
    // The list is emptied before the loop, so a push added while the carrier runs waits for the
    // next call and does not disturb the iteration. Named pushes go to the carrier without the
    // delay, or are lost if there is none.
    for (const Push& push : std::exchange(m_afterwards, {})) {
        if (!push.isNamed)
            sendFrame(push.name, unaskedIndex, push.content, afterSeconds);
        else if (m_server.m_carrier)
            m_server.m_carrier(push.name, push.content);
    }
}

void Session::sendFrame(const std::string& name, std::uint32_t index, const std::string& payload, double afterSeconds) {
    std::string frame;
    appendNumber(frame, std::uint32_t(payload.size() + countedHeaderSize), replyLengthSize);
    appendNumber(frame, std::uint32_t(game::messageIds::of(name)), idSize);
    appendNumber(frame, index, indexSize);
    frame += payload;
    m_heldFrames.push_back(std::move(frame));
    // With `m_joined` at 3, two frames wait and the third sends all of them as one piece, with its
    // own delay. At 0 or 1 each frame leaves at once.
    if (int(m_heldFrames.size()) < m_server.m_joined) return;
    std::string joined;
    for (const std::string& each : m_heldFrames) joined += each;
    m_heldFrames.clear();
    send(std::move(joined), afterSeconds);
}

}
