/*
 * Logs the player in through the account service and then finds out which social accounts are
 * bound to the game. Requests go out through `send`, and their handlers write the results to the
 * user defaults. After a log-in the old binding states are reset, and the check runs as a chain:
 * the answer for Facebook triggers the request for Google Play. The two state members record how
 * far the chain has come.
 */
#include "Classes/controller/account/BindManager.h"

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/MD5.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/Settings.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/account/quickLogin.h"
#include "Classes/net/safeAddress.h"
#include "Classes/scene/LoadingScene.h"
#include "engine/device/HttpClient.h"
#include "engine/device/Json.h"

namespace game {

namespace {
constexpr int success = 0, bound = 32;
}

BindManager* BindManager::getInstance() {
    static const Ref<BindManager> instance = adopt(new BindManager);
    return instance;
}

// Puts all parameters into the URL, although the request is a POST. Values are encoded but names
// are not, so names must already be fit for a URL. The first parameter follows "?", later ones
// follow "&".
void BindManager::send(const std::string& path, const Query& query, std::function<void(HttpResponse*)> answered) {
    std::string url = Settings::get("web") + path;
    char separator = '?';
    for (auto& [name, value] : query) {
        url += separator + std::string(name) + "=" + HttpClient::encode(value);
        separator = '&';
    }
    Ref<HttpRequest> request = adopt(new HttpRequest);
    request->setRequestType(HttpRequest::Type::Post);
    request->setUrl(url);
    request->setTag("error_report");
    request->setResponseFunction(answered);
    // The URL contains account names and tokens, so it must be HTTPS.
    if (Settings::get("web").empty() || isSafeAddress(Settings::get("web"))) return HttpClient::getInstance()->send(request);

    log::error("Account request refused: its address must use HTTPS");
    // A refused request is answered too, through the same handler. Without this, an action started
    // by `ask` would never reach `endAction`.
    Director::getInstance()->performOnMainThread([answered, request] { answered(adopt(new HttpResponse(request))); });
}

std::string BindManager::uniqueCode(const std::string& channel, const std::string& deviceCode) {
    // At world time 1000, channel "a" and device "b" give "1000_a_b". The time makes the code
    // differ between requests of the same device.
    return std::to_string(data()->getWorldTime()) + "_" + channel + "_" + deviceCode;
}

// Log-in through the account service

void BindManager::CallWebForUid(const std::string& openId, const std::string& deviceCode, const std::string& channel,
                                const std::string& deviceType) {
    // The answer handler stores this channel with the account, so it is kept here while the
    // request runs.
    m_loginChannel = channel;
    send("/login",
         {{"openid", openId},
          {"uniqueCode", uniqueCode(channel, deviceCode)},
          {"channel", channel},
          {"deviceCode", deviceCode},
          {"deviceType", deviceType},
          {"key", MD5(Settings::get("salt") + openId).toString()},
          {"fromCountry", data()->fromCountry}},
         [this](HttpResponse* response) { onGetQuickLoginResult(response); });
}

void BindManager::onGetQuickLoginResult(HttpResponse* response) {
    // A filled error buffer has its own report to the loading scene, so it is checked before the
    // general failure.
    if (!response->getErrorBuffer().empty()) return LoadingScene::accountServiceUnreachable();
    if (!response->isSucceed()) return LoadingScene::loginFailed(lang(texts::serverCannotBeReached));
    const Json answer = Json::parse(response->getResponseData(), "the log-in's answer");
    const Json content = answer.item("content");
    // The account is accepted only with code 0 and a non-empty open id, user id and server. A
    // missing code is read as 1 and therefore refused.
    const std::string openId = content.getString("openid"), uid = content.getString("uid"), server = content.getString("server");
    // An incomplete answer must not replace the player's stored account.
    if (answer.getInt("code", 1) != success || openId.empty() || uid.empty() || server.empty())
        return LoadingScene::loginFailed(lang("client.logInRefused", answer.getString("msg")));

    defaults()->setStringForKey(quickLogin::openId, openId);
    defaults()->setStringForKey(quickLogin::userId, uid);
    defaults()->setStringForKey(quickLogin::channel, m_loginChannel);
    // The stored token is emptied, so that none from an earlier account stays beside the new open
    // id.
    defaults()->setStringForKey(quickLogin::token, "");
    defaults()->setStringForKey(quickLogin::serverId, server);
    defaults()->setStringForKey(quickLogin::serverPort, std::to_string(content.getInt("port")));
    defaults()->setStringForKey(quickLogin::region, content.getString("region"));
    defaults()->setStringForKey(quickLogin::boundNetworks, "0");
    defaults()->flush();
    // Posted after the flush, so that listeners find the new account stored.
    post("msgThirdPartyLoginBack");
    // Must come before the check: states left from an earlier account would count as answered, and
    // `dispatchBindCheckCall` would skip those networks.
    clearBindStateInUserDefault();
    dispatchBindCheckCall();
}

// State of the social accounts: bound or not

void BindManager::clearBindStateInUserDefault() {
    m_fbBindState = m_gpBindState = NotAsked;
    defaults()->setStringForKey(quickLogin::boundNetworks, "0");
    for (const SocialNetwork& network : {networks::facebook, networks::googlePlay}) defaults()->setStringForKey(network.idKey, "");
    defaults()->flush();
}

bool BindManager::hasAccountPage() {
    const std::string& channel = data()->publishChannel;
    return channel != "common" && channel != "1043";
}

// Sends at most one request per call. `onGetBindState` calls it again after each successful
// response, until neither state is `NotAsked`.
void BindManager::dispatchBindCheckCall() {
    const std::string openId = defaults()->getStringForKey(quickLogin::openId);
    if (!hasAccountPage() || openId.empty()) return;
    if (m_fbBindState == NotAsked)
        CallWebForCheckBindState(channels::facebook, openId);
    else if (m_gpBindState == NotAsked)
        CallWebForCheckBindState(channels::googlePlay, openId);
}

void BindManager::askForBindingsAgain() {
    // Unlike `clearBindStateInUserDefault`, this keeps the stored ids and bits, so the last known
    // bindings stay visible until new answers replace them.
    m_fbBindState = m_gpBindState = NotAsked;
    dispatchBindCheckCall();
}

void BindManager::CallWebForCheckBindState(const std::string& channel, const std::string& openId) {
    // The handler gets the channel from the capture, because it serves both networks.
    send("/openIdBind", {{"openid", openId}, {"channel", channel}},
         [this, channel](HttpResponse* response) { onGetBindState(channel, response); });
}

void BindManager::onGetBindState(const std::string& channel, HttpResponse* response) {
    // A failed request ends the chain and leaves the state at `NotAsked`. Continuing here would
    // send the same request again at once; the next outside call repeats it instead.
    if (!response->isSucceed()) return;
    const Json answer = Json::parse(response->getResponseData(), "the answer on bound accounts");
    const std::int64_t code = answer.getInt("code");
    const bool isFacebook = channel == channels::facebook;
    const SocialNetwork& network = isFacebook ? networks::facebook : networks::googlePlay;
    BindState& state = isFacebook ? m_fbBindState : m_gpBindState;
    // 32 gives `Bound`, 33 gives `NotBound`, and another code such as 0 gives `Unknown`. `Unknown`
    // leaves the stored binding untouched but counts as answered, so the chain moves on.
    state = code == bound ? Bound : code == notBound ? NotBound : Unknown;
    if (state != Unknown) {
        defaults()->setStringForKey(network.idKey, state == Bound ? answer.item("content").getString("account") : "");
        // The name is cleared only when the account is not bound. For a bound account the stored
        // name stays, since only the id is taken from the answer.
        if (state == NotBound) defaults()->setStringForKey(network.nameKey, "");
        noteBinding(network.bit, state == Bound);
        defaults()->flush();
        post("account.bindings");
    }
    dispatchBindCheckCall();
}

}
