#pragma once

#include <string>

#include "Classes/net/CommandBase.h"

namespace game {

/// Base of commands with one handler, `apply`, for granted and refused answers. The callbacks run after it.
class ToolCommand : public CommandBase {
protected:
    using CommandBase::CommandBase;
    virtual void apply(engine::Dictionary* params) = 0;

private:
    void handleAnswer(engine::Dictionary* params) final;
    void handleError(engine::Dictionary* params) final;
};

/// Buys an item of the mall. The game sends `request::buyShopEntry` instead.
class ToolBuyCommand : public ToolCommand {
public:
    ToolBuyCommand(int itemId, int count, bool silent);

private:
    void apply(engine::Dictionary* params) override;
    int m_count;
    bool m_silent;
};

/// Buys an item that is on hot sale. Unused in the game.
class ToolHotBuyCommand : public ToolCommand {
public:
    ToolHotBuyCommand(int itemId, int count, int price);

private:
    void apply(engine::Dictionary* params) override;
};

/// Uses an item of the bag. The game sends `request::useItem` instead.
class ToolUseCommand : public ToolCommand {
public:
    ToolUseCommand(const std::string& uuid, int count);

private:
    void apply(engine::Dictionary* params) override;
};

/// Requests the items on hot sale. Unused in the game.
class ToolHotGetCommand : public ToolCommand {
public:
    ToolHotGetCommand() : ToolCommand("hot.item.get") {}

private:
    void apply(engine::Dictionary* params) override;
};

/// Buys an offer of the travelling merchant. Unused in the game.
class ToolMerchantBuyCommand : public ToolCommand {
public:
    ToolMerchantBuyCommand(int itemId, int itemNum, int price, int priceType, int num);

private:
    void apply(engine::Dictionary* params) override;
};

/// Requests the travelling merchant's offers. Unused in the game.
class ToolMerchantGetCommand : public ToolCommand {
public:
    explicit ToolMerchantGetCommand(const std::string& name = "hot.item.v2.get") : ToolCommand(name) {}

private:
    void apply(engine::Dictionary* params) override;
};

/// Exchanges the merchant's offers for new ones. Unused in the game.
class ToolMerchantRefreshCommand : public ToolMerchantGetCommand {
public:
    ToolMerchantRefreshCommand() : ToolMerchantGetCommand("hot.item.refresh") {}
};

/// Starts making an item. Unused in the game.
class ToolCreateCommand : public ToolCommand {
public:
    explicit ToolCreateCommand(int itemId);

private:
    void apply(engine::Dictionary* params) override;
};

/// Collects the items that a queue has made.
class ToolHavestCommand : public ToolCommand {
public:
    explicit ToolHavestCommand(const std::string& quuid);

private:
    void apply(engine::Dictionary* params) override;
};

/// Requests the active effects of items. The game sends `request::activeStatuses` instead.
class ShowStatusItemCommand : public ToolCommand {
public:
    ShowStatusItemCommand() : ToolCommand("show.status.item") {}

private:
    void apply(engine::Dictionary* params) override;
};

/// Requests how many wishes the wishing well still grants today. The game sends `request::wishes` instead.
class SacrificeGetCommand : public ToolCommand {
public:
    SacrificeGetCommand() : ToolCommand("user.pray.info") {}

private:
    void apply(engine::Dictionary* params) override;
};

/// Makes a wish at the wishing well, which gives the player a resource. The game sends `request::makeWish` instead.
class SacrificeBuyCommand : public ToolCommand {
public:
    SacrificeBuyCommand() : ToolCommand("user.pray") {}

private:
    void apply(engine::Dictionary* params) override;
};

}
