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

/// Client of the web service for player accounts. It finds the account and the game server at log-in, binds social accounts, and switches
/// to another account's game or to a new one. The results are stored in the user defaults and announced by notifications. A failed or
/// incomplete answer does not change the stored account. `quickLogin.h` defines the channels.
class BindManager : public Object {
public:
    enum Action { None = 0, Bind = 1, Unbind = 2, Switch = 3 };
    enum BindState { NotAsked = 0, NotBound = 1, Bound = 2, Unknown = 3 };

    static BindManager* getInstance();

    /// Whether this build has the page on which players bind the game to social accounts.
    static bool hasAccountPage();

    // Log-in through the account service, in BindManager.cpp
    /// Logs in; an empty `openId` requests the device's own account. Posts "msgThirdPartyLoginBack", or reports the error to the loading
    /// scene.
    void CallWebForUid(const std::string& openId, const std::string& deviceCode, const std::string& channel, const std::string& deviceType);
    void clearBindStateInUserDefault();
    /// Requests the binding states of Facebook and Google Play, one after the other. Skips a network for which the service has already
    /// answered.
    void dispatchBindCheckCall();

    // Social accounts, in BindManagerSocial.cpp. Only one action runs at a time. "msgThirdPartyRemoveInterFace" is posted when it ends,
    // successful or not.
    /// Opens the social network's own log-in, which returns its result through `FaceBookSDKCallBack`.
    void callJniForSDK(int action, const std::string& channel);
    /// `which` is 1 for Facebook, anything else for Google Play.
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
    /// Whether an action waits for the web service's answer. The wait always ends, because a request without an answer fails.
    bool isAsking() const { return m_sdkAction != None && !m_awaitsNetwork; }
    /// Makes the next log-in enter the game that the player has switched to: the game of another social account, or a new one. Returns
    /// false if there is none.
    bool takeChosenGame();
    /// Updates one network's bit in the stored binding state: 1 for Facebook, 2 for Google Play.
    static void noteBinding(int bit, bool isBound);

private:
    /// Code in the service's answer for an account that is not bound.
    static constexpr int notBound = 33;

    using Query = std::vector<std::pair<const char*, std::string>>;
    using Answered = std::function<void(const Json& answer)>;
    BindManager() = default;
    void send(const std::string& path, const Query& query, std::function<void(HttpResponse*)> answered);
    static std::string uniqueCode(const std::string& channel, const std::string& deviceCode);

    void onGetQuickLoginResult(HttpResponse* response);
    void CallWebForCheckBindState(const std::string& channel, const std::string& openId);
    void onGetBindState(const std::string& channel, HttpResponse* response);
    /// Requests the state of all bindings again, because the service may have changed one although its answer was lost.
    void askForBindingsAgain();

    /// Sends a request for which the player waits. If no answer comes, shows a hint and ends the action.
    void ask(const std::string& path, const Query& query, Answered answered);
    /// Returns the parameters that all requests about a social account share. If `uniqueCode` is empty, creates one.
    static Query accountQuery(const std::string& accountId, const std::string& deviceCode, const std::string& channel,
                              const std::string& deviceType, const std::string& token, std::string uniqueCode = "");
    void refuse(const char* textId);
    /// Ends the action with a hint, because the social account already belongs to the current game.
    void stay();
    void endAction();

    std::string m_loginChannel;
    BindState m_fbBindState = NotAsked, m_gpBindState = NotAsked;
    std::string m_sdkChannel;
    int m_sdkAction = None;
    bool m_awaitsNetwork = false;
    /// Set when the player switches to the game of another social account: `m_chosenName` is that account's name, and `m_chosenNameKey` is
    /// the key under which the user defaults store the name. The key is empty if the player starts a new game instead.
    std::string m_chosenNameKey, m_chosenName;
};

}
