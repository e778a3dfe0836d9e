/*
 * Shows one player as a row in a list for picking someone, and does on a tap what the list was
 * opened for. The purpose is handed over once in init, while setData may run again for another
 * player. onTap compares the purpose with the known cases and passes the player to one of the
 * functions in the unnamed namespace. Those ask for confirmation before they send a request or
 * start a payment; picking a mail recipient instead closes the page and posts the name.
 */
#include "Classes/view/popup/alliance/members/AllianceInviteView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/scripts/LuaController.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/command/kingdom/KingdomCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/alliance/AllianceInfoMember.h"
#include "Classes/model/alliance/RankType.h"
#include "Classes/model/store/GoldExchangeItem.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/alliance/allianceWidgets.h"
#include "Classes/view/popup/kingdom/court/ManagerKingdomView.h"

namespace game {

// The functions below copy the player's data: while they wait for a confirmation, the list may reuse the row for another player.

namespace {
constexpr int rowPriority = 3;
constexpr float tapTolerance = 40;

void invite(const std::string& uid) {
    // The rank is checked before the question, so that a player below officer gets the hint at
    // once and no request is sent.
    if (ownAlliance().rank < RANK_OFFICER) return CCCommonUtils::flyText(lang(texts::onlyOfficersCanInvite));
    // Runs only when the invitation is granted. The messages let the open lists update themselves,
    // the second one naming the player to take out.
    const auto invited = [uid] {
        flyHintById(texts::invitationSent);
        post("msg_refresh_invite_data");
        post("msg_remove_one_invite_data", String::create(uid));
    };
    const auto send = [uid, invited](Object*) { request::inviteToAlliance(uid, Outcome().granted(invited)); };
    allianceWidgets::confirm(lang(texts::askToInvitePlayer), Callback::create(send));
}

// The purpose is copied along with the player, since it belongs to the row as well.
void givePresent(const AllianceInfoMember& player, const PickPurpose& purpose) {
    const auto send = [player, purpose](Object*) {
        (new KingsGiftPostCommand(player.uid, purpose.giftId, player.name, lang(purpose.giftNameId)))->sendAndRelease(Outcome().blocking());
    };
    allianceWidgets::confirm(lang(texts::askToGiveKingsGift, player.name, lang(purpose.giftNameId)), Callback::create(send));
}

void showCourt(Object*) {
    popups()->removeAllPopupView();
    popups()->openPage(ManagerKingdomView::create());
}

void appoint(const AllianceInfoMember& player, const std::string& officeId) {
    const auto send = [uid = player.uid, officeId](Object*) {
        KingdomExecCommand::order(KingdomExecCommand::Appoint, {{"uid", uid}, {"posId", officeId}},
                                  Outcome().granted(popups()->whileHere(showCourt)));
    };
    allianceWidgets::confirm(lang(texts::askToAppointPlayer, player.name, CCCommonUtils::getNameById(officeId)), Callback::create(send));
}

void buyPackFor(const AllianceInfoMember& player, const std::string& packId) {
    const GoldExchangeItem* pack = GoldExchangeItem::find(packId);
    if (!pack) return;
    // Lua may refuse the sale for this player, and then no question is asked.
    if (!LuaController::getInstance()->canSendExchange(packId, player.uid, player.name, text::toInt(pack->type), true)) return;
    // Keeps the pack's id and not the pointer, so nothing relies on the pack still existing when
    // the player confirms.
    const auto buy = [player, packId](Object*) {
        popups()->removeAllPopupView();
        LuaController::getInstance()->callPaymentToFriend(packId, player.uid, player.name);
    };
    allianceWidgets::confirm(lang(texts::askToBuyGift, pack->title(), player.name) + "\n" + lang(texts::giftArrivesByMail),
                             Callback::create(buy));
}
}

bool AllianceUserCell::init(const PickPurpose& purpose) {
    if (!CCBLoadFile("AllianceInfoMemberCellEx", this, this)) return false;
    m_purpose = purpose;
    allianceWidgets::usePowerFont(m_powerTxt);
    TapArea::addTo(
        m_clickNode1, [this] { onTap(); }, tapTolerance, rowPriority, false);
    return true;
}

AllianceUserCell* AllianceUserCell::create(const PickPurpose& purpose) { return initialised(new AllianceUserCell, purpose); }

void AllianceUserCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_headIcon, m_clickNode1, m_nameTxt, m_powerTxt); }

void AllianceUserCell::setData(const AllianceInfoMember& player) {
    // A copy, which onTap uses later. It has to be renewed with the labels when the row is reused.
    m_player = player;
    PlayerHead::showIn(m_headIcon, 88, player.pic);
    m_nameTxt->setFittingString(player.name, 22, {160, 0});
    m_powerTxt->setString(CC_CMDITOAL(player.power));
    // Players who are online appear white in English and golden in other languages; those who are
    // offline appear grey in all of them.
    const Color3 online = CCDevice::getLanguage() == "en" ? Color3{255, 255, 255} : Color3{239, 211, 0};
    m_powerTxt->setColor(player.online ? online : Color3{172, 172, 172});
}

// The order matters, because officeId is tested whatever the mode is. A purpose with mode Invite
// and officeId 3 appoints the player and does not invite, while KingsPresent wins over any office.
// An officeId of 0 means that no office is to be filled.
void AllianceUserCell::onTap() {
    playTapSound();
    if (m_purpose.mode == PickPurpose::KingsPresent) return givePresent(m_player, m_purpose);
    if (m_purpose.officeId) return appoint(m_player, CC_ITOA(m_purpose.officeId));
    if (m_purpose.mode == PickPurpose::GiftPack) return buyPackFor(m_player, m_purpose.giftId);
    if (m_purpose.mode == PickPurpose::Invite) return invite(m_player.uid);
    if (m_purpose.mode != PickPurpose::MailRecipient) return;
    // The name is copied before the page closes, because closing it may release this row and
    // m_player with it.
    String* name = String::create(m_player.name);
    popups()->goBackPopupView();
    post("msg.user.choose", name);
}

}
