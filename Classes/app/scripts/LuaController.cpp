/*
 * Manages the life of the single LuaController and its state at log-out. The instance is created
 * at first use; its constructor checks the script folder, reads the stored versions and starts to
 * observe popups.
 */
#include "Classes/app/scripts/LuaController.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/checksums.h"
#include "Classes/controller/account/LogOut.h"
#include "engine/device/Files.h"

namespace game {

namespace {
Ref<LuaController> s_instance;
// Log-out runs endLogIn and not purgeData, so the instance and its version state survive a change
// of player.
PurgeAtLogOut s_purge(&LuaController::endLogIn);
}

LuaController* LuaController::getInstance() {
    if (!s_instance) s_instance = adopt(new LuaController);
    return s_instance;
}

void LuaController::purgeData() { s_instance = nullptr; }

void LuaController::endLogIn() {
    // Without an instance there is nothing to clear, and getInstance would needlessly create one.
    if (!s_instance) return;
    s_instance->m_waiting.clear();
    s_instance->m_gifts.clear();
    s_instance->m_results->removeAllObjects();
}

LuaController::LuaController() {
    // Runs before the versions are read from the defaults below.
    checksums::dropUnlessWhole(scriptFolder());
    Files::shared()->removeDrafts(scriptFolder() + "/luaVersion.bin");
    m_downloadedVersion = defaults()->getStringForKey("lua_downloaded_version");
    m_clientVersion = m_versionAtStart = defaults()->getStringForKey("lua_client_version");
    log::debug("lua___client_version: %s", m_clientVersion.c_str());
    log::debug("lua___download_version: %s", m_downloadedVersion.c_str());
    news()->addObserver(this, &LuaController::onPopupIn, "popup_view_in");
    news()->addObserver(this, &LuaController::onPopupOut, "popup_view_out");
}

}
