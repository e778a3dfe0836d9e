/*
 * Starts and ends the player's sessions. `LoginCommand` gathers the stored identity and facts
 * about the device in its constructor; its reply passes through `turnAway` and, if that does not
 * deal with it, through `enter`. Changing the account or the server ends in
 * `LogoutCommand::handleRecieve`, which `answerAtOnce` feeds with an answer made on the spot. The
 * stored keys "game_uid" and "account_uuid" link both halves: clearing them makes the next
 * `LoginCommand` that of a new player.
 */
#include "Classes/command/account/SessionCommands.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/MD5.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/storedText.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/Settings.h"
#include "Classes/app/scripts/LuaController.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/app/shell/FBUtilies.h"
#include "Classes/app/updates/DynamicResourceController.h"
#include "Classes/command/answers.h"
#include "Classes/controller/GameController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/chat/GmController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/net/ConnectionDialogs.h"
#include "Classes/net/NetController.h"
#include "Classes/net/NetResult.h"
#include "Classes/receive/account/VersionReceive.h"
#include "Classes/view/guiExt/DoubleTapGuard.h"
#include "Classes/view/popup/YesNoDialog.h"

namespace game {

namespace {
// Writes empty texts, which the log-in treats like missing ones. The flush also saves what the
// caller has set just before.
void forget(std::initializer_list<const char*> keys) {
    for (const char* key : keys) defaults()->setStringForKey(key, "");
    defaults()->flush();
}

void leaveSocialNetwork() {
    // Without a Facebook log-in, the stored building level is kept too.
    if (!FBUtilies::fbIsLogin()) return;
    FBUtilies::fbLogout();
    defaults()->setIntegerForKey("fun_build_main_level", 0);
}
}

void leaveAccount(bool isReLogin) {
    queues()->ResetNoticeParam(0, 0);
    (new UserCleanPostCommand)->sendAndRelease();
    // `handleRecieve` only tests that a "zoneName" is there and does not read its value, so a
    // fixed text is enough.
    LogoutCommand::answerAtOnce("zeb", isReLogin);
}

void storeChosenServer(const ServerChoice& server) {
    NetController* controller = NetController::shared();
    controller->ip = server.host;
    // `ServerChoice` holds the port as text, but the controller needs a number.
    controller->port = text::toInt(server.port);
    controller->zone = server.zone;
}

// Log-in

LoginCommand::LoginCommand() : CommandBase("login") {
    const std::string uid = storedText("game_uid"), device = CCDevice::getDeviceUid();
    // A missing id marks a new player, and only then are the details of the device and the origin
    // sent.
    if (uid.empty()) describeNewPlayer();
    defaults()->setStringForKey("device_uid", device);
    putParam("deviceId", device);
    // The digest joins the command's time, the salt and the id in this order, so the base class
    // must have put "cmdBaseTime" into the message already. The id must be the same one that is
    // sent as "gameUid".
    putParam("SecurityCode", MD5(getMsgContent()->stringForKey("cmdBaseTime") + Settings::get("loginSalt") + uid).toString());
    putParam("googlePlay", CCDevice::getAccountInfo());
    putParam("pf", data()->publishChannel);
    putParam("pfId", data()->platformUid);
    putParam("parseRegisterId", data()->parseRegisterId);
    putParam("fromCountry", data()->fromCountry);
    putParam("gameUid", uid);
    putParam("uuid", storedText("account_uuid"));
    putParam("appVersion", CCDevice::getVersionName());
    putParam("lang", CCCommonUtils::getLanguage());
    putParam("serverId", storedText("server_id"));
    // Reads the mark that `GMCommand::switchTo` sets and resets it to 0, so it applies to a single
    // log-in.
    putParam("gmLogin", std::exchange(GmController::getInstance()->gmLogin, 0));
}

void LoginCommand::describeNewPlayer() {
    const Size screen = Director::getInstance()->getFrameSize();
    putParam("country", 1);
    getMsgContent()->setObject(Boolean::create(false), "suggestCountry");
    putParam("mt", CCDevice::getHandSetInfo());
    putParam("phone_screen", std::to_string(screen.width) + "*" + std::to_string(screen.height));
    putParam("platform", "1");
    putParam("gcmRegisterId", data()->gcmRegisterId);
    putParam("referrer", data()->adReferrer);
}

bool LoginCommand::handleRecieve(Dictionary* reply) {
    Dictionary* params = reply && reply->stringForKey("cmd") == getMsgCmd() ? reply->dictForKey("params") : nullptr;
    // False means that the reply belongs to another command or has no parameters. A refused log-in
    // counts as handled, so it returns true as well.
    if (!params) return false;
    if (!turnAway(params->stringForKey("errorMessage"))) enter(params);
    return true;
}

bool LoginCommand::turnAway(const std::string& message) {
    if (message == "4") {
        YesNoDialog::show("Your account has been banned!", [] { GameController::getInstance()->quitGame(); });
        DoubleTapGuard::protectDialog();
    } else if (message == "E001") {
        // Without these ids, the log-in that follows is sent as that of a new player.
        forget({"game_uid", "account_uuid"});
        post("msg_onRelogin");
    } else if (message == "E002") {
        // Differs from "E001" in that a log-out is also sent to the server.
        forget({"game_uid", "account_uuid"});
        post("msg_onRelogin");
        (new LogoutCommand)->sendAndRelease();
    } else if (message == texts::accountCannotLogIn) {
        // The server's message is itself the id of the text to show.
        YesNoDialog::showYesDialog(lang(texts::accountCannotLogIn));
    } else {
        return false;
    }
    return true;
}

void LoginCommand::enter(Dictionary* params) {
    take(params, "downloadurl", data()->updateDownloadUrl);
    take(params, "updateType", data()->updateType);
    // Takes no arguments, so the address and the update type of this answer must be in `data()`
    // before this call.
    VersionReceive::refuseForeignOffer();
    // `UpdateManager::checkUpdate` compares this version with the installed one and builds the
    // package's address from it.
    take(params, "xmlVersion", data()->xmlVersionCode);
    take(params, "serverVersion", data()->serverVersion);
    announceDownloads(params);
    // The callback and the notification come last, so that their receivers find the versions and
    // packs of this answer already stored.
    callSuccess(NetResult::createWithSuccess(params));
    post("LoginSucess");
}

void announceDownloads(const Dictionary* logIn) {
    LuaController::getInstance()->initPackageInfo(logIn);
    DynamicResourceController::getInstance()->initGoodsInfo(logIn);
    DynamicResourceController::getInstance()->initMonsterInfo(logIn);
}

void InitCommand::handleAnswer(Dictionary* params) { CCCommonUtils::parseData(params); }

// Log-out

bool LogoutCommand::handleRecieve(Dictionary* reply) {
    if (!reply || reply->stringForKey("cmd") != getMsgCmd()) return false;
    // An answer without a zone is accepted, but the session goes on.
    if (!CCCommonUtils::castDict(reply->dictForKey("params"))->has("zoneName")) return true;
    callSuccess(NetResult::createWithSuccess(nullptr));
    // Both flags are set before `logOut`, so that whatever runs during the log-out already sees
    // them.
    NetController::shared()->isChangingServer = true;
    NetController::shared()->isLogout = true;
    logOut();
    return true;
}

void LogoutCommand::answerAtOnce(const std::string& zoneName, bool isReLogin) {
    Dictionary* params = rowOf({{"zoneName", zoneName}});
    if (isReLogin) fill(params, {{"isReLogin", "true"}});
    // "cmd" must equal the name given in the constructor, or `handleRecieve` would reject the
    // answer and nobody would be logged out.
    adopt(new LogoutCommand)->handleRecieve(rowOf({{"cmd", "logout"}, {"params", params}}));
}

void NewACCCommand::handleAnswer(Dictionary*) {
    leaveSocialNetwork();
    // The port is stored as a number, so `forget`, which writes texts, cannot clear it. The flush
    // in `forget` saves this value too.
    defaults()->setIntegerForKey("account_port", 0);
    forget({"account_uuid", "server_id", "game_uid", "account_ip", "account_zone"});
    leaveAccount(false);
}

void NewACCCommand::handleError(Dictionary*) { post("msg_ret_waring_acc"); }

// Switching to another server

bool GMCommand::switchTo(const ServerChoice& server) {
    // Nothing has been changed up to here, so an invalid server leaves the present session intact.
    if (!server.keep()) return false;
    leaveSocialNetwork();
    storeChosenServer(server);
    GmController::getInstance()->gmLogin = 1;
    // The controller's address and the mark for the log-in must be set by now, because this call
    // ends the session.
    LogoutCommand::answerAtOnce(server.zone, true);
    return true;
}

void GMCommand::handleError(Dictionary* params) { hintError(params); }

void GetAllServerListCommand::handleAnswer(Dictionary* params) {
    // Parsed before the notification, so that its receivers can already use the new list in
    // `world()`.
    world()->parseServerList(params);
    post("serverListBack", params);
}

}
