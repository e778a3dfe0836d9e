/*
 * Builds a column of action buttons for one player and carries out the action that is tapped. The
 * box starts empty: after `createBox`, the caller uses either `InitCommonBtns` or, for an alliance
 * member, `InitBtns`, which calls the former itself. Both go through `addButton`, which places
 * each button under the last and enlarges the frame. The name and uid stored on that occasion are
 * what the handlers work with later. Blocking and expelling ask for confirmation first, while
 * unblocking takes effect at once.
 */
#include "Classes/view/popup/lord/profile/PlayerInfoBtnPopUpView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceDonateInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/chat/ChatShieldInfo.h"
#include "Classes/net/request/chat.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/lord/GeneralsPopupView.h"
#include "Classes/view/popup/lord/profile/RoleInfoView.h"

namespace game {

namespace {
// Fills the box with the player's own data. Because the uid is the player's own, the mail button
// is left out although `withMail` is true.
PlayerInfoBtnPopUpView* sample() {
    PlayerInfoBtnPopUpView* box = PlayerInfoBtnPopUpView::createBox();
    box->InitCommonBtns(data()->playerInfo.name, data()->playerInfo.uid, true);
    return box;
}
const ViewEntry<PlayerInfoBtnPopUpView> s_entry("PlayerInfoBtnPopUpView", sample, true);

constexpr Size buttonSize{400, 60};
constexpr float firstButtonY = -30, buttonPitch = 70;
constexpr int lowestRankToExpel = 4;

}

PlayerInfoBtnPopUpView* PlayerInfoBtnPopUpView::create(const std::string&) { return nullptr; }

PlayerInfoBtnPopUpView* PlayerInfoBtnPopUpView::createBox() { return initialised(new PlayerInfoBtnPopUpView); }

bool PlayerInfoBtnPopUpView::init() {
    if (!initWithLayout("PlayerInfoBtnPopUpView")) return false;
    onTapBeside(m_bg);
    return true;
}

void PlayerInfoBtnPopUpView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_nameLabel, m_bg, m_titleBg, m_totalNode); }

// Call this once for each box: a second call would add another set of buttons below the first.
void PlayerInfoBtnPopUpView::InitCommonBtns(const std::string& name, const std::string& uid, bool withMail) {
    m_name = name;
    m_uid = uid;
    m_nameLabel->setString(name);
    if (withMail && uid != data()->playerInfo.uid) addButton(lang(texts::mailThisPlayer), &PlayerInfoBtnPopUpView::onMailClick);
    addButton(lang(texts::showPlayersProfile), &PlayerInfoBtnPopUpView::onViewClick);
    // The title is fixed when the button is made, whereas `onBlockClick` looks up the block state
    // again at the tap.
    addButton(lang(data()->chatShieldInfo.isShield(uid) ? texts::unblock : texts::blockPlayer), &PlayerInfoBtnPopUpView::onBlockClick);
}

// `member` is read during the call and not stored. The player must have an `allianceInfo`, since
// it is used without a test.
void PlayerInfoBtnPopUpView::InitBtns(AllianceDonateInfo* member) {
    InitCommonBtns(member->name, member->uid, true);
    const int ownRank = data()->playerInfo.allianceInfo->rank;
    // The member's rank must be strictly lower: a player of rank 4 can expel rank 3 but not
    // another 4. This also rules out expelling oneself.
    if (ownRank >= lowestRankToExpel && member->rank < ownRank) addButton(lang(texts::expelMember), &PlayerInfoBtnPopUpView::onKickClick);
}

void PlayerInfoBtnPopUpView::addButton(const std::string& title, void (PlayerInfoBtnPopUpView::*action)(Object*, ControlEvent)) {
    Button* button = Button::create(CCLoadSprite::createScale9Sprite("but_blue.png"));
    CCCommonUtils::setButtonTitle(button, title);
    button->setPreferredSize(buttonSize);
    // The number of children gives the place of the new button, so it has to be read before
    // `addChild`. The first three buttons get y = -30, -100 and -170. Another kind of child in
    // `m_totalNode` would take up a place too.
    button->setPositionY(firstButtonY - buttonPitch * static_cast<float>(m_totalNode->getChildrenCount()));
    button->addTarget(this, action, ControlEventTouchUpInside);
    m_totalNode->addChild(button);
    // The frame grows upwards and downwards from its centre, so the title at its top moves by half of the added height.
    m_bg->setContentSize(m_bg->getContentSize() + Size(0, buttonPitch));
    // With a pitch of 70, each button makes the frame 70 taller and lifts the title by 35.
    m_titleBg->setPositionY(m_titleBg->getPositionY() + buttonPitch / 2);
}

void PlayerInfoBtnPopUpView::onMailClick(Object*, ControlEvent) {
    closeSelf();
    mailbox()->openConversationWith(m_name, m_uid);
}

void PlayerInfoBtnPopUpView::onViewClick(Object*, ControlEvent) {
    // Without a uid there is no profile to open, so the tap just clears the popups.
    if (m_uid.empty()) {
        popups()->removeAllPopupView();
    } else if (m_uid == data()->playerInfo.uid) {
        popups()->removeAllPopupView();
        // The page gets a pointer to the record in the model, not a copy.
        popups()->openPage(RoleInfoView::create(&data()->playerInfo, 1));
    } else {
        closeSelf();
        // For another player, `create` is called for its effect; the result isn't used here.
        GeneralsPopupView::create(m_uid);
    }
}

void PlayerInfoBtnPopUpView::onBlockClick(Object*, ControlEvent) {
    if (m_uid.empty()) return closeSelf();
    // Blocking needs a second step: the request is sent from `onYesBlock`, once the player has
    // agreed, and this box stays open behind the question.
    if (!data()->chatShieldInfo.isShield(m_uid))
        return YesNoDialog::show(lang(texts::askToBlockPlayer, m_name), Callback::create(this, &PlayerInfoBtnPopUpView::onYesBlock))
            ->showCancelButton();
    request::unblockInChat(m_uid);
    closeSelf();
}

void PlayerInfoBtnPopUpView::onYesBlock() {
    request::blockInChat(m_uid);
    closeSelf();
}

void PlayerInfoBtnPopUpView::onKickClick(Object*, ControlEvent) {
    YesNoDialog::showVariableTitle(lang(texts::askToExpelMember, m_name), Callback::create(this, &PlayerInfoBtnPopUpView::kickOutFun),
                                   lang(texts::ok));
}

// Runs after the player has confirmed, with the uid and name that `InitCommonBtns` stored.
void PlayerInfoBtnPopUpView::kickOutFun() {
    alliances()->expel(m_uid, m_name);
    closeSelf();
}

}
