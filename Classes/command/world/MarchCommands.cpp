/*
 * Sends the requests for marches and energy and copies the results into the global data. The march
 * handlers report through callbacks, hints or TimeUpMarchProcesser, while the energy handlers
 * write gold, energy and times directly. Events are posted after the data has changed, so
 * listeners read the new values.
 */
#include "Classes/command/world/MarchCommands.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/answers.h"
#include "Classes/controller/world/TimeUpMarchProcesser.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/net/NetResult.h"
#include "Classes/scene/world/WorldMapView.h"

namespace game {

namespace {
// These codes are compared with a std::string, which compares the text; two plain const char
// pointers would only compare addresses.
constexpr const char *monsterIsGone = texts::monsterHasGone, *targetIsProtected = texts::targetIsProtected;
}

WorldMarchCommand::WorldMarchCommand(int point, int marchType, Dictionary* setUp) : CommandBase("world.march") {
    putParam("point", point);
    putParam("type", marchType);
    // The set-up is sent as a nested dictionary named "params" and is left out if it is null.
    if (setUp) putParam("params", setUp);
}

void WorldMarchCommand::handleAnswer(Dictionary* params) {
    const int marchType = getMsgContent()->intForKey("type");
    // Only a trade march changes the gold here, whereas the resources are updated for each march
    // type.
    if (marchType == MethodTrade) take(params, "gold", data()->playerInfo.gold);
    data()->resourceInfo.setResourceData(params);
    // Only a rally hands the answer to the success callback; other types pass null, so their
    // callbacks can't rely on a result object.
    callSuccess(NetResult::createWithSuccess(marchType == MethodRally ? params : nullptr));
}

void WorldMarchCommand::handleError(Dictionary* params) {
    // Pass "max" to every text: the text about too many soldiers contains this limit, other texts ignore it.
    CCCommonUtils::flyText(lang(params->stringForKey("errorCode"), params->stringForKey("max")));
    if (WorldMapView::instance()) post("msg_currentStamine");
    CommandBase::handleError(params);
}

void WorldMarchCheck::handleError(Dictionary* params) {
    const std::string code = params->stringForKey("errorCode");
    if (code == monsterIsGone && WorldMapView::instance()) {
        hintError(params);
        // Adds the monster's stamina cost back on the client and keeps the old time stamp: stamina
        // 40 with a decrement of 10 becomes 50. This happens only while the map view exists.
        world()->resetStaime(world()->stamina + data()->worldConfig.monsterDecrement, world()->lastStaminaTime);
    } else if (code == targetIsProtected) {
        hintError(params);
    }
    CommandBase::handleError(params);
}

void WorldMarchTimeUpCheckCommand::handleAnswer(Dictionary* params) { TimeUpMarchProcesser::getInstance()->requestDataBack(params); }

// Null tells the processor that the request failed, so it hears back in both cases.
void WorldMarchTimeUpCheckCommand::handleError(Dictionary*) { TimeUpMarchProcesser::getInstance()->requestDataBack(nullptr); }

void WorldMarchDetailCommand::handleAnswer(Dictionary* params) {
    // Without "army" the success callback is not called here.
    if (params->has("army")) callSuccess(NetResult::createWithSuccess(params->objectForKey("army")));
}

void BuyEnergyCommand::handleAnswer(Dictionary* params) {
    take(params, "gold", data()->playerInfo.gold);
    take(params, "energy", data()->energy);
    take(params, "buyEnergyTimesDaily", data()->buyEnergyTimesDaily);
    post("city_resources_update");
    post("city_energy_update", Boolean::create(true));
}

void BuyEnergyCommand::handleError(Dictionary*) { CCCommonUtils::flyText(lang(texts::staminaNotBought)); }

void GetStableEnergyCommand::handleAnswer(Dictionary* params) {
    // Divides before the cast to int: 1700000000000 milliseconds would not fit into 32 bits, but
    // 1700000000 seconds do.
    data()->lastAcceptEnergyTime = static_cast<int>(params->longForKey("lastAcceptEnergyTime") / 1000);
    take(params, "energy", data()->energy);
}

void GetStableEnergyCommand::handleError(Dictionary* params) { showError(params); }

}
