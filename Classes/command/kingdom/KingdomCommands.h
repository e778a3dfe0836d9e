#pragma once

#include <map>
#include <string>

#include "Classes/net/ErrorDialogCommand.h"

namespace game {

/// Request for one of the king's actions. `order` adds the action and its parameters.
class KingdomExecCommand : public ErrorDialogCommand {
public:
    enum Act { Appoint = 0, Dismiss = 1, ChangeBanner = 2, Rename = 3, ChangePalace = 5 };

    KingdomExecCommand();
    /// Sends the request and blocks input until the answer arrives.
    static void order(Act act, const std::map<std::string, std::string>& params, Outcome done);
};

/// Requests the holders of all offices, in the player's kingdom or in the one given by the parameter "serverId". The game sends
/// `request::officers` instead.
class KingdomOfficersCommand : public CommandBase {
public:
    KingdomOfficersCommand();
};

/// Asks whether a kingdom may have this name. Unused in the game.
class KingdomCheckNameCommand : public CommandBase {
public:
    explicit KingdomCheckNameCommand(const std::string& name);
};

/// Requests the kingdom's current banner. Unused in the game.
class KingdomBannerCommand : public CommandBase {
public:
    KingdomBannerCommand();
};

/// Passes the throne on to another player.
class KingdomKingChooseCommand : public CommandBase {
public:
    explicit KingdomKingChooseCommand(const std::string& uid);
};

/// Gives one of the king's gift packages to a player.
class KingsGiftPostCommand : public CommandBase {
public:
    KingsGiftPostCommand(const std::string& uid, const std::string& giftId, const std::string& receiverName, const std::string& giftName);

private:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;

    std::string m_receiverName, m_giftName;
};

/// Base class of requests that show a hint when the server refuses them.
class KingdomQuery : public CommandBase {
public:
    using CommandBase::CommandBase;

protected:
    void handleError(Dictionary* params) override;
};

/// Base class of requests for which even an empty "errorCode" is a refusal.
class StrictKingdomQuery : public KingdomQuery {
public:
    using KingdomQuery::KingdomQuery;

private:
    bool isRefusal(const Dictionary* params) const override;
};

/// Requests the state of a throne on the map. Unused in the game.
class CrossWorldActivityGetCommand : public StrictKingdomQuery {
public:
    explicit CrossWorldActivityGetCommand(int tileIndex);

private:
    void handleAnswer(Dictionary* params) override;
};

/// Requests the gift packages that the king can give.
class KingsGiftGetInfoCommand : public KingdomQuery {
public:
    KingsGiftGetInfoCommand();
};

/// Requests the list of the players who have received the king's gifts.
class GetKingsGiftHistoryCommand : public KingdomQuery {
public:
    GetKingsGiftHistoryCommand();
};

/// Requests the list of the battles for the throne. The game sends `request::throneBattles` instead.
class GetFightOfKingRecord : public CommandBase {
public:
    GetFightOfKingRecord();

private:
    void handleError(Dictionary* params) override;
};

/// Requests the reports about the war for the throne. Unused in the game.
class GetFightInfoCommand : public StrictKingdomQuery {
public:
    GetFightInfoCommand();
};

}
