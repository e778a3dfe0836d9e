/*
 * Draws two kinds of cells from FBFriendInfo entries: a place in the row of miners, and a friend
 * in a scrolling list. The friend cell also handles touches: a tap may open the invitation, show a
 * hint or send help. Its help mark depends on helpState in the shared entry; a change is announced
 * with "FB_refresh_friend_data", and the cells on stage then read their entries again.
 */
#include "Classes/view/popup/facebook/mine/MineCells.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/facebook/MineCommands.h"
#include "Classes/controller/facebook/SocialController.h"
#include "Classes/controller/facebook/socialNetwork.h"
#include "Classes/view/guiExt/shortened.h"
#include "Classes/view/popup/facebook/friendViews.h"

namespace game {

FBWorkderCell* FBWorkderCell::create() { return initialised(new FBWorkderCell); }

bool FBWorkderCell::init() { return Node::init() && CCBLoadFile("FBWorkerCell", this, this); }

// An empty slot gets a plus picture fitted to 44 instead of a head. The old head is removed first,
// so that the two do not lie on top of each other.
void FBWorkderCell::setData(const FBFriendInfo& miner) {
    m_nameTxt->setString(shortened(miner.fbName, 5));
    if (!miner.isEmptySlot) return showFriendHead(m_head, miner.picUrl, 1);
    m_head->removeAllChildren();
    m_head->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite("icon_facebook_jiahao.png"), 44));
}

void FBWorkderCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_head, m_nameTxt); }

FBFriendCell* FBFriendCell::create() { return initialised(new FBFriendCell); }

bool FBFriendCell::init() {
    if (!TableViewCell::init() || !CCBLoadFile("FBFriendCell", this, this)) return false;
    m_helpTxt->setString("!");
    return true;
}

void FBFriendCell::onEnter() {
    TableViewCell::onEnter();
    // The false lets the touch pass on to other receivers, so the list can still scroll when a
    // drag starts on a cell. onExit must undo this registration, or the dispatcher would go on
    // calling a cell that is off the stage.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 2, false);
    news()->addObserver(this, &FBFriendCell::showHelpMark, "FB_refresh_friend_data");
}

void FBFriendCell::onExit() {
    news()->removeAllObservers(this);
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    TableViewCell::onExit();
}

// The table may reuse a cell for another friend, so both branches reset the picture, the texts and
// the icon.
void FBFriendCell::setData(FBFriendInfo* entry, Node* frame) {
    m_frame = frame;
    // Must be set before showHelpMark, which reads the entry without a null test.
    m_friend = entry;
    showHelpMark(nullptr);
    m_defIcon->setVisible(!entry->isEmptySlot);
    m_nameTxt->setString(shortened(entry->fbName, 9, 8));
    m_txt1->setString(entry->isEmptySlot ? lang(texts::inviteToMine) : "");
    m_txt2->setString(entry->isEmptySlot ? lang(texts::aFriend) : "");
    if (!entry->isEmptySlot) return showFriendHead(m_icon, entry->picUrl, 1.5f);
    m_icon->removeAllChildren();
    m_icon->addChild(CCLoadSprite::createSprite("icon_facebook_invite.png"));
}

// After a false here, the dispatcher sends no end or cancel for this touch. After a true, one of
// them follows and restores the colour.
bool FBFriendCell::ccTouchBegan(Touch* touch) {
    if (!isTouchOnShown(m_clickNode, touch)) return false;
    m_clickNode->setColor({128, 128, 128});
    return true;
}

void FBFriendCell::ccTouchEnded(Touch* touch) {
    // Restore the colour first, since the touch may turn out not to be a tap.
    ccTouchCancelled(touch);
    // The frame is tested as well because a cell that is partly scrolled out still reaches beyond
    // the visible list.
    if (isTap(touch) && isTouchOnShown(m_clickNode, touch) && isTouchInside(m_frame, touch)) tapped();
}

void FBFriendCell::ccTouchCancelled(Touch*) { m_clickNode->setColor(WHITE); }

void FBFriendCell::showHelpMark(Object*) { m_helpNode->setVisible(m_friend->helpState == 1); }

// The tests go from general to specific: log-in, then an empty slot, then a friend who asked for
// no help. Only helpState 1 gets as far as the command.
void FBFriendCell::tapped() {
    if (!socialNetwork::isReady()) return flyHintById(texts::needsFacebookLogIn);
    if (m_friend->isEmptySlot) return post("FB_open_invite_view");
    if (m_friend->helpState != 1) return showHint(lang(texts::playerNeedsNoHelp, m_friend->fbName));
    // Captures the entry rather than the cell. By the time the answer arrives, the cell may show
    // another friend, and the state must still go to the one who was helped.
    const auto setHelpState = [helped = m_friend](int state) {
        helped->helpState = state;
        post("FB_refresh_friend_data");
    };
    // Hide the friend's request for help until the answer arrives. If the server refuses, show it again.
    setHelpState(0);
    const auto onHelped = [=, name = m_friend->fbName] {
        setHelpState(0);
        showHint(lang(texts::youHaveHelped, name));
    };
    (new FBMineHelpCommand(m_friend->server, m_friend->gUid, socialNetwork::ownName()))
        ->sendAndRelease(Outcome().releasing([=] { setHelpState(1); }).granted(onHelped));
}

void FBFriendCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_clickNode, m_defIcon, m_icon, m_nameTxt, m_txt1, m_txt2, m_helpNode, m_helpTxt);
}

}
