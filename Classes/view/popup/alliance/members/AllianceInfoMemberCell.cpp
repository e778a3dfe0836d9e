/*
 * Builds the rows and tiles of the member list and decides what a tap on them does.
 * `AllianceInfoMembersCell::bind` turns a row into a title, a set of buttons or up to two member
 * tiles, which it creates when first needed and then reuses. A tile keeps its own copy of the
 * member, which its timer and its tap handler use later. Taps on members end in `choose`, while a
 * tap on a title is only posted as a notification, and `AllianceInfoMembersView` folds the group
 * in response.
 */
#include "Classes/view/popup/alliance/members/AllianceInfoMemberCell.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfoMember.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/AllianceFunView.h"
#include "Classes/view/popup/alliance/AllianceRankAttrView.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/allianceWidgets.h"
#include "Classes/view/popup/alliance/members/AllianceInfoMembersView.h"
#include "Classes/view/popup/alliance/members/AllianceManagerFunView.h"

namespace game {

namespace {
constexpr int rowPriority = 3;
constexpr float headSide = 88;
constexpr Color3 onlineColor{255, 235, 191}, offlineColor{172, 172, 172};

// The tile index is read when this runs, not when the member is tapped. After the question in
// `choose`, that means the index held by the manager at the moment of the confirmation.
void inviteToMove(const AllianceInfoMember& member) {
    AllianceManager* manager = alliances();
    manager->startInviteTeleport(member.uid, member.allianceId, manager->inviteTileIndex);
}

// An open group has its arrow unrotated. A folded one has it turned by 270 degrees, which looks
// the same as a quarter turn backwards.
void showFold(Node* arrow, const AllianceInfoMember& title) { arrow->setRotation(title.open ? 0 : 270); }
}

AllianceInfoMemberCell* AllianceInfoMemberCell::create(int mode) { return initialised(new AllianceInfoMemberCell, mode); }

bool AllianceInfoMemberCell::init(int mode) { return load("AllianceInfoMemberCell", mode); }

// Shared by this class and `AllianceOneMembersCell`, which passes another layout name and binds
// additional nodes in its own `bindLayout`. The labels and the tap node are used only after the
// layout has loaded, because they come from it.
bool AllianceInfoMemberCell::load(const char* layoutName, int mode) {
    const Node* layout = CCBLoadFile(layoutName, this, this);
    if (!layout) return false;
    m_mode = mode;
    allianceWidgets::usePowerFont(m_powerTxt);
    setContentSize(layout->getContentSize());
    TapArea::addTo(
        m_clickNode1, [this] { onTap(); }, steadyFinger, rowPriority, false);
    return true;
}

void AllianceInfoMemberCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_headIcon, m_clickNode1, m_nameTxt, m_powerTxt, m_onlineLabel, m_offlineLabel);
}

void AllianceInfoMemberCell::onEnter() {
    Node::onEnter();
    // The text for offline members depends on the current time, so it is renewed every 10 seconds
    // even if no new data arrives.
    schedule(&AllianceInfoMemberCell::showAge, 10);
}

// Null hides the tile and changes nothing else. A reused row with a single member relies on this
// to blank its right half.
void AllianceInfoMemberCell::setData(const AllianceInfoMember* member) {
    setVisible(member != nullptr);
    if (!member) return;
    // The pointer leads into the view's rows, which are rebuilt on every refresh. The timer and
    // the tap handler run later, so they need a copy.
    m_member = *member;
    PlayerHead::showIn(m_headIcon, headSide, member->pic);
    m_nameTxt->setFittingString(member->name, 22, {160, 0});
    m_powerTxt->setString(CC_CMDITOAL(member->power));
    m_powerTxt->setColor(member->online ? onlineColor : offlineColor);
    // Without this call, a reused tile would show the previous member's presence until the timer
    // next fires.
    showAge(0);
}

std::string AllianceInfoMemberCell::lastSeenText(int offLineTime) {
    return agoText(data()->getLocalTime() - data()->changeTime(offLineTime));
}

// For members of other alliances both labels are hidden. For fellow members exactly one is
// visible.
void AllianceInfoMemberCell::showPresence(const AllianceInfoMember& member, CCLabelZD* online, CCLabelZD* offline) {
    const bool isFellow = allianceScreens::isOwn(member.allianceId);
    online->setVisible(isFellow && member.online);
    online->setString(lang(texts::online));
    offline->setVisible(isFellow && !member.online);
    // Relies on the visibility set just above: the age is worked out only for a label that is
    // shown, and a hidden label is emptied.
    offline->setString(offline->isVisible() ? lastSeenText(member.offLineTime) : "");
}

void AllianceInfoMemberCell::onTap() {
    playTapSound();
    choose(m_member, m_mode);
}

// Static, so that the leader's panel, which isn't a tile, can use it too. Any mode other than
// `Browse` counts as picking a member to move. The player's own id is turned down before the
// question is asked, and the question's callback captures the member by value because the
// reference may be gone by the time the player answers.
void AllianceInfoMemberCell::choose(const AllianceInfoMember& member, int mode) {
    if (mode == AllianceInfoMembersView::Browse)
        popups()->addPopupView(AllianceManagerFunView::create(&member, {}, false), false, false);
    else if (member.uid == data()->playerInfo.uid)
        flyHintById(texts::cannotInviteYourself);
    else
        YesNoDialog::show(lang(texts::askToInviteToMove), [member] { inviteToMove(member); });
}

void AllianceInfoMemberCell::inviteTeleport() { inviteToMove(m_member); }

AllianceOneMembersCell* AllianceOneMembersCell::create(int mode) { return initialised(new AllianceOneMembersCell, mode); }

bool AllianceOneMembersCell::init(int mode) { return load("NewAllianceMemberCell", mode); }

void AllianceOneMembersCell::bindLayout(LayoutBinder& layout) {
    AllianceInfoMemberCell::bindLayout(layout);
    BIND_MEMBERS(layout, m_titleFlag, m_powerValue);
}

// The base class has already hidden the tile if the member is null, so there is nothing left to
// fill in.
void AllianceOneMembersCell::setData(const AllianceInfoMember* member) {
    AllianceInfoMemberCell::setData(member);
    if (!member) return;
    m_powerValue->setString(lang(texts::power));
    // Ranks below the lowest one use its flag: rank 0 gives "Alliance_Flag_01.png", just as rank 1
    // does, while rank 3 gives "Alliance_Flag_03.png".
    const std::string flag = "Alliance_Flag_0" + CC_ITOA(std::max<int>(RANK_RECRUIT, member->rank)) + ".png";
    CCCommonUtils::setSpriteGray(allianceWidgets::showPicture(m_titleFlag, flag, 44), !member->online);
}

AllianceTitleRankCell* AllianceTitleRankCell::create(const AllianceInfoMember& title) {
    return initialised(new AllianceTitleRankCell, title);
}

// The title is read only here. A later change of its name or fold state needs a new cell.
bool AllianceTitleRankCell::init(const AllianceInfoMember& title) {
    const Node* layout = CCBLoadFile("AllianceTitleRankCell", this, this);
    if (!layout) return false;
    setContentSize(layout->getContentSize());
    m_rankTxt->setString(CC_ITOA(title.rank));
    m_titleTxt->setString(title.allianceTitle);
    showFold(m_arrow, title);
    return true;
}

void AllianceTitleRankCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_rankTxt, m_titleTxt, m_arrow); }

AllianceInfoMembersCell* AllianceInfoMembersCell::create(int mode) { return initialised(new AllianceInfoMembersCell, mode); }

bool AllianceInfoMembersCell::init(int mode) {
    if (!CCBLoadFile("AllianceInfoMembersCellEx", this, this)) return false;
    // Has to be set before the first `bind`, because the tiles receive this mode when `showMember`
    // creates them.
    m_mode = mode;
    TapArea::addTo(
        m_bg, [this] { onTitleTap(); }, steadyFinger, rowPriority, false);
    return true;
}

void AllianceInfoMembersCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_infoNode, m_rankNode, m_bg, m_arrow, m_rankIcon, m_titleTxt, m_numTxt, m_btnNode, m_btn1, m_btn2, m_btn4);
    layout.selector("onMailClick", this, &AllianceInfoMembersCell::onMailClick);
    layout.selector("onRightsClick", this, &AllianceInfoMembersCell::onRightsClick);
    layout.selector("onLeaveClick", this, &AllianceInfoMembersCell::onLeaveClick);
}

// `left` alone decides the kind of row, and `right` matters only for members. The table reuses
// rows, so the visibility of all three nodes is set each time; otherwise parts of the former kind
// would remain.
void AllianceInfoMembersCell::bind(const AllianceInfoMember* left, const AllianceInfoMember* right, bool) {
    const bool isTitle = left && left->isTitle, isButtons = left && left->rank == buttonsRank;
    m_rankNode->setVisible(isTitle);
    m_infoNode->setVisible(!isTitle && !isButtons);
    m_btnNode->setVisible(isButtons);
    if (isButtons) return showButtons();
    if (isTitle) return showTitle(*left);
    showMember(0, left);
    showMember(1, right);
}

void AllianceInfoMembersCell::showTitle(const AllianceInfoMember& title) {
    // Kept for `onTitleTap`, which has to tell the view which group was tapped.
    m_rank = title.rank;
    showFold(m_arrow, title);
    m_titleTxt->setString(title.allianceTitle);
    m_numTxt->setString(CC_ITOA(title.appNum));
    allianceWidgets::showPicture(m_rankIcon, allianceScreens::rankBadge(title.rank), 52);
}

void AllianceInfoMembersCell::showButtons() {
    fitButtonTitle(m_btn1, lang(texts::mailToAllButton));
    fitButtonTitle(m_btn2, lang(texts::rankPermissions));
    fitButtonTitle(m_btn4, AllianceFunBtnCell::leaveTitle());
}

// Place 0 is the left half and place 1 the right. A tile is created the first time its place gets
// a member and is then kept; a null member hides an existing tile and creates none. If creation
// fails, the place stays empty and the next call tries again.
void AllianceInfoMembersCell::showMember(int place, const AllianceInfoMember* member) {
    constexpr float tileX[] = {35, 315};
    auto& tile = m_tiles[place];
    if (member && !tile) {
        tile = AllianceInfoMemberCell::create(m_mode);
        if (!tile) return;
        tile->setPosition(tileX[place], 0);
        m_infoNode->addChild(tile);
    }
    if (tile) tile->setData(member);
}

// The arrow isn't turned here. The view flips the group's flag and reloads the table, and
// `showTitle` then draws the new state.
void AllianceInfoMembersCell::onTitleTap() {
    playTapSound();
    post("alliance_rank_title_click", rowOf({{"rank", m_rank}}));
}

void AllianceInfoMembersCell::onMailClick(Object*, ControlEvent) { allianceScreens::openMail(); }
void AllianceInfoMembersCell::onRightsClick(Object*, ControlEvent) { allianceScreens::open(AllianceRankAttrView::create()); }
void AllianceInfoMembersCell::onLeaveClick(Object*, ControlEvent) { AllianceFunBtnCell::askToLeave(); }

}
