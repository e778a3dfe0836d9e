/*
 * Asks the player to confirm a move and settles how it is paid. `init` decides between item and
 * gold and keeps the price in `m_gold`, `onOKClick` starts the move with it, and `onExit`
 * withdraws the chosen position unless the player has agreed. `m_isAgreed` links the last two, so
 * it must be set before the dialog closes.
 */
#include "Classes/view/popup/city/MoveBuildView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"

namespace game {

namespace {
constexpr float pictureSize = 40;

const ViewEntry<MoveBuildView> s_entry(
    "MoveBuildView", [] { return MoveBuildView::create(); }, true);
}

MoveBuildView* MoveBuildView::create() { return initialised(new MoveBuildView); }

bool MoveBuildView::init() {
    if (!initWithLayout("MoveBuildView")) return false;
    setCleanFunction([] { CCLoadSprite::releaseDynamicResourceByType(CCLoadSpriteType_GOODS); });
    onTapBeside(m_touchNode);

    const ToolInfo& item = items()->getToolInfoById(itemIds::moveBuilding);
    const bool hasItem = item.getCNT() > 0;
    // A price of 0 means that an item pays. With no item and a price of 200, `m_gold` is 200 and
    // the gold button appears instead of the item button.
    m_gold = hasItem ? 0 : static_cast<int>(item.price);
    m_infoLabel->setString(lang(texts::askToMoveBuilding));
    m_btnMsgLabel->setString(lang(texts::ok));
    m_toolMsgLabel->setString(lang(texts::ok));
    m_toolCntLabel->setString("X 1");
    m_inBtnGoldNum->setString(CC_CMDITOA(m_gold));
    if (CCCommonUtils::isLackOfGold(m_gold)) m_inBtnGoldNum->setColor(RED);
    m_iconNode->addChild(
        CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(item.picture(), true, CCLoadSpriteType_GOODS), pictureSize));
    m_toolNode->setVisible(hasItem);
    m_goldNode->setVisible(!hasItem);
    return true;
}

void MoveBuildView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_infoLabel, m_btnMsgLabel, m_inBtnGoldNum, m_toolMsgLabel, m_toolCntLabel, m_touchNode, m_goldNode, m_toolNode,
                 m_iconNode);
    layout.selector("onOKClick", this, &MoveBuildView::onOKClick);
    layout.selector("keyPressedBtnCancel", this, &MoveBuildView::keyPressedBtnCancel);
}

void MoveBuildView::onOKClick(Object*, ControlEvent) {
    // With an item the price is 0, so the gold check is skipped. If the gold is lacking, the whole
    // move is cancelled and `m_isAgreed` stays false.
    if (m_gold > 0 && !affords(m_gold)) {
        if (UIComponent::exists()) hud()->cancelMoveBuild();
        return closeSelf();
    }
    m_isAgreed = true;
    buildings()->StartMoveBuild(itemIds::moveBuilding, m_gold);
    closeSelf();
}

void MoveBuildView::keyPressedBtnCancel(Object*, ControlEvent) { closeSelf(); }

void MoveBuildView::onExit() {
    // Handled here rather than in the cancel button, so that closing the dialog in any other way
    // also counts as declining.
    if (!m_isAgreed) buildings()->CancelLastSetPos();
    PopupBaseView::onExit();
}

}
