#include "Classes/net/NetManager.h"

#include <google/protobuf/message.h>

#include "Classes/Ext/Shorthand.h"
#include "Classes/app/Settings.h"
#include "Classes/engine.h"
#include "Classes/net/ConnectionDialogs.h"
#include "Classes/net/DataManager.h"
#include "Classes/net/Frames.h"
#include "Classes/net/MessageIds.h"
#include "Classes/receive/account/InitDataParse.h"
#include "Classes/view/popup/WaitInterface.h"
#include "DceHeartbeat.pb.h"
#include "engine/run/Scheduler.h"

namespace game {

namespace {
constexpr int heartbeatId = 1032, heartbeatSeconds = 4;
constexpr int requestRoom = 8192;
constexpr float longestUnnoticedLoss = 2, longestUnasked = 8;
}

NetManager* NetManager::getInstance() {
    static NetManager* instance = nullptr;
    if (instance) return instance;
    instance = new NetManager;
    instance->m_socket.Init(frames::longestReply, requestRoom);
    DataManager::getInstance()->RegisterHandle();
    return instance;
}

// Functions that open and close the connection

void NetManager::StartConnect(const std::string& host, const std::string& port) {
    m_host = host;
    m_port = port;
    m_replaced = false;
    ReConnect();
}

void NetManager::ReConnect() {
    CloseConnect();
    if (m_host.empty() || m_port.empty()) return;
    scheduler()->scheduleUpdate(this);
    connect();
}

void NetManager::CloseConnect() {
    m_socket.Close();
    m_lossExpected = 0;
    m_wasConnected = false;
    beginAttempts();
    scheduler()->unscheduleUpdate(this);
    endCallbacks();
}

void NetManager::expectLoss() { m_lossExpected = longestUnnoticedLoss; }

void NetManager::connect() {
    m_socket.Connect(m_host, m_port);
    m_socket.SendMessage("a," + m_account + "," + Settings::get("token"));
}

void NetManager::beginAttempts() {
    m_attempts = 0;
    m_pause = m_unasked = 0;
}

// Functions that run in every frame

void NetManager::update(float seconds) {
    const Socket::State state = m_socket.getState();
    // Also count the time that attempts to connect take. An attempt may hang for long. The game would then seem not to respond, because the
    // player would be asked too late whether to reconnect.
    m_unasked += seconds;
    // The connection may have ended long before its last replies are handled, of which there is one per frame.
    if (m_wasConnected && m_lossExpected > 0 && !m_socket.getProgress().port) m_autoConnect = true;
    // Count the time of the frames instead of the clock's: the first frame after the return may take long.
    m_lossExpected -= seconds;
    if (state == Socket::State::Connected) {
        if (!m_wasConnected) {
            m_wasConnected = true;
            m_autoConnect = false;
            m_lossExpected = 0;
            m_heartbeatTime = clock::seconds();
        }
        keepAlive();
        // Handle no messages until the player's state from the log-in has been applied completely. Its remaining parts would overwrite what
        // the messages change.
        if (!InitDataParse::isRunning()) {
            // Handle no messages during a tap, because the button below the touch could change before the touch ends.
            if (!Director::getInstance()->getTouchDispatcher()->isTapping()) m_socket.dispatchMessage();
            limitWaiting(seconds);
        }
    } else if (state == Socket::State::Closed) {
        if (m_wasConnected) {
            m_wasConnected = false;
            m_autoConnect |= m_lossExpected > 0;
            beginAttempts();
            endCallbacks();
        }
        offerReconnect(seconds);
    }
}

void NetManager::keepAlive() {
    const auto now = clock::seconds();
    // If the device's clock was set back, move the time of the last heartbeat back, too. Otherwise, the next heartbeat would be sent much
    // too late.
    if (now < m_heartbeatTime) m_heartbeatTime = now;
    if (now < m_heartbeatTime + heartbeatSeconds) return;
    const DceHeartbeat heartbeat;
    SendMessage(heartbeatId, &heartbeat);
    m_heartbeatTime = now;
}

void NetManager::offerReconnect(float seconds) {
    if (m_replaced) return;
    m_autoConnect &= m_unasked < longestUnasked;
    if (m_autoConnect) {
        m_pause -= seconds;
        if (m_pause > 0) return;
        m_pause = static_cast<float>(1 << m_attempts++);
        connect();
    } else if (!ConnectionDialogs::shared()->isQuestionOpen()) {
        ConnectionDialogs::shared()->offerReconnect(Callback::create(this, &NetManager::onReconnectBtnClick));
    }
}

bool NetManager::isReplyArriving(float seconds) {
    constexpr float longestSilence = 10;
    const Socket::Progress progress = m_socket.getProgress();
    m_silence = std::exchange(m_receivedBytes, progress.receivedBytes) == progress.receivedBytes ? m_silence + seconds : 0;
    return progress.hasPartOfReply && m_silence < longestSilence;
}

void NetManager::limitWaiting(float seconds) {
    // Over a slow connection, the player's state alone can take more than a minute. No reply is overdue while another one is arriving.
    if (isReplyArriving(seconds)) return;
    // Count a long frame as one second. Several replies may have arrived during the frame, but only one is handled per frame, so the others
    // would seem overdue.
    constexpr float longestFrame = 1;
    std::vector<Outcome> overdue;
    for (auto& [index, asked] : m_callbacks) {
        const bool wasInTime = asked.secondsWaited < WaitInterface::longestWait;
        asked.secondsWaited += std::min(seconds, longestFrame);
        if (wasInTime && asked.secondsWaited >= WaitInterface::longestWait) overdue.push_back(asked.outcome);
    }
    if (std::any_of(overdue.begin(), overdue.end(), [](const Outcome& each) { return each.isNotRepeatable(); })) return m_socket.Close();
    for (const Outcome& each : overdue) each.release();
}

void NetManager::HandMessage(int id, int index, unsigned length, const std::string& payload) {
    const bool isAnswer = this->isAnswer(id, index, payload);
    const int outerIndex = std::exchange(m_foreignIndex, isAnswer ? noRequest : index);
    // Release the blocked buttons before the reply's handler runs, because the handler may disable buttons again.
    if (isAnswer) Outcome(m_callbacks.at(index).outcome).release();
    if (const auto handler = m_handlers.find(id); handler != m_handlers.end()) handler->second(id, index, length, payload);
    // If the request is still open here, its reply could not be decoded or has no handler. The request then fails.
    endAnswered(id, index, false);
    m_foreignIndex = outerIndex;
    // The server handles requests in order. So a reply shows that the server has also received all earlier requests.
    if (isAnswer || id == messageIds::answerTo(heartbeatId)) grantUnansweredBefore(index);
}

bool NetManager::isAnswer(int id, int index, const std::string& payload) const {
    // A push may contain the index of the request that has caused it. Such a push is not the request's reply.
    const auto asked = m_callbacks.find(index);
    if (asked == m_callbacks.end() || asked->second.answerId != id) return false;
    const int operation = messageIds::operationIn(id, payload);
    // Accept a reply without an operation code, because the server may omit it.
    return !operation || operation == asked->second.operation;
}

// Functions that send requests and end them

int NetManager::SendMessage(int id, const google::protobuf::Message* request, bool) {
    const int index = m_nextIndex++;
    std::string payload;
    request->SerializePartialToString(&payload);
    if (const auto asked = m_callbacks.find(index); asked != m_callbacks.end()) {
        asked->second.answerId = messageIds::answerTo(id);
        asked->second.operation = messageIds::operationIn(id, payload);
    }
    const bool sound = id && request->IsInitialized() && payload.size() <= frames::longestRequestPayload;
    if (!sound) log::error("%s cannot be sent", request->GetTypeName().c_str());
    // If the request could not be sent, report this at the end of the frame, because the calling function is still running.
    if (!sound || !m_socket.SendMessage(id, index, payload))
        Director::getInstance()->performOnMainThread([this, index] { take(index).fail(); });
    return index;
}

void NetManager::setOutcome(const Outcome& outcome) {
    if (outcome) m_callbacks[m_nextIndex].outcome = outcome;
}

void NetManager::setCallbackFunc(Callback* callback) {
    setOutcome(Outcome().granted([callback = Ref<Callback>(callback)](Object* answer) {
        callback->setObject(answer);
        callback->execute();
    }));
}

void NetManager::executeCallbackFunc(int index, Object* result) {
    if (!isForeign(index)) take(index).grant(result);
}

void NetManager::refuse(int index, Object* reason) {
    if (!isForeign(index)) take(index).fail(reason);
}

void NetManager::endAnswered(int id, int index, bool isGranted) {
    const auto asked = m_callbacks.find(index);
    if (isForeign(index) || asked == m_callbacks.end() || asked->second.answerId != id) return;
    isGranted ? take(index).grant() : take(index).fail();
}

Outcome NetManager::take(int index) {
    const auto asked = m_callbacks.extract(index);
    return asked ? asked.mapped().outcome : Outcome();
}

void NetManager::grantUnansweredBefore(int index) {
    std::vector<int> read;
    for (const auto& [asked, waiting] : m_callbacks)
        if (asked < index && !waiting.answerId) read.push_back(asked);
    for (int asked : read) take(asked).grant();
}

void NetManager::endCallbacks() {
    const int sent = m_nextIndex;
    while (!m_callbacks.empty() && m_callbacks.begin()->first < sent) take(m_callbacks.begin()->first).fail();
}

}
