#pragma once

#include <string>

#include "Classes/engine.h"

namespace engine {
class HttpClient;
class HttpResponse;
class Json;
}

namespace game {

/// The player's account at the web service: gives the loading scene an account and a game server, finds out which social
/// accounts are bound to it, binds and unbinds them, switches to another account's game and starts a new one.
///
/// Answers are kept in the user defaults and announced by notifications; a failed or half one changes nothing.
class BindManager : public Object {
public:
    enum Action { None = 0, Bind = 1, Unbind = 2, Switch = 3 };
    enum BindState { NotAsked = 0, NotBound = 1, Bound = 2, Unknown = 3 };

    static BindManager* getInstance();

    // Quick log-in. An empty open id asks for the device's account. Posts "msgThirdPartyLoginBack", or
    // "msgThirdPartyLoginFailed" with a readable text.
    void CallWebForUid(const std::string& openId, const std::string& deviceCode, const std::string& channel, const std::string& deviceType);

    // Which social accounts are bound
    void clearBindStateInUserDefault();
    void dispatchBindCheckCall();
    BindState getFacebookState() const { return m_fbBindState; }
    BindState getGooglePlayState() const { return m_gpBindState; }

private:
    BindManager();
    using Answer = void (BindManager::*)(HttpClient*, HttpResponse*);
    void send(const std::string& path, const std::vector<std::pair<const char*, std::string>>& query, Answer answer);
    std::string uniqueCode(const std::string& channel, const std::string& deviceCode) const;
    void onGetQuickLoginResult(HttpClient* client, HttpResponse* response);
    void CallWebForCheckBindState(const std::string& channel, const std::string& openId);
    void onGetBindState(HttpClient* client, HttpResponse* response);

    std::string m_loginChannel, m_checkChannel;
    BindState m_fbBindState = NotAsked, m_gpBindState = NotAsked;
};

}
