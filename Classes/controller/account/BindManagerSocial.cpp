/*
 * Carries out the player's actions on social accounts: bind, unbind, switch to another account's
 * game, or start a new one. `callJniForSDK` notes the action and opens the network's log-in,
 * `FaceBookSDKCallBack` picks the matching request, and `ask` passes the service's answer to that
 * request's handler. The paths end in `endAction`, which resets the shared action state before the
 * result is posted. A switch only stores the chosen game; `takeChosenGame` makes it the current
 * one later.
 */
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/MD5.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/storedText.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/Settings.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/app/shell/FBUtilies.h"
#include "Classes/controller/account/BindManager.h"
#include "Classes/model/account/quickLogin.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/account/SetAccountView.h"
#include "engine/device/HttpClient.h"
#include "engine/device/Json.h"

namespace game {

namespace {
// `noAnswer` stands in for a missing code or for a success without the open id it needs. Being
// different from 0, it is handled as a failure.
constexpr int granted = 0, noAnswer = 1234;

const SocialNetwork& networkOf(const std::string& channel) {
    // `signedOne` shares the stored id, name and bit of Google Play. Channels not named here fall
    // to Facebook.
    return channel == channels::googlePlay || channel == channels::signedOne ? networks::googlePlay : networks::facebook;
}

/// Posts the result of an action, which the account page shows. If the player has left that page, shows a hint instead.
void tellEnd(const char* name, std::int64_t code, const char* grantedText, const char* failedText = "client.notSent") {
    // Read before posting, because a listener may close the page in response, and the player would
    // then get a hint as well.
    const bool isAwaited = SetAccountView::isShown();
    post(name, String::create(std::to_string(code)));
    if (!isAwaited) flyHintById(code == granted ? grantedText : failedText);
}

void tellBound(const SocialNetwork& network, std::int64_t code) {
    tellEnd(network.bit == networks::facebook.bit ? "msgThirdPartyBindingBack" : "msgThirdPartyGameCenterBindingBack", code,
            texts::gameIsConnected, texts::accountAlreadyHasGame);
}

void storeAccount(const SocialNetwork& network, const std::string& id, const std::string& name) {
    defaults()->setStringForKey(network.idKey, id);
    defaults()->setStringForKey(network.nameKey, name);
    // An empty id clears the network's bit, so storing two empty strings removes the binding.
    BindManager::noteBinding(network.bit, !id.empty());
}

/// Whether this game is still the current one: the player may have switched to another while the request was running.
bool isStillPlaying(const std::string& openId) { return storedText(quickLogin::openId) == openId; }

/// Returns the open id of the game in the answer; "" if there is none.
std::string gameOf(const Json& answer) {
    const std::string openId = answer.item("content").getString("openid");
    // The service's "wrong" is treated like a missing open id, so callers need to test only for an
    // empty string.
    return openId == "wrong" ? "" : openId;
}
}

void BindManager::noteBinding(int bit, bool isBound) {
    const int status = defaults()->getIntegerForKey(quickLogin::boundNetworks);
    // The bits are stored as text and read back as a number. With status 1, binding bit 2 stores
    // 3; unbinding bit 1 then gives 3 & ~1 = 2.
    defaults()->setStringForKey(quickLogin::boundNetworks, std::to_string(isBound ? status | bit : status & ~bit));
}

// The state is reset before the notification, so that listeners see no running action and can
// start a new one. Code that still needs the channel must copy it first.
void BindManager::endAction() {
    m_sdkAction = None;
    m_sdkChannel.clear();
    m_awaitsNetwork = false;
    post("msgThirdPartyRemoveInterFace");
}

void BindManager::refuse(const char* textId) {
    YesNoDialog::showWithTitle(lang(texts::accounts), lang(textId), nullptr, lang(texts::ok));
    endAction();
}

void BindManager::stay() {
    flyHintById(texts::gameIsConnected);
    endAction();
}

// `answered` runs only for a successful response that could be parsed, and it must end the action
// itself. In the other cases the action is ended here.
void BindManager::ask(const std::string& path, const Query& query, Answered answered) {
    send(path, query, [this, answered](HttpResponse* response) {
        const Json answer = response->isSucceed() ? Json::parse(response->getResponseData(), "the account service's answer") : Json();
        if (answer) return answered(answer);
        flyHintById(texts::serverCannotBeReached);
        endAction();
        askForBindingsAgain();
    });
}

BindManager::Query BindManager::accountQuery(const std::string& accountId, const std::string& deviceCode, const std::string& channel,
                                             const std::string& deviceType, const std::string& token, std::string uniqueCode) {
    if (uniqueCode.empty()) uniqueCode = BindManager::uniqueCode(channel, deviceCode);
    Query query{{"uniqueCode", uniqueCode}, {"account", accountId},     {"token", token},
                {"channel", channel},       {"deviceCode", deviceCode}, {"deviceType", deviceType}};
    // Only this channel sends a "Key": the MD5 of account id, channel and application id, joined
    // in this order.
    if (channel == channels::signedOne) query.emplace_back("Key", MD5(accountId + channel + Settings::get("applicationId")).toString());
    return query;
}

// The social network's own log-in

void BindManager::callJniForSDK(int action, const std::string& channel) {
    const bool known = channel == channels::facebook || channel == channels::googlePlay || channel == channels::signedOne;
    // An unknown channel or an action outside 1 to 3 becomes `None`. The channel is then empty
    // too, no log-in is opened, and the player gets the hint below.
    m_sdkAction = known && action >= Bind && action <= Switch ? action : None;
    m_sdkChannel = m_sdkAction ? channel : "";
    m_awaitsNetwork = m_sdkAction != None;
    // For `signedOne` no log-in is opened here: the action just waits for `FaceBookSDKCallBack`.
    // The state is set before the calls, so that a result arriving during them is accepted.
    const bool starts = m_sdkChannel == channels::facebook     ? FBUtilies::callFaceBookLogin()
                        : m_sdkChannel == channels::googlePlay ? FBUtilies::callGooglePlayLogin()
                                                               : m_awaitsNetwork;
    if (starts) return;
    flyHintById("client.noSuchAccountHere");
    endAction();
}

void BindManager::callSdkForChangeAccount(int which) { callJniForSDK(Switch, which == 1 ? channels::facebook : channels::googlePlay); }

void BindManager::FaceBookSDKCallBack(const std::string& result, const std::string&, const std::string& token, const std::string& accountId,
                                      const std::string& accountName) {
    // Some social networks report the result twice: ignore the second report.
    if (!std::exchange(m_awaitsNetwork, false)) return;
    post("msgThirdPartyShowInterFace");
    // Only the result "1" with an account id continues. Anything else, such as a cancelled log-in,
    // ends the action without a hint.
    if (result != "1" || accountId.empty()) return endAction();
    // The channel is copied because `endAction` clears the member.
    const std::string channel = m_sdkChannel, device = CCDevice::getDeviceUid(), type = channel == channels::signedOne ? "IOS" : "ANDROID";
    const SocialNetwork& network = networkOf(channel);
    // Compares with the id stored on this device, which is empty if no binding is known. An empty
    // `accountId` was rejected above, so two empty ids cannot match.
    const bool isThisGame = accountId == storedText(network.idKey);
    if (m_sdkAction == Bind) {
        callWebCheckBindState(accountId, device, channel, type, token, accountName);
    } else if (m_sdkAction == Unbind) {
        if (isThisGame)
            CallWebUnBindFaceBook(accountId, device, channel, type, token, storedText(quickLogin::openId));
        else
            refuse(texts::notTheConnectedAccount);
    } else if (isThisGame && channel != channels::signedOne) {
        // The stored id settles the matter without a request. For `signedOne` it does not, and the
        // service is asked for the account's game instead.
        stay();
    } else {
        // Noted before the request, because the answer handler does not receive the name.
        // `takeChosenGame` uses it only if a chosen open id is stored.
        m_chosenNameKey = network.nameKey;
        m_chosenName = accountName;
        callWebForBindedOpenId(accountId, device, channel, type, token);
    }
}

// Binding: first check whether the social account already has a game

void BindManager::callWebCheckBindState(const std::string& accountId, const std::string& deviceCode, const std::string& channel,
                                        const std::string& deviceType, const std::string& token, const std::string& accountName) {
    Query query = accountQuery(accountId, deviceCode, channel, deviceType, token);
    query.emplace_back("type", "isbind");
    // `own` is the open id at the time of the request. The handler compares it with the game in
    // the answer and with the game then stored.
    ask("/account", query, [=, own = storedText(quickLogin::openId)](const Json& answer) {
        const std::string game = answer.getInt("code", noAnswer) == granted ? gameOf(answer) : "";
        // No game for this account, for example with code 33, means that it is free, so the same
        // action goes on with a second request.
        if (game.empty())
            return CallWebBindFaceBook(own, deviceCode, channel, "ANDROID", uniqueCode(channel, deviceCode), token, accountId, accountName);
        if (game != own) return refuse(texts::accountAlreadyHasGame);
        if (!isStillPlaying(own)) return endAction();
        // The account is already bound to this game, but this device has not stored the binding yet.
        storeAccount(networkOf(channel), accountId, accountName);
        defaults()->flush();
        // Ends the action before the result is posted, so that `isAsking` is already false when
        // the account page reacts.
        endAction();
        tellBound(networkOf(channel), granted);
    });
}

void BindManager::CallWebBindFaceBook(const std::string& openId, const std::string& deviceCode, const std::string& channel,
                                      const std::string& deviceType, const std::string& uniqueCode, const std::string& token,
                                      const std::string& accountId, const std::string& accountName) {
    Query query = accountQuery(accountId, deviceCode, channel, deviceType, token, uniqueCode);
    // Tells the service which game the social account is to be bound to.
    query.insert(query.begin(), {"openid", openId});
    ask("/account", query, [=](const Json& answer) {
        // The result belongs to the game that sent the request. If another is stored by now,
        // writing it would overwrite that game's account.
        if (!isStillPlaying(openId)) return endAction();
        const SocialNetwork& network = networkOf(channel);
        const std::string game = gameOf(answer);
        const bool changesOpenId = network.bit == networks::facebook.bit;
        std::int64_t code = answer.getInt("code", noAnswer);
        // Binding Facebook replaces the open id, so a success without one cannot be stored. For
        // example, code 0 with open id "wrong" becomes 1234: nothing is written and the failure is
        // reported. Google Play keeps the open id and needs none in the answer.
        if (code == granted && changesOpenId && game.empty()) code = noAnswer;
        if (code == granted) {
            if (changesOpenId) {
                defaults()->setStringForKey(quickLogin::openId, game);
                // The token is emptied along with the change of open id, as after a log-in.
                defaults()->setStringForKey(quickLogin::token, "");
            }
            defaults()->setStringForKey(quickLogin::accountId, accountId);
            defaults()->setStringForKey(quickLogin::accountName, accountName);
            storeAccount(network, accountId, accountName);
            defaults()->flush();
        }
        endAction();
        tellBound(network, code);
    });
}

// `FaceBookSDKCallBack` calls this only if the player has logged in to the very account stored on
// this device.
void BindManager::CallWebUnBindFaceBook(const std::string& accountId, const std::string& deviceCode, const std::string& channel,
                                        const std::string& deviceType, const std::string& token, const std::string& openId) {
    Query query = accountQuery(accountId, deviceCode, channel, deviceType, token);
    query.emplace_back("type", "unbind");
    query.emplace_back("openid", openId);
    ask("/account", query, [=](const Json& answer) {
        const SocialNetwork& network = networkOf(channel);
        std::int64_t code = answer.getInt("code", noAnswer);
        // "Not bound" counts as success: an earlier request may have unbound the account, and its answer been lost.
        if (code == notBound) code = granted;
        if (code == granted) {
            // Removes the id, the name and the bit; the open id stays, so the player keeps the
            // game.
            storeAccount(network, "", "");
            defaults()->flush();
        }
        endAction();
        tellEnd(network.bit == networks::facebook.bit ? "msgThirdPartyUnbindingBack" : "msgThirdPartyGameCenterUnbindingBack", code,
                texts::accountIsDisconnected);
    });
}

// Switching to another game

void BindManager::callWebForBindedOpenId(const std::string& accountId, const std::string& deviceCode, const std::string& channel,
                                         const std::string& deviceType, const std::string& token) {
    Query query = accountQuery(accountId, deviceCode, channel, deviceType, token);
    query.emplace_back("type", "isbind");
    ask("/account", query, [this](const Json& answer) {
        // A code other than 0, or a missing one, leaves an earlier choice as it was.
        if (answer.getInt("code", noAnswer) != granted) return refuse(texts::noGameForAccount);
        const std::string game = gameOf(answer);
        // The account already leads to the current game, so there is nothing to switch to and no
        // choice is stored.
        if (!game.empty() && game == storedText(quickLogin::openId)) return stay();
        // Store the result even if it is empty, so that an earlier choice is not used by mistake.
        defaults()->setStringForKey(chosenGame::openId, game);
        // Clears the lord's name, which could otherwise remain from an earlier choice and be
        // paired with the new open id.
        defaults()->setStringForKey(chosenGame::lordName, "");
        endAction();
        tellEnd("msgThirdPartySwitchBack", granted, game.empty() ? texts::noGameForAccount : "client.staysInGame");
    });
}

void BindManager::callWebForNewOpenId(const std::string& deviceCode, const std::string& channel, const std::string& deviceType) {
    const Query query{
        {"uniqueCode", uniqueCode(channel, deviceCode)}, {"channel", channel}, {"deviceCode", deviceCode}, {"deviceType", deviceType}};
    // No social log-in comes first, so the action is set here directly. With `m_awaitsNetwork`
    // false, `isAsking` is true from the start.
    m_sdkAction = Switch;
    m_awaitsNetwork = false;
    ask("/restart", query, [this](const Json& answer) {
        std::int64_t code = answer.getInt("code", noAnswer);
        // A success without an open id names no game to enter, so it is reported as a failure and
        // nothing is stored.
        if (code == granted && gameOf(answer).empty()) code = noAnswer;
        if (code == granted) defaults()->setStringForKey(chosenGame::openId, gameOf(answer));
        // An empty key tells `takeChosenGame` that no social account belongs to the new game.
        // Otherwise the name from an earlier switch would be stored for it.
        m_chosenNameKey.clear();
        endAction();
        tellEnd("msgCreatNewGameBack", code, "client.staysInGame");
    });
}

bool BindManager::takeChosenGame() {
    const std::string openId = storedText(chosenGame::openId);
    if (openId.empty()) return false;
    defaults()->setStringForKey(quickLogin::openId, openId);
    // The stored bindings belong to the game being left. The chosen name must be written after
    // this loop, because the loop empties the names of both networks. Only the name is restored;
    // the id and the bit stay empty here.
    for (const SocialNetwork& network : {networks::facebook, networks::googlePlay}) storeAccount(network, "", "");
    if (!m_chosenNameKey.empty()) defaults()->setStringForKey(m_chosenNameKey, m_chosenName);
    defaults()->flush();
    return true;
}

}
