/*
 * Builds the requests about the king, his gifts and the throne, and decides how a refusal reaches
 * the player. Constructors fix the command name and store parameters; only `order` also sends its
 * command. Refusals then take different paths through the base classes: the king's actions rely on
 * ErrorDialogCommand, the queries show a hint, and the battle list also informs its caller.
 */
#include "Classes/command/kingdom/KingdomCommands.h"

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/answers.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/NetResult.h"

namespace game {

KingdomExecCommand::KingdomExecCommand() : ErrorDialogCommand("kingdom.king.exec") {}

// The action travels as its number in "type", so ChangePalace is sent as 5; the enum's values are
// part of the protocol and must not be renumbered. The entries of `params` are added beside it as
// strings.
void KingdomExecCommand::order(Act act, const std::map<std::string, std::string>& params, Outcome done) {
    auto* command = new KingdomExecCommand;
    command->putParam("type", static_cast<int>(act));
    for (const auto& [key, value] : params) command->putParam(key, value);
    // Gives up ownership of the new command, so it must not be used after this call.
    command->sendAndRelease(done.blocking());
}

KingdomOfficersCommand::KingdomOfficersCommand() : CommandBase("kingdom.officers") {}

KingdomCheckNameCommand::KingdomCheckNameCommand(const std::string& name) : CommandBase("kingdom.check.name") { putParam("name", name); }

KingdomBannerCommand::KingdomBannerCommand() : CommandBase("kingdom.banner") {}

KingdomKingChooseCommand::KingdomKingChooseCommand(const std::string& uid) : CommandBase("kingdom.king.choose") { putParam("uid", uid); }

KingsGiftPostCommand::KingsGiftPostCommand(const std::string& uid, const std::string& giftId, const std::string& receiverName,
                                           const std::string& giftName)
    : CommandBase("Send.King.Present"), m_receiverName(receiverName), m_giftName(giftName) {
    putParam("toUserId", uid);
    // Sent as a number, unlike the receiver's id: "12" goes out as 12.
    putParam("presentId", text::toInt(giftId));
}

void KingsGiftPostCommand::handleAnswer(Dictionary* params) {
    flyHintById(texts::kingsGiftSent);
    CommandBase::handleAnswer(params);
}

// Handles the one refusal whose text needs the name kept from the constructor, and returns so that
// `hintError` does not show a second hint.
void KingsGiftPostCommand::handleError(Dictionary* params) {
    // This text contains the receiver's name.
    if (params->stringForKey("errorCode") == texts::alreadyReceivedKingsGift)
        return showHint(lang(texts::alreadyReceivedKingsGift, m_receiverName));
    hintError(params);
}

void KingdomQuery::handleError(Dictionary* params) { hintError(params); }

bool StrictKingdomQuery::isRefusal(const Dictionary* params) const { return params->has("errorCode"); }

CrossWorldActivityGetCommand::CrossWorldActivityGetCommand(int tileIndex) : StrictKingdomQuery("kingdom.throne.info") {
    // Read when the command is constructed, so a later change of the current server does not alter
    // this request.
    putParam("serverId", data()->playerInfo.currentServerId);
    putParam("pointId", tileIndex);
}

// The answer reaches its users only through this notification, as CommandBase::handleAnswer is not
// called.
void CrossWorldActivityGetCommand::handleAnswer(Dictionary* params) { post("getCrossWorldDataBack", params); }

KingsGiftGetInfoCommand::KingsGiftGetInfoCommand() : KingdomQuery("Get.King.Present.Info") {}

GetKingsGiftHistoryCommand::GetKingsGiftHistoryCommand() : KingdomQuery("Get.King.Present.Record") {}

GetFightOfKingRecord::GetFightOfKingRecord() : CommandBase("Get.FightOfKing.Record") {}

// Besides showing the error, passes the refusal's parameters to the failure callback, so the
// caller can inspect them.
void GetFightOfKingRecord::handleError(Dictionary* params) {
    showError(params);
    callFail(NetResult::createWithSuccess(params));
}

GetFightInfoCommand::GetFightInfoCommand() : StrictKingdomQuery("kingdom.fight.bulletin") {}

}
