#pragma once

#include <map>
#include <string>

#include "Classes/net/CommandBase.h"

namespace game {

/// One of the king's acts; its parameters are the sender's to add.
class KingdomExecCommand : public CommandBase {
public:
    enum Act { Appoint = 0, Dismiss = 1, ChangeBanner = 2, Rename = 3, ChangePalace = 5 };

    KingdomExecCommand();
    /// Sends the act under the wait indicator.
    static void order(Act act, const std::map<std::string, std::string>& params, Outcome done);

private:
    void handleError(Dictionary* params) override;
};

/// Who holds the offices, here or in the kingdom "serverId".
class KingdomOfficersCommand : public CommandBase {
public:
    KingdomOfficersCommand();
};

/// Whether a kingdom may have this name.
class KingdomCheckNameCommand : public CommandBase {
public:
    explicit KingdomCheckNameCommand(const std::string& name);
};

/// The banner that the kingdom flies.
class KingdomBannerCommand : public CommandBase {
public:
    KingdomBannerCommand();
};

/// Hands the crown to a member of the alliance.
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

/// A question whose refusal is only a hint.
class KingdomQuery : public CommandBase {
public:
    using CommandBase::CommandBase;

protected:
    void handleError(Dictionary* params) override;
};

/// For these even an empty "errorCode" is a refusal.
class StrictKingdomQuery : public KingdomQuery {
public:
    using KingdomQuery::KingdomQuery;

private:
    bool isRefusal(const Dictionary* params) const override;
};

/// The state of a throne on the map; the answer comes as "getCrossWorldDataBack".
class CrossWorldActivityGetCommand : public StrictKingdomQuery {
public:
    explicit CrossWorldActivityGetCommand(int tileIndex);

private:
    void handleAnswer(Dictionary* params) override;
};

/// The king's gift packages.
class KingsGiftGetInfoCommand : public KingdomQuery {
public:
    KingsGiftGetInfoCommand();
};

/// To whom he has given them.
class GetKingsGiftHistoryCommand : public KingdomQuery {
public:
    GetKingsGiftHistoryCommand();
};

/// The battles for the throne.
class GetFightOfKingRecord : public CommandBase {
public:
    GetFightOfKingRecord();

private:
    void handleError(Dictionary* params) override;
};

/// News of the war for the throne.
class GetFightInfoCommand : public StrictKingdomQuery {
public:
    GetFightInfoCommand();
};

}
