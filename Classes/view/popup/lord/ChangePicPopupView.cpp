/*
 * Lets the player swipe through the built-in portraits, take one for an item or gold, or go on to
 * upload a photo. The page index is the central state: showPage moves the strip, then redraws the
 * dots and the buttons, and the click handlers act on the portrait of that page. Requests do not
 * change the display directly; the buttons are refreshed when a notification about the picture
 * arrives. The second dialog picks the source of a photo and closes once the picture is reported.
 */
#include "Classes/view/popup/lord/ChangePicPopupView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/account/UploadImageController.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/net/NetController.h"
#include "Classes/net/request/lord.h"
#include "Classes/view/guiExt/holdSheets.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/lord/lordLooks.h"

namespace game {

namespace {
// The number of pages, the dots and the drag limits all follow from this array. Each entry is also
// part of a sprite file name and is compared with the player's pic.
constexpr const char* pictures[] = {"g044", "g024", "g026"};
constexpr int pages = std::size(pictures);
constexpr Size pageSize{450, 520};
/// Free space on each side of a page that is centred in the window, in points.
constexpr float margin = 95;
constexpr float swipe = 20, overDrag = 300;
constexpr Point middleDot{160, 75};
constexpr float dotDistance = 35, itemIconSize = 50;

// The range of picVer that marks a photo as under review: 2000001 and 3000000 belong to it,
// 2000000 does not.
bool haveUpload() { return data()->playerInfo.picVer > 2000000 && data()->playerInfo.picVer <= 3000000; }
bool hasItem() { return toolInfo(itemIds::portrait).getCNT() > 0; }
int price() { return CCCommonUtils::getGoldBuyItem(itemIds::portrait); }

void useItemUp() { items()->consume(itemIds::portrait); }

const ViewEntry<ChangePicPopupView> s_portraits("ChangePicPopupView", &ChangePicPopupView::create, true);
const ViewEntry<GeneralCustomPicView> s_photo("GeneralCustomPicView", &GeneralCustomPicView::create, true);
}

// The cell with one portrait

GeneralPicCell* GeneralPicCell::create(const std::string& picName) { return initialised(new GeneralPicCell, picName); }

bool GeneralPicCell::init(const std::string& picName) {
    if (!TableViewCell::init() || !CCBLoadFile("GeneralPicCell", this, this)) return false;
    setData(picName);
    return true;
}

void GeneralPicCell::setData(const std::string& picName) {
    Sprite* portrait = CCLoadSprite::createSprite("lingzhu_lord_middle_" + picName + ".png");
    portrait->setScale(0.9f);
    m_picNode->removeAllChildren();
    m_picNode->addChild(portrait);
}

// The dialog for choosing a portrait

ChangePicPopupView* ChangePicPopupView::create() { return initialised(new ChangePicPopupView); }

bool ChangePicPopupView::init() {
    if (!initWithLayout("GeneralPicCCB")) return false;
    holdPortraits(this);
    // Without a local server, hide the button for uploading a photo: the wire protocol has no message that reports the upload.
    m_setUserPicBtn->setVisible(UploadImageController::shared()->getUploadImageFlag() > 0 && NetController::shared()->hasAnswerer());
    fitButtonTitle(m_resetPicBtn, lang(texts::selectPortrait));
    m_tableView = TableView::create(this, m_scrollContainer->getContentSize());
    m_tableView->setDirection(ScrollDirection::Horizontal);
    // The table must not scroll by itself, because the ccTouch methods of this view move it and
    // snap it to whole pages.
    m_tableView->setTouchEnabled(false);
    m_scrollContainer->addChild(m_tableView);
    // Opens on the player's present portrait, or on the first page if pic is not among the
    // pictures.
    const auto* current = std::find(std::begin(pictures), std::end(pictures), data()->playerInfo.pic);
    showPage(current == std::end(pictures) ? 0 : static_cast<int>(current - pictures), false);
    return true;
}

void ChangePicPopupView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_scrollContainer, m_listPic, m_resetPicBtn, m_setUserPicBtn, m_goldNum, m_goldIcon, m_iconBaseNode);
    layout.selector("onResetPicClick", this, &ChangePicPopupView::onResetPicClick);
    layout.selector("onSetUserPicClick", this, &ChangePicPopupView::onSetUserPicClick);
}

void ChangePicPopupView::onEnter() {
    // Register after the dimmed layer and before the buttons, so that the buttons receive touches first.
    setModelLayerTouchPriority(2);
    // The dispatcher goes on delivering touches until the delegate is removed, so onExit has to
    // undo this.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 1, true);
    PopupBaseView::onEnter();
    news()->addObserver(this, &ChangePicPopupView::setButtonState, "MSG_UPLOADIMAGE_BACK");
    news()->addObserver(this, &ChangePicPopupView::setButtonState, "msg_change_player_pic");
}

void ChangePicPopupView::onExit() {
    data()->isPickingPicture = false;
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    post("change.pic.remove");
    PopupBaseView::onExit();
}

long ChangePicPopupView::numberOfCellsInTableView(TableView*) { return pages; }

Size ChangePicPopupView::cellSizeForTable(TableView*) { return pageSize; }

TableViewCell* ChangePicPopupView::tableCellAtIndex(TableView* table, long index) {
    // A recycled cell still shows its former portrait and must be given the new one.
    auto* cell = static_cast<GeneralPicCell*>(table->dequeueCell());
    if (!cell) return GeneralPicCell::create(pictures[index]);
    cell->setData(pictures[index]);
    return cell;
}

std::function<void()> ChangePicPopupView::getReopening() const {
    // The page is captured by value, so the function does not depend on this view still existing
    // when it is called.
    return [page = m_pageIndex] {
        ChangePicPopupView* view = create();
        if (view) view->showPage(page, false);
        popups()->addPopupView(view);
    };
}

// Returning true claims the touch; otherwise the moved and ended calls would not follow. The
// offset is remembered because each move is computed from the start of the drag.
bool ChangePicPopupView::ccTouchBegan(Touch*) {
    m_dragStartX = m_tableView->getContentOffset().x;
    return true;
}

void ChangePicPopupView::ccTouchMoved(Touch* touch) {
    if (!isTouchInside(m_scrollContainer, touch)) return;
    const float x = m_dragStartX + touch->getLocation().x - touch->getStartLocation().x;
    // With three pages the offset stays between 150 - 1350 = -1200 and 300. The resting offsets
    // are 95, -355 and -805, so both ends can be pulled beyond their page.
    m_tableView->setContentOffset(Point(std::clamp(x, overDrag / 2 - pageSize.width * pages, overDrag), 0));
}

void ChangePicPopupView::ccTouchEnded(Touch* touch) {
    // A touch that ends outside the portraits closes the dialog, unless it ends on the visible
    // photo button.
    if (!isTouchInside(m_scrollContainer, touch) && !isTouchOnShown(m_setUserPicBtn, touch)) return closeSelf();
    const float leftwards = touch->getStartLocation().x - touch->getLocation().x;
    // The push turns truncation into a choice of direction. Dragging 100 points left from page 0
    // leaves offset -5, and (450 + 5) / 450 gives page 1. Dragging 30 right from page 1 leaves
    // -325, and 325 / 450 gives page 0. Within 20 points either way, half a page is added, which
    // rounds to the nearest page. The clamp catches drags past either end.
    const float push = leftwards > swipe ? pageSize.width : leftwards < -swipe ? 0 : pageSize.width / 2;
    showPage(std::clamp(static_cast<int>((push - m_tableView->getContentOffset().x) / pageSize.width), 0, pages - 1), true);
}

void ChangePicPopupView::showPage(int page, bool animated) {
    // Set first, because the dots and the button state are derived from it.
    m_pageIndex = page;
    m_tableView->setContentOffset(Point(margin - pageSize.width * page, 0), animated);
    showDots();
    setButtonState();
}

void ChangePicPopupView::showDots() {
    m_listPic->removeAllChildren();
    for (int page = 0; page < pages; ++page) {
        Sprite* dot = CCLoadSprite::createSprite(page == m_pageIndex ? "lianmeng_guanli_dian1.png" : "lianmeng_guanli_dian.png");
        // Centres the row on the middle dot: three pages give x = 125, 160 and 195.
        dot->setPosition(middleDot + Point((page - pages / 2) * dotDistance, 0));
        m_listPic->addChild(dot);
    }
}

int ChangePicPopupView::shownPortrait() const { return CCCommonUtils::getIndexByPic(pictures[m_pageIndex]); }

void ChangePicPopupView::setButtonState(Object*) {
    const PlayerInfo& player = data()->playerInfo;
    // The portrait counts as worn if either its name or its number matches. The button is still
    // offered for a worn portrait while a custom photo covers it, but not on the first page as
    // long as picType is 0.
    const bool isWorn = player.pic == pictures[m_pageIndex] || player.picType == shownPortrait();
    m_resetPicBtn->setVisible((!isWorn || player.isUseCustomPic()) && (m_pageIndex > 0 || player.picType != 0));
    fitButtonTitle(m_setUserPicBtn, lang(haveUpload() ? texts::photoUnderReview : texts::usePhoto));
    // Must follow setVisible on m_resetPicBtn, because showPrice reads that visibility.
    showPrice();
}

// A price appears just for a portrait that can be chosen and is not yet owned. An item goes before
// gold, as in onResetPicClick: with an item the number is 1 beside the item's icon, without one it
// is the gold price.
void ChangePicPopupView::showPrice() {
    const bool costs = m_resetPicBtn->isVisible() && !generals()->ifHasHeadPicById(shownPortrait());
    m_goldNum->setVisible(costs);
    m_goldNum->setString(CC_CMDITOA(hasItem() ? 1 : price()));
    m_goldIcon->setVisible(costs && !hasItem());
    m_iconBaseNode->setVisible(costs && hasItem());
    showIcon(m_iconBaseNode, CC_ITOA(itemIds::portrait), itemIconSize);
}

void ChangePicPopupView::onResetPicClick(Object*, ControlEvent) {
    const int portrait = shownPortrait();
    // The order of the cases matters. Going back from a photo to the portrait beneath it comes
    // first and takes nothing from the local item count; an owned portrait comes next, so that
    // neither item nor gold is used for it.
    if (data()->playerInfo.isUseCustomPic() && data()->playerInfo.pic == pictures[m_pageIndex]) {
        request::changePortraitWithItem(portrait);
    } else if (generals()->ifHasHeadPicById(portrait)) {
        request::changeToOwnedPortrait(portrait);
    } else if (hasItem()) {
        // The item is deducted after the server has granted the change. The callback is a free
        // function, so it does not need this dialog, which closes right away.
        request::changePortraitWithItem(portrait, Outcome().granted(&useItemUp));
        closeSelf();
    } else {
        YesNoDialog::show(lang(texts::askToUsePortrait, CC_CMDITOA(price())), Callback::create(this, &ChangePicPopupView::onOKCostGold));
    }
}

void ChangePicPopupView::onOKCostGold() {
    // If the gold does not suffice, no request is sent and the dialog stays open.
    if (!affords(price())) return;
    request::changePortraitForGold(shownPortrait(), price());
    closeSelf();
}

void ChangePicPopupView::onSetUserPicClick(Object*, ControlEvent) {
    if (haveUpload())
        YesNoDialog::showYesDialog(lang(texts::photoIsBeingReviewed));
    else
        popups()->addPopupView(GeneralCustomPicView::create());
}

// The dialog for choosing where a photo comes from

GeneralCustomPicView* GeneralCustomPicView::create() { return initialised(new GeneralCustomPicView); }

bool GeneralCustomPicView::init() {
    if (!initWithLayout("GeneralCustomPicView")) return false;
    onTapBeside(m_touchNode);
    fitButtonTitle(m_pictureBtn, lang(texts::choosePhotoFromGallery));
    fitButtonTitle(m_cemaraBtn, lang(texts::takePhoto));
    m_alertTTF->setString(lang(texts::photoIsPublic));
    return true;
}

void GeneralCustomPicView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_touchNode, m_alertTTF, m_pictureBtn, m_cemaraBtn);
    layout.selector("onGetCustomPicClick", this, &GeneralCustomPicView::onGetCustomPicClick);
}

void GeneralCustomPicView::onEnter() {
    PopupBaseView::onEnter();
    news()->addObserver(this, &GeneralCustomPicView::onPicked, "MSG_GetHeadImgUrl");
}

void GeneralCustomPicView::onGetCustomPicClick(Object* sender, ControlEvent) {
    // Both buttons share this handler, and the tag tells them apart. It is stored in a member
    // because pick may run later, after the player has confirmed replacing the photo under review.
    m_sourceTag = static_cast<Node*>(sender)->getTag();
    if (haveUpload())
        YesNoDialog::showYesDialog(lang(texts::replacesPhotoUnderReview), false, Callback::create(this, &GeneralCustomPicView::pick));
    else
        pick();
}

void GeneralCustomPicView::pick() {
    UploadImageController::shared()->onUploadImage(m_sourceTag);
    // Keeps a second choice from starting while the first is in progress. The dialog closes when
    // onPicked is called.
    m_pictureBtn->setEnabled(false);
    m_cemaraBtn->setEnabled(false);
}

void GeneralCustomPicView::onPicked(Object*) { closeSelf(); }

}
