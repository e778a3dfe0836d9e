#include "Classes/app/shell/FBUtilies.h"

#include "Classes/app/shell/CCDevice.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/store/VipUtil.h"
#include "Classes/net/NetManager.h"
#include "engine/device/Shell.h"

namespace game {

namespace {
const std::string bridge = "com/dro/vek/sns/FBUtil", accounts = "org/dro/VEK/Loginment";

void report(const std::string& method, const std::vector<engine::ShellValue>& more = {}) {
    const PlayerInfo& player = GlobalData::shared()->playerInfo;
    const UserDefaults* settings = UserDefaults::sharedUserDefault();
    std::vector<engine::ShellValue> values = {settings->getStringForKey("QuickLogin_Region"),
                                              "",
                                              player.uid,
                                              player.nickName,
                                              std::to_string(player.level),
                                              CCDevice::getDeviceUid(),
                                              "Android",
                                              settings->getStringForKey("QuickLogin_Channel"),
                                              player.allianceInfo->name};
    values.insert(values.end(), more.begin(), more.end());
    std::string signature;
    for (std::size_t i = 0; i < values.size(); ++i) signature += "Ljava/lang/String;";
    engine::Shell::call(accounts, method, "(" + signature + ")V", values);
}
}

void FBUtilies::appEventPurchaseItem(const Purchase& purchase, int playerLevel, int cityLevel) {
    engine::Shell::call(bridge, "appPurchaseItem", "(IIIILjava/lang/String;IIILjava/lang/String;)V",
                        {purchase.page, playerLevel, cityLevel, purchase.itemId, std::to_string(purchase.itemId), purchase.unitPrice,
                         purchase.count, purchase.totalPrice, purchase.source});
}

void FBUtilies::appEventSpeedUp(int cityLevel, int playerLevel, int kind, int goldSteps) {
    engine::Shell::call(bridge, "appEventSpeedUp", "(IIII)V", {cityLevel, playerLevel, kind, goldSteps});
}

void FBUtilies::appEventHireWorker(int cityLevel, int playerLevel) {
    engine::Shell::call(bridge, "appEventHireWorker", "(II)V", {cityLevel, playerLevel});
}

void FBUtilies::creatPlayer() { report("creatPlayer"); }

void FBUtilies::upLoadPlayerRoleInfo() {
    const PlayerInfo& player = GlobalData::shared()->playerInfo;
    report("upLoadPlayerRoleInfo", {std::to_string(VipUtil::getVipLevel(player.vipScore)), std::to_string(player.payTotal)});
}

// The player leaves for a while, so the link comes back by itself.
static bool logOn(const char* method) {
    NetManager::getInstance()->setAutoConnect(true);
    return engine::Shell::call(accounts, method, "()V");
}

bool FBUtilies::callFaceBookLogin() { return logOn("facebookLogOn"); }

bool FBUtilies::callGooglePlayLogin() { return logOn("googleplayLogOn"); }

}
