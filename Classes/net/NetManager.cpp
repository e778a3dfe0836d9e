#include "Classes/net/NetManager.h"

#include <google/protobuf/message.h>

#include <algorithm>

#include "Classes/app/Settings.h"
#include "Classes/engine.h"
#include "Classes/net/ConnectionDialogs.h"
#include "Classes/net/DataManager.h"
#include "Classes/net/Frames.h"
#include "DceHeartbeat.pb.h"
#include "engine/run/Scheduler.h"

namespace game {

namespace {
constexpr int heartbeatId = 1032, heartbeatSeconds = 4;
constexpr int requestRoom = 8192;
constexpr float longestPause = 30;
}

NetManager* NetManager::getInstance() {
    static NetManager* instance = nullptr;
    if (instance) return instance;
    instance = new NetManager;
    instance->m_socket.Init(frames::longestReply, requestRoom);
    DataManager::getInstance()->RegisterHandle();
    return instance;
}

// Connecting

void NetManager::StartConnect(const std::string& host, const std::string& port) {
    m_host = host;
    m_port = port;
    m_replaced = false;
    ReConnect();
}

void NetManager::ReConnect() {
    CloseConnect();
    if (m_host.empty() || m_port.empty()) return;
    Director::getInstance()->getScheduler()->scheduleUpdate(this);
    connect();
}

void NetManager::CloseConnect() {
    m_socket.Close();
    m_wasConnected = false;
    m_attempts = 0;
    m_pause = 0;
    Director::getInstance()->getScheduler()->unscheduleUpdate(this);
    endCallbacks();
}

void NetManager::connect() {
    m_socket.Connect(m_host, m_port);
    m_socket.SendMessage("a," + m_account + "," + Settings::get("token"));
}

// Every frame

void NetManager::update(float seconds) {
    const Socket::State state = m_socket.getState();
    if (state == Socket::State::Connected) {
        if (!m_wasConnected) {
            m_wasConnected = true;
            m_autoConnect = false;
            m_heartbeatTime = clock::seconds();
        }
        keepAlive();
        m_socket.dispatchMessage();
    } else if (state == Socket::State::Closed) {
        if (m_wasConnected) {
            m_wasConnected = false;
            m_attempts = 0;
            m_pause = 0;
            endCallbacks();
        }
        offerReconnect(seconds);
    }
}

void NetManager::keepAlive() {
    const auto now = clock::seconds();
    // A clock that was set back must not silence the heartbeat.
    if (now < m_heartbeatTime) m_heartbeatTime = now;
    if (now < m_heartbeatTime + heartbeatSeconds) return;
    const DceHeartbeat heartbeat;
    SendMessage(heartbeatId, &heartbeat);
    m_heartbeatTime = now;
}

void NetManager::offerReconnect(float seconds) {
    if (m_autoConnect) {
        m_pause -= seconds;
        if (m_pause > 0) return;
        m_pause = std::min<float>(1 << std::min(m_attempts++, 10), longestPause);
        connect();
    } else if (!m_replaced && !ConnectionDialogs::shared()->isQuestionOpen()) {
        ConnectionDialogs::shared()->offerReconnect(Callback::create(this, &NetManager::onReconnectBtnClick));
    }
}

void NetManager::HandMessage(int id, int index, unsigned length, const std::string& payload) {
    auto waiting = [&] {
        return std::count_if(m_callbacks.begin(), m_callbacks.end(), [&](const CallBackStruct& c) { return c.index == index; });
    };
    const auto before = waiting();
    if (const auto handler = m_handlers.find(id); handler != m_handlers.end()) handler->second(id, index, length, payload);
    // Handlers leave the callback alone when the server refused; whoever waits shall know.
    if (before && waiting() == before) runCallback(index, nullptr);
}

// Requests

int NetManager::SendMessage(int id, const google::protobuf::Message* request, bool) {
    const int index = m_nextIndex++;
    std::string payload;
    request->SerializePartialToString(&payload);
    const bool sound = id && request->IsInitialized() && payload.size() <= frames::longestRequestPayload;
    if (!sound) log::error("%s cannot be sent", request->GetTypeName().c_str());
    // The caller has not finished yet, so that whoever waits hears of it after this frame.
    if (!sound || !m_socket.SendMessage(id, index, payload))
        Director::getInstance()->performOnMainThread([this, index] { runCallback(index, nullptr); });
    return index;
}

void NetManager::setCallbackFunc(Callback* callback) { m_callbacks.push_back({m_nextIndex, callback}); }

void NetManager::executeCallbackFunc(int index, Object* result) { runCallback(index, result ? result : Boolean::create(true)); }

void NetManager::runCallback(int index, Object* result) {
    auto found = std::find_if(m_callbacks.begin(), m_callbacks.end(), [&](const CallBackStruct& c) { return c.index == index; });
    if (found == m_callbacks.end()) return;
    const CCSafeObject<Callback> callback = found->callback;
    m_callbacks.erase(found);
    callback->setObject(result);
    if (result || callback->takesObject()) callback->execute();
}

void NetManager::endCallbacks() {
    const int sent = m_nextIndex;
    while (!m_callbacks.empty() && m_callbacks.front().index < sent) runCallback(m_callbacks.front().index, nullptr);
}

}
