/*
 * Writes the server's answers about gifts, the shop and donation rankings into the alliance
 * manager, the own alliance's data and the tool infos, and hands those about research to its
 * controller. Ids that a handler needs again, such as that of an opened gift, are read back from
 * the request with `param`. The shop and ranking commands post a notification named after the
 * command itself, and do so after the update, so that listeners read the new values.
 */
#include "Classes/command/alliance/CooperationCommands.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/rowsUnder.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/alliance/AllianceDonateInfo.h"
#include "Classes/model/alliance/AllianceGiftInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"

namespace game {

namespace {
// The id is a request parameter and thus text. The notification and the tool lookup need it as a
// number, the icon lookup as text.
void tellPurchase(const std::string& notification, const std::string& goodsId, const char* textId) {
    const int id = text::toInt(goodsId);
    post(notification, Integer::create(id));
    CCCommonUtils::flyHint(CCCommonUtils::getIcon(goodsId), "", lang(textId, toolInfo(id).getName()));
}

void takeDonations(const std::string& notification, const Dictionary* params, AllianceManager::DonationSpan span) {
    auto& donations = alliances()->donations[span];
    // The answer replaces the ranking. Without "donateRank" the list stays empty, and the
    // notification is still posted.
    donations.clear();
    const Array* rows = params->arrayForKey("donateRank");
    for (long i = 0; rows && rows->dictAt(i); ++i) {
        donations.emplace_back(AllianceDonateInfo::create());
        // Every row gets the same refresh time, divided by 1000: 1500000 becomes 1500.
        donations.back()->update(rows->dictAt(i), params->doubleForKey("refreshTime") / 1000);
    }
    post(notification);
}
}

// Gifts to the alliance's members

void AllianceShowGiftCommand::apply(Dictionary* params) {
    alliances()->gifts.clear();
    for (const Dictionary* row : rowsUnder(params, "gifts")) {
        const Ref<AllianceGiftInfo> gift = adopt(new AllianceGiftInfo);
        gift->updateInfo(row);
        // `updateInfo` must run before this line, because it fills in the id that serves as key.
        // If two rows share an id, the later one replaces the earlier.
        alliances()->gifts[gift->giftId] = gift;
    }
}

void OpenAllianceGiftCommand::apply(Dictionary*) {
    const auto gift = alliances()->gifts.find(param("giftId"));
    // The gift stays in the list and only loses its validity; `ClearAllianceGiftCommand` removes
    // it.
    if (gift != alliances()->gifts.end()) gift->second->valid = 0;
}

void ClearAllianceGiftCommand::apply(Dictionary*) {
    alliances()->gifts.erase(param("giftId"));
    post("msg_update_alliance_gift_data");
}

// The alliance's shop

void AllianceShopShowCommand::apply(Dictionary* params) {
    // Goods that the answer does not list keep their previous stock.
    for (const Dictionary* goods : rowsUnder(params, "goods"))
        toolInfo(goods->intForKey("goodsId")).allianceStock = goods->intForKey("count");
    ownAlliance().alliancePoint = params->intForKey("alliancePoint");
    take(params, "accPoint", ownAlliance().accPoint);
    post(getMsgCmd());
}

void AllianceShopLeaderBuyCommand::apply(Dictionary* params) {
    // The answer's "num" is the new stock itself and replaces the old number.
    toolInfo(params->intForKey("goodsId")).allianceStock = params->intForKey("num");
    ownAlliance().alliancePoint = params->intForKey("alliancePoint");
    tellPurchase(getMsgCmd(), param("goodsId"), texts::itemNowInShop);
}

void AllianceShopUserBuyCommand::apply(Dictionary* params) {
    ownAlliance().accPoint = ownAlliance().point = params->intForKey("point");
    if (const Dictionary* goods = params->dictForKey("goods")) {
        ToolInfo& bought = toolInfo(goods->intForKey("itemId"));
        // Here the client counts the stock down itself and stops at zero: 3 becomes 2, and 0 stays
        // 0.
        bought.allianceStock = std::max(0, bought.allianceStock - 1);
        bought.SetInfoFromServer(goods, false);
    }
    tellPurchase(getMsgCmd(), param("goodsId"), texts::youHaveBought);
}

// Donations and research

void AllianceDonateAllCommand::apply(Dictionary* params) { takeDonations(getMsgCmd(), params, AllianceManager::DonatedEver); }

void AllianceDonateTodayCommand::apply(Dictionary* params) { takeDonations(getMsgCmd(), params, AllianceManager::DonatedToday); }

void AllianceDonateWeekCommand::apply(Dictionary* params) { takeDonations(getMsgCmd(), params, AllianceManager::DonatedThisWeek); }

void AllScienceResearchCommand::apply(Dictionary* params) { research()->endResearchAccSc(params); }

void AllScienceDonateCommand::apply(Dictionary* params) { research()->endDonate(params); }

void AllScienceDonateRefreshCommand::apply(Dictionary* params) { research()->endDonateRefresh(params); }

void AllScienceDonateCDCommand::apply(Dictionary* params) { research()->endCDDonate(params); }

// Invitations to move the city

void InviteTeleportCommand::apply(Dictionary*) { alliances()->endInviteTeleport(); }

}
