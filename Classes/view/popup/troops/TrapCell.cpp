/*
 * Shows one trap type as a row of a list, with its picture, its text and the number owned.
 * `setData` fills in what belongs to the type and then calls `refreshView`, which decides from the
 * lock and from `m_type` whether the button, the description or a note is visible. The row does
 * not change its own state on a tap: it posts a message and waits for `refreshView` with another
 * state.
 */
#include "Classes/view/popup/troops/TrapCell.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/troops/TrainingOrder.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/view/popup/troops/SoldierInfoView.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
using Type = ProductTrapShoWType;
constexpr Color3 lockedColor{166, 166, 166};
constexpr float pictureSide = 110, titleGap = 4;
}

TrapCell* TrapCell::create(FunBuildInfo* wall, ArmyInfo* kind, ScrollView* list, Type type) {
    return initialised(new TrapCell, wall, kind, list, type);
}

bool TrapCell::init(FunBuildInfo* wall, ArmyInfo* kind, ScrollView* list, Type type) {
    if (!TableViewCell::init() || !CCBLoadFile("productTrapCellNew", this, this)) return false;
    setContentSize(m_mainNode->getContentSize());
    // The state must be set before `setData`, which refreshes the row without giving a new one.
    m_type = type;
    // This is the height without a panel, taken once from the fresh layout as the base for
    // `setBgHeight`.
    m_cellHeight = m_cellBg->getContentSize().height;
    setData(wall, kind, list);
    return true;
}

void TrapCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_mainNode, m_picNode, m_cellBg, m_titleBg, m_contentBg, m_trapBuildBtn, m_nameText, m_contentText, m_trapCount,
                 m_trapCountTitle, m_trapLimitText);
    layout.selector("onInfoBtnClick", this, &TrapCell::onInfoBtnClick);
    layout.selector("onTrapBuildBtnClick", this, &TrapCell::onTrapBuildBtnClick);
}

// Uses just the type, so `showUnlocked` can pass null for the other two. A null type hides the
// row's content.
void TrapCell::setData(FunBuildInfo*, ArmyInfo* kind, ScrollView*) {
    m_kind = kind;
    m_mainNode->setVisible(kind != nullptr);
    if (!kind) return;
    m_picture = showPictureIn(m_picNode, kind->getIcon(), pictureSide);
    m_nameText->setString(kind->getName());
    m_contentText->setString(kind->getFullDesc());
    m_trapCountTitle->setString(lang(texts::ownedAlready));
    fitButtonTitle(m_trapBuildBtn, lang(texts::addMore));
    refreshView(Type::Refresh);
}

void TrapCell::refreshView(Type type) {
    if (!m_kind) return;
    // `Refresh` is a request to redraw and not a state, so it must not replace the stored one.
    if (type != Type::Refresh) m_type = type;
    m_trapCount->setString(CC_CMDITOA(m_kind->free));
    // The caption stands to the left of the number and moves with its width, so the number is set
    // first. With the number at 200, a width of 40 and a scale of 0.5, the caption goes to 200 −
    // 20 − 4 = 176.
    m_trapCountTitle->setPositionX(m_trapCount->getPositionX() - m_trapCount->getContentSize().width * m_trapCount->getOriginScaleX() -
                                   titleGap);

    const bool isLocked = !TrainingOrder::isUnlocked(*m_kind), isBeingBuilt = m_type == Type::BeingBuilt;
    const bool hasPanel = isBeingBuilt || m_type == Type::Open;
    // The exchange stores the new lock state and returns the previous one. A row that was grey and
    // is now unlocked is rebuilt, and because the flag is already false, the refresh during that
    // rebuild does not come back here.
    if (std::exchange(m_isGrey, isLocked) && !isLocked) return showUnlocked();
    if (isLocked) greyOut();
    m_contentText->setVisible(!hasPanel);
    m_trapBuildBtn->setVisible(!isLocked && !hasPanel);
    m_trapBuildBtn->setEnabled(!isLocked && m_type == Type::Closed);
    // One label serves two notes: it reports production while the trap is being built, and
    // otherwise the missing requirement of a locked row without a panel.
    m_trapLimitText->setVisible(isBeingBuilt || (isLocked && !hasPanel));
    m_trapLimitText->setString(isBeingBuilt ? lang(texts::trapInProduction) + "..." : lang(texts::needsSiegecraft));
    // With a panel, the background keeps the height that `setBgHeight` gave it.
    if (!hasPanel) setBgHeight(0);
}

// Overwrites colours and images in place without keeping the old ones, which is why unlocking
// loads the layout again.
void TrapCell::greyOut() {
    for (const auto& label : {m_nameText, m_contentText, m_trapCountTitle, m_trapCount}) label->setColor(lockedColor);
    m_titleBg->setSpriteFrame(CCLoadSprite::loadResource("tongyong_heitiao -nul.png"));
    m_contentBg->setSpriteFrame(CCLoadSprite::loadResource("tongyong_bg07_grey.png"));
    CCCommonUtils::setSpriteGray(m_picture, true);
}

void TrapCell::showUnlocked() {
    // The old nodes go first, or the grey row would remain under the new one. Loading then binds
    // the members to the new nodes.
    removeAllChildren();
    if (CCBLoadFile("productTrapCellNew", this, this)) setData(nullptr, m_kind, nullptr);
}

// The extra height is added to the stored base, so repeated calls do not add up: a base of 140 and
// an extra of 60 give 200 each time.
void TrapCell::setBgHeight(float extra) { m_cellBg->setContentSize(m_cellBg->getContentSize().width, m_cellHeight + extra); }

void TrapCell::onInfoBtnClick(Object*, ControlEvent) { popups()->addPopupView(SoldierInfoView::create(m_kind)); }

void TrapCell::onTrapBuildBtnClick(Object*, ControlEvent) { post("showTrapBuildFun", String::create(m_kind->armyId)); }

}
