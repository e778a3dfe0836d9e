/*
 * Draws an office as a tile and turns a tap on it into an action. The base class loads the layout,
 * tracks touches and redraws when a posted change carries the id of its office, while each
 * subclass decides in tapped what a tap does. Officer and servant tiles open the office dialog for
 * a king in his own court; the appointing tile only posts the office id. Tiles read a shared
 * OfficeInfo, so a change to it becomes visible only when refreshView runs.
 */
#include "Classes/view/popup/kingdom/court/OfficeTiles.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/kingdom/OfficeInfo.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/guiExt/comingSoon.h"
#include "Classes/view/guiExt/shortened.h"
#include "Classes/view/popup/kingdom/court/KingdomRemoveAppointView.h"

namespace game {

namespace {
constexpr float pictureSide = 75;

// Being a king isn't enough, because the court on show may be that of another kingdom.
bool mayManage(bool isOwnCourt) { return isOwnCourt && OfficeInfo::isKings(data()->playerInfo.officer); }

void manage(OfficeInfo& office) {
    if (!warnIfComingSoon()) popups()->addPopupView(KingdomRemoveAppointView::create(&office, true));
}
}

void OfficeTile::showPicture(Node* slot, const OfficeInfo& office) {
    slot->removeAllChildren();
    if (office.isHeld())
        PlayerHead::showIn(slot, pictureSide, office.pic, office.uid, office.picVer);
    else
        slot->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(office.icon + ".png"), pictureSide));
}

bool OfficeTile::init(const std::string& layout, OfficeInfo* office, Node* clipNode) {
    // The layout is loaded only if Node::init succeeds, and a null root stands for either failure.
    const Node* root = Node::init() ? CCBLoadFile(layout, this, this) : nullptr;
    if (!root) return false;
    setContentSize(root->getContentSize());
    m_clipNode = clipNode;
    // This comes after the layout is loaded, since refreshView writes to the labels and nodes
    // bound there.
    setData(office);
    return true;
}

void OfficeTile::setData(OfficeInfo* office) {
    m_office = office;
    refreshView();
}

void OfficeTile::onEnter() {
    Node::onEnter();
    // The false lets touches pass on to other handlers, so a drag that begins on a tile can still
    // scroll the list around it.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 2, false);
    // The first name is posted by the office dialog and the second by the appointing page.
    for (const char* change : {"remove_appoint_officer", "refres_officals_cell_data"})
        news()->addObserver(this, &OfficeTile::refresh, change);
}

void OfficeTile::onExit() {
    // Undoes both registrations of onEnter, so a tile that has left the scene gets no more posts
    // or touches.
    news()->removeAllObservers(this);
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    Node::onExit();
}

void OfficeTile::refreshView() {
    if (!m_office) return;
    m_officalsTxt->setString(m_office->officeName);
    m_nameTxt->setString(m_office->isHeld() ? shortened(nameWithAlliance(m_office->name, m_office->abbr), longestName())
                                            : lang(texts::officeIsVacant));
    showPicture(m_iconNode, *m_office);
}

bool OfficeTile::ccTouchBegan(Touch* touch) {
    // Returning false gives up the touch for good: the dispatcher then sends this tile neither its
    // end nor its cancellation, so the tint is applied only after this test.
    if (!isHit(touch)) return false;
    m_cellBg->setColor({128, 128, 128});
    return true;
}

void OfficeTile::ccTouchEnded(Touch* touch) {
    // The tint is removed first, whether or not the touch turns out to be a tap.
    ccTouchCancelled(touch);
    // The touch must count as a tap and also end on the visible part of the tile, so dragging the
    // list doesn't trigger the action.
    if (m_office && isTap(touch) && isHit(touch)) tapped(*m_office);
}

void OfficeTile::ccTouchCancelled(Touch*) { m_cellBg->setColor(WHITE); }

int OfficeTile::longestName() const { return 10; }

bool OfficeTile::isHit(const Touch* touch) const { return isTouchOnShown(m_clickArea, touch) && isTouchInside(m_clipNode, touch); }

void OfficeTile::refresh(Object* officeId) {
    const auto* id = dynamic_cast<Integer*>(officeId);
    // Each tile hears each change and picks out its own: a post with id 5 redraws only tiles whose
    // office has id 5.
    if (id && m_office && id->intValue() == m_office->id) refreshView();
}

void OfficeTile::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_cellBg, m_officalsTxt, m_iconNode, m_nameTxt, m_clickArea); }

KingdomOfficalsCell* KingdomOfficalsCell::create(OfficeInfo* office, Node* clipNode, bool isOwnCourt) {
    return initialised(new KingdomOfficalsCell(isOwnCourt), "KingdomOfficalsCell", office, clipNode);
}

void KingdomOfficalsCell::tapped(OfficeInfo& office) { mayManage(m_isOwnCourt) ? manage(office) : sayComingSoon(); }

KingdomServantCell* KingdomServantCell::create(OfficeInfo* office, Node* clipNode, bool isOwnCourt) {
    return initialised(new KingdomServantCell(isOwnCourt), "KingdomServantCell", office, clipNode);
}

// Unlike an officer tile, this one gives other players no message, just the sound.
void KingdomServantCell::tapped(OfficeInfo& office) {
    playTapSound();
    if (mayManage(m_isOwnCourt)) manage(office);
}

KingdomAppointCell* KingdomAppointCell::create(OfficeInfo* office, Node* clipNode) {
    return initialised(new KingdomAppointCell, "KingdomAppointCell", office, clipNode);
}

int KingdomAppointCell::longestName() const { return 14; }

// The page looks the id up in its own court, so the tile needs no link to the page.
void KingdomAppointCell::tapped(OfficeInfo& office) { post("click_officals_cell_event", Integer::create(office.id)); }

}
