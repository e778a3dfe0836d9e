/*
 * Starts the replay of a battle. A request takes its energy off the player's figure in GlobalData,
 * has the report read into BattleObjectManager and then changes scene; a mail's report is fetched
 * by a command first, and the change of scene waits for its granted outcome.
 */
#include "Classes/controller/troops/BattleManager.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/command/mail/MailCommands.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/troops/BattleObjectManager.h"
#include "Classes/view/hud/UIComponent.h"

namespace game {

namespace {
BattleManager* s_instance = nullptr;
const PurgeAtLogOut s_purge(&BattleManager::purgeData);
}

BattleManager* BattleManager::shared() {
    if (!s_instance) s_instance = new BattleManager;
    return s_instance;
}

// After this, shared() builds a new object with no stored report, and the battle read from the old
// one is purged with it.
void BattleManager::purgeData() {
    if (s_instance) s_instance->release();
    s_instance = nullptr;
    BattleObjectManager::purgeData();
}

std::string BattleManager::getWalkDirect(const std::string& direction) {
    if (direction == "NE") return "NW";
    if (direction == "SE") return "SW";
    return direction == "E" ? "W" : direction;
}

void BattleManager::requestBattleInfo(int, int, int energyCost) {
    data()->energy -= energyCost;
    if (UIComponent::exists()) hud()->doUIHide();
    parseBattleReport();
    goToBattle();
}

void BattleManager::mailFightReport(const std::string& reportUid) {
    if (data()->playerInfo.gmFlag != 1) return;
    (new MailFightReportCommand(reportUid))->sendAndRelease(Outcome(this).granted(&BattleManager::goToBattle));
}

void BattleManager::goToBattle(Object*) {
    // Must run before the change of scene. A replay started from the replay scene keeps the
    // earlier value, so the way back never leads to the replay itself.
    if (!scenes()->isGotoSelfScene(SCENE_ID_REPLAY)) m_returnSceneId = scenes()->getCurrentSceneId();
    scenes()->gotoSceneById(SCENE_ID_REPLAY, false, true, 1);
    post("_msg_transition_finished");
}

}
