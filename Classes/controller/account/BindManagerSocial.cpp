#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/MD5.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/storedText.h"
#include "Classes/app/Settings.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/app/shell/FBUtilies.h"
#include "Classes/controller/account/BindManager.h"
#include "Classes/model/account/quickLogin.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "engine/device/HttpClient.h"
#include "engine/device/Json.h"

namespace game {

namespace {
constexpr int granted = 0, noAnswer = 1234;

/// Where a network's account is kept, and its bit in the bind status.
struct Network {
    const char *idKey, *nameKey, *bound, *unbound;
    int bit;
};
const Network& network(const std::string& channel) {
    static const Network known[] = {
        {"facebookUserID", "FaceBook_Name", "msgThirdPartyBindingBack", "msgThirdPartyUnbindingBack", 1},
        {"googlePlayID", "googlePlayName", "msgThirdPartyGameCenterBindingBack", "msgThirdPartyGameCenterUnbindingBack", 2}};
    return known[channel == channels::googlePlay || channel == channels::signedOne];
}

void postCode(const char* name, std::int64_t code) { post(name, String::create(std::to_string(code))); }

void storeAccount(const Network& network, const std::string& id, const std::string& name) {
    defaults()->setStringForKey(network.idKey, id);
    defaults()->setStringForKey(network.nameKey, name);
    BindManager::noteBinding(network.bit, !id.empty());
}

Json read(HttpResponse* response) {
    return response->isSucceed() ? Json::parse(response->getResponseData(), "the account service's answer") : Json();
}
}

void BindManager::noteBinding(int bit, bool isBound) {
    const int status = defaults()->getIntegerForKey(quickLogin::boundNetworks);
    defaults()->setStringForKey(quickLogin::boundNetworks, std::to_string(isBound ? status | bit : status & ~bit));
}

void BindManager::endAction() {
    m_sdkAction = None;
    m_sdkChannel.clear();
    post("msgThirdPartyRemoveInterFace");
}

void BindManager::refuse(const char* textId) {
    YesNoDialog::showWithTitle(lang("111023"), lang(textId), nullptr, lang("E100015"));
    endAction();
}

BindManager::Query BindManager::accountQuery(const std::string& accountId, const std::string& deviceCode, const std::string& channel,
                                             const std::string& deviceType, const std::string& token, std::string uniqueCode) const {
    if (uniqueCode.empty()) uniqueCode = BindManager::uniqueCode(channel, deviceCode);
    Query query{{"uniqueCode", uniqueCode}, {"account", accountId},     {"token", token},
                {"channel", channel},       {"deviceCode", deviceCode}, {"deviceType", deviceType}};
    if (m_sdkChannel == channels::signedOne)
        query.emplace_back("Key", MD5(accountId + channel + Settings::get("applicationId")).toString());
    return query;
}

// The social network's own log-in

void BindManager::callJniForSDK(int action, const std::string& channel) {
    const bool known = channel == channels::facebook || channel == channels::googlePlay || channel == channels::signedOne;
    m_sdkAction = known && action >= Bind && action <= Switch ? action : None;
    m_sdkChannel = m_sdkAction ? channel : "";
    const bool starts = m_sdkChannel == channels::facebook     ? FBUtilies::callFaceBookLogin()
                        : m_sdkChannel == channels::googlePlay ? FBUtilies::callGooglePlayLogin()
                                                               : m_sdkAction != None;
    if (starts) return;
    CCCommonUtils::flyHint("", "", lang("client.noSuchAccountHere"));
    endAction();
}

void BindManager::callSdkForChangeAccount(int which) { callJniForSDK(Switch, which == 1 ? channels::facebook : channels::googlePlay); }

void BindManager::FaceBookSDKCallBack(const std::string& result, const std::string&, const std::string& token, const std::string& accountId,
                                      const std::string& accountName) {
    post("msgThirdPartyShowInterFace");
    if (result != "1" || accountId.empty() || m_sdkAction == None) return endAction();
    const std::string device = CCDevice::getDeviceUid(), type = m_sdkChannel == channels::signedOne ? "IOS" : "ANDROID";
    const bool isThisGame = accountId == storedText(network(m_sdkChannel).idKey);
    if (m_sdkAction == Bind) {
        callWebCheckBindState(accountId, device, m_sdkChannel, type, token, accountName);
        m_bindToken = token;
    } else if (m_sdkAction == Unbind) {
        if (isThisGame)
            CallWebUnBindFaceBook(accountId, device, m_sdkChannel, type, token, storedText(quickLogin::openId));
        else
            refuse("111030");
    } else if (isThisGame && m_sdkChannel != channels::signedOne) {
        endAction();
    } else {
        callWebForBindedOpenId(accountId, device, m_sdkChannel, type, token);
    }
}

// Binding: first whether the account plays another game already

void BindManager::callWebCheckBindState(const std::string& accountId, const std::string& deviceCode, const std::string& channel,
                                        const std::string& deviceType, const std::string& token, const std::string& accountName) {
    m_bindAccountId = accountId;
    m_bindAccountName = accountName;
    Query query = accountQuery(accountId, deviceCode, channel, deviceType, token);
    query.emplace_back("type", "isbind");
    send("/account", query, &BindManager::onCheckBindStateCallBack);
}

void BindManager::onCheckBindStateCallBack(HttpClient*, HttpResponse* response) {
    const Json answer = read(response);
    if (!answer) return endAction();
    const std::string openId = answer.item("content").getString("openid");
    if (answer.getInt("code", noAnswer) == granted && !openId.empty() && openId != "wrong") {
        refuse("111016");
        m_bindToken = m_bindAccountId = m_bindAccountName = "";
        return;
    }
    const std::string device = CCDevice::getDeviceUid();
    CallWebBindFaceBook(storedText(quickLogin::openId), device, m_sdkChannel, "ANDROID", uniqueCode(m_sdkChannel, device), m_bindToken,
                        m_bindAccountId, m_bindAccountName);
}

void BindManager::CallWebBindFaceBook(const std::string& openId, const std::string& deviceCode, const std::string& channel,
                                      const std::string& deviceType, const std::string& uniqueCode, const std::string& token,
                                      const std::string& accountId, const std::string& accountName) {
    m_bindAccountId = accountId;
    m_bindAccountName = accountName;
    Query query = accountQuery(accountId, deviceCode, channel, deviceType, token, uniqueCode);
    query.insert(query.begin(), {"openid", openId});
    send("/account", query, &BindManager::onGetBindResult);
}

void BindManager::onGetBindResult(HttpClient*, HttpResponse* response) {
    const Json answer = read(response);
    if (!answer) return endAction();
    const Network& chosen = network(m_sdkChannel);
    const std::string openId = answer.item("content").getString("openid");
    const bool changesOpenId = chosen.bit == 1;
    std::int64_t code = answer.getInt("code", noAnswer);
    if (code == granted && changesOpenId && openId.empty()) code = noAnswer;
    if (code == granted) {
        if (changesOpenId) {
            defaults()->setStringForKey(quickLogin::openId, openId);
            defaults()->setStringForKey(quickLogin::token, "");
        }
        defaults()->setStringForKey(quickLogin::accountId, m_bindAccountId);
        defaults()->setStringForKey(quickLogin::accountName, m_bindAccountName);
        storeAccount(chosen, m_bindAccountId, m_bindAccountName);
        defaults()->flush();
    }
    endAction();
    postCode(chosen.bound, code);
}

void BindManager::CallWebUnBindFaceBook(const std::string& accountId, const std::string& deviceCode, const std::string& channel,
                                        const std::string& deviceType, const std::string& token, const std::string& openId) {
    m_bindAccountId = accountId;
    Query query = accountQuery(accountId, deviceCode, channel, deviceType, token);
    query.emplace_back("type", "unbind");
    query.emplace_back("openid", openId);
    send("/account", query, &BindManager::onGetUnBindResult);
}

void BindManager::onGetUnBindResult(HttpClient*, HttpResponse* response) {
    const Json answer = read(response);
    if (!answer) return endAction();
    const Network& chosen = network(m_sdkChannel);
    const std::int64_t code = answer.getInt("code", noAnswer);
    if (code == granted) {
        storeAccount(chosen, "", "");
        defaults()->flush();
    }
    endAction();
    postCode(chosen.unbound, code);
}

// Another game

void BindManager::callWebForBindedOpenId(const std::string& accountId, const std::string& deviceCode, const std::string& channel,
                                         const std::string& deviceType, const std::string& token) {
    m_bindAccountId = accountId;
    Query query = accountQuery(accountId, deviceCode, channel, deviceType, token);
    query.emplace_back("type", "isbind");
    send("/account", query, &BindManager::onGetBindedOpenId);
}

void BindManager::onGetBindedOpenId(HttpClient*, HttpResponse* response) {
    const Json answer = read(response);
    if (!answer) return endAction();
    if (answer.getInt("code", noAnswer) != granted) return refuse("111024");
    const std::string openId = answer.item("content").getString("openid");
    // Without one, an older choice must not be taken for this one.
    defaults()->setStringForKey("AccountSwitch_OpenId", openId == "wrong" ? "" : openId);
    endAction();
    postCode("msgThirdPartySwitchBack", granted);
}

void BindManager::callWebForNewOpenId(const std::string& deviceCode, const std::string& channel, const std::string& deviceType) {
    send("/restart",
         {{"uniqueCode", uniqueCode(channel, deviceCode)}, {"channel", channel}, {"deviceCode", deviceCode}, {"deviceType", deviceType}},
         &BindManager::onGetNewGameResult);
}

void BindManager::onGetNewGameResult(HttpClient*, HttpResponse* response) {
    const Json answer = read(response);
    if (!answer) return endAction();
    const std::string openId = answer.item("content").getString("openid");
    std::int64_t code = answer.getInt("code", noAnswer);
    if (code == granted && openId.empty()) code = noAnswer;
    if (code == granted) {
        defaults()->setStringForKey(quickLogin::openId, openId);
        defaults()->flush();
    }
    postCode("msgCreatNewGameBack", code);
}

}
