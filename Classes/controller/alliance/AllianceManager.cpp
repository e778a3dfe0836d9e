#include "Classes/controller/alliance/AllianceManager.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/alliance/AllianceTeamInfo.h"
#include "Classes/net/request/alliance.h"

namespace game {

namespace {
constexpr std::size_t rememberedWars = 100;
constexpr const char* warsKey = "AllianceWarReadId";

Ref<AllianceManager> s_instance;
const PurgeAtLogOut s_purge(&AllianceManager::purgeData);
}

AllianceManager* AllianceManager::getInstance() {
    if (!s_instance) s_instance = adopt(new AllianceManager);
    return s_instance;
}

void AllianceManager::purgeData() { s_instance = nullptr; }

AllianceManager::AllianceManager() {
    std::vector<std::string> ids;
    CCCommonUtils::splitString(UserDefaults::sharedUserDefault()->getStringForKey(warsKey), "|", ids);
    for (const std::string& id : ids) refreshAliWarReadVec(text::toInt(id));
}

void AllianceManager::sendHelpAllToServer() {
    request::helpAll();
    GlobalData::shared()->playerInfo.allianceInfo->helpCount = 0;
    post("msg_alliance_help_num_change");
    CCCommonUtils::flyHint("", "", lang("230211"));
}

bool AllianceManager::ifReadByWarReadId(int marchId) const {
    return std::find(m_readWars.begin(), m_readWars.end(), marchId) != m_readWars.end();
}

void AllianceManager::refreshAliWarReadVec(int marchId) {
    if (ifReadByWarReadId(marchId)) return;
    if (m_readWars.size() == rememberedWars) m_readWars.erase(m_readWars.begin());
    m_readWars.push_back(marchId);
}

void AllianceManager::restoreAliWarReadVec() const {
    std::string ids;
    for (const int id : m_readWars) ids += (ids.empty() ? "" : "|") + std::to_string(id);
    UserDefaults::sharedUserDefault()->setStringForKey(warsKey, ids);
    UserDefaults::sharedUserDefault()->flush();
}

}
