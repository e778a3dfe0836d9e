/*
 * Lets the player page through palace pictures and ask the server to switch to the one shown. The
 * entries of palaces, the cells of the horizontal table and m_page share one index, so page 2
 * means palaces[2]. The table's own touch handling is off; the page's touch callbacks move its
 * offset by hand, and showPage settles it and sets the button. A click sends the shown palace as
 * an order, and the granted answer updates m_inUse, against which showPage compares.
 */
#include "Classes/view/popup/kingdom/KingChangePalaceView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/CellList.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/kingdom/KingdomCommands.h"
#include "Classes/view/guiExt/holdSheets.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

namespace {
const ViewEntry<KingChangePalaceView> s_entry("KingChangePalaceView", [] { return KingChangePalaceView::create("301"); });

const std::vector<std::string> palaces = {"301", "302", "303", "304", "309"};
const Point palacePlace(320, 190);
// Distances in points: overPull is how far the strip may be dragged past either end, steady is the
// movement ignored while dragging, and swipe is the movement needed to turn a page.
constexpr float pageWidth = 640, overPull = 300, steady = 10, swipe = 20;

float wayOf(const Touch* touch) { return touch->getLocation().x - touch->getStartLocation().x; }
}

PalaceIconCell* PalaceIconCell::create() { return initialised(new PalaceIconCell); }

// Cells can be filled again for another palace, so the old pictures go first. The tower is placed
// relative to the palace: for "303" it lands at (323, 318.6). It is added first and so lies behind
// the palace.
void PalaceIconCell::setData(const std::string& palace) {
    removeAllChildren();
    const Point towerOffset = palace == "303" ? Point(3, 128.6f) : palace == "304" ? Point(0, 223) : Point(-3.5f, 148.6f);
    addPicture("throne_tower_" + palace, palacePlace + towerOffset);
    addPicture("throne_" + palace, palacePlace);
}

void PalaceIconCell::addPicture(const std::string& name, Point place) {
    Sprite* picture = CCLoadSprite::createSprite(name + ".png");
    picture->setPosition(place);
    addChild(picture);
}

KingChangePalaceView* KingChangePalaceView::create(const std::string& palace) { return initialised(new KingChangePalaceView, palace); }

bool KingChangePalaceView::init(const std::string& palace) {
    if (!initWithLayout("KingChangePalaceView")) return false;
    holdSheets(this, {301});
    m_inUse = palace;
    stretchToWindow({m_viewBg}, {m_bottomNode});
    m_scrollContainer->setPositionY(m_scrollContainer->getPositionY() - getExtendHeight() / 2);
    CCCommonUtils::setButtonTitle(m_resetPicBtn, lang(texts::selectPalace));
    CellList* pages = CellList::addTo<PalaceIconCell>(
        m_scrollContainer, {pageWidth, 580}, [] { return palaces.size(); }, [](auto* cell, int index) { cell->setData(palaces[index]); });
    m_pager = pages->getTable();
    m_pager->setDirection(ScrollDirection::Horizontal);
    // Stops the table from scrolling by itself, which would compete with the offsets set in
    // ccTouchMoved.
    m_pager->setTouchEnabled(false);
    pages->reload();
    const auto found = std::find(palaces.begin(), palaces.end(), palace);
    // An unknown palace opens page 0 with the button enabled, since no entry equals m_inUse.
    showPage(found == palaces.end() ? 0 : static_cast<int>(found - palaces.begin()), false);
    return true;
}

void KingChangePalaceView::onEnter() {
    LayoutPopup::onEnter();
    setTitleName(lang(texts::thePalace));
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 2, false);
}

void KingChangePalaceView::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    LayoutPopup::onExit();
}

bool KingChangePalaceView::ccTouchBegan(Touch* touch) { return isTouchInside(m_scrollContainer, touch); }

void KingChangePalaceView::ccTouchMoved(Touch* touch) {
    if (std::abs(wayOf(touch)) <= steady) return;
    const float last = -pageWidth * (palaces.size() - 1);
    // The offset is the page's resting place plus the drag: on page 1, a pull of 50 to the left
    // gives -50 - 640 = -690. With five palaces last is -2560, so the offset stays between -2860
    // and 300.
    m_pager->setContentOffset(Point(std::clamp(wayOf(touch) - pageWidth * m_page, last - overPull, overPull), 0));
}

void KingChangePalaceView::ccTouchEnded(Touch* touch) {
    // A drag to the left brings the next page. Between 10 and 20 points the strip has moved but no
    // page is turned, so showPage slides it back.
    const int turn = wayOf(touch) < -swipe ? 1 : wayOf(touch) > swipe ? -1 : 0;
    showPage(std::clamp(m_page + turn, 0, static_cast<int>(palaces.size()) - 1), true);
}

void KingChangePalaceView::showPage(int page, bool animated) {
    m_page = page;
    m_pager->setContentOffset(Point(-pageWidth * page, 0), animated);
    m_resetPicBtn->setEnabled(palaces[page] != m_inUse);
}

void KingChangePalaceView::onResetPicClick(Object*, ControlEvent) {
    KingdomExecCommand::order(KingdomExecCommand::ChangePalace, {{"palace", palaces[m_page]}},
                              Outcome(this).granted(&KingChangePalaceView::callBackSuccess));
}

void KingChangePalaceView::callBackSuccess(Object*) {
    m_inUse = palaces[m_page];
    m_resetPicBtn->setEnabled(false);
    post("kingdom_palace_change", String::create(m_inUse));
}

void KingChangePalaceView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_viewBg, m_scrollContainer, m_bottomNode, m_resetPicBtn);
    layout.selector("onResetPicClick", this, &KingChangePalaceView::onResetPicClick);
}

}
