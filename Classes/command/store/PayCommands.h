#pragma once

#include "Classes/Ext/Shorthand.h"
#include "Classes/net/CommandBase.h"

namespace game {

/// Sends a store's proof of purchase to the server. The command's name and fields depend on the store.
class PayCommand : public CommandBase {
public:
    /// The field "status" of the server's reply.
    enum Status { Delivered = 0, Refused = 1, DeliveredBefore = 2 };

    PayCommand(const std::string& name, std::string orderId, std::string packId, std::initializer_list<Field> proof);
    bool handleRecieve(Dictionary* reply) override;
    const std::string& getPackId() const { return m_packId; }

private:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;
    std::string m_orderId, m_packId;
};

/// Requests the current list of all packs and offers. Unused in the game.
class GoldExchangeInfoCommand : public CommandBase {
public:
    GoldExchangeInfoCommand() : CommandBase("exchange.info") {}

private:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;
};

/// Claims today's reward of a monthly card. Unused in the game.
class MonthCardRewardCommand : public CommandBase {
public:
    explicit MonthCardRewardCommand(const std::string& itemId) : CommandBase("mCard.reward") { putParam("itemId", itemId); }

private:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;
};

}
