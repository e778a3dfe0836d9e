#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "Classes/engine.h"

namespace engine {
class HttpResponse;
class Json;
}

namespace game {

/// The player's account at the web service: gives the loading scene an account and a game server, finds out which social
/// accounts are bound to it, binds and unbinds them, switches to another account's game and starts a new one.
///
/// Answers are kept in the user defaults and announced by notifications; a failed or half one changes nothing. The channels
/// are those of `quickLogin.h`.
class BindManager : public Object {
public:
    enum Action { None = 0, Bind = 1, Unbind = 2, Switch = 3 };
    enum BindState { NotAsked = 0, NotBound = 1, Bound = 2, Unknown = 3 };

    static BindManager* getInstance();

    /// Whether players of this build get the page on which the game is bound to social accounts.
    static bool hasAccountPage();

    // Quick log-in, in BindManager.cpp
    /// An empty open id asks for the device's account. Posts "msgThirdPartyLoginBack", or tells the loading scene why not.
    void CallWebForUid(const std::string& openId, const std::string& deviceCode, const std::string& channel, const std::string& deviceType);
    void clearBindStateInUserDefault();
    /// Asks for the next social account whose binding is not known yet.
    void dispatchBindCheckCall();

    // Social accounts, in BindManagerSocial.cpp. One action runs at a time; its end is always announced.
    /// Leads the player to the social network's own log-in, whose result comes by `FaceBookSDKCallBack`.
    void callJniForSDK(int action, const std::string& channel);
    /// 1 is Facebook, anything else Google Play.
    void callSdkForChangeAccount(int which);
    void FaceBookSDKCallBack(const std::string& result, const std::string& second, const std::string& token, const std::string& accountId,
                             const std::string& accountName);
    void callWebCheckBindState(const std::string& accountId, const std::string& deviceCode, const std::string& channel,
                               const std::string& deviceType, const std::string& token, const std::string& accountName);
    void CallWebBindFaceBook(const std::string& openId, const std::string& deviceCode, const std::string& channel,
                             const std::string& deviceType, const std::string& uniqueCode, const std::string& token,
                             const std::string& accountId, const std::string& accountName);
    void CallWebUnBindFaceBook(const std::string& accountId, const std::string& deviceCode, const std::string& channel,
                               const std::string& deviceType, const std::string& token, const std::string& openId);
    void callWebForBindedOpenId(const std::string& accountId, const std::string& deviceCode, const std::string& channel,
                                const std::string& deviceType, const std::string& token);
    void callWebForNewOpenId(const std::string& deviceCode, const std::string& channel, const std::string& deviceType);
    int getAction() const { return m_sdkAction; }
    /// An action waits for the web service, which always ends.
    bool isAsking() const { return m_sdkAction != None && !m_awaitsNetwork; }
    /// The next log-in enters the game that was found or made last; false when there is none.
    bool takeChosenGame();
    /// Notes in the stored bind status whether the network with this bit is bound: 1 Facebook, 2 Google Play. The other stays.
    static void noteBinding(int bit, bool isBound);

private:
    /// Code of the service's answers for an account without a binding.
    static constexpr int notBound = 33;

    using Query = std::vector<std::pair<const char*, std::string>>;
    using Answered = std::function<void(const Json& answer)>;
    BindManager() = default;
    void send(const std::string& path, const Query& query, std::function<void(HttpResponse*)> answered);
    static std::string uniqueCode(const std::string& channel, const std::string& deviceCode);

    void onGetQuickLoginResult(HttpResponse* response);
    void CallWebForCheckBindState(const std::string& channel, const std::string& openId);
    void onGetBindState(const std::string& channel, HttpResponse* response);
    /// For after a lost answer: the service may have changed a binding.
    void askForBindingsAgain();

    /// For what the player waits for: without an answer he hears so, and the action ends.
    void ask(const std::string& path, const Query& query, Answered answered);
    /// What every question about a social account says; `uniqueCode` may be empty to make one.
    static Query accountQuery(const std::string& accountId, const std::string& deviceCode, const std::string& channel,
                              const std::string& deviceType, const std::string& token, std::string uniqueCode = "");
    void refuse(const char* textId);
    /// The account leads to the game that is played already.
    void stay();
    void endAction();

    std::string m_loginChannel;
    BindState m_fbBindState = NotAsked, m_gpBindState = NotAsked;
    std::string m_sdkChannel;
    int m_sdkAction = None;
    bool m_awaitsNetwork = false;
    /// Of the account that leads to the chosen game.
    std::string m_chosenNameKey, m_chosenName;
};

}
