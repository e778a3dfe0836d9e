/*
 * Puts the parameters of building, land and animal requests together and hands the replies to the
 * building controller, which holds the city's state. What a reply handler needs from the request,
 * such as a building id or the `bought` flag, is kept in a member until the reply comes. Creating
 * a building also passes the reply to the queue controller. The command for the hidden city
 * changes no building and only decides which replies belong to it.
 */
#include "Classes/command/city/BuildingCommands.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/command/answers.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/net/NetResult.h"

namespace game {

void FunBuildAllCommand::handleAnswer(Dictionary* params) { buildings()->retSetData(params); }

FunBuildCommand::FunBuildCommand(const std::string& name, const std::string& uuid, bool bought) : CommandBase(name), m_bought(bought) {
    putParam("uuid", uuid);
}

void FunBuildCommand::handleAnswer(Dictionary* params) {
    // The command's name selects the controller method. With a name other than these four, a reply
    // changes nothing here.
    const std::string& name = getMsgCmd();
    if (name == "build.upgrade") buildings()->endUpFunBuild(params, m_bought);
    if (name == "build.ccd") buildings()->retCostCD(params);
    if (name == "build.collect") buildings()->endGetFunBuildProduct(params);
    if (name == "build.destroy") buildings()->endDestroyBuild(params);
}

void FunBuildCommand::handleError(Dictionary* params) {
    // A refused "build.ccd" goes to the same method as a successful one, so retCostCD must cope
    // with both. The other names show the error. The base class gets the refusal in either case.
    if (getMsgCmd() == "build.ccd")
        buildings()->retCostCD(params);
    else
        showError(params);
    CommandBase::handleError(params);
}

FunBuildCreate::FunBuildCreate(int type, int plot, bool bought) : CommandBase("build.create"), m_bought(bought) {
    putParam("itemId", type);
    putParam("pos", plot);
}

void FunBuildCreate::handleAnswer(Dictionary* params) {
    buildings()->endOpenFunBuild(params, m_bought);
    queues()->initQueueData(params);
}

FunBuildMove::FunBuildMove(const std::string& uuid, int plot) : CommandBase("build.move") {
    putParam("uuid", uuid);
    putParam("pos", plot);
}

void FunBuildMove::handleAnswer(Dictionary* params) { buildings()->EndMoveBuild(params); }

TileOpenCommand::TileOpenCommand(int blockId) : CommandBase("tile.open"), m_blockId(blockId) { putParam("id", blockId); }

void TileOpenCommand::handleAnswer(Dictionary* params) {
    // The block id comes from the request, so endOpenTile finds it in `params` even if the reply
    // doesn't name the block.
    params->setObject(Integer::create(m_blockId), "id");
    buildings()->endOpenTile(params);
}

void AnimalRefreshCommand::handleAnswer(Dictionary* params) { buildings()->addAnimalData(params); }

BuildingAddOutPutCommand::BuildingAddOutPutCommand(int buildingId) : CommandBase("building.addOutPut"), m_buildingId(buildingId) {
    // The request identifies the building by its uuid, but the handlers look it up again by
    // `m_buildingId` instead of keeping a reference to it.
    putParam("uuid", buildings()->getFunbuildById(buildingId).uuid);
}

void BuildingAddOutPutCommand::handleAnswer(Dictionary* params) {
    take(params, "effectTime", buildings()->getFunbuildById(m_buildingId).effectTime);
    if (params->has("gold")) takeGoldAndTell(params);
    // Posted after effect time and gold have been dealt with, so that listeners don't read the
    // building too early.
    post("msg_build_function_effect", Integer::create(m_buildingId));
    CommandBase::handleAnswer(params);
}

void BuildingAddOutPutCommand::handleError(Dictionary* params) {
    showError(params);
    // A refusal sets the effect time to 0, whatever it was before.
    buildings()->getFunbuildById(m_buildingId).effectTime = 0;
}

UnlockHiddenCityCommand::UnlockHiddenCityCommand(const std::string& cityId) : CommandBase("scenes.unlock.city"), m_cityId(cityId) {
    putParam("cityId", cityId);
}

// Accepts a reply only if its "params" name the requested city. A command for city "12" returns
// false for a reply about "13", and also for a null reply or one without "params". The order of
// the conditions matters: the null check protects the lookup, and the base class must not see a
// reply that isn't meant for this command.
bool UnlockHiddenCityCommand::handleRecieve(Dictionary* reply) {
    const Dictionary* params = reply ? reply->dictForKey("params") : nullptr;
    return params && params->stringForKey("cityId") == m_cityId && CommandBase::handleRecieve(reply);
}

// The refusal's contents are dropped, so the caller learns only that the request was refused.
void UnlockHiddenCityCommand::handleError(Dictionary*) { callFail(NetResult::create(NetResult::RefusedWithoutDetails, nullptr)); }

}
