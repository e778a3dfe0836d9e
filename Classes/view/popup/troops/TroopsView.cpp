/*
 * Shows the army's totals above a list of soldiers or traps, with one row per category. The two
 * tab buttons and the notification about changed troops all lead to `updateInfo`, which rebuilds
 * the rows for the mode in `m_mode`. A second notification starts a sequence of two tips, which
 * taps advance through `showNextTip`. The counter `m_tipsShown` holds the state of that sequence,
 * and the list cannot be scrolled until it is back at 0.
 */
#include "Classes/view/popup/troops/TroopsView.h"

#include <set>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/view/popup/alliance/AllianceIntroTip.h"
#include "Classes/view/popup/troops/TroopsCells.h"

namespace game {

namespace {
constexpr int touchPriority = 3;
constexpr float armHeight = 180;
constexpr Point summaryPlace{-320, -196};
constexpr int tipCount = 2, firstTipTag = 10001, tipArrowOffset = -80;
constexpr float tipWidthShare = 0.7f;

const ViewEntry<TroopsView> s_entry("TroopsView", [] { return TroopsView::create(TROOPS_SOLDIERS); });
}

TroopsView* TroopsView::create(int mode) { return initialised(new TroopsView, mode); }

bool TroopsView::init(int mode) {
    // Created before the layout is loaded, so that a failure of either ends `init` early. Both
    // arguments are ignored by `create`.
    m_summary = TroopMoreInfoCell::create(-1, "");
    if (!m_summary || !initWithLayout("MainCityMoreViewNew")) return false;
    stretchToWindow({m_infoList});
    CCCommonUtils::setButtonTitle(m_armyBtn, lang(texts::troopsTab));
    CCCommonUtils::setButtonTitle(m_trapBtn, lang(texts::trapsTab));
    m_list = addScrollView(m_infoList);
    m_summary->setPosition(summaryPlace);
    m_topNode->addChild(m_summary);
    updateInfo(mode);
    return true;
}

void TroopsView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_infoList, m_topNode, m_armyBtn, m_trapBtn);
    layout.selector("onArmyClick", this, &TroopsView::onArmyClick);
    layout.selector("onTrapClick", this, &TroopsView::onTrapClick);
}

void TroopsView::onEnter() {
    PopupBaseView::onEnter();
    // The last argument leaves touches unswallowed, so the buttons and the list still receive the
    // taps that this view uses to advance the tips.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, touchPriority, false);
    news()->addObserver(this, &TroopsView::onTroopsChanged, "msg_troops_change");
    news()->addObserver(this, &TroopsView::onTipsAsked, "troops.tip.msg");
    showTitle(lang(texts::armyTitle), HudPlainPage);
    // Update the page: it receives no notifications while another page covers it.
    onTroopsChanged();
}

void TroopsView::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    PopupBaseView::onExit();
}

void TroopsView::updateInfo(int mode) {
    m_mode = mode;
    // Only the button of the other tab can be pressed; the disabled one marks the tab that is
    // showing.
    m_armyBtn->setEnabled(mode == TROOPS_TRAPS);
    m_trapBtn->setEnabled(mode == TROOPS_SOLDIERS);
    std::set<int, std::greater<>> arms;  // categories, in descending order, because `stackRows` starts at the bottom
    for (const ArmyInfo* kind : ownedKinds(mode)) arms.insert(kind->getArm());
    std::vector<Node*> blocks;
    for (const int arm : arms) blocks.push_back(TroopTotalTmpInfoCellNew::create(std::to_string(arm), mode));
    stackRows(m_list, blocks, armHeight);
}

void TroopsView::onTroopsChanged(Object*) {
    m_summary->updateDetail();
    // Rebuilds the tab that is showing, so a change of the troops does not switch between soldiers
    // and traps.
    refillInPlace(m_list, [this] { updateInfo(m_mode); });
}

void TroopsView::onArmyClick(Object*, ControlEvent) { updateInfo(TROOPS_SOLDIERS); }

void TroopsView::onTrapClick(Object*, ControlEvent) { updateInfo(TROOPS_TRAPS); }

// Showing the tips that explain the numbers in the list

void TroopsView::onTipsAsked(Object* points) {
    const auto* numbers = dynamic_cast<Array*>(points);
    // A request that arrives while a tip is showing is ignored, so it cannot move the points of
    // the running sequence.
    if (m_tipsShown > 0 || !numbers) return;
    const auto numberAt = [numbers](int index) {
        const auto* number = numbers->at<Integer>(index);
        return number ? static_cast<float>(number->getValue()) : 0;
    };
    // Tip 0 takes the numbers at 0 and 1, tip 1 those at 2 and 3. A missing number counts as 0.
    for (int tip = 0; tip < tipCount; ++tip) m_tipPoints[tip] = Point(numberAt(2 * tip), numberAt(2 * tip + 1));
    showNextTip();
}

void TroopsView::showNextTip() {
    // At the start of a sequence `m_tipsShown` is 0 and the tag is 10000, which no tip has, so
    // nothing is removed.
    if (Node* last = getChildByTag(firstTipTag + m_tipsShown - 1)) last->removeFromParent();
    // Runs through 1 and 2 and back to 0, where the sequence ends and the list can be scrolled
    // again.
    m_tipsShown = (m_tipsShown + 1) % (tipCount + 1);
    m_list->setTouchEnabled(m_tipsShown == 0);
    // A point at (0, 0) means that there is no place for this tip. The counter has advanced all
    // the same, so the next tap continues the sequence.
    if (m_tipsShown == 0 || m_tipPoints[m_tipsShown - 1] == Point()) return;
    const bool isFirst = m_tipsShown == 1;
    const int width = static_cast<int>(tipWidthShare * m_list->getViewSize().width);
    Node* tip = AllianceIntroTip::createAutoAdjust(
        isFirst ? TIP_ABOVE : TIP_BELOW, lang(isFirst ? texts::explainTroopCounts : texts::explainFoodFigures), width, tipArrowOffset);
    // The points arrive in world coordinates, but a child's position is relative to this view.
    tip->setPosition(convertToNodeSpace(m_tipPoints[m_tipsShown - 1]));
    addChild(tip, 0, firstTipTag + m_tipsShown - 1);
}

void TroopsView::ccTouchEnded(Touch*) {
    if (m_tipsShown > 0) showNextTip();
}

}
