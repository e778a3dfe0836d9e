/*
 * Settles purchases with the server and takes in the list of offers and the monthly card rewards.
 * A PayCommand keeps two ids for later: the order id to recognise its own reply in handleRecieve,
 * and the pack id to find the offer again after a failure. The offer and card commands post
 * "exchange.info" once their data is stored.
 */
#include "Classes/command/store/PayCommands.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/command/answers.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/store/GoldExchangeItem.h"
#include "Classes/model/store/MonthCardInfo.h"
#include "Classes/net/NetResult.h"

namespace game {

PayCommand::PayCommand(const std::string& name, std::string orderId, std::string packId, std::initializer_list<Field> proof)
    : CommandBase(name), m_orderId(std::move(orderId)), m_packId(std::move(packId)) {
    fill(getMsgContent(), proof);
}

bool PayCommand::handleRecieve(Dictionary* reply) {
    const Dictionary* params = reply ? reply->dictForKey("params") : nullptr;
    if (!params) return false;
    // A refusal may come without an order id and then cannot be matched, so it is accepted as this
    // command's. For order "A1", a reply with "A1" or with just an error code is taken, while one
    // with "B2" is turned down even if it has an error code.
    const bool isBareRefusal = params->has("errorCode") && !params->has("orderId");
    return (isBareRefusal || params->stringForKey("orderId") == m_orderId) && CommandBase::handleRecieve(reply);
}

void PayCommand::handleAnswer(Dictionary* params) {
    CCCommonUtils::payParseData(params);
    // Callers get the status and this command's own order id, not the whole reply.
    callSuccess(NetResult::createWithSuccess(rowOf({{"status", params->intForKey("status")}, {"orderId", m_orderId}})));
}

void PayCommand::handleError(Dictionary* params) {
    // The purchase has failed, so enable the offer's button again.
    if (GoldExchangeItem* pack = GoldExchangeItem::find(m_packId)) pack->saleBought = false;
    CommandBase::handleError(params);
}

void GoldExchangeInfoCommand::handleAnswer(Dictionary* params) {
    GoldExchangeItem::replaceAll(params->arrayForKey("exchange"));
    post("exchange.info");
}

void GoldExchangeInfoCommand::handleError(Dictionary* params) { showError(params); }

void MonthCardRewardCommand::handleAnswer(Dictionary* params) {
    const std::string itemId = getMsgContent()->stringForKey("itemId");
    if (Array* rewards = params->arrayForKey("reward")) prizes()->retReward(rewards, true);
    // Looks the card up with find because indexing the map would insert an empty entry for an
    // unknown id. The event below is posted in either case.
    if (const auto card = data()->monthCards.find(itemId); card != data()->monthCards.end()) card->second->addTime();
    post("exchange.info", String::create(itemId));
}

void MonthCardRewardCommand::handleError(Dictionary* params) { showError(params); }

}
