#pragma once

#include "Classes/Ext/Shorthand.h"
#include "Classes/net/CommandBase.h"

namespace game {

/// Takes a store's proof of purchase to the server. Each store has a name and fields of its own.
class PayCommand : public CommandBase {
public:
    PayCommand(const std::string& name, std::string orderId, std::string packId, std::initializer_list<Field> proof);
    bool handleRecieve(Dictionary* reply) override;

private:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;
    std::string m_orderId, m_packId;
};

/// Asks for all packs and offers anew.
class GoldExchangeInfoCommand : public CommandBase {
public:
    GoldExchangeInfoCommand() : CommandBase("exchange.info") {}

private:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;
};

/// Takes today's reward of a monthly card.
class MonthCardRewardCommand : public CommandBase {
public:
    explicit MonthCardRewardCommand(const std::string& itemId) : CommandBase("mCard.reward") { putParam("itemId", itemId); }

private:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;
};

}
