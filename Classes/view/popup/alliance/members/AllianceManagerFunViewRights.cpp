/*
 * Picks the buttons to offer for one member from that member's rank, the player's own rank and the
 * rights the player holds, and carries out some of the actions behind them. layOutByRights marks
 * the page as laid out by rights and refreshes it. placeByRights fills numbered slots and takes
 * the actions that depend on rank from rankActions. The remaining methods answer a press by asking
 * for confirmation, sending a request or opening a mail.
 */
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/kingdom/KingdomCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/city/cityTypes.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/net/NetController.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/allianceWidgets.h"
#include "Classes/view/popup/alliance/members/AllianceManagerFunView.h"
#include "Classes/view/popup/mail/writing/MailWritePopUpView.h"
#include "Classes/view/popup/store/bag/itemActions.h"

namespace game {

// This file contains the set of buttons that `layOutByRights` chooses, and the actions that only this set offers.

namespace {
using Kind = AllianceButtonState;
// Invite and HandOverThrone share specialSlot. They cannot clash, because placeByRights returns
// straight after placing Invite.
constexpr int specialSlot = 9, giftSlot = 10;

bool mayHandOverThrone() {
    return ownAlliance().rank == RANK_LEADER && data()->playerInfo.relinquishEndTime > world()->getTime() &&
           NetController::shared()->hasAnswerer();
}
}

// The flag is set before refreshPage, so that the redraw already finds it.
void AllianceManagerFunView::layOutByRights() {
    m_isByRights = true;
    for (Button* button : {m_mailBtn.get(), m_checkBtn.get(), m_soldierBtn.get(), m_tradeBtn.get()}) button->setVisible(false);
    refreshPage();
}

void AllianceManagerFunView::placeByRights() {
    if (m_invites) return place(specialSlot, Kind::Invite);
    const bool isSelf = m_member.uid == data()->playerInfo.uid, isFellow = allianceScreens::isOwn(m_member.allianceId);
    // Someone else with rank 0 gets Accept and Refuse and none of the buttons below, not even
    // Mail.
    if (!isSelf && m_member.rank == 0) {
        place(2, Kind::Accept);
        return place(3, Kind::Refuse);
    }
    if (isFellow && mayHandOverThrone()) place(specialSlot, Kind::HandOverThrone);
    if (isSelf) return;
    place(2, Kind::Mail);
    if (!isFellow) return;
    if (ownAlliance().rank >= RANK_VETERAN) place(1, Kind::InviteToMove);
    place(3, Kind::Trade, buildings()->getMaxLvBuildByType(FUN_BUILD_EMBASSY) <= 0);
    place(4, Kind::Reinforce);
    if (toolInfo(itemIds::giftBox).getCNT() > 0 && isOfUse(itemIds::giftBox)) place(giftSlot, Kind::SendGift);

    // Indexed by the number of rank actions, so that they end at slot 7 or 8 and stay clear of
    // specialSlot. One action goes to slot 7, two to 6 and 7, three to 6 through 8, four to 5
    // through 8. rankActions returns at most four; a fifth would need another entry here.
    constexpr int firstSlotByCount[] = {0, 7, 6, 6, 5};
    const std::vector<Kind> actions = rankActions();
    int slot = firstSlotByCount[actions.size()];
    for (const Kind action : actions) place(slot++, action);
}

std::vector<Kind> AllianceManagerFunView::rankActions() const {
    const int own = ownAlliance().rank, rank = m_member.rank;
    std::vector<Kind> actions;
    if (rank == RANK_LEADER && own > RANK_RECRUIT) actions.push_back(Kind::ReplaceLeader);
    if (rank >= own) return actions;
    const auto addButton = [&actions](RankType right, Kind action) {
        if (alliances()->hasRight(right)) actions.push_back(action);
    };
    if (own == RANK_LEADER) actions.push_back(Kind::Transfer);
    // The promoted member has to stay below the player: with own rank 4, a member of rank 2 may
    // rise to 3, but one of rank 3 may not rise to 4.
    if (rank + 1 < own) addButton(RIGHT_RANK_UP, Kind::Promote);
    if (rank > RANK_RECRUIT) addButton(RIGHT_RANK_DOWN, Kind::Demote);
    addButton(RIGHT_KICK, Kind::Kick);
    return actions;
}

// Asks twice, first about the leadership and then about the throne, before the command goes out.
// The callbacks hold copies of the uid and the name, so they do not read m_member later.
void AllianceManagerFunView::askToHandOverThrone() {
    const auto send = [uid = m_member.uid](Object*) { (new KingdomKingChooseCommand(uid))->sendAndRelease(Outcome().blocking()); };
    const auto askAgain = [send, name = m_member.name](Object*) {
        allianceWidgets::confirm(lang(texts::askToHandOverThrone, name), Callback::create(send));
    };
    allianceWidgets::confirm(lang(texts::askToTransferLeadership, m_member.name), Callback::create(askAgain));
}

void AllianceManagerFunView::invite() {
    const auto invited = [this] {
        // The button goes only when the request is granted, so after a refusal the player can try
        // again.
        flyHintById(texts::invitationSent);
        m_node[specialSlot]->setVisible(false);
    };
    request::inviteToAlliance(m_member.uid, Outcome(this).granted(invited));
}

void AllianceManagerFunView::sendGift() {
    closeSelf();
    popups()->addPopupInViewWithAnim(MailWritePopUpView::createWithGift(m_member.name, -1, itemIds::giftBox));
}

}
