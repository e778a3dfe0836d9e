/*
 * Builds the row of wish buttons and turns a tap on one of them into a request. `SacrificeCell`
 * makes a `SacrificeOneCell` for each entry of `wishPlaces` and passes `setData` on to them, so
 * that locks, amounts and prices are read again from the shared `SacrificeInfo`. A touch runs from
 * `ccTouchBegan` to `ccTouchEnded` and on to `buyPray`, either directly or through a confirmation
 * dialog. The buttons show the record as it was at the last `setData`, while a tap checks the
 * record as it is now.
 */
#include "Classes/view/popup/city/SacrificeCell.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/GameController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/city/SacrificeInfo.h"
#include "Classes/net/request/city.h"
#include "Classes/view/guiExt/DoubleTapGuard.h"
#include "Classes/view/popup/WaitInterface.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
constexpr int touchPriority = 2;
constexpr float iconSize = 76, pressedScale = 1.05f, steadyHeight = 10;
constexpr Size rowSize{620, 200};

/// Position and node tag of the button for a wish. `wishPlaces` is indexed by resource code.
struct WishPlace {
    Point position;
    int tag;
};
// The order must not change, because an entry's index becomes the `kind` of its button. Index 1
// carries `foodTag`, by which the page finds the food wish for the tutorial.
constexpr WishPlace wishPlaces[] = {{{83, 104}, 99}, {{228, 104}, SacrificeCell::foodTag}, {{372, 104}, 990}, {{517, 104}, 1000}};

SacrificeInfo& wishes() { return data()->sacrificeInfo; }
}

// The row with all wishes

SacrificeCell* SacrificeCell::create() { return initialised(new SacrificeCell); }

bool SacrificeCell::init() {
    setContentSize(rowSize);
    for (const WishPlace& place : wishPlaces) {
        // The number of buttons made so far is the resource code of the next one: 0 for the first,
        // 3 for the last.
        SacrificeOneCell* wish = SacrificeOneCell::create(static_cast<int>(m_wishes.size()));
        if (!wish) return false;
        wish->setPosition(place.position);
        addChild(wish, 0, place.tag);
        m_wishes.emplace_back(wish);
    }
    return true;
}

void SacrificeCell::setData() {
    for (const auto& wish : m_wishes) wish->setData();
}

// The cell for one wish

SacrificeOneCell* SacrificeOneCell::create(int kind) { return initialised(new SacrificeOneCell, kind); }

SacrificeOneCell::~SacrificeOneCell() = default;

bool SacrificeOneCell::init(int kind) {
    Node* root = CCBLoadFile("SacrificeCell", this, this);
    if (!root) return false;
    // `setData` uses this as an index into the amounts and prices, so it is set before that call.
    m_kind = kind;
    setContentSize(root->getContentSize());
    // With the anchor in the middle, the positions in `wishPlaces` are the centres of the buttons.
    setAnchorPoint(0.5f, 0.5f);
    setData();
    return true;
}

void SacrificeOneCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_cellBg, m_picNode, m_openNode, m_totalNode, m_closeDesText, m_costNumText, m_getNumText, m_goldSpr,
                 m_cellSuoLian);
}

void SacrificeOneCell::onEnter() {
    Node::onEnter();
    // The last argument makes a claimed touch stop here instead of reaching delegates further down
    // the order.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, touchPriority, true);
}

void SacrificeOneCell::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    Node::onExit();
}

void SacrificeOneCell::setData() {
    const auto resource = static_cast<ResourceType>(m_kind);
    const bool isLocked = !buildings()->isUnlocked(resource);
    CCCommonUtils::setSpriteGray(showPictureIn(m_picNode, CCCommonUtils::getShowResIconByWorldType(m_kind), iconSize), isLocked);
    CCCommonUtils::setSpriteGray(m_cellBg, isLocked);
    // The visibility of this node also serves as the lock flag: `ccTouchBegan` refuses touches
    // while it is hidden.
    m_openNode->setVisible(!isLocked);
    m_cellSuoLian->setVisible(isLocked);
    m_closeDesText->setVisible(isLocked);
    m_closeDesText->setString(lang(texts::needsCastleLevel, std::to_string(buildings()->levelFor(resource))));
    m_getNumText->setString(CC_ITOA_K(wishes().amounts[m_kind]));
    m_costNumText->setString(CC_CMDITOA(wishes().goldPrices[m_kind]));
    // While a free wish is available, both the price and the gold picture are hidden.
    m_costNumText->setVisible(!wishes().canFreePray());
    m_goldSpr->setVisible(!wishes().canFreePray());
}

// Making a wish

bool SacrificeOneCell::ccTouchBegan(Touch* touch) {
    // After false, the dispatcher sends no further events of this touch, so the button never grows
    // without being reset.
    if (!m_openNode->isVisible() || !isTouchInside(m_cellBg, touch)) return false;
    m_touchY = touch->getLocation().y;
    m_totalNode->setScale(pressedScale);
    return true;
}

void SacrificeOneCell::ccTouchCancelled(Touch*) { m_totalNode->setScale(1); }

void SacrificeOneCell::ccTouchEnded(Touch* touch) {
    m_totalNode->setScale(1);
    // A finger that has moved up or down by more than 10 was dragging, not tapping. From y 300 to
    // 310 is still a tap, to 311 is not. Sideways movement is not checked.
    if (std::abs(touch->getLocation().y - m_touchY) > steadyHeight) return;
    if (!wishes().canPray()) return flyHintById(texts::noMoreWishesToday);
    // Only the first wish that costs gold asks for a confirmation.
    if (wishes().canFreePray() || wishes().getLeftFreeCount() != 0) return buyPray();
    // The dialog shows the price of this moment, but `buyPray` works out the price again when the
    // player confirms.
    YesNoDialog::showButtonAndGold(lang(texts::askToWishForGold), Callback::create(this, &SacrificeOneCell::buyPray), lang(texts::buyNow),
                                   wishes().goldPrices[m_kind]);
}

void SacrificeOneCell::buyPray() {
    // A free wish has the price 0, so it passes the gold check below even when the player has no
    // gold.
    const int price = wishes().canFreePray() ? 0 : wishes().goldPrices[m_kind];
    if (data()->playerInfo.gold < price) {
        YesNoDialog::gotoPayTips();
        return;
    }
    // Only a wish that costs gold is held back by the double-tap check. Free wishes may follow
    // each other quickly, though they also set the time below.
    if (price && DoubleTapGuard::isSecondHalf(m_lastWishTime)) return;
    m_lastWishTime = clock::now();
    // If the wish fails, request the current state: a free wish may have become unavailable because the VIP time has ended.
    request::makeWish(m_kind, wishes().amounts[m_kind], price, Outcome().failed([] { request::wishes(); }));
}

}
