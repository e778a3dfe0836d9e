/*
 * Copies the city, the lord and the player from the state to `data()`, each in a step of its own.
 * Most of the work is in `initPlayerInfo`, which also compares the old data with the new: it keeps
 * the known name and portrait, drops a lost alliance, takes the new values, stores some of them on
 * the device, and finally informs the screens of changes. This order matters, because the new
 * values overwrite the ones that the comparisons need.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/CCThreadManager.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/controller/GameController.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/store/FirstPayInfo.h"
#include "Classes/receive/lord/PlayerReceives.h"

// Reads the player, the lord and the city on the world map from the state that the server sends at log-in.

namespace game {

namespace {
Dictionary* section(const Dictionary* state, const char* name) { return CCCommonUtils::castDict(state->objectForKey(name)); }

void takeUser(const Dictionary* user, PlayerInfo& player) {
    take(user, "serverId", player.serverId);
    // Here -1 means that no current server has been set. Only then does the home server take its
    // place, so a state that arrives again does not overwrite a current server that differs from
    // it.
    if (player.currentServerId == -1) player.currentServerId = player.serverId;
    take(user, "chNameCount", player.chNameCount);
    player.level = user->intForKey("level");
    player.exp = user->intForKey("exp");
    player.maxExp = user->intForKey("maxExp");
    player.gold = user->intForKey("gold");
    player.payTotal = user->longForKey("payTotal");
    player.name = user->stringForKey("name");
    player.nickName = user->stringForKey("nickName");
    player.uid = user->stringForKey("uid");
    player.pic = user->stringForKey("pic");
    player.picType = user->intForKey("picType");
    player.country = user->intForKey("country");
    player.openedSystem = user->stringForKey("openedSystem");
    player.gmFlag = user->intForKey("gmFlag");
    player.isFirstJoin = user->intForKey("isfirstJoin");
    player.bindFlag = user->boolForKey("bindFlag");
    player.inviCode = user->stringForKey("inviCode");
    player.regCountry = user->stringForKey("regCountry");
    player.officer = user->stringForKey("officer");
    player.relinquishFlag = user->boolForKey("relinquishFlag");
    player.relinquishEndTime = user->doubleForKey("relinquishEndTime");
    if (user->has("allianceId")) player.setAllianceId(user->stringForKey("allianceId"));
    take(user, "lastUpdateTime", player.lastUpdateTime);
    take(user, "picVer", player.picVer);
    take(user, "crossFightSrcServerId", player.crossFightSrcServerId);
}

/// Writes the settings on another thread, because the disk may take longer than a frame.
struct SettingsWriter : Object {
    void write(Object*) { defaults()->flush(); }
};

/// Stores on the device the data for the next start and for the account screen.
void remember(const Dictionary* user, const PlayerInfo& player) {
    // The first name of each pair is the key in the state, the second the key on the device. They
    // differ, so a change to one side must not be copied to the other.
    static constexpr std::pair<const char*, const char*> names[] = {{"googleAccountName", "googlePlayName"},
                                                                    {"facebookAccountName", "FaceBook_Name"},
                                                                    {"deviceId", "device_uid"},
                                                                    {"email", "custom_uid"}};
    // A key that the state lacks leaves the stored value alone, so an account name saved earlier
    // is not erased.
    for (const auto& [key, stored] : names)
        if (user->has(key)) defaults()->setStringForKey(stored, user->stringForKey(key));
    if (user->has("emailConfirm")) defaults()->setIntegerForKey("email_Confirm", user->intForKey("emailConfirm"));
    defaults()->setStringForKey("account_uuid", user->stringForKey("uuid"));
    // An empty id must not replace the id stored for the next start.
    if (!player.uid.empty()) defaults()->setStringForKey("game_uid", player.uid);
    // Start the thread only after all values are set, so that the flush includes them.
    CCThreadManager::getInstance()->runInNewThread(adopt(new SettingsWriter).get(), &SettingsWriter::write);
}

/// Removes the known alliance if the player is no longer a member: while the connection was lost, the player may have been expelled or have
/// joined another alliance.
void forgetLostAlliance(const Dictionary* state) {
    const std::string& known = ownAlliance().uid;
    // There is nothing to forget if no alliance was known, as at the first log-in. If the ids are
    // equal, the player is still a member, and open dialogs stay open.
    if (known.empty() || known == section(state, "alliance")->stringForKey("uid")) return;
    alliances()->forgetAlliance();
    // Close all dialogs, because the alliance's screens have nothing to show any more.
    popups()->removeAllPopupView();
}

/// Informs the screens if the player has a new name or portrait. The answer to this change may have been lost with the connection. Without
/// the notification, an open dialog could sell the same change again.
void tellOfLostAnswers(const std::string& knownName, const std::string& knownPicture) {
    const PlayerInfo& player = data()->playerInfo;
    // The known name is empty before the first state is applied. Without this check, the first
    // log-in would be reported as a change of name and portrait.
    if (knownName.empty()) return;
    if (player.name != knownName) PlayerModifyReceive::takeName(player.name);
    if (player.pic != knownPicture) post("msg_change_player_pic");
}

void initEnemyInfo(Dictionary* state) { take(section(state, "world"), "srcServerPointId", data()->playerInfo.srcServerPointId); }

// The first argument is the number of the step, as in `s_steps`. These four are spread among the
// steps of that table.
const InitStepEntry s_world(8, &CCCommonUtils::initWorld, InitStepEntry::Model);
const InitStepEntry s_lord(10, &CCCommonUtils::initLord, InitStepEntry::Model);
const InitStepEntry s_player(14, &CCCommonUtils::initPlayerInfo, InitStepEntry::Model);
const InitStepEntry s_enemy(18, &initEnemyInfo, InitStepEntry::Model);
}

void CCCommonUtils::initWorld(Dictionary* state) {
    const Dictionary* world = state->dictForKey("world");
    // Without this section, the known values of the city stay as they are.
    if (!world) return;
    data()->cityDefValue = world->intForKey("cityDefValue");
    data()->cityFireTime = world->doubleForKey("ft");
    // Records when the city's values were read. Step 2 has set the world time by now.
    data()->cityInfoTime = data()->getWorldTime();
    data()->lastCityDefTime = world->doubleForKey("lastCityDefTime");
}

void CCCommonUtils::initLord(Dictionary* state) {
    const Dictionary* lord = section(state, "lord");
    data()->singleRndGenFreeNum = lord->intForKey("singleRndGenFreeNum");
    data()->generalConfig.firstRndGenFlag = lord->intForKey("firstRndGenFlag");
    data()->buyGeneralTimes = lord->intForKey("buyGeneralTimes");
    data()->medal = lord->stringForKey("medal");
    data()->lastAcceptEnergyTime = lord->intForKey("lastAcceptEnergyTime");
    take(lord, "levelUp", data()->lordLevelUp);
    data()->isLoginAward = lord->boolForKey("loginAward");
    data()->energy = lord->intForKey("energy");
    data()->nextEnergyRecoverTime = lord->doubleForKey("nextEnergyRecoverTime");
    data()->buyEnergyTimesDaily = lord->intForKey("buyEnergyTimesDaily");
    take(lord, "feedCount", data()->feedCount);
}

void CCCommonUtils::initPlayerInfo(Dictionary* state) {
    PlayerInfo& player = data()->playerInfo;
    const Dictionary* user = section(state, "user");
    // These must be copies, not references, because `takeUser` overwrites both fields and
    // `tellOfLostAnswers` compares them with the new values at the end.
    const std::string knownName = player.name, knownPicture = player.pic;
    data()->isNewAccount = state->boolForKey("newAccount");
    // This has to run before the new alliance is taken. Afterwards the known id would match the
    // one in the state, and the dialogs of the lost alliance would stay open.
    forgetLostAlliance(state);
    takeUser(user, player);
    // 0 counts as the id of a server, so only a negative id means that the player has not come
    // from another server.
    data()->isCrossFight = player.crossFightSrcServerId >= 0;
    take(user, "deviceBindTimes", data()->deviceBindTimes);
    player.allianceInfo->updateAllianceInfo(state->dictForKey("alliance"));
    player.updateInfo(section(state, "playerInfo"));
    player.roomName = state->stringForKey("roomName");
    if (const Dictionary* vip = state->dictForKey("vip")) {
        player.vipScore = vip->intForKey("score");
        player.vipEndTime = vip->intForKey("vipEndTime");
        // The effects are updated after the score and the end time, so that the update sees the
        // new values of both.
        player.updateVipEffect(true);
    }
    // The key only decides whether there is something to read; `parse` gets the whole state, not
    // the section.
    if (state->has("firstPayReward")) data()->firstPayInfo.parse(state);
    data()->attentionState = -1;
    data()->cityStyle = 2;
    // This needs the new `player.uid`, so it must come after `takeUser`. The same holds for the
    // calls below that pass on the id, the name and the level.
    remember(user, player);

    GameController::getInstance()->addMidnightObserver(0);
    GameController::getInstance()->platformCollectUserInfo(player.uid, player.name, std::to_string(player.level));
    CCDevice::setTestinUser(player.uid);
    // This comes last, so that a screen that reacts finds the player's other data already updated.
    tellOfLostAnswers(knownName, knownPicture);
}

}
