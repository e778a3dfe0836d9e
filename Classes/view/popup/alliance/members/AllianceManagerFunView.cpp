/*
 * Shows one player's name, rank and power, and offers the actions that the viewer's rank allows.
 * refreshPage compares the copied m_member with the player's own alliance and fills numbered slots
 * through place, which stores each action in m_actions. A tap passes the stored action to run,
 * which acts at once or asks for confirmation first. Rank changes and new member lists update
 * m_member and then call refreshPage again, so the buttons follow the current ranks. Several
 * actions close the dialog, some without waiting for the server's answer.
 */
#include "Classes/view/popup/alliance/members/AllianceManagerFunView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/alliance/AllianceInfoMember.h"
#include "Classes/model/alliance/RankType.h"
#include "Classes/model/chat/ChatInfo.h"
#include "Classes/model/city/cityTypes.h"
#include "Classes/model/mail/MailInfo.h"
#include "Classes/model/pictureNames.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/guiExt/jumpToTile.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/RankWatch.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/allianceWidgets.h"
#include "Classes/view/popup/alliance/cooperation/AllianceResourceTradeView.h"

namespace game {

namespace {
using Kind = AllianceButtonState;
// Each slot's node must have a child with tag tapAreaTag, which receives the taps.
// daysUntilReplaced is how many days a leader must be absent before an officer can take over.
constexpr int tapAreaTag = 88, dimming = 220, daysUntilReplaced = 7;

struct Look {
    const char *icon, *textId;
};

// Gives the picture and text of an action. The default case serves InviteToMove, so a new action
// without its own case would look like that one.
Look lookOf(Kind action) {
    switch (action) {
        case Kind::Mail: return {"allianceFunMail.png", texts::mailMember};
        case Kind::Trade: return {"allianceTrade_icon.png", texts::sendAid};
        case Kind::Reinforce: return {"button_alliancearmy.png", texts::reinforcements};
        case Kind::HandOverThrone: return {"icon_lianmeng_change.png", texts::handOverThrone};
        case Kind::Invite: return {"icon_person_invite.png", texts::invite};
        case Kind::SendGift: return {"item012.png", texts::sendGift};
        case Kind::Transfer: return {"icon_lianmeng_change.png", texts::makeLeader};
        case Kind::Promote: return {"icon_lianmeng_up.png", texts::promoteMember};
        case Kind::Demote: return {"icon_lianmeng_down.png", texts::demoteMember};
        case Kind::Kick: return {"icon_lianmeng_T.png", texts::expelMember};
        case Kind::Accept: return {"icon_lianmeng_yes.png", texts::acceptApplicant};
        case Kind::Refuse: return {"icon_lianmeng_no.png", texts::declineApplicant};
        case Kind::ReplaceLeader: return {"icon_lianmeng_replace.png", texts::replaceLeader};
        default: return {"icon_lianmeng_qiancheng.png", texts::inviteToMove};
    }
}

// The dialog and the later test in replaceLeader both read the price here, so they use the same
// entry.
int replacementPrice() { return data()->allianceCost[allianceCost::ReplacedLeader]; }

// Rank 4 gives "icon_Alliance_04.png". The fixed zero suits ranks of one digit.
SpriteFrame* rankFrame(int rank) { return CCLoadSprite::loadResource("icon_Alliance_0" + std::to_string(rank) + ".png"); }
}

AllianceManagerFunView* AllianceManagerFunView::create(const AllianceInfoMember* member, Point, bool invite) {
    return initialised(new AllianceManagerFunView, member, invite);
}

bool AllianceManagerFunView::init(const AllianceInfoMember* member, bool invite) {
    // A null member makes init fail before the layout is loaded, so later code can rely on a
    // filled m_member.
    if (!member) return false;
    if (!initWithLayout("AllianceManagerFunViewEx")) return false;
    m_member = *member;
    m_invites = invite;
    setModelLayerOpacity(dimming);
    onTapBeside(m_clickNode, [this] { onTapOutside(); });
    fitButtonTitle(m_mailBtn, lang(texts::writeMail));
    fitButtonTitle(m_tradeBtn, lang(texts::sendAid));
    fitButtonTitle(m_soldierBtn, lang(texts::sendReinforcements));
    fitButtonTitle(m_checkBtn, lang(texts::showOnMap));
    // The tap areas are added once and look up m_actions at the moment of the tap, so place can
    // give a slot another action without adding a new area. Slots count from 1, and index 0 is not
    // used.
    for (int slot = 1; slot <= slotCount; ++slot)
        TapArea::addTo(
            m_node[slot]->getChildByTag(tapAreaTag), [this, slot] { run(m_actions[slot]); }, steadyFinger, 1);
    refreshPage();
    RankWatch::addTo(this, [this] { refreshPage(); });
    getAnimationManager()->runAnimationsForSequenceNamed("Up");
    return true;
}

void AllianceManagerFunView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_icon, m_clickNode, m_rankNameNode, m_rankUp, m_rankDown, m_powerIconSpr, m_nameTxt, m_powerValueLabel, m_mailBtn,
                 m_checkBtn, m_soldierBtn, m_tradeBtn);
    layout.members("m_node", m_node).members("m_btnNode", m_btnNode);
    layout.members("m_nameText", m_nameText);
    layout.selector("onMailClick", this, &AllianceManagerFunView::onMailClick);
    layout.selector("onCheckClick", this, &AllianceManagerFunView::onCheckClick);
    layout.selector("onSoldierClick", this, &AllianceManagerFunView::onSoldierClick);
    layout.selector("onTradeClick", this, &AllianceManagerFunView::onTradeClick);
    layout.selector("onClickCancel", this, &AllianceManagerFunView::onCloseClick);
}

void AllianceManagerFunView::onEnter() {
    PopupBaseView::onEnter();
    news()->addObserver(this, &AllianceManagerFunView::refreshPage, "msg_collect_soldier_add_power");
    // Update this dialog from the list of members, which the page below requests after a log-in and after changes in the alliance.
    news()->addObserver(this, &AllianceManagerFunView::onMembersListed, "GET_ALLIANCE_MEMBERS");
    showPortrait();
}

void AllianceManagerFunView::onExit() {
    post("msg_alert_alliance_view_close");
    PopupBaseView::onExit();
}

std::function<void()> AllianceManagerFunView::getReopening() const {
    // Copies the state instead of capturing the dialog, which may be gone when the function runs.
    // The pointer passed to create leads to the closure's own copy, and init copies it again.
    return [member = m_member, invites = m_invites, isByRights = m_isByRights] {
        AllianceManagerFunView* dialog = create(&member, {}, invites);
        if (dialog && isByRights) dialog->layOutByRights();
        popups()->addPopupView(dialog, false, false);
    };
}

void AllianceManagerFunView::showPortrait() {
    constexpr int firstSheet = 1, lastSheet = 4;
    // Loads the first sheet and the member's own. An index outside 1 to 4 moves to the nearest
    // end: 0 gives sheet 1, and 9 gives sheet 4.
    for (const int sheet : {firstSheet, std::clamp(m_member.picIndex, firstSheet, lastSheet)})
        CCLoadSprite::doResourceByVekGeneralIndex(sheet, true);
    const std::string name = portraitOrFirst(CCCommonUtils::getPicByIndex(m_member.picIndex));
    allianceWidgets::showPicture(m_icon, "lingzhu_lord_middle_" + name + ".png");
}

void AllianceManagerFunView::refreshPage(Object*) {
    const bool isSelf = m_member.uid == data()->playerInfo.uid;
    // The player's own rank and power come from live data, because the copy made when the dialog
    // opened may be out of date.
    if (isSelf) {
        m_member.rank = ownAlliance().rank;
        m_member.power = largeNumber(data()->playerInfo.getTotalPower());
    }
    // place only shows slots. Without this step, buttons from an earlier refresh would stay
    // visible after a rank change.
    for (int slot = 1; slot <= slotCount; ++slot) m_node[slot]->setVisible(false);
    m_nameTxt->setString(m_member.name);
    showPower();
    allianceWidgets::showPicture(m_rankNameNode, allianceScreens::rankBadge(m_member.rank), 56);
    // The second set of buttons replaces everything below, including the visibility of the mail,
    // trade and reinforcement buttons.
    if (m_isByRights) return placeByRights();
    const bool isOther = data()->playerInfo.isInAlliance() && !isSelf;
    // Rank 0 marks an applicant, who is therefore not treated as a fellow member, whatever the
    // alliance id says.
    const bool isApplicant = isOther && m_member.rank == 0,
               isFellow = isOther && !isApplicant && allianceScreens::isOwn(m_member.allianceId);
    m_mailBtn->setVisible(!isSelf);
    m_tradeBtn->setVisible(isFellow);
    m_soldierBtn->setVisible(isFellow);
    if (isFellow) placeFellowActions();
    // Applicants have no fellow actions, so slots 1 and 2 are free for the answer. Lower ranks see
    // the applicant without these buttons.
    if (isApplicant && ownAlliance().rank >= RANK_OFFICER) {
        place(1, Kind::Accept);
        place(2, Kind::Refuse);
    }
}

void AllianceManagerFunView::onMembersListed(Object* answer) {
    const Array* members = CCCommonUtils::castDict(answer)->arrayForKey("list");
    for (long i = 0; members && members->dictAt(i); ++i) {
        if (members->dictAt(i)->stringForKey("uid") != m_member.uid) continue;
        // The alliance id is carried over the replacement of m_member. A former applicant with
        // rank 0 who now appears in the list has been accepted, and so gets the own alliance's id;
        // refreshPage then shows the fellow actions. An applicant missing from the list keeps the
        // dialog open.
        const std::string allianceId = m_member.rank ? m_member.allianceId : ownAlliance().uid;
        m_member = AllianceInfoMember::listed(members->dictAt(i));
        m_member.allianceId = allianceId;
        return refreshPage();
    }
    // Close the dialog if the member is no longer in the list, and so has left the alliance.
    if (members && m_member.rank) closeSelf();
}

void AllianceManagerFunView::showPower() {
    constexpr float gap = 20;
    // The text has to be set before its width is measured below.
    m_powerValueLabel->setString(CC_CMDITOAL(m_member.power));
    const float icon = m_powerIconSpr->boundingBox().size.width;
    // Centres icon, gap and number together around x = 0. With an icon 40 wide and a number 100
    // wide, left is -(40 + 20 + 100) / 2 = -80, the icon's centre is at -60, and the number runs
    // from -20 to 80.
    const float left = -(icon + gap + m_powerValueLabel->boundingBox().size.width) / 2;
    m_powerIconSpr->setPositionX(left + icon / 2);
    m_powerValueLabel->setPositionX(left + icon + gap);
}

void AllianceManagerFunView::placeFellowActions() {
    const int own = ownAlliance().rank, rank = m_member.rank;
    // Every fellow gets this button, but run refuses the action to players below RANK_VETERAN.
    place(1, Kind::InviteToMove);
    if (own == RANK_LEADER) place(5, Kind::Transfer);
    // Slot 5 is shared without conflict: Transfer needs the leader's rank, and ReplaceLeader needs
    // an officer's.
    if (own == RANK_OFFICER && rank == RANK_LEADER) place(5, Kind::ReplaceLeader);
    // Members of equal or higher rank cannot be promoted, demoted or expelled.
    if (rank >= own) return;
    // Grey if the promotion would reach the player's own rank: at rank 4, a member of rank 3
    // cannot rise, but one of rank 2 can.
    place(2, Kind::Promote, rank == own - 1);
    place(3, Kind::Demote, rank == RANK_RECRUIT);
    if (own >= RANK_OFFICER) place(4, Kind::Kick);
}

void AllianceManagerFunView::place(int slot, Kind action, bool isGrey) {
    const Look look = lookOf(action);
    m_actions[slot] = action;
    // Grey changes only the picture. The slot still takes taps, so askToChangeRank has to check
    // the ranks again.
    CCCommonUtils::setSpriteGray(allianceWidgets::showPicture(m_btnNode[slot], look.icon, 56), isGrey);
    m_nameText[slot]->setFittingString(lang(look.textId), 15, {104, 40});
    m_node[slot]->setVisible(true);
}

void AllianceManagerFunView::onTapOutside() {
    constexpr float closingSeconds = 0.12f;
    // Only the first tap schedules the closing, because exchange returns the earlier value of
    // m_isClosing. Until the dialog closes, run ignores the slots.
    if (!std::exchange(m_isClosing, true)) scheduleOnce(&AllianceManagerFunView::close, closingSeconds);
}

// Actions on the member

void AllianceManagerFunView::run(Kind action) {
    if (m_isClosing) return;
    // Keeps the dialog alive until the action returns. Reinforce, for example, calls closeSelf and
    // reads m_member afterwards.
    const Ref<Object> held = this;
    switch (action) {
        case Kind::Transfer:
            return allianceWidgets::confirm(lang(texts::askToTransferLeadership, m_member.name),
                                            Callback::create(this, &AllianceManagerFunView::transfer));
        case Kind::Promote: return askToChangeRank(m_member.rank + 1);
        case Kind::Demote: return askToChangeRank(m_member.rank - 1);
        case Kind::Kick:
            return allianceWidgets::confirm(lang(texts::askToExpelMember, m_member.name),
                                            Callback::create(this, &AllianceManagerFunView::kick));
        case Kind::Accept: return answerApplication(true);
        case Kind::Refuse: return answerApplication(false);
        case Kind::ReplaceLeader: return askToReplaceLeader();
        case Kind::Mail: return onMailClick(nullptr, ControlEventTouchUpInside);
        case Kind::Trade: return onTradeClick(nullptr, ControlEventTouchUpInside);
        case Kind::Reinforce: closeSelf(); return alliances()->openYuanYunView(m_member.pointId);
        case Kind::HandOverThrone: return askToHandOverThrone();
        case Kind::Invite: return invite();
        case Kind::SendGift: return sendGift();
        case Kind::InviteToMove:
            if (ownAlliance().rank < RANK_VETERAN) return flyHintById(texts::rankForbidsThis);
            YesNoDialog::show(lang(texts::askToInviteToMove), Callback::create(this, &AllianceManagerFunView::inviteToMove));
    }
}

void AllianceManagerFunView::askToChangeRank(int rank) {
    const AllianceManager* manager = alliances();
    const int old = m_member.rank;
    // The limits apply to the target rank in both directions: demoting an officer to RANK_VETERAN
    // also needs a free place there.
    if (rank == RANK_OFFICER && manager->getIfR4wasOverLimit()) return CCCommonUtils::flyText(lang(texts::rankFourIsFull));
    if (rank == RANK_VETERAN && manager->getIfR3wasOverLimit()) return CCCommonUtils::flyText(lang(texts::rankThreeIsFull));
    // The player must stand above both the old and the new rank. Raising 3 to 4 is refused at own
    // rank 4, since max(4, 3) is not below it, but allowed at 5.
    if (rank < RANK_RECRUIT || ownAlliance().rank <= std::max(rank, old)) return;
    // Both ranks are fixed when the question is asked, so the request and the notice match the
    // confirmed text even if a new member list changes m_member meanwhile.
    const auto send = [this, old, rank](Object*) {
        request::changeRank(
            m_member.uid, rank,
            Outcome(this).granted([this, old, rank] { onRankChanged(old, rank); }).failed(&AllianceManager::askForMembersAgain));
    };
    allianceWidgets::confirm(lang(texts::askToChangeRank, m_member.name, CC_ITOA(old), CC_ITOA(rank)), Callback::create(send, this));
}

void AllianceManagerFunView::onRankChanged(int oldRank, int newRank) {
    // This overwrites m_member.rank, so the notice below takes its ranks from the parameters.
    showNewRank(newRank);
    const char* textId = newRank > oldRank ? texts::memberWasPromoted : texts::memberWasDemoted;
    AllianceManager::sendNotice(lang(textId, m_member.name, CC_ITOA(oldRank), CC_ITOA(newRank)), ChatInfo::AllianceNotice);
}

void AllianceManagerFunView::showNewRank(int rank) {
    // Both frames compare the new rank with the old one, so they must be set before m_member.rank
    // changes. Going from 3 to 4 or from 4 to 3, m_rankUp shows 4 and m_rankDown shows 3.
    m_rankUp->setDisplayFrame(rankFrame(std::max(rank, m_member.rank)));
    m_rankDown->setDisplayFrame(rankFrame(std::min(rank, m_member.rank)));
    m_member.rank = rank;
    refreshPage();
}

void AllianceManagerFunView::kick() {
    // The dialog closes right after the call, without waiting for the result.
    alliances()->expel(m_member.uid, m_member.name);
    closeSelf();
}

void AllianceManagerFunView::transfer() {
    // Once granted, only the member's rank is set here. The player's own rank still comes from
    // ownAlliance() when refreshPage chooses the buttons.
    request::passLeadership(m_member.uid,
                            Outcome(this).granted([this] { showNewRank(RANK_LEADER); }).failed(&AllianceManager::askForMembersAgain));
}

void AllianceManagerFunView::answerApplication(bool accepts) {
    // The dialog closes before the answer arrives, so the outcome is not bound to it, and the
    // closure carries its own copy of the uid.
    const Outcome answered = Outcome()
                                 .granted([accepts, uid = m_member.uid] {
                                     // Acceptance and refusal post different messages, both with
                                     // the applicant's uid.
                                     post(accepts ? "msg_alliance_accept_one_player" : "msg_alliance_data_change", String::create(uid));
                                 })
                                 .failed(&AllianceManager::askForMembersAgain);
    (accepts ? request::acceptApplicant : request::refuseApplicant)(m_member.uid, "", "", answered);
    closeSelf();
}

void AllianceManagerFunView::askToReplaceLeader() {
    // An absence of 6 days and 23 hours is too short, while exactly 7 days is enough.
    const bool isAbsent = (data()->getLocalTime() - data()->changeTime(m_member.offLineTime)) / secondsPerDay >= daysUntilReplaced;
    YesNoDialog* dialog = YesNoDialog::showButtonAndGold(
        lang(isAbsent ? texts::askToReplaceLeader : texts::leaderWasOnlineRecently, CC_CMDITOA(replacementPrice())),
        Callback::create(this, &AllianceManagerFunView::replaceLeader), lang(texts::replaceLeader), replacementPrice());
    // If the leader was online too recently, the dialog still opens to explain this, but cannot be
    // confirmed.
    if (dialog) dialog->setYesEnabled(isAbsent);
}

void AllianceManagerFunView::replaceLeader() {
    // The price is tested after the confirmation, and nothing is requested if affords refuses.
    if (!affords(replacementPrice())) return;
    request::replaceLeader(m_member.uid, Outcome(this).granted(&AllianceManagerFunView::onLeaderReplaced));
}

void AllianceManagerFunView::onLeaderReplaced() {
    flyHintById(texts::youLeadAllianceNow);
    // m_member is the former leader here, so observers learn that this player now has the rank
    // RANK_RECRUIT.
    post("msg_alliance_Leader_change", rowOf({{"rank", static_cast<int>(RANK_RECRUIT)}, {"playerId", m_member.uid}}));
    closeSelf();
}

void AllianceManagerFunView::inviteToMove() {
    alliances()->startInviteTeleport(m_member.uid, m_member.allianceId, -1);
    closeSelf();
}

// Handlers of the buttons

void AllianceManagerFunView::onMailClick(Object*, ControlEvent) {
    // Closes first, so that the conversation opens after the dialog has been dismissed.
    closeSelf();
    mailbox()->openConversationWith(m_member.name, m_member.uid);
}

void AllianceManagerFunView::onCheckClick(Object*, ControlEvent) { jumpToTile(m_member.pointId, true); }

void AllianceManagerFunView::onSoldierClick(Object*, ControlEvent) {
    // Tested before closing, so a player without an embassy sees the hint and keeps the dialog.
    // onTradeClick closes in either case.
    if (buildings()->getMaxLvBuildByType(FUN_BUILD_EMBASSY) < 1) return flyHintById(texts::reinforcingNeedsEmbassy);
    closeSelf();
    alliances()->openYuanYunView(m_member.pointId);
}

void AllianceManagerFunView::onTradeClick(Object*, ControlEvent) {
    closeSelf();
    if (buildings()->getMaxLvBuildByType(FUN_BUILD_EMBASSY) < 1) return flyHintById(texts::tradingNeedsEmbassy);
    // The trade page expects a PlayerInfo, so one is built from the member. Only the fields set
    // below are filled; the others keep their initial values.
    const Ref<PlayerInfo> partner = adopt(new PlayerInfo);
    partner->name = m_member.name;
    partner->uid = m_member.uid;
    partner->power = static_cast<double>(m_member.power);
    partner->pointId = m_member.pointId;
    partner->mainCityLv = m_member.mainCityLv;
    partner->pic = m_member.head;
    allianceScreens::open(AllianceResourceTradeView::create(partner));
}

}
