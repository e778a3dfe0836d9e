/*
 * Answers questions about the connected social account from texts stored on the device, and drives
 * logging in and connecting. `logInAnew` starts a log-in; once it has succeeded, `settleLogIn`
 * compares the account that logged in last with the connected one and connects it, accepts it or
 * logs it out. The friend and request lists are decoded from stored JSON at each call, so they are
 * only as fresh as that text.
 */
#include "Classes/controller/facebook/socialNetwork.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/storedText.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/Settings.h"
#include "Classes/app/shell/FBUtilies.h"
#include "Classes/command/account/BindCommands.h"
#include "Classes/model/GlobalData.h"
#include "engine/device/Json.h"

namespace game::socialNetwork {

namespace {

Array* storedList(const char* key, Dictionary* (*decode)(const Json&)) {
    Array* list = Array::create();
    // Empty text skips the parser and becomes an empty `Json`, which is no array. Callers
    // therefore get an empty list, never null.
    const Json items = storedText(key).empty() ? Json() : Json::parse(storedText(key), key);
    if (!items.isArray()) return list;
    for (const Json& item : items) list->addObject(decode(item));
    return list;
}

Dictionary* friendOf(const Json& item, const std::string& picture, bool plays) {
    return rowOf({{"id", item.getString("id")}, {"name", item.getString("name")}, {"picture", picture}, {"flag", plays}});
}
}

std::string pageAddress(const std::string& name) { return Settings::get(name + "Page", Settings::get("web") + "/community/" + name); }

std::string pictureAddress(const std::string& id) {
    const std::string host = Settings::get("socialPictures");
    return host.empty() ? "" : host + "/" + id + "/picture?type=square";
}

std::string boundId() { return storedText(networks::facebook.idKey); }

std::string ownName() { return storedText(networks::facebook.nameKey); }

// The stored id alone says nothing about an open session, so both conditions are needed.
bool isReady() { return !boundId().empty() && FBUtilies::fbIsLogin(); }

void logInAnew() {
    data()->isInOuterActivity = true;
    // Ends an open session first, so that the log-in does not start on top of the old account.
    if (FBUtilies::fbIsLogin()) FBUtilies::fbLogout();
    FBUtilies::fbLogin();
}

std::string latestId() { return storedText("tmpFaceBook_uid"); }

void bindLastLogIn() {
    (new UserBindCommand("", latestId(), "", "", "", UserBindCommand::Bind, "", "", storedText("tmpFaceBook_Name")))
        ->sendAndRelease(Outcome().blocking());
}

bool settleLogIn(const std::string& bound) {
    const std::string id = latestId();
    if (id.empty()) {
        FBUtilies::fbLogout();
    } else if (bound.empty()) {
        bindLastLogIn();
    } else if (bound != id) {
        flyHintById(texts::otherFacebookAccountConnected);
        FBUtilies::fbLogout();
    }
    // True only for the account already connected. With `bound` empty, the result is false
    // although connecting has started, because the server has not answered yet. With `bound` "12"
    // and a latest id of "34", the player sees a hint, is logged out, and the result is false.
    return !id.empty() && id == bound;
}

Array* playingFriends() {
    return storedList("installFriendsInfo", [](const Json& item) { return friendOf(item, pictureAddress(item.getString("id")), true); });
}

Array* invitableFriends() {
    // These entries carry their own picture address under "picture", "data", "url", whereas
    // `playingFriends` builds one from the id.
    return storedList("inviteFriends",
                      [](const Json& item) { return friendOf(item, item.item("picture").item("data").getString("url"), false); });
}

Array* receivedRequests() {
    return storedList("appRequestFriends", [](const Json& item) {
        return rowOf({{"id", item.getString("id")},
                      {"action_type", item.getString("action_type")},
                      {"created_time", item.getString("created_time")},
                      {"fromId", item.item("from").getString("id")},
                      {"fromName", item.item("from").getString("name")}});
    });
}

}
