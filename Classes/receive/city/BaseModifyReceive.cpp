/*
 * Applies the server's answers about buildings, land and queues to the client's controllers and
 * player data. `CityAnswerEntry` objects fill a table from operation type to handler during static
 * initialization. `handleResponse` then explains a refusal, decides whether the gold in the answer
 * counts, runs the handler and finally the request's callback. Many handlers share
 * `dealResultDict` for gold and resources and `queueOf` for the queue.
 */
#include "Classes/receive/city/BaseModifyReceive.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/net/DataManager.h"
#include "Classes/net/NetManager.h"
#include "Classes/net/operations.h"
#include "Classes/receive/ReceiveUtil.h"
#include "Classes/receive/troops/BaseModifyTroops.h"
#include "DseBaseModify.pb.h"

// Handles the answers about buildings, land and queues.

namespace game {

static ReplyEntry<DseBaseModify> s_entry(&BaseModifyReceive::handleResponse);

namespace {

using Handler = void (*)(const DseBaseModify&);
// Created on first use, because entries in other files may register before this file's own statics
// exist; the order of static initialization between files is not fixed.
std::map<int, Handler>& handlers() {
    static std::map<int, Handler> table;
    return table;
}

/// Returns whether every refusal of this operation shows the player a text, whatever its code. Without a text, the screen would silently
/// undo what it has already shown as started.
bool isAlwaysExplained(int type) {
    // The last test is a range, so an operation numbered between `Heal` and `CollectHealed` is
    // included automatically.
    return type == op::city::DismissWounded || type == op::city::Boost || type == op::city::Demolish || type == op::city::OpenLand ||
           (type >= op::city::Heal && type <= op::city::CollectHealed);
}

Dictionary* rowOfBuilding(const ExBuilding& building) {
    Dictionary* row = Dictionary::create();
    ReceiveUtil::parseBuildingInfo(building, row);
    return row;
}

Dictionary* resourcesOf(const DseBaseModify& reply) {
    Dictionary* resources = Dictionary::create();
    ReceiveUtil::parseResourceInfo(reply.res(), resources);
    return resources;
}

void buildOrUpgrade(const DseBaseModify& reply) {
    Dictionary* answer = rowOfBuilding(reply.building());
    // Without a queue in the reply, the answer simply has no `queue` key.
    if (Dictionary* queue = BaseModifyReceive::queueOf(reply)) {
        fill(queue, {{"itemObj", rowOf({{"itemId", reply.queue().bldtype()}, {"pos", reply.queue().bldpos()}})}});
        fill(answer, {{"queue", queue}});
    }
    // Gold and resources are updated first, so the controller's code below already sees the new
    // amounts.
    BaseModifyReceive::dealResultDict(reply);
    switch (reply.type()) {
        case op::city::Build:
        case op::city::BuildAtOnce: buildings()->endOpenFunBuild(answer, reply.type() == op::city::BuildAtOnce); break;
        case op::city::Demolish: buildings()->endDestroyBuild(answer); break;
        // Covers `Upgrade` and `UpgradeAtOnce`, the remaining types registered for this handler.
        default:
            buildings()->endUpFunBuild(answer, reply.type() == op::city::UpgradeAtOnce);
            post("msg_show_time_bar", Integer::create(FunBuildController::getBuildKey(reply.building().type(), reply.building().pos())));
    }
}

// The answer to a building's move does not contain its plots, so the callback of the request moves the building on the client.
void buildMove(const DseBaseModify& reply) { BaseModifyReceive::dealResultDict(reply); }

void buildResourceCollect(const DseBaseModify& reply) {
    // Collecting does not go through `dealResultDict`: the resources are handed to the controller
    // instead, and the player's gold is not set here.
    buildings()->resetBuildingResInfoAfterCollect(rowOfBuilding(reply.building()));
    buildings()->endGetFunBuildProduct(resourcesOf(reply));
}

void buildProductSpeedUp(const DseBaseModify& reply) {
    const ExBuilding& building = reply.building();
    // The boost starts only if the answer contains its time; gold and resources are updated either
    // way.
    if (building.has_effecttime())
        buildings()->startBoost(FunBuildController::getBuildKey(building.type(), building.pos()),
                                static_cast<double>(building.effecttime()));
    BaseModifyReceive::dealResultDict(reply);
}

void buildingGetBuildInfo(const DseBaseModify& reply) {
    Array* list = Array::create();
    for (const ExBuilding& building : reply.bldlist()) list->addObject(rowOfBuilding(building));
    BaseModifyReceive::dealResultDict(reply);
    buildings()->retSetData(rowOf({{"building", list}}));
}

void buildingRentQueue(const DseBaseModify& reply) {
    BaseModifyReceive::dealResultDict(reply);
    // The amounts are already updated at this point, even if the answer names no queue to open.
    if (Dictionary* queue = BaseModifyReceive::queueOf(reply)) queues()->endOpenQueue(queue);
}

void buildSpeedUp(const DseBaseModify& reply) {
    BaseModifyReceive::dealResultDict(reply);
    Dictionary* queue = BaseModifyReceive::queueOf(reply);
    // What was paid has been applied above; without a queue there is nothing left to shorten.
    if (!queue) return;
    takeSpeededHealing(reply);
    // Research is identified by its science and level, so the queue gets them as its item.
    if (reply.queue().type() == QUEUE_RESEARCH)
        fill(queue, {{"itemObj", rowOf({{"itemId", reply.science().id()}, {"level", reply.science().level()}})}});
    // Only speeding up with gold marks the queue as finished; the free way and items leave the key
    // out.
    if (reply.type() == op::city::SpeedUpWithGold) fill(queue, {{"finished", 1}});
    queues()->endCCDQueue(queue);
}

void buildCancelQueue(const DseBaseModify& reply) {
    // Everything depends on the queue: without one, the resources of the answer are not passed on
    // either.
    if (Dictionary* queue = BaseModifyReceive::queueOf(reply))
        queues()->endCancelQueue(rowOf({{"queue", queue}, {"resource", resourcesOf(reply)}}));
}

const CityAnswerEntry s_building({op::city::Build, op::city::BuildAtOnce, op::city::Upgrade, op::city::UpgradeAtOnce, op::city::Demolish},
                                 &buildOrUpgrade);
const CityAnswerEntry s_moving({op::city::Move}, &buildMove);
const CityAnswerEntry s_collecting({op::city::Collect}, &buildResourceCollect);
const CityAnswerEntry s_boosting({op::city::Boost}, &buildProductSpeedUp);
// The answer to unlocking land does not name the land, so the callback of the request marks it as unlocked.
const CityAnswerEntry s_land({op::city::OpenLand}, [](const DseBaseModify& reply) { BaseModifyReceive::dealResultDict(reply); });
const CityAnswerEntry s_listing({op::city::ListBuildings}, &buildingGetBuildInfo);
const CityAnswerEntry s_renting({op::city::RentQueue}, &buildingRentQueue);
const CityAnswerEntry s_speeding({op::city::SpeedUpForFree, op::city::SpeedUpWithItem, op::city::SpeedUpWithGold}, &buildSpeedUp);
const CityAnswerEntry s_cancelling({op::city::Cancel}, &buildCancelQueue);
}

CityAnswerEntry::CityAnswerEntry(std::initializer_list<int> types, void (*handler)(const DseBaseModify&)) {
    // One handler per type: a second registration for the same type replaces the first.
    for (int type : types) handlers()[type] = handler;
}

void BaseModifyReceive::handleResponse(DseBaseModify& reply, int index) {
    // Codes 1 to 9999 go to the common error display. Others, such as 10001, are shown only for
    // the operations in `isAlwaysExplained`, with the code as the text's id: 10001 is shown for
    // `Demolish` but not for `Move`.
    if (reply.ret() >= 1 && reply.ret() <= 9999)
        ReceiveUtil::showErrorMsg("BaseModifyReceive", reply.type(), reply.ret());
    else if (reply.ret() != 0 && isAlwaysExplained(reply.type()))
        CCCommonUtils::flyText(lang(std::to_string(reply.ret())));
    // Clearing the field makes `money_size()` 0, so `dealResultDict` leaves the gold alone. It has
    // to happen before the handler runs, and it is why the reply is not const.
    if (!ReceiveUtil::tellsGold(reply.money(), index) && reply.type() != op::city::ListBuildings) reply.clear_money();
    if (reply.ret() != 0) return;
    const auto handler = handlers().find(reply.type());
    if (handler != handlers().end()) handler->second(reply);
    // Runs after the handler, so the callback finds gold and resources updated; moving a building
    // and unlocking land are completed there. It also runs for a type that has no handler.
    NetManager::getInstance()->executeCallbackFunc(index, nullptr);
}

void BaseModifyReceive::dealResultDict(const DseBaseModify& reply) {
    // Gold changes only if the answer still contains an amount, whereas the resources are set on
    // every call.
    if (reply.money_size()) data()->playerInfo.gold = wholeNumber(static_cast<double>(reply.money(0)));
    data()->resourceInfo.setResourceData(resourcesOf(reply));
}

Dictionary* BaseModifyReceive::queueOf(const DseBaseModify& reply) {
    // An id of 0 means that there is no queue, which is also what protobuf returns for an unset
    // field. Callers have to check for null.
    if (!reply.queue().id()) return nullptr;
    Dictionary* queue = Dictionary::create();
    ReceiveUtil::parseQueue(reply.queue(), queue);
    return queue;
}

}
